#pragma once
#include "platform/TextLayout.h"

class TextGraphic;

// Chinese and Japanese lines never begin with a closing sign: the word before it moves down with it.
namespace CJKLegacyTextWrapper {

bool IsNeededFor(std::string_view localeCode);              // of Chinese and Japanese

// Puts spaces into the label's text where a line would begin so, one in each pass. True if the text was changed.
bool FixLineStartPunctuation(const Handle<TextGraphic>& uiText, int maxPasses);
bool FixLineStartPunctuation(std::string& text, const TextSettings& settings, int maxPasses);      // as it would be laid out so

} // namespace CJKLegacyTextWrapper

#pragma once
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// Colours the words in a line of dialogue that the party can ask about.
namespace KeywordAliasHighlighter {

using Translate = std::function<std::string(const std::string& englishTopic)>;

// Topics are looked for in their translated form and in the aliases of the language, which are parted by "|", whatever the
// case of the letters. Of words that overlap, the longest is coloured. What the line itself colours stays as it is, but
// its topics count as found: foundEnglishTopics gains every topic that the line mentions.
std::string Highlight(const std::string& formattedDialogue, const std::vector<std::string>& englishTopics, const Translate& getLocalizedKeyword,
                      const Translate& getLocalizedAliases, std::string_view localeCode, std::set<std::string>& foundEnglishTopics);

} // namespace KeywordAliasHighlighter

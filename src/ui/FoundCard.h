#pragma once
#include "platform/Component.h"

class Image;
class TextGraphic;

// Tells what lies in a chest or among the spoils, before anybody has taken it. Its object is hidden until then.
class FoundCard : public Component {
    DESCRIBED(FoundCard)
    FIELD(Handle<Image>, icon);
    FIELD(Handle<TextGraphic>, nameText);
    FIELD(Handle<TextGraphic>, materialText);
    FIELD(Handle<TextGraphic>, text);

    // In terms of the hero on show, and compared with what he wears in its place. An obstacle to taking it stands below in red.
    void Describe(const Object& thing, bool isCompared, const std::string& obstacle = "");
};

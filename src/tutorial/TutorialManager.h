#pragma once
#include "platform/Component.h"

// The panel on which tutorials and members speak.
class TutorialManager : public Component {
    DESCRIBED(TutorialManager)
    FIELD(Handle<class TextGraphic>, displayText);
    FIELD(Handle<class Image>, speakerImage);
    FIELD(Handle<class Image>, uiPointer);
    FIELD(Handle<class Image>, uiCircle);
    FIELD(Handle<class TutorialController>, activeTutorial);
};

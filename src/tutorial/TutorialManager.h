#pragma once
#include "platform/Component.h"
#include <vector>

// The panel on which tutorials and members speak.
class TutorialManager : public Component {
    DESCRIBED(TutorialManager)
    FIELD(Handle<class TextGraphic>, displayText);
    NEEDED(Handle<class Image>, speakerImage);
    FIELD(Handle<class Image>, uiPointer);
    FIELD(Handle<class Image>, uiCircle);
    FIELD(Handle<class TutorialController>, activeTutorial);
    FIELD(List<Handle<class TutorialController>>, uiTutorials, newList);    // about panels; the first is about battles

    void DeActivate();                          // while something covers it
    void ReActivate();

private:
    std::vector<bool> remembered_;              // what was seen then
};

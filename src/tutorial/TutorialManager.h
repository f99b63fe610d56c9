#pragma once
#include "platform/Component.h"
#include <vector>

class Button;
class Image;
class TextGraphic;
class TutorialController;
class TutorialObject;

// The panel on which members make their remarks, and lessons say their lines: at the lower edge of the screen, in battles in its
// corner, and under a panel that they explain.
class TutorialManager : public Component {
    DESCRIBED(TutorialManager)
    NEEDED(Handle<TextGraphic>, displayText);       // of remarks
    NEEDED(Handle<Image>, remarkBackdrop);
    NEEDED(Handle<TextGraphic>, displayText1);      // of lessons about the world,
    NEEDED(Handle<TextGraphic>, displayText2);      // about battles
    NEEDED(Handle<TextGraphic>, displayText3);      // and about panels
    NEEDED(Handle<Object>, textBackdrop);           // each behind its text
    NEEDED(Handle<Object>, textBackdrop2);
    NEEDED(Handle<Object>, textBackdrop3);
    NEEDED(Handle<Object>, buttons);                // in the "Corner" of the one that is seen
    NEEDED(Handle<Button>, acceptButton);           // the player has read it
    NEEDED(Handle<Image>, speakerImage);
    NEEDED(Handle<Image>, uiPointer);
    NEEDED(Handle<Image>, uiCircle);
    NEEDED(Handle<Object>, slideHolder);            // of things that show how to be dragged
    FIELD(List<Handle<Object>>, allHelpers, newList);                       // pictures of a pad's buttons
    FIELD(Handle<TutorialController>, activeTutorial);
    FIELD(Handle<TutorialController>, onHoldTutorial);                      // goes on after that
    FIELD(List<Handle<TutorialController>>, uiTutorials, newList);          // about panels; the first is about battles

    void DeActivate();                              // while something covers it
    void ReActivate();

    // ---- For the lesson that is taught
    TextGraphic& BoxFor(const TutorialObject& step) const;
    void ShowStep(const TutorialObject& step, bool isSeen);
    void ResetTutorialbjects();
    bool HasConfirmed() { return std::exchange(hasConfirmed_, false); }     // since it was last asked
    void TakeBack(TutorialController& lesson);      // it is over
    void GoOn();                                    // where the player has left off in this scene
    void Forget();                                  // another game begins: no line, no remark, and no button that pulses

    // ---- Lessons about panels, each begun by the button of its panel
    void EnalbeTutorial(const std::string& nameToFind);
    void LaunchSkillsTutorial() { EnalbeTutorial("SkillPointsTutorial"); }
    void LaunchAbSpellTutorial() { EnalbeTutorial("AbSpellsTutorial"); }
    void LaunchEquipmentTutorial() { EnalbeTutorial("EquipmentTutorial"); }
    void LaunchFormationTutorial() { EnalbeTutorial("FormationTutorial"); }

    // ---- Whether the player wants to be taught at all, in this and in later games
    static bool IsWanted();
    static void SetWanted(bool isWanted);
    void Accept() { hasConfirmed_ = true; }
    bool AcceptOnField();                           // if there is a line that is only to be read
    void EndTutorial();                             // no more of this, and, unless it is about a page, of no other

private:
    int PlaceOf(const TutorialObject& step) const;
    void Point(const TutorialObject& step) const;
    std::vector<bool> remembered_;                  // what was seen before something covered it
    bool hasConfirmed_ = false;
};

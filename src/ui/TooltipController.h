#pragma once
#include "platform/Component.h"

class CombatController;
class Image;
class SpriteRenderer;
class TextGraphic;

// Explains the element that it sits on. A press held on it opens the note in the alert window, and so does a pad that comes to
// it; a resting pointer opens a small box beside which play goes on.
class TooltipController : public Component {
    DESCRIBED(TooltipController)
    FIELD(std::string, tooltipNote);                // English, as authored; or the text of what the element shows now
    FIELD(std::string, titleText);

    // What the element is; none of these: its note says it all
    FIELD(bool, isItem);                            // its name begins with a place of the shared inventory
    FIELD(bool, isSlot);                            // things lie in it, which a press takes up: only a resting pointer is told what they are
    FIELD(bool, isAbilityOrSpell);                  // its picture is named after the skill, and its name tells whose it is: "2/…" or "…_2"
    FIELD(bool, oneLevelDown);                      // that picture is on its first child
    FIELD(bool, isTalent);                          // the leader's
    FIELD(bool, entityInLineup);                    // somebody waiting for a turn, by number: is outlined on the field, without a text
    FIELD(bool, inMap);

    // Where and when it shows
    FIELD(bool, alwaysOnBot);
    FIELD(bool, useLeftTooltip);
    FIELD(float, hoverTime, 0.85f);                 // seconds that the pointer rests before the box opens
    FIELD(float, pressTime, 0.25f);
    FIELD(bool, showReferenceSlot);                 // marks these along with the note
    FIELD(List<Handle<Object>>, highlighterReference, newList);

    // Seconds that press and pointer have lasted: -1 while the other counts, 99 once it is over
    FIELD(float, holding);
    FIELD(float, holding2);

    // The boxes that all share
    FIELD(Handle<TextGraphic>, floatingText);
    FIELD(Handle<Object>, floatingToolTip);
    FIELD(Handle<TextGraphic>, floatingText2);
    FIELD(Handle<Object>, floatingToolTip2);
    FIELD(Handle<TextGraphic>, leftToolText);
    FIELD(Handle<Object>, leftTooltip);
    FIELD(Handle<TextGraphic>, mapToolText);
    FIELD(Handle<Object>, mapTooltip);

    void DisplayNote();                             // a press begins
    void CancelPress();
    void DisplayNoteFromOver();                     // the pointer comes
    void CancelPressHover();
    void DisplayNoteFromFrame();                    // keys or a pad do, in a window: the small box, too
    void DisplayNoteFromButtonHighlighter();        // a pad does; until it closes the window or moves on

    void GetTextFromIcon(bool fromPress);           // title and note of what the element shows now; in a box the title leads the note
    Handle<Object> CreateAnOutliner(Handle<CombatController> cC, Color newColor);      // which whoever asked for it destroys
    void CreateItemHighlighter();                   // in place of the one before
    static void SparePointer();                     // whoever has pressed there, until it moves
    static void MakeRoomForRemark();                // whatever note is up; a pad's holds the world, and with it the remark

    void Start() override;
    void Disabled() override;
    void OnPointerDown(PointerEvent&) override { DisplayNote(); }
    void OnPointerUp(PointerEvent& event) override;     // whoever has read the note has pressed nothing
    void OnPointerEnter(PointerEvent&) override { DisplayNoteFromOver(); }
    void OnPointerExit(PointerEvent&) override { CancelPressHover(); }

    // Nobody asks for these.
    FIELD(bool, isBuff);

private:
    Routine DisplayNoteIE();
    Routine DisplayNoteIEHover();
    void WaitForBox();
    Routine CreateOutlinerIE(Handle<CombatController> cC, Handle<SpriteRenderer> sR, Color newColor);
    std::string SceneText();
    std::string AlertTitle() const { return isItem || isAbilityOrSpell || isTalent ? titleText : ""; }
    void Show(const Handle<Object>& box, const Handle<TextGraphic>& text, const std::string& note);
    void PlaceBeside(const Object& box) const;
    void ShowBox();
    void HideBoxes();
    void OutlineCombatant();
    Handle<Image> Icon() const;
    void DescribeSkill(bool fromPress);
    void DescribeItem(bool fromPress);
    void DescribeSlot();
    void DescribeTalent(bool fromPress);

    Routine waiting_;
    bool isBoxOpen_ = false;
    bool isFramed_ = false;                         // and not pointed at
};

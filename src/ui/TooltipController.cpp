/*
 * Explains an element when it is held down, pointed at for a while, or framed by pad or keys. The
 * text goes into one of a few shared boxes or into the alert window. holding counts the time of a
 * press and holding2 that of a resting pointer; each is counted up by a routine, and waiting_
 * keeps the current one so that a new wait can replace it. Setting a counter to cancelled makes
 * its routine end without a note. Elements that stand for a combatant outline that fighter instead
 * of showing a text.
 */
#include "ui/TooltipController.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/SceneBase.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Screen.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "story/AlertController.h"
#include "text/LocalizationHelper.h"
#include "tutorial/TutorialManager.h"
#include "ui/BattleControls.h"
#include "ui/InnOffer.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(TooltipController, DisplayNote, CancelPress, DisplayNoteFromOver, CancelPressHover);

// Has to be greater than any pressTime or hoverTime: a cancelled wait then leaves its loop at the
// next test, and the check behind the loop tells it from one that ran its full time.
static constexpr float cancelled = 99;

template <class T> static bool IsOn(const Handle<T>& part) { return part && part->object.IsActiveInScene(); }

// What is offered in a choice is told of, too, though the field is closed meanwhile.
static bool MayPointAt(const Object& thing) {
    const SceneController& scene = Scene();
    const bool isOpen = !scene.clickingDeactivated || thing.IsChildOf(*Shown().charSelectMenu);
    return isOpen && !scene.disableUIClicking && !scene.dialogueOpen && !IsOn(Shown().inputScroll);
}

void TooltipController::Start() {
    const Tracker& all = **Tracker::ST;
    leftToolText = all.leftTooltipText;
    leftTooltip = all.leftTooltip;
    mapToolText = all.mapTooltipText;
    mapTooltip = all.mapTooltip;
    // On the map both floating boxes are the same one, so the half of the screen makes no
    // difference there.
    floatingText = inMap ? mapToolText : all.floatingText;
    floatingToolTip = inMap ? mapTooltip : all.floatingToolTip;
    floatingText2 = inMap ? mapToolText : all.floatingText2;
    floatingToolTip2 = inMap ? mapTooltip : all.floatingToolTip2;
}

// Nobody leaves an element that is gone, and its box would stay.
void TooltipController::Disabled() { if (isBoxOpen_) CancelPressHover(); }

static bool IsPortrait(const Object& thing) { return Tracker::ST->uiController && Shown().ui_playerSlots.Contains(Handle<Object>(const_cast<Object&>(thing))); }

// Beside a shop, a kettle or a lock, a portrait does not open the bags.
static bool ChoosesWhoDoesIt(const Object& portrait) {
    // While inventoryToggle is set, portraits keep their usual text.
    if (!IsPortrait(portrait) || Shown().inventoryToggle) return false;
    for (const Handle<Object>& window : Tracker::ST->uiJoystickController->choosesHero) if (window && window->IsActiveInScene()) return true;
    return false;
}

// Where there are beds, nobody makes a camp.
static bool IsRoom(const Object& thing) {
    const List<Handle<Object>>& row = Shown().buttonLineUp;
    // The row may be shorter than the camp's place in it, so the count is tested before the index
    // is used.
    return row.Count() > FieldRow::Camp && row[FieldRow::Camp] && &*row[FieldRow::Camp] == &thing && Scene().thisScene && Scene().thisScene->m_CampStatus == SceneBase::CampStatus::Inn;
}

// The first case that fits wins. What is special about the moment, such as choosing a hero for a
// task, goes before the element's own translated tooltip.
std::string TooltipController::SceneText() {
    if (Party().usingOptionOnCharacter && IsPortrait(object)) return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "ChooseTarget", "It is for this hero.");
    if (ChoosesWhoDoesIt(object)) return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "ChooseHero", "Let this hero do it.");
    if (IsRoom(object)) return InnOffer::Words();
    return LocalizationHelper::GetTooltip(*this, "Tooltips_Main");
}

// ---- Held presses

void TooltipController::DisplayNote() {
    // On a slot, a held press explains nothing; it closes what the resting pointer has opened.
    if (isSlot) return CancelPressHover();
    if (entityInLineup || !MayPointAt(object)) return;
    GetTextFromIcon(true);
    holding = 0;
    // -1 means that no pointer is being waited for, and CancelPressHover then leaves boxes and
    // alerts alone.
    holding2 = -1;
    Leader().upClickDamper = 2;           // the leader does not walk here
    // Two routines at once would both add to holding and reach pressTime too soon.
    waiting_.Stop();
    waiting_ = Run(DisplayNoteIE());
}

Routine TooltipController::DisplayNoteIE() {
    for (; holding < pressTime; co_await EndOfFrame) {
        Variables().haltCountdown = !Scene().withinFirstHalfSecond;
        // Gives up within the scene's first half second, and as soon as something is dragged.
        if (!Variables().haltCountdown || Shown().isDragging) co_return;
        holding += Time::realFrame;
    }
    Variables().haltCountdown = false;
    if (inMap && holding != cancelled) {
        Show(floatingToolTip, floatingText, SceneText());
        co_return;
    }
    if (holding == cancelled) co_return;
    // If a floating box is open already, the alert would explain a second time.
    if (!IsOn(floatingToolTip) && !IsOn(floatingToolTip2)) Shown().alertController->OpenAlert(SceneText(), 0, false, AlertTitle(), false, false, false, nullptr, false);
    if (showReferenceSlot) CreateItemHighlighter();
}

// Whoever has pressed here knows what it does: nothing is explained under a pointer that has rested since.
static constexpr Vec2 nowhere{-1, -1};
// Shared by all elements, because after a press another one may lie under the same resting
// pointer.
static ClassWide<Vec2> pressedAt{nowhere};

static Routine ForgetPress() {
    while (*pressedAt == Vec2(Input::Pointer())) co_await NextFrame;
    pressedAt = nowhere;
}

void TooltipController::SparePointer() {
    const Vec2 here = Input::Pointer();
    // The same spot is being spared already, and its ForgetPress is still waiting for the pointer
    // to move.
    if (*pressedAt == here) return;
    pressedAt = here;
    // Run by Variables() and not by this element, which may vanish through the very press that is
    // remembered here.
    Variables().Run(ForgetPress());
}

void TooltipController::OnPointerUp(PointerEvent& event) {
    SparePointer();
    // A press that lasted long enough for the note is no click any more: with a pressTime of 0.5,
    // 0.2 stays a click and 0.6 does not. This has to be read before CancelPress, which overwrites
    // holding.
    event.isClick &= entityInLineup || holding < pressTime || holding == cancelled;
    CancelPress();
}

void TooltipController::CancelPress() {
    // Nothing to cancel if no time has been counted. WaitForBox sets holding to -1, so letting go
    // of a button does not close a pointer's box here.
    if (entityInLineup || IsOn(Shown().inputScroll) || holding <= 0 || holding == cancelled) return;
    holding = cancelled;
    if (IsOn(Shown().alertScroll)) Shown().alertController->ClickCycle();
    HideBoxes();
    Shown().SetWorldSpeed();
}

// ---- The resting pointer

void TooltipController::DisplayNoteFromOver() {
    if (*pressedAt == Vec2(Input::Pointer()) || Shown().isDragging) return;
    const Database& device = Saved();
    isFramed_ = false;
    // A resting pointer means nothing on touch devices or while the cursor is hidden.
    // DisplayNoteFromFrame goes without these tests, as a frame needs no cursor.
    if (device.onAndroid || device.onApple || !Input::isCursorVisible || !MayPointAt(object)) return;
    WaitForBox();
}

void TooltipController::DisplayNoteFromFrame() {
    isFramed_ = true;
    if (MayPointAt(object)) WaitForBox();
}

void TooltipController::WaitForBox() {
    // Returns before the counters are touched, so combatants have no waiting time and no box.
    if (entityInLineup) return OutlineCombatant();
    holding = -1;
    holding2 = 0;
    // Comes after holding2 is set to 0, because it may set it to cancelled, and then no wait is
    // begun.
    GetTextFromIcon(false);
    if (holding2 == cancelled || (isSlot && tooltipNote.empty())) return;
    Leader().upClickDamper = 2;
    waiting_.Stop();
    waiting_ = Run(DisplayNoteIEHover());
}

Routine TooltipController::DisplayNoteIEHover() {
    // masterTooltipCounter is shared and shortens the wait: with a hoverTime of 1 and the 0.65
    // that CancelPressHover leaves behind, the next box opens after 0.35.
    for (; holding2 < hoverTime - Variables().masterTooltipCounter; co_await EndOfFrame) {
        Variables().haltCountdown = !IsOn(Shown().alertScroll) && !Scene().withinFirstHalfSecond;
        // An open alert stops the wait, and so does a cursor that disappears, unless the element
        // is framed.
        if (!Variables().haltCountdown || (!isFramed_ && !Input::isCursorVisible)) co_return;
        holding2 += Time::realFrame;
    }
    Variables().haltCountdown = false;
    if (holding2 == cancelled || IsOn(Shown().alertScroll)) co_return;
    if (isSlot) DescribeSlot();                         // its card may have been opened meanwhile, and says the same
    if (isSlot && tooltipNote.empty()) co_return;
    ShowBox();
    if (showReferenceSlot) CreateItemHighlighter();
}

// The text is set and the box switched on before it is placed, since PlaceBeside goes by the box's
// size.
void TooltipController::Show(const Handle<Object>& box, const Handle<TextGraphic>& text, const std::string& note) {
    text->text = note;
    box->SetActive(true);
    isBoxOpen_ = true;
    PlaceBeside(*box);
}

static float Overlap(const Box& a, const Box& b) {
    const float width = std::min(a.high.x, b.high.x) - std::max(a.low.x, b.low.x), height = std::min(a.high.y, b.high.y) - std::max(a.low.y, b.low.y);
    // Both sides are tested: for boxes apart in both directions, two negative numbers would
    // multiply to an area. Boxes that merely touch give 0.
    return width > 0 && height > 0 ? width * height : 0;
}

// What somebody says above the lower buttons can still be read: the note goes over it.
static void StepOverRemark(const Object& box, float x) {
    const Handle<TutorialManager> panel = Tracker::ST->tutorialManager;
    Element* note = Element::Of(box);
    if (!note || !IsOn(panel) || !panel->remarkBackdrop->IsEnabled()) return;
    const std::array said = Element::Of(panel->remarkBackdrop->object)->WorldCorners(), noted = note->WorldCorners();
    if (Overlap({noted[0], noted[2]}, {said[0], said[2]}) == 0) return;
    // With the pivot in the middle of the lower edge, the position is where the note's bottom
    // goes: 10 scaled units above the remark.
    note->pivot = {0.5f, 0};
    note->object.SetPosition({x, said[2].y + 10 * box.Scale().x});
}

// For a note that is already open when a remark appears. Its present middle is passed on, so it
// moves up without sliding sideways.
void TooltipController::MakeRoomForRemark() {
    for (const Handle<Object>& box : {Tracker::ST->floatingToolTip, Tracker::ST->floatingToolTip2}) {
        const Element* note = IsOn(box) ? Element::Of(*box) : nullptr;
        if (note) StepOverRemark(*box, (note->WorldCorners()[0].x + note->WorldCorners()[2].x) / 2);
    }
}

// Where it hides the least, also of what keys and pads can reach; the nearer the better, and most of all above it in the lower half of the
// screen, else below it.
void TooltipController::PlaceBeside(const Object& box) const {
    const Element* mine = Element::Of(object);
    Element* note = Element::Of(box);
    if (!mine || !note) return;
    const std::array corners = mine->WorldCorners();
    const ::Box own{corners[0], corners[2]};
    const float gap = 10 * box.Scale().x;
    // Half the note plus a gap is the least distance of its middle from the edges: on a screen
    // 1920 wide, a note of 400 with a gap of 10 keeps x between 210 and 1710.
    const Vec2 size = note->Size() * box.Scale().x, screen{float(Screen::width), float(Screen::height)}, margin = size * 0.5f + Vec2{gap, gap};
    const float x = Clamp(own.Centre().x, margin.x, screen.x - margin.x), y = Clamp(own.Centre().y, margin.y, screen.y - margin.y);
    struct Place { Vec2 at, pivot; };
    // Below comes first and above second, swapped for elements in the lower half. The order
    // decides between places that hide equally much, as min_element takes the first of them.
    std::vector<Place> places{{{x, own.low.y - gap}, {0.5f, 1}}, {{x, own.high.y + gap}, {0.5f, 0}}};
    if (own.Centre().y <= screen.y / 2) std::swap(places[0], places[1]);
    Navigation::Spots others;
    // With pad or keys the neighbours are where the frame may go next, so they count as things not
    // to hide. For a pointer they are left out.
    if (isFramed_) {
        others = Navigation::Reach();
        std::erase_if(others, [](const Navigation::Spot& spot) { return spot.button->IsChildOf(Tracker::ST->tutorialManager->object); });      // a lesson waits meanwhile
        if (const Handle<Object> order = Scene().inCombat ? Shown().InBattle().turnOrderHolder : nullptr)
            for (const Handle<Object>& face : order->Children()) if (face->IsActiveInScene()) others.push_back({face, ButtonHighlighter::Around(*face)});
    }
    // Beside the element, then at the lower and upper edge of the screen. Standing last, these win
    // by a lower cost and not by a tie.
    places.insert(places.end(), {{{own.high.x + gap, y}, {0, 0.5f}}, {{own.low.x - gap, y}, {1, 0.5f}}, {{x, gap}, {0.5f, 0}}, {{x, screen.y - gap}, {0.5f, 1}}});
    const auto hides = [&](const Place& place) {
        const Vec2 low{place.at.x - size.x * place.pivot.x, place.at.y - size.y * place.pivot.y};
        const ::Box whole{low, low + size};
        // Counts what goes beyond the usual gap: 40 pixels away with a gap of 10 is 30, and right
        // beside the element it is 0.
        const float away = std::max({own.low.x - whole.high.x, whole.low.x - own.high.x, own.low.y - whole.high.y, whole.low.y - own.high.y, gap}) - gap;
        // Everything is weighed as an area: what sticks out of the screen, what covers the
        // element, and the distance. For a note 100 high, 30 further away costs 30 * 100 / 2 =
        // 1500, as much as hiding 1500 square pixels.
        float area = size.x * size.y - Overlap(whole, {{}, screen}) + Overlap(whole, own) + away * size.y / 2;
        for (const Navigation::Spot& spot : others) if (spot.isInSight) area += Overlap(whole, spot.box);
        // Rounded so that tiny differences in the arithmetic do not break a tie that the order of
        // places should settle.
        return std::round(area);
    };
    const Place& best = *std::ranges::min_element(places, {}, hides);
    // The pivot goes first, since the position that follows is that of the pivot.
    note->pivot = best.pivot;
    note->object.SetPosition(best.at);
    // Last, because it may move the note away from the place just chosen.
    StepOverRemark(box, x);
}

// One box serves elements of the upper half of the screen, the other those of the lower.
void TooltipController::ShowBox() {
    const bool isLive = isAbilityOrSpell || isItem;
    // A framed element is judged by its own height on the screen, as the pointer may be resting
    // somewhere else.
    const float y = isFramed_ ? object.Position().y : Input::Pointer().y, half = float(Screen::height / 2);
    if (useLeftTooltip) Show(leftTooltip, leftToolText, isLive ? tooltipNote : SceneText());
    else if (y > half) {
        // A quick slot with the blank picture holds nothing to describe, so it gets the general
        // text about the slot.
        const bool isFreeQuickSlot = isAbilityOrSpell && object.name.find("QuickSlot") != std::string::npos && Icon()->sprite && Icon()->sprite->name == "Blank";
        if (!IsOn(Tracker::ST->tutorialManager)) Show(floatingToolTip2, floatingText2, isFreeQuickSlot || !isLive ? SceneText() : tooltipNote);
    } else if (y < half && !Tracker::ST->uiJoystickController->dropDownOpen) {
        if (alwaysOnBot) Show(floatingToolTip2, floatingText2, isLive ? tooltipNote : SceneText());
        else Show(floatingToolTip, floatingText, isAbilityOrSpell ? tooltipNote : SceneText());
    }
}

void TooltipController::HideBoxes() {
    for (const Handle<Object>& box : {floatingToolTip, floatingToolTip2, leftTooltip}) if (box) box->SetActive(false);
    // Destroying the first mark is enough, as CreateItemHighlighter puts the others under it.
    if (const Handle<Object> marks = Tracker::ST->toolTipItemHighlighter) marks->Destroy();
    isBoxOpen_ = false;
}

void TooltipController::CancelPressHover() {
    // Stands before the return because OutlineCombatant leaves holding2 alone: behind it, an
    // outline could stay when the pointer leaves.
    Shown().ResetTurnOutliners();
    if (IsOn(Shown().inputScroll) || Saved().onAndroid || holding2 == -1 || holding2 == cancelled) return;
    holding2 = cancelled;
    HideBoxes();
    Variables().masterTooltipCounter = 0.65f;                        // the next one opens sooner
}

// ---- Pads

void TooltipController::DisplayNoteFromButtonHighlighter() {
    if (entityInLineup || IsOn(Shown().inputScroll) || Scene().dialogueOpen) return;
    GetTextFromIcon(true);
    holding = 0;
    holding2 = -1;
    Variables().autoTooltip = true;
    AlertController& alert = *Shown().alertController;
    const bool isLive = isAbilityOrSpell || isItem;
    // Opened first even though the long parchment shows the note, since the lines below copy the
    // text from the alert.
    alert.OpenAlert(isLive ? tooltipNote : SceneText(), 0, false, AlertTitle(), false, false, false, nullptr, false);
    Variables().haltCountdown = false;

    // The long parchment takes the note over.
    const std::string title = AlertTitle();
    alert.displayLongTitleText1->text = title;
    alert.displayLongTitleText1->object.SetActive(!title.empty());
    alert.displayLongText1->text = alert.displayText->text;
    // Set before PlaceBeside, which then spares the neighbours that the pad can reach.
    isFramed_ = true;
    PlaceBeside(*alert.longParchment);
    alert.longParchment->SetActive(true);
    // The ordinary texts are emptied so that the note does not appear twice.
    if (alert.displayTitleText) alert.displayTitleText->text.clear();
    alert.displayTextAlternate->text.clear();
    alert.titleDarkeningPanel->SetActive(false);
    alert.yesButton->object.Parent()->Child(0)->SetActive(false);
    alert.smallCloseButton->object.SetActive(false);
}

// ---- Marks

void TooltipController::OutlineCombatant() {
    // Takes the previous fighter's outline away, so that there is one at a time.
    Shown().ResetTurnOutliners();
    // The element's name is the fighter's index in allCombatController. A name that is no whole
    // number is logged and marks nobody.
    const std::optional<int> who = ReadWhole(object.name);
    if (!who) return Log::Line("Invalid Parse 2");
    CombatCycler& battle = *Shown().combatCycler;
    const Handle<CombatController> fighter = battle.allCombatController[*who];
    // A hidden fighter gets no outline, which would show where it stands.
    if (!fighter->hidden) battle.turnOrderOutliners.Add(CreateAnOutliner(fighter, {1, 1, 1, 1}));
}

Handle<Object> TooltipController::CreateAnOutliner(Handle<CombatController> cC, Color newColor) {
    const Handle<SpriteRenderer> outline = GF::AddOutliner(*cC);
    outline->object.name = "lineupHighlighter";
    outline->object.SetLocalScale({1, 1, 1});
    outline->sprite = cC->mySpriteRenderer->sprite;
    // Colour and direction follow at the end of the frame; the outline itself is returned at once,
    // for the caller to keep and destroy.
    Run(CreateOutlinerIE(cC, outline, newColor));
    if (IsOn(cC->mySlider)) {
        Object& bar = cC->mySlider->object;
        Shown().combatCycler->UpdateMonsterSlider(*cC->entityController->entityStats);
        // Twice the height of 0.15 that ResetTurnOutliners goes back to.
        bar.SetLocalScale({0.9f, 0.3f, 1});
        bar.Child(3)->SetActive(true);
    }
    return outline->object;
}

Routine TooltipController::CreateOutlinerIE(Handle<CombatController> cC, Handle<SpriteRenderer> sR, Color newColor) {
    co_await EndOfFrame;
    // Fighter or outline may have gone while the routine waited.
    if (!cC || !sR) co_return;
    GF::SetOutline(*sR, newColor, 2, 0.75f);
    // Without this the outline of a fighter who faces the other way would be a mirror image.
    sR->flipX = cC->entityController->mySpriteRenderer->flipX;
}

void TooltipController::CreateItemHighlighter() {
    // A reference to the tracker's own handle, so the mark set below can be found and destroyed by
    // HideBoxes of whichever element closes the box.
    Handle<Object>& first = Tracker::ST->toolTipItemHighlighter;
    if (first) first->Destroy();
    // The loop recognises the first slot by this being null.
    first = nullptr;
    const Handle<Object> pattern = Content::Template("Prefabs/Highlighters/item_ref_highlighter");
    for (const Handle<Object>& slot : highlighterReference) {
        if (!slot) continue;
        // The first mark hangs on its slot and the others hang on the first, so one handle is
        // enough to remove them all.
        const Handle<Object> mark = pattern->Copy(first ? first : slot);
        if (!first) first = mark;
        mark->SetPosition(slot->Position());
        const Vec3 size = slot->LocalScale();
        // Undoes the scale of the slot: one at 0.5 gives its mark 2, and 0.5 * 2 = 1.
        mark->SetLocalScale({1 / size.x, 1 / size.y, 1});
        mark->SetActive(true);
        mark->Get<Image>()->SetEnabled(true);
    }
}

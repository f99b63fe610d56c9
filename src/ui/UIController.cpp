/*
 * Joins the windows to the rest of the game: it checks the button rows, tells whether a menu holds
 * the screen, fits dragging to the screen's size, and starts talks, inn offers and effects that
 * float beside their wearers. One instance serves the whole game; Created destroys a second. Much
 * of the work is handed on to the book, the alert window, the quests and other helpers reached
 * through Tracker::ST, and many of these are tested before use because they may be absent.
 */
#include "ui/UIController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "economy/BrewWindow.h"
#include "economy/TradeWindow.h"
#include "exploration/PartyController.h"
#include "input/ControlsWindow.h"
#include "input/DismissController.h"
#include "input/FixedJoystick.h"
#include "input/InteractionJoystick.h"
#include "magic/SpellDetails.h"
#include "input/ButtonLocationManager.h"
#include "platform/Camera.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/Object.h"
#include "platform/Screen.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Values.h"
#include "platform/Widgets.h"
#include "presentation/FollowBobController.h"
#include "presentation/TimeController.h"
#include "rules/EntityStats.h"
#include "rules/ItemHolder.h"
#include "story/AlertController.h"
#include "story/BookController.h"
#include "story/NoteController.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "story/ScrollController.h"
#include "text/CJKLegacyTextWrapper.h"
#include "text/LocalizationHelper.h"
#include "text/LocalizedUIText.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/InfoController.h"
#include "ui/PickList.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(UIState);
DESCRIBE(UIController, ToggleSettings, ToggleCredits, ToggleQuests, ToggleRecipes,
         ToggleMonsterStatistics, ToggleCombatResolution, CloseWindow, SetDropDown, JoyStickButton, ResetButton, SetTutorialObject,
         SetClickedAsTutorialObject, SuggestInnStay, TalkToggle, ShowNextTooltip, NextToolTip, DeactivateTooltipButton,
         ToggleMap, ToggleFormation);

// Rules find buttons by their places, so a new one in the middle would shift all that follow.
static std::string Misplaced(const char* row, const List<Handle<Object>>& buttons, std::initializer_list<const char*> names) {
    // Describes the first button that is missing or has another name; an empty text means that the
    // row is in order. With every name in place, the counts must agree as well: three buttons for
    // "Menu" and "Lore" end the loop at place 2, and 2 is not 3.
    int place = 0;
    for (const char* const name : names) {
        if (place >= buttons.Count() || !buttons[place] || buttons[place]->name != name)
            return std::string(row) + " needs " + name + " at place " + std::to_string(place) + ": its places have names in ui/UIState.h";
        ++place;
    }
    return place == buttons.Count() ? "" : std::string(row) + " has buttons that ui/UIState.h does not name";
}

std::string UIState::Problem(const Object*) const {
    // The rows are checked in turn and only the first problem is reported, so a later row may have
    // one too. A new button needs its name here at the same place.
    const std::string field = Misplaced("buttonLineUp", buttonLineUp, {"Torch", "Search", "Camp", "Action", "Talent", "Map", "Stealth", "Place of Action"});
    if (!field.empty()) return field;
    const std::string corner = Misplaced("upperLeftButtons", upperLeftButtons, {"Menu", "Lore"});
    if (!corner.empty()) return corner;
    return Misplaced("campingButtonLineUp", campingButtonLineUp, {"Faster", "Fastest", "Hours 1", "Hours 2", "Hours 4", "Hours 8", "Hours 12", "Hours 24",
        "Until Night", "Until Healed", "Until Morning", "Stay", "StopResting"});
}

Bag& UIState::Bags() const { return *Get<Bag>(); }
BattleControls& UIState::InBattle() const { return *Get<BattleControls>(); }

// Besides the flags, windows count that are merely switched on. The scene may be absent, and its
// dialogue then counts as closed.
bool UIState::aMenuIsOpen() const {
    const Handle<SceneController> scene = SceneController::sceneController;
    if (screenIsCoveredByMenu || talking || shopping || servicing || training || brewing || respeccing || (scene && scene->dialogueOpen)) return true;
    // The holder counts as a menu only while it has children, that is, buttons to choose from.
    const bool choosesSkill = combatCycler && skillAbilitySpellButtonHolder && skillAbilitySpellButtonHolder->ChildCount() > 0;
    return choosesSkill || IsOn(alertScroll) || IsOn(disarmController) || IsOn(exchangeController);
}

// Looks through this class, then Bag, then BattleControls; the first that has the field wins, and
// null means that none has it.
const ClassInfo* UIController::OwnerOf(std::string_view field) {
    for (const ClassInfo* owner : {&StaticInfo(), &Bag::StaticInfo(), &BattleControls::StaticInfo()}) if (owner->Find(field)) return owner;
    return nullptr;
}
// Turns the class found by OwnerOf into the living component. A field that nobody has also ends up
// here at this controller, so whoever must tell the difference has to ask OwnerOf.
const Described& UIController::Having(std::string_view field) const {
    const ClassInfo* owner = OwnerOf(field);
    if (owner == &Bag::StaticInfo()) return Bags();
    if (owner == &BattleControls::StaticInfo()) return InBattle();
    return *this;
}

// ---- Beginning

ClassWide<bool> UIController::iExist;

void UIController::Created() {
    // The flag is shared by the class, so it is already set when a second instance arrives; that
    // one must leave before it touches anything else.
    if (iExist) { object.Destroy(); return; }
    iExist = true;
}

// Start opens the title's menu through this link, and without a scene it simply skips that.
void UIController::ReLinkScene() { sceneController = SceneController::sceneController; }

void UIController::Start() {
    MeasureCanvas();
    PlaceSticks();
    // Remembers where the tabs stand before anything moves them, as the place to count from later.
    if (shopTabMover) shopTabStart = Element::Of(*shopTabMover)->anchoredPosition;
    if (sceneController && sceneController->inMenu) ToggleSettings();       // the title's menu
}

// A press may tremble by so many pixels before it becomes a drag.
static int DragThreshold() { return std::max(10, int(HalfEven(float(Screen::height / 6) * 0.275f))); }

void UIController::MeasureCanvas() {
    const Handle<Canvas> canvas = mainCanvas ? mainCanvas->Get<Canvas>() : nullptr;
    if (!canvas) return;
    canvasScale = canvas->ScaleFactor();
    // A sixth of the height times 0.275, rounded, but at least 10: a height of 1080 gives 180 *
    // 0.275 = 49.5 and so 50, while 200 gives about 9 and is raised to 10.
    const int threshold = DragThreshold();
    Interface::dragThreshold = float(threshold);
    // The same threshold goes to the game variables, when there are any, so that both places
    // agree.
    if (const Handle<GameVariables> game = Tracker::ST->gameVariables) game->dragThreshold = threshold;
}

void UIController::PlaceSticks() const { if (const Handle<ButtonLocationManager> places = Tracker::ST->buttonLocManager) places->Place(); }

// ---- Things that float along with their wearers

void UIController::CreateItemFollower(EntityController& thisEC, Object& thisItem) {
    const Handle<ItemHolder> holder = thisItem.Get<ItemHolder>();
    if (!holder || !holder->effect) return;
    // One follower for each item name: a second item of the same name on the same wearer adds
    // none. Entries may be null by now and are passed over.
    for (const Handle<FollowBobController>& known : thisEC.followers) if (known && known->myItemPrefabName == thisItem.name) return;
    // The effect's parent is copied, not the effect alone, since the copy's first child has to
    // carry the FollowBobController.
    const Handle<Object> carrier = holder->effect->object.Parent()->Copy(thisEC.object.Position(), Tracker::ST->gameManager);
    carrier->name = "EFFECT";
    const Handle<FollowBobController> follower = carrier->Child(0)->Get<FollowBobController>();
    follower->myItemPrefabName = thisItem.name;
    follower->myOwner = thisEC;
    carrier->SetActive(true);
    // The wearer's list is what the test for duplicates above reads; leaving the follower out of
    // it would add another at the next call.
    thisEC.followers.Add(follower);
    Variables().allFollowers.Add(follower);
}

void UIController::ClearPlayerButtons() {
    // While time advances in a rest, the buttons in the holder stay.
    const Handle<TimeController> rest = Tracker::ST->timeController;
    if (playerButtonHolder && !(rest && rest->timeAdvancing)) playerButtonHolder->DestroyChildren();
}

// ---- The story

void UIController::AddQuest(const Ref<QuestBase>& quest, bool addAlerts, bool displayAlert) {
    Quests::Give(quest, addAlerts, displayAlert);
}

void UIController::CheckForQuestCompletion() {
    Log::Line("Checking Quest Completion");
    Quests::TestGoals();
}

// In camp the party talks among itself.
void UIController::TalkToggle() {
    // With the menu open, the press closes it first and gives the world its speed back, whether or
    // not a talk follows. A red part below 1 marks the first entry as dimmed, and the talk ends
    // there.
    if (IsOn(interactionMenu)) {
        interactionMenu->SetActive(false);
        SetWorldSpeed();
        if (interactionMenu->Child(0)->Get<Image>()->color.r < 1) return;               // too far away
    }
    // In camp only a member of the party can be talked to, even if somebody else is still the
    // current talker.
    if (!currentTalker || (Camps() && !partyController->partyMembers.Contains(currentTalker))) return;
    Log::Line("Attempting to talk to: ", currentTalker->name);
    // Happens before the dialogue is looked at, so the spell ends even if the talker turns out to
    // have nothing to say.
    Tracker::ST->spellDetails->ClearSpell("Etherwalk");
    const EntityController& talker = *currentTalker->Get<EntityController>();
    // A talker without sprites gets no portrait, and the book opens all the same.
    const Ref<Sprite> portrait = talker.mySprites.IsEmpty() ? nullptr : talker.mySprites[0];
    if (talker.myDialogue && bookController) bookController->OpenBook(currentTalker, talker.myDialogue, portrait, false);
}

void UIController::CloseShop() {
    if (bookController && bookController->tradeWindow) bookController->tradeWindow->Close();
    if (brewWindow) brewWindow->Close();
}

void UIController::SuggestInnStay() {
    // A negative cost means that no stay is offered. At 0 the offer appears without a price, and
    // above 0 with one.
    if (sceneController->innCost < 0) return;
    // The talk is closed before the alert opens, so the two do not lie over each other.
    if (talking) bookController->CloseBook();
    // Names what the yes of this alert calls, and is set before the alert opens.
    alertController->yesInvoker = "StayAtInn";
    const std::string price = LocalizationHelper::Say("Price") + ": " + std::to_string(sceneController->innCost);
    alertController->OpenAlert(LocalizationHelper::GetPopUp(sceneController->innText, "PopUps_Main"), 0, false, sceneController->innCost > 0 ? price : "", true, false, true, {}, true);
}

// Does nothing for empty text or for a language that the wrapper does not ask for. Text without a
// LocalizedUIText skips the fitting but still has the punctuation at its line starts mended, after
// the fitting where there is one.
void UIController::FixCJKWrapping(Handle<TextGraphic> textComponent) {
    if (!textComponent || textComponent->text.empty() || !CJKLegacyTextWrapper::IsNeededFor(Locales::Selected().code)) return;
    if (const Handle<LocalizedUIText> localized = textComponent->Get<LocalizedUIText>()) localized->ApplyCJKBestFit();
    CJKLegacyTextWrapper::FixLineStartPunctuation(textComponent, 12);
}

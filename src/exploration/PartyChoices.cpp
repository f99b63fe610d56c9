/*
 * Runs the panel on which the player picks a hero, and tidies up afterwards. The Populate methods
 * open it with its words, add a button for each hero they list through a ChoiceGrid, and end with
 * SetCharacterButtons, which fits the frame and hands the buttons to keys and pads.
 * ReplaceCharacter carries out a swap, while CloseCharacterSelect gives the choice up. Opening
 * blocks clicks on the scene, so whoever opens the panel relies on a later close to allow them
 * again. The last methods answer dialogues from the party, the hero records and the bodies in the
 * scene.
 */
#include "exploration/PartyController.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/ChoiceGrid.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonLists.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Element.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"
#include "world/SceneController.h"

// Both flags move together and are the reverse of the argument: false sets both to true.
static void AllowClicking(bool isAllowed) { Scene().disableAllClicking = Scene().clickingDeactivated = !isAllowed; }
// Without a key the English text is its own key. It is also the fallback, so a missing entry still
// shows words.
static std::string Local(const std::string& english, std::string_view key = {}) { return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key.empty() ? english : key, english); }
static constexpr Color red{1, 0, 0, 0.5f}, pink{1, 0.5f, 0.5f, 1}, pale{1, 1, 1, 0.5f};
static constexpr int firstButton = 4;               // among the panel's children

// ---- The panel

Object& PartyController::Panel() const { return *Shown().charSelectMenu; }

// Without `pauses` only the clicks are blocked and the old buttons removed; showing the panel is
// then left to the caller. SetWorldSpeed comes after the panel's state has changed, here as in
// ClosePanel.
void PartyController::OpenPanel(bool pauses) {
    AllowClicking(false);
    ClearChoices();
    if (!pauses) return;
    Panel().SetActive(true);
    Shown().SetWorldSpeed();
}

// Leaves the buttons in place; ReplaceCharacter removes them itself with ClearChoices.
void PartyController::ClosePanel() {
    Panel().SetActive(false);
    Shown().SetWorldSpeed();
    AllowClicking(true);
}

// Goes from the last child down, so that a removal never shifts those still to be visited. They
// must be gone at once, since FitPanel and SetCharacterButtons go by the children present.
void PartyController::ClearChoices() const { for (int i = Panel().ChildCount() - 1; i >= firstButton; --i) Panel().Child(i)->DestroyNow(); }

// The words' own object hides when the title is empty, whatever the text is. FitPanel reads that
// state, so the words must be set before it runs.
void PartyController::Say(const std::string& title, const std::string& text) const {
    Panel().Child(firstButton - 1)->Child(0)->SetActive(!title.empty());
    if (trainingTextTitle) trainingTextTitle->text = title;
    if (trainingText) trainingText->text = text;
}

// As high as the rows and the words need; its upper edge stays.
void PartyController::FitPanel() const {
    // Rows hang downwards, so their y is negative: a lowest row at -400 needs 130 + 400 = 530,
    // more than the 420 for the words.
    constexpr float words = 420, margin = 130;
    float height = Panel().Child(firstButton - 1)->Child(0)->IsActive() ? words : 0;
    for (int i = firstButton; i < Panel().ChildCount(); ++i) height = std::max(height, margin - Panel().Child(i)->Get<Element>()->anchoredPosition.y);
    Element& frame = *Panel().Get<Element>();
    // Half of the growth goes into the position: from 420 to 530 the frame moves down by 55, which
    // keeps the upper edge where it was.
    frame.anchoredPosition.y += (frame.sizeDelta.y - height) / 2;
    frame.sizeDelta.y = height;
}

// Call it after the last button is added, because both the height and the list are taken from the
// children there are now. The first button is offered as the starting one, or none if the panel is
// empty.
void PartyController::SetCharacterButtons() {
    FitPanel();
    const List<Handle<Object>> buttons = Tracker::ST->buttonLists->GetListFromGeneratedList(Panel(), false, 0, firstButton);
    Navigation::Offer(buttons, buttons.IsEmpty() ? nullptr : buttons[0]);
}

// ---- Heroes to choose from

ChoiceGrid PartyController::HeroGrid() const {
    const Handle<Object> model = Panel().Child(0);
    return {Panel(), model, model->Child(1), model->Child(2)};
}

// Looks by name among the bodies of this scene; null if the scene has no holder for them or the
// hero is not there.
static Handle<Object> InScene(const std::string& hero) {
    const Handle<ContainerDataHandler> containers = Scene().containerDataHandler;
    const Handle<Object> holder = containers ? containers->heroContainerTransform : nullptr;
    return holder ? holder->Child(hero) : nullptr;
}

// Those who are elsewhere are known by their picture.
Ref<Sprite> PartyController::FaceOf(const std::string& hero) const {
    // A member's own body comes first, then one waiting in the scene, and only then the atlas.
    const Handle<Object> member = Parser::GetHeroGameObject(partyMembers, hero), body = member ? member : InScene(hero);
    const List<Ref<Sprite>> pictures = body ? body->Get<EntityController>()->mySprites : SpritesOf("Characters/" + hero + "_atlas_1");
    return pictures.IsEmpty() ? nullptr : pictures[0];
}

// The record of a member is as old as the last save.
bool PartyController::IsDown(const HeroBase& hero) const {
    // A negative slot means no member, and the record decides: fewer than 1 hit point, or stone,
    // counts as down.
    if (const int slot = Parser::GetHeroIndex(hero.originalName); slot >= 0) return !allCharacterStats[slot]->Stands();
    return hero.hitPoints < 1 || (hero.entityState && hero.entityState->petrified);
}

// A record without maximum health is not offered, even if it is marked as waiting.
static bool Waits(const HeroBase& hero) { return hero.waiting && hero.maxHP > 0; }

// Only those with magic train magic, and a dog never holds a sword.
static bool CanLearn(const HeroBase& hero, const KioskController& post) {
    // A spell post asks only whether the hero has any spell yet. For a skill, a hero without a
    // template, or whose template has no list of locked skills, may learn.
    if (post.setSpell) return !hero.mySpells.IsEmpty();
    const std::string path = "Prefabs/Characters/" + hero.originalName;
    if (!Content::HasTemplate(path)) return true;
    const List<std::string> locked = Content::Template(path)->Get<EntityStats>()->lockedSkills;
    return !locked || !locked.Contains(post.skillToAdvance);
}

void PartyController::PopulateCharacterChocies(const std::string& kioskUser) {
    Say();
    const bool fights = Scene().inCombat;
    if (fights && !Scene().TakesClicks()) return;
    bool doesAnyWait = false;
    for (const Ref<HeroBase>& hero : database->_heroBaseCollection) doesAnyWait |= Waits(*hero);
    // This is decided before OpenPanel, so clicks were never blocked and nothing has to be closed.
    if (fights && !doesAnyWait) return Variables().ShowOverTopText(LocalizationHelper::GetPopUp("Nobody waits elsewhere", "PopUps_Main"), {1, 0.8f, 0.35f, 1}, 3);
    OpenPanel();
    // In a battle the post is ignored, and with it the tests for learning below.
    const Handle<KioskController> post = fights ? nullptr : currentKiosk;
    if (fights) Say(Local("Select a Character to Swap with"), Local("That Character will stay for the remainder of the battle"));
    else if (post) Say(post->setSpell ? Local(post->trainingTitle) : LocalizationHelper::GetSkillName(post->skillToAdvance, post->trainingTitle), Local(post->trainingText));
    ChoiceGrid grid = HeroGrid();
    for (const Ref<HeroBase>& hero : database->_heroBaseCollection) {
        // In a battle nobody counts as a member here, so only waiting heroes get a button.
        // Elsewhere members are listed beside them.
        const bool isMember = !fights && Parser::GetHeroIndex(hero->originalName) >= 0;
        if (!isMember && !Waits(*hero)) continue;
        const ChoiceGrid::Entry entry = grid.Add(hero->originalName, FaceOf(hero->originalName), hero->iconSize);
        if (IsDown(*hero)) entry.Forbid(red);
        // Whoever trains here now stays visible in a frame, but cannot be chosen again.
        if (!kioskUser.empty() && hero->originalName == kioskUser) {
            const Handle<Object> frame = Content::Template("Prefabs/Highlighters/character_highlighter")->Copy(entry.button.Position(), entry.button);
            frame->SetLocalScale({1, 1, 1});
            frame->SetActive(true);
            entry.Forbid(pink);
        }
        // Somebody has to travel on.
        if (post && (!CanLearn(*hero, *post) || (isMember && partyMembers.Count() < 2))) {
            // Half of the opacity goes: 1 becomes 0.5. With one member left that member is barred,
            // while waiting heroes can still be sent.
            const Color look = entry.Face().color;
            entry.Forbid({look.r, look.g, look.b, look.a - 0.5f});
        }
    }
    Log::Line("GETTING PLAYER BUTTONS");
    SetCharacterButtons();
}

void PartyController::PopulateSwapChocies() {
    if (Scene().inCombat && !Scene().TakesClicks()) return;
    Say(Local("Choose a Character to Replace", "Choose_a_Character_to_Replace"),
        Local("The replaced character will find a place to rest in Zizavevare, or the Town Hall", "The_replaced_character"));
    OpenPanel();
    ChoiceGrid grid = HeroGrid();
    if (!Scene().inCombat) for (const Ref<HeroBase>& hero : database->_heroBase) {
        const ChoiceGrid::Entry entry = grid.Add(hero->originalName, FaceOf(hero->originalName), hero->iconSize);
        if (IsDown(*hero)) entry.Forbid(red);
        if (hero->originalName == "Reziri") entry.Forbid(pale);     // it is this hero's story
    }
    SetCharacterButtons();
}

// The picture's name has to be the hero's name, as it is looked up among the members. Without such
// a member, or without a newcomer, nothing changes.
void PartyController::ReplaceCharacter(Handle<Object> picture) {
    const Handle<Object> leaving = Parser::GetHeroGameObject(partyMembers, picture->name);
    if (!leaving || !tempInvited) return;
    const std::string joining = tempInvited->name;
    Log::Line("Preparing to Dismiss: ", leaving->name);
    // DismissCharacter takes no argument: the one who leaves is passed through these fields. It
    // goes before the newcomer is added, so that a party of six has a free place.
    currentCharacter = Shown().currentTalker = leaving;
    DismissCharacter();
    Log::Line("Preparing to Invite: ", joining);
    AddNewMemberToParty(joining, true, "", false);
    LeaveTraining(joining);
    RemoveCharacterFromScene(joining);
    ClosePanel();
    if (Shown().scrollController) Shown().scrollController->pickingCharacterToSwap = false;
    inviteReplace = false;
    ClearChoices();
    Log::Line("RESETTING BUTTONS FROM REPLACE CHAR");
    database->ResetHighlightButtons();
}

void PartyController::LeaveTraining(const std::string& hero) const {
    // The pictures are cleared first, because posts are found by the assigned name, which the
    // second loop empties in the records.
    for (const Handle<KioskController>& post : Scene().allKiosks) {
        if (!post || post->kioskBase->characterAssigned != hero) continue;
        if (post->charImage) post->charImage->sprite = nullptr;
        if (post->trainingImage) post->trainingImage->SetLocalPosition({});
    }
    for (const Ref<KioskBase>& record : Progress().allKiosks) {
        if (record->characterAssigned != hero) continue;
        // Progress is settled while the record still names the hero; only then is the post free.
        KioskController::CheckForSkillAdvancement(*record);
        record->characterAssigned.clear();
    }
}

void PartyController::RemoveCharacterFromScene(const std::string& hero) const {
    if (const Handle<ContainerDataHandler> containers = Scene().containerDataHandler; containers && containers->heroContainerTransform)
        for (const Handle<Object>& body : containers->heroContainerTransform->Children()) if (body->name == hero) body->Destroy();
    // The scene's record must forget the hero as well as the scene losing the body.
    if (Scene().thisScene) Scene().thisScene->RemoveHero(hero);
}

// ---- Closing it

static void GiveUpAbility(CombatCycler& battle) {
    battle.combatAbilities->ResetMods();
    battle.combatAbilities->ResetButton(true);
    if (!battle.quickSlots) return;
    for (const Handle<Image>& slot : battle.quickSlots->GetAll<Image>(true)) if (slot->sprite && slot->sprite->name == "SummonMonster") slot->color = {1, 1, 1, 1};
}

Routine PartyController::DisableActiveChoice() {
    // Until the frame ends, whatever reads choiceActive still sees a choice going on.
    co_await EndOfFrame;
    Tracker::ST->binaryChoiceController->choiceActive = false;
}

void PartyController::CloseCharacterSelect() {
    Log::Line("Closing char select");
    UIState& shown = Shown();
    // Read before anything is hidden, since it decides below whether highlights are reset.
    const bool fights = Scene().inCombat, wasOpen = IsOn(shown.charSelectMenu);
    if (fights) {
        GiveUpAbility(*Scene().combatCycler);
        Tracker::ST->binaryChoiceController->choiceActive = true;
        Run(DisableActiveChoice());
    }
    bool hadPlaces = false;
    if (const Handle<Object> places = shown.locationSelectMenu) {
        // The first three children of the list stay. With five, numbers 4 and 3 are destroyed and
        // hadPlaces is true.
        hadPlaces = places->ChildCount() > 3;
        for (int i = places->ChildCount() - 1; i >= 3; --i) places->Child(i)->Destroy();
        places->SetActive(false);
    }
    AllowClicking(true);
    PreventUpClick();
    if (!fights) shown.ToggleJoystick(Progress().joystickUse);
    if (shown.scrollController) shown.scrollController->pickingCharacterToSwap = false;
    inviteReplace = false;
    if (shown.charSelectMenu) {
        Panel().SetActive(false);
        ClearChoices();
    }
    shown.SetWorldSpeed();
    if (wasOpen || hadPlaces) {
        Log::Line("Resetting Buttons From Char Select");
        database->ResetHighlightButtons();
    }
    if (fights) ReturnToField();
    Tracker::ST->uiJoystickController->lockoutXYAB = true;
    if (!UIState::IsShown(shown.monsterStatisticsUIElements)) return;
    shown.monsterStatisticsUIElements[0]->Child(0)->SetActive(true);
}

void PartyController::ReturnToField() const {
    UIState& shown = Shown();
    // With one of these panels open, keys and pads stay with it.
    if (shown.inventoryToggle || shown.monsterStatisticsToggle || shown.recipesToggle || shown.questsToggle) return;
    Navigation::ReturnToField();
}

// ---- What dialogues ask

void PartyController::CheckBool(const std::string& invokeString) { object.Call(invokeString); }
// The count of 2 is set anew by each call, not added to.
void PartyController::PreventUpClick() const { Leader().upClickDamper = 2; }

int PartyController::GetJoinableCharactersNUm() const {
    int known = 0;
    // Each known hero adds 1, whether already in the party or not.
    for (const Ref<HeroBase>& hero : database->_heroBaseCollection) known += database->_knownCharacters.Contains(hero->originalName);
    return known;
}

// More than a lookup: the body found takes over the skills and spells of its record, if it has
// one.
Handle<EntityStats> PartyController::GetHeroFromPartyOrHeroContainer(const std::string& hero) const {
    Log::Line("Char name: ", hero);
    const Handle<Object> member = Parser::GetHeroGameObject(partyMembers, hero), body = member ? member : InScene(hero);
    if (!body) return {};
    const Handle<EntityStats> stats = body->Get<EntityStats>();
    if (const Ref<HeroBase> record = Parser::GetHeroBase(database->_heroBaseCollection, hero)) {
        stats->skillsHolder->mySkills = record->mySkills;
        stats->skillsHolder->mySpells = record->mySpells;
    }
    Log::Line("Found: ", body->name);
    return stats;
}

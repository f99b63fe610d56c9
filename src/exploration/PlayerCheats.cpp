/*
 * Runs the developers' keys: a table ties each key to a method, and ReadDebugKeys calls those
 * whose key is down. Nothing happens until LookForCheatChord has set cheatMode, which is stored
 * with the game's variables. The methods act directly on live state, such as the party's stats,
 * the quests, the scene's creatures and the store's statistics, and there is no way back built
 * into them. Some write to the log or to files for writers and translators instead.
 */
#include "exploration/PlayerController.h"
#include "combat/TraitHolder.h"
#include "core/AbilityBase.h"
#include "core/GameVariables.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "input/KeyMapperController.h"
#include "lifecycle/Database.h"
#include "lifecycle/Stores.h"
#include "platform/Content.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/Leveler.h"
#include "story/BookController.h"
#include "story/QuestBase.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/Journal.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// One key that isn't held ends the check, so all four must be down at the same moment. The mode is
// only switched on here, never off.
void PlayerController::LookForCheatChord() {
    for (const KeyCode key : {KeyCode::Y, KeyCode::U, KeyCode::O, KeyCode::P}) if (!Input::IsHeld(key)) return;
    gameVariables->myVariables->cheatMode = true;
}

void PlayerController::ReadDebugKeys() {
    if (!gameVariables->myVariables->cheatMode) return;
    using Cheat = PlayerController;
    struct DebugKey { KeyCode key; bool withShift; void (Cheat::*act)(); };
    // Built anew at each call, so the entry with rightKey follows the player's present key
    // mapping.
    const DebugKey keys[] = {
        {KeyCode::Alpha8, true, &Cheat::MakeItemSuperior},          {KeyCode::Alpha7, true, &Cheat::ResetStore},
        {Keys().rightKey, true, &Cheat::DropQuest},
        {KeyCode::N, true, &Cheat::ArmStopTriggers},                {KeyCode::Q, true, &Cheat::KillEveryone},
        {KeyCode::Alpha1, false, &Cheat::MarkLog},                  {KeyCode::E, true, &Cheat::WeakenParty},
        {KeyCode::LeftBracket, true, &Cheat::OfferTeleports},       {KeyCode::RightBracket, true, &Cheat::GoToThirdCreature},
        {KeyCode::O, true, &Cheat::UnlockEverything},               {KeyCode::Alpha9, false, &Cheat::ShuffleHealth},
        {KeyCode::L, false, &Cheat::TranscribeBook},                {KeyCode::Semicolon, false, &Cheat::TranscribeBookBack},
        {KeyCode::Z, true, &Cheat::ChangeLanguage},                 {KeyCode::Comma, true, &Cheat::Die},
        {KeyCode::Minus, true, &Cheat::WriteSpeeches},              {KeyCode::K, true, &Cheat::ClearView},
        {KeyCode::P, true, &Cheat::RaiseSpells},                    {KeyCode::L, true, &Cheat::GiveExperience},
        {KeyCode::B, true, &Cheat::MasterAbilities},
    };
    // Only the left shift key counts.
    const bool isShifted = Input::IsHeld(KeyCode::LeftShift);
    for (const DebugKey& k : keys) {
        const bool isMarker = k.act == &Cheat::MarkLog;             // goes on while it is held
        // Shift is required where the table says so, but never forbidden: 9 shuffles health with
        // or without it, and left shift with L runs both TranscribeBook and GiveExperience. The
        // loop doesn't stop at the first match.
        if ((isMarker ? Input::IsHeld(k.key) : Input::WasPressed(k.key)) && (isShifted || !k.withShift)) (this->*k.act)();
    }
}

// ---- Things, quests and the scene

void PlayerController::MakeItemSuperior() {
    // Works on the item currently chosen in the bags and changes just its first modifier, by the
    // level of the scene. An item without modifiers stays as it is.
    const Ref<ItemBase> item = Shown().Bags().currentItemBase;
    if (item && !item->itemAttributeModifiers.IsEmpty()) item->itemAttributeModifiers[0]->MakeSuperior(float(Scene().sceneLevel));
}

void PlayerController::ResetStore() {
    const Tracker& all = **Tracker::ST;
    const bool isActive = all.steamManager && all.steamManager->object.IsActiveInScene();
    Log::Line("Steam Manager Active: ", isActive);
    if (isActive) {
        all.steamManager->object.SetActive(true);
        if (all.steamChecker) all.steamChecker->object.SetActive(true);
        if (all.steamAchievements) all.steamAchievements->object.SetActive(true);
    }
    // Depends only on the achievements object being there, not on whether the manager is active.
    if (all.steamAchievements) all.steamAchievements->ResetAllStats();
}

// Works only while the first quest element of the journal is showing, because questNum refers to
// the quest selected there.
void PlayerController::DropQuest() {
    const List<Ref<QuestBase>>& quests = gameVariables->myQuests;
    UIState& shown = Shown();
    if (quests.IsEmpty() || shown.questUIElements.IsEmpty() || !IsOn(shown.questUIElements[0])) return;
    quests.RemoveAt(shown.questNum);
    // Keeps the selection inside the shortened list: with three quests and the last one selected
    // (2), two remain and the selection becomes 1.
    shown.questNum = Clamp(shown.questNum, 0, quests.Count() - 1);
    if (!quests.IsEmpty()) Journal::FillQuestBoxes();
}

// Switches on again those triggers of the scene that bear exactly this name; others keep their
// state.
void PlayerController::ArmStopTriggers() {
    for (const Handle<Object>& trigger : Scene().containerDataHandler->triggerContainerTransform->Children())
        if (trigger->name == "trigger_StopPlayerMovementGE") trigger->SetActive(true);
}

void PlayerController::KillEveryone() {
    Log::Line("Killing All Entity");
    // The records are marked as well as the bodies destroyed, since the record of a creature
    // outlasts its object.
    for (const Ref<EntityState>& state : Scene().thisScene->_lookup_entities) if (state) state->removedAfterCombat = true;
    // Goes through a copy, so that creatures leaving the list as they are destroyed can't upset
    // the loop.
    for (const Handle<EntityController>& creature : Scene().allEntities.Copy()) if (creature) creature->object.Destroy();
}

void PlayerController::MarkLog() { Log::Line("---------------------===============================(    Marker   )====================-----------------------"); }
void PlayerController::OfferTeleports() { UI().ShowAllTeleportOptions(); }

void PlayerController::GoToThirdCreature() {
    const Handle<Object> creatures = Scene().containerDataHandler->entityContainerTransform;
    // Children count from 0, so the third is number 2 and at least three are needed. With fewer
    // the leader stays put, but still stops and gets clicking back.
    if (creatures->ChildCount() > 2) object.SetPosition(creatures->Child(2)->Position());
    StopPlayerMovement(false, false);               // it has nothing more to do where it was going
    Scene().disableAllClicking = Scene().clickingDeactivated = false;
}

// ---- The party

void PlayerController::WeakenParty() {
    // Both the current and the total value drop to 1; the maximum is untouched, so healing can
    // still raise them.
    for (const Handle<EntityStats>& hero : partyController->allCharacterStats) hero->hitPoints = hero->totalHitPoints = 1;
    Shown().UpdateStatSlider();
}

// Each hero gets a separate random value between 1 and the hero's own maximum, for health and
// again for mana. Current and total are set alike so that they agree.
void PlayerController::ShuffleHealth() {
    for (const Handle<EntityStats>& hero : partyController->allCharacterStats) {
        hero->hitPoints = hero->totalHitPoints = Random::Real(1, hero->totalMaxHP);
        hero->manaPoints = hero->totalManaPoints = Random::Real(1, hero->totalMaxMP);
    }
}

// Uses a copy of the party, so the loop doesn't depend on what UpdateLVL does to the live list.
void PlayerController::GiveExperience() { for (const Handle<Object>& hero : partyController->partyMembers.Copy()) Tracker::ST->leveler->UpdateLVL(hero, 100, true); }

void PlayerController::RaiseSpells() {
    Log::Line("Upgrading Spells");
    for (const Handle<EntityStats>& hero : partyController->allCharacterStats)
        for (const Ref<SpellBase>& spell : hero->skillsHolder->mySpells) {
            // The cap moves first when the level has reached it: level 5 of 5 becomes 6 of 6,
            // while level 3 of 5 becomes 4 of 5.
            if (spell->skill_Lvl == float(spell->cappedLevel)) ++spell->cappedLevel;
            ++spell->skill_Lvl;
        }
}

// Sets every ability of the party to a mastery of 1, then hides the group of sliders in the battle
// display if there is one.
void PlayerController::MasterAbilities() {
    for (const Handle<EntityStats>& hero : partyController->allCharacterStats) for (const Ref<AbilityBase>& ability : hero->skillsHolder->myAbilities) ability->mastery = 1;
    if (Shown().InBattle().combatStatSlidersGroup) Shown().InBattle().combatStatSlidersGroup->SetActive(false);
}

// Adds what the hero lacks, compared by skillName, so nothing is entered twice. Each new spell is
// a deep copy: RaiseSpells changes levels in place, and a shared spell would rise for the other
// heroes and in the catalogue too. At the end the spells known before are marked as learned as
// well.
static void TeachAllSpells(const List<Ref<SpellBase>>& known, const List<Ref<SpellBase>>& catalogue) {
    for (const Ref<SpellBase>& spell : catalogue) {
        bool has = false;
        for (const Ref<SpellBase>& own : known) has |= own->skillName == spell->skillName;
        if (!has) known.Add(DeepCopy(spell));
    }
    for (const Ref<SpellBase>& spell : known) spell->doIHaveThisSkill = spell->isLearned = true;
}

// A trait may act at two times, and each is searched separately. One that has postDamage in both
// is therefore logged twice.
static void ListTraits(const List<Ref<TraitBase>>& traits, const char* mark) {
    for (const Ref<TraitBase>& trait : traits) if (trait->m_ImplimentTime == TraitBase::ImplimentTime::postDamage) Log::Line(trait->displayName, mark);
    for (const Ref<TraitBase>& trait : traits) if (trait->m_ImplimentTime2 == TraitBase::ImplimentTime2::postDamage) Log::Line(trait->displayName, mark);
}

void PlayerController::UnlockEverything() {
    combatSafety = 9999;
    VariableBase& v = *gameVariables->myVariables;
    // Pointers to the flags let one loop set them all; a new flag only needs to join this list.
    for (bool* flag : {&v.gotClarityBook, &v.gotCodex, &v.castArcaneSight, &v.canTrainWeapons, &v.canTrainSpells, &v.canTrainBrew, &v.foundFairy, &v.mapEnabled, &v.stealthEnabled,
                       &v.searchEnabled, &v.handEnabled, &v.campEnabled, &v.talentEnabled, &v.whisperEnabled, &v.loreEnabled})
        *flag = true;
    const SkillsHolder& catalogue = *database->defaultSkillsHolder;
    for (const Handle<EntityStats>& hero : partyController->allCharacterStats) TeachAllSpells(hero->skillsHolder->mySpells, catalogue.mySpells);
    // The number behind each name in the log tells which list it came from: 1 for the catalogue, 2
    // for types, 3 for bodies and 4 for species.
    ListTraits(catalogue.myTraits, " 1 ");
    const TraitHolder& kinds = *database->traitHolder;
    ListTraits(kinds.typeTraits, " 2 ");
    ListTraits(kinds.bodyTraits, " 3 ");
    ListTraits(kinds.speciesTraits, " 4 ");
}

void PlayerController::Die() { gameVariables->ActivateDeathMode(); }

// ---- For writers and translators

void PlayerController::TranscribeBook() {
    Log::Line("Transcribe Book");
    if (Shown().bookController) Shown().bookController->TranscribeBook();
}

void PlayerController::TranscribeBookBack() {
    Log::Line("Transcribe Book");
    if (Shown().bookController) Shown().bookController->TranscribeBookReverse();
}

// To the next of them that the game has.
void PlayerController::ChangeLanguage() {
    // A language that isn't on the list has no successor, so nothing changes.
    const int now = languages.IndexOf(Locales::Selected().code);
    if (now < 0) return;
    // Goes round the list and skips languages that the game lacks. From the last of four (3), the
    // first step gives (3 + 1) % 4 = 0. Stopping before a full round means the present language
    // isn't chosen again; if no other is found, it stays.
    for (int step = 1; step < languages.Count(); ++step)
        if (const Locales::Locale* next = Locales::Find(languages[(now + step) % languages.Count()])) { Locales::Select(*next); return; }
}

// Goes through the templates rather than the scene, so people and books are written out wherever
// they appear in the game. First come the people who have a dialogue, then the items with
// something to read.
void PlayerController::WriteSpeeches() {
    GameVariables& game = *gameVariables;
    for (const char* folder : {"Prefabs/Characters", "Prefabs/Townsfolk"})
        for (const Handle<Object>& person : Content::Templates(folder))
            if (const Handle<EntityController> speaker = person->Get<EntityController>(); speaker && speaker->myDialogue)
                game.OutPutCharacterSpeechToFile(person->Get<EntityStats>(), {}, {}, speaker->myDialogue);
    for (const char* folder : {"Special", "SpellBook", "Book", "LoreBook", "Note"})
        for (const Handle<Object>& thing : Content::Templates(std::string("Prefabs/Items/") + folder)) {
            const Handle<ItemHolder> item = thing->Get<ItemHolder>();
            if (folder == std::string_view("Special")) Log::Line(thing->name);
            // Notes keep their text in a label below the object instead of a book, so it is looked
            // up for that folder alone. Things with neither book nor note are left out.
            const Handle<TextGraphic> note = folder == std::string_view("Note") ? thing->GetInChildren<TextGraphic>() : nullptr;
            if (item && (item->thisBook || note)) game.OutPutCharacterSpeechToFile({}, item->itemBase, note, item->thisBook);
        }
}

// ---- For pictures

void PlayerController::ClearView() {
    Log::Line("Removing visual blockers for recording");
    const Tracker& all = **Tracker::ST;
    if (all.bugCatcher) all.bugCatcher->SetActive(false);
    // Pushed aside by 1000 rather than switched off, so the display stays active. A second press
    // moves it further.
    if (all.fpsDispaly) all.fpsDispaly->SetPosition(all.fpsDispaly->Position() + Vec3(1000, 0));
    // Toggles each tab by its own state, so a second press restores the tabs, whereas the bug
    // catcher stays off.
    for (const Handle<Object>& tab : Shown().levelUpTabs) if (tab) tab->SetActive(!tab->IsActive());
}

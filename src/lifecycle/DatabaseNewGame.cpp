/*
 * Sets up the one lasting Database and fills it with fresh games. GatherParty clears the old
 * records, builds heroes, bags and progress anew and makes the party from them; SetInitialData
 * adds slot, clock, scene and first quest. A game may begin on the hill road with the leader
 * alone. Leaving it, by SkipIntro or by loading a game saved there, rewrites the records as if the
 * party had reached the first fire and builds the world from them again.
 */
#include "lifecycle/Database.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "lifecycle/SettingsController.h"
#include "platform/Content.h"
#include "platform/Preferences.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "story/QuestListener.h"
#include "story/Quests.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

ClassWide<bool> Database::saveManagerExists;

// Only the first Database stays. A further one destroys its object and returns before it touches
// files or listens for errors.
void Database::Created() {
    if (saveManagerExists) { object.Destroy(); return; }
    saveManagerExists = true;
    object.KeepAcrossScenes();
    // MatchQuests later brings this name into saved phases, since it is not among the fields they
    // keep.
    if (defaultQuestHolder)
        for (const Ref<QuestBase>& quest : defaultQuestHolder->myQuests)
            for (const Ref<QuestPhaseBase>& phase : quest->phases) phase->parentQuestName = quest->questName;
    LocalizationHelper::CheckLocalization();
    Files::DeleteUnfinished(newDataPath);
    // What earlier versions called their files: the first had one saved game, without a number.
    const auto rename = [this](const std::string& old, const Files::Path& present) {
        // A file that already has the present name is not overwritten; the old one then stays
        // where it is.
        const Files::Path file = Files::Path(newDataPath) / old;
        if (Files::Exists(file) && !Files::Exists(present)) Files::Move(file, present);
    };
    rename("SAVEGAME.xml", NewSavePath(0));
    for (int slot = 0; slot <= beginning; ++slot) rename("BackupSave" + std::to_string(slot), BackupPath(slot));
    const int last = Preferences::GetInt("LastSaveIndex");
    // Only 0 to 9 are accepted, the slots before the quick save; a stored 11 gives 0.
    _savedIndex = last >= 0 && last < quickSave ? last : 0;
    HearErrors();
}

// Whoever reports a problem sends along what went wrong. The first faults tell most.
void Database::HearErrors() {
    ear_.emplace([](Log::Level level, const std::string& line) {
        static constexpr int enough = 20;
        const Handle<GameVariables> game = level == Log::Level::Error && Tracker::ST ? Tracker::ST->gameVariables : nullptr;
        if (game && game->errorsLogged.Count() < enough) game->errorsLogged.Add(line);
    });
}

// Behind the title a party stands ready: what watches the party need not ask whether there is one.
void Database::Start() { if (World::SceneName() == "menu_start") GatherParty(false); }

// ---- Where it begins

struct Database::Beginning { const char* scene; Vec3 place; const char* kind; float timeOfDay; bool isAlone, isIntro; };

static constexpr const char* hillRoad = "outdoor_Hill_Road";
static constexpr const char* firstArea = "underground_Zezivarod_Caverns_lvl1";
static constexpr Vec3 firstFire{15, -35, -1};
// The index is the hero's place in _heroBaseCollection, and the length decides how many heroes
// GatherHeroes and JoinFriends take in.
static constexpr int places[] = {5, 6, 4};          // in the formation: of the leader, the dog before it and the mage behind

void Database::NewGame() { SetInitialData({firstArea, firstFire, "Underground", 0.5f, false, false}); }

void Database::PlayIntro() {
    // With newGamePlus the hill road is left out: the leader starts alone in the first caverns,
    // and since isIntro is false the buttons are given at once.
    if (newGamePlus) SetInitialData({firstArea, {-25, 77, -1}, "Underground", 0.5f, true, false});
    else SetInitialData({hillRoad, {-22, 0, -1}, "Outdoor", 0.42f, true, true});
}

void Database::SetInitialData(const Beginning& beginning) {
    if (SceneController::sceneController->inMenu) EndGameInPlay();
    GatherParty(beginning.isAlone);
    own_.clear();
    // A save still being written must be finished before FreeSlot looks for a slot, or its slot
    // could be taken for free.
    FinishSaving();
    _savedIndex = FreeSlot();
    Preferences::SetInt("LastSaveIndex", _savedIndex);
    DayNightController& clock = Clock();
    clock.globalTime = clock.playTime = 0;
    clock.currentTimeOfDay = beginning.timeOfDay;
    clock.SetSceneType(beginning.kind);
    // Must follow GatherParty, which puts a new progress record in place of the old one.
    Progress().firstIntro = runningIntro = beginning.isIntro;
    if (beginning.isIntro) _heroBaseCollection[1]->renamedName = "Dog";
    else GiveButtons();
    // The record names the first area even while the hill road is played, because a game saved on
    // the road is to continue at the fire.
    _sceneName = firstArea;
    SceneController::sceneController->loadNewArea->StartNewGame(beginning.scene, beginning.place);
    if (const Ref<QuestBase> first = Quests::Authored("Seeking The Light")) Quests::Give(first, false, false);
    hasJustBegun_ = true;
}

// ---- Past the hill road

// The game is saved from its first moment as if the party had come to the fire, so this is as if it had been saved and loaded.
void Database::SkipIntro() {
    if (!runningIntro) return;
    // The records must be taken from the game in play before EndGameInPlay resets it. LeaveIntro
    // then changes them, and JoinFriends comes last because it adds to the party that
    // DistributeTransferData has made.
    GatherTransferData();
    EndGameInPlay();
    LeaveIntro();
    DistributeTransferData();
    JoinFriends();
    autoSave = true;                                // as after the way there
}

// Changes records and flags only, so it has to run before DistributeTransferData, which makes the
// world from them.
void Database::LeaveIntro() {
    VariableBase& progress = *_myVariables;
    runningIntro = progress.firstIntro = false;
    _lookupScene.RemoveIf([](const Ref<SceneBase>& scene) { return scene->sceneName == hillRoad; });
    _sceneName = firstArea;
    progress._playerLocationX = firstFire.x;
    progress._playerLocationY = firstFire.y;
    progress._playerLocationZ = firstFire.z;
    progress._currentTimeOfDay = 0.5f;              // it is a long way down
    for (const Ref<HeroBase>& hero : _heroBaseCollection) hero->waiting = false;
    _heroBaseCollection[1]->renamedName = _heroBaseCollection[1]->originalName;
    GiveButtons();
}

// On the way from the hill road to the first fire the story gives them one by one.
void Database::GiveButtons() const {
    // Goes through pointers to members, so one loop sets all six flags. A further button that the
    // story gives on this way must be added here, or games that skip the road start without it.
    for (bool VariableBase::*given :
         {&VariableBase::searchEnabled, &VariableBase::handEnabled, &VariableBase::mapEnabled, &VariableBase::campEnabled, &VariableBase::talentEnabled, &VariableBase::stealthEnabled})
        (*_myVariables).*given = true;
}

// As if they had been met at the fire: they have learned something on the way there.
void Database::JoinFriends() {
    // Starts at 1, as the leader is in the party already. With three places the heroes at 1 and 2
    // join, fewer if the collection is shorter.
    for (int i = 1; i < std::ssize(places) && i < _heroBaseCollection.Count(); ++i)
        Party().AddNewMemberToParty(_heroBaseCollection[i]->originalName, false, "", false);
}

// ---- Who and what there is

void Database::GatherParty(bool isAlone) {
    // The order counts: heroes and bags go into the emptied lists, and the gold and the party
    // below come from the records just made.
    ForgetGame();
    GatherHeroes(isAlone);
    PackBags();
    BeginRecords();
    PartyController& party = Party();
    UIState& shown = Shown();
    party.goldCoins = _myVariables->goldCoins;
    party.GenerateParty();
    for (const Handle<EntityStats>& hero : party.allCharacterStats) party.MakeReady(*hero);
    shown.CreateStatSliders();
    party.SwapPlayerSprites();
    shown.currentCharacter = party.partyMembers[0];
    shown.characterStats = party.allCharacterStats[0];
}

void Database::ForgetGame() {
    Database& saved = Saved();
    for (const List<std::string>* words : {&saved._knownCharacters, &saved._knownTopicWords}) words->Clear();
    saved._heroBase.Clear();
    saved._heroBaseCollection.Clear();
    saved._knownMonsters.Clear();
    saved._lookupScene.Clear();
    saved._myQuests.Clear();
    for (const char* word : {"greet", "job", "fog", "exit", "treasure", "arcane"}) saved._knownTopicWords.Add(word);
}

void Database::GatherHeroes(bool isAlone) {
    Database& saved = Saved();
    Party().AddAllHeroesToDatabase();
    BringCarried();
    // _heroBase gets only those who are in the party now. With isAlone the leader joins and the
    // two friends wait, yet their formation places are set already for when JoinFriends brings
    // them in.
    for (int i = 0; i < std::ssize(places) && i < saved._heroBaseCollection.Count(); ++i) {
        const Ref<HeroBase> hero = saved._heroBaseCollection[i];
        const bool isHere = i == 0 || !isAlone;
        hero->formationIndex = places[i];
        hero->canJoinParty = true;
        hero->hasJoined = isHere;
        hero->waiting = !isHere;
        if (isHere) saved._heroBase.Add(hero);
    }
    for (const Ref<HeroBase>& hero : saved._heroBaseCollection) hero->canBeDismissed = false;               // there is no home to go to yet
}

void Database::PackBags() {
    Database& saved = Saved();
    saved._inventoryItems.Clear();
    saved._inventoryItemsSB.Clear();
    // The two lists run side by side, so an item that is no bag still gets an empty StashBase.
    // Deep copies keep play from changing the templates.
    for (const char* path : {"Weapon/shepherds_crook_1-1", "Food/bread_loaf_1-1", "Chest/satchel_1-1"}) {
        const Handle<Object> origin = Content::Template(std::string("Prefabs/Items/") + path);
        const Handle<StashController> bag = origin->Get<StashController>();
        saved._inventoryItems.Add(DeepCopy(origin->Get<ItemHolder>()->itemBase));
        saved._inventoryItemsSB.Add(bag && bag->stashBase ? DeepCopy(bag->stashBase) : New<StashBase>());
    }
}

void Database::BeginRecords() {
    Database& saved = Saved();
    GameVariables& game = Variables();
    const Ref<VariableBase> progress = New<VariableBase>();
    progress->versionNumber = saved.currentVersion;
    progress->lastSaveIndex = beginning;            // whoever falls before that is written begins anew, and not in an older game
    progress->firstCamping = progress->joystickUse = progress->combatGridStatus = true;
    progress->nightmareUninterrupted = Tracker::ST->settingsController->directDifficultyScale == 3;
    progress->formationNames = newList;
    progress->formationNames.Resize(12);
    progress->magicWords = newList;
    for (int i = 0; i < 99; ++i) progress->magicWords.Add("unlearned");
    // Both refer to one record, so a change through either is seen by the other.
    game.myVariables = saved._myVariables = progress;
    game.myQuests = saved._myQuests;
    game.myRecipes = saved._myRecipes;
    game.myRecipes.Clear();
    // These marks sit on the authored recipes themselves, which outlast a game, so they must be
    // cleared by hand.
    if (saved.defaultRecipeHolder) for (const Ref<RecipeList>& recipe : saved.defaultRecipeHolder->potionRecipes) recipe->seen = recipe->hasMade = false;
    CarryProgress();
    game.globalStatChangesList.Clear();
    game.deathMode = game.savingDisabled = game.musicOverride = false;
    for (const Handle<QuestListener>& listener : game.questListeners) if (listener) listener->Destroy();
    game.questListeners.Clear();
}

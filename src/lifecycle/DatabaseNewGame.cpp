#include "lifecycle/Database.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/SettingsController.h"
#include "platform/Content.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/QuestBase.h"
#include "story/QuestListener.h"
#include "story/Quests.h"
#include "text/LocalizationHelper.h"
#include "ui/UIController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

ClassWide<bool> Database::saveManagerExists;

static Database& Saved() { return *Tracker::ST->database; }

void Database::Created() {
    if (saveManagerExists) { object.Destroy(); return; }
    saveManagerExists = true;
    object.KeepAcrossScenes();
    LocalizationHelper::CheckLocalization();
    Files::DeleteUnfinished(newDataPath);
}

// Behind the title a party stands ready: what watches the party need not ask whether there is one.
void Database::Start() { if (World::SceneName() == "menu_start") GatherParty(); }

void Database::NewGame() {
    if (SceneController::sceneController->inMenu) EndGameInPlay();
    GatherParty();
    PutLeaderUnderground();
    if (const Ref<QuestBase> first = Quests::Authored("Seeking The Light")) Quests::Give(first, false, false);
    hasJustBegun_ = true;
}

void Database::GatherParty() {
    ForgetGame();
    GatherHeroes();
    PackBags();
    BeginRecords();
    PartyController& party = *Tracker::ST->partyController;
    UIController& shown = *Tracker::ST->uiController;
    party.goldCoins = 0;
    party.GenerateParty();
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

void Database::GatherHeroes() {
    Database& saved = Saved();
    Tracker::ST->partyController->AddAllHeroesToDatabase();
    static constexpr int places[] = {5, 4, 6};                      // in the formation
    for (int i = 0; i < std::ssize(places) && i < saved._heroBaseCollection.Count(); ++i) {
        const Ref<HeroBase> hero = saved._heroBaseCollection[i];
        hero->formationIndex = places[i];
        hero->canJoinParty = hero->hasJoined = true;
        saved._heroBase.Add(hero);
    }
}

void Database::PackBags() {
    Database& saved = Saved();
    saved._inventoryItems.Clear();
    saved._inventoryItemsSB.Clear();
    for (const char* path : {"Weapon/shepherds_crook_1-1", "Food/bread_loaf_1-1", "Chest/satchel_1-1"}) {
        const Handle<Object> origin = Content::Template(std::string("Prefabs/Items/") + path);
        const Handle<StashController> bag = origin->Get<StashController>();
        saved._inventoryItems.Add(DeepCopy(origin->Get<ItemHolder>()->itemBase));
        saved._inventoryItemsSB.Add(bag && bag->stashBase ? DeepCopy(bag->stashBase) : New<StashBase>());
    }
}

void Database::BeginRecords() {
    Database& saved = Saved();
    GameVariables& game = *Tracker::ST->gameVariables;
    const Ref<VariableBase> progress = New<VariableBase>();
    progress->versionNumber = saved.currentVersion;
    progress->firstCamping = progress->joystickUse = true;
    for (bool VariableBase::*given : {&VariableBase::searchEnabled, &VariableBase::talentEnabled, &VariableBase::stealthEnabled})
        (*progress).*given = true;                                  // until the story gives them one by one
    progress->nightmareUninterrupted = Tracker::ST->settingsController->directDifficultyScale == 3;
    progress->formationNames = newList;
    progress->formationNames.Resize(12);
    progress->magicWords = newList;
    for (int i = 0; i < 99; ++i) progress->magicWords.Add("unlearned");
    game.myVariables = saved._myVariables = progress;
    game.myQuests = saved._myQuests;
    game.myRecipes = saved._myRecipes;
    game.myRecipes.Clear();
    game.globalStatChangesList.Clear();
    game.deathMode = game.savingDisabled = game.musicOverride = false;
    for (const Handle<QuestListener>& listener : game.questListeners) if (listener) listener->Destroy();
    game.questListeners.Clear();
}

void Database::PutLeaderUnderground() {
    static constexpr const char* firstArea = "underground_Zezivarod_Caverns_lvl1";
    DayNightController& clock = *Tracker::ST->dayNightController;
    clock.globalTime = clock.playTime = 0;
    clock.currentTimeOfDay = 0.5f;
    clock.SetSceneType("Underground");
    Saved()._sceneName = firstArea;
    SceneController::sceneController->loadNewArea->StartNewGame(firstArea, {15, -35, -1});
}

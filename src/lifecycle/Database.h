#pragma once
#include "platform/Component.h"
#include "platform/Files.h"
#include "platform/Log.h"
#include "platform/World.h"
#include <optional>
#include <set>

class AbilityBase;
class AchievementBase;
class EntityStats;
class HeroBase;
class ItemBase;
class MonsterBase;
class QuestBase;
class RecipeList;
class SceneBase;
class SkillBase;
class SpellBase;
class StashBase;
class TraitBase;
class TransferData;
class VariableBase;

// The title menu; saving and loading; the records of the game in play.
class Database : public Component {
    DESCRIBED(Database)

    // ---- DatabaseFiles.cpp
    // The files of the save slots, numbered from 0 to 23: 10 is the quick save, 11 the autosave, 12 and more the ends of chapters.
    FIELD(std::string, SAVE_FILE, "/SAVEGAME");
    FIELD(std::string, FILE_EXTENSION, ".xml");
    FIELD(std::string, oldDataPath);                // of earlier versions; only read
    FIELD(std::string, newDataPath);

    std::string SaveName(int index) const;          // "SAVEGAME7.xml"
    std::string OldSavePath(int index) const;
    std::string NewSavePath(int index) const;
    std::string GetLoadPath(int index) const;       // the new place, unless only the old one has the file
    std::string GetWritePath(int index) const;      // makes the folder
    std::string BackupPath(int index) const;        // the save before the last one
    std::string PicturePath(int index, bool ofBackup = false) const;

    // Takes the game down at once and writes it while the game in play goes on. Whatever happens meanwhile, the slot holds the old
    // game or the new one; afterwards the old one is the backup, if it can still be read.
    Files::Work WriteSlot(int index, const TransferData& game) const;

    // ---- DatabaseChecking.cpp
    // None if the slot has no game that can be played from beginning to end; then the reason, in the player's words.
    Ref<TransferData> ReadSlot(int index, std::string& whyNot);
    Ref<TransferData> ReadGame(const Files::Path& file, std::string& whyNot);
    void TellOfGame(const char* key, const char* english, const std::string& whyNot) const;        // in the alert window

    Database();

    // ---- The records of the game in play, as they go into the next save, and the catalogues of all there is.
    FIELD(List<Ref<HeroBase>>, _heroBase, newList);                 // the party, in its order
    FIELD(List<Ref<HeroBase>>, _heroBaseCollection, newList);       // every hero ever met, the same records among them
    FIELD(List<Ref<ItemBase>>, _inventoryItems, newList);
    FIELD(List<Ref<StashBase>>, _inventoryItemsSB, newList);
    FIELD(List<Ref<MonsterBase>>, _knownMonsters, newList);
    FIELD(List<Ref<TraitBase>>, _knownMonsterTypes, newList);
    FIELD(List<Ref<TraitBase>>, _knownMonsterBodies, newList);
    FIELD(List<Ref<SceneBase>>, _lookupScene, newList);             // every scene visited
    FIELD(List<Ref<QuestBase>>, _myQuests, newList);
    FIELD(List<Ref<RecipeList>>, _myRecipes, newList);
    FIELD(Ref<VariableBase>, _myVariables);
    FIELD(List<std::string>, _knownCharacters, newList);
    FIELD(List<std::string>, _knownTopicWords, newList);
    FIELD(std::string, _sceneName);                                 // where the game goes on
    FIELD(std::string, _enemyToRemove);
    FIELD(int, _numberIterator, 20);                                // makes the names of spawned creatures unique
    FIELD(int, _savedIndex);                                        // the slot in use
    FIELD(int, _oldSavedIndex);                                     // and before a quick save or autosave
    FIELD(int, _questNum);                                          // the quest open in the journal

    // Catalogues
    NEEDED(Handle<class SkillsHolder>, defaultSkillsHolder);
    NEEDED(Handle<class TraitHolder>, traitHolder);
    NEEDED(Handle<class RecipeHolder>, defaultRecipeHolder);
    FIELD(Handle<class QuestHolder>, defaultQuestHolder);
    FIELD(List<std::string>, availableSkills, newList);

    FIELD(std::string, currentVersion, "1.0.0.0");
    FIELD(std::string, _savingOrLoading);                           // "Save", "Load", "Continue", "Restart" or "Save Game NG+"
    FIELD(bool, nowLoading);
    FIELD(bool, autoSave);                                          // the next scene is saved on entry
    FIELD(bool, autoSaving);
    FIELD(bool, forceAutoSave);
    FIELD(bool, runningIntro);                                      // the party has not come past the hill road yet
    FIELD(bool, usingController);                                   // a pad drives the interface
    FIELD(bool, onAndroid);
    FIELD(bool, onApple);
    FIELD(bool, onOSX);
    FIELD(Handle<Object>, partyManager);
    FIELD(Handle<Object>, skipButton);                              // out of the intro
    FIELD(Handle<class AudioSource>, introAudioSource);             // the music of the title menu

    // ---- DatabaseMatching.cpp
    // A saved game has copies of all that its heroes can do and have been asked. What the game says about such a thing may change with a
    // new version; what the player has made of it stays. Each of these takes over the first and leaves the second.
    void MatchSkill(SkillBase& thisSkill);                                  // with the catalogue's skill of that name, as the next
    void MatchAbility(AbilityBase& thisAbility);
    void MatchSpell(SpellBase& thisSpell, const SpellBase& toMatch);
    void MatchTrait(const Ref<TraitBase>& thisTrait, const Ref<TraitBase>& toMatch);
    void MatchQuests(QuestBase& thisQuest, const QuestBase& questToMatch);
    void MatchRecipes(RecipeList& thisRecipe, const RecipeList& recipeToMatch);
    void MatchAchievement(AchievementBase& thisAch, const AchievementBase& toMatch);
    void RemoveItem(const std::string& itemName, HeroBase& thisHero);       // off what it wears

    // ---- DatabaseRecords.cpp
    int CountKnownWords() const;                    // topics of talks
    int CountSecretsFound() const;                  // on the ground; neither doors nor traps

    // ---- DatabaseSaving.cpp
    // Writes the game into its slot. What lives is taken down into the records first; then they all go into one file. The slot keeps
    // the save before as its backup, and a picture of the moment.
    static constexpr int quickSave = 10, autosave = 11;
    static constexpr int chapterEnd = 12;           // the newest one; those from here on belong to New Game+
    static constexpr int beginning = 24;            // of the game in play: behind all slots that the window shows

    void SaveData();                                // into the slot in use
    void SaveSlot(int slot);                        // a save that fails says so and leaves everything as it was
    void SaveOnArrival();                           // a new game always; others after a way, if the player wants it
    void FinishSaving();                            // waits until all is written: asked before anybody looks at saved games
    void GatherTransferData();

    // A hero between the record that is saved and the stat block that lives. Lists are shared, so that what it learns is in both.
    void CopyHeroValues(HeroBase& heroToCopy, EntityStats& characterStats);
    void RegisterHero(const Ref<HeroBase>& heroToRegister, EntityStats& characterStats);

    // ---- DatabaseLoading.cpp
    // Brings a saved game back: its records take the place of those in play, and the world is made after them. A file that cannot be
    // played changes nothing, and the player is told why.
    void LoadData();                                // the slot in use, or the nearest one below that has a game
    void LoadLatest();                              // the game that was played last
    int LatestSlot(int first = 0, int last = beginning) const;      // whose file was written last; -1: none of them has one
    void LoadLastSave();                            // where the present game was saved last: what a party that has fallen goes back to
    bool LoadSlot(int slot);                        // this one or none, from wherever the party is
    void DistributeTransferData();
    void ClearSpellData();                          // ends all magic outside battle

    // ---- DatabaseSlots.cpp
    // The window of saved games: twelve slots, of which the last two are the quick save and the autosave. It is open for one of
    // "Save", "Load", "Restore" or, once the story has been told, "Save Game NG+", "Continue" and "Restart", which have slots of their own.
    FIELD(bool, deleting);                          // the next press asks whether to delete
    FIELD(bool, restoring);                         // or brings back what the slot held before its last save
    FIELD(int, _saveIndexHolder);                   // which button's game the question is about

    void EnablePopUp(const std::string& saveOrLoad);        // opens it, or closes it
    void SetSaveIndex(int saveIndex);                       // acts on a slot as the window, or `_savingOrLoading`, says
    void PrepToDelete();
    void Answer(bool isMeant);                              // to the question whether to delete, or to save over another game
    void PrepToRestor();
    std::string GetPrefSaveTime(int saveIndex, const std::string& appender = "") const;     // "2026-05-01 12:00|The Vale|Zezu, Bren", or that of its "Backup"
    Files::Result RestoreBackup(int slot) const;            // what the slot held becomes the backup

    // ---- DatabaseNewGame.cpp
    // How a new game begins: with a fresh record of everything, and the leader alone on the hill road. Friends wait at the first
    // fire; whoever gets there by a shorter way has them from the first moment.
    static ClassWide<bool> saveManagerExists;       // the first one serves the whole run of the game

    void Created() override;
    void Start() override;
    void Update() override;                         // DatabaseSaving.cpp
    void Destroyed() override;                      // DatabaseSaving.cpp
    void NewGame();                                 // at the first fire
    void PlayIntro();                               // on the hill road; a game that begins once more, behind a door of its own
    void SkipIntro();                               // from there to the fire

    // ---- DatabaseNewGamePlus.cpp
    // When the story has been told, it can begin once more, with heroes who are young again but not as they were.
    FIELD(bool, newGamePlus);                       // such a game is being made

    void NGPlusChoose();                            // from which saved game
    void ContinueNGPlus();                          // which of them to go on with
    bool IsAnyChapterSaved() const;
    void MoveChaptersOn();                          // by one slot each, so that the newest is free
    void SaveChapterEnd();                          // apart from the game in play, which goes on in its own slot
    bool GatherNewGamePlusData(int slot);           // false, and the player is told: there is nothing to begin from
    void NewGamePlus(int slot);                     // asks who goes into the fog this time
    void ForgetCarried();                           // the game has begun, or the player has thought better of it
    const HeroBase* CarriedLeader() const;          // none: everything is new
    List<std::string> CarriedAbilities() const;     // of the leader, but for those that come with others
    List<std::string> UnlockedTraits() const;
    List<std::string> CheckForTraitsToUnlock(const List<Ref<MonsterBase>>& knownMonsters) const;    // what heroes can learn from them

    // ---- DatabaseUpgrade.cpp
    // Brings what an earlier version of the game has saved up to date.
    void TestBackwardsCompatibility();

    // ---- DatabaseImport.cpp
    // Saved games from elsewhere: whatever the player puts into the folder "import" beside them takes its slot. What was there
    // before is kept, with ".preimport.bak" behind its name.
    bool IsAnyToImport() const;
    void ImportSaveFiles();

    // ---- Database.cpp
    void ResetHighlightButtons();                   // keys and pads point at nothing any more

private:
    // ---- DatabaseSaving.cpp
    struct Saving { int slot; Files::Work written; Ref<VariableBase> progress; std::string about; };
    void TellSlot(int slot) const;
    void NoteWritten();
    void NoteSlot(const Saving& saved) const;
    std::string PlaceAndParty() const;
    Files::Work WriteGame(int slot) const;
    std::vector<Saving> savings_;                   // on their way to the disk
    bool hasJustBegun_ = false;                     // a new game, saved nowhere yet
    void TakeDownLeader();
    void TakeDownClock();
    void TakeDownScene();
    void TakeDownCamp();
    Routine TakePicture(int slot, Files::Work written);

    // ---- DatabaseLoading.cpp
    void LoadNearest(int slot);
    void Play(const TransferData& file, int slot, bool isSecondGame = false);      // chosen among those of New Game+
    Routine BeginAnew();
    Routine TellOfOther(std::string whyNotFirst);
    void TakeRecords(const TransferData& file);
    void EndGameInPlay();
    void StopLeader() const;
    void FillGaps();
    void MatchDefinitions();
    void BringBackParty();
    void BringBackClock();
    void BringBackMana();
    void BringBackLeader();
    void WatchQuests();
    void ShowGame();

    // ---- DatabaseSlots.cpp
    int SlotOf(int button) const;
    std::pair<int, int> OwnSlots() const;
    bool MayBeInUse(int slot) const;
    int FreeSlot() const;
    void SaveInto(int slot);
    void Open(std::string mode);
    void Close();
    void ShowSlot(int button);
    void ShowMode() const;
    void MarkSlot() const;
    void BeginAtNewest() const;
    static Handle<Object> Question();
    void Ask(int button, const char* question);
    void DeleteSlot(int button);
    void RestoreSlot(int slot);
    std::string openedFor_;                         // before it showed the backups
    std::set<int> own_;                             // slots that hold the game in play, as far as it was saved or loaded there

    // ---- DatabaseNewGame.cpp
    struct Beginning;
    void SetInitialData(const Beginning& beginning);
    void GatherParty(bool isAlone);
    void ForgetGame();
    void GatherHeroes(bool isAlone);
    void PackBags();
    void BeginRecords();
    void LeaveIntro();
    void GiveButtons() const;
    void JoinFriends();
    void HearErrors();
    std::optional<Log::Listener> ear_;

    // ---- DatabaseNewGamePlus.cpp
    void Rejuvenate(HeroBase& hero, const HeroBase& fresh, int place) const;
    void BringCarried();
    void CarryProgress();
    Ref<TransferData> carried_;                     // whose heroes begin once more

    // ---- DatabaseUpgrade.cpp
    struct Upgrade;
};

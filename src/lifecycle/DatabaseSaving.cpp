/*
 * Saves the game in play and notes what becomes of each write. SaveSlot brings the living party,
 * clock, scene and camp into the records, hands them to WriteGame, and queues a Saving while the
 * file is written in the background. Update calls NoteWritten, which takes finished writes off the
 * front of savings_ and enters the good ones in the preferences through NoteSlot; FinishSaving
 * waits for them instead. RegisterHero and CopyHeroValues are the two directions between a hero's
 * record and its living stats.
 */
#include "lifecycle/Database.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/SavedRecords.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/CopyField.h"
#include "platform/Display.h"
#include "platform/Input.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/MusicController.h"
#include "presentation/ToggleLight.h"
#include "rules/Attributes.h"
#include "rules/EntityStats.h"
#include "rules/ItemHolder.h"
#include "story/Invoker.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/FlyingButton.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include <ctime>

using LocalizationHelper::Say;

static constexpr Color warning{1, 0.4f, 0.3f, 1};

// ---- Into the slot

void Database::SaveData() {
    UIController& shown = UI();
    if (!autoSaving && shown.AreSettingsOpen()) shown.ToggleSettings();
    SaveSlot(_savedIndex);
    autoSaving = forceAutoSave = false;
    _savingOrLoading.clear();
}

void Database::SaveSlot(int slot) {
    if (Variables().savingDisabled)
        return Variables().ShowSaveText(Say("CannotSaveNow", "The game cannot be saved now"), warning, 1);
    // Must run before WriteGame, which copies the records and does not look at the living game.
    GatherTransferData();
    const Files::Work written = WriteGame(slot);
    own_.insert(slot);
    // Keeps hold of this game's progress, place and party, because another game may be loaded
    // before the write is done.
    savings_.push_back({slot, written, _myVariables, PlaceAndParty()});
    TellSlot(slot);
    Run(TakePicture(slot, written));
}

void Database::SaveOnArrival() {
    // The exchange lets this happen once per beginning, whatever the AutoSave setting, and no
    // autosave is made in the same call.
    if (std::exchange(hasJustBegun_, false)) SaveSlot(beginning);
    else if (autoSave && SettingsController::IsOn("AutoSave")) SaveSlot(autosave);
}

// ---- What becomes of it

void Database::FinishSaving() {
    Files::FinishWork();
    NoteWritten();
}

// The slot counts as saved only when its file is whole.
void Database::NoteWritten() {
    // Goes strictly from the front: a finished write waits behind an unfinished one, so of two
    // saves to one slot the later is noted last.
    while (!savings_.empty() && Files::IsDone(savings_.front().written)) {
        const Saving saved = savings_.front();
        savings_.erase(savings_.begin());
        const Files::Result result = saved.written.get();
        if (result) { NoteSlot(saved); continue; }
        Log::Warning("The game was not saved. ", result.whyNot);
        own_.erase(saved.slot);
        // Autosaves and the beginning come unasked, so their failure gets a passing text instead
        // of TellOfGame.
        const bool wasAsked = saved.slot != autosave && saved.slot != beginning;
        if (wasAsked) TellOfGame("SaveFailed", "The game could not be saved", result.whyNot);
        else Variables().ShowSaveText(Say("SaveFailed", "The game could not be saved"), warning, 3);
    }
}

void Database::Update() {
    NoteWritten();
    if (skipButton && skipButton->IsActive() != runningIntro) skipButton->SetActive(runningIntro);
    if (Input::WasPressed(KeyCode::F9) && Variables().deathMode) LoadSlot(quickSave);       // no leader looks at keys
}

// The game ends: what is written now must be known when it is started again.
void Database::Destroyed() {
    // NoteSlot is called directly, not through NoteWritten, which would put failure messages on a
    // screen that is going away. A failed write is dropped here without a word.
    Files::FinishWork();
    for (const Saving& saved : savings_) if (saved.written.get()) NoteSlot(saved);
    savings_.clear();
}

// text is taken by value because it has to outlive the caller while the routine waits.
static Routine TellChapterEnd(std::string text, Color color) {
    const Ref<VariableBase> game = Variables().myVariables;
    while (Shown().IsTelling()) co_await NextFrame;
    if (Variables().myVariables != game) co_return;         // another game has been loaded
    Variables().ShowEndingText(text, color, 2.5f);
}

void Database::TellSlot(int slot) const {
    constexpr Color calm{0, 1, 1, 1};
    GameVariables& game = Variables();
    if (runningIntro && slot != beginning)
        return game.ShowSaveText(Say("SavedOnHillRoad", "Saved. It will go on by the first fire."), calm, 4);
    if (slot == quickSave) game.ShowSaveText(Say("QuickSaving", "Quick Saving") + "...", calm, 0);
    if (slot == autosave) game.ShowSaveText(Say("AutoSaving", "AutoSaving") + "...", calm, 0);
    constexpr const char* apart = "Saved Separately for Chapter 2...";
    if (slot == chapterEnd) game.Run(TellChapterEnd(Say(apart, apart), calm));
}

// "The Vale|Zezu, Bren": where the game will go on, and with whom, as the game knows them. Nobody comes back to the hill road.
std::string Database::PlaceAndParty() const {
    std::string names;
    for (const Ref<HeroBase>& member : _heroBase) names += (names.empty() ? "" : ", ") + member->renamedName;
    return (runningIntro ? "The Caverns of Zezivarod" : Scene().sceneTitle) + "|" + names;
}

std::string DateForSlots() {
    const std::time_t now = std::time(nullptr);
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M", std::localtime(&now));
    return text;
}

void Database::NoteSlot(const Saving& saved) const {
    // progress belongs to the game that was saved, which need not be the one in play by now. The
    // beginning gets no entry in the preferences, and LastSaveIndex is set just for slots below
    // quickSave.
    saved.progress->lastSaveIndex = saved.slot;
    if (saved.slot == beginning) return;
    if (saved.slot < quickSave) Preferences::SetInt("LastSaveIndex", saved.slot);
    const std::string key = "Save" + std::to_string(saved.slot);
    // Has to come before the new text is set, or the backup would be a copy of it.
    if (Preferences::Has(key)) Preferences::SetText(key + "Backup", Preferences::GetText(key));
    Preferences::SetText(key, DateForSlots() + "|" + saved.about);
    // Whole hours: 9000 seconds give 2.
    Preferences::SetInt("HoursSpentInGame", int(saved.progress->_playTime / 3600));
    Preferences::FlushLater();
}

Files::Work Database::WriteGame(int slot) const {
    TransferData file;
    // Pairs members by name: heroBaseCollection in the file would come from _heroBaseCollection
    // here, so a new saved field needs both spellings.
    for (const char* field : savedFields) CopyField(*this, "_" + std::string(field), file, field);
    VariableBase& progress = *_myVariables;
    file.playerLocationX = progress._playerLocationX;
    file.playerLocationY = progress._playerLocationY;
    file.playerLocationZ = progress._playerLocationZ;
    file.flipX = progress._flipX;
    // The file has to name its own slot, but the game in play counts as saved there only when
    // NoteSlot confirms it. So the number is lent for the write and put back, and WriteSlot has to
    // take down the contents before it returns.
    const int before = std::exchange(progress.lastSaveIndex, slot);
    const Files::Work written = WriteSlot(slot, file);
    progress.lastSaveIndex = before;
    return written;
}

// The picture of a slot is small: twelve of them are shown at once.
Routine Database::TakePicture(int slot, Files::Work written) {
    co_await EndOfFrame;
    if (!Display::IsOpen()) co_return;
    const Files::Path file = PicturePath(slot), backup = PicturePath(slot, true);
    // The screen is captured now, while resizing and writing are left for later. written.get()
    // holds the picture back until the save is done; after a failed save the former picture stays.
    Files::Later([written, screen = Display::Capture(), file, backup] {
        if (!written.get()) return Files::Result();
        const std::vector<std::uint8_t> png = screen.Resized(320, 180).ToPng();
        return Files::Write(file, {reinterpret_cast<const char*>(png.data()), png.size()}, backup);
    });
}

// ---- From what lives into the records

void Database::GatherTransferData() {
    FlyingButton::ArriveAll();
    VariableBase& progress = Progress();
    const MessageQueuer& log = *Tracker::ST->messageQueuer;
    progress.tooltipAlerts = log.tooltipAlerts;
    progress.tooltipPointers = log.tooltipPointers;
    // Rebuilt at each save. A count is tied to its script by its position among the children
    // alone, so their order is part of the save.
    progress.invokerActivationCounts = newList;
    if (const Handle<Object> scripts = Tracker::ST->universalInvoker)
        for (const Handle<Object>& script : scripts->Children())
            progress.invokerActivationCounts.Add(script->Get<Invoker>()->activationCount);

    const PartyController& party = Party();
    progress.goldCoins = party.goldCoins;
    _inventoryItems = party.inventoryItems.Copy();
    _inventoryItemsSB = party.inventoryItemsSB.Copy();
    // Both lists must run in the same order, and allCharacterStats must be at least as long as
    // _heroBase.
    for (int i = 0; i < _heroBase.Count(); ++i) RegisterHero(_heroBase[i], *party.allCharacterStats[i]);
    TakeDownLeader();
    TakeDownClock();
    TakeDownScene();
    TakeDownCamp();
    const UIController& shown = UI();
    progress.tooltipNum = shown.tooltipNum;
    _questNum = shown.questNum;
}

void Database::TakeDownLeader() {
    VariableBase& progress = Progress();
    const PlayerController& leader = Leader();
    const Vec3 place = leader.object.Position();
    progress._playerLocationX = place.x;
    progress._playerLocationY = place.y;
    progress._playerLocationZ = place.z;
    progress._flipX = leader.mySpriteRenderer->flipX;
    const ToggleLight& camp = *Tracker::ST->toggleLight;        // by its fire nobody hides and the torch burns: what counts is how it was before
    progress.hidden = Camps() ? camp.stealthStatusBeforeCamp : leader.myEntityController->entityState->hidden;
    progress._torchStatus = Camps() ? camp.lightStatusBeforeCamp : camp.torchStatus;
}

void Database::TakeDownClock() {
    VariableBase& progress = Progress();
    const DayNightController& clock = Clock();
    // Each field has the same name in the progress with an underscore before it: dayTime goes to
    // _dayTime.
    for (const char* field : {"currentTimeOfDay", "daysPassed", "dayTime", "nightTime", "dayNightLog"})
        CopyField(clock, field, progress, "_" + std::string(field));
    progress._playTime = float(clock.playTime);
    // An infinite globalTime is not saved; lastGlobalTime stands in for it.
    progress._globalTime = float(std::isinf(clock.globalTime) ? clock.lastGlobalTime : clock.globalTime);
    progress.SetSceneType(NameOf(clock.m_locationState));
}

static void NoteMusic(SceneBase& record, const MusicController& music) {
    // True for a source that has a clip, whether or not it is sounding. Otherwise the record keeps
    // the name it had.
    const auto plays = [](const Handle<AudioSource>& source) { return source && source->clip; };
    if (plays(music.dayMusicSource) && music.dayMusicClipOriginal) record.dayClipName = music.dayMusicClipOriginal->name;
    if (plays(music.nightMusicSource) && music.nightMusicClipOriginal) record.nightClipName = music.nightMusicClipOriginal->name;
}

void Database::TakeDownScene() {
    SceneController& scene = **SceneController::sceneController;
    if (!runningIntro) _sceneName = scene.sceneName;            // nobody comes back to the hill road
    SceneBase& record = *scene.thisScene;
    if (scene.musicController) NoteMusic(record, *scene.musicController);
    if (scene.containerDataHandler) scene.containerDataHandler->GetLocationsOfEntities(record);
    record.oldSceneGlobalTime = Clock().WorldTime();
    scene.GrowPlants(0, false);
}

void Database::TakeDownCamp() {
    if (!Camps()) return;
    VariableBase& progress = Progress();
    // The two lists are paired: entry n of each belongs to party member n. They start anew, so a
    // second save in the same camp does not append to the first.
    progress.savedInCamp = true;
    progress.sittingIndexX = newList;
    progress.sittingIndexY = newList;
    for (const Handle<Object>& member : Party().partyMembers) {
        progress.sittingIndexX.Add(member->Position().x);
        progress.sittingIndexY.Add(member->Position().y);
    }
}

// ---- Heroes

static constexpr const char* ownNumbers[] = {"LVL", "maxHP", "hitPoints", "maxMP", "manaPoints", "experiencePoints", "skillPoints", "abilityPoints", "traitPoints"};

void Database::CopyHeroValues(HeroBase& hero, EntityStats& stats) {
    // Both types must have a number of each name, because the result of GetNumber is dereferenced.
    // A name added to ownNumbers is carried in both directions.
    for (const char* number : ownNumbers) SetNumber(stats, number, *GetNumber(hero, number));
    for (const HeroAttribute& a : heroAttributes) stats.*a.own = float(hero.*a.ownSaved);
    HeroAttribute::Recall(stats, hero);
    if (!hero.myRevisedStartingAbilities) hero.myRevisedStartingAbilities = newList;
    stats.myRevisedStartingAbilities = hero.myRevisedStartingAbilities;
    stats.myQuickChoices = hero.myQuickChoices;
    SkillsHolder& known = *stats.skillsHolder;
    known.mySkills = hero.mySkills;
    known.myAbilities = hero.myAbilities;
    known.mySpells = hero.mySpells;
    known.myTraits = hero.myTraits;
}

void Database::RegisterHero(const Ref<HeroBase>& hero, EntityStats& stats) {
    Log::Line("Registering: ", stats.object.name);
    for (const char* number : ownNumbers) SetNumber(*hero, number, *GetNumber(stats, number));
    // The record holds whole numbers, so fractions are cut: 12.9 is saved as 12.
    for (const HeroAttribute& a : heroAttributes) {
        (*hero).*a.ownSaved = int(stats.*a.own);
        (*hero).*a.enhancedSaved = int(stats.*a.enhanced);
    }
    hero->myQuickChoices = stats.myQuickChoices;
    const SkillsHolder& known = *stats.skillsHolder;
    hero->mySkills = known.mySkills;
    hero->myAbilities = known.myAbilities;
    hero->mySpells = known.mySpells;
    hero->myTraits = known.myTraits;
    hero->statChangeBase = stats.statChangeBase;
    hero->entityState = stats.entityController->entityState;

    // The loop below asks for a child at each place, so missing ones must be made first.
    if (stats.equipmentHolder->ChildCount() < EntityStats::Place::count) Party().RegenerateEquipSetup(stats);
    hero->myCarriedItems.Clear();
    // Cleared and refilled in order of place, so an index in myStandardItems is the place itself;
    // Rejuvenate relies on that for neck and finger.
    hero->myStandardItems.Clear();
    for (int place = 0; place < EntityStats::Place::count; ++place)
        hero->myStandardItems.Add(stats.equipmentHolder->Child(place)->Get<ItemHolder>()->itemBase);
    // Found by originalName, so a renamed hero still matches. The collection then holds the same
    // record as the party; a hero not in it is not added.
    if (const int known = Parser::GetHeroNum(_heroBaseCollection, hero->originalName); known >= 0) _heroBaseCollection[known] = hero;
}

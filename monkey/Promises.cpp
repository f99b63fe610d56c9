#include "monkey/Promises.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "monkey/Road.h"
#include "platform/Content.h"
#include "platform/Device.h"
#include "platform/Files.h"
#include "platform/InputEvents.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Scenes.h"
#include "platform/Screen.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/ScrollController.h"
#include "tests/Stage.h"
#include "ui/Bag.h"
#include "ui/UIController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include <fstream>
#include <map>
#include <set>
#include <sys/inotify.h>
#include <unistd.h>

namespace {

SceneController& Scene() { return **SceneController::sceneController; }
UIController& Shown() { return *Tracker::ST->uiController; }
PartyController& Party() { return *Tracker::ST->partyController; }
CombatCycler* Fight() { return Scene().inCombat ? Scene().combatCycler.OrNull() : nullptr; }

// ---- Each says what is wrong now, or nothing

std::string lastError;
std::string IsLogClean() { return std::exchange(lastError, ""); }

std::string IsEachOnItsTile() {
    const CombatCycler* battle = Fight();
    if (!battle || !battle->roundBegun || battle->roundOverPreEmpt || battle->CheckMovements() || Time::scale == 0) return "";
    std::map<std::pair<long, long>, std::string> taken;
    for (const Handle<Object>& one : battle->allLivingEntitiesList) {
        if (!one || !one->IsActiveInScene()) continue;
        Vec2 place = one->Position();
        const CombatController& fighter = *one->Get<CombatController>();
        if (fighter.hidden) continue;                   // it has dived, and others walk over it
        if (fighter.wasOffsetThisFrame) place.y -= (fighter.brute - 1) * 0.5f;      // large ones are drawn higher than they stand
        std::string& owner = taken[{std::lround(place.x), std::lround(place.y)}];
        if (!owner.empty()) return owner + " and " + one->name + " stand on one tile";
        owner = one->name;
    }
    return "";
}

// Who rests may do so at a table, and a step along a wall may be broken off by a window.
std::string IsLeaderOnOpenGround() {
    const Object& leader = Tracker::ST->playerController->object;
    if (Fight() || Camps() || Time::scale == 0 || !leader.IsActiveInScene() || !Physics::At(leader.Position(), Layers::Named({"Obstructions", "MinorObstructions"}))) return "";
    return "the leader stands in a wall of " + Scene().sceneName;
}

// In a battle the weapon is in the hand.
std::string HasEverybodyTwelvePlaces() {
    if (Fight()) return "";
    for (const Handle<EntityStats>& hero : Party().allCharacterStats)
        if (const int places = hero->equipmentHolder->ChildCount(); places != 12) return Log::Joined(hero->object.name, " wears ", places, " things in ", Scene().sceneName);
    return "";
}

// What a passing bonus had added may stay for a while when it has gone.
std::string IsLifeInBounds() {
    constexpr float left = 1.25f;
    List<Handle<EntityStats>> all = Party().allCharacterStats.Copy();
    if (Fight()) for (const Handle<EntityStats>& stats : Fight()->allEntityStats) all.Add(stats);
    for (const Handle<EntityStats>& it : all)
        if (it && !(it->totalHitPoints >= 0 && it->totalHitPoints <= it->totalMaxHP * left && it->totalManaPoints >= 0 && it->totalManaPoints <= it->totalMaxMP * left))
            return Log::Joined(it->object.name, " has ", it->totalHitPoints, "/", it->totalMaxHP, " life, ", it->totalManaPoints, "/", it->totalMaxMP, " mana");
    return "";
}

// What the party carries, also in its chests, and wears
std::map<std::string, int> Things() {
    std::map<std::string, int> things;
    const auto count = [&](const Ref<ItemBase>& item) { if (item && item->prefabName != "blank_item" && !item->charNaturalWeapon) things[item->prefabName] += item->numberInStack; };
    for (const Ref<ItemBase>& item : Party().inventoryItems) count(item);
    for (const Ref<StashBase>& chest : Party().inventoryItemsSB) for (const Ref<ItemBase>& item : chest->myItems) count(item);
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) for (const Ref<ItemBase>& item : hero->myWornEquipmentIB) count(item);
    return things;
}

// And what lies before it: in a chest of the world, or among the spoils of a battle
std::map<std::string, int> ThingsInSight() {
    std::map<std::string, int> things = Things();
    List<Handle<Object>> found(newList);
    if (Shown().stashIsOpen && !Shown().Bags().currentStashC->dropStash) found.AddAll(Shown().Bags().stashItems);
    if (Shown().combatResolutionToggle && Shown().Bags().combatItemsHolder) found.AddAll(Shown().Bags().combatItemsHolder->Children());
    for (const Handle<Object>& thing : found) if (thing && thing->name != "blank_item") things[thing->name] += thing->Get<ItemHolder>()->itemBase->numberInStack;
    return things;
}

std::string AreStacksWhole() {
    for (const Ref<ItemBase>& item : Party().inventoryItems)
        if (!item || item->numberInStack < 1) return item ? Log::Joined("a stack of ", item->numberInStack, " ", item->prefabName) : "a place holds nothing, not even nothing";
    if (Party().inventoryHolder && Party().inventoryHolder->ChildCount() != Party().inventoryItems.Count()) return "things and their records differ in number";
    return "";
}

// While the party looks through its things or into a chest, nothing is lost, doubled or made from nothing, but by the presses that are
// meant for that. Chests come with what is in them, and recipes are learned.
constexpr const char* usingUp[] = {"Use", "Read", "Yes", "Dismiss", "Mine", "Pick", "key F9", "Return", "Space", "buttonSouth", "point", "Help", "everything"};

std::string DoBagsKeepThings() {
    static std::map<std::string, int> kept;
    static std::tuple<const void*, const void*, const void*, int> sight;
    const UIController& shown = Shown();
    const bool isChestOpen = shown.stashIsOpen && !shown.Bags().currentStashC->dropStash, areSpoilsOpen = shown.combatResolutionToggle;
    int chests = 0;
    for (const Ref<StashBase>& chest : Party().inventoryItemsSB) chests += chest->dropStash;
    const void* game = Variables().myVariables.OrNull();            // another one after each loading
    const decltype(sight) now{game, isChestOpen ? shown.Bags().currentStash.OrNull() : nullptr, areSpoilsOpen ? Fight() : nullptr, chests};
    const bool isSame = std::exchange(sight, now) == now, isMeant = std::ranges::any_of(usingUp, [](const char* press) { return lastPresses.find(press) != std::string::npos; });
    const bool isLooking = areSpoilsOpen || ((shown.inventoryToggle || shown.stashIsOpen) && Time::scale == 0);
    if (!isLooking || !isSame || isMeant) return kept.clear(), "";

    std::map<std::string, int> things = ThingsInSight();
    things.erase("potion_recipe_1-1");
    if (kept.empty()) kept = things;
    for (const auto& [name, count] : kept) if (things[name] != count) return Log::Joined("of ", count, " ", name, " ", things[name], " are left");
    return things == kept ? "" : "things come out of nothing";
}

// ---- A loaded game is one that was saved. Life and mana are left out: they grow while the file is written.

std::string GameInPlay() {
    std::string all = Log::Joined("in ", Saved()._sceneName, ", ", Party().goldCoins, " gold");
    for (const Handle<EntityStats>& hero : Party().allCharacterStats)
        all += Log::Joined(", ", hero->object.name, " at level ", hero->LVL, " with ", hero->experiencePoints, " experience");
    for (const auto& [name, count] : Things()) all += Log::Joined(", ", count, " ", name);
    return all;
}

std::set<std::string> savedGames;
std::string savedLast, loadedWrong;
const void* record;                                 // another one after each loading

bool HasWrittenFiles() {
    static const int watch = [] {
        const int opened = inotify_init1(IN_NONBLOCK);
        inotify_add_watch(opened, Files::DataFolder().c_str(), IN_MOVED_TO | IN_CLOSE_WRITE);
        return opened;
    }();
    char events[4096];
    return read(watch, events, sizeof events) > 0;
}

// Whoever saves on the hill road goes on by the first fire, with friends.
void WatchSavedGames() {
    static bool isFromHillRoad = false;
    if (HasWrittenFiles()) {
        savedGames.insert(savedLast = GameInPlay());
        isFromHillRoad = isFromHillRoad || Saved().runningIntro;
    }
    const void* now = Variables().myVariables.OrNull();
    const bool isNewGame = Clock().playTime < 1;
    if (std::exchange(record, now) == now || isNewGame || isFromHillRoad) return;
    if (const std::string loaded = GameInPlay(); !savedGames.contains(loaded)) loadedWrong = "loaded: " + loaded + "\n    saved: " + savedLast;
}
std::string IsLoadedGameTheSavedOne() { return std::exchange(loadedWrong, ""); }

// ---- What must hold when nothing is open

std::string IsTheMenuThere() {
    if (Time::scale == 0) return "time stands still";
    return IsOn(Shown().upperLeftButtons[0]) ? "" : "the gear is gone";
}

// What the story has given, and nothing else; around a fire, nothing that is for the road.
std::string AreTheButtonsThoseGiven() {
    struct Given { int button; bool VariableBase::*flag; bool isForTheRoad; };
    constexpr Given row[] = {
        {FieldRow::Torch,   nullptr,                        true},  {FieldRow::Search, &VariableBase::searchEnabled, true},
        {FieldRow::Talent,  &VariableBase::talentEnabled,   true},  {FieldRow::Camp,   &VariableBase::campEnabled,   false},
        {FieldRow::Stealth, &VariableBase::stealthEnabled,  true},  {FieldRow::Action, &VariableBase::handEnabled,   false},
        {FieldRow::Map,     &VariableBase::mapEnabled,      false},
    };
    if (Scene().inMenu || !Shown().flyingButtons.IsEmpty()) return "";       // a new one is on its way
    for (const Given& it : row) {
        const bool isGiven = !it.flag || Progress().*it.flag;
        const Handle<Object> button = Shown().buttonLineUp[it.button];
        if (!IsOn(button) && isGiven && !Camps()) return button->name + " is missing";
        if (IsOn(button) && (!isGiven || (Camps() && it.isForTheRoad))) return button->name + " is not for now";
    }
    return "";
}

// Whatever was broken off before, the next one has its say. A click would lead on to what lies behind the scroll.
std::string DoesTheNextSpeechEnd() {
    if (Camps() || !ReadStone()) return "";
    const ScrollController& scroll = *Shown().scrollController;
    const Ref<DialogueGraph> stone = scroll.currentDialogue;
    const auto isTold = [&] { return Scene().dialogueOpen && scroll.currentDialogue == stone; };
    for (int i = 0; i < 20 && isTold(); ++i) {
        Pass(30);
        InputEvents::Press(KeyCode::Space);
        Pass(2);
        InputEvents::Release(KeyCode::Space);
    }
    return isTold() ? "it stays at \"" + scroll.displayText->text + "\"" : "";
}

void Count(const Object& object, std::map<std::string, int>& count) {
    for (const Handle<Object>& child : object.Children()) {
        ++count[object.name + " > " + child->name.substr(0, child->name.find_first_of("0123456789"))];
        Count(*child, count);
    }
}

// What is made once and kept grows a few times at most; what nobody clears away reaches a new height again and again.
std::string AreObjectsLevel() {
    struct Height { int most = 0, rises = -1; };
    static std::map<std::string, Height> heights;
    std::map<std::string, int> now;
    for (const Handle<Object>& root : World::Roots()) Count(*root, now);
    for (const auto& [name, count] : now) {
        Height& height = heights[World::SceneName() + ": " + name];
        if (count <= height.most) continue;
        height.most = count;
        if (++height.rises == 20) return Log::Joined(name, " grows and grows: ", count);
    }
    return "";
}

std::string IsMemoryLevel() {
    static int rests = 0;
    static long before = 0;
    long whole = 0, used = 0;
    std::ifstream("/proc/self/statm") >> whole >> used;
    used = used * sysconf(_SC_PAGESIZE) / 1'000'000;
    if (++rests == 10) before = used;
    return rests > 10 && used > before + 200 ? Log::Joined(used, " MB, once ", before) : "";
}

// A new promise is one more row. It is broken once the same thing has been wrong for so many seconds.
struct Promise {
    const char* words;
    float patience;
    bool endsPlay;                                  // whatever comes after it would only be its consequence
    std::string (*whatIsWrong)();
    std::string wrong = "";
    double since = 0;
};
Promise always[] = {
    {"no error is in the log", 0, false, IsLogClean},
    {"nobody shares a tile in battle", 3, false, IsEachOnItsTile},
    {"the party walks on open ground", 2, true, IsLeaderOnOpenGround},
    {"life and mana keep within their bounds", 1, false, IsLifeInBounds},
    {"the body has twelve places", 2, true, HasEverybodyTwelvePlaces},
    {"bags are in order", 1, true, AreStacksWhole},
    {"bags keep what they held", 1, false, DoBagsKeepThings},
    {"a loaded game is a saved one", 0, false, IsLoadedGameTheSavedOne},
};
Promise atRest[] = {
    {"the menu is there, and time goes on", 0, true, IsTheMenuThere},
    {"the field has the buttons that are given", 0, false, AreTheButtonsThoseGiven},
    {"the next speech comes to its end", 0, true, DoesTheNextSpeechEnd},
    {"objects stay level", 0, false, AreObjectsLevel},
    {"memory stays level", 0, false, IsMemoryLevel},
};

void Ask(Promise& promise) {
    const std::string wrong = promise.whatIsWrong();
    if (wrong != promise.wrong) promise.since = Time::real;
    promise.wrong = wrong;
    if (wrong.empty() || Time::real - promise.since < double(promise.patience)) return;
    const Broken broken{promise.words, wrong};
    if (promise.endsPlay || std::ranges::find(knownFaults, broken.Name()) == knownFaults.end()) throw broken;
}

} // namespace

std::string Broken::Name() const {
    std::string name = promise + ": " + how.substr(0, how.find('\n'));
    std::erase_if(name, [](char c) { return c >= '0' && c <= '9'; });
    return name.substr(0, 120);
}

void StartGame() {
    static const Log::Listener ear([](Log::Level level, const std::string& text) {
        if (level == Log::Level::Error && std::ranges::find(knownFaults, Broken{always[0].words, text}.Name()) == knownFaults.end()) lastError = text;
    });
    HasWrittenFiles();                                  // from now on: a game is saved as it begins
    World::Begin();
    Content::Open(contentFolder);
    Scenes::Load("menu_start");
    for (int i = 0; i < 2; ++i) World::Frame(1.f / 60);
    record = Variables().myVariables.OrNull();
}

void Pass(int frames) {
    while (frames-- > 0) {
        World::Frame(1.f / 60);
        Files::FinishWork();                            // or a run would not go the same way again
        if (*Device::isQuitting) StartGame();
        WatchSavedGames();
        if (Time::frameNumber % 10 == 0) for (Promise& promise : always) Ask(promise);
    }
}

void Rest() { if (!Fight()) for (Promise& promise : atRest) Ask(promise); }

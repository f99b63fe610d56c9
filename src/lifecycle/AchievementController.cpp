/*
 * Keeps a game's own copies of the authored achievements up to date, counts progress towards them,
 * shows a banner when one is reached and fills the page that lists them. Update notices that
 * another game record has come and merges the authored list into it. TestAchivement finds a
 * counter in a table, stores its result and calls CheckTally, which leads back here to
 * PopAchievement. Opening the page runs the whole table first, so pictures and numbers are fresh.
 * The achievement's name is the key that links records, table entries and the page's pictures.
 */
#include "lifecycle/AchievementController.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/Named.h"
#include "core/ParserInventory.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "economy/RecipeList.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/Database.h"
#include "lifecycle/StatTracker.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "story/QuestBase.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/DoorBase.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/ToggleBase.h"

DESCRIBE(AchievementController, TestAchivement, EnableAchievementWindow, DisplayAchievment);

static std::string Words(const std::string& english) { return LocalizationHelper::GetAchievementsInfo(english, "Achievements_Main"); }

// ---- The game's own list

// A game that begins, or that was loaded, brings another record along.
void AchievementController::Update() {
    const Handle<Object> selected = Interface::Selected();
    // The exchange stores the new selection whatever it is, so a picture is told about once when
    // it is reached, and again after the selection has been elsewhere.
    if (selected != std::exchange(told_, selected) && selected && selected->Parent() == achievementImages) DisplayAchievment(selected->name);
    const Ref<VariableBase> progress = Variables().myVariables;
    if (progress == known_) return;
    // An absent record is remembered too, so the next one that appears differs from it and gets
    // its list.
    known_ = progress;
    if (progress) UpdateAchievementList(*progress);
}

// Brings one game's list in line with the authored one. Entries the game already has are matched
// in place, and missing ones are added at the end. Nothing is removed, so an entry that is no
// longer authored stays in the game's list.
void AchievementController::UpdateAchievementList(const VariableBase& progress) const {
    for (const Ref<AchievementBase>& authored : allAchievements) {
        const Ref<AchievementBase> own = Parser::GetAchievementBase(progress.allAchievements, authored->achievementName);
        // A deep copy is needed because completed and tallyRecieved belong to one game; a shared
        // entry would carry them over into the next.
        if (own) Saved().MatchAchievement(*own, *authored);
        else progress.allAchievements.Add(DeepCopy(authored));
    }
}

// ---- Counting

static const StatTracker& Numbers() { return *Progress().statTracker; }
// Null while the scene is not in the lookup, and the callers then count 0.
static Ref<SceneBase> Visited(const char* scene) { return Named::First(Saved()._lookupScene, &SceneBase::sceneName, scene); }

// Empty entries are skipped before the test is called, so the tests can take a reference.
template <class T> static int CountIf(const List<Ref<T>>& list, const auto& fits) {
    int count = 0;
    for (const Ref<T>& one : list) count += one && fits(*one);
    return count;
}

// What the party has, and what everybody has who was ever with it.
static int CountThings(const auto& fits) {
    int count = 0;
    for (const Belongings::Belonging& held : Belongings::All()) count += fits(*held.item);
    for (const Ref<HeroBase>& hero : Saved()._heroBaseCollection)
        if (hero->hasJoined && !Parser::IsHeroInParty(Saved()._heroBase, hero->originalName)) count += CountIf(hero->myStandardItems, fits);
    return count;
}

// One prefab is left out by its name although it is marked as a book or note.
static bool IsReadable(const ItemBase& item) { return item.bookOrNote && item.prefabName != "decomposing_book_1-1"; }
static bool IsUniqueWeapon(const ItemBase& item) { return item.unique && item.m_ItemType == ItemBase::ItemType::Weapon; }
static bool IsBrewedPotion(const RecipeList& recipe) { return recipe.hasMade && recipe.category == "Potion"; }
static int CountWords() { return Saved().CountKnownWords(); }
static int CountQuests() { return CountIf(Variables().myQuests, [](const QuestBase& quest) { return quest.completed; }); }
static bool IsKnown(const TraitBase& trait) { return trait.amountKnown >= 1; }

// Counts monsters whose species traits are all known. With three such traits, two known add
// nothing and three known add one. A monster without species traits would match as 0 of 0, so it
// is ruled out first.
static int GetAllSpeciesKnown() {
    return CountIf(Saved()._knownMonsters, [](const MonsterBase& monster) {
        const auto isOfSpecies = [](const TraitBase& trait) { return trait.speciesTrait; };
        const auto isKnownOne = [&](const TraitBase& trait) { return isOfSpecies(trait) && IsKnown(trait); };
        const int all = CountIf(monster.monsterTraits, isOfSpecies);
        return all > 0 && all == CountIf(monster.monsterTraits, isKnownOne);
    });
}

static int GetAllKnownCharacteristics() {
    int count = CountIf(Saved()._knownMonsterBodies, IsKnown) + CountIf(Saved()._knownMonsterTypes, IsKnown);
    for (const Ref<MonsterBase>& monster : Saved()._knownMonsters) count += CountIf(monster->monsterTraits, IsKnown);
    return count;
}

// Of whoever knows the most.
static bool IsByHeart(const SpellBase& spell) { return spell.isLearned && !spell.notInSpellbook; }
// The heroes' spells are not added up: with 12 and 9 known by heart the result is 12.
static int CountSpells() {
    int most = 0;
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) most = std::max(most, CountIf(hero->skillsHolder->mySpells, IsByHeart));
    return most;
}

// A secret door counts as found once it is no longer hidden, and is added to the secrets that the
// record counts itself.
static int CountSecretsAndDoors() {
    int count = Saved().CountSecretsFound();
    for (const Ref<SceneBase>& scene : Saved()._lookupScene) count += CountIf(scene->sceneDoors, [](const DoorBase& door) { return door.secret && !door.hidden; });
    return count;
}

// Counts backwards from those still in stone: two left give 7 - 2 = 5. Whoever is dead no longer
// counts as stone. Before the halls are in the lookup nothing could be subtracted, and the answer
// has to be 0 instead of 7.
static int CountFreed() {
    static constexpr int musicians = 7;
    const auto isStone = [](const EntityState& creature) { return creature.petrified && !creature.dead; };
    const Ref<SceneBase> halls = Visited("underground_Bleak_Halls_lvl1");
    return halls ? musicians - CountIf(halls->_lookup_entities, isStone) : 0;
}

static int CountPottery() {
    const auto isBroken = [](const ToggleBase& pot) { return pot.addedToCallorPottery; };
    const Ref<SceneBase> shelter = Visited("underground_RenaultsShelter");
    return shelter ? CountIf(shelter->toggleBases, isBroken) : 0;
}

static int CountMoons() { return CountIf(Saved()._lookupScene, [](const SceneBase& scene) { return scene.sceneName.ends_with("_door1"); }); }

// The functions capture nothing, so a plain pointer holds them and the table can be built at
// compile time.
struct Tally { std::string_view achievement; int (*count)(); };
// Only achievements named here can be counted by TestAchivement. The text must equal
// achievementName exactly, or the entry is silently passed over.
static constexpr Tally tallies[] = {
    {"ACH_GATHER_ALL_BOOKS_NOTES", [] { return CountThings(IsReadable); }},
    {"ACH_HEAR_ALL_CONVERSATIONS", [] { return Numbers().uniqueConversations; }},
    {"ACH_LEARN_ALL_TOPIC_WORDS", CountWords},
    {"ACH_COMPLETE_ALL_QUESTS", CountQuests},
    {"ACH_LEARN_ALL_TRAITS", GetAllSpeciesKnown},
    {"ACH_LEARN_ALL_CHARACTERISTICS", GetAllKnownCharacteristics},
    {"ACH_BREW_EVERY_POTION", [] { return CountIf(Variables().myRecipes, IsBrewedPotion); }},
    {"ACH_FIND_ALL_OBELISKS", [] { return Numbers().obelisksFound.Count(); }},
    {"ACH_COLLECT_50_BUTTERFLIES", [] { return Parser::GetItemNumberInGroupInvAndChests("Butterfly"); }},
    {"ACH_ACTIVATE_ALL_ANGELS", [] { return int(GF::GetNumberCounter("SentinelWingsOpen")); }},
    {"ACH_FIND_ALL_UNIQUE_WEAPONS", [] { return CountThings(IsUniqueWeapon); }},
    {"ACH_MEMORIZE_ALL_SPELLBOOK_SPELLS", CountSpells},
    {"ACH_FIND_ALL_SECRETS", CountSecretsAndDoors},
    {"ACH_DECALCIFY_ALL_BLEAK_HALLS", CountFreed},
    {"ACH_TAKE_50000_DAMAGE", [] { return Numbers().damageTaken; }},
    {"ACH_DEAL_200000_DAMAGE", [] { return Numbers().damageDealt; }},
    {"ACH_TALK_TO_ALL_ZIZAVEVARE", [] { return Numbers().zizavevareTalkedTo.Count(); }},
    {"ACH_TALK_TO_ALL_DIZARUZ", [] { return Numbers().dizaruzTalkedTo.Count(); }},
    {"ACH_BREAK_CALLORS_POTTERY", CountPottery},
    {"ACH_TALK_TO_ALL_GUARDS", [] { return Numbers().guardsTalkedTo.Count(); }},
    {"ACH_FLEE_50_TIMES", [] { return Numbers().timesFled; }},
    {"ACH_FIND_ALL_ORES", [] { return Numbers().oreFound; }},
    {"ACH_MINE_ALL_GEMS", [] { return Numbers().oresGotten.Count(); }},
    {"ACH_VISIT_ALL_MOONS", CountMoons},
};

void AchievementController::TestAchivement(const std::string& toTest) {
    const Ref<AchievementBase> achievement = Parser::GetAchievementBase(Progress().allAchievements, toTest);
    const auto tally = std::ranges::find(tallies, toTest, &Tally::achievement);
    // A reached achievement is not counted again, so its number stays as it was at that moment,
    // even if things are lost later.
    if (!achievement || achievement->completed || tally == std::end(tallies)) return;
    // The count replaces the old number and is not added to it, so testing twice does no harm. A
    // float holds whole numbers of this size, such as 200000, exactly.
    achievement->tallyRecieved = float(tally->count());
    achievement->CheckTally();
}

// ---- The banner

// What was reached long ago and is only noticed as a place is entered makes no noise.
void AchievementController::PopAchievement(const AchievementBase& achieved) {
    // The achievement is already marked as completed here, so leaving early drops only the banner
    // and not the success.
    if (!banner || Scene().withinFirstHalfSecond) return;
    const Handle<Object> shown = banner->Copy(banner->Parent());
    shown->Child("Picture")->Get<Image>()->sprite = Content::Load<Sprite>("Achievements/" + achieved.achievementSpriteName);
    shown->Child("Name")->Get<Label>()->text = Words(achieved.displayName);
    static constexpr float places[] = {0, 1, -1, -2};               // several stand above and below one another
    Element& place = *shown->Get<Element>();
    // The number of banners now under way picks the place. With a height of 100 the offsets are 0,
    // 110, -110 and -220; a fifth would lie at 0 again. The 10 is the gap between two.
    place.anchoredPosition.y += places[numberOfPopUps_ % 4] * (place.sizeDelta.y + 10);
    Run(ScaleAndWait(shown));
}

// It grows and goes also while the world stands still.
Routine AchievementController::ScaleAndWait(Handle<Object> shown) {
    static constexpr float seconds = 4, speed = 8.75f;
    // Raised before the wait, so a banner that is held back by a telling already keeps its place
    // from the next one.
    ++numberOfPopUps_;
    while (Shown().IsTelling()) co_await NextFrame;
    Sounds().Play(Cues::achievementIsWon);
    shown->SetLocalScale({0, 0, 1});
    shown->SetActive(true);
    float scale = 0;
    // The four seconds include the growing. The banner is looked at anew in each round, as it may
    // have been destroyed between two frames.
    for (float passed = 0; passed < seconds && shown; passed += Time::realFrame) {
        // Each frame covers a share of what is left, fast at first and then slower. At 60 frames a
        // second the share is about 0.146, so the scale goes 0, 0.146, 0.27. The clamp keeps a
        // very long frame from growing it beyond 1.
        scale += (1 - scale) * Clamp(Time::realFrame * speed, 0.f, 1.f);
        shown->SetLocalScale({scale, scale, 1});
        co_await NextFrame;
    }
    if (shown) shown->Destroy();
    --numberOfPopUps_;
}

// ---- The page

void AchievementController::EnableAchievementWindow() {
    Object& page = *Shown().achievementElements[0];
    page.SetActive(!page.IsActive());
    SoundController& sounds = Sounds();
    sounds.Play(page.IsActive() ? Cues::windowOpens : Cues::windowCloses);
    if (!page.IsActive()) return;
    // Must come before the pictures are filled, since it sets the numbers and flags they show. It
    // may also pop banners for what is only now found to be reached.
    for (const Tally& tally : tallies) TestAchivement(std::string(tally.achievement));
    PopulateAchievements();
    for (const Handle<Label>& text : {achievementNameText, descriptionText, numbersText}) text->text.clear();
}

void AchievementController::PopulateAchievements() {
    const List<Ref<AchievementBase>>& all = Progress().allAchievements;
    // The pattern is child 0, so a page with five children has four pictures and goes on with i =
    // 4. When the page is opened again, only missing ones are made.
    for (int i = achievementImages->ChildCount() - 1; i < all.Count(); ++i) {
        const Handle<Object> made = achievementImages->Child(0)->Copy(achievementImages);
        // Update passes this name on to DisplayAchievment, which finds the achievement by it.
        made->name = all[i]->achievementName;
        made->SetActive(true);
    }
    for (int i = 0; i < all.Count(); ++i) {
        Image& picture = *achievementImages->Child(i + 1)->Child("Picture")->Get<Image>();
        // What is not yet reached has a picture of its own with the ending _UF. The next line
        // tints it if something has been counted already.
        picture.sprite = Content::Load<Sprite>("Achievements/" + all[i]->achievementSpriteName + (all[i]->completed ? "" : "_UF"));
        picture.color = !all[i]->completed && all[i]->tallyRecieved > 0 ? Color{1, 0.951709f, 0.7783019f, 1} : Color{1, 1, 1, 1};
    }
}

// As its description writes such numbers
static std::string Tally(float count) {
    // Cut off and not rounded, so 49.9 shows as 49 and never looks like a goal that was met. The
    // format groups thousands, as in 50,000, which becomes 50 000 in French.
    std::string text = *FormattedNumber(TowardZero(count), "N0");
    if (Locales::Selected().code == "fr") std::ranges::replace(text, ',', ' ');
    return text;
}

void AchievementController::DisplayAchievment(const std::string& name) {
    const Ref<AchievementBase> achievement = Parser::GetAchievementBase(Progress().allAchievements, name);
    if (!achievement) return;
    achievementNameText->text = Words(achievement->displayName);
    // The text's key comes from the English display name, so changing that name loses the
    // translation and shows the authored requirements instead.
    const std::string key = LocalizationHelper::SanitizeKeyPart(achievement->displayName) + "_Text";
    descriptionText->text = LocalizationHelper::GetLocalizedStringOrFallback("Achievements_Main", key, achievement->displayRequirements);
    // Achievements reached at one stroke have no numbers, and the old text must be emptied for
    // them.
    numbersText->text = achievement->tallyNeeded > 0 ? Tally(achievement->tallyRecieved) + " / " + Tally(achievement->tallyNeeded) : "";
}

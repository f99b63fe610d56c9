/*
 * Brings the records of a game saved by an earlier version up to what the present rules and
 * templates expect. Database::TestBackwardsCompatibility leads: it mends words, quests and flags
 * itself, then has an Upgrade go through shops, heroes, things, bestiary and late quests. All of
 * it changes the loaded records in place, taking present values from the templates and the
 * authored lists. Steps that hang on a version ask Upgrade::IsBelow about the one stored in the
 * save; the others run at each call, so they have to bear being repeated.
 */
#include "lifecycle/Database.h"
#include "combat/TraitHolder.h"
#include "core/GFText.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Object.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "world/EntityState.h"
#include "world/StashBase.h"

// Lists that earlier versions did not save at all are there already: the file was completed as it was read.
namespace {

// The list changes although the reference is const: const covers the handle, not the shared
// elements behind it. The same holds for the other helpers here that take lists this way.
void AddOnce(const List<std::string>& words, const std::string& word) { if (!words.Contains(word)) words.Add(word); }
bool Contains(const std::string& text, std::string_view part) { return text.find(part) != text.npos; }
// Only the first place found is replaced, and a text without it stays as it is.
void Rename(std::string& text, std::string_view was, std::string_view is) { if (const std::size_t at = text.find(was); at != text.npos) text.replace(at, was.size(), is); }
// Only ever lengthens: flags already there keep their place and value, and a longer list is left
// alone.
void PadTo(const List<bool>& flags, int count) { while (flags.Count() < count) flags.Add(false); }

// Records know townsfolk by the name of their object, which their file need not have.
Handle<Object> Townsperson(const std::string& name) {
    // The template's object name has to match exactly. Without a match the handle is empty, so
    // callers must ask before they use it.
    for (const Handle<Object>& one : Content::Templates("Prefabs/Townsfolk")) if (one->name == name) return one;
    return {};
}
Handle<Object> Person(const std::string& name) {
    // Heroes have a path made of their name, so that is tried first; only then are the townsfolk
    // searched. The result may still be empty.
    const std::string hero = "Prefabs/Characters/" + name;
    return Content::HasTemplate(hero) ? Content::Template(hero) : Townsperson(name);
}

// ---- What people and words were called

void RenameQuests(const List<Ref<QuestBase>>& quests) {
    for (const Ref<QuestBase>& quest : quests) {
        if (quest->questName != "Delicate Palette") continue;
        quest->questName = "Delicate Palate";
        // Phases point to their quest by name, not by reference, so they must be renamed along
        // with it or they would no longer find it.
        for (const Ref<QuestPhaseBase>& phase : quest->phases) phase->parentQuestName = quest->questName;
    }
}

// Some words were learned twice, as one and as many.
void JoinTopics(const List<std::string>& words) {
    words.Remove("Delicate Palatte");
    // From the end, so that RemoveAt does not move words still to be visited. Of a pair the
    // earlier one stays: with "Lamp", "Lamps" the second goes because "Lamp" is there, and "Lamp"
    // then finds no partner.
    for (int i = words.Count() - 1; i >= 0; --i) {
        const std::string word = words[i];
        // An empty word is passed over: size() - 1 would wrap around, substr would give the empty
        // word again, and it would find itself in the list.
        if (!word.empty() && (words.Contains(word.substr(0, word.size() - 1)) || words.Contains(word + "s"))) words.RemoveAt(i);
    }
}

// ---- Shops

using Kinds = List<std::string> ShopBase::*;
// The list is a pointer to a member, so one table can fill any of the three lists of a shop. An
// empty `below` means games of every version; such rules are applied again at each call, and
// AddOnce keeps them from piling up.
struct ShopRule { const char* keeper; Kinds list; const char* kind; const char* below = ""; };
constexpr Kinds never = &ShopBase::doNotGenerate, buys = &ShopBase::typeLimitationAcception, always = &ShopBase::alwaysMakeOne;
constexpr ShopRule shopRules[] = {
    // keeper            list    what                           only for games older than
    {"Irikag_1-1",       never,  "unique"},
    {"Irikag_1-1",       never,  "SpellBook",                   "1.2.2.5"},
    {"woodcutter_1-1",   buys,   "Arrow"},
    {"woodcutter_1-1",   never,  "Staff"},
    {"woodcutter_1-1",   never,  "HandToHand"},
    {"smith_1-1",        never,  "Chitin",                      "0.7.9.1"},
    {"smith_1-1",        always, "Special/bucket_1-1/Default",  "0.7.9.1"},
    {"butcher_1-1",      never,  "moldy_bread_1-1",             "0.7.9.1"},
    {"farm_girl_1-1",    never,  "moldy_bread_1-1",             "1.2.2.2"},
    {"farm_boy_1-1",     buys,   "Charm",                       "0.7.7.2"},
};

// Who deals in more by now: what the keeper's template adds to the list.
struct NewKinds { const char* keeper; Kinds list; const char* below; };
// Unlike in shopRules, an empty `below` has no meaning of its own here: FollowTemplate hands it
// straight to IsBelow.
constexpr NewKinds newKinds[] = {
    {"smith_1-1",        buys,  "0.7.9.1"},
    {"woodcutter_1-1",   buys,  "0.7.9.1"},
    {"farm_girl_1-1",    never, "1.2.2.2"},
    {"butcher_1-1",      never, "1.2.2.2"},
};

// ---- Things

// Unique weapons have become better: each takes over what its template says now.
void RefreshUnique(const Ref<ItemBase>& item) {
    if (!item || !item->unique || item->m_ItemType != ItemBase::ItemType::Weapon) return;
    const Handle<Object> model = Content::Template("Prefabs/Items/Weapon/" + item->prefabName);
    if (!model) return;
    const ItemBase& present = *model->Get<ItemHolder>()->itemBase;
    item->auraName = present.auraName;
    item->stunChance = present.stunChance;
    item->rootChance = present.rootChance;
    item->diminishChance = present.diminishChance;
    item->noMinRange = present.noMinRange;
    item->versatile = present.versatile;
    item->setName = present.setName;
    // This one takes over the values above, but gets no further bonuses.
    if (present.identifiedName == "Vermis") return;
    // Copied deeply, so that a later change to the player's weapon does not reach the template.
    for (const Ref<ItemAttributeModifier>& bonus : present.itemAttributeModifiers)
        if (bonus && bonus->cannotStrip) item->itemAttributeModifiers.Add(DeepCopy(bonus));
}

// Of several bonuses for a set only the last one counts.
void KeepLastSet(const ItemBase& item) {
    bool isFound = false;
    // Going backwards, the first set bonus met is the last in the list; exchange returns false for
    // it and true from then on. With set bonuses at 0, 2 and 3, number 3 stays while 2 and 0 go,
    // and a bonus without a set at 1 is not touched.
    for (int i = item.itemAttributeModifiers.Count() - 1; i >= 0; --i) {
        const Ref<ItemAttributeModifier>& bonus = item.itemAttributeModifiers[i];
        if (!bonus || bonus->setName.empty()) continue;
        if (std::exchange(isFound, true)) item.itemAttributeModifiers.RemoveAt(i);
    }
}

// Runs at each call whatever the version, so each step either sets a fixed value or fills only
// what is missing.
void Mend(ItemBase& item) {
    if (item.prefabName == "blank_item") {
        item.SetMaterialType("Blank");
        item.usableOnlyByHumanoids = false;
    }
    // Gives every item a first entry. MendThings calls this before MendPotion, which writes into
    // that entry and would otherwise turn away a potion without bonuses.
    if (item.itemAttributeModifiers.IsEmpty()) item.itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    if (item.imageScale == 0) item.imageScale = 1;
    // Spellbooks follow their template each time. The list is copied, because assigning it alone
    // would leave book and template sharing one.
    if (Contains(item.prefabName, "spellbook"))
        if (const Handle<Object> book = Content::Template("Prefabs/Items/SpellBook/" + item.prefabName))
            item.attributeList = book->Get<ItemHolder>()->itemBase->attributeList.Copy();
    static constexpr std::pair<const char*, const char*> ores[] = {
        {"iron_ore_1-1", "Iron"}, {"silver_ore_1-1", "Silver"}, {"corundum_ore_1-1", "Corundum"}};
    for (const auto& [ore, metal] : ores) if (Contains(item.prefabName, ore)) item.SetMaterialType(metal);
}

// Torches were once only held up, the Codex could be thrown away, and steps came with a whole Wayfarer set, not with its boots.
void Renew(ItemBase& item) {
    // Values are set, never added to, so a thing that is reached through two lists comes out the
    // same.
    if (item.torch) item.m_SecondaryDamageType = ItemBase::SecondaryDamageType::Fire;
    if (item.prefabName == "codex_1-1") item.canBeDiscarded = false;
    if (item.prefabName == "wayfarer_boots_1-1" && !item.itemAttributeModifiers.IsEmpty()) item.itemAttributeModifiers[0]->modMovementRate = 1;
}

// They were named and brewed otherwise.
void MendPotion(ItemBase& item) {
    if (item.m_ItemType != ItemBase::ItemType::Potion || item.itemAttributeModifiers.IsEmpty()) return;
    for (std::string* name : {&item.unidentifiedName, &item.identifiedName}) {
        // "Potion of Regeneration" becomes "Potion of Health Regeneration". The new name no longer
        // contains "of Regeneration", so a second run would leave it alone.
        Rename(*name, "Rejuvination", "Rejuvenation");
        Rename(*name, "of Regeneration", "of Health Regeneration");
    }
    ItemAttributeModifier& strength = *item.itemAttributeModifiers[0];
    if (item.prefabName == "mana_1-1") strength.modManaPoints = 100;
    if (item.prefabName == "healing_1-1") strength.modHitPoints = 100;
}

// ---- Skills and knowledge

template <class T> void GiveLimits(const List<Ref<T>>& skills) {
    // A limit of 0 counts as none given, and the present level takes its place, without any
    // fraction: 3.7 gives 3. A skill still below level 1 keeps 0 and is looked at again next time.
    for (const Ref<T>& skill : skills) if (skill->cappedLevel == 0) skill->cappedLevel = int(skill->skill_Lvl);
}

// The name alone does not tell traits apart; what they are assigned to must agree too.
bool IsSame(const TraitBase& one, const TraitBase& other) {
    return one.actualName == other.actualName && one.assignmentIdentifier == other.assignmentIdentifier;
}

} // namespace

// Holds references into the Database, so it must not outlive the call that makes it. Its methods
// are const, yet they change the game through those references. The version is a copy, so the
// thresholds stay steady even if the one in `progress` is changed meanwhile.
struct Database::Upgrade {
    Database& game;
    VariableBase& progress;
    const std::string version;              // that saved it
    bool IsBelow(std::string_view threshold) const { return !GF::CheckVersionMatch(version, threshold); }

    void MendShops() const {
        for (const ShopRule& rule : shopRules) {
            const Ref<HeroBase> keeper = Parser::GetHeroBase(game._heroBaseCollection, rule.keeper);
            // A keeper missing from this save, or one without a shop, is passed over.
            if (keeper && keeper->shopBase && (!*rule.below || IsBelow(rule.below))) AddOnce((*keeper->shopBase).*rule.list, rule.kind);
        }
        for (const Ref<HeroBase>& keeper : game._heroBaseCollection) {
            if (!keeper->shopBase) continue;
            const Handle<Object> model = Townsperson(keeper->originalName);
            // Without a template, or with one that has no shop, the saved shop stays as the rules
            // above left it.
            if (const Handle<ShopController> shop = model ? model->Get<ShopController>() : nullptr) FollowTemplate(*keeper->shopBase, *shop->shopBase, keeper->originalName);
            if (keeper->originalName == "smith_1-1" && IsBelow("1.2.2.2"))
                for (int i = 0; i < keeper->shopBase->alwaysMakeOne.Count(); ++i) Rename(keeper->shopBase->alwaysMakeOne[i], "pick_axe_1-1", "pickaxe_1-1");
        }
    }

    void FollowTemplate(ShopBase& shop, const ShopBase& present, const std::string& keeper) const {
        // Filled only while empty, so a list that has entries is kept, whereas the refusals below
        // are replaced each time. Both are copies, since the shop would otherwise share its lists
        // with the template.
        if (shop.specialItemsIBuy.IsEmpty()) shop.specialItemsIBuy = present.specialItemsIBuy.Copy();
        shop.itemsThatWillNotBeBought = present.itemsThatWillNotBeBought.Copy();
        for (const NewKinds& more : newKinds) {
            if (keeper != more.keeper || !IsBelow(more.below)) continue;
            for (const std::string& kind : present.*more.list) AddOnce(shop.*more.list, kind);
            // The loop above only adds, so a general "Weapon" from the old list would go on
            // admitting all of them beside the narrower kinds.
            if (more.list == buys && !present.typeLimitationAcception.Contains("Weapon")) shop.typeLimitationAcception.Remove("Weapon");     // only some kinds of them
        }
    }

    void MendHeroes() const {
        for (const Ref<HeroBase>& hero : game._heroBaseCollection) {
            // Remove takes out one entry and tells whether it found any, and the word may be there
            // more than once.
            while (hero->additionalQuestWords.Remove("Delicate Palette")) {}
            if (hero->originalName == "farm_girl_1-1") hero->additionalQuestWords.Remove("Garden Pests");
            // Comes before the limits are given, so that spells added here get theirs in the same
            // pass.
            if (progress.newGamePlus && hero->originalName == "Voduraze" && IsBelow("1.8.9.0")) RemindOfSpells(*hero);
            GiveLimits(hero->myAbilities);
            GiveLimits(hero->mySpells);
            for (const Ref<AbilityBase>& ability : hero->myAbilities) if (ability->mastery >= 1) ability->isMastered = true;
            for (const Ref<ItemBase>& item : hero->myStandardItems) if (item) Mend(*item);
            // Place of the weapon among the standard items; the list must have at least four
            // entries before it is read.
            constexpr int weapon = 3;
            if ((hero->canJoinParty || hero->hasJoined) && hero->myStandardItems.Count() > weapon && IsBelow("1.7.6.0"))
                RefreshUnique(hero->myStandardItems[weapon]);
            // Leaves out the icon only. Whatever is added below this line will not reach these
            // heroes.
            if (Contains(hero->originalName, "wanderer") || Contains(hero->originalName, "(")) continue;
            if (const Handle<Object> model = Person(hero->originalName)) hero->iconSize = model->Get<EntityStats>()->iconSize;
        }
        if (!game._heroBase.IsEmpty()) game._heroBase[0]->canJoinParty = true;
        Party().AddAllHeroesToDatabase();
    }

    void RemindOfSpells(HeroBase& hero) const {
        for (const char* name : {"Feedback", "Blink"}) {
            const Ref<SpellBase> taught = Parser::GetSpellBase(game.defaultSkillsHolder->mySpells, name);
            if (!taught || Parser::FindSpell(hero.mySpells, name)) continue;
            // A copy, because the next line marks it as learned, and that must not happen to the
            // spell all heroes are taught from.
            hero.mySpells.Add(DeepCopy(taught));
            hero.mySpells.Last()->isLearned = true;
        }
    }

    void MendThings() const {
        const PartyController& party = Party();
        const bool hasOldWeapons = IsBelow("1.7.6.0");
        const auto refresh = [&](const Ref<StashBase>& holder) { if (holder && hasOldWeapons) for (const Ref<ItemBase>& item : holder->myItems) RefreshUnique(item); };
        for (int i = 0; i < party.inventoryItems.Count(); ++i) {
            const Ref<ItemBase>& item = party.inventoryItems[i];
            if (!item) continue;
            KeepLastSet(*item);
            Mend(*item);
            if (IsBelow("1.0.2.9")) MendPotion(*item);
            if (hasOldWeapons) RefreshUnique(item);
            // What a chest holds lies in the second list under the chest's own index: the chest at
            // 5 has its things in inventoryItemsSB[5]. That list may be shorter, hence the check.
            if (item->m_ItemType == ItemBase::ItemType::Chest && i < party.inventoryItemsSB.Count()) refresh(party.inventoryItemsSB[i]);
        }
        for (const Ref<SceneBase>& scene : game._lookupScene) for (const Ref<StashBase>& stash : scene->itemStashes) refresh(stash);
    }

    // Wherever it lies: with the party, with anybody else, in shops, and in all places.
    void MendEachThing() const {
        // Both the list itself and single places in it may be empty.
        const auto mend = [](const List<Ref<ItemBase>>& things) { if (things) for (const Ref<ItemBase>& item : things) if (item) Renew(*item); };
        mend(Party().inventoryItems);
        for (const Ref<StashBase>& satchel : Party().inventoryItemsSB) if (satchel) mend(satchel->myItems);
        for (const Ref<HeroBase>& owner : game._heroBaseCollection) {
            // The braces copy the handles, not the things, so the owner's own items are mended.
            for (const List<Ref<ItemBase>>& things : {owner->myStandardItems, owner->myCarriedItems}) mend(things);
            if (owner->shopBase) mend(owner->shopBase->myShopItems);
        }
        for (const Ref<SceneBase>& scene : game._lookupScene)
            for (const List<Ref<StashBase>>& stashes : {scene->sceneStashes, scene->itemStashes}) for (const Ref<StashBase>& stash : stashes) mend(stash->myItems);
    }

    // Who fights at its side is drawn anew: it stood alone, and weaker than it is.
    void GiveCompanions() const {
        for (const Ref<SceneBase>& scene : game._lookupScene)
            for (const Ref<EntityState>& creature : scene->_lookup_entities) if (Contains(creature->_lookup_entityName, "vascatar_1-1")) creature->mySpawnables.Clear();
    }

    // What the party knows of a kind of monster stays; what there is to know may have changed.
    void MatchKnowledge(const List<Ref<TraitBase>>& known, const List<Ref<TraitBase>>& authored) const {
        // Of doubles the earliest stays, and only what stays is matched. With A, B, A the last one
        // goes, then B and the first A are compared with the authored traits. Authored traits that
        // the party does not know are not added.
        for (int i = known.Count() - 1; i >= 0; --i) {
            bool isDouble = false;
            for (int earlier = 0; earlier < i && !isDouble; ++earlier) isDouble = IsSame(*known[earlier], *known[i]);
            if (isDouble) known.RemoveAt(i);
            else for (const Ref<TraitBase>& trait : authored) if (IsSame(*trait, *known[i])) game.MatchTrait(known[i], trait);
        }
    }

    void MatchBestiary() const {
        MatchKnowledge(game._knownMonsterTypes, game.traitHolder->typeTraits);
        MatchKnowledge(game._knownMonsterBodies, game.traitHolder->bodyTraits);
        for (const Ref<MonsterBase>& page : game._knownMonsters) {
            // The identifier need only be part of the monster's name, so one authored trait can
            // serve several kinds.
            for (const Ref<TraitBase>& authored : game.traitHolder->speciesTraits)
                if (Contains(page->monsterName, authored->assignmentIdentifier))
                    for (const Ref<TraitBase>& own : page->monsterTraits) if (own->actualName == authored->actualName) game.MatchTrait(own, authored);
            if (const Handle<Object> model = Content::Template("Prefabs/Monsters/" + page->monsterName)) page->iconSize = model->Get<EntityStats>()->iconSize;
        }
        // Must come before the matching below, which compares names: a recipe under its old
        // spelling would find no authored one.
        for (const Ref<RecipeList>& recipe : game._myRecipes) Rename(recipe->recipeName, "Rejuvination", "Rejuvenation");
        for (const Ref<RecipeList>& recipe : game._myRecipes)
            for (const Ref<RecipeList>& authored : game.defaultRecipeHolder->potionRecipes)
                if (authored->recipeName == recipe->recipeName) game.MatchRecipes(*recipe, *authored);
    }

    // Whoever carries the codex was once not told that this is what they had been looking for.
    void GiveBookQuest() const {
        // Stays empty if the quest is already held, so it is not given a second time.
        const Ref<QuestBase> authored = progress.gotCodex && !Quests::Held("The Book") ? Quests::Authored("The Book") : nullptr;
        if (const Ref<QuestBase> quest = authored ? Quests::Give(authored, false, false) : nullptr)
            for (const Ref<QuestPhaseBase>& phase : quest->phases) if (phase->phaseName == "Find the Book") phase->completed = phase->finalized = true;
    }

    // The end of the story was once saved a moment before both quests were done.
    void FinishStory() const {
        if (!progress.completedChapter1) return;
        for (const char* name : {"Seeking The Light", "Nine Lamps"}) {
            Quests::Give(Quests::Authored(name), false, false);
            // Held is used without asking, so the quest must be among those held once Give has
            // returned. One that is already completed is not completed again.
            if (QuestBase& quest = *Quests::Held(name); !quest.completed) Quests::Complete(quest);
        }
    }
};

// Needs the whole game to be read in first, with `_myVariables` set. Despite its name it changes
// what it looks at.
void Database::TestBackwardsCompatibility() {
    Log::Line("RUNNING THROUGH COMPATABILTTY TEST");
    VariableBase& progress = *_myVariables;
    const Upgrade upgrade{*this, progress, progress.versionNumber};
    RenameQuests(_myQuests);
    JoinTopics(_knownTopicWords);
    // Flags are told apart by their place, so a shorter list from an older game gets false at the
    // end: six marks become eight, the last two unknown.
    PadTo(progress.markKnowledge, 8);
    PadTo(progress.runeKnowledge, 7);
    PadTo(progress.keyStones, 9);
    // Later games keep the value they were saved with.
    if (upgrade.IsBelow("0.8.1.3")) progress.secondaryTutorialsEnabled = true;
    upgrade.MendShops();
    upgrade.MendHeroes();
    upgrade.MendThings();
    if (upgrade.IsBelow("1.9.1.0")) {
        upgrade.MendEachThing();
        upgrade.GiveCompanions();
    }
    upgrade.MatchBestiary();
    upgrade.GiveBookQuest();
    if (upgrade.IsBelow("1.9.2.0")) upgrade.FinishStory();
    for (const Ref<SceneBase>& scene : _lookupScene)
        scene->summoningStones.RemoveIf([](const Ref<StoneBase>& stone) { return stone->sceneName.empty(); });
    // Stands outside the loop, since taking scenes out of the list while it is being walked would
    // upset the walk.
    _lookupScene.RemoveIf([](const Ref<SceneBase>& scene) { return scene->sceneName == "menu_start" || scene->sceneName == "combat_intro"; });
}

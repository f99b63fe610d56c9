/*
 * Makes the party's members out of the saved hero records and gives them their skills, abilities,
 * spells, traits and worn items. GenerateParty clears the old party and calls GeneratePlayer once
 * for each record; GeneratePlayer can also add a single member. A slot is the shared index into
 * partyMembers, allCharacterStats, allCharacterControllers, allCharacterCC and the saved
 * _heroBase, so these lists have to stay in the same order. A new member's record must stand at
 * its slot before GeneratePlayer runs, because names and items are looked up there by index.
 */
#include "exploration/PartyController.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SwappedTextures.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemPictures.h"
#include "rules/Leveler.h"
#include "rules/Things.h"
#include "story/CommentController.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

static std::string PathOf(const HeroBase& hero) { return "Prefabs/Characters/" + hero.originalName; }
bool PartyController::IsKnown(const HeroBase& hero) { return Content::HasTemplate(PathOf(hero)); }

void PartyController::GenerateParty() {
    // GeneratePlayer makes members as children of this object, so the same one can turn up in both
    // lists. The test for each handle passes over those that are gone already.
    for (const List<Handle<Object>>& former : {partyMembers.Copy(), object.Children()})
        for (const Handle<Object>& member : former) if (member) member->DestroyNow();
    partyMembers.Clear();
    allCharacterStats.Clear();
    allCharacterControllers.Clear();
    allCharacterCC.Clear();
    inventoryItems.Clear();
    inventoryItemsSB.Clear();

    const List<Ref<HeroBase>>& heroes = Saved()._heroBase;
    // Records without a template leave before anybody is made. Removed later, or merely skipped,
    // they would shift the slots against the records.
    heroes.RemoveIf([](const Ref<HeroBase>& hero) {
        if (IsKnown(*hero)) return false;
        Log::Warning("Nobody knows a hero named \"", hero->originalName, "\".");
        return true;
    });
    Leveler& leveler = *Tracker::ST->leveler;
    for (const Ref<HeroBase>& hero : heroes) {
        const Handle<EntityStats> stats = GeneratePlayer(hero);
        const List<Ref<SkillBase>>& skills = stats->skillsHolder->mySkills;
        for (int i = 0; i < skills.Count(); ++i) {
            leveler.SetSkillLvl(stats, stats->object, *skills[i]);
            leveler.UpdatePartySkills(stats, *skills[i], i);
        }
        Shown().Bags().ResolveMissingOrExtra(stats);
    }
    AssignTrueNames();
    AssessMaxDrainStats();
    GenerateSharedItems();
    SetVisibleCharButtons();
}

// What a hero learns is in its record at once.
static void BeginLists(const HeroBase& hero, SkillsHolder& known) {
    known.mySkills = hero.mySkills;
    known.myAbilities = hero.myAbilities;
    known.mySpells = hero.mySpells;
}

Handle<EntityStats> PartyController::GeneratePlayer(const Ref<HeroBase>& hero) {
    const Handle<Object> member = Content::Template(PathOf(*hero))->Copy(Vec3(), object);
    member->name = hero->originalName;
    partyMembers.Add(member);
    // The new member is the last one, and the other lists below must grow by one each to keep that
    // slot.
    const int slot = partyMembers.Count() - 1;
    const Handle<EntityStats> stats = characterStats = member->Get<EntityStats>();
    stats->heroBase = hero;
    if (stats->commentController) stats->commentController->ReconcileComments();
    // A maximum of 0 in the record marks a hero who has not played yet. Such a hero starts from
    // the template's values and gets full pools further down.
    const bool hasPlayed = hero->maxHP != 0;
    if (hasPlayed) Saved().CopyHeroValues(*hero, *stats);
    else BeginLists(*hero, *stats->skillsHolder);
    member->SetActive(false);
    allCharacterStats.Add(stats);
    allCharacterControllers.Add(member->Get<EntityController>());
    allCharacterCC.Add(member->Get<CombatController>());
    allCharacterCC[slot]->SetEnabled(false);        // it rests until there is a battle
    if (const Handle<SwappedTextures> look = member->Get<SwappedTextures>()) look->Start();
    ShowPortrait(slot);

    // Items come before MakeSpellsAvailable, which looks for a spell book among the hero's things,
    // and the bonuses are calculated once everything is in place.
    TeachBeginnings(slot);
    GeneratePlayerItems(member, slot);
    MakeSpellsAvailable(member);
    AssignTrueNames();
    stats->CalculateEquipmentBonuses();
    // A new hero's pools are filled from the maxima that the first calculation left. The second
    // calculation then runs with the filled pools.
    if (!hasPlayed) {
        stats->hitPoints = stats->maxHP;
        stats->manaPoints = stats->maxMP;
        stats->CalculateEquipmentBonuses();
    }
    AssessMaxDrainStats();
    Variables().PlaceCharacterInFormation(*allCharacterControllers[slot]);
    return stats;
}

void PartyController::ShowPortrait(int slot) const {
    const UIState& shown = Shown();
    // The screen may have fewer portraits than the party has members; those beyond the end are
    // simply not shown.
    if (slot < shown.ui_SlotImages.Count()) shown.ui_SlotImages[slot]->sprite = partyMembers[slot]->Get<SpriteRenderer>()->sprite;
    if (slot < shown.ui_playerSlots.Count()) shown.ui_playerSlots[slot]->SetLocalScale(shown.scaleFixer * allCharacterStats[slot]->iconSize);
}

void PartyController::AssignTrueNames() {
    // The loop counts members, not records: while GenerateParty is still at work there are more
    // records than members.
    for (int i = 0; i < partyMembers.Count(); ++i) allCharacterStats[i]->displayName = Saved()._heroBase[i]->ShownName();
}

// ---- What they can do

static bool IsLocked(const EntityStats& stats, const SkillBase& skill) { return stats.lockedSkills && stats.lockedSkills.Contains(skill.skillName); }

// Who has played before knows more already.
void PartyController::TeachBeginnings(int slot) {
    EntityStats& stats = *allCharacterStats[slot];
    HeroBase& hero = *stats.heroBase;
    // An empty list means that the hero was never taught. All available skills are then added, and
    // the next line marks them as owned, except the locked ones.
    if (hero.mySkills.IsEmpty()) AddSkillsToHero(slot, Saved().availableSkills);
    for (const Ref<SkillBase>& skill : hero.mySkills) if (!IsLocked(stats, *skill)) skill->doIHaveThisSkill = true;

    // A missing list becomes an empty one. Only a list with something in it replaces the starting
    // abilities of the template.
    if (!hero.myRevisedStartingAbilities) hero.myRevisedStartingAbilities = newList;
    if (!hero.myRevisedStartingAbilities.IsEmpty()) stats.myStartingAbilities = hero.myRevisedStartingAbilities;
    if (hero.myAbilities.IsEmpty() && stats.myStartingAbilities) AddAbilitiesToHero(slot, stats.myStartingAbilities);
    if (hero.mySpells.IsEmpty() && stats.myStartingSpells) AddSpellsToHero(slot, stats.myStartingSpells, true);
    // Here the record takes over the member's list, the other way round from BeginLists. There is
    // no test for an empty list as above, since AddTraitsToHero leaves out what is already there.
    hero.myTraits = stats.skillsHolder->myTraits;
    AddTraitsToHero(slot, stats.myStartingTraits);
}

// "Fireball/3": the name, and a level if there is one.
struct NamedLevel {
    std::string name;
    std::optional<int> level;
    explicit NamedLevel(const std::string& text) {
        const std::vector<std::string_view> parts = Parts(text);
        name = parts[0];
        // Without a second part, level stays unset, and Learn then keeps the level that the
        // catalogue gives.
        if (parts.size() > 1) level = ReadWhole(parts[1]);
    }
};

template <class T> static Ref<T> Learn(const List<Ref<T>>& known, const Ref<T>& taught, std::optional<int> level = {}) {
    // The catalogue's entry stays as it is; level and ownership change in the copy alone.
    const Ref<T> own = DeepCopy(taught);
    own->doIHaveThisSkill = true;
    if (level) own->skill_Lvl = float(*level);
    known.Add(own);
    return own;
}

void PartyController::AddSkillsToHero(int slot, const List<std::string>& names) {
    const EntityStats& stats = *allCharacterStats[slot];
    for (const std::string& name : names) {
        // Each name has to be in the catalogue, because the index found is used directly.
        // AddSpellsToHero, by contrast, skips names that it can't find.
        const Ref<SkillBase> skill = Learn(stats.skillsHolder->mySkills, Catalogue().mySkills[Parser::GetSkillNum(Catalogue().mySkills, name)]);
        if (stats.isAnimal && skill->usableOnlyByHumanoids) skill->skill_Lvl = 0;
        // Learn has just marked the skill as owned, so the lock must take that back afterwards.
        if (IsLocked(stats, *skill)) skill->doIHaveThisSkill = false;
    }
}

void PartyController::AddAbilitiesToHero(int slot, const List<std::string>& names) {
    for (const std::string& text : names) {
        const NamedLevel wanted(text);
        Learn(allCharacterStats[slot]->skillsHolder->myAbilities, Catalogue().myAbilities[Parser::GetAbilityNum(Catalogue().myAbilities, wanted.name)], wanted.level);
    }
}

bool PartyController::AddSpellsToHero(int slot, const List<std::string>& names, bool fullKnowledge) {
    const List<Ref<SpellBase>>& known = allCharacterStats[slot]->skillsHolder->mySpells;
    const int before = known.Count();
    for (const std::string& text : names) {
        const NamedLevel wanted(text);
        const Ref<SpellBase> taught = Parser::GetSpellBase(Catalogue().mySpells, wanted.name);
        // A spell that the hero knows already is passed over, so it keeps its level and progress
        // even if the text names another level.
        if (!taught || Parser::FindSpell(known, wanted.name)) continue;
        const Ref<SpellBase> spell = Learn(known, taught, wanted.level);
        // Without full knowledge the spell is in the list, but its isLearned and percentLearned
        // stay as copied.
        if (!fullKnowledge) continue;
        spell->isLearned = true;
        spell->percentLearned = 1;
    }
    // With 5 spells known and two names given, one of them known already, the count goes to 6 and
    // the answer is true.
    return known.Count() > before;
}

void PartyController::AddTraitsToHero(int slot, const List<std::string>& names) {
    EntityStats& stats = *allCharacterStats[slot];
    const List<Ref<TraitBase>>& traits = stats.skillsHolder->myTraits;
    // Traits are added as the catalogue returns them, without the deep copy that skills and spells
    // get. A change to one could therefore show elsewhere.
    for (const std::string& name : names)
        if (const Ref<TraitBase> trait = Parser::GetTraitBase(Catalogue().myTraits, name); trait && !Parser::FindTrait(traits, trait->actualName)) traits.Add(trait);
    stats.AssignTraits();
}

void PartyController::AddStartingSkills(const std::string& heroName) {
    const int slot = Parser::GetHeroIndex(heroName);
    if (slot < 0) return;
    const EntityStats& stats = *allCharacterStats[slot];
    const List<Ref<SkillBase>>& skills = stats.skillsHolder->mySkills;
    // Values belong to skills by position, so the order of the hero's skills must match that of
    // the starting values. The shorter list ends the loop.
    for (int i = 0; i < skills.Count() && i < stats.myStartingSkillValues.Count(); ++i) {
        SkillBase& skill = *skills[i];
        // The number is what follows the last underscore; text that is no number counts as 0.
        // Progress is added to, so a second call would count the same values again.
        skill.skill_Progress += float(ReadWhole(Parts(stats.myStartingSkillValues[i], '_').back()).value_or(0));
        // Progress 16 has the root 4, half of it is 2, and the level becomes 3; an animal gets 2
        // for a skill of humanoids. Progress 4, 16 and 36 each bring one level more.
        skill.skill_Lvl = (stats.isAnimal && skill.usableOnlyByHumanoids ? 0.f : 1.f) + Down(std::sqrt(skill.skill_Progress) * 0.5f);
    }
}

// ---- What they wear

static void Refresh(ItemBase& item, const ItemBase& present) {
    // The saved item takes these values from the item made just now; whatever is not listed keeps
    // its saved value.
    item.strReq = present.strReq;
    item.strReqTwoHanded = present.strReqTwoHanded;
    item.criticalChance = present.criticalChance;
    item.criticalMultiplier = present.criticalMultiplier;
    item.unique = present.unique;
    item.specialInfo = present.specialInfo;
    item.armorRating = present.armorRating;
    item.minRange = present.minRange;
    item.maxRange = present.maxRange;
    item.useSTR = present.useSTR;
    item.setName = present.setName;
    item.consumeStack = present.consumeStack;
    item.consumable = present.consumable;
    item.imageScale = present.imageScale;
}

// In earlier versions an orb took the place of a shield.
static void MoveOrb(const List<Ref<ItemBase>>& worn) {
    using Place = EntityStats::Place;
    // The list is changed before any item is made, so that the objects come out in the new order.
    // If the trinket's place is taken, the orb stays at the shield's index.
    if (worn.Count() < Place::count || worn[Place::Shield]->m_ItemType != ItemBase::ItemType::Orb) return;
    worn[Place::Shield]->m_BodyPlacement = ItemBase::BodyPlacement::Trinket;
    if (Things::IsBlank(*worn[Place::Trinket])) std::swap(worn[Place::Shield], worn[Place::Trinket]);
}

void PartyController::GeneratePlayerItems(Handle<Object> hero, int slot) {
    currentCharacter = hero;
    itemVarInterator = 0;
    EntityStats& stats = *allCharacterStats[slot];
    const List<Ref<ItemBase>>& worn = Saved()._heroBase[slot]->myStandardItems;
    MoveOrb(worn);
    for (const Ref<ItemBase>& item : worn) {
        itemVar = GenerateItem(item->prefabName, "Items/" + NameOf(item->m_ItemType));
        itemVar->SetParent(stats.equipmentHolder);
        ++itemVarInterator;
        // A blank item still fills its place under the holder, but has nothing to refresh.
        if (Things::IsBlank(itemVar)) continue;
        ItemHolder& holder = *itemVar->Get<ItemHolder>();
        // This must come before the next line, which replaces the holder's fresh values by the
        // saved item.
        Refresh(*item, *holder.itemBase);
        holder.itemBase = item;
        GF::CheckForPictures(itemVar, *item);
    }
    while (stats.equipmentHolder->ChildCount() < EntityStats::Place::count) GenerateItem("blank_item", "Items/Blank")->SetParent(stats.equipmentHolder);
    // By now the holder has at least one child for each place, as blank items fill up the rest.
    AssignWearableItems(stats);
}

void PartyController::MakeSpellsAvailable(Handle<Object> hero) {
    const Handle<Object> book = hero->Get<EntityStats>()->_ItemSpellBook;
    // Spells from the book are only made available, not learned: the last argument leaves
    // isLearned alone.
    if (book && !Things::IsBlank(book)) AddSpellsToHero(partyMembers.IndexOf(hero), book->Get<ItemHolder>()->itemBase->attributeList, false);
}

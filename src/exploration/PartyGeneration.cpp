#include "exploration/PartyGeneration.h"
#include "combat/CombatController.h"
#include "core/Parts.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/NotBuilt.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemPictures.h"
#include "rules/Leveler.h"
#include "ui/UIController.h"
#include "world/EntityController.h"

DESCRIBE(PartyGeneration, GenerateParty, AssignTrueNames, AddAllHeroesToDatabase, ApplyInputName);

// ---- Members

void PartyGeneration::GenerateParty() {
    for (const Handle<Object>& member : partyMembers) if (member) member->DestroyNow();
    for (const Handle<Object>& child : Tracker::ST->partyManager->Children()) child->DestroyNow();
    partyMembers.Clear();
    inventoryItems.Clear();
    inventoryItemsSB.Clear();
    Leveler& leveler = *Tracker::ST->leveler;
    for (const Ref<HeroBase>& hero : Tracker::ST->database->_heroBase) {
        const Handle<EntityStats> stats = GeneratePlayer(hero);
        const List<Ref<SkillBase>>& skills = stats->skillsHolder->mySkills;
        for (int i = 0; i < skills.Count(); ++i) {
            leveler.SetSkillLvl(stats, stats->object, *skills[i]);
            leveler.UpdatePartySkills(stats, *skills[i], i);
        }
        Tracker::ST->uiController->ResolveMissingOrExtra(stats);
    }
    PartyController& party = static_cast<PartyController&>(*this);
    AssignTrueNames();
    party.AssessMaxDrainStats();
    GenerateSharedItems();
    party.SetVisibleCharButtons();
}

// A hero who has played before has its lists already; a new one starts with what its template says.
static void GiveStartingAbilities(PartyGeneration& party, int slot, EntityStats& stats) {
    HeroBase& hero = *stats.heroBase;
    SkillsHolder& holder = *stats.skillsHolder;
    if (hero.mySkills.IsEmpty()) party.AddSkillsToHero(slot, Tracker::ST->database->availableSkills);
    for (const Ref<SkillBase>& skill : hero.mySkills) if (!stats.lockedSkills || !stats.lockedSkills.Contains(skill->skillName)) skill->doIHaveThisSkill = true;
    if (!hero.myRevisedStartingAbilities) hero.myRevisedStartingAbilities = newList;
    if (!hero.myRevisedStartingAbilities.IsEmpty()) stats.myStartingAbilities = stats.myRevisedStartingAbilities = hero.myRevisedStartingAbilities;
    if (hero.myAbilities.IsEmpty() && stats.myStartingAbilities) party.AddAbilitiesToHero(slot, stats.myStartingAbilities);
    if (hero.mySpells.IsEmpty() && stats.myStartingSpells && !stats.myStartingSpells.IsEmpty()) party.AddSpellsToHero(slot, stats.myStartingSpells, true);
    hero.myTraits = holder.myTraits;
    party.AddTraitsToHero(slot, stats.myStartingTraits);
}

Handle<EntityStats> PartyGeneration::GeneratePlayer(const Ref<HeroBase>& hero) {
    UIController& shown = *Tracker::ST->uiController;
    const Handle<Object> member = Content::Template("Prefabs/Characters/" + hero->originalName)->Copy(Vec3(), object);
    member->name = hero->originalName;
    partyMembers.Add(member);
    const int slot = partyMembers.Count() - 1;
    const Handle<EntityStats> stats = member->Get<EntityStats>();
    characterStats = stats;
    stats->heroBase = hero;
    stats->partyIndex = slot;
    SkillsHolder& holder = *stats->skillsHolder;
    if (hero->maxHP != 0) Tracker::ST->database->CopyHeroValues(*hero, *stats);
    holder.mySkills = hero->mySkills;               // the same lists: what the hero learns is in its record
    holder.myAbilities = hero->myAbilities;
    holder.mySpells = hero->mySpells;
    if (!hero->myTraits.IsEmpty()) holder.myTraits = hero->myTraits;

    if (slot < shown.ui_SlotImages.Count()) shown.ui_SlotImages[slot]->sprite = member->Get<SpriteRenderer>()->sprite;
    if (slot < shown.ui_playerSlots.Count()) shown.ui_playerSlots[slot]->SetLocalScale(shown.scaleFixer * stats->iconSize);
    member->SetActive(false);
    const Handle<EntityController> behaviour = member->Get<EntityController>();
    allCharacterStats.Add(stats);
    allCharacterControllers.Add(behaviour);
    allCharacterCC.Add(member->Get<CombatController>());

    GiveStartingAbilities(*this, slot, *stats);
    GeneratePlayerItems(member, slot);
    MakeSpellsAvailable(member);
    AssignTrueNames();
    static_cast<PartyController&>(*this).AssessMaxDrainStats();
    stats->CalculateEquipmentBonuses();
    Tracker::ST->gameVariables->PlaceCharacterInFormation(*behaviour);
    return stats;
}

void PartyGeneration::AssignTrueNames() {
    const List<Ref<HeroBase>>& heroes = Tracker::ST->database->_heroBase;
    for (int i = 0; i < allCharacterStats.Count() && i < heroes.Count(); ++i) allCharacterStats[i]->displayName = heroes[i]->renamedName;
}

// ---- What they can do

static const SkillsHolder& Catalogue() { return *Tracker::ST->database->defaultSkillsHolder; }

// "Fireball/3": the name, and a level if there is one.
struct NamedLevel {
    std::string name;
    std::optional<int> level;
    explicit NamedLevel(const std::string& text) {
        const std::vector<std::string_view> parts = Parts(text);
        name = parts[0];
        if (parts.size() > 1) level = ReadWhole(parts[1]);
    }
};

void PartyGeneration::AddSkillsToHero(int slot, const List<std::string>& names) {
    const EntityStats& stats = *allCharacterStats[slot];
    for (const std::string& name : names) {
        const Ref<SkillBase> skill = DeepCopy(Catalogue().mySkills[Parser::GetSkillNum(Catalogue().mySkills, name)]);
        skill->doIHaveThisSkill = !stats.lockedSkills || !stats.lockedSkills.Contains(skill->skillName);
        if (stats.isAnimal && skill->usableOnlyByHumanoids) skill->skill_Lvl = 0;
        stats.skillsHolder->mySkills.Add(skill);
    }
}

void PartyGeneration::AddAbilitiesToHero(int slot, const List<std::string>& names) {
    for (const std::string& text : names) {
        const NamedLevel wanted(text);
        const Ref<AbilityBase> ability = DeepCopy(Catalogue().myAbilities[Parser::GetAbilityNum(Catalogue().myAbilities, wanted.name)]);
        ability->doIHaveThisSkill = true;
        if (wanted.level) ability->skill_Lvl = float(*wanted.level);
        allCharacterStats[slot]->skillsHolder->myAbilities.Add(ability);
    }
}

bool PartyGeneration::AddSpellsToHero(int slot, const List<std::string>& names, bool fullKnowledge) {
    const List<Ref<SpellBase>>& known = allCharacterStats[slot]->skillsHolder->mySpells;
    bool isAdded = false;
    for (const std::string& text : names) {
        const NamedLevel wanted(text);
        const int place = Parser::GetSpellNum(Catalogue().mySpells, wanted.name);
        if (place < 0 || Parser::FindSpell(known, wanted.name)) continue;
        const Ref<SpellBase> spell = DeepCopy(Catalogue().mySpells[place]);
        spell->doIHaveThisSkill = true;
        if (fullKnowledge) {
            spell->isLearned = true;
            spell->percentLearned = 1;
        }
        if (wanted.level) spell->skill_Lvl = float(*wanted.level);
        known.Add(spell);
        isAdded = true;
    }
    return isAdded;
}

void PartyGeneration::AddTraitsToHero(int slot, const List<std::string>& names) {
    EntityStats& stats = *allCharacterStats[slot];
    const List<Ref<TraitBase>>& traits = stats.skillsHolder->myTraits;
    for (const std::string& name : names)
        if (const Ref<TraitBase> trait = Parser::GetTraitBase(Catalogue().myTraits, name); trait && !Parser::FindTrait(traits, trait->actualName)) traits.Add(trait);
    stats.AssignTraits();
}

void PartyGeneration::AddStartingSkills(const std::string& heroName) {
    const int slot = Parser::GetHeroIndex(heroName);
    if (slot < 0) return;
    const EntityStats& stats = *allCharacterStats[slot];
    const List<Ref<SkillBase>>& skills = stats.skillsHolder->mySkills;
    for (int i = 0; i < skills.Count() && i < stats.myStartingSkillValues.Count(); ++i) {
        SkillBase& skill = *skills[i];
        skill.skill_Progress += float(ReadWhole(Parts(stats.myStartingSkillValues[i], '_').back()).value_or(0));
        const float base = stats.isAnimal && skill.usableOnlyByHumanoids ? 0 : 1;
        skill.skill_Lvl = base + Down(std::sqrt(skill.skill_Progress) * 0.5f);
    }
}

// ---- What they wear

static void RefreshWorn(ItemBase& item, const ItemBase& present) {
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

void PartyGeneration::GeneratePlayerItems(Handle<Object> hero, int slot) {
    currentCharacter = hero;
    itemVarInterator = 0;
    EntityStats& stats = *allCharacterStats[slot];
    for (const Ref<ItemBase>& item : stats.heroBase->myStandardItems) {
        itemVar = GenerateItem(item->prefabName, "Items/" + NameOf(item->m_ItemType));
        itemVar->SetParent(stats.equipmentHolder);
        if (itemVar->name != "blank_item") {
            ItemHolder& holder = *itemVar->Get<ItemHolder>();
            RefreshWorn(*item, *holder.itemBase);
            holder.itemBase = item;
        }
        GF::CheckForPictures(itemVar, *item);
        ++itemVarInterator;
    }
    while (stats.equipmentHolder->ChildCount() < 12) GenerateItem("blank_item", "Items/Blank")->SetParent(stats.equipmentHolder);
    AssignWearableItems(stats);
    RegenerateEquipSetup(stats);
}

void PartyGeneration::MakeSpellsAvailable(Handle<Object> hero) {
    const EntityStats& stats = *hero->Get<EntityStats>();
    if (!stats._ItemSpellBook || stats._ItemSpellBook->name == "blank_item") return;
    AddSpellsToHero(partyMembers.IndexOf(hero), stats._ItemSpellBook->Get<ItemHolder>()->itemBase->attributeList, false);
}

// ---- Everybody else with a name

// "Weapon/dagger_1-1/Iron/Carried/3": folder, template, material or "Default", "Standard" to be worn or "Carried", and a count.
static Ref<ItemBase> InitialItem(const std::vector<std::string_view>& parts) {
    const Handle<Object> origin = parts.size() < 4 ? Handle<Object>() : Content::Template("Prefabs/Items/" + std::string(parts[0]) + "/" + std::string(parts[1]));
    if (!origin) { Log::Warning("There is no item \"", parts.size() < 2 ? parts[0] : parts[1], "\" to begin with."); return nullptr; }
    const Ref<ItemBase> item = DeepCopy(origin->Get<ItemHolder>()->itemBase);        // templates stay as they were made
    item->prefabName = parts[1];
    if (parts[2] != "Default") item->SetMaterialType(parts[2]);
    if (parts.size() > 4) item->numberInStack = ReadWhole(parts[4]).value_or(item->numberInStack);
    return item;
}

void PartyGeneration::AddHeroToDatabase(Object& characterToAdd) {
    List<Ref<HeroBase>>& everybody = Tracker::ST->database->_heroBaseCollection;
    EntityStats& stats = *characterToAdd.Get<EntityStats>();
    if (const Ref<HeroBase> known = Parser::GetHeroBase(everybody, characterToAdd.name)) {
        stats.heroBase = known;
        CheckForNewItems(stats);
        return;
    }
    const Ref<HeroBase> hero = New<HeroBase>();
    everybody.Add(hero);
    stats.heroBase = hero;
    hero->originalName = hero->renamedName = characterToAdd.name;
    hero->LVL = int(stats.LVL);
    hero->STR = int(stats.STR);
    hero->AGI = int(stats.AGI);
    hero->SPI = int(stats.SPI);
    hero->MND = int(stats.MND);
    hero->RES = int(stats.RES);
    hero->SPD = int(stats.SPD);
    hero->iconSize = float(int(stats.iconSize));
    SetInitialHealthAndMana(stats);
    if (stats.entityController) hero->unmetKeywords = stats.entityController->unmetKeywords;
    if (stats.initialItems)
        for (const std::string& text : stats.initialItems) {
            const std::vector<std::string_view> parts = Parts(text);
            const Ref<ItemBase> item = InitialItem(parts);
            if (!item) continue;
            (parts[3] == "Standard" ? hero->myStandardItems : hero->myCarriedItems).Add(item);
            hero->itemsMadeSoFar.Add(std::string(parts[1]));
        }
    if (hero->renamedName.find("-1") != std::string::npos) hero->renamedName = stats.displayName;
}

void PartyGeneration::CheckForNewItems(EntityStats& stats) {
    if (!stats.initialItems) return;
    for (const std::string& text : stats.initialItems) {
        const std::vector<std::string_view> parts = Parts(text);
        if (parts.size() > 1 && stats.heroBase->itemsMadeSoFar.Contains(std::string(parts[1]))) continue;
        if (const Ref<ItemBase> item = InitialItem(parts)) stats.heroBase->myCarriedItems.Add(item);
    }
}

void PartyGeneration::SetInitialHealthAndMana(EntityStats& stats) {
    stats.Created();
    stats.maxHP = stats.hitPoints = Clamp(stats.hitPointLeveler, 5.f, 9999.f);
    stats.maxMP = stats.manaPoints = Clamp(stats.magicPointLeveler, 5.f, 9999.f);
}

void PartyGeneration::AddAllHeroesToDatabase() {
    Database& saved = *Tracker::ST->database;
    if (!saved._heroBaseCollection) saved._heroBaseCollection = newList;
    for (const Handle<Object>& hero : partyCollection) if (!Parser::IsHeroInParty(saved._heroBaseCollection, hero->name)) AddHeroToDatabase(*hero);
}

void PartyGeneration::GenerateTownsfolkItems(EntityStats& stats, const List<Ref<ItemBase>>& items) {
    for (const Ref<ItemBase>& item : items) {
        if (const Handle<Object> origin = Content::Template("Prefabs/Items/" + NameOf(item->m_ItemType) + "/" + item->prefabName)) {
            const Handle<Object> thing = origin->Copy(Vec3(), stats.myCarriedHolder);
            thing->name = item->prefabName;
            thing->Get<ItemHolder>()->itemBase = item;
            thing->SetActive(false);
        }
        const List<std::string>& made = stats.heroBase->itemsMadeSoFar;
        if (!made.Contains(item->prefabName)) made.Add(item->prefabName);
    }
}

// ---- Names. The dialog for them belongs to the conversations.

void PartyGeneration::SetHeroName(int) { notBuilt("InputController::OpenInput"); }
void PartyGeneration::SetGlobalHeroName(const std::string&) { notBuilt("InputController::SpecialRenameInput"); }
void PartyGeneration::ApplyInputName() { notBuilt("PartyController::ApplyInputName"); }

#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/TraitFamily.h"
#include "core/GFText.h"
#include "core/SpellBase.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "rules/ItemBase.h"

// Traits that change the blow or spell being resolved, by Amount(). An attempt is resolved in this order, which tells when each must run:
//
//     preAttack       of the attacker: what belongs to its action is taken over after it
//     preDamageCalc   of the attacker: what it adds to this blow
//     preDefense      of a monster that is struck: how it dodges
//     preDamage       of whoever is struck: what gets through its hide
//     postDamage      of whoever is struck: what its armour takes off, as all kinds of damage are known now
class TraitBlows : public TraitFamily {
    DESCRIBED(TraitBlows, TraitFamily)

    // ---- It strikes: more damage
    void EnhanceSpellType();                                                                // "Destruction"
    void AssessMagicType();                                                                 // its skill in destruction or protection counts once more
    void EnhanceWeapon() { AddDamage(!Hits().currentSpell && Wields(Word())); }             // "Sword", "HandToHand"
    void PotencyVsAttribute() { AddDamage(IsOf(*Hits().defenderController, Word())); }      // "Undead", "Fire"
    void BonusForWeaponMaterial() { AddDamage(!Hits().notUsingWeapon && OwnMaterial() == Word()); }     // "Silver"

    // ---- It strikes: a factor for its whole action
    void DamageToSummons() { if (Hits().defenderController->summoned) Abilities().multDamageMod += Amount(); }
    void DamageFromAdjacency();                                                             // for each "Hero" or "Enemy" beside it
    void AdjacentToVermin();                                                                // for each vermin beside it
    void IncreasedChanceToBackstab() { Abilities().backstabMod += Trait().traitValue; }

    // ---- It strikes in the light of a lamp, no farther away than Amount()
    void BlindedByLight() { for (int i = LampsNear(); i > 0; --i) Hits().dynamicToHitMod *= Amount() * 0.15f; }

    // ---- It is struck
    void TileReaction() { if (StandsOn(Word())) Hits().dynamicDodgeMod = Amount(); }        // "water"
    void IncreasedSurfaceDodge() { TileReaction(); }
    void VulnerableToFlanking() { if (Fighter().isFlanked) Hits().multDamageMod *= Amount(); }
    void VulnerableInLight() { Hits().multDamageMod += float(LampsNear()) * GF::FixParse(ThirdWord()); }
    void VulnerableToWeaponMaterial();
    void ResistWeaponMaterial();
    void IgnoresArmor() { Hits().damageReduction = Clamp(Hits().damageReduction - Amount(), 0.f, 9999.f); }     // its own
    void TestReflex();                                                                      // dodges spells, if it is quicker
    void DamageTypeTaken();                                                                 // "fire" sets off the second word

private:
    bool NeedsBattle() const override { return true; }
    void AddDamage(bool fits) const { if (fits) Hits().addDamageMod += Amount(); }
    bool Wields(const std::string& kind) const;
    static bool IsOf(const CombatController& fighter, const std::string& kind);
    std::string OwnMaterial() const;
    std::string Material(bool bowsAreIron) const;
    void AddForEach(const List<Handle<Object>>& side, bool verminOnly) const;
    int LampsNear() const;
};
DESCRIBE(TraitBlows, EnhanceSpellType, AssessMagicType, TestReflex, EnhanceWeapon, PotencyVsAttribute, BonusForWeaponMaterial, DamageToSummons, DamageFromAdjacency,
         AdjacentToVermin, IncreasedChanceToBackstab, BlindedByLight, TileReaction, IncreasedSurfaceDodge, VulnerableToFlanking,
         VulnerableInLight, VulnerableToWeaponMaterial, ResistWeaponMaterial, IgnoresArmor, DamageTypeTaken);

void TraitBlows::EnhanceSpellType() {
    const Ref<SpellBase> spell = Hits().currentSpell;
    AddDamage(spell && NameOf(spell->m_MagicType) == Word());
}

void TraitBlows::AssessMagicType() {
    const std::string school = Hits().currentSpell ? NameOf(Hits().currentSpell->m_MagicType) : "";
    if (school == "Destruction" || school == "Protection") Hits().addDamageMod += HalfEven(GetNumber(Stats(), "mod" + school + "Magic").value_or(0));
}

void TraitBlows::TestReflex() {
    const Ref<SpellBase> spell = Hits().currentSpell;
    if (!spell) return;
    const float level = spell->CountingLevel();
    const float attempt = HalfEven(Random::Real(0, 20 + HalfEven(level * Hits().attackerEntityStats->totalSPI / 10))), reflex = HalfEven(Random::Real(0, 20 + Stats().reflex * Amount()));
    Log::Line("Spell Attempt: ", attempt, "     Reflex Attempt: ", reflex);
    if (reflex >= attempt) Hits().damageDealt = 0;
}

// ---- Weapons

// Teeth and claws count as hands.
bool TraitBlows::Wields(const std::string& kind) const {
    const Ref<ItemBase> weapon = Hits().attackerController->weaponIB;
    if (!weapon) return false;
    using Type = ItemBase::WeaponType;
    const Type type = weapon->m_WeaponType == Type::Teeth || weapon->m_WeaponType == Type::Claws ? Type::HandToHand : weapon->m_WeaponType;
    return NameOf(weapon->m_WeaponClass) == kind || NameOf(type) == kind;
}

// It is the arrow that hits.
static Ref<ItemBase> ArrowOf(const EntityStats& archer) {
    const List<Ref<ItemBase>>& worn = archer.myWornEquipmentIB;
    const Ref<ItemBase> arrow = worn.Count() > EntityStats::Place::Shield ? worn[EntityStats::Place::Shield] : nullptr;
    return arrow && arrow->m_ItemType == ItemBase::ItemType::Arrow ? arrow : nullptr;
}

static std::string MaterialOf(const Ref<ItemBase>& weapon, const EntityStats& bearer) {
    if (const Ref<ItemBase> arrow = ArrowOf(bearer)) return NameOf(arrow->m_MaterialType);
    return weapon ? NameOf(weapon->m_MaterialType) : "";
}

std::string TraitBlows::OwnMaterial() const { return MaterialOf(Fighter().weaponIB, Stats()); }

// Wooden bows shoot iron heads, unless better arrows are worn.
std::string TraitBlows::Material(bool bowsAreIron) const {
    const Ref<ItemBase> weapon = Hits().attackerWeaponIB;
    const std::string material = MaterialOf(weapon, *Hits().attackerEntityStats);
    const bool isBow = weapon && weapon->m_WeaponClass == ItemBase::WeaponClass::Bow && !ArrowOf(*Hits().attackerEntityStats);
    return bowsAreIron && isBow && material == "Wood" ? "Iron" : material;
}

void TraitBlows::ResistWeaponMaterial() {
    if (Hits().notUsingWeapon || Material(false) != Word()) return;
    Hits().damageReduction += HalfEven(Hits().damageDealt * Amount());
}

void TraitBlows::VulnerableToWeaponMaterial() {
    if (Hits().notUsingWeapon || Material(true) != Word()) return;
    const float hide = Hits().defenderEntityStats->resistPhysicalDamage;
    Hits().materialResist = 100 + std::max(hide, 0.f);
}

// ---- Who is who, and where

bool TraitBlows::IsOf(const CombatController& fighter, const std::string& kind) {
    const FeatController& feats = *fighter.featController;
    return NameOf(feats.m_CreatureType) == kind || NameOf(feats.m_CreatureTypeSecondary) == kind || NameOf(feats.m_BodyType) == kind;
}

void TraitBlows::AddForEach(const List<Handle<Object>>& side, bool verminOnly) const {
    for (const Handle<Object>& one : side) {
        if (!one || !IsNeighbour(*one)) continue;
        if (!verminOnly || IsOf(*one->Get<CombatController>(), "Vermin")) Abilities().multDamageMod += Amount();
    }
}

void TraitBlows::DamageFromAdjacency() {
    if (Word() == "Hero") AddForEach(Battle().heroesList, false);
    if (Word() == "Enemy") AddForEach(Battle().enemiesList, false);
}

void TraitBlows::AdjacentToVermin() { AddForEach(Battle().enemiesList, true); }

int TraitBlows::LampsNear() const {
    int near = 0;
    for (const Handle<PointLight>& lamp : Battle().listOfLights) {
        if (!lamp || !lamp->IsActiveAndEnabled()) continue;
        near += Distance(Vec2(lamp->object.Position()), Vec2(object.Position())) <= Amount();
    }
    return near;
}

// ---- By the kind of damage

void TraitBlows::DamageTypeTaken() {
    if (GetNumber(Hits(), Word() + "Dmg").value_or(0) <= 0) return;
    if (!Perform(Feats(), SecondWord())) Log::Error("There is no trait operation \"", SecondWord(), "\" for ", Trait().actualName, ".");
}

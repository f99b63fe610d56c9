#include "abilities/StartEffect.h"
#include "combat/CombatController.h"
#include "combat/TraitFamily.h"
#include "core/ParserInventory.h"
#include "platform/NumberText.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include <cctype>

// Traits that give their bearer other numbers, by Amount(). The first word names the number, or a condition; then the second does.
class TraitChanges : public TraitFamily {
    DESCRIBED(TraitChanges, TraitFamily)

    // Always
    void TraitStatChange() { Keep(Trait().actualName, Word(), Amount()); }
    void ConditionalTraitStatChange() { TraitStatChange(); }        // the condition is its moment
    void TraitStatChangePercent();                                  // of its own value: "maxHP"
    void TwoTraitStatChange();                                      // the second word names another number, the third is its value
    void IncreaseMaxHP();                                           // by a part of its own life
    void RemoveEffect() { End(Word()); }                            // ends what has that title

    // As long as something holds
    void StatFromItem() { While(Wears(Word()), "StatFromItem" + Word(), SecondWord(), true); }          // "Sword", "Shield", "Iron"
    void DefenseFromItem() { While(Wears(Word()), "DefendseFromItem" + Word(), "modDefense", true); }
    void StatFromTile() { While(StandsOn(Word()), "StatFromTile" + Word(), SecondWord(), true); }       // "water"
    void LowHealthStatChange() { While(Stats().totalHitPoints <= Stats().totalMaxHP * 0.25f, "LowHealth" + Word(), "mod" + Word()); }
    void FullHealthStatChange() { While(Stats().totalHitPoints >= Stats().totalMaxHP, "FullHealth" + Word(), "mod" + Word()); }
    void FlankedStatChange() { While(Fighter().isFlanked, "FlankedChange" + Word(), "mod" + Word()); }

    // What a monster is made of. All of it is one effect.
    void VulnerableToSomething() { Make("VulnerableTo" + Word(), "modResist" + Word(), -Amount(), -Amount()); }
    void ResistSomething() { Make("Resist" + Word(), "modResist" + Word(), Amount(), Amount()); }
    void LevelToAttribute() { Make("LevelTo" + Word(), Word(), HalfEven(Amount() * Stats().LVL), Amount() * Stats().LVL); }

private:
    void While(bool holds, const std::string& title, const std::string& field, bool isPermanent = false) const;
    bool Wears(const std::string& kind) const { return Parser::FindItemAttributesForThisCharInv(Stats()).Contains(kind); }
    void Make(const std::string& title, const std::string& field, float shared, float alone) const;
};
DESCRIBE(TraitChanges, TraitStatChange, ConditionalTraitStatChange, TraitStatChangePercent, TwoTraitStatChange, IncreaseMaxHP,
         RemoveEffect, StatFromItem, DefenseFromItem, StatFromTile, LowHealthStatChange, FullHealthStatChange, FlankedStatChange,
         VulnerableToSomething, ResistSomething, LevelToAttribute);

void TraitChanges::TraitStatChangePercent() {
    std::string field = Word();
    const float change = HalfEven(Amount() / 100 * GetNumber(Stats(), field).value_or(0));
    if (!field.empty()) field[0] = char(std::toupper(field[0]));
    Keep(Trait().actualName, "mod" + field, change);
}

// A word in the place of a number stands for itself: "modMonsterType" takes one.
static void Write(StatChangeBase& numbers, const std::string& field, const std::string& value, float factor = 1) {
    if (const auto whole = ReadWhole(value)) SetNumber(numbers, field, factor * float(*whole));
    else if (std::string* text = FieldOf<std::string>(numbers, field)) *text = value;
}

void TraitChanges::TwoTraitStatChange() {
    StatChange& change = Change(Trait().actualName, Word(), Amount(), Amount());
    Write(*change.SB, SecondWord(), ThirdWord());
    Stats().CalculateEquipmentBonuses();
}

void TraitChanges::IncreaseMaxHP() {
    const bool usesFirst = Word().empty();                          // as its second operation it may have no values of its own
    const std::string word = usesFirst ? Trait().invokeString : Word();
    StatChange& change = Change("Mod" + word, "mod" + word, HalfEven(Stats().maxHP * (usesFirst ? Trait().traitValue : Amount())), 0);
    change.SB->clearAfterEachScene = Trait().clearEachScene;
}

void TraitChanges::While(bool holds, const std::string& title, const std::string& field, bool isPermanent) const {
    if (holds) Change(title, field, Amount(), Amount()).SB->permanent = isPermanent;
    else End(title);
}

// Heroes have an effect for each such trait.
void TraitChanges::Make(const std::string& title, const std::string& field, float shared, float alone) const {
    const Handle<StatChange> base = Feats().baseStatChange;
    if (base && !IsMember()) {
        SetNumber(*base->SB, field, shared);
        Stats().CalculateEquipmentBonuses();
        return;
    }
    StatChange& change = Change(title, field, shared, alone);
    Feats().baseStatChange = change;
}

// ---- In battles

// Traits that depend on who and what is near, and those that help others.
class TraitsOfCompany : public TraitFamily {
    DESCRIBED(TraitsOfCompany, TraitFamily)
    void HeroAdjacency();           // the more heroes stand beside it, the more; it never calms down again
    void GiveStatToAllies();        // the second word is the icon
    void StatFromFire();            // while it burns. The third word is the level, which decides how long it lasts, as in the next.
    void StatFromDamageType();      // struck last by the first word
    void IncreaseWeaponMinMax();    // of the natural weapon of whose turn it is

private:
    bool NeedsBattle() const override { return true; }
    StatChange& Boost(const std::string& title, const std::string& field) const;
};
DESCRIBE(TraitsOfCompany, HeroAdjacency, GiveStatToAllies, StatFromFire, StatFromDamageType, IncreaseWeaponMinMax);

void TraitsOfCompany::HeroAdjacency() {
    int heroes = 0;
    for (const Handle<Object>& hero : Battle().heroesList) heroes += hero && IsNeighbour(*hero);
    if (heroes < 1) return;
    StatChange& change = Change(Trait().actualName, Word(), Amount() * float(heroes), 0);
    change.clearAtEndOfCombat = true;
    if (SecondWord().empty()) return;
    Write(*change.SB, SecondWord(), ThirdWord(), Amount());
    Stats().CalculateEquipmentBonuses();
}

void TraitsOfCompany::GiveStatToAllies() {
    const Handle<Object> own = object;
    const List<Handle<Object>>& enemies = Battle().enemiesList;
    for (const Handle<Object>& other : (enemies.Contains(own) ? enemies : Battle().heroesList).Copy())
        if (other && other != own)
            Abilities().CalculateStatChanges(*other, {
                .level = int(Stats().LVL), .title = Trait().actualName, .icon = SecondWord(), .field = Word(), .amount = Amount(),
                .low = -99999, .high = 99999, .override = Amount(), .type = "UI_attribute_1-1", .endsWithBattle = false,
                .countsCastersTurns = true});
}

StatChange& TraitsOfCompany::Boost(const std::string& title, const std::string& field) const {
    return Abilities().CalculateStatChanges(object, {
        .level = ReadWhole(ThirdWord()).value_or(1), .title = title, .icon = "buff_null", .field = field, .amount = Amount(), .low = -99999,
        .high = 99999, .override = Amount(), .type = "UI_attribute_1-1", .countsCastersTurns = true});
}

void TraitsOfCompany::StatFromFire() {
    for (const Handle<StatChange>& change : Stats().statChange.Copy())
        if (change && change->SB->effectName == "on_fire_1-1") { Boost("StatFromFire" + Word(), "mod" + Word()); return; }
}

void TraitsOfCompany::StatFromDamageType() {
    const List<std::string>& struckBy = Fighter().lastDamageType;
    if (struckBy.IsEmpty() || struckBy.Last() != Word()) return;
    GF::OutlineEffect(Boost("StatFromDamageType" + Word(), "mod" + SecondWord()), Fighter(), {1, 1, 0, 1});
}

void TraitsOfCompany::IncreaseWeaponMinMax() {
    const CombatController& acting = *Battle().currentEntityController;
    if (!acting.myWeapon || !acting.weaponIB || acting.weaponIB->m_WeaponClass != ItemBase::WeaponClass::Natural) return;
    StatChangeBase& numbers = *Abilities().CalculateStatChanges(*acting.myWeapon, {
        .title = Word(), .icon = "buff_damage", .field = "nullNum", .amount = 1, .low = -100, .high = 100, .type = "buff_effect_1-1",
        .countsCastersTurns = true}).SB;
    numbers.statTimer = 1;
    numbers.itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    numbers.itemAttributeModifiers[0]->modMinDamage = numbers.itemAttributeModifiers[0]->modMaxDamage = Amount();
}

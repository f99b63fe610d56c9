/*
 * Makes a combatant a brute where that applies, and equips it with weapon, shield and armour.
 * Random weapons and armour begin as text: ChooseRandomItem picks an entry and GenerateStringItems
 * builds the object from it. CreateMyWeapon falls back on a natural weapon when there is no real
 * one, and both kinds pass through TakeWeapon, which fills weaponIB and weaponController for the
 * steps after it. The gear is then tied to its wearer, and its renderers are kept here for others
 * to use.
 */
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/ShieldController.h"
#include "combat/WeaponController.h"
#include "combat/WeaponShadow.h"
#include "core/GameVariables.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Material.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/FakeRimLighting.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/ItemHolder.h"
#include "rules/Things.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

static const std::string itemFolder = "Prefabs/Items/";

// ---- Brutes

// A brute grows in steps of a quarter. What makes it strong counts its steps, not its size.
void CombatController::DetermineBrute() {
    constexpr float stepsToDouble = 4;
    EntityStats& stats = *entityStats;
    const float preset = brute;
    // Reset first, so that one that cannot be a brute, or is not chosen, ends at 1 whatever was
    // preset.
    brute = 1;
    if (!stats.canBeBrute) return;
    int steps = 0;
    if (preset > 1) {
        brute = preset;
        // A preset size is turned back into steps: 1.5 gives 2.
        steps = int(HalfEven((preset - 1) * stepsToDouble));
    } else {
        // The upper bound is not included, as the index in ChooseRandomItem also needs, so the
        // chance is 1 in 15.
        const bool isOne = Random::Whole(0, 15) == 14;
        if (!SceneController::sceneController->inCombat || !isOne) return;
        // The 1 added keeps the largest size within reach. With a maxBruteSize of 0.5 the roll
        // gives 1 or 2 steps, and so a brute of 1.25 or 1.5.
        steps = Random::Whole(1, int(HalfEven(stepsToDouble * stats.maxBruteSize)) + 1);
        brute = 1 + float(steps) / stepsToDouble;
    }
    stats.STR += HalfEven((brute - 1) * stepsToDouble);
    // Life uses the size before rounding to steps: a preset of 1.3 at level 10 gives 12, though
    // STR rises by 1. The gain is at least hitPointBase and at most 9999, and is added to current
    // and maximum life alike.
    const float life = Clamp(HalfEven(stats.LVL * (brute - 1) * stepsToDouble), stats.hitPointBase, 9999.f);
    stats.hitPoints += life;
    stats.maxHP += life;
    // There are two tints, for one step and for two; bigger brutes keep their usual colours.
    if (steps == 1 || steps == 2) {
        const Vec3 tint = steps == 1 ? HSV : HSV2;
        Material& look = mySpriteRenderer->OwnMaterial();
        look.SetFloat(ParameterIds::bruteH, tint.x);
        look.SetFloat(ParameterIds::bruteS, tint.y);
        look.SetFloat(ParameterIds::bruteV, tint.z);
    }
    GrowStronger(steps);
    stats.resistKnockback = stats.isBig = bruteSet = true;
}

void CombatController::GrowStronger(int steps) {
    const Handle<SkillsHolder> known = entityStats->skillsHolder;
    if (!known || steps <= 0) return;
    for (const Ref<AbilityBase>& ability : known->myAbilities) ability->skill_Lvl += float(steps);
    for (const Ref<SpellBase>& spell : known->mySpells)
        for (int i = 0; i < steps; ++i) {
            // The cap rises only when the level stands exactly on it, which is why spells grow
            // step by step. With level 3, cap 4 and 2 steps, the first leads to level 4, the
            // second lifts both to 5.
            if (spell->skill_Lvl == float(spell->cappedLevel)) ++spell->cappedLevel;
            ++spell->skill_Lvl;
        }
}

// ---- Weapons

static bool IsThing(const Handle<Object>& thing) { return thing && !Things::IsBlank(thing); }
// The list itself may be null, which is tested before it is asked whether it is empty.
static bool HasSome(const List<std::string>& gear) { return gear && !gear.IsEmpty(); }

void CombatController::SetWeaponTypeNumber() {
    if (!weaponIB) return;
    // A one-handed weapon held in both hands is shown to the animator as two-handed; the weapon's
    // own type does not change.
    const bool inBothHands = weaponIB->m_WeaponType == ItemBase::WeaponType::OneHanded && weaponIB->usingTwoHanded;
    anim->SetInteger("WeaponTypeNumber", int(inBothHands ? ItemBase::WeaponType::TwoHanded : weaponIB->m_WeaponType));
}

void CombatController::CreateMyWeapon() {
    EntityStats& stats = *entityStats;
    // A random pick replaces the weapon set before. If it yields nothing, or a blank item, the
    // natural weapon is taken.
    if (HasSome(stats.weaponSelection)) stats._ItemWeapon = ChooseRandomItem(stats.weaponSelection);
    if (IsThing(stats._ItemWeapon)) TakeWeapon(*stats._ItemWeapon);
    else TakeNaturalWeapon();
    if (!weaponController) { Log::Warning(object.name, " has nothing to fight with: \"", stats._ItemWeapon ? stats._ItemWeapon->name : stats.naturalWeapon, "\"."); return; }
    WeaponController& held = *weaponController;
    SetWeaponTypeNumber();
    myWeaponSpriteRenderer = held.mySpriteRenderer;
    myWeaponShadowSpriteRenderer = held.myShadowSpriteRenderer;
    held.newMaskSprite = entityController->mySprites;
    myWeapon->SetParent(object, false);
    myWeapon->SetActive(true);
    if (held.iveBeenActivatedBefore) held.Start();
    if (held.TorchCheck()) combatCycler->torchIsBeingHeld = true;
    if (weaponIB->m_WeaponType == ItemBase::WeaponType::HandToHand) held.Hide();
    // Comes after TakeNaturalWeapon has entered its damage range, so the calculation finds those
    // numbers in place.
    held.CalculateWeaponDamage(*weaponIB);
    if (stats.myWeaponController) stats.myWeaponController->SetEnabled(true);
}

void CombatController::TakeWeapon(Object& weapon) {
    myWeapon = weapon;
    weaponHolder = weapon.Get<ItemHolder>();
    weaponIB = weaponHolder->itemBase;
    hasWeapon = true;
    weaponController = weapon.Get<WeaponController>();
    if (!weaponController) return;
    WeaponController& held = *weaponController;
    held.BelongTo(*this);
    if (held.extensionShadow) held.extensionShadow->entityController = entityController;
    myWeaponMaskRenderer = held.mySpriteMask;
    // Emptied first, so that a weapon without rim lighting does not keep the mask of the one
    // before it.
    myWeaponRimMaskRenderer = {};
    if (const Handle<FakeRimLighting> rim = held.weaponFakeRimLighting) {
        rim->userHandOffset = handOffset;
        myWeaponFakeLightingRenderer = rim->mySpriteRenderer;
        myWeaponRimMaskRenderer = rim->rimMaskRenderer;
    }
    // A Static one gets no stance here; InitiateStaticEntry sets its pose when it wakes.
    if (entityStats->m_EntryType != EntityStats::NaturalEntryType::Static) DetermineStance();
}

void CombatController::TakeNaturalWeapon() {
    // Emptied first, so that CreateMyWeapon notices when no template is found and does not go on
    // with an old controller.
    weaponController = {};
    EntityStats& stats = *entityStats;
    const Handle<Object> origin = Content::Template(itemFolder + "Weapon/" + stats.naturalWeapon);
    if (!origin) return;
    const Handle<Object> grown = origin->Copy(Vec3());
    grown->name = stats.naturalWeapon;
    WearAs(EntityStats::Place::Weapon, *grown);
    TakeWeapon(*grown);
    // Must follow TakeWeapon, which sets it to true: something grown does not count as a weapon
    // carried.
    hasWeapon = false;
    if (!weaponController) return;
    weaponController->minDamage = stats.minDamage;
    weaponController->maxDamage = stats.maxDamage;
    weaponController->weaponMaxRange = stats.naturalRange;
    // Those of stone strike with stone.
    if (const auto made = featController->m_BodyType; made != FeatController::BodyType::Basic) weaponIB->SetMaterialType(NameOf(made));
}

// ---- Shield and armour

void CombatController::GenerateMyShield() {
    // Stays empty when nothing is in the shield place, or when the thing there has no
    // ShieldController.
    shieldController = {};
    const Handle<Object> shield = entityStats->_ItemShield;
    const Handle<ShieldController> held = shield ? shield->Get<ShieldController>() : nullptr;
    if (!held) return;
    myShield = shield;
    shieldController = held;
    held->BelongTo(*this);
    held->newMaskSprite = entityController->mySprites;
    if (const Handle<FakeRimLighting> rim = held->shieldFakeRimLighting) {
        myShieldFakeLightingRenderer = rim->mySpriteRenderer;
        myShieldRimMaskRenderer = rim->rimMaskRenderer;
    }
    shield->SetParent(object, false);
    shield->SetPosition(object.Position());
    shield->SetActive(true);
    if (held->iveBeenActivatedBefore) held->Start();
}

void CombatController::WearAs(int place, Object& thing) {
    entityStats->Worn(place) = thing;
    // Both lists may be shorter than the place asks for, so each is checked by itself. They must
    // change together, since MakeRandomArmor finds free places by the records.
    if (place < entityStats->myWornEquipment.Count()) entityStats->myWornEquipment[place] = thing;
    if (place < entityStats->myWornEquipmentIB.Count()) entityStats->myWornEquipmentIB[place] = Things::RecordOf(thing);
}

static int PlaceOf(ItemBase::BodyPlacement part) {
    using Part = ItemBase::BodyPlacement;
    using Place = EntityStats::Place;
    static constexpr std::pair<Part, int> places[] = {
        {Part::Back, Place::Back}, {Part::Head, Place::Head}, {Part::Neck, Place::Neck}, {Part::Chest, Place::Chest}, {Part::Waist, Place::Waist},
        {Part::Hands, Place::Hands}, {Part::Finger, Place::Finger}, {Part::Feet, Place::Feet}, {Part::Trinket, Place::Trinket}};
    for (const auto& [wornOn, place] : places) if (wornOn == part) return place;
    // Also the answer for Any, which MakeRandomArmor handles by itself.
    return -1;
}

// What fits anywhere takes the first free place, but no hand.
void CombatController::MakeRandomArmor() {
    myArmor = ChooseRandomItem(entityStats->armorSelection);
    if (!myArmor) return;
    // Armour with a place of its own goes there even if something is already worn.
    if (const int own = PlaceOf(Things::RecordOf(myArmor)->m_BodyPlacement); own >= 0) return WearAs(own, *myArmor);
    if (Things::RecordOf(myArmor)->m_BodyPlacement != ItemBase::BodyPlacement::Any) return;
    const List<Ref<ItemBase>>& worn = entityStats->myWornEquipmentIB;
    for (int place = 0; place < worn.Count(); ++place) {
        const bool isHand = place == EntityStats::Place::Weapon || place == EntityStats::Place::Shield;
        // Free means no record, or the record of a blank item. If no place is free, the armour
        // stays in myArmor but is not worn.
        if (!isHand && (!worn[place] || worn[place]->prefabName == "blank_item")) return WearAs(place, *myArmor);
    }
}

// ---- Gear by its text

Handle<Object> CombatController::ChooseRandomItem(List<std::string> itemSelection) {
    if (!HasSome(itemSelection)) return {};
    const Handle<Object> item = GenerateStringItems(itemSelection[Random::Whole(0, itemSelection.Count())]);
    if (!item) return {};
    item->SetParent(entityStats->equipmentHolder);
    // Named after its record, whatever name the text or the copy gave it.
    item->name = Things::RecordOf(item)->prefabName;
    return item;
}

Handle<Object> CombatController::GenerateStringItems(const std::string& itemToMake) {
    const auto parts = Parts(itemToMake);
    // A part that is missing reads as empty, so short texts need no special case.
    const auto part = [&](std::size_t i) { return i < parts.size() ? std::string(parts[i]) : std::string(); };
    Handle<Object> thing;
    // For "Random" the first and fourth parts are read as numbers, 0 if they are none. If nothing
    // comes of it, the template path below is tried.
    if (part(1) == "Random") thing = GF::GenerateItem(ReadWhole(part(3)).value_or(0), ReadWhole(part(0)).value_or(0), part(5), newList, false);
    if (!thing) {
        // With parts Weapon, Sword and Iron, the template is Prefabs/Items/Weapon/Sword, and Iron
        // becomes its material further down.
        const Handle<Object> origin = Content::Template(itemFolder + part(0) + "/" + part(1));
        if (!origin) return {};
        thing = origin->Copy(object.Position());
        thing->SetActive(false);
        thing->name = part(1);
    }
    thing->SetParent(object);
    const Ref<ItemBase> item = Things::RecordOf(thing);
    // To reach the later parts without changing the material, the third must say "Default".
    if (parts.size() > 2 && parts[2] != "Default") {
        item->generateFromScratch = false;
        item->SetMaterialType(parts[2]);
    }
    if (part(4) == "*") {
        item->generateFromScratch = false;
        item->forcedEnchant = true;
        GF::FindEnchantedAttributeModifier(*item)->ApplyBonuses(*item, Variables().itemAttributes, SceneController::sceneController->sceneLevel);
    }
    // Comes last, so that the value takes in the material and the enchantment.
    item->CalculateValue();
    return thing;
}

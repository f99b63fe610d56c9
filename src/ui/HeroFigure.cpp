/*
 * Draws what the hero on show wears into the slots of the figure, and brings the hero's state into
 * line with it on the way. PopulatePersonalInventory leads: it settles whose things they are,
 * links weapon and shield to the fighter, lends spells, has the worn things counted, and only then
 * draws. The helpers all read the hero from the shared UI state, so they depend on characterStats
 * having been set first.
 */
#include "ui/Bag.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/ShieldController.h"
#include "combat/WeaponController.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/Sprite.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/Leveler.h"
#include "rules/Things.h"
#include "ui/HeroGrowth.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// The things worn, on the figure of the hero on show.

using Place = EntityStats::Place;
using Type = ItemBase::ItemType;
using Hands = ItemBase::WeaponType;
using namespace Things;

static constexpr Color white{1, 1, 1, 1}, red{1, 0, 0, 1}, ghost{1, 0.47058824f, 0.47058824f, 0.6f};

void Bag::PopulatePersonalInventory() {
    UIState& shown = Shown();
    if (shown.sceneController->inMenu || !shown.currentCharacter) return;
    Log::Line("Populating Personal Inventory");
    shown.characterStats = shown.currentCharacter->Get<EntityStats>();
    shown.currentTalker = shown.currentCharacter;
    EntityStats& hero = *shown.characterStats;
    // Later steps take a child of the holder for every place, so there has to be one for each,
    // blank or not.
    if (hero.equipmentHolder->ChildCount() < Place::count) shown.partyController->RegenerateEquipSetup(hero);
    TakeUpArms();
    LendSpells();
    shown.partyController->AssignWearableItems(hero);
    hero.CalculateWornEquipment();
    // The panel may have fewer slots than there are places, or more; only those that exist on both
    // sides are drawn.
    for (int place = 0; place < std::min<int>(Place::count, bodySlots.Count()); ++place) DrawPlace(place);
    // This has to follow the loop, which would otherwise paint the empty slot over the second
    // picture, and which supplies the weapon's sprite that is copied.
    if (bodySlots.Count() > Place::Shield) DrawSecondHand();
    const List<Ref<Sprite>>& looks = hero.entityController->mySprites;
    if (characterFigure && !looks.IsEmpty()) characterFigure->sprite = looks[0];
    shown.partyController->ShowDismissButtons(true);
}

// In a battle the things are in the heroes' hands until the sheet is open.
void Bag::TakeUpArms() const {
    UIState& shown = Shown();
    const Handle<CombatController> fighter = shown.characterStats->entityController ? shown.characterStats->entityController->combatController : nullptr;
    // In a battle handlingInventory is raised by LayDownWeapons once the sheet is open. Before
    // that the holder is not asked what the fighter holds.
    if (!fighter || (shown.sceneController->inCombat && shown.combatCycler && !shown.combatCycler->handlingInventory)) return;
    const Object& holder = *shown.characterStats->equipmentHolder;
    const Handle<Object> inHand = holder.Child(Place::Weapon), inOther = holder.Child(Place::Shield);
    if (const Handle<WeaponController> weapon = inHand->Get<WeaponController>()) {
        fighter->myWeapon = inHand;
        fighter->weaponController = weapon;
        fighter->weaponIB = RecordOf(inHand);
        weapon->SetSprites();
    }
    const Handle<ShieldController> shield = inOther->Get<ShieldController>();
    // The hands differ when nothing fitting is found: the shield's fields are cleared, while the
    // weapon's keep what they had.
    fighter->myShield = shield ? inOther : nullptr;
    fighter->shieldController = shield;
    if (shield) shield->SetSprites();
}

void Bag::DrawPlace(int place) const {
    Image& picture = *bodySlots[place];
    const Handle<Object> thing = Shown().characterStats->equipmentHolder->Child(place);
    ItemBase& item = *RecordOf(thing);
    PaintThing(picture.object, *thing);
    // A blank has no look of its own, so the slot shows the picture of its first child instead.
    if (IsBlank(thing)) picture.sprite = picture.object.Child(0)->Get<Image>()->sprite;
    item.seenInInv = true;
    Image& frame = *picture.object.Parent()->Get<Image>();
    frame.sprite = FrameOf(item);
    frame.color = picture.color = item.unableToUse ? red : white;
}

// What takes both hands is seen in both, but never over an orb that hangs beside it.
void Bag::DrawSecondHand() const {
    const Ref<ItemBase> weapon = Worn(Place::Weapon);
    const Type other = Worn(Place::Shield)->m_ItemType;
    if (weapon->m_ItemType != Type::Weapon || other == Type::Arrow || other == Type::Shield) return;
    // This marks the item itself, not only its picture, and does so even when something in the
    // other place prevents the drawing below.
    if (weapon->m_WeaponType == Hands::Ranged) weapon->usingTwoHanded = true;
    // A weapon goes on from here if it is held in both hands at present, or if its kind demands
    // both and the hero has no leave to use such a weapon in one.
    if (!weapon->usingTwoHanded && (weapon->m_WeaponType != Hands::TwoHanded || Shown().characterStats->useTwoHandedAsOne)) return;
    if (!IsBlank(*Worn(Place::Shield))) return;
    Image& picture = *bodySlots[Place::Shield];
    picture.sprite = bodySlots[Place::Weapon]->sprite;
    picture.color = ghost;
    picture.object.SetLocalScale({weapon->imageScale, weapon->imageScale, 1});
}

// Books lend their spells to whoever wears them, and so do some other things.
void Bag::LendSpells() const {
    UIState& shown = Shown();
    const List<std::string> names(newList);
    // Several things may lend the same spell, and many blocks name none; each name is kept once
    // and empty ones are dropped.
    const auto add = [&](const std::string& name) { if (!name.empty() && !names.Contains(name)) names.Add(name); };
    if (const List<std::string>& spells = Worn(Place::SpellBook)->attributeList) for (const std::string& spell : spells) add(spell);
    // Only the book has a list of spells; a single extra spell may hang on any of these five
    // places.
    for (const int place : {Place::SpellBook, Place::Weapon, Place::Trinket, Place::Finger, Place::Neck})
        for (const Ref<ItemAttributeModifier>& block : Worn(place)->itemAttributeModifiers) add(block->modExtraSpell);

    const int slot = shown.partyController->partyMembers.IndexOf(shown.currentCharacter);
    // A hero outside the party has slot -1 and is lent nothing, nor is anything added while a game
    // loads. When spells were added, learner lights the mark on the spells tab until that page is
    // opened.
    if (slot >= 0 && !names.IsEmpty() && !Saved().nowLoading && shown.partyController->AddSpellsToHero(slot, names, false))
        if (const Handle<HeroGrowth> growth = shown.combatSkillsDisplay ? shown.combatSkillsDisplay->Get<HeroGrowth>() : nullptr) growth->learner = shown.characterStats;
    if (!shown.characterStats->skillsHolder) return;
    const List<Ref<SpellBase>>& known = shown.characterStats->skillsHolder->mySpells;
    if (Tracker::ST->leveler) Tracker::ST->leveler->ReassessLocks(shown.characterStats, known);
    for (const Ref<SpellBase>& spell : known) Parser::ToggleBookSpell(*spell, {Worn(Place::Weapon), Worn(Place::SpellBook), Worn(Place::Trinket), Worn(Place::Finger)});
}

/*
 * Finds the family that describes a named operation, runs it for the bearer, and gives families
 * the helpers their traits share. Perform() looks the family up on the bearer's own object, so the
 * helpers read the trait at work from the components beside it. Change() starts a titled stat
 * change that End() later finds by the same title. TurnHold objects share one counter, which
 * decides when the battle's flag is dropped.
 */
#include "combat/TraitFamily.h"
#include "abilities/StartEffect.h"
#include "combat/CombatController.h"
#include "combat/GFPools.h"
#include "core/Families.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "exploration/PartyController.h"
#include "platform/NumberText.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityController.h"

DESCRIBE(TraitFamily);

bool TraitFamily::Exists(const std::string& operation) { return Families::Has(StaticInfo(), operation); }

bool TraitFamily::Perform(FeatController& bearer, const std::string& operation) {
    TraitFamily* family = static_cast<TraitFamily*>(Families::Find(StaticInfo(), bearer.object, operation));
    if (!family) return false;
    // Outside a battle, a family that needs one reports true without running: the operation is
    // known, it just does nothing there. That is why such families may use Battle() unchecked.
    return (family->NeedsBattle() && !bearer.combatCycler) || family->Call(operation);
}

CombatController& TraitFamily::Fighter() const { return *Stats().entityController->combatController; }
bool TraitFamily::IsMember() const { return Party().partyMembers.Contains(object); }

bool TraitFamily::IsNeighbour(const Object& other) const {
    constexpr float cornerToCorner = 1.89f;
    // Diagonal tiles are about 1.41 apart and the next but one is 2 away, so 1.89 takes in the
    // eight around it.
    return other.name != object.name && Distance(Vec2(other.Position()), Vec2(object.Position())) < cornerToCorner;
}

bool TraitFamily::StandsOn(const std::string& grounds) const {
    EntityController& body = *Stats().entityController;
    body.FeelGround(object.Position());
    return grounds.find(body.surfaceType) != grounds.npos;
}

// ---- Numbers

// Nobody has cast it, so nobody's turns shorten it: the trait itself ends it.
StatChange& TraitFamily::Change(const std::string& title, const std::string& field, float amount, float override) const {
    const CombatAbilities::NewEffect effect{
        .title = title, .icon = "buff_null", .field = field, .amount = amount, .low = -99999, .high = 99999, .override = override,
        .type = "UI_attribute_1-1", .endsWithBattle = false, .countsCastersTurns = true, .isPermanent = true};
    return GF::StartEffect(object, effect, {}, 1, Feats().clearEachScene);
}

void TraitFamily::Keep(const std::string& title, const std::string& field, float amount) const {
    Change(title, field, amount, amount);
}

void TraitFamily::End(const std::string& title) const {
    // Walks a copy, so the bearer's list may change while effects are being undone.
    for (const Handle<StatChange>& change : Stats().statChange.Copy())
        if (change && change->SB->statChangeTitle == title) change->ReturnStatsToNormal();
}

// Whoever has just lost the last point of life lies down only a moment later.
bool TraitFamily::Restore(float life, float mana, bool fillStatBoxes) const {
    if (Stats().totalHitPoints <= 0) return false;
    GF::GainLifeAndMana(Stats(), life, mana, fillStatBoxes, true);
    return true;
}

// ---- Signs

void TraitFamily::ShowGain(Object& over, float amount, Color color, float delay) {
    PopUp{.text = NumberText(amount), .over = over, .color = color, .delay = delay, .isAboveMenus = false}.Show();
}

void TraitFamily::PopUpDamage(Object& over, float amount, const std::string& kind) {
    using Kind = StatChangeBase::EffectType;
    ShowGain(over, amount, Variables().damageColor[int(ValueOf<Kind>(kind).value_or(Kind::Generic))]);
}

// ---- Turns

static int holds = 0;

TurnHold::TurnHold(CombatCycler& battle) : battle_(battle) {
    // Holds may overlap: if two live and one ends, the count is 1 and the flag stays up.
    ++holds;
    battle.turnAffectingActionInProgress = true;
}

TurnHold::~TurnHold() {
    --holds;
    // The battle may have gone before the routine ended, but the count above must go down even
    // then.
    if (battle_) battle_->turnAffectingActionInProgress = holds > 0;
}

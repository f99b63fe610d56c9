/*
 * Carries out what one ward does to a fighter, and ends it. EnactEffect either changes the
 * fighter's numbers at once or only gathers a blow in the lists of Wards(), to be struck later.
 * Changes made through an ability go from Lay, which attaches a StatChange, through the numbers of
 * its kind to Begin, which starts it; auras take their own way through SpreadAura. Whatever is
 * attached names this ward in requiresWard. CycleDown counts timeLimit down and calls End at zero.
 */
#include "combat/WardController.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFStatusIcons.h"
#include "combat/WardMasterController.h"
#include "core/AuraBase.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SpellBase.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(WardController);

// The text must be the name of a WardType. Any other gives None, for which ChangeNumbers has no
// case, though a ward that strikes still gathers its blow.
void WardController::SetWardType(const std::string& wardType) {
    Log::Line("Setting Ward type to: ", wardType);
    m_WardType = ValueOf<WardType>(wardType).value_or(WardType::None);
}

// ---- Its end

void WardController::CycleDown() { if (--timeLimit <= 0) End(); }

// The references go first and the objects last: the fighters' avoidanceTilemaps are searched for
// wardTiles, and Forget looks for this controller in the lists, so both are done while the ward
// still exists.
void WardController::End() {
    if (Scene().combatCycler)
        for (const Handle<CombatController>& fighter : Battle().allCombatController)
            if (fighter) fighter->entityController->avoidanceTilemaps.Remove(wardTiles);
    Wards().Forget(*this);
    if (wardObject) wardObject->Destroy();
    object.Destroy();
}

// ---- What it does

bool WardController::Concerns(const CombatController& fighter) const {
    // Allies are those in heroesList and enemies those in enemiesList, whoever the caster is. A
    // fighter in neither list is not concerned, whatever the flags say.
    const Handle<Object> body = fighter.object;
    return (affectsEnemies && Battle().enemiesList.Contains(body)) || (affectsAllies && Battle().heroesList.Contains(body));
}

void WardController::EnactEffect(CombatController& cC) {
    if (!Scene().combatCycler || !Concerns(cC)) return;
    Log::Line("Enacting ", NameOf(m_WardType), " Ward Effect");
    if (effectIsStatChange) ChangeNumbers(cC);
    else GatherBlow();
}

// Attacker and skill must be added together, as the two lists are matched by index when doubles
// are taken out. The fighter is not noted: who is struck is settled by the call to AttemptToHit. A
// ward with both links gathers both.
void WardController::GatherBlow() const {
    if (spellLink && !spellLink->skillName.empty()) {
        Wards().spellAttackers.Add(caster);
        Wards().stackedWardSpells.Add(spellLink);
    }
    if (abilityLink && !abilityLink->skillName.empty()) {
        Wards().abilityAttackers.Add(caster);
        Wards().stackedWardAbilities.Add(abilityLink);
    }
}

void WardController::ChangeNumbers(CombatController& fighter) {
    // Auras come before the test for abilityLink because they work from auraLink and need no
    // ability.
    if (m_WardType == WardType::Aura) return SpreadAura(fighter);
    if (!abilityLink) return;
    // Kept between 1 and the ability's cap, so that (level - 1) below cannot become negative
    // through a low skill_Lvl.
    const float level = std::min(std::max(abilityLink->skill_Lvl, 1.f), float(abilityLink->cappedLevel));
    // Two turns at level 1, and one more for every second level: 3 at level 3, 4 at level 5.
    const float turns = std::floor((level - 1) * 0.5f) + 2;
    if (m_WardType == WardType::ArmorRating) {
        OutlineFlash{.fighter = fighter, .outline = fighter.entityController->outlinerSpriteRenderer, .color = {1, 1, 1, 1}, .size = 16,
            .seconds = 0.5f, .fadeSpeed = 1, .fadeFrom = 1, .fadeTo = 0}.Start();
        StatChange& change = Lay(fighter, "buff_armor", std::floor((abilityLink->skill_Lvl - 1) * 0.5f));
        // With dmgMult 1.5, level 3 and defenseAmount 4 this gives 1.5 * 2 + 4 = 7.
        change.SB->modArmorRating = HalfEven(abilityLink->dmgMult * (level - 1) + float(defenseAmount));
        Begin(change);
    } else if (m_WardType == WardType::ResistMagic) {
        StatChange& change = Lay(fighter, "buff_null", turns);
        StatChangeBase& numbers = *change.SB;
        // At level 4 with defenseAmount 2, magic gets (12 + 20) * 2 = 64 and each of the four
        // elements (4 + 2) * 2 = 12.
        numbers.modResistMagic = (3 * level + 20) * float(defenseAmount);
        numbers.modResistEarth = numbers.modResistFire = numbers.modResistIce = numbers.modResistShock = (level + 2) * float(defenseAmount);
        Begin(change);
    } else if (m_WardType == WardType::Slow) Slow(fighter, level);
}

// It costs steps of the walk that led here, and speed if there are several.
void WardController::Slow(CombatController& fighter, float level) {
    // With defenseAmount 4 and level 2 this is 4 * 0.25 * 2 + 1 = 3 steps. They are taken from the
    // front of the path, as far as it reaches.
    const int steps = int(HalfEven(float(defenseAmount) * 0.25f * level + 1));
    for (int i = 0; i < steps && !fighter.movementList.IsEmpty(); ++i) fighter.movementList.RemoveAt(0);
    // Must be asked before moveLimit is lowered in the next line, or the steps would count twice.
    const bool isSpent = fighter.moveLimit - steps <= 0;
    fighter.moveLimit = std::max(fighter.moveLimit - steps, 0);
    fighter.walkCounter = std::max(fighter.walkCounter - steps, -1);
    if (fighter.walkCounter < 0 || isSpent) {
        const Vec2 here = HalfEven(Vec2(fighter.object.Position()));
        // The path keeps its length, but each point left in it becomes the tile where the fighter
        // stands, so it leads nowhere else.
        for (int i = 0; i < fighter.movementList.Count(); ++i) fighter.movementList[i] = here;
    }
    // The first step costs no speed: three steps take 2 from modSPD, a single one leaves no
    // StatChange at all.
    if (steps <= 1) return;
    StatChange& change = Lay(fighter, "debuff_speed", std::floor((level - 1) * 0.5f) + 2);
    change.clearAtEndOfCombat = true;
    change.SB->modSPD -= float(steps - 1);
    Begin(change);
}

// ---- Auras of worn things

static Handle<StatChange> FindEffect(const EntityStats& stats, const std::string& title) {
    // Empty entries are skipped. The first of that title is returned, or an empty handle.
    for (const Handle<StatChange>& change : stats.statChange) if (change && change->SB->statChangeTitle == title) return change;
    return {};
}

// Burning and chilling auras go through AttachSpellEffect and can be refused; all others get a
// fresh StatChange named after the aura. Both then receive the aura's numbers below.
void WardController::SpreadAura(CombatController& fighter) {
    Log::Line("Adding Aura");
    if (!auraLink) return;
    const AuraBase& aura = *auraLink;
    EntityStats& stats = *fighter.entityStats;
    const bool burns = aura.effectType == "Fire", chills = aura.effectType == "Ice" || aura.effectType == "Void";
    StatChange* change = nullptr;
    if (burns || chills) {
        const bool isWet = fighter.entityController->inWater && !stats.isFlying;
        // Fire does not take hold of someone standing in water unless he flies. A refusal leaves
        // out the whole aura, its modEffects included.
        if (burns ? isWet || stats.cannotBeEngulfed : stats.cannotBeChilled) return;
        const Handle<StatChange> before = FindEffect(stats, burns ? "OnFire" : "Chilled");
        // A chill is not renewed while one lasts. A fire gives way only to a stronger one: with a
        // maxDamage of 6, an OnFire of 4 is replaced and one of 6 stays.
        if (before && (chills || before->SB->maxDamagePerTurn >= float(aura.maxDamage))) return;
        if (before) before->ReturnStatsToNormal();                  // it would win against one whose numbers come only below
        // Turns, least and most count only for the attaching itself: statTimer and the damage per
        // turn are overwritten from the aura below.
        change = &Battle().combatAbilities->AttachSpellEffect(spellLink, fighter, {
            .effect = burns ? "on_fire_1-1" : "chilled_1-1", .title = burns ? "OnFire" : "Chilled", .damageType = aura.effectType,
            .turns = float(defenseAmount), .vulnerability = burns ? stats.resistFire : stats.resistIce, .difficulty = 1,
            .least = float(defenseAmount / 2), .most = float(defenseAmount)});
    }
    // Asked after the attaching, so a fighter who is dead by then gets no icon and no further
    // numbers.
    if (fighter.isDead) return;
    if (!change) {
        change = fighter.object.Add<StatChange>().OrNull();
        change->SB->statChangeTitle = aura.skillName;
        change->SB->statModType = "buff_effect_1-1";
    }
    if (const Handle<SpriteRenderer> icon = GF::GenerateBuffDebuff(aura.iconName, fighter)) change->icons.Add(icon);
    change->attachedTo = fighter.object;
    change->requiresWard = object;
    change->caster = caster;
    change->clearAtEndOfCombat = true;
    change->buffController = Battle().buffController;
    StatChangeBase& numbers = *change->SB;
    numbers.ongoingEffect = aura.onGoingEffect;
    numbers.ongoingDamage = aura.onGoingDamage;
    numbers.damageType = aura.effectType;
    numbers.permanent = false;
    numbers.minDamagePerTurn = float(aura.minDamage);
    numbers.maxDamagePerTurn = float(aura.maxDamage);
    numbers.statTimer = float(aura.statTimer);
    // Names and values are paired by index, and the shorter list sets the end: of three names with
    // two values, the third is left out. An unknown name is logged and the rest still apply.
    for (int k = 0; k < aura.modEffects.Count() && k < aura.modValues.Count(); ++k)
        if (!SetNumber(numbers, aura.modEffects[k], aura.modValues[k])) Log::Warning("No aura can change ", aura.modEffects[k]);
    change->Initiate();
}

// ---- Numbers that last as long as somebody stands here

StatChange& WardController::Lay(CombatController& fighter, const std::string& icon, float turns) const {
    // Needs abilityLink, which ChangeNumbers has checked. The caster entered here is the one whose
    // turn it is, not the ward's own as in SpreadAura. The change is not running yet: the calling
    // method fills in its numbers and then hands it to Begin.
    StatChange& change = *fighter.object.Add<StatChange>();
    if (const Handle<SpriteRenderer> sign = GF::GenerateBuffDebuff(icon, fighter)) change.icons.Add(sign);
    change.attachedTo = fighter.object;
    change.requiresWard = object;
    change.caster = Battle().currentEntity;
    change.cycleOnCaster = true;
    change.buffController = Battle().buffController;
    change.SB->statTimer = turns;
    change.SB->statChangeTitle = abilityLink->skillName;
    return change;
}

// Call it last, once the numbers stand in change.SB, because Initiate starts the change with what
// it finds there.
void WardController::Begin(StatChange& change) const {
    Variables().globalStatChangesList.Add(change);
    change.Initiate();
}

/*
 * Runs five abilities that move their user next to, behind or away from others, each split into
 * phases. The first phase checks and marks, and where a target must be chosen the ability waits
 * until its second phase is called. The routines then play out over several frames, so they look
 * again at whoever may have died or disappeared during a wait. Targets, tiles and ranges pass
 * between phases through the shared CombatCycler, which must therefore be filled before the next
 * phase starts. Resurface and Snatch finish through StrikeFromHere, while Rush hands over to the
 * automatic turn.
 */
#include "abilities/BlowFamily.h"
#include "combat/AutomaticTurns.h"
#include "combat/Battlefield.h"
#include "combat/WeaponController.h"
#include "core/AbilityBase.h"
#include "core/ParameterIds.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "platform/Animator.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/SoundNames.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "text/LocalizationHelper.h"
#include "world/EntityController.h"

// Creatures that come from where nobody looks: out of the ground, from behind, out of thin air.
class Ambushes : public BlowFamily {
    DESCRIBED(Ambushes, BlowFamily)
    void Dive();            Routine Dive_Phase2();          // out of sight, until its next turn
    void Resurface();       Routine Resurface_Phase2();     // beside whoever is farthest
    void Rush();            Routine Rush_Phase2();          // to whoever is nearest, and on with the turn
    void Creep();           void Creep_Phase2();            Routine Creep_Phase3();
    void Snatch();          void Snatch_Phase2();           Routine Snatch_Phase3();

private:
    // Besides `chosenTile`, success leaves the prey in `currentTarget`, where Resurface_Phase2
    // looks for it.
    bool FindPrey(const char* rule, float range, bool inSight);             // a tile beside it is in `chosenTile`
    Vec3 FreeTileNear(Vec3 own) const;
    void StrikeFromHere(Handle<Object> target) const;
    void OfferBacks() const;
    void CreepAgain() const;
    void GiveUp() const;
    Routine Flicker(Handle<CombatController> first, Handle<CombatController> second, float rest) const;
    static void SetOpacity(const Handle<CombatController>& who, float opacity);
};
// Lists the entry points that nothing in this class calls itself. The routines are missing because
// they are started here with Run.
DESCRIBE(Ambushes, Dive, Resurface, Rush, Creep, Creep_Phase2, Snatch, Snatch_Phase2);

// ---- Under the ground

void Ambushes::Dive() {
    ClearMarks();
    Abilities().executingAbilityOrSpell = Battle().tookTurnEndingAction = true;
    CombatController& caster = Caster();
    caster.TurnOffAllAnimations();
    caster.ToggleStanceOff();
    caster.weaponOffsetHolder = caster.weaponOffsetTaunt;
    caster.shieldOffsetHolder = caster.shieldOffsetTaunt;
    caster.anim->SetBool("Idling", true);
    Pay("Dive");
    Run(Dive_Phase2());
}

Routine Ambushes::Dive_Phase2() {
    const Handle<CombatController> caster = Caster();
    // Set before the first wait, so from now on SeemsFree takes the tile for free, although the
    // figure can still be seen for another 0.75 seconds.
    caster->hidden = true;
    caster->ToggleMyIcons(false);
    co_await Seconds(0.35f);
    Sounds().Play(Cues::dives);
    caster->ToggleMyOutlines(false);
    caster->ToggleMyHealthBar(false);
    PopUp{.text = LocalizationHelper::GetPopUp("Out of sight!", "PopUps_Main"), .over = caster->object, .kind = PopUp::Word}.Show();
    co_await Seconds(0.4f);
    Abilities().ToggleEntityVisibility(*caster, false);
    caster->entityController->MakeRipples();
    co_await Seconds(0.35f);
    caster->anim->SetBool("Idling", false);
    // Names the second half of the ability, so the text has to match that method's name.
    caster->followUpAbility = "Resurface";
    Abilities().ToggleIconsAndOutliners(*caster, false);
    End(0.5f);
}

// Cuts the rule into words for SetUpFillingTargets, then tries one target after another until one
// has a reachable tile beside it. With "None Furthest" and a farthest target that is walled in,
// that target is struck off and SelectTarget chooses among the rest. False means that no tile was
// found.
bool Ambushes::FindPrey(const char* rule, float range, bool inSight) {
    CombatCycler& battle = Battle();
    battle.strToCut2 = rule;
    battle.strCut2 = newList;
    for (const std::string_view word : Parts(battle.strToCut2, ' ')) battle.strCut2.Add(std::string(word));
    battle.Get<AutomaticTurns>()->SetUpFillingTargets();
    battle.potentialTiles.Clear();
    while (battle.potentialTiles.IsEmpty() && !battle.potentialTargets.IsEmpty()) {
        battle.Get<AutomaticTurns>()->SelectTarget();
        if (!battle.currentTarget) break;
        const EntityController& body = *battle.currentEC;
        battle.potentialTiles = Abilities().GetTeleportTile(battle.currentTarget->Position(), body, range, inSight, body.moveMask, battle.surroundingTiles).Copy();
        // Striking off the failed target is what brings the loop to an end. If it was not in the
        // list, nothing would change from one round to the next, hence the break.
        if (battle.potentialTiles.IsEmpty() && !battle.potentialTargets.Remove(battle.currentTarget)) break;
    }
    if (battle.potentialTiles.IsEmpty()) return false;
    battle.chosenTile = battle.potentialTiles[Random::Whole(0, battle.potentialTiles.Count())];
    return true;
}

// Somebody may have walked over it meanwhile.
Vec3 Ambushes::FreeTileNear(Vec3 own) const {
    // The caster is still hidden, and GetEntityAtLocation prefers a visible fighter, so anyone
    // standing over it is found instead of the caster itself. If no tile around is free, it comes
    // up where it is.
    const Handle<CombatController> above = Abilities().GetEntityAtLocation(own);
    if (!above || above == Handle<CombatController>(Caster())) return own;
    const List<Vec3> around = Hits().GetFreeTiles(own, Battle().currentEC, Battle().currentEC->moveMask, true);
    return around.IsEmpty() ? own : around[0];
}

void Ambushes::Resurface() {
    Abilities().executingAbilityOrSpell = true;
    CombatController& caster = Caster();
    const Vec3 own = caster.object.Position();
    // With a range of 99 and no need for a clear line, distance and walls between hardly limit the
    // choice. Without prey it comes up at or near its own place.
    const Vec3 tile = FindPrey("None Furthest", 99, false) ? Battle().chosenTile : FreeTileNear(own);
    Abilities().ToggleEntityVisibility(caster, true);
    caster.hidden = true;                                   // nobody can press it before it stands there
    caster.TurnOffAllAnimations();
    caster.ToggleStanceOff();
    caster.anim->SetBool("Taunt", true);
    Abilities().ToggleIconsAndOutliners(caster, true);
    caster.object.SetPosition({Vec2(tile), own.z});
    caster.pos = tile;
    caster.SetMainLayers(9999);
    caster.entityController->MakeRipples();
    Run(Resurface_Phase2());
}

// Starts an attack on the target as a fresh action, so the flags, the ability's name and the old
// defenders are cleared first. The caller must already have set the battle's ranges and placed the
// caster within reach.
void Ambushes::StrikeFromHere(Handle<Object> target) const {
    CombatCycler& battle = Battle();
    battle.currentTarget = target;
    battle.actionInProgress = battle.waitingForResponse = battle.castingSpell = Abilities().executingAbilityOrSpell = false;
    battle.activeAbilityName.clear();
    Hits().defenders.Clear();
    target->Get<CombatController>()->MakeAnAttack();
    Caster().SubForMouseButtonUp();
}

Routine Ambushes::Resurface_Phase2() {
    const Handle<CombatController> caster = Caster();
    co_await Seconds(1.25f);
    // The caster may have died or gone during the wait. It is tested before anything of it is
    // touched.
    if (!caster || caster->isDead) co_return;
    caster->anim->SetBool("Taunt", false);
    // Only now does it count as standing there, for GetEntityAtLocation as for the others.
    caster->hidden = caster->isMoving = false;
    caster->ToggleMyIcons(true);
    caster->ToggleMyOutlines(true);
    caster->ToggleMyHealthBar(true);
    CombatCycler& battle = Battle();
    battle.tempMinRange = battle.minRange = caster->weaponController->weaponMinRange;
    battle.tempMaxRange = caster->weaponController->weaponMaxRange;
    // The extra 0.89 lets a reach of 1 cover diagonal neighbours: 1.89 is more than 1.41 but less
    // than the 2 of the next tile in a straight line.
    battle.maxRange = battle.tempMaxRange + 0.89f;
    battle.tookTurnEndingAction = true;
    // When FindPrey has tried everyone in vain, currentTarget may still hold the last one tried,
    // so the list of potential targets is asked as well.
    if (battle.currentTarget && !battle.potentialTargets.IsEmpty()) StrikeFromHere(battle.currentTarget);
    else End(0);
}

// ---- Rush

void Ambushes::Rush() {
    Abilities().ToggleEntityVisibility(Caster(), true);
    // Being rooted is tested first, so a refused Rush leaves the shared targets and tiles
    // untouched. Otherwise the prey must have a tile within 3.5 of the creature and in a clear
    // line.
    if (CasterStats().rooted || !FindPrey("None Nearest", 3.5f, true)) return Abilities().ResetButton(false);
    Caster().SetMainLayers(9999);
    Abilities().executingAbilityOrSpell = true;
    Run(Rush_Phase2());
}

Routine Ambushes::Rush_Phase2() {
    CombatCycler& battle = Battle();
    const Routine way = Dash(Caster(), battle.chosenTile, 20);
    co_await way;
    const List<std::string>& own = CasterStats().potentialActions;
    // Makes sure that the creature's first own action is on the list, once only, before the
    // automatic turn goes on.
    if (!own.IsEmpty() && !battle.actionList.Contains(own[0])) battle.actionList.Add(own[0]);
    Abilities().executingAbilityOrSpell = false;
    battle.Get<AutomaticTurns>()->AutoTurnPhase1();
}

// ---- Creep: behind somebody

void Ambushes::OfferBacks() const {
    ClearMarks();
    Abilities().ShowEnemyPositions(true, false, false);
    AwaitSomebody();
}

void Ambushes::Creep() {
    if (!RefuseRooted()) OfferBacks();
}

// Puts the ability back to the point where it waits for a choice. Nothing has been paid by then,
// since Pay comes only in Creep_Phase3.
void Ambushes::CreepAgain() const {
    Hits().defenders.Clear();
    Abilities().executingAbilityOrSpell = false;
    Battle().activeAbilityName = "Creep";
    Battle().abilityInProgress = true;
    OfferBacks();
}

void Ambushes::Creep_Phase2() {
    CombatCycler& battle = Battle();
    // Asks again if nobody was chosen or a hero was, and below also if there is no room behind the
    // victim.
    if (!Victim() || battle.heroesList.Contains(Victim()->object)) return CreepAgain();
    const EntityController& body = *battle.currentEC;
    const List<Vec3> behind = Abilities().GetBehindTile(Victim()->object.Position(), body, 20, false, body.moveMask, battle.surroundingTiles);
    if (behind.IsEmpty()) return CreepAgain();
    // Of several tiles behind the victim, the one closest to the caster is taken. It has to be
    // stored before Creep_Phase3, which dashes to it.
    battle.chosenTile = Hits().GetClosestTile(Caster().object.Position(), behind);
    Abilities().executingAbilityOrSpell = true;
    battle.waitingForResponse = false;
    Run(Creep_Phase3());
}

Routine Ambushes::Creep_Phase3() {
    const Handle<CombatController> caster = Caster(), victim = Victim();
    const Ref<AbilityBase> row = Row("Creep");
    Sounds().Play(Cues::rushes);
    const Routine way = Dash(caster, Battle().chosenTile, 50);
    co_await way;
    // The victim can be gone once the dash is over, and then the caster does not turn.
    if (victim) caster->CheckFlipWWeapon(*caster, victim->object);
    // At level 5 this adds 0.05 to modCriticalRate. The timer is set to 1 afterwards, replacing
    // whatever the new change started with.
    StatChange& chance = Abilities().CalculateStatChanges(caster->object, {.title = "CreepCrit", .icon = "buff_null", .field = "modCriticalRate", .amount = 0.01f * Level("Creep"),
                                                                           .low = -100, .high = 100, .type = "buff_effect_1-1", .countsCastersTurns = true});
    chance.SB->statTimer = 1;
    Pay("Creep");
    Practise("Creep");
    GoOn(*row);
}

// ---- Snatch: both vanish, and stand elsewhere

void Ambushes::Snatch() {
    ClearMarks();
    if (CasterStats().rooted) return Abilities().ResetButton(false);
    Battle().castingSpell = true;
    Abilities().ShowAttackOptions(Caster().object.Position(), Caster(), true, true, false, "");
    Battle().waitingForResponse = true;
    AnswerByItself();
}

void Ambushes::GiveUp() const {
    Hits().defenders.Clear();
    Battle().activeAbilityName.clear();
    Abilities().executingAbilityOrSpell = false;
    Abilities().ResetButton(false);
    Abilities().RebootActions();
}

void Ambushes::Snatch_Phase2() {
    // Only a caster that plays itself gives up on a rooted victim, and notes it as failed. A
    // player's choice goes ahead.
    if (PlaysItself() && Victim()->entityStats->rooted) {
        Battle().failedTargets.Add(Victim()->object);
        return GiveUp();
    }
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    Run(Snatch_Phase3());
}

// Accepts an empty handle, which lets Flicker work on one figure alone and carry on if one
// disappears meanwhile.
void Ambushes::SetOpacity(const Handle<CombatController>& who, float opacity) {
    if (who && who->mySpriteRenderer) who->mySpriteRenderer->OwnMaterial().SetFloat(ParameterIds::fade_ShaderAlpha, opacity);
}

// Gives both a new random opacity each frame for half a second, then settles on `rest`: 0 leaves
// them invisible, 1 fully visible.
Routine Ambushes::Flicker(Handle<CombatController> first, Handle<CombatController> second, float rest) const {
    for (float time = 0; time < 0.5f; time += Time::frame) {
        SetOpacity(first, Random::Real(0, 1));
        SetOpacity(second, Random::Real(0, 1));
        co_await NextFrame;
    }
    SetOpacity(first, rest);
    SetOpacity(second, rest);
}

Routine Ambushes::Snatch_Phase3() {
    CombatCycler& battle = Battle();
    const Handle<CombatController> caster = Caster(), victim = Victim();
    const Layers mask = Layers::Named({"Obstructions", "Ceiling", "MinorObstructions", "Gates", "TransparentFX"});
    const Vec3 start = caster->object.Position();
    const List<Vec3> tiles = Abilities().GetFreeTilesInRange(caster->object, caster, 3, 9, mask).Copy();
    tiles.RemoveIf([](const Vec3& tile) { return !Battlefield::flight.Contains(tile); });
    // Thins `tiles` itself, so the returned list is not needed.
    Abilities().StripListOfPLayerLocs(tiles);
    Show(battle.turnCycleHighlighter, false);
    ClearMarks();
    Hits().attackers = {caster->object};
    Abilities().DisableOutliners(true);
    Abilities().CheckFlip(start.x, victim->object.Position().x);
    Pay("Snatch");
    Sounds().Play(Cues::bites);

    // Where both have room is known before anybody vanishes.
    Vec3 own = CombatCalculator::noTile, others = CombatCalculator::noTile;
    // Each place drawn is removed from the list, so none is tried twice and the loop must end.
    // Only `others` tells whether it succeeded, because `own` also holds the last place that
    // failed.
    while (!tiles.IsEmpty() && others == CombatCalculator::noTile) {
        own = tiles[Random::Whole(0, tiles.Count())];
        tiles.Remove(own);
        const List<Vec3> beside = Hits().GetFreeTiles(own, caster->entityController, mask, true);
        if (!beside.IsEmpty()) others = beside[Random::Whole(0, beside.Count())];
    }
    if (others == CombatCalculator::noTile) {
        GiveUp();
        co_return;
    }
    const Routine vanishing = Flicker(caster, {}, 0);
    co_await vanishing;
    co_await Seconds(1);
    // Restores the opacity before the checks, so that the caster does not stay invisible if the
    // routine stops here.
    SetOpacity(caster, 1);
    if (!caster || caster->isDead || !victim) co_return;
    caster->InitiateMagicAnimation();
    caster->object.SetPosition(victim->object.Position() + Vec3{0, -0.1f});
    co_await Seconds(0.5f);
    const Routine both = Flicker(caster, victim, 1);
    co_await both;
    if (!caster || caster->isDead) co_return;
    // Both are moved in the same step, and a victim who has gone is skipped. The two `pos` fields
    // and the object's own position must agree, so all three are set.
    for (const auto& [who, tile] : {std::pair(caster, own), std::pair(victim, others)}) {
        if (!who) continue;
        who->pos = {Vec2(tile), -1};
        who->entityController->pos = who->pos;
        who->object.SetPosition(who->pos);
        who->SetMainLayers(9999);
    }
    co_await EndOfFrame;
    if (!victim) co_return;
    caster->ToggleStanceOn();
    // The victim now stands beside the caster, diagonally at most about 1.41 away, which these
    // ranges cover whatever weapon is carried.
    battle.minRange = battle.tempMinRange = 1;
    battle.maxRange = battle.tempMaxRange = 1.89f;
    StrikeFromHere(victim->object);
}

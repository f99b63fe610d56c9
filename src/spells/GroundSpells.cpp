/*
 * Spells that put something on a tile: a lasting crack, two kinds of ward, and a block of ice.
 * Crevice records its crack in Battle().ventCracks, while Unstable Rift and Holy Ward go through
 * Lay, which makes the ward and its picture. A rift laid on a crack also writes its level into the
 * crack, where Umbral Embrace finds it later. Since a tile may be empty, the spells that strike
 * first look for somebody standing there.
 */
#include "combat/GFLevels.h"
#include "combat/ObjectTimer.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/ParameterIds.h"
#include "core/Services.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraShake.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "spells/FieldSpells.h"
#include "spells/VentCrack.h"
#include "text/LocalizationHelper.h"

// What a spell leaves on the ground: cracks, rifts, ice, and holy places.
class GroundSpells : public FieldSpells {
    DESCRIBED(GroundSpells, FieldSpells)
    void Crevice() { OfferPlaces("Select a Location"); AnswerByItself(); }              Routine Crevice_Phase2();
    void UnstableRift() { OfferPlaces("Select a Location"); Abilities().PointOutCracks(); AnswerByItself(); }       void UnstableRift_Phase2();
    void HolyWard() { OfferPlaces("Select a Location"); AnswerByItself(); }             void HolyWard_Phase2();
    void IceBlock();                                                                    Routine IceBlock_Phase2();

private:
    WardController& Lay(const Ref<SpellBase>& spell, const char* kind, const char* picture, Vec3 place, int turns) const;
};
DESCRIBE(GroundSpells, Crevice, Crevice_Phase2, UnstableRift, UnstableRift_Phase2, HolyWard, HolyWard_Phase2, IceBlock, IceBlock_Phase2);

// Makes the ward first and then fills in its picture, caster and time limit; UpdateWardPositions
// comes last, when these are set. The ward returned belongs to the ward master, and the caller may
// still register it elsewhere, as UnstableRift_Phase2 does.
WardController& GroundSpells::Lay(const Ref<SpellBase>& spell, const char* kind, const char* picture, Vec3 place, int turns) const {
    WardMasterController& wards = Wards();
    WardController& ward = *wards.CreateWard(wards.wardHolder, kind, 1, 3, place, true, spell, {}, {});
    ward.wardObject = Leave(picture, place);
    ward.affectsAllies = false;
    ward.caster = Caster().object;
    ward.timeLimit = turns;
    wards.UpdateWardPositions();
    return ward;
}

// ---- Crevice: a crack that stays, and from which other spells rise

Routine GroundSpells::Crevice_Phase2() {
    const Vec3 place = ChosenPlace();
    // The tile may be empty, so defenders from an earlier action must not remain in the list.
    Hits().defenders.Clear();
    const Ref<SpellBase> spell = Cast("Crevice");
    Sounds().Play(Cues::groundOpens, 0.5f);
    CameraShake::Shake(0.5f, 0.1f);
    co_await Seconds(0.5f);
    Sounds().Play(Cues::earthStrikes);
    if (const Handle<Object> crack = Leave("crevice", {Vec2(place), 0})) {
        // Skill 4 with 2 bonus levels gives 0.5 + 0.125 * 6 = 1.25. Levels above cappedLevel do
        // not widen the crack, though they still count for the stun below.
        const float size = 0.5f + 0.125f * std::min(spell->skill_Lvl + float(spell->bonusLevels), float(spell->cappedLevel));       // it opens wider with the level
        crack->SetLocalScale({size, size, 1});
        Battle().ventCracks.Add(crack);
    }
    const Handle<CombatController> victim = Abilities().GetEntityAtLocation(place);
    // Whoever flies over the crack is neither stunned nor struck.
    if (victim && !victim->entityStats->isFlying) {
        const EntityStats& stats = *victim->entityStats;
        const float level = spell->skill_Lvl + float(spell->bonusLevels);
        Hits().defenders = {victim->object};
        // The stun is settled before the blow, and resisting it does not prevent the blow.
        if (!stats.cannotBeStunned && Overcomes("Crevice", stats.resistPhysical, CasterStats().toHit))
            Abilities().CalculateStatChanges(victim->object, {.level = int(level), .title = "Stunned", .icon = "debuff_stun", .field = "stunned", .amount = level, .low = 1, .high = 10});
        Strike(spell);
    }
    PayForSpell("Crevice");
    Practise("Crevice");
    End(1);
}

// ---- Unstable Rift: strikes with each of its caster's turns, harder from a crack

void GroundSpells::UnstableRift_Phase2() {
    const Vec3 place = ChosenPlace();
    Hits().defenders.Clear();
    const Ref<SpellBase> spell = Cast("UnstableRift");
    PayForSpell("UnstableRift");
    Sounds().Play(Cues::swarmComes);
    const int level = int(Level(*spell));
    // The school's bonus lengthens the rift's life: if the curve gives 2 and the bonus is 4, it
    // gets 2 + 4 + 3 = 9 turns.
    WardController& rift = Lay(spell, "Pulse", "rift", place, GF::GetLevelingCurve(1.25f, level, 1, 9999) + int(HalfEven(SchoolBonus(*spell))) + 3);
    Battle().pulseEmitters.Add(rift);
    // The crack itself stays when the rift has gone.
    if (const Handle<Object> crack = Abilities().CheckForCrevice(Vec2(place))) {
        // Kept on the crack and not on the rift, so that it remains after the rift's time is over.
        VentCrack::Of(*crack).riftLevel = level;
        Object::Make(crack->name, rift.object)->SetPosition(place);
        for (const Handle<SpriteRenderer>& picture : crack->GetAll<SpriteRenderer>()) {
            Material& look = picture->OwnMaterial();
            look.SetFloat(ParameterIds::bruteH, 3);
            look.SetFloat(ParameterIds::bruteS, 1.5f);
        }
    }
    // Laying the rift strikes nobody, so the practice is counted here and not through Strike.
    Practise("UnstableRift");
    End(1.25f);
}

// ---- Holy Ward

void GroundSpells::HolyWard_Phase2() {
    const Vec3 place = ChosenPlace();
    Hits().defenders.Clear();
    const Ref<SpellBase> spell = Cast("HolyWard");
    Sounds().Play(Cues::arcaneShieldRings);
    // Unlike the rift, the ward gets no turns from the school's bonus, just the curve and one
    // more.
    Lay(spell, "Holy", "ward_holy", place, GF::GetLevelingCurve(1.25f, int(Level(*spell)), 1, 9999) + 1);
    PayForSpell("HolyWard");
    Practise("HolyWard");
    Run(Rise(Float("Prefabs/Spells/ward_holy_1-1", place), {}));
}

// ---- Ice Block: around somebody, or in the way

void GroundSpells::IceBlock() {
    AimAt(*Spell("IceBlock"));
    OfferOpponents();
    Await(false);
    // Opponents are offered above, and tiles are allowed as well. Either answer reaches
    // IceBlock_Phase2, which turns it into a tile with ChosenPlace.
    Battle().selectTilePosition = true;
    AnswerByItself();
    Battle().abilityActionText = LocalizationHelper::GetPopUp("Select a Target or Location", "PopUps_Main");
}

Routine GroundSpells::IceBlock_Phase2() {
    const Vec3 place = ChosenPlace();
    // Checked before Cast and PayForSpell, so a refused tile costs nothing. A tile out of range is
    // not tested for obstacles too, and the player gets one message.
    if (!IsInRange(place) || !IsClear(place)) {
        TryAgain("IceBlock");
        co_return;
    }
    const Handle<CombatController> victim = Abilities().GetEntityAtLocation(place);
    if (victim) Hits().defenders = {victim->object};
    const Ref<SpellBase> spell = Cast("IceBlock");
    Sounds().Play(Cues::iceGrows);
    const DayNightController& sky = Clock();
    // As with Icy Grip, rain adds 15 above ground, and it has to be there before Strike.
    if (sky.isRaining && !sky.underGround) Abilities().addDamageMod += 15;
    co_await Seconds(0.5f);
    PayForSpell("IceBlock");
    if (victim) Strike(spell, "Ice");
    // Ice stays behind only if the tile was empty or the blow took the last hit points; a survivor
    // leaves no block. A victim that vanished during the wait counts as an empty tile.
    if (!victim || victim->entityStats->totalHitPoints <= 0) {
        Sounds().Play(Cues::iceCracks, 2);
        // A fallen victim that can be frozen becomes the obstacle itself. In the other cases, an
        // empty tile or a victim that cannot be frozen, a block is left with a timer taken from
        // the levelling curve, if the picture has one.
        if (victim && !victim->entityStats->cannotBeFrozen) victim->entityStats->frozen = true;          // it stands there still
        else if (const Handle<Object> block = Leave("ice_block", place))
            if (const Handle<ObjectTimer> timer = block->Get<ObjectTimer>()) timer->objectTimer = float(GF::GetLevelingCurve(1.25f, int(Level(*spell)), 2, 9999));
    }
    End(1);
}

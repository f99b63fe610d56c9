/*
 * Strengthens the caster's next spell or lays wards on the ground. The two strengthening abilities
 * set their own flags and then share Strengthen, which adds the bonus, pays and goes on with the
 * turn. The two ground abilities first wait for a tile; their second phase ends earlier wards of
 * the same name, starts the casting, lays new ones through Lay and closes with Finish. That order
 * matters, because ending wards after laying them would take the new ones too.
 */
#include "abilities/AbilityFamily.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/AbilityBase.h"
#include "core/Services.h"
#include "platform/Content.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"

// What shapes magic: the next spell of one's own, or the ground where others stand.
class ArcaneShapes : public AbilityFamily {
    DESCRIBED(ArcaneShapes, AbilityFamily)
    void Cascade();                                                 // the next spell splashes
    void ArcaneFlow();                                              // the next spell spares friends
    void ArcaneUndertow();      void ArcaneUndertow_Phase2();       // a strip of ground that slows
    void ArcaneEddy();          void ArcaneEddy_Phase2();           // takes resistance from one place and gives it to the caster's

private:
    void Strengthen(const std::string& name);
    void ChooseTile() const;
    void Begin() const;
    void EndOthers(const char* name) const;
    WardController& Lay(const std::string& ability, const char* kind, int steps, Vec3 place, const char* look, int strength) const;
    void Finish(const std::string& ability, Handle<Object> one, Handle<Object> other);
};
DESCRIBE(ArcaneShapes, Cascade, ArcaneFlow, ArcaneUndertow, ArcaneUndertow_Phase2, ArcaneEddy, ArcaneEddy_Phase2);

// ---- One's own magic

void ArcaneShapes::Strengthen(const std::string& name) {
    const Ref<AbilityBase> row = Row(name);
    Abilities().executingAbilityOrSpell = true;
    // Level 1 gives the row's dmgMult alone, and each further level adds 0.01: with 0.2 at level 6
    // it is 0.25. The bonus is added to what is already there, so Cascade and ArcaneFlow build on
    // each other.
    Hits().spellBonusMult += row->dmgMult + 0.01f * (Level(name) - 1);
    Pay(name);
    Sounds().Play(Cues::cleanses);
    Practise(name);
    GoOnLater(*row, 0.5f);
}

void ArcaneShapes::Cascade() {
    Glow(Caster(), {1, 0, 1, 1});
    Hits().splashDamage = true;
    Abilities().splashMod = Level("Cascade");
    Strengthen("Cascade");
}

void ArcaneShapes::ArcaneFlow() {
    for (const Handle<Object>& hero : Battle().heroesList) {
        const Handle<CombatController> fighter = hero ? hero->Get<CombatController>() : nullptr;
        // Dead heroes neither glow nor join the protected.
        if (!fighter || fighter->isDead) continue;
        Glow(*fighter, {1, 0, 1, 1});
        Abilities().protectedEntities.Add(hero);
    }
    Hits().preventAlliedDamage = true;
    Strengthen("ArcaneFlow");
}

// ---- The ground

void ArcaneShapes::ChooseTile() const {
    ClearMarks();
    CombatCycler& battle = Battle();
    battle.castingSpell = true;
    Abilities().ShowEnemyPositions(true, false, false);
    // While selectTilePosition is set, WhyNotOffered gives no reason for any fighter, since a
    // place is wanted and not a person.
    battle.waitingForResponse = battle.selectTilePosition = true;
    battle.abilityActionText = LocalizationHelper::GetPopUp("Select a Location", "PopUps_Main");
}

void ArcaneShapes::Begin() const {
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    Caster().InitiateMagicAnimation();
}

void ArcaneShapes::EndOthers(const char* name) const {
    // Goes through a copy, so that a ward which leaves the list as it ends does not disturb the
    // loop. Part of the name is enough, and whose ward it is does not matter.
    for (const Handle<WardController>& ward : Wards().wardControllers.Copy())
        if (ward && ward->object.name.find(name) != std::string::npos) ward->End();
}

WardController& ArcaneShapes::Lay(const std::string& ability, const char* kind, int steps, Vec3 place, const char* look, int strength) const {
    WardMasterController& wards = Wards();
    WardController& ward = *wards.CreateWard(wards.wardHolder, kind, steps, 3, place, true, {}, Row(ability), {});
    // The sign decides the direction: ArcaneEddy passes -1 for the place that loses resistance and
    // 1 for the one that gains it.
    ward.defenseAmount = strength;
    ward.effectIsStatChange = true;
    ward.caster = Caster().object;
    ward.timeLimit = Turns(Level(ability));
    // A missing picture is tolerated, and the ward is then laid without one.
    if (const Handle<Object> picture = Content::Template(look)) ward.wardObject = picture->Copy(place);
    wards.UpdateWardPositions();
    return ward;
}

void ArcaneShapes::Finish(const std::string& ability, Handle<Object> one, Handle<Object> other) {
    // Checks everyone present against the wards at once, because the new ones may lie under
    // fighters who are not moving.
    for (const Handle<CombatController>& fighter : Battle().Present()) if (fighter) Battle().CheckForWardInteraction(*fighter->entityController);
    Run(Rise(one, other));
    Pay(ability);
    Practise(ability);
}

void ArcaneShapes::ArcaneUndertow() { ChooseTile(); }

void ArcaneShapes::ArcaneUndertow_Phase2() {
    constexpr const char* look = "Prefabs/Spells/ward_arcane_undertow_1-1";
    EndOthers("SlowWards_3");
    Begin();
    // The release point is rounded to the middle of a tile: (3.4, 1.7) becomes (3, 2).
    const Vec3 place = Vec3(HalfEven(Vec2(Battle().releasedPos)));
    Sounds().Play(Cues::arcaneShapeForms);
    Lay("ArcaneUndertow", "Slow", 9901, place, look, 1);
    Finish("ArcaneUndertow", Float(look, place), {});
}

void ArcaneShapes::ArcaneEddy() { ChooseTile(); }

void ArcaneShapes::ArcaneEddy_Phase2() {
    constexpr const char *taken = "Prefabs/Spells/ward_arcane_eddy_2_1-1", *given = "Prefabs/Spells/ward_arcane_eddy_1_1-1";
    EndOthers("ResistMagicWards_3");
    Begin();
    const Vec3 place = Vec3(HalfEven(Vec2(Battle().releasedPos))), own = Vec3(HalfEven(Vec2(Caster().object.Position())));
    Sounds().Play(Cues::arcaneShieldRings);
    // Both new names contain the text given to EndOthers above, so the next casting removes the
    // pair together.
    Lay("ArcaneEddy", "ResistMagic", 1, place, taken, -1).object.name = "ResistMagicWards_3_Neg";
    Lay("ArcaneEddy", "ResistMagic", 1, own, given, 1).object.name = "ResistMagicWards_3_Pos";
    Finish("ArcaneEddy", Float(taken, place), Float(given, own));
}

/*
 * Carries out the breath attacks of creatures in steps that are run by name. A first step either
 * aims and leaves the battle controller waiting, or acts at once; a second one reads the victim or
 * the chosen place and does the harm. Melt and Belch share one breath: using either marks the
 * other as used, and both finish through GoOn. The two kinds of fumes share their code for both
 * steps, leave a ward on the field and finish through End.
 */
#include "spells/SpellFamily.h"
#include "combat/GFPools.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/AbilityBase.h"
#include "core/GameVariables.h"
#include "platform/NumberText.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "platform/Animator.h"
#include "platform/Clip.h"
#include "platform/Content.h"
#include "presentation/FadeToNothing.h"
#include "presentation/SoundNames.h"

// What creatures breathe and spit: acid, fumes, and worse.
class Breaths : public SpellFamily {
    DESCRIBED(Breaths, SpellFamily)
    void Melt();            Routine Melt_Phase2();          // acid, on one and half of it on those around
    void Belch();                                           // nobody nearby stands firm
    void ToxicFumes();      void ToxicFumes_Phase2() { Breathe("ToxicFumes", Spell("ToxicFumes"), {}); }
    void ToxicFumesX();     void ToxicFumesX_Phase2() { Breathe("ToxicFumesX", {}, Row("ToxicFumesX")); }

private:
    void FinishBreath(const char* name, const char* other) const;       // there is breath for one of both in a turn
    void OfferPlaces() const;
    void Breathe(const char* name, Ref<SpellBase> spell, Ref<AbilityBase> ability) const;
};
DESCRIBE(Breaths, Melt, Melt_Phase2, Belch, ToxicFumes, ToxicFumes_Phase2, ToxicFumesX, ToxicFumesX_Phase2);

// The ability just used comes first, its counterpart second: Melt passes "Belch", and Belch passes
// "Melt". Only a row that bears the counterpart's name is marked as used.
void Breaths::FinishBreath(const char* name, const char* other) const {
    if (const Ref<AbilityBase> row = Row(other); row->skillName == other) row->usedThisTurn = true;
    Caster().anim->SetBool("Taunt", false);
    GoOn(*Row(name));
}

// ---- Melt

void Breaths::Melt() {
    ClearMarks();
    AskForOneNear();
}

Routine Breaths::Melt_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    const Vec3 middle = Victim()->object.Position();
    // The victim has to stay first, since the halving below goes by position. Neighbours follow
    // whatever their side, and nobody is entered twice.
    const List<Handle<CombatController>> targets{Victim()};
    for (const Vec3& offset : Battle().surroundingTiles)
        if (const Handle<CombatController> one = Abilities().GetEntityAtLocation(middle + offset); one && !targets.Contains(one)) targets.Add(one);
    ClearMarks();
    Pay("Melt");
    Caster().ToggleStanceOff();
    Caster().anim->SetBool("Taunt", true);
    float damage = Level("Melt") + 5;
    for (int i = 0; i < targets.Count(); ++i) {
        // Halved once, on the way from the victim to the first neighbour, and kept for the rest:
        // level 5 gives the victim 10 and each neighbour 5, before resistances.
        if (i == 1) damage = HalfEven(damage * 0.5f);
        EntityStats& stats = *targets[i]->entityStats;
        GF::CalcualteHPLoss(stats, int(HalfEven(GF::DamageProcessor(stats, HalfEven(damage), "Acid", "None"))));
        PopUp{.text = NumberText(HalfEven(damage)), .over = targets[i]->object, .color = Variables().damageColor[9], .delay = 0.45f}.Show();
    }
    Practise("Melt");
    Sounds().Play(Cues::spits);
    co_await Seconds(0.25f);
    Sounds().Play(Cues::acidSplashes);
    if (const Handle<Object> cloud = Content::Template("Prefabs/Spells/ward_poison_1-1")) {
        // Breathe uses the same template for a ward that stays. Here nobody keeps the copy, so its
        // parts must fade out fully and destroy themselves.
        for (const Handle<FadeToNothing>& part : cloud->Copy(middle)->GetAll<FadeToNothing>(true)) {
            part->minimumFade = 0;
            part->fadeSpeed = 1;
            part->destroyOnFade = true;
            part->SetEnabled(true);
        }
    }
    for (const Handle<CombatController>& one : targets) {
        // Time has passed since the targets were gathered, so a handle may have become empty.
        if (!one) continue;
        // The hit points went before the wait, but death starts only now, with the splash. The
        // flag keeps somebody who is already dead from dying again.
        if (one->entityStats->hitPoints <= 0 && !one->isDead) Hits().Run(Hits().InitiateDeath(one->object));
        else Battle().UpdateMonsterSlider(*one->entityStats);
    }
    co_await Seconds(0.8f);
    FinishBreath("Melt", "Belch");
}

// ---- Belch

void Breaths::Belch() {
    ClearMarks();
    Abilities().executingAbilityOrSpell = true;
    if (const List<Ref<Clip>>& own = Caster().specialSound; own && !own.IsEmpty()) Caster().PlaySpecialSound();
    Sounds().Play(Cues::spits);
    Caster().anim->SetBool("Taunt", true);
    Pay("Belch");
    Hits().defenders.Clear();
    for (const Handle<Object>& one : Abilities().GetNearbyEntities(Caster(), false, Caster().object.Position(), 8, false, true, true, false, Battle().surroundingTiles)) {
        const EntityStats& stats = *one->Get<EntityStats>();
        // With both limits at -1 the loss of defense is 1 at any level; a higher level can only
        // change how long it lasts.
        if (Overcomes("Belch", stats.resistPhysical, 0, true))
            Abilities().CalculateStatChanges(*one, {.level = Turns(Level("Belch")), .title = "Belch", .icon = "debuff_defense", .field = "modDefense", .amount = -1, .low = -1, .high = -1});
        else if (stats.cannotBeStunned) Abilities().ShowWord(*one, "Resisted", {1, 1, 1, 1}, 0.375f);
    }
    FinishBreath("Belch", "Melt");
}

// ---- Toxic fumes: a cloud that stays for a turn

void Breaths::OfferPlaces() const {
    ClearMarks();
    Abilities().ShowEnemyPositions(true, false, false);
    CombatCycler& battle = Battle();
    battle.castingSpell = battle.waitingForResponse = battle.selectTilePosition = true;
    AnswerByItself();
}

void Breaths::ToxicFumes() { OfferPlaces(); }
void Breaths::ToxicFumesX() { OfferPlaces(); }

// Monsters stand in their own cloud.
void Breaths::Breathe(const char* name, Ref<SpellBase> spell, Ref<AbilityBase> ability) const {
    CombatCycler& battle = Battle();
    Abilities().executingAbilityOrSpell = true;
    battle.waitingForResponse = false;
    ClearMarks();
    Caster().InitiateMagicAnimation();
    const bool isMonster = battle.enemiesList.Contains(Caster().object);
    // Whoever plays by itself has pressed no tile, so its current target gives the place; without
    // one the released position has to do.
    const Vec3 chosen = PlaysItself() && battle.currentTarget ? battle.currentTarget->Position() : battle.releasedPos;
    // Brought to whole tiles, so that (3.2, 4.9) becomes (3, 5). For a monster its own position
    // replaces the chosen one.
    const Vec3 place{HalfEven(Vec2(isMonster ? Caster().object.Position() : chosen)), -1};
    WardMasterController& wards = Wards();
    WardController& ward = *wards.CreateWard(wards.wardHolder, "Poison", 1, 3, place, true, spell, ability, {});
    if (const Handle<Object> cloud = Content::Template("Prefabs/Spells/ward_poison_1-1")) ward.wardObject = cloud->Copy(place);
    ward.caster = Caster().object;
    ward.timeLimit = 1;
    wards.UpdateWardPositions();
    Sounds().Play(Cues::breathBlows);
    // Callers pass either a spell or an ability, never both, and this decides the way of paying.
    // An empty spell is paid for as an ability.
    if (spell) {
        PayForSpell(name);
        Practise(name);
    } else Pay(name);
    End(1);
}

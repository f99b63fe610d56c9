/*
 * Brings fallen or petrified fighters back into the battle. Each first phase offers the targets
 * and switches their colliders on; each second phase frees the target, reckons its life and calls
 * Ressurrect. That method undoes the signs of death, gives the life through Restore, and has
 * ReturnToSide move the fighter between the lists of the battle. Those lists must agree, so a new
 * one that holds living fighters needs its place there.
 */
#include "spells/SpellFamily.h"
#include "combat/FeatController.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Animator.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundNames.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

// Spells that bring somebody back into the battle: the fallen, and those turned to stone.
class RevivingSpells : public SpellFamily {
    DESCRIBED(RevivingSpells, SpellFamily)
    void DedivovesBreath();     void DedivovesBreath_Phase2();
    void Decalcify();           void Decalcify_Phase2();

private:
    void Ressurrect(EntityStats& who, float life);
    void ReturnToSide(CombatController& who);
    void ShowPortraitAlive(const Object& hero) const;
};
DESCRIBE(RevivingSpells, DedivovesBreath, DedivovesBreath_Phase2, Decalcify, Decalcify_Phase2);

// ---- The breath

void RevivingSpells::DedivovesBreath() {
    const Ref<SpellBase> spell = Spell("DedivovesBreath");
    AimAt(*spell);
    Battle().tempMinRange = 0;
    Abilities().ShowDeadEntities(Caster().object.Position(), {}, true, true, false);
    for (const Handle<CombatController>& one : Battle().allCombatController)        // bodies take presses again
        if (one && one->isDead && one->entityController->myCollider) one->entityController->myCollider->SetEnabled(true);
    Await(true);
    if (!PlaysItself()) return;
    // A caster that plays itself answers only for a target without life left.
    if (Battle().currentTarget && Battle().currentTarget->Get<EntityStats>()->totalHitPoints <= 0) AnswerByItself();
    else ChooseAnother();
}

void RevivingSpells::DedivovesBreath_Phase2() {
    const Handle<CombatController> body = Victim();
    bool canRise = body && body->isDead;
    for (const Handle<Object>& one : Battle().allLivingEntitiesList)
        if (canRise && one && SamePlace(Vec2(one->Position()), Vec2(body->object.Position()))) canRise = false;
    if (!canRise) {
        Hits().defenders.Clear();
        // The name is set again and the defenders are emptied, so that another body can be chosen.
        // Take and PayForSpell have not run, so the refusal costs nothing.
        Battle().activeAbilityName = "DedivovesBreath";
        return;
    }
    Take();
    const SpellBase& spell = *Spell("DedivovesBreath");
    EntityStats& target = Touch(Cues::lifeReturns, {1, 1, 1, 1});
    Content::Template("Prefabs/Spells/dedivoves_breath_1-1")->Copy(target.object.Position())->Destroy(3);
    End(1.25f);
    // With a school bonus of 1 and level 3: (1 + 5 + 4) * 0.01 = 0.1. Of 200 life at most, 20
    // spirit make that 200 * 0.1 * 20 / 10 = 40.
    const float part = (SchoolBonus(spell) + 5 + 2 * (Level(spell) - 1)) * 0.01f;
    // At least 1, for with 0 he would stand up without life.
    Ressurrect(target, Clamp(HalfEven(target.totalMaxHP * part * CasterStats().totalSPI / 10), 1.f, 9999.f));
    Practise("DedivovesBreath", CasterStats().toHit);
    PayForSpell("DedivovesBreath");
    // Auras and sliders are looked at after Ressurrect, when the fighter is back in the lists and
    // has his life.
    Battle().CheckForAuras(*body, false, {});
    Shown().UpdateStatSlider();
}

// ---- Stone becomes flesh

void RevivingSpells::Decalcify() {
    ClearMarks();
    Battle().castingSpell = true;
    Abilities().ShowPetrifiedEntities(Caster().object.Position(), {}, true, true, false);
    // Stones take presses again, like the bodies in DedivovesBreath.
    for (const Handle<Object>& stone : Battle().highlightedOpponents)
        if (const Handle<Collider> body = stone->Get<EntityController>()->myCollider) body->SetEnabled(true);
    Await(true);
}

void RevivingSpells::Decalcify_Phase2() {
    Take();
    const SpellBase& spell = *Spell("Decalcify");
    EntityStats& target = Touch(Cues::woundsClose, {1, 1, 1, 1});
    End(1.25f);
    // Both the state and the picture have to be freed here, since Ressurrect clears "Petrified"
    // only for those with permanentFreeze.
    target.entityController->entityState->petrified = false;
    target.entityController->combatController->anim->SetBool("Petrified", false);
    // Spirit plays no part here. A bonus of 4, level 3 and 100 life at most give 4 + (0.1 + 0.06)
    // * 100 = 20.
    Ressurrect(target, Clamp(HalfEven(SchoolBonus(spell) + (0.1f + 0.03f * (Level(spell) - 1)) * target.totalMaxHP), 1.f, 999999.f));
    ShowPortraitAlive(target.object);
    // ReturnToSide does not know this list, so the fighter is taken out here.
    Battle().incapacitatedHeroesList.Remove(target.object);
    Practise("Decalcify", CasterStats().toHit);
    PayForSpell("Decalcify");
}

void RevivingSpells::ShowPortraitAlive(const Object& hero) const {
    const PartyController& party = Party();
    for (int i = 0; i < party.partyMembers.Count(); ++i) {
        // One index serves the members, their controllers and the slots on the screen, so the
        // three must keep the same order. Nothing changes for somebody outside the party.
        if (party.partyMembers[i].OrNull() != &hero) continue;
        const List<Ref<Sprite>>& pictures = party.allCharacterControllers[i]->mySprites;
        const Handle<Image> portrait = Shown().ui_playerSlots[i]->Get<Image>();
        if (portrait && !pictures.IsEmpty()) portrait->sprite = pictures[0];
    }
}

// ---- Back among the living

void RevivingSpells::Ressurrect(EntityStats& who, float life) {
    CombatController& fighter = *who.entityController->combatController;
    who.entityController->SetDead(false);
    // The flag is read and cleared in one step, so the ice is taken off once.
    if (std::exchange(who.permanentFreeze, false)) {
        fighter.anim->SetBool("Petrified", false);
        // From last to first, so that a child that leaves does not shift those still to be looked
        // at.
        for (int i = who.object.ChildCount() - 1; i >= 0; --i) if (who.object.Child(i)->name.find("chilled") != std::string::npos) who.object.Child(i)->Destroy();
    }
    Restore(who, life);
    ReturnToSide(fighter);
    fighter.anim->SetBool("InCombatStance", true);
    fighter.anim->SetBool("Constantly_Idling", who.object.name != "squirrel_1-1" && who.object.name != "rabbit_1-1");
    fighter.DetermineStance();
    // His place is taken again; as long as this was true, others could step on it.
    fighter.youCanMoveOnMe = false;
    fighter.featController->RunTraits("oneTime", "SendMessage");
    fighter.positionIteration = 0;
    fighter.mySpriteRenderer->color = {1, 1, 1, 1};
    fighter.SetMainLayers(CombatController::byPlace);
    fighter.CycleWeaponImage();
}

// A creature that the heroes had summoned, and that fell among their enemies, belongs to those from now on.
void RevivingSpells::ReturnToSide(CombatController& who) {
    CombatCycler& battle = Battle();
    const Handle<Object> body = who.object;
    // Adds only what is not there yet, so a second call makes no doubles.
    const auto add = [](const auto& list, const auto& one) { if (!list.Contains(one)) list.Add(one); };
    // Somebody in neither list of the dead, such as one who was only stone, keeps his side and is
    // just entered among the living below.
    if (battle.deadHeroesList.Contains(body)) {
        battle.deadHeroesList.Remove(body);
        add(battle.heroesList, body);
    } else if (battle.deadEnemiesList.Contains(body)) {
        if (std::exchange(who.heroSummoned, false)) battle.deadHeroesList.Remove(body);
        battle.deadEnemiesList.Remove(body);
        add(battle.enemiesList, body);
        add(battle.allEnemiesList, body);
        // Enemies stand in three lists, the last of which holds controllers instead of objects;
        // keep them in step.
        add(battle.enemiesCControllers, Handle<CombatController>(who));
    }
    add(battle.allLivingEntitiesList, body);
}

/*
 * Gives back life, raises the fallen, frees the petrified and ends curable ailments outside
 * battle. Each spell has a Conditions step that offers the heroes it would help, and a second step
 * that goes through those who were chosen. Life is handed out through Restore, which also shows
 * the amount and seats the risen when the party camps.
 */
#include "combat/GFPools.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementController.h"
#include "magic/FieldMagic.h"
#include "platform/Animator.h"
#include "platform/NumberText.h"
#include "presentation/SoundNames.h"
#include "presentation/TimeController.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "spells/Remedies.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// Life, for those who lack it
class HealingMagic : public FieldMagic {
    DESCRIBED(HealingMagic, FieldMagic)
    void HealConditions() { Offer([](const EntityStats& hero) { return hero.totalHitPoints < hero.totalMaxHP && !hero.IsStone(); }); }
    void Heal();
    void DedivovesBreathConditions() { Offer([](const EntityStats& hero) { return hero.totalHitPoints <= 0 && !hero.IsStone(); }); }
    void DedivovesBreath();
    void DecalcifyConditions();
    void Decalcify();
    void CureConditions() { Offer(IsIll); }
    void Cure();

private:
    static bool IsIll(const EntityStats& hero);
    static void Restore(EntityStats& hero, float life);
};
DESCRIBE(HealingMagic, HealConditions, Heal, DedivovesBreathConditions, DedivovesBreath, DecalcifyConditions, Decalcify, CureConditions, Cure);

// Whoever gets up walks with the party again; in camp it sits down with the others.
void HealingMagic::Restore(EntityStats& hero, float life) {
    // Read before life is given, so that a hero whom the gain raises is still known to have been
    // down.
    const bool camps = Camps(), wasDown = hero.entityController->entityState->dead;
    GF::GainLifeAndMana(hero, life, 0, true, true);
    if (!camps) return;
    // Shows what was given, not what was lacking: a hero who misses 3 points and is given 15 shows
    // 15.
    PopUp{.text = NumberText(int(life)), .over = hero.object, .color = {0, 1, 0.75f, 1}}.Show();
    if (!wasDown || hero.totalHitPoints <= 0) return;
    hero.object.SetActive(true);
    Tracker::ST->timeController->SitCharacters();
}

void HealingMagic::Heal() {
    for (const Handle<EntityStats>& hero : Chosen()) {
        // Inside the loop on purpose: with nobody chosen the spell doesn't count as having worked,
        // and with three heroes the caster practises three times.
        Works(&Cues::woundsClose);
        Restore(*hero, HalfEven(SchoolBonus() + 15 + 5 * Growth()));
        Glow(*hero, {0, 1, 1, 0.85f});
    }
}

void HealingMagic::DedivovesBreath() {
    for (const Handle<EntityStats>& hero : Chosen()) {
        Works(&Cues::lifeReturns);
        // A percentage of full life, scaled by the caster's spirit: with no bonus, Growth 3, 200
        // full life and 20 SPI it is 200 * 0.11 * 2 = 44. The lower limit matters for small
        // values, where rounding could give 0 and leave the hero down.
        Restore(*hero, Clamp(HalfEven(hero->totalMaxHP * ((SchoolBonus() + 5 + 2 * Growth()) * 0.01f) * (Caster().totalSPI / 10)), 1.f, 9999.f));
        Glow(*hero, {1, 1, 1, 0.85f});
    }
}

// Those who stand about as stones can be freed, too.
void HealingMagic::DecalcifyConditions() {
    Offer([](const EntityStats& hero) { return hero.IsStone(); });
    for (const Handle<EntityController>& creature : Scene().nearbyEntityController) {
        if (!creature || !creature->entityState->petrified || !Reaches(creature->object)) continue;
        Mark(creature->object);
        // Creatures go into a list of their own; the loop in Decalcify runs over chosen heroes and
        // doesn't touch them.
        Cast().interactableEntities.Add(creature);
    }
}

void HealingMagic::Decalcify() {
    for (const Handle<EntityStats>& hero : Chosen()) {
        Works(&Cues::ailmentLeaves);
        EntityController& body = *hero->entityController;
        body.entityState->petrified = false;
        if (Party().allCharacterStats.Contains(hero)) body.SetDead(true);        // gets up like the fallen, as soon as there is life in it
        body.anim->SetBool("Petrified", false);
        Show(hero->myBuffer, false);
        // A tenth of full life and 3 percent more per level above the first: 200 full life and
        // Growth 2 give 20 + 12 = 32 before the bonus. It comes last, since Restore looks at
        // whether the hero is down.
        Restore(*hero, HalfEven(SchoolBonus() + hero->totalMaxHP * 0.1f + hero->totalMaxHP * 0.03f * Growth()));
        if (hero->object.name == "Divaza") Progress().divazaPetrified = false;
    }
    // Asked once, after everyone chosen has been freed.
    if (Scene().sceneTitle == "Bleak Halls") Tracker::ST->achievementController->TestAchivement("ACH_DECALCIFY_ALL_BLEAK_HALLS");
}

// ---- Illness

bool HealingMagic::IsIll(const EntityStats& hero) {
    // Cure applies the same test to each change, so whoever is offered has something that it can
    // end.
    for (const Handle<StatChange>& change : hero.statChange) if (change && IsCurable(*change)) return true;
    return false;
}

void HealingMagic::Cure() {
    for (const Handle<EntityStats>& hero : Chosen()) {
        for (const Handle<StatChange>& change : hero->statChange.Copy()) {                  // whatever ends leaves the list
            if (!change || !IsCurable(*change)) continue;
            Works(&Cues::ailmentLeaves);
            change->ReturnStatsToNormal();
            // Given for each ailment ended, so two of them heal twice. At the first level without
            // a bonus the amount is 0, and Restore is skipped lest a 0 pop up in camp.
            if (const float life = HalfEven(SchoolBonus() + hero->totalMaxHP * 0.02f * Growth() * Caster().totalSPI / 10); life != 0) Restore(*hero, life);
            Glow(*hero, {1, 0, 1, 1});
        }
    }
}

/*
 * Gives the field spells their shared ground: finding the component that has an operation by its
 * name, offering heroes, measuring reach and replacing what an earlier cast left behind. Spell,
 * caster and chosen heroes are read from the SpellDetails on the same object, so these must be set
 * before a step is performed. A casting step calls Works to report success, and Begin or Keep for
 * whatever lasts.
 */
#include "magic/FieldMagic.h"
#include "combat/GFLevels.h"
#include "core/Families.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "world/EntityController.h"

DESCRIBE(FieldMagic);

bool FieldMagic::Has(const std::string& spell) { return Families::Has(StaticInfo(), spell); }

void FieldMagic::Perform(Object& host, const std::string& step) {
    if (Component* family = Families::Find(StaticInfo(), host, step)) family->Call(step);
}

// ---- For whom

void FieldMagic::Offer(bool (*isHelped)(const EntityStats& hero)) const {
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) if (isHelped(*hero)) Chosen().Add(hero);
}

bool FieldMagic::Reaches(const Object& thing) const {
    // Mark sizes its ring with the same formula; change both together, or the ring would show
    // another reach than the one tested here.
    const int reach = GF::GetLevelingCurve(1.25f, int(Growth()) + 1, 1, 9999) + 1;
    return Distance(Vec2(thing.Position()), Vec2(Leader().object.Position())) <= float(reach);
}

void FieldMagic::Mark(const Object& thing) const {
    SpellDetails& cast = Cast();
    const int reach = GF::GetLevelingCurve(1.25f, int(Growth()) + 1, 1, 9999) + 1;
    constexpr Color green{0, 1, 0.75f, 0.25f};
    if (!cast.newRing) cast.newRing = cast.CreateRing(float(reach), green);
    const Handle<Object> mark = Content::Template("Prefabs/Highlighters/path_highlighter")->Copy(Vec3(Vec2(thing.Position())));
    mark->Get<SpriteRenderer>()->color = green.WithAlpha(0.6f);
    cast.thingsToDestroy.Add(mark);
}

// ---- How much

float FieldMagic::Growth() const { return Spell().CountingLevel() - 1; }
float FieldMagic::SchoolBonus() const { return GetNumber(Caster(), "mod" + NameOf(Spell().m_MagicType) + "Magic").value_or(0); }

void FieldMagic::Works(const Cue* sound) const {
    Cast().spellConditionsMet = true;
    if (sound) Sounds().Play(*sound);
    Tracker::ST->leveler->AbilityCheck(Caster().object, 0, Spell().skillName, Caster().toHit, 1, true);
}

// A share of 1, a multiplier of 1 and 20 MND give 1 * 1 * 20 / 10 * 0.1 = 0.2.
void FieldMagic::Teach(float share) const { Spell().percentLearned += share * Spell().learnMultiplier * Caster().totalMND / 10 * 0.1f; }

// ---- What lasts

void FieldMagic::Begin(Routine& run, const Routine& next, bool endsWithScene) const {
    run.Stop();
    run = next;
    const List<Routine>& ofScene = Cast().environmentConditionSpells;
    // Runs that are over are dropped at each cast, so the list doesn't grow for as long as the
    // scene lasts.
    ofScene.RemoveIf([](const Routine& old) { return old.HasEnded(); });
    if (endsWithScene) ofScene.Add(next);
    Cast().Run(next);
}

void FieldMagic::Keep(Object& thing) const {
    const List<Handle<Object>>& all = Cast().objectSpells;
    // Namesakes are what gets replaced, so a thing needs its final name before it comes here, and
    // must not be in the list yet: it would be destroyed itself.
    for (const Handle<Object>& old : all) if (old && old->name == thing.name) old->Destroy();
    all.RemoveIf([&](const Handle<Object>& old) { return !old || old->name == thing.name; });
    all.Add(thing);
}

Routine FieldMagic::ProgressSpellLearnTimer(float SpellDetails::*progress, float seconds) const {
    SpellDetails& cast = Cast();
    for (float left = seconds; left > 0; left -= Time::frame) {
        const float part = left / seconds;
        // Slow at both ends: after a quarter of the time part is 0.75 and the progress about 0.16,
        // at half time exactly 0.5. With no seconds at all it jumps straight to 1.
        cast.*progress = 1 - part * part * (3 - 2 * part);
        co_await NextFrame;
    }
    cast.*progress = 1;
}

// ---- What is heard and seen

void FieldMagic::Glow(EntityStats& hero, Color color) {
    OutlineFlash{.fighter = hero.entityController->combatController, .outline = Party().FigureOf(hero).outlinerSpriteRenderer, .color = color, .size = 15, .seconds = 1.75f}.Start();
}

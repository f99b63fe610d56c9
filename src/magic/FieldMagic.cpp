#include "magic/FieldMagic.h"
#include "core/Families.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "world/EntityController.h"

DESCRIBE(FieldMagic);

bool FieldMagic::Has(const std::string& spell) { return Families::Has(StaticInfo(), spell); }

void FieldMagic::Perform(Object& host, const std::string& step) {
    if (Component* family = Families::Find(StaticInfo(), host, step)) family->Call(step);
}

void FieldMagic::Offer(bool (*isHelped)(const EntityStats& hero)) const {
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) if (isHelped(*hero)) Chosen().Add(hero);
}

float FieldMagic::Growth() const {
    const SpellBase& spell = Spell();
    return Clamp(spell.skill_Lvl + float(spell.bonusLevels), 1.f, float(std::max(spell.cappedLevel, 1))) - 1;
}
float FieldMagic::SchoolBonus() const { return GetNumber(Caster(), "mod" + NameOf(Spell().m_MagicType) + "Magic").value_or(0); }

void FieldMagic::Works(int sound) const {
    Cast().spellConditionsMet = true;
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.spellSounds, sound);
    Tracker::ST->leveler->AbilityCheck(Caster().object, 0, Spell().skillName, Caster().toHit, 1, true);
}

// The leader's figure stands for the first of the party.
void FieldMagic::Glow(EntityStats& hero, Color color) {
    const bool leads = Party().allCharacterStats[0] == Handle<EntityStats>(hero);
    const EntityController &body = *hero.entityController, &seen = leads ? *Leader().myEntityController : body;
    OutlineFlash{.fighter = body.combatController, .outline = seen.outlinerSpriteRenderer, .color = color, .size = 15, .seconds = 1.75f}.Start();
}

/*
 * Common steps for spells cast on the battlefield, from offering targets to striking them. The
 * offering methods only set marks and state in Battle() and Abilities(), and the tile that was
 * answered with is read later through ChosenPlace. Cast then makes the caster the sole attacker
 * and adds the school's bonus to addDamageMod, and Strike works with whatever Hits() and
 * addDamageMod hold by that time. Pictures may disappear while a routine waits, so they are tested
 * again each frame.
 */
#include "spells/FieldSpells.h"
#include "core/ScreenHelpers.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "presentation/FadeToNothing.h"
#include "text/LocalizationHelper.h"
#include "world/EntityController.h"

DESCRIBE(FieldSpells);

// ---- Whom

void FieldSpells::OfferEverybody(const std::string& name, const std::string& kind) const {
    const Ref<SpellBase> spell = Spell(name);
    AimAt(*spell);
    spell->usedThisTurn = false;
    Abilities().ShowAttackOptions(Caster().object.Position(), Caster(), true, true, true, kind);
    Await(false);
    // The ring is drawn 0.89 wider than tempMaxRange, so 5 becomes 5.89. A maxRange of zero or
    // less draws none.
    if (spell->maxRange > 0) Abilities().PlaceRangeRing(Caster().object.Position(), Battle().tempMaxRange + 0.89f, {0, 1, 0, 0.149f});
}

void FieldSpells::OfferThoseInSight(const std::string& name) const {
    AimAt(*Spell(name));
    OfferOpponents();
    Await(false);
}

void FieldSpells::OfferPlaces(const char* english) const {
    ClearMarks();
    Battle().castingSpell = Battle().selectTilePosition = true;
    Abilities().ShowEnemyPositions(true, false, false);
    Await(false);
    Battle().abilityActionText = LocalizationHelper::GetPopUp(english, "PopUps_Main");
}

Vec3 FieldSpells::ChosenPlace() const {
    // The target's position counts only when the spell plays itself and there is a target;
    // otherwise it is the place where the pointer was released.
    const Vec3 place = PlaysItself() && Battle().currentTarget ? Battle().currentTarget->Position() : Vec3(Battle().releasedPos);
    return {HalfEven(Vec2(place)), -1};
}

bool FieldSpells::IsInRange(Vec3 tile) const {
    // A straight distance, not a count of steps: with a range of 5, a tile 3 across and 4 up is
    // exactly 5 away and still accepted.
    const bool isInRange = Distance(Vec2(Caster().object.Position()), Vec2(tile)) <= Battle().maxRange + CasterStats().modSpellRange;
    if (!isInRange && !PlaysItself()) Abilities().SayThere(tile, "Out of range");
    return isInRange;
}

bool FieldSpells::IsClear(Vec3 tile) const {
    const Vec3 from = Caster().object.Position();
    const auto wall = Physics::Line(from, tile, Abilities().minorBlockMask);
    if (wall && !PlaysItself()) {
        GF::DrawAngleLines(from, tile);
        GF::XMarkTarget(wall->point);
        Abilities().SayThere(tile, "Something is in the way");
    }
    return !wall;
}

bool FieldSpells::IsInWater(const CombatController& who) const { return who.entityController->inWater && !who.entityStats->isFlying; }

// ---- The spell begins

Ref<SpellBase> FieldSpells::Cast(const std::string& name) const {
    const Ref<SpellBase> spell = Spell(name);
    Take();
    Battle().selectTilePosition = false;
    Battle().castingSpell = true;
    Hits().attackers = {Caster().object};
    if (Victim()) Abilities().CheckFlip(Caster().object.Position().x, Victim()->object.Position().x);
    Caster().InitiateMagicAnimation();
    // The bonus is added here once for the blow, so a spell that begins with Cast must not add it
    // again before Strike.
    Abilities().addDamageMod += SchoolBonus(*spell);
    return spell;
}

// ---- What is seen

Handle<Object> FieldSpells::Leave(const char* picture, Vec3 place) const {
    // The name "spikes" becomes Prefabs/Spells/spikes_1-1. Without such a template the handle is
    // empty, and callers have to test it, as Vanish does.
    const Handle<Object> look = Content::Template(std::string("Prefabs/Spells/") + picture + "_1-1");
    return look ? look->Copy(place) : Handle<Object>();
}

void FieldSpells::Vanish(const Handle<Object>& picture, float speed) const {
    if (!picture) return;
    for (const Handle<FadeToNothing>& part : picture->GetAll<FadeToNothing>(true)) {
        part->minimumFade = 0;
        part->fadeSpeed = speed;
        part->SetEnabled(true);
    }
    // A speed of 2 gives 0.5 here. Speed is a divisor and must be above zero.
    picture->Destroy(1 / speed);
}

Routine FieldSpells::Sweep(Handle<Object> picture, Vec3 goal, float speed) const {
    // MoveTowards stops exactly at the goal, which is why comparing positions can end the loop.
    // With a speed of zero it would never end.
    while (picture && picture->Position() != goal) {
        picture->SetPosition(MoveTowards(picture->Position(), goal, speed * Time::frame));
        co_await NextFrame;
    }
    Vanish(picture, 2);
}

Routine FieldSpells::Flicker(Handle<Object> beam) {
    // The width falls from 1 to 0.05 at 1.7 a second, so the beam lasts about 0.56 seconds. The
    // random factor makes it tremble, but never wider than 1.
    for (float wide = 1; beam && wide > 0.05f; wide -= 1.7f * Time::frame) {
        beam->SetLocalScale({beam->LocalScale().x, std::min(wide * Chance::Real(0.9f, 1.5f), 1.f), 1});
        co_await NextFrame;
    }
    if (beam) beam->Destroy();
}

void FieldSpells::SayResisted(const CombatController& who) const { Abilities().ShowWord(who.object, "Resisted", {1, 1, 1, 1}, 0.375f); }

// ---- What it does

void FieldSpells::Strike(const Ref<SpellBase>& spell, const char* effect, float factor, float damage, bool learns) const {
    // An empty effect name also turns off the flag behind it. The first character is read, so
    // effect must not be null.
    Hits().AttemptMagic({spell}, false, effect, *effect != 0, factor, false, false, damage, 1, learns);
}

bool FieldSpells::IsUndead(const CombatController& who) {
    const FeatController& kind = *who.featController;
    return kind.m_CreatureType == FeatController::CreatureType::Undead || kind.m_CreatureTypeSecondary == FeatController::CreatureTypeSecondary::Undead;
}

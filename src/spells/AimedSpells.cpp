/*
 * The steps that aimed spells share, from the choice of a goal to the picture in flight. The Ask
 * methods offer opponents or tiles; once the goal is known, Begin starts the cast and pays for it.
 * ThoseOnLine returns those it meets in a list of its own, while TakeWhoStandsOn adds to the
 * defenders of the current hits. Throw, Picture and Send make and move what is seen.
 */
#include "spells/AimedSpells.h"
#include "abilities/ProjectileController.h"
#include "core/Services.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/FadeToNothing.h"
#include "text/LocalizationHelper.h"

DESCRIBE(AimedSpells);

// ---- Aim

void AimedSpells::AskForOpponent(const std::string& name) const {
    OfferThoseInSight(name);
    AnswerByItself();
}

static void OfferTiles(CombatAbilities& abilities, CombatController& caster) {
    abilities.ShowAttackOptions(caster.object.Position(), caster, false, false, true, "");
}

void AimedSpells::AskForTile(const std::string& name) const {
    AimAt(*Spell(name));
    OfferTiles(Abilities(), Caster());
    Await(false);
    // Stays set until Begin clears it.
    Battle().selectTilePosition = true;
    AnswerByItself();
    Battle().abilityActionText = LocalizationHelper::GetPopUp("Select a Location", "PopUps_Main");
}

void AimedSpells::AskForAnotherTile(const std::string& name) const {
    TryAgain(name);
    // A battle that plays itself is not shown the tiles a second time.
    if (!PlaysItself()) OfferTiles(Abilities(), Caster());
}

// ---- The cast

Ref<SpellBase> AimedSpells::Begin(const std::string& name, Vec3 goal) const {
    Take();
    // A new list, not an addition: whoever attacked before drops out.
    Hits().attackers = {Caster().object};
    Abilities().CheckFlip(Caster().object.Position().x, goal.x);
    Caster().InitiateMagicAnimation();
    Battle().castingSpell = true;
    Battle().selectTilePosition = false;
    // The price is paid before anything is hit, so the goal must be settled before Begin is
    // called.
    PayForSpell(name);
    return Spell(name);
}

// ---- Whom it meets

List<Handle<Object>> AimedSpells::ThoseOnLine(Vec2 from, Vec2 to) const {
    const List<Handle<Object>> met(newList);
    // The buffers are on only for the line test. All are off afterwards, even those that were on
    // before the call.
    Abilities().DisableAllEntityBuffers(false);
    Abilities().EnableEntityBuffers(true, true, false);
    for (const Physics::Hit& hit : Physics::LineAll(from, to, Layers::Named({"Obstructions", "TransparentFX"}))) {
        const Handle<Object> one = hit.Thing().Parent();
        // What the line hits is a child of the fighter, and one fighter may be hit through
        // several, hence the test for duplicates. The list of the living is asked before the
        // CombatController is used, because walls and scenery may have none.
        if (one && one != Caster().object && Battle().allLivingEntitiesList.Contains(one) && one->Get<CombatController>()->IsPresent() && !met.Contains(one)) met.Add(one);
    }
    Abilities().DisableAllEntityBuffers(false);
    return met;
}

void AimedSpells::TakeThoseAround(Vec3 tile) const {
    Abilities().GetNearbyEntities(Caster(), true, tile, 8, false, true, true, true, Battle().surroundingTiles);
}

void AimedSpells::TakeWhoStandsOn(Vec3 tile) const {
    // An empty tile adds nobody. The list is not emptied here, so calls for several tiles gather
    // their targets.
    if (const Handle<CombatController> one = Abilities().GetEntityAtLocation(tile)) Hits().defenders.Add(one->object);
}

bool AimedSpells::IsRainingHere() {
    const DayNightController& sky = Clock();
    return sky.isRaining && !sky.underGround;
}

// ---- What is seen

ProjectileController& AimedSpells::Throw(const char* look, const Ref<SpellBase>& spell, Vec3 from, Vec3 goal) const {
    const Vec3 way = goal - from;
    ProjectileController& thing = *Content::Template(look)->Copy(from)->Get<ProjectileController>();
    thing.startPosition = from;
    // Only one of the two is set: someone standing on the goal becomes the target, otherwise the
    // place itself is the destination.
    if (const Handle<CombatController> target = Abilities().GetEntityAtLocation(goal)) thing.myTarget = target->object;
    else thing.destination = goal;
    thing.combatAbilities = Abilities();
    thing.thisSpell = spell;
    // Turns radians into degrees: a way of (1, 1) gives 45, straight left 180. The prefab must
    // therefore point to the right when unturned.
    thing.object.SetRotation(Turn::Degrees({0, 0, std::atan2(way.y, way.x) * 57.29578f}));
    Abilities().lastProjectile = thing;
    return thing;
}

Handle<Object> AimedSpells::Picture(const char* look, Vec3 place, float seconds, float size) {
    constexpr float fading = 0.4f;
    const Handle<Object> picture = Content::Template(look)->Copy(place);
    picture->SetLocalScale({size, size, 1});
    for (const Handle<FadeToNothing>& part : picture->GetAll<FadeToNothing>(true)) {
        part->delay = seconds;
        // A speed of 2.5 a second takes full opacity to nothing in the 0.4 seconds that Destroy
        // below waits beyond the delay.
        part->fadeSpeed = 1 / fading;
        part->minimumFade = 0;
        part->SetEnabled(true);
        // At y 3 the order is 4970, at y 2 it is 4980 and so in front.
        if (const Handle<SpriteRenderer> sprite = part->Get<SpriteRenderer>()) sprite->sortingOrder = 5000 - int(place.y * 10);      // before everybody, the nearest first
    }
    picture->Destroy(seconds + fading);
    return picture;
}

Routine AimedSpells::Send(Handle<Object> picture, Vec3 goal, float speed) {
    // The handle is tested anew in every frame, since the picture may be destroyed on its way. The
    // parameters are taken by value because the routine outlives the call that started it.
    for (; picture && !SamePlace(picture->Position(), goal); co_await NextFrame)
        picture->SetPosition(MoveTowards(picture->Position(), goal, speed * Time::frame));
}

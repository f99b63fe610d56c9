/*
 * Sends out a few lights, each of which flies to a creature within walking range and leaves a sign
 * there for a while. SeekingLightsIE calls Search once, creates the lights one after another, then
 * pairs light i with result i. EntityMonitor flies a paired light and ends with MarkOnMap and
 * Vanish; a light without a creature goes straight to Vanish. Time passes between search and
 * arrival, so the flight checks its handles again and again.
 */
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "exploration/PlayerController.h"
#include "magic/FieldMagic.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/SoundNames.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// Small lights that find the nearest creatures to which the party could walk, and mark them on the map.
class SeekingLightsMagic : public FieldMagic {
    DESCRIBED(SeekingLightsMagic, FieldMagic)
    void SeekingLights();

private:
    struct Found { Handle<Object> creature; List<Cell> way; };
    std::vector<Found> Search(int range) const;
    Routine SeekingLightsIE();
    // Handles and way are passed by value because the flight outlasts SeekingLightsIE, and with it
    // the vector that they come from.
    Routine EntityMonitor(Handle<Object> light, Handle<Object> creature, List<Cell> way);
    Routine MarkOnMap(Vec3 place);
    static Routine Vanish(Handle<Object> light, float seconds);
};
DESCRIBE(SeekingLightsMagic, SeekingLights);

static Cell TileOf(const Object& thing) {
    // Rounding comes before the cast, which alone would cut toward zero and put 2.7 on tile 2.
    const Vec2 tile = HalfEven(Vec2(thing.Position()));
    return {int(tile.x), int(tile.y), 0};
}

// More than one cast may be under way.
void SeekingLightsMagic::SeekingLights() {
    Teach(1);
    Works();
    Routine another;
    Begin(another, SeekingLightsIE(), true);
}

Routine SeekingLightsMagic::SeekingLightsIE() {
    const int range = int(Growth()) + 40;
    const std::vector<Found> found = Search(range);
    const List<Handle<Object>> lights(newList);
    // Growth 5 gives int(2.5) + 1 = 3 lights; from Growth 18 on it stays at 10.
    for (int count = Clamp(int(Growth() * 0.5f) + 1, 1, 10); count > 0; --count) {
        lights.Add(Content::Template("Prefabs/Spells/seeking_lights_1-1")->Copy(Leader().object.Position()));
        Sounds().Play(Cues::haloShines);
        co_await Seconds(0.33f);
    }
    for (int i = 0; i < lights.Count(); ++i) {
        Routine flight;
        if (i < int(found.size())) Begin(flight, EntityMonitor(lights[i], found[std::size_t(i)].creature, found[std::size_t(i)].way), true);
        else Begin(flight, Vanish(lights[i], 2), true);             // nobody is left for it
        co_await Seconds(0.3f);
    }
}

// The nearest by foot come first; walls do not count as near.
std::vector<SeekingLightsMagic::Found> SeekingLightsMagic::Search(int range) const {
    const Layers walls = Layers::Named({"Obstructions", "Ceiling", "Gates"});
    const List<Handle<Object>> creatures(newList);
    const List<Cell> goals(newList);
    for (const Handle<EntityController>& creature : Scene().allEntities) {
        if (!creature || !creature->object.IsActiveInScene()) continue;
        const Vec2 place = creature->object.Position();
        // The range limits two things: the straight distance here, and the number of steps once
        // the ways are known.
        if (Distance(place, Vec2(Leader().object.Position())) > float(range) || Physics::At(place, walls)) continue;
        // Both lists grow together, so one index means the same creature in each.
        creatures.Add(creature->object);
        goals.Add(TileOf(creature->object));
    }
    // One search serves all goals. It gets a copy, so that whatever it does with its list,
    // goals[i] below still belongs to creatures[i].
    const FindPathing::Reached ways = Variables().findPaths->FindAllPaths(Leader().myEntityController->entityStats, TileOf(Leader().object), {}, false, false, goals.Copy());
    std::vector<Found> found;
    for (int i = 0; i < creatures.Count(); ++i)
        if (const List<Cell> way = ways.To(goals[i]).path; !way.IsEmpty() && way.Count() <= range) found.push_back({creatures[i], way});
    // Being stable, the sort leaves creatures with equally long ways in scene order: lengths 12,
    // 5, 5 become 5, 5, 12 with the two fives unswapped.
    std::ranges::stable_sort(found, {}, [](const Found& one) { return one.way.Count(); });
    return found;
}

// Along the way that the party would take, and after the creature if that has moved meanwhile.
Routine SeekingLightsMagic::EntityMonitor(Handle<Object> light, Handle<Object> creature, List<Cell> way) {
    if (const Ref<Clip> sound = Sounds().ClipOf(Cues::forcePushes)) Cast().Run(GF::PlayDelayedSound(sound, 1, 1.8f));
    co_await Seconds(1.3f);
    // The step rises inside the loop, when a goal is reached. With a way of 3 tiles, steps 0 to 2
    // lead to the tiles and step 3 follows the creature, whose position is read anew each frame;
    // arriving there makes it 4, which ends the loop.
    for (int step = 0; light && creature;) {
        const Vec3 goal = step < way.Count() ? Vec3(float(way[step].x), float(way[step].y), -1) : Vec3(Vec2(creature->Position()), -1);
        light->SetPosition(MoveTowards(light->Position(), goal, 6 * Time::frame));
        if (SamePlace(light->Position(), goal) && ++step > way.Count()) break;
        co_await NextFrame;
    }
    if (!light || !creature) co_return;
    Cast().Run(MarkOnMap(creature->Position()));
    const Routine end = Vanish(light, 0);
    co_await end;
}

Routine SeekingLightsMagic::Vanish(Handle<Object> light, float seconds) {
    // With 0 seconds the light stays visible until it goes; with a longer wait it is hidden at
    // once and the sound comes at the end.
    if (light) light->Get<SpriteRenderer>()->SetEnabled(seconds == 0);
    co_await Seconds(seconds);
    if (!light) co_return;
    light->Get<SpriteRenderer>()->SetEnabled(false);
    Sounds().Play(Cues::lightSeeks);
    light->Destroy(1);
}

Routine SeekingLightsMagic::MarkOnMap(Vec3 place) {
    // The place is a copy taken on arrival, so the sign does not follow the creature.
    const Handle<Object> sign = Content::Template("Prefabs/Highlighters/seekingLightsMapMarker")->Copy(place);
    co_await Seconds(15);
    if (sign) sign->Destroy();
}

/*
 * Shows ways on the ground for two talents: blue paths to nearby exits, and trails to nearby
 * creatures of a chosen kind. Both collect their goals, get the paths from a single WaysTo call,
 * and lay them out over several frames. TalentVeriviv starts at once, while tracking has two
 * phases: TalentVevura opens the choice, and TalentVevuraPhase2 takes the pressed picture, removes
 * the old tracks and starts TalentVevuraIE.
 */
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/MonsterBase.h"
#include "core/Parts.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "magic/AbilityDetails.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "ui/MapController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/WaypointChecker.h"
#include <cmath>

// A straight distance from the leader, not a count of steps; a thing exactly 50 away is still
// near.
static constexpr float farthest = 50;

static Cell TileAt(Vec2 place) {
    const Vec2 tile = HalfEven(place);
    return {int(tile.x), int(tile.y), 0};
}
// Gives the tile's own coordinates, not the place that it was made from: 3.4 becomes tile 3 and
// comes back as 3.0.
static Vec2 PlaceOf(Cell tile) { return {float(tile.x), float(tile.y)}; }
static bool IsNear(const Object& thing) { return Distance(Vec2(thing.Position()), Vec2(Leader().object.Position())) <= farthest; }

static FindPathing::Reached WaysTo(const List<Cell>& goals) {
    return Variables().findPaths->FindAllPaths(Leader().myEntityController->entityStats, TileAt(Leader().object.Position()), {}, false, false, goals);
}

// ---- The ways out

void AbilityDetails::TalentVeriviv() {
    using Place = DayNightController::LocationState;
    const Place place = Clock().m_locationState;
    // Leaves before the sound, so outside these two kinds of place, or without exits, the talent
    // stays silent.
    if (Scene().exitList.IsEmpty() || (place != Place::Underground && place != Place::Indoor)) return;
    Run(TalentVerivivIE());
    Sounds().Play(Cues::trackIsFound, 0.75f);
}

// Where nobody can stand, the way ends beside it.
static List<Cell> WayTo(const FindPathing::Reached& ways, Vec2 exit) {
    if (ways.Has(TileAt(exit))) return ways.To(TileAt(exit)).path;
    List<Cell> shortest(newList);
    for (const Vec2 tile : GF::GetAdjacentTiles(Leader(), exit, false))
        if (const List<Cell> way = ways.To(TileAt(tile)).path; !way.IsEmpty() && (shortest.IsEmpty() || way.Count() < shortest.Count())) shortest = way;
    return shortest;
}

Routine AbilityDetails::TalentVerivivIE() {
    const List<Vec2> exits(newList);
    const List<Cell> goals(newList);
    for (const Handle<Object>& exit : Scene().exitList) {
        if (!IsOn(exit) || !IsNear(*exit)) continue;
        // Positions are kept instead of handles, so the frames that pass below cannot leave an
        // exit dangling.
        exits.Add(exit->Position());
        goals.Add(TileAt(exit->Position()));
    }
    const FindPathing::Reached ways = WaysTo(goals);
    for (const Vec2 exit : exits) {
        co_await EndOfFrame;
        const List<Vec2> points(newList);
        for (const Cell tile : WayTo(ways, exit)) points.Add(PlaceOf(tile));
        GF::MakeHighlightPath(points, true, {0, 0, 1, 1});
    }
}

// ---- Tracks

void AbilityDetails::TalentVevura() {
    Leader().abilityTicker = 10;                    // only a choice uses it up
    // A single kind with kills is enough to open the choice; the warning comes if the loop finds
    // none.
    for (const Ref<MonsterBase>& monster : Saved()._knownMonsters) if (monster->kills != 0) return Party().PopulateMonsterChoicesVevura();
    Variables().WarnParty("Nothing to Track yet");
}

// The picture that was pressed says which kind: "temp/Monster/cave_rat_1-1".
void AbilityDetails::TalentVevuraPhase2(Handle<Object> buttonName) {
    // The kind is the third part, and at() throws if a name has fewer. It is copied into a string
    // because the part is a view into the button's name, while the routine goes on for many
    // frames.
    const std::string monster(Parts(buttonName->name).at(2));
    // A reference, so Clear empties the map's own list, after the objects in it are destroyed.
    const List<Handle<Object>>& before = Tracker::ST->mapController->tracks;
    for (const Handle<Object>& track : before) if (track) track->Destroy();
    before.Clear();
    Party().CloseCharacterSelect();
    UseUp();
    Sounds().Play(Cues::windRises, 0.75f);
    Run(TalentVevuraIE(monster));
}

Routine AbilityDetails::TalentVevuraIE(std::string monsterName) {
    MapController& map = *Tracker::ST->mapController;
    map.trackingList.Clear();
    const List<Handle<Object>> creatures(newList);
    const List<Cell> goals(newList);
    for (const Handle<EntityController>& creature : Scene().allEntities) {
        // Part of the name is enough: any active creature whose name contains "cave_rat_1-1" is
        // tracked.
        if (!creature || !creature->object.IsActiveInScene() || creature->object.name.find(monsterName) == std::string::npos) continue;
        if (creature->entityStats->isFlying || !IsNear(creature->object)) continue;
        creatures.Add(creature->object);
        goals.Add(TileAt(creature->object.Position()));
    }
    const FindPathing::Reached ways = WaysTo(goals.Copy());
    for (int i = 0; i < creatures.Count(); ++i) {
        co_await EndOfFrame;
        // Frames have passed since the search, so the creature may be gone. If it has merely
        // moved, the trail still ends at the tile where it stood then.
        if (!creatures[i]) continue;
        const List<Cell> way = ways.To(goals[i]).path;
        for (int step = 0; step < way.Count(); ++step) {
            const Vec2 place = PlaceOf(way[step]);
            const Handle<WaypointChecker> track = GF::DropTrail(Vec3(place), {1, 1, 1, 1}, 999, 1, false);
            track->trail = true;
            // Every track of one creature bears the same number, counting from 1. A creature that
            // vanished leaves a gap, so the third stays 3.
            track->myIndex = i + 1;
            map.trackingList.Add(track);
            if (step > 0) {
                const Vec2 back = PlaceOf(way[step - 1]) - place;
                // The vector points back to the previous tile, and the 90 degrees make walking up
                // (+y) a turn of 0. Walking right gives back = (-1, 0), thus 180 + 90 = 270. The
                // first tile has no predecessor and keeps the rotation it was dropped with.
                track->object.SetRotation(Turn::Degrees(std::atan2(back.y, back.x) * 57.29578f + 90));
            }
            co_await EndOfFrame;
        }
    }
}

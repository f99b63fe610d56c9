/*
 * Casts lines from one tile to the offsets of a ring and uncovers the tile where a line meets fog.
 * DetectFog is the timed way in: for each pass it writes a ring to the shared fogTestLocations,
 * and InstantFogDetection hands those offsets one by one to LookToward. A run ends by setting
 * fogDamper to zero, and no new run gets past its first check until the damper is back at 0.1.
 */
#include "exploration/PlayerController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"
#include "world/SceneController.h"

static Wait For(float seconds) { return seconds == PlayerController::untilFrameEnds ? EndOfFrame : RealSeconds(seconds); }

Routine PlayerController::DetectFog(float timesToRun, float delayTime, float checkInterval, Cell whereToCheckFrom) {
    const Handle<SceneController> scene = SceneController::sceneController;
    if (fogDamper < 0.1f || !scene->fogBlockerTilemap) co_return;
    co_await For(delayTime);
    // Read after the delay, so the lines start where the leader stands by then, not where it stood
    // at the call.
    if (whereToCheckFrom == leadersTile) whereToCheckFrom = {int(HalfEven(posVec2.x)), int(HalfEven(posVec2.y)), 0};
    while (Time::scale == 0) co_await EndOfFrame;
    GameVariables& game = Variables();
    for (int pass = 0; float(pass) < timesToRun; ++pass) {
        if (!scene) co_return;                          // the party has left: the tile means nothing in the next one
        // The ring is replaced only in passes 0 to 2; a longer run would go on with the third one.
        if (pass == 0) game.fogTestLocations = game.fogRingTestLocationsDark;
        if (pass == 1) game.fogTestLocations = game.fogRingTestLocationsNight;
        if (pass == 2) game.fogTestLocations = game.fogRingTestLocationsDay;
        InstantFogDetection(true, whereToCheckFrom);
        co_await For(checkInterval);
    }
    fogDamper = 0;
}

void PlayerController::InstantFogDetection(bool fadeOut, Cell whereToCheckFrom) {
    for (const Cell offset : Variables().fogTestLocations) LookToward(offset, fadeOut, whereToCheckFrom);
}

// From the edge that the line met into the tile behind it.
static float Behind(float edge, int way) {
    if (way == 0) return edge + 0.05f;
    // Going right, an edge at 4.5 gives 5.0, the middle of the next tile. An edge on a whole
    // number is such a middle already, and half a tile more could round into the wrong one.
    const float step = edge == HalfEven(edge) ? 0.05f : 0.5f;
    return edge + (way < 0 ? -step : step);
}

// A cell's index is one less than the coordinate of its middle: cell 4 lies around 5. LookToward
// subtracts that 1 again.
static Vec3 MiddleOf(Cell cell) { return {float(cell.x + 1), float(cell.y + 1), float(cell.z)}; }
static bool IsRock(Cell cell) { return bool(Physics::At(MiddleOf(cell), Layers::Named({"Ceiling"}))); }

void PlayerController::LookToward(Cell offset, bool fadeOut, Cell from) {
    const Handle<SceneController> scene = SceneController::sceneController;
    if (!scene || !scene->fogBlockerTilemap) return;
    Tilemap& fog = *scene->fogBlockerTilemap;
    const Handle<Object> grid = fog.object.Parent();
    const Vec3 origin = grid ? grid->Position() : Vec3();
    const int dx = offset.x + int(HalfEven(origin.x)), dy = offset.y + int(HalfEven(origin.y)), z = from.z + offset.z + int(HalfEven(origin.z));
    const auto hit = Physics::Line({float(from.x), float(from.y)}, {float(from.x + dx), float(from.y + dy)}, scanMask);
    if (!hit) return;
    const bool isFog = hit->Thing().name == "FogBlocker", isCeiling = hit->Thing().name == "Ceiling";
    if (!isFog && !(isCeiling && (dx == 0 || dy == 0))) return;         // what a ceiling covers is seen only straight ahead

    const Cell cell{int(HalfEven(Behind(hit->point.x, dx))) - 1, int(HalfEven(Behind(hit->point.y, dy))) - 1, z == -1 ? 0 : z};
    const GameVariables& game = Variables();
    const Handle<Object> fading = !fadeOut ? nullptr : isFog && scene->hasUnderlayment ? game.fogReplacer2 : game.fogReplacer;
    const auto lift = [&](Cell place) {
        // Only a tile that Uncover reports as lifted gets a fading copy.
        if (scene->Uncover(place) && fading) fading->Copy(MiddleOf(place))->SetActive(true);
    };
    lift(cell);
    // The rim of the rock above a wall is seen with the wall, not tile by tile wherever somebody looks straight up.
    if (const Cell above{cell.x, cell.y + 1, cell.z}; isFog && IsRock(above) && !IsRock(cell)) lift(above);
}

#include "exploration/PlayerTrail.h"
#include "combat/CombatController.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/Database.h"
#include "lifecycle/StatTracker.h"
#include "magic/SpellDetails.h"
#include "platform/Input.h"
#include "platform/Log.h"
#include "platform/Material.h"
#include "platform/NotBuilt.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(PlayerTrail);

// ---- The way

void PlayerTrail::CountTheWay() {
    const float step = Distance(Vec2(object.Position()), Vec2(lastPos));
    distanceChecker += step;
    if (distanceChecker < 2) {                      // farther in one frame it did not walk
        VariableBase& progress = *Tracker::ST->gameVariables->myVariables;
        progress.tiredness += step / 500;
        StatTracker& counts = *progress.statTracker;
        counts.tilesTraversed += step;
        for (int i = 0; i < std::min(3, progress.allAchievements.Count()); ++i) {
            AchievementBase& achievement = *progress.allAchievements[i];
            if (achievement.completed || achievement.tallyRecieved >= counts.tilesTraversed) continue;
            achievement.tallyRecieved = counts.tilesTraversed;
            achievement.CheckTally();
        }
    }
    lastPos = object.Position();
}

void PlayerTrail::LeaveTrail() {
    if (distanceChecker <= 0 || (distanceChecker < distanceThreshold && !(distanceChecker >= 0.01 && combatSafety > 0.25f))) return;
    distanceChecker = 0;
    followList.Insert(0, object.Position());
    if (dropFollowSpots && findPaths->testPrefab) findPaths->testPrefab->Copy(object.Position())->SetActive(true);
    while (followList.Count() > 25) followList.RemoveAt(followList.Count() - 1);
}

void PlayerTrail::CompressTrail() {
    const List<Handle<Object>>& members = Tracker::ST->partyController->partyMembers;
    if (!currentlyMoving || followList.Count() < 5 || members.Count() < 2 || Distance(Vec2(members[1]->Position()), Vec2(object.Position())) <= 0.25f) return;
    for (int i = 1; i < followList.Count(); ++i) followList[i] = MoveTowards(followList[i], followList[i - 1], float(i) * 0.05f);
}

// ---- In the picture

void PlayerTrail::SetCharacterLayer() {
    const int order = int(HalfEven(object.Position().y * -100)) + 61;
    mySpriteRenderer->sortingOrder = order;
    const ToggleLight& torch = *toggleLight;
    for (const Handle<SpriteRenderer>& above : {myEntityController->waterOverlay, torch.torchRenderer, torch.torchGlow, torch.torchAnimation}) if (above) above->sortingOrder = order + 1;
}

void PlayerTrail::MatchPictures() {
    const List<Handle<EntityController>>& members = Tracker::ST->partyController->allCharacterControllers;
    EntityController& body = *myEntityController;
    if (const Handle<SpriteRenderer> outline = body.outlinerSpriteRenderer; outline && !members.IsEmpty() && members[0]->outlinerSpriteRenderer) {
        const SpriteRenderer& model = *members[0]->outlinerSpriteRenderer;
        outline->SetEnabled(model.IsEnabled());
        if (const Material* shown = model.IsEnabled() ? model.ShownMaterial() : nullptr) outline->OwnMaterial().SetColor("_OutlineColor", shown->GetColor("_OutlineColor"));
    }
    const std::string name = mySpriteRenderer->sprite ? mySpriteRenderer->sprite->name : "";
    animationNumber = ReadWhole(std::string_view(name).substr(name.rfind('_') + 1)).value_or(0);
    if (mySpriteMask && animationNumber < mySprites.Count()) mySpriteMask->sprite = mySprites[animationNumber];
    body.currentAnimationNum = animationNumber;
    body.rippleTimer -= Time::frame;
    if (body.inWater && currentlyMoving) body.MakeRipples();
    if (torchImage && mySpriteRenderer->sprite) {
        const Vec3 hand = GF::CalculateSpritePosition(*myEntityController->entityStats, *mySpriteRenderer, mySprites);
        torchImage->SetLocalPosition(hand);
        if (mySpriteMask) mySpriteMask->object.SetLocalPosition(hand);
    }
}

// Brutes are drawn larger than they are: between two frames of the game they have their own size again.
static void Resize(EntityController& it, float size, float lift) {
    it.object.SetLocalScale({size, size, 1});
    it.object.SetPosition(it.object.Position() + Vec3(0, lift));
    if (it.waterOverlay) it.waterOverlay->object.SetLocalScale({1, size, 1});
    it.combatController->wasOffsetThisFrame = size != 1;
}

void PlayerTrail::GrowBrutes() {
    for (const Handle<EntityController>& it : SceneController::sceneController->allEntities)
        if (it && it->combatController && it->entityState->forcedBrute > 0 && !it->combatController->wasOffsetThisFrame)
            Resize(*it, it->entityState->forcedBrute + 1, it->entityState->forcedBrute * 0.5f);
}

void PlayerTrail::ShrinkBrutes() {
    for (const Handle<EntityController>& it : SceneController::sceneController->allEntities)
        if (it && it->combatController && it->combatController->wasOffsetThisFrame) Resize(*it, 1, it->entityState->forcedBrute * -0.5f);
}

// ---- Keys and wheel

void PlayerTrail::CheckQuickKeys() {
    const bool saves = Input::WasPressed(KeyCode::F5), loads = Input::WasPressed(KeyCode::F9);
    UIController& shown = *uiController;
    if ((!saves && !loads) || (saves && shown.disarmController && shown.disarmController->IsActiveInScene())) return;
    if (shown.upperLeftButtons.IsEmpty() || !shown.upperLeftButtons[0]->IsActiveInScene() || shown.AreSettingsOpen()) return;
    const SceneController& scene = **SceneController::sceneController;
    if (scene.dialogueOpen || scene.cutsceneWithCombat || (shown.inputScroll && shown.inputScroll->IsActiveInScene())) return;
    Log::Line("Canceling Spell Casting from Toggle Settings");
    Tracker::ST->spellDetails->CancelSpellsCasting();
    if (IsClickingOff() || partyController->spreading) return;
    if (saves) database->SaveQuickly();
    else database->LoadQuickly();
}

void PlayerTrail::SetScrollWheelNumbers() {
    const float wheel = Input::Axis("Mouse ScrollWheel");
    gameVariables->mouseWheelTicks = wheel > 0 ? 1 : wheel < 0 ? -1 : 0;
    if (wheel != 0) uiController->ScrollLists(wheel > 0 ? -1 : 1);
}

void PlayerTrail::SetLastSpellSprite() { notBuilt("PlayerController::SetLastSpellSprite"); }
void PlayerTrail::RemoveExtraBlockers() { notBuilt("PlayerController::RemoveExtraBlockers"); }

// ---- Fog

static constexpr float untilFrameEnds = 9999;

Routine PlayerTrail::DetectFog(float timesToRun, float delayTime, float checkInterval, Cell whereToCheckFrom) {
    if (fogDamper < 0.1f || !SceneController::sceneController->fogBlockerTilemap) co_return;
    if (delayTime == untilFrameEnds) co_await EndOfFrame;
    else co_await RealSeconds(delayTime);
    const Cell here{int(HalfEven(posVec2.x)), int(HalfEven(posVec2.y)), 0};
    if (whereToCheckFrom == Cell{9999, 9999, 9999}) whereToCheckFrom = here;
    while (Time::scale == 0) co_await EndOfFrame;
    GameVariables& game = *Tracker::ST->gameVariables;
    for (int pass = 0; float(pass) < timesToRun; ++pass) {
        if (pass < 3) game.fogTestLocations = pass == 0 ? game.fogRingTestLocationsDark : pass == 1 ? game.fogRingTestLocationsNight : game.fogRingTestLocationsDay;
        InstantFogDetection(true, whereToCheckFrom);
        if (checkInterval == untilFrameEnds) co_await EndOfFrame;
        else co_await RealSeconds(checkInterval);
    }
    fogDamper = 0;
}

// From the point where the line met the fog a little further on, into the tile behind its edge
static float Nudge(int way, float point) {
    if (way == 0) return 0.05f;
    const float side = way > 0 ? 1 : -1;
    return side * (point == HalfEven(point) ? 0.05f : 0.5f);
}

void PlayerTrail::InstantFogDetection(bool fadeOut, Cell whereToCheckFrom) {
    const GameVariables& game = *Tracker::ST->gameVariables;
    for (const Cell offset : game.fogTestLocations) {
        const Handle<SceneController> scene = SceneController::sceneController;
        if (!scene || !scene->fogBlockerTilemap) return;
        Tilemap& fog = *scene->fogBlockerTilemap;
        const Handle<Object> grid = fog.object.Parent();
        const Vec3 origin = grid ? grid->Position() : Vec3();
        const Cell target{whereToCheckFrom.x + offset.x + int(HalfEven(origin.x)), whereToCheckFrom.y + offset.y + int(HalfEven(origin.y)), whereToCheckFrom.z + offset.z + int(HalfEven(origin.z))};
        const int dx = target.x - whereToCheckFrom.x, dy = target.y - whereToCheckFrom.y;
        const auto hit = Physics::Line({float(whereToCheckFrom.x), float(whereToCheckFrom.y)}, {float(target.x), float(target.y)}, scanMask);
        if (!hit) continue;
        const bool isFog = hit->Thing().name == "FogBlocker";
        if (!isFog && (hit->Thing().name != "Ceiling" || (dx != 0 && dy != 0))) continue;     // ceilings give way only straight ahead
        const Cell cell{int(HalfEven(hit->point.x + Nudge(dx, hit->point.x))) - 1, int(HalfEven(hit->point.y + Nudge(dy, hit->point.y))) - 1, target.z == -1 ? 0 : target.z};
        if (!fog.HasTile({cell.x, cell.y, 0})) continue;
        fog.SetTile({cell.x, cell.y, 0}, nullptr);
        scene->fogBlockerRemovedList.Add(cell);
        const Handle<Object> fading = isFog && scene->hasUnderlayment ? game.fogReplacer2 : game.fogReplacer;
        if (fadeOut && fading) fading->Copy(Vec3(float(cell.x + 1), float(cell.y + 1), float(cell.z)))->SetActive(true);
    }
}

#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class Button;
class Camera;
class Clip;
class Image;
class SpriteRenderer;
class Sprite;
class TextGraphic;
class Tile;
class Tilemap;
class WaypointChecker;

// The map of the place where the party is, with signs for the party, doors, ways out and what was found. The world stands still
// behind it. The player moves over it by pointer, fingers, keys and pad, and may set a goal for the party to walk to. Its sources
// are named below, each with what it does.
class MapController : public Component {
    DESCRIBED(MapController)

    // ---- MapController.cpp
    // Opens and closes it, moves over it, near and far.
    FIELD(bool, inMap);                             // it is open
    FIELD(Handle<Object>, view);                    // what the map sees with, and its signs
    FIELD(Handle<Camera>, thisCamera);
    FIELD(Handle<TextGraphic>, mapName);
    NEEDED(Handle<Tilemap>, blank);                 // covers grounds where the party is not
    FIELD(Ref<Tile>, blankTile);
    FIELD(Handle<Object>, mapCenter);               // where tutorials point
    FIELD(float, dragOrthMultiplier, 540);          // pixels of the screen for each unit, at size 1: so it stays under the pointer
    FIELD(bool, joystickAtRest);                    // since it was opened: a stick that is held then does not move it
    FIELD(Handle<Object>, middle);                  // marked for those who have no pointer: there the flag will stand
    FIELD(Handle<Object>, fakeWayPoint);            // a pointer for those who have none
    FIELD(Ref<Clip>, unfolds);
    FIELD(Ref<Clip>, folds);

    void ToggleMap();                               // unless the player is busy with something else
    void Close();                                   // at once, whatever the player does
    void CloseDelay();                              // with the end of the frame: the press that did it means nothing else

    void Update() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override { mousePressed = false; }

    // ---- MapSigns.cpp
    // What the map tells besides the ground.
    FIELD(Handle<Tilemap>, signs);
    FIELD(Handle<Tilemap>, smallSigns);             // on top of others
    FIELD(Ref<Tile>, playerPositionTile);
    FIELD(Ref<Tile>, charPositionTile);             // a hero who waits or trains here
    FIELD(Ref<Tile>, greenHighLightTile);           // a door
    FIELD(List<Ref<Tile>>, exitTiles, newList);     // in the order of LoadNewArea::ExitDirection
    FIELD(List<Ref<Tile>>, stashTiles, newList);    // 1 a container; 2 a plant that grows back, 3 any other; 4 a spent vein, 5 any other; 6 on what grows back
    FIELD(Handle<TextGraphic>, secretsFoundText);   // "2 / 5"
    FIELD(Handle<TextGraphic>, oreFoundText);

    void PlaceMapTileMarkers();
    void DestroyMapTileMarkers();
    void ShowSecretsFound() const;

    // ---- MapGoal.cpp
    // Where the party is to go, and the way there as a trail of dots. The goal is given up where the party arrives, fights, or
    // is led by a script.
    FIELD(Handle<Button>, waypointButton);          // the next press on the map sets the goal
    FIELD(Handle<Button>, walkerButton);            // there it goes
    FIELD(Ref<Sprite>, upMarker);                   // on the first of the two: at rest, and armed
    FIELD(Ref<Sprite>, downMarker);
    FIELD(Ref<Clip>, arms);
    FIELD(Ref<Clip>, disarms);
    FIELD(Ref<Clip>, sets);
    FIELD(Ref<Clip>, removes);
    FIELD(Handle<Object>, wayPointMarker);          // to be copied
    FIELD(Handle<Object>, wayPoint);                // none: there is no goal
    FIELD(Handle<Object>, waypointIndicator);       // shown while there is one
    NEEDED(Handle<WaypointChecker>, dropTrail);     // to be copied for every dot of the way on the map
    FIELD(Handle<WaypointChecker>, dropTrack);      // and of tracks on the ground
    FIELD(List<Handle<Object>>, trails, newList);
    FIELD(List<Handle<Object>>, tracks, newList);
    FIELD(List<Handle<WaypointChecker>>, wayPointList, newList);        // the dots from the goal on, and then the goal
    FIELD(List<Vec2>, movementList, newList);       // the way, from the goal back to the leader
    FIELD(bool, placeMarker);                       // armed

    void PrepareToDropMarker();                     // arms it, or not
    void PlaceMarker();                             // where the pointer is; not on what nobody has seen
    void PlacemMarkerAndGo();
    void WalkToWaypoint();                          // and closes the map
    void CancelMaker();                             // gives the goal up

    // Nobody asks for these.
    FIELD(List<Handle<WaypointChecker>>, trackingList, newList);        // the tracks on the ground

private:
    // ---- MapController.cpp
    void Open();
    void ShowMap(bool isShown) const;
    void ShowKeys(bool areUsed) const;
    void WatchHands() const;
    void Hide(const Handle<Object>& thing);
    void Hide(const Handle<SpriteRenderer>& picture);
    void HideMoving();
    void CoverGroundsApart();
    void Measure();
    void LookAt(Vec3 place) const;                  // no farther than something is drawn
    Box drawn_;
    void Zoom(float by);
    void FingerMonitor();
    void Pan();
    void ReadPad();
    void LetGo(bool setsGoal);
    Vec2 Pointer() const;                           // pads and keys point at the middle
    Routine CloseAtEnd(bool walks);
    Vec3 dragOrigin, cameraOrigin;
    float previousDistance = 0;                     // between two fingers; 0: there are not two
    bool mousePressed = false, lockOutDrag = false, dragged = false;
    bool areHandsFree = false;                      // of the press that opened it
    std::vector<Handle<Object>> hiddenThings;
    std::vector<Handle<SpriteRenderer>> hiddenPictures;

    // ---- MapSigns.cpp
    void Put(const Handle<Tilemap>& layer, Vec2 place, const Ref<Tile>& sign) const;
    void PlaceStash(const class StashController& container) const;

    // ---- MapGoal.cpp
    void Arm(bool isArmed);
    void RemoveGoal();
    bool FindPathToWaypoint();
    void DropTrail();
    Vec2 PointedAt() const;
};

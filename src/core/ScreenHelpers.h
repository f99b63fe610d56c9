#pragma once
#include "platform/References.h"
#include "platform/Routine.h"
#include "platform/Values.h"

class AudioSource;
class Camera;
class Clip;
class CombatController;
class Element;
class EntityStats;
class Object;
class Sprite;
class SpriteRenderer;
class WaypointChecker;

// What the screen shows where, and short signs upon it: outlines, flashes, lines, marks and sounds. A routine runs on whoever
// starts it, and ends with it.
namespace GF {

// ---- From the screen to the world. Points beside the screen count as its nearest edge.

Vec3 SafeScreenToWorldPoint(const Camera& camera, Vec3 screenPoint);
Vec3 GetScreenPos(Vec3 screenPoint);                                // the tile that the main camera shows there
Vec3 GetScreenPosMap(Vec3 screenPoint);                             // and the camera of the map
Vec3 GetTrueScreenPos(Vec3 screenPoint);                            // the very point
Vec2 GetScreenCenter();

// ---- Interface elements

constexpr Color ChoiceColor(bool isChosen) { return isChosen ? Color{1, 1, 1, 1} : Color{0.6f, 0.6f, 0.6f, 1}; }     // of tabs, and of one among several
void SetPivot(Handle<Element> element, Vec2 pivot);                 // the element stays where it is

// ---- Pictures

// Where something held belongs on a body, by the pivot that `maskSprites` have for the frame that the body now shows, or for one
// further on.
Vec3 CalculateSpritePosition(const EntityStats& wielder, const SpriteRenderer& body, const List<Ref<Sprite>>& maskSprites, int framesAhead = 0);

void SetOutline(SpriteRenderer& renderer, Color color, float size, float alpha);
Handle<SpriteRenderer> AddOutliner(CombatController& cC);           // one more around it, in step with its picture

// All in real time. The outline `sR` takes the picture of the combatant, or of the projectile that it belongs to. A hidden
// combatant has none. When the time is over, the outline may go or fade, or stays.
Routine ActivateOutlineFlash(float delay, Handle<CombatController> cC, Handle<SpriteRenderer> sR, Color outlineColor, float outlineSize, float alphaValue,
                             float duration, bool turnOffAtEnd, bool fadeAway, float fadeSpeed, float fadeStart, float fadeEnd);
Routine FadeOutline(Handle<SpriteRenderer> sR, float speed, float amountToFadeIn, float startingFade);
Routine ScreenFlash(Color flashColor);
// With `rebound` it gets back the size that it had.
Routine ChangeSizeOverTime(Handle<Object> objectToScale, float speed, float targetSize, float inbetweenDelay, bool rebound);

// ---- Lines and marks in the world

inline constexpr float forever = 9999;
Handle<Object> DrawLine(Vec3 start, Vec3 end, Color color, float width, bool fadeAway, float duration);     // in seconds
void MakeHighlightPath(const List<Vec2>& pathToHighlight, bool fadeAway, Color color);
void DrawAngleLines(Vec3 start, Vec3 end);                          // a cone for a moment: the wider, the farther the end
void XMarkTarget(Vec3 place);
Handle<WaypointChecker> DropTrail(Vec3 place, Color trailColor, int trailLayer, float trailSize, bool forMap);      // on the map, or as a track

// ---- Sounds, at a part of the player's volume

void PlayRandomSound(AudioSource& source, const List<Ref<Clip>>& clips, float volume, int startingIndex);
Routine PlayDelayedSound(Ref<Clip> clip, float volume, float delayTime);

Vec3 CubeBezier3(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);

// Nobody asks for these.
Box GetWorldRect(const Element& element);
bool RectContainsAnother(const Element& outer, const Element& inner, float extendedLimits);     // above and below by so much more
Box CalculateBounds(const Element& element, float uiScaleFactor);   // around it and its direct children
void DrawLineBetweenPoints(Vec2 point1, Vec2 point2);               // from a speech to its speaker

} // namespace GF

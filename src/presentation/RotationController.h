#pragma once
#include "platform/Component.h"

class Element;
class Image;
class Sprite;

// The sun or a moon on its dial. The clock moves its mark around the centre; the dial knows where that stands: above the centre it
// has risen, and far enough out it is in the north, east, south or west.
class RotationController : public Component {
    DESCRIBED(RotationController)
    FIELD(Handle<Image>, rotaterImage);
    NEEDED(Handle<Element>, rotaterImagePos);               // the mark
    FIELD(Vec3, rotaterRotationAxis);                       // the centre
    FIELD(float, rotaterRotateAngle);                       // in radians; 0 is up
    FIELD(bool, tiedToDayCycle);
    FIELD(bool, tiedToGlobalTime);
    FIELD(float, rotateSpeed);                              // radians a day
    FIELD(bool, north);
    FIELD(bool, east);
    FIELD(bool, south);
    FIELD(bool, west);
    FIELD(bool, neutral);                                   // none of these
    FIELD(bool, risen, true);
    FIELD(bool, set);
    FIELD(List<Ref<Sprite>>, directionSprites, newList);    // north, south, east, west, neutral
    FIELD(List<Ref<Sprite>>, riseFallSprites, newList);

    // How far out the directions begin. Each moonstone that the party finds brings them nearer.
    FIELD(float, fixer, 1);
    FIELD(float, moonstoneScaler, 0.9f);
    FIELD(float, percentToDist, 0.9f);

    void Update() override;
    void SetVisibility();                                   // after panels opened or closed
    void DetermineMoonEffects();                            // of what the heroes wear
    float Height() const;                                   // of the mark above the centre

    // Nobody asks for these.
    FIELD(Handle<Object>, rotaterObject);

private:
    void LookAround();
    void Rise(bool up);
    Handle<Object> Gem() const;
};

/*
 * Turns an object and changes its scale each frame until startScale reaches endScale, then
 * destroys it or leaves it still.
 */
#include "presentation/LevelUpEffect.h"
#include "platform/Log.h"
#include "platform/Time.h"

DESCRIBE(LevelUpEffect);

void LevelUpEffect::Start() { startScale = object.LocalScale().x; }

void LevelUpEffect::Update() {
    if (increase ? startScale >= endScale : startScale <= endScale) {
        if (destroyOnEnd) object.Destroy();
        return;
    }
    object.SetLocalScale({startScale, startScale, 1});
    rotateNum = Blend(rotateNum, 1, Time::scale * rotateSpeed);
    // Speed goes with the square of the size: with scaleSpeed 5 it is 20 a second at size 2.
    if (increase) startScale += startScale * startScale * scaleSpeed * Time::frame;
    else {
        startScale -= scaleSpeed * Time::frame;
        Log::Line(startScale);
    }
    object.SetLocalRotation(object.LocalRotation() * Turn::Degrees(rotateNum));
}

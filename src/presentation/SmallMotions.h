#pragma once
#include "platform/Component.h"

// Floats up and down around its place, slower near each end.
class BobController : public Component {
    DESCRIBED(BobController)
    FIELD(bool, bobUp);
    FIELD(bool, bobDown, true);
    FIELD(Vec3, startVec);
    FIELD(Vec3, upVec);                             // as authored: how far up and down; then the places themselves
    FIELD(Vec3, downVec);
    FIELD(float, bobUpSpeed, 0.65f);
    FIELD(float, bobDownSpeed, 1);
    void Start() override;
    void Update() override;
};

// Far behind the picture: moves with the view, but less.
class ParallaxController : public Component {
    DESCRIBED(ParallaxController)
    FIELD(Handle<Object>, playerPosition);          // the view
    FIELD(float, parallaxDistance, 1);
    FIELD(Handle<Object>, myPosition);              // what is moved; none: its own object
    FIELD(Vec3, offset);
    void Start() override;
    void Update() override;
};

class RotateObject : public Component {
    DESCRIBED(RotateObject)
    FIELD(float, rotationRate, 0.1f);               // degrees a frame, also while the world stands
    void Update() override;
};

// Pulls the upper right corner of a sprite across it, again and again.
class ModifySpriteVerts : public Component {
    DESCRIBED(ModifySpriteVerts)
    NEEDED(Handle<class SpriteRenderer>, m_SpriteRenderer);
    FIELD(float, modifier, 5);                      // pixels a frame
    void Update() override { ChangeSprite(); }
    void ChangeSprite();
    void DrawDebug() const;                         // the edges of its two triangles, for a moment

private:
    float pulled_ = 0;                              // in pixels, to the left
};

// Copies of one thing sway out of step.
class AnimationOffseter : public Component {
    DESCRIBED(AnimationOffseter)
    NEEDED(Handle<class Animator>, anim);
    FIELD(float, randomOffset);
    void Start() override;
};

// Lays another tile wherever one kind lies on the map beside it.
class SwapTilemap : public Component {
    DESCRIBED(SwapTilemap)
    FIELD(Ref<class Tile>, tileA);
    FIELD(Ref<class Tile>, tileB);
    void Start() override;
};

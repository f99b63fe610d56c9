#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class PointLight;
class SpriteMask;
class SpriteRenderer;
class TreeShadow;

// A tree, rock or ruin with parts of several heights. It finds its place among the others in the picture, stands in water where there
// is some, and in a battle tells whom it hides.
class CombatPropController : public Component {
    DESCRIBED(CombatPropController)
    FIELD(Handle<class CombatCycler>, combatCycler);                        // in battles only
    NEEDED(List<Handle<SpriteRenderer>>, mySpriteRenderers, newList);       // the first is its foot; what is lifted above that hides who stands behind
    FIELD(List<Handle<SpriteRenderer>>, overLayerSpriteRenderers, newList);             // above the characters, as the next
    FIELD(List<Handle<SpriteRenderer>>, overLayerSpriteRenderers2, newList);
    FIELD(List<Handle<SpriteRenderer>>, underLayerSpriteRenderers, newList);
    FIELD(Handle<PointLight>, sceneLight);
    FIELD(float, myLayerOrder);
    FIELD(bool, lesserProp);                        // others cover it
    FIELD(int, lesserCost);
    FIELD(Handle<Object>, waterOverlay);            // around its foot
    FIELD(Handle<SpriteRenderer>, waterRenderer);
    FIELD(Handle<SpriteMask>, mainMask);
    FIELD(Handle<Object>, fourOrHigher);            // tell others how tall it is while props are placed: "4orHigher"
    FIELD(Handle<Object>, threeOrHigher);
    FIELD(Handle<Object>, twoOrHigher);
    FIELD(Handle<TreeShadow>, treeShadow);
    FIELD(bool, noShadow);
    FIELD(bool, overlapTops);                       // its shadow lies on the tops of others
    FIELD(bool, overTreeLine);                      // it rises above them
    FIELD(bool, crevice);
    FIELD(bool, doNotUseOffset);                    // pivotYOffset stays as authored
    FIELD(float, pivotYOffset);                     // from its foot to the point by which it is placed
    FIELD(float, maxHeight);                        // in tiles
    FIELD(int, applyOffset);                        // so much farther in front than its place says
    FIELD(Layers, waterMask);
    FIELD(Vec3, footingOffset);                     // where its foot stands
    FIELD(bool, inWater);

    void Created() override;
    void Start() override;
    void CheckTileType(Vec3 position);
    void CheckForHiddenEntities();
    void SortWaterSprites();
    void SetLayerRanges();
    void HideMarkers();

    // Nobody asks for these.
    FIELD(Vec3, waterTile);

private:
    void SortSprites();
    void ApplyOffset(int offset);
    void WetFoot(const std::string& tileName);
    template <class Visit> void EachSprite(Visit&& visit) const;
};

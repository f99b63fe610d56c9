#pragma once
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Painter.h"
#include "platform/ParticleSystem.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include <unordered_map>

class Camera;

// Tells the painter what the world looks like now.
class FrameBuilder {
public:
    explicit FrameBuilder(Painter& painter) : painter_(painter) {}
    const Painter::Frame& Build();

private:
    // Where a point of an object's own space lies in the world: quicker than asking the object for each corner.
    struct Plane {
        Vec2 origin, right, up;
        explicit Plane(const Object& object);
        Vec2 At(Vec2 p) const { return origin + right * p.x + up * p.y; }
    };
    struct Map {                        // a tile map as the painter wants it
        std::vector<std::uint32_t> versions;
        std::vector<std::uint16_t> cells;
        std::vector<Painter::Tile> tiles;
        std::vector<Ref<Tile>> kinds;
        Tilemap::CellBox box;
        std::uint32_t usedIn = 0;
    };
    struct Place { std::optional<Box> clip; float alpha = 1; };         // of an interface element, from what is around it

    void TellAll();
    Atlas::Region RegionOf(const Sprite& sprite);
    Atlas::Region RegionOfPlayersPicture(const Sprite& sprite);
    Atlas::Region RegionOf(GlyphKey glyph);
    bool BringFirstSights();
    void ForgetUnseen();
    static Painter::Look LookOf(const Material* material, Color color);
    static Painter::Rank RankOf(const std::string& sortingLayer, int order) { return {SortingLayers::Number(sortingLayer), order}; }
    Painter::Quad QuadOf(const Renderer& renderer, Color color);

    void Add(Renderer& renderer);
    void AddSprite(const SpriteRenderer& renderer);
    void AddTilemap(Tilemap& map);
    void AddLine(const Renderer& renderer, std::vector<Vec2> points, Color start, Color end, float startWidth, float endWidth);
    void AddParticles(const ParticleSystem& system);
    void AddMask(const SpriteMask& mask);
    void AddLamp(const PointLight& light);
    void AddCamera(const Camera& camera);
    Painter::Canvas CanvasOf(const RenderTexture& texture);

    void AddElement(const Object& object, Place place, bool isTop);
    void AddImage(const Image& image, const Place& place);
    void AddText(const TextGraphic& text, const Place& place);
    void AddDebugPanels();
    void AddLetters(const TextLayout& text, const TextLayout::Drawing& drawing, Vec2 corner, Vec2 right, Vec2 up, const Place& place);
    void AddPart(const Plane& plane, Box where, Atlas::Region region, std::optional<Box> part, const Painter::Look& look, const Place& place);

    Painter& painter_;
    Painter::Frame frame_;
    // Pictures in the atlas, each with the number of the scene that showed it last.
    struct Sheet { Ref<SpriteSheet> sheet; std::vector<Atlas::Region> frames; int seenIn = 0; };
    struct PlayersPicture { Atlas::Region region; int readings = 0, seenIn = 0; };
    struct Letter { Atlas::Region region; Vec2 offset; int seenIn = 0; };           // from the letter's place
    std::unordered_map<const SpriteSheet*, Sheet> sheets_;
    std::vector<const SpriteSheet*> firstSights_;                       // seen in this frame, and not in the atlas yet
    std::unordered_map<const Sprite*, PlayersPicture> playersPictures_;
    std::unordered_map<GlyphKey, Letter> letters_;
    int tidiedIn_ = 0;
    std::unordered_map<const Tilemap*, Map> maps_;
    std::unordered_map<const RenderTexture*, int> canvases_;
    std::vector<TextLayout::Glyph> text_;
    std::uint32_t frameNumber_ = 0;
    Color sky_;                                         // the light of lamps without a range
};

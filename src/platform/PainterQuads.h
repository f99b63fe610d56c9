#pragma once
#include "platform/Painter.h"

// From quads to what the shader is told about each of their corners. Everything that a quad can look like rides on these,
// so that quads of all kinds are drawn together.
class QuadWriter {
public:
    struct Corner {
        Vec2 place;
        Vec2 texel;                             // of the atlas page
        Color tint;
        float hueSine = 0, hueCosine = 1;       // times saturation
        float brightness = 1;
        float outlineSize = 0;
        std::array<std::uint8_t, 4> outline{};
        std::uint8_t page = 0, maskPage = 0, switches = 0, level = 0;
        Vec2 maskTexel;                         // within the mask's picture
        std::array<std::uint16_t, 4> mask{};    // place and size of that picture; without size there is no mask
    };

    // How the quads are looked at.
    struct Sight {
        Box box;                                // around all that is seen
        float pixelsPerUnit = 1;
        Layers layers = Layers::all;
        std::optional<Color> ambient;           // none: nothing is lit
        std::span<const Painter::Lamp> lamps;
        bool isInterface = false;
    };

    QuadWriter(const Atlas& atlas, const Sight& sight, std::vector<Corner>& corners) : atlas_(atlas), sight_(sight), corners_(corners) {}

    void Write(const Painter::Quad& quad, std::span<const Painter::Mask> masks);
    // Cells from `first` up to, not including, `end`.
    void Write(const Painter::TileLayer& layer, Cell first, Cell end, bool onlyOddTiles = false);
    // All those cells as one quad, whose texels are cells. Odd tiles are missing.
    void WriteMap(const Painter::TileLayer& layer, Cell first, Cell end);

    static bool IsOdd(const Painter::Tile& tile) { return tile.box != Box{{0, 0}, {1, 1}}; }
    static Box BoundsOf(const Painter::Corners& corners);

private:
    struct Patch;
    void Write(const Patch& patch, Atlas::Region picture);
    void WriteInParts(const Patch& patch, const Atlas::Place& place);
    void WriteLit(Patch& patch);                // fills in its light
    void Put(const Patch& patch);
    Color LightAt(Vec2 point, int layer) const;
    void WriteCutUp(const Patch& patch, int columns, int rows);

    const Atlas& atlas_;
    const Sight& sight_;
    std::vector<Corner>& corners_;
};

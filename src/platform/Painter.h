#pragma once
#include "platform/Atlas.h"
#include "platform/Layers.h"
#include "platform/Window.h"
#include <array>

// Draws a frame at a time. Each is told anew, as a Frame:
//
//     the world         quads, tile layers, masks and lamps, in world units
//     views             each draws what it sees of the world into a canvas, an off-screen picture, or straight into the window
//     compositions      each joins canvases into one picture
//     the interface     quads in pixels of the window
//
// Canvases are drawn first, then the window: compositions, views, interface, each above the one before. A canvas that would
// come out as it was is not drawn again.
class Painter {
public:
    // Lower left, lower right, upper right, upper left: as the picture stands, wherever they lie.
    using Corners = std::array<Vec2, 4>;

    // How a picture is shown: what its material says by name, and its colour. None of it costs a draw call.
    struct Look {
        Color color;                            // multiplies the picture; parts beyond 1 brighten it
        float opacity = 1;                      // of picture and outline
        float hue = 0;                          // turns all colours, in radians
        float saturation = 1;                   // 0: grey
        float brightness = 0;                   // -1: black, 1: twice as bright
        Color outline{1, 1, 1, 0};              // around the shape, also where `color` leaves the picture itself unseen
        float outlineSize = 0;                  // in pixels of the picture, 4 at most
        bool isAdditive = false;                // shines by itself and brightens what lies below
        bool isHazy = false;                    // lit by the ambient light alone, by no lamp
    };

    // What lies above what. Of equals the later one in the frame does; tiles lie below quads.
    struct Rank {
        int sortingLayer = 0;
        int order = 0;
        constexpr auto operator<=>(const Rank&) const = default;
    };

    enum class Masking : std::uint8_t { None, Inside, Outside };

    struct Quad {
        Corners corners;
        Atlas::Region picture;
        std::optional<Corners> part;            // what of the picture lies at the corners, in its pixels from the lower left; none: all of it
        Look look;
        std::optional<Color> endColor;          // of its right side, with `look.color` on the left; none: the same
        Rank rank;
        int layer = 0;                          // the object's: decides which views and lamps reach it
        // Shown only inside or outside one mask: of those whose range holds its rank, the one that covers most of it.
        // Without any, nothing is inside.
        Masking masking = Masking::None;
        std::optional<Box> clip;                // interface only: nothing shows outside
    };

    // The shape of a picture that cuts others. It is not seen itself.
    struct Mask {
        Corners corners;
        Atlas::Region picture;
        Rank back{-1000000, 0}, front{1000000, 0};      // cuts quads of these ranks and between
        bool isFrame = false;                           // only what is seen inside of it
    };

    struct Tile {
        Atlas::Region picture;
        Box box{{0, 0}, {1, 1}};                // where it lies, in cells from the lower left corner of its own
    };

    struct TileLayer {
        static constexpr std::uint16_t noTile = 0xffff;
        std::span<const Tile> tiles;
        std::span<const std::uint16_t> cells;   // row by row from the lower left: a number of `tiles`, or noTile
        int width = 0;                          // cells in a row
        Vec2 corner, right{1, 0}, up{0, 1};     // of the first cell, and the steps to its neighbours
        Look look;
        Rank rank;
        int layer = 0;
    };

    struct Lamp {
        Vec2 position;
        float height = 0;                       // above the ground: a high one is softer
        float range = 1;                        // nothing is lit further away
        Color color;
        float intensity = 1;
        Layers layers = Layers::all;            // of the quads it lights
    };

    // An off-screen picture, by a number that its owner chose. It is there as long as frames mention it. 0 is the window.
    struct Canvas {
        int number = 0;
        int width = 0, height = 0;
        constexpr bool operator==(const Canvas&) const = default;
    };

    struct View {
        Canvas canvas;
        Box area{{0, 0}, {1, 1}};               // the part of the canvas that it fills
        Vec2 centre;
        float halfHeight = 5;                   // of what it sees, in units
        float aspect = 0;                       // width by height; 0: that of its area
        float turn = 0;                         // in degrees
        Layers layers = Layers::all;            // of the quads it sees
        std::optional<Color> background = Color{0, 0, 0, 0};        // none: draws over what is there
        std::optional<Color> ambient;           // lit: things are as bright as this and the lamps make them. None: lamps count for nothing
    };

    // Joins canvases into one, as a shader says; Shaders.h has their names and takes others.
    struct Composition {
        Canvas canvas;
        std::string shader;
        std::vector<std::pair<std::string, Canvas>> textures;       // whatever is missing is transparent, or 0
        std::vector<std::pair<std::string, float>> numbers;
        std::vector<std::pair<std::string, Color>> colors;
    };

    struct Frame {
        std::vector<Quad> quads;
        std::vector<TileLayer> tileLayers;
        std::vector<Mask> masks;
        std::vector<Lamp> lamps;
        std::vector<View> views;
        std::vector<Composition> compositions;
        std::vector<Quad> interface;
        std::vector<Mask> interfaceMasks;
        void Clear();                           // keeps the room
    };

    // ---- Helpers for those who fill a frame

    // Of a box around its object. Flipped pictures turn over at the object; a skewed one leans right by that much for each
    // unit of height. To turn, scale and move them is the object's part.
    static Corners CornersOf(const Box& box, bool flipX = false, bool flipY = false, float skew = 0);

    // A line through the points, with shared joints: rays, trails and rings. Width and colour change evenly.
    static void AddLine(std::vector<Quad>& quads, const Quad& like, std::span<const Vec2> points, float startWidth, float endWidth);

    // ---- The painter itself

    explicit Painter(Window& window);
    ~Painter();

    Atlas& Pictures();
    void Draw(const Frame& frame);
    Picture Capture() const { return Capture({}); }     // the window, as the last frame left it
    Picture Capture(Canvas canvas) const;       // empty if that frame did not mention it

    struct Effort { int drawCalls = 0, canvases = 0, quads = 0; };
    Effort LastEffort() const;

private:
    struct Tools;
    std::unique_ptr<Tools> tools_;
};

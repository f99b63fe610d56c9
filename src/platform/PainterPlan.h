#pragma once
#include "platform/PainterQuads.h"

// Decides what is drawn where, and in which order. It never touches the graphics card.
class FramePlanner {
public:
    struct PixelBox { int x = 0, y = 0, width = 0, height = 0; };

    // One thing that is done to a canvas.
    struct Step {
        enum class Kind { Fill, Quads, Interface, Map, Compose };
        Kind kind = Kind::Fill;
        PixelBox area;                          // of the canvas; the whole view fills it
        PixelBox clip;                          // nothing is painted outside
        Color background{};
        std::array<float, 6> toClipSpace{};     // from world or window, column by column
        int firstQuad = 0, quads = 0;           // counted from the plan's first
        int tileLayer = -1;                     // of a map
        int composition = -1;
    };

    struct Plan {
        Painter::Canvas canvas;
        std::size_t firstCorner = 0;
        std::vector<Step> steps;
    };

    explicit FramePlanner(const Atlas& atlas) : atlas_(atlas) {}

    void Take(const Painter::Frame& frame);             // which must stay as it is until all is planned
    std::vector<Painter::Canvas> Canvases() const;      // in the order in which they need each other; without the window
    Plan PlanFor(Painter::Canvas canvas, std::vector<QuadWriter::Corner>& corners);

private:
    struct Item {
        std::uint64_t rank;
        std::uint32_t number;                   // tile layers first, quads from there on
        auto operator<=>(const Item&) const = default;
    };
    void AddView(const Painter::View& view);
    void AddTileLayer(int number, const QuadWriter::Sight& sight, const Step& step);
    void AddInterface();
    void AddQuads(Step step);                   // whatever was written since the last step

    const Atlas& atlas_;
    const Painter::Frame* frame_ = nullptr;
    std::vector<Item> items_, interfaceItems_;
    std::vector<Box> bounds_;                   // of the quads
    Plan plan_;
    std::vector<QuadWriter::Corner>* corners_ = nullptr;
};

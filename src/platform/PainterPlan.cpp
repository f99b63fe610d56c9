/*
 * Turns a frame's lists into a plan for each canvas: steps in painting order, where those that
 * draw quads name a run of corners in a vector the caller owns. Take comes first and sorts the
 * frame; PlanFor then walks that order once per view, leaves out what is out of sight and lets
 * QuadWriter append corners. AddQuads claims the corners that have piled up since the last step,
 * so it has to run before a step's settings change. The frame is held by pointer and read again
 * while planning.
 */
#include "platform/PainterPlan.h"
#include <algorithm>
#include <numbers>

void Painter::Frame::Clear() {
    quads.clear();
    tileLayers.clear();
    masks.clear();
    lamps.clear();
    views.clear();
    compositions.clear();
    interface.clear();
    interfaceMasks.clear();
}

// ---- What lies above what

using Canvas = Painter::Canvas;

// Packs a rank into one number that compares like the pair: sorting layer first, then order.
// Flipping the sign bit puts negative values below positive ones in an unsigned comparison: -1
// becomes 0x7FFFFFFF and 0 becomes 0x80000000.
static std::uint64_t Sortable(Painter::Rank rank) {
    constexpr std::uint32_t flipSign = 0x80000000;
    return std::uint64_t(std::uint32_t(rank.sortingLayer) ^ flipSign) << 32 | (std::uint32_t(rank.order) ^ flipSign);
}

// With the outline around it.
static Box RoomOf(const Painter::Quad& quad, const Atlas& atlas) {
    const Box box = QuadWriter::BoundsOf(quad.corners);
    if (quad.look.outlineSize <= 0) return box;
    // QuadWriter widens a quad by shares of the picture's width and height. The widest outline
    // over the shorter side covers both, even for a turned quad, so culling does not drop a quad
    // whose outline still shows. The limit of 1 keeps an empty picture from dividing by zero.
    const Vec2 size = atlas.SizeOf(quad.picture), room = box.Size() * (float(Atlas::widestOutline) / std::max(std::min(size.x, size.y), 1.f));
    return {box.low - room, box.high + room};
}

void FramePlanner::Take(const Painter::Frame& frame) {
    frame_ = &frame;
    items_.clear();
    interfaceItems_.clear();
    bounds_.clear();
    // Tile layers and quads share one count, which later tells them apart. It also breaks ties: at
    // equal rank, tile layers lie beneath quads, and within either kind the earlier entry lies
    // beneath the later.
    std::uint32_t number = 0;
    for (const Painter::TileLayer& layer : frame.tileLayers) items_.push_back({Sortable(layer.rank), number++});
    for (const Painter::Quad& quad : frame.quads) {
        items_.push_back({Sortable(quad.rank), number++});
        bounds_.push_back(RoomOf(quad, atlas_));
    }
    std::sort(items_.begin(), items_.end());
    number = 0;
    for (const Painter::Quad& quad : frame.interface) interfaceItems_.push_back({Sortable(quad.rank), number++});
    std::sort(interfaceItems_.begin(), interfaceItems_.end());
}

// Compositions read what the views have drawn.
std::vector<Canvas> FramePlanner::Canvases() const {
    std::vector<Canvas> seen, composed;
    const auto has = [](const std::vector<Canvas>& canvases, Canvas canvas) {
        return std::any_of(canvases.begin(), canvases.end(), [&](Canvas c) { return c.number == canvas.number; });
    };
    // Number 0 is the window and stays out. A canvas that is both composed and viewed is listed
    // with the composed ones, after those that views alone draw to.
    for (const Painter::Composition& c : frame_->compositions) if (c.canvas.number && !has(composed, c.canvas)) composed.push_back(c.canvas);
    for (const Painter::View& view : frame_->views)
        if (view.canvas.number && !has(composed, view.canvas) && !has(seen, view.canvas)) seen.push_back(view.canvas);
    seen.insert(seen.end(), composed.begin(), composed.end());
    return seen;
}

FramePlanner::Plan FramePlanner::PlanFor(Canvas canvas, std::vector<QuadWriter::Corner>& corners) {
    plan_ = {canvas, corners.size(), {}};
    corners_ = &corners;
    const PixelBox whole{0, 0, canvas.width, canvas.height};
    const bool isWindow = !canvas.number;
    if (isWindow) plan_.steps.push_back({Step::Kind::Fill, whole, whole, {0, 0, 0, 1}});
    for (int i = 0; i < int(frame_->compositions.size()); ++i)
        if (frame_->compositions[std::size_t(i)].canvas.number == canvas.number)
            plan_.steps.push_back({.kind = Step::Kind::Compose, .area = whole, .clip = whole, .composition = i});
    for (const Painter::View& view : frame_->views) if (view.canvas.number == canvas.number) AddView(view);
    if (isWindow) AddInterface();
    return std::move(plan_);
}

void FramePlanner::AddQuads(Step step) {
    int before = 0;
    // Steps without corners count zero. With 12 quads claimed and 80 corners in the plan, 80 / 4 -
    // 12 leaves 8 for the new step.
    for (const Step& s : plan_.steps) before += s.quads;
    step.firstQuad = before;
    step.quads = int((corners_->size() - plan_.firstCorner) / 4) - before;
    if (step.quads) plan_.steps.push_back(step);
}

// ---- The world

void FramePlanner::AddView(const Painter::View& view) {
    const Vec2 canvas{float(plan_.canvas.width), float(plan_.canvas.height)};
    const auto pixel = [](float share, float length) { return int(std::lround(share * length)); };
    // Both edges are rounded, not the width, so neighbouring views meet without gap or overlap: on
    // 101 pixels, halves become 0 to 51 and 51 to 101.
    const int left = pixel(view.area.low.x, canvas.x), lower = pixel(view.area.low.y, canvas.y);
    const PixelBox area{left, lower, pixel(view.area.high.x, canvas.x) - left, pixel(view.area.high.y, canvas.y) - lower};
    if (area.width <= 0 || area.height <= 0 || !(view.halfHeight > 0)) return;
    if (view.background) plan_.steps.push_back({Step::Kind::Fill, area, area, *view.background});

    const float halfHeight = view.halfHeight, halfWidth = halfHeight * (view.aspect > 0 ? view.aspect : float(area.width) / float(area.height));
    const float radians = view.turn * std::numbers::pi_v<float> / 180, cosine = std::cos(radians), sine = std::sin(radians);
    // The columns turn the world against the view's own turn and scale it to -1 to 1; the shift
    // puts the view's centre at 0. Unturned, with half width 10 and centre x 3, world x 13 gives
    // 1.3 - 0.3 = 1, the right edge.
    const Vec2 x{cosine / halfWidth, -sine / halfHeight}, y{sine / halfWidth, cosine / halfHeight};
    const Vec2 shift = -(x * view.centre.x + y * view.centre.y);
    const Step step{.kind = Step::Kind::Quads, .area = area, .clip = area, .toClipSpace = {x.x, x.y, y.x, y.y, shift.x, shift.y}};

    const Vec2 reach{std::abs(cosine) * halfWidth + std::abs(sine) * halfHeight, std::abs(sine) * halfWidth + std::abs(cosine) * halfHeight};
    const QuadWriter::Sight sight{.box = Box::Around(view.centre, reach * 2),
                                  .pixelsPerUnit = float(area.height) / (2 * halfHeight),
                                  .layers = view.layers,
                                  .ambient = view.ambient,
                                  .lamps = frame_->lamps};

    QuadWriter writer(atlas_, sight, *corners_);
    const std::size_t layers = frame_->tileLayers.size();
    for (const Item& item : items_) {
        if (item.number < layers) {
            if (sight.layers.Has(frame_->tileLayers[item.number].layer)) AddTileLayer(int(item.number), sight, step);
            continue;
        }
        const std::size_t number = item.number - layers;
        const Painter::Quad& quad = frame_->quads[number];
        if (sight.layers.Has(quad.layer) && bounds_[number].Touches(sight.box))
            writer.Write(quad, frame_->masks);
    }
    AddQuads(step);
}

// The cells in view, with those beside it whose pictures reach into it.
static std::pair<Cell, Cell> CellsIn(const Painter::TileLayer& layer, const Box& view) {
    Box reach{{0, 0}, {1, 1}};
    for (const Painter::Tile& tile : layer.tiles) {
        const Box& box = tile.box;
        reach.low = {std::min({reach.low.x, box.low.x, box.high.x}), std::min({reach.low.y, box.low.y, box.high.y})};
        reach.high = {std::max({reach.high.x, box.low.x, box.high.x}), std::max({reach.high.y, box.low.y, box.high.y})};
    }
    const float area = layer.right.x * layer.up.y - layer.right.y * layer.up.x;
    // A flattened layer cannot be inverted, and one without columns has no rows to count; both
    // yield an empty range.
    if (area == 0 || !layer.width) return {};
    Painter::Corners corners = Painter::CornersOf(view);
    for (Vec2& c : corners) {
        const Vec2 p = c - layer.corner;
        c = {(p.x * layer.up.y - p.y * layer.up.x) / area, (layer.right.x * p.y - layer.right.y * p.x) / area};
    }
    const Box box = QuadWriter::BoundsOf(corners);
    const float columns = float(layer.width), rows = float(layer.cells.size() / std::size_t(layer.width));
    const auto whole = [](float x, float most) { return x > 0 ? int(std::min(x, most)) : 0; };
    const auto cell = [&](float x, float y) { return Cell{whole(x, columns), whole(y, rows)}; };
    // If tiles reach 3 cells to the right and the view starts at 5.4, floor(5.4 - 3 + 1) = 3: cell
    // 3 reaches to 6 and shows, cell 2 reaches to 5 and does not.
    return {cell(std::floor(box.low.x - reach.high.x + 1), std::floor(box.low.y - reach.high.y + 1)),
            cell(std::ceil(box.high.x - reach.low.x), std::ceil(box.high.y - reach.low.y))};
}

void FramePlanner::AddTileLayer(int number, const QuadWriter::Sight& sight, const Step& step) {
    constexpr int mostQuads = 4000, largestMap = 2048;
    const Painter::TileLayer& layer = frame_->tileLayers[std::size_t(number)];
    const auto [first, end] = CellsIn(layer, sight.box);
    if (first.x >= end.x || first.y >= end.y) return;
    QuadWriter writer(atlas_, sight, *corners_);
    const bool isMap = (end.x - first.x) * (end.y - first.y) > mostQuads && layer.width <= largestMap && int(layer.cells.size()) / layer.width <= largestMap;
    if (!isMap) return writer.Write(layer, first, end);
    // What was written before must lie beneath the map, so it is claimed first. Odd tiles, which
    // the map lacks, go on top and are left for the next AddQuads to claim.
    AddQuads(step);
    writer.WriteMap(layer, first, end);
    Step map = step;
    map.kind = Step::Kind::Map;
    map.tileLayer = number;
    AddQuads(map);
    writer.Write(layer, first, end, true);
}

// ---- The interface

void FramePlanner::AddInterface() {
    const Vec2 size{float(plan_.canvas.width), float(plan_.canvas.height)};
    const PixelBox whole{0, 0, plan_.canvas.width, plan_.canvas.height};
    // Takes pixels, counted from the lower left, to -1 to 1: at 800 wide, x 600 gives 1200 / 800 -
    // 1 = 0.5.
    Step step{.kind = Step::Kind::Interface, .area = whole, .clip = whole, .toClipSpace = {2 / size.x, 0, 0, 2 / size.y, -1, -1}};
    const QuadWriter::Sight sight{.box = {{}, size}, .isInterface = true};
    QuadWriter writer(atlas_, sight, *corners_);
    std::optional<Box> clip;
    for (const Item& item : interfaceItems_) {
        const Painter::Quad& quad = frame_->interface[item.number];
        if (!QuadWriter::BoundsOf(quad.corners).Touches(quad.clip.value_or(sight.box))) continue;
        if (quad.clip != clip) {
            // Quads written so far belong to the old clip, so they are claimed before it changes.
            // Neighbours in rank with equal clips share a step.
            AddQuads(step);
            clip = quad.clip;
            step.clip = whole;
            if (clip) {
                const int left = int(std::lround(clip->low.x)), lower = int(std::lround(clip->low.y));
                step.clip = {left, lower, std::max(int(std::lround(clip->high.x)) - left, 0), std::max(int(std::lround(clip->high.y)) - lower, 0)};
            }
        }
        writer.Write(quad, frame_->interfaceMasks);
    }
    AddQuads(step);
}

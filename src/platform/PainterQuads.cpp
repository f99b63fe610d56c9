/*
 * Turns quads and tiles into the corners the shader reads, four per quad, from the picture's lower
 * left round to its upper left. A look becomes a patch, which is matched with a mask, cut where
 * the atlas holds the picture in parts, lit, cut again where lamps need finer light, and then
 * appended by Put. Texels count from the picture's lower left until Write moves them onto the
 * page. A map skips this path and appends its corners itself. Lines are split into quads here as
 * well.
 */
#include "platform/PainterQuads.h"
#include <algorithm>

using Corners = Painter::Corners;

// ---- Shapes

Corners Painter::CornersOf(const Box& box, bool flipX, bool flipY, float skew) {
    // Flipping mirrors about the origin, not the box's middle, and keeps the order of corners, so
    // corner 0 still carries the picture's lower left and the picture is mirrored too. Skew comes
    // last and uses the flipped height: with 0.5, (1, 2) moves to (2, 2).
    Corners corners{box.low, {box.high.x, box.low.y}, box.high, {box.low.x, box.high.y}};
    for (Vec2& c : corners) {
        c = {flipX ? -c.x : c.x, flipY ? -c.y : c.y};
        c.x += skew * c.y;
    }
    return corners;
}

Box QuadWriter::BoundsOf(const Corners& corners) {
    Box box{corners[0], corners[0]};
    for (Vec2 c : corners) {
        box.low = {std::min(box.low.x, c.x), std::min(box.low.y, c.y)};
        box.high = {std::max(box.high.x, c.x), std::max(box.high.y, c.y)};
    }
    return box;
}

// Turned inside out where the two do not meet.
static Box Overlap(const Box& a, const Box& b) {
    return {{std::max(a.low.x, b.low.x), std::max(a.low.y, b.low.y)}, {std::min(a.high.x, b.high.x), std::min(a.high.y, b.high.y)}};
}

void Painter::AddLine(std::vector<Quad>& quads, const Quad& like, std::span<const Vec2> points, float startWidth, float endWidth) {
    const std::size_t count = points.size();
    if (count < 2) return;
    // A closed line repeats its first point at the end. Its ends look past that repeat for their
    // neighbours, so the seam is joined like the other bends.
    const bool isRing = count > 3 && points.front() == points.back();
    const Color start = like.look.color, end = like.endColor.value_or(start);
    // Half the line's width, square to the way from the point before to the one after.
    const auto aside = [&](std::size_t i, float share) {
        const Vec2 before = points[i > 0 ? i - 1 : isRing ? count - 2 : 0], after = points[i + 1 < count ? i + 1 : isRing ? 1 : count - 1];
        const Vec2 way = after - before;
        // The width is blended along the points: from 2 to 4, it is 3 halfway. Where the line
        // turns straight back, before and after coincide; the limit then avoids a division by zero
        // and the line narrows to nothing there.
        return Vec2{-way.y, way.x} * ((startWidth + (endWidth - startWidth) * share) / 2 / std::max(Length(way), 1e-6f));
    };
    for (std::size_t i = 0; i + 1 < count; ++i) {
        const float share = float(i) / float(count - 1), nextShare = float(i + 1) / float(count - 1);
        const Vec2 a = aside(i, share), b = aside(i + 1, nextShare);
        // `like` must not be an element of `quads`: growing the vector would move it while it is
        // still needed.
        Quad& quad = quads.emplace_back(like);
        // The next piece works out the same offset for the point they share, so the two meet
        // without a gap. The picture's left to right runs along the line, which is why the end
        // colour is that of the next point.
        quad.corners = {points[i] - a, points[i + 1] - b, points[i + 1] + b, points[i] + a};
        quad.look.color = Blend(start, end, share);
        quad.endColor = Blend(start, end, nextShare);
    }
}

// ---- Masks

// Where a point lies in the mask's picture, from 0 to 1 both ways.
static Vec2 ShareIn(const Corners& mask, Vec2 point) {
    // Solves for the point along the mask's own sides, so turned and skewed masks work too. A mask
    // without area gives -1, which lies outside the picture.
    const Vec2 across = mask[1] - mask[0], up = mask[3] - mask[0], p = point - mask[0];
    const float area = across.x * up.y - across.y * up.x;
    if (area == 0) return {-1, -1};
    return {(p.x * up.y - p.y * up.x) / area, (across.x * p.y - across.y * p.x) / area};
}

static const Painter::Mask* MaskFor(const Painter::Quad& quad, std::span<const Painter::Mask> masks) {
    const Painter::Mask* best = nullptr;
    float most = 0;
    const Box own = QuadWriter::BoundsOf(quad.corners);
    for (const Painter::Mask& mask : masks) {
        if (quad.rank < mask.back || mask.front < quad.rank || (mask.isFrame && quad.masking != Painter::Masking::Inside)) continue;
        const Vec2 shared = Overlap(own, QuadWriter::BoundsOf(mask.corners)).Size();
        // Both sides are tested, since two negative ones would multiply to a positive area. The
        // largest overlap of bounds wins, and the earlier mask on a tie; without overlap the
        // result is null.
        if (shared.x > 0 && shared.y > 0 && shared.x * shared.y > most) most = shared.x * shared.y, best = &mask;
    }
    return best;
}

// ---- Patches: quads on their way to the card, to be cut where it takes more than one

struct QuadWriter::Patch {
    Corners corners, texels;                    // texels at first of the picture, from the lower left, then of the page
    Corner common;                              // what the four have in common; the tint is that of the left side
    Color rightTint;
    const Painter::Mask* mask = nullptr;
    int layer = 0;
    bool isLit = false, isHazy = false;
    std::array<Color, 4> light{};

    Patch(const Painter::Look& look, int layer, bool isLit);
    Patch Cut(const Box& shares) const;         // of 0 to 1 both ways
};

static std::uint8_t ByteOf(float part) { return std::uint8_t(Clamp(part, 0.f, 1.f) * 255 + 0.5f); }

constexpr std::uint8_t additive = 1, onlyInside = 2;        // switches, as the shader knows them

// Additive looks take no light. Corners and texels are left for the caller to fill in.
QuadWriter::Patch::Patch(const Painter::Look& look, int layer, bool isLit) : layer(layer), isLit(isLit && !look.isAdditive), isHazy(look.isHazy) {
    common.tint = rightTint = look.color.WithAlpha(look.color.a * look.opacity);
    // Saturation is folded into both parts of the hue's rotation; a hue of 0 needs no sine or
    // cosine.
    common.hueSine = look.hue == 0 ? 0 : std::sin(look.hue) * look.saturation;
    common.hueCosine = look.hue == 0 ? look.saturation : std::cos(look.hue) * look.saturation;
    common.brightness = std::max(1 + look.brightness, 0.f);
    common.outlineSize = std::min(look.outlineSize, float(Atlas::widestOutline));
    common.outline = {ByteOf(look.outline.r), ByteOf(look.outline.g), ByteOf(look.outline.b), ByteOf(look.outline.a * look.opacity)};
    common.switches = look.isAdditive ? additive : 0;
}

// Shares beyond 0 to 1 extend the quad past its sides, which the outline relies on.
static Corners Within(const Corners& c, const Box& shares) {
    const auto at = [&](float across, float up) {
        const Vec2 lower = c[0] + (c[1] - c[0]) * across, upper = c[3] + (c[2] - c[3]) * across;
        return lower + (upper - lower) * up;
    };
    return {at(shares.low.x, shares.low.y), at(shares.high.x, shares.low.y), at(shares.high.x, shares.high.y), at(shares.low.x, shares.high.y)};
}

QuadWriter::Patch QuadWriter::Patch::Cut(const Box& shares) const {
    Patch cut = *this;
    cut.corners = Within(corners, shares);
    cut.texels = Within(texels, shares);
    cut.common.tint = Blend(common.tint, rightTint, shares.low.x);
    cut.rightTint = Blend(common.tint, rightTint, shares.high.x);
    return cut;
}

// ---- Writing

void QuadWriter::Write(const Painter::Quad& quad, std::span<const Painter::Mask> masks) {
    Patch patch(quad.look, quad.layer, sight_.ambient.has_value());
    if (quad.masking != Painter::Masking::None) {
        patch.mask = MaskFor(quad, masks);
        const bool isInside = quad.masking == Painter::Masking::Inside;
        // With nothing to be inside of, the quad is not drawn. One that is masked the other way is
        // then drawn whole.
        if (isInside && !patch.mask) return;
        if (isInside) patch.common.switches |= onlyInside;
    }
    const Vec2 size = atlas_.SizeOf(quad.picture);
    patch.corners = quad.corners;
    patch.texels = quad.part.value_or(Painter::CornersOf({{}, size}));
    if (quad.endColor) patch.rightTint = quad.endColor->WithAlpha(quad.endColor->a * quad.look.opacity);
    // The outline lies in the gap around the picture.
    if (!quad.part && patch.common.outlineSize > 0 && patch.common.outline[3] && size.x > 0) {
        // Corners and texels grow by the same shares, so the picture keeps its scale: 32 texels
        // wide with an outline of 2.5, it runs from -3/32 to 35/32.
        const float gap = std::ceil(patch.common.outlineSize);
        patch = patch.Cut({{-gap / size.x, -gap / size.y}, {1 + gap / size.x, 1 + gap / size.y}});
    }
    Write(patch, quad.picture);
}

// WriteInParts calls this again for each part that shows, so a part is placed like a picture of
// its own. A picture without width draws nothing.
void QuadWriter::Write(const Patch& patch, Atlas::Region picture) {
    const Atlas::Place& place = atlas_.PlaceOf(picture);
    if (!place.parts.empty()) return WriteInParts(patch, place);
    if (!place.width) return;
    Patch placed = patch;
    placed.common.page = std::uint8_t(place.page);
    // Pages count from the top: for a picture at y 100 with height 32, texel 0 lands on 132 and
    // texel 32 on 100.
    for (Vec2& texel : placed.texels) texel = {float(place.x) + texel.x, float(place.y + place.height) - texel.y};
    if (patch.isLit) WriteLit(placed);
    else Put(placed);
}

void QuadWriter::WriteInParts(const Patch& patch, const Atlas::Place& place) {
    const Box wanted = BoundsOf(patch.texels);
    const auto share = [&](Vec2 p) { return Vec2{(p.x - wanted.low.x) / wanted.Size().x, (p.y - wanted.low.y) / wanted.Size().y}; };
    for (int i = 0; i < int(place.parts.size()); ++i) {
        const Atlas::Region part = place.parts[std::size_t(i)];
        const Vec2 size = atlas_.SizeOf(part);
        // Parts are numbered row by row from the top, while texels count from below. With 3
        // columns, part 4 sits in column 1 of row 1, so its top is one largest part below the
        // picture's. Its own height is taken off to get from there to its lower corner.
        const Vec2 corner{float(i % place.columns * Atlas::largestPart), float(place.height - i / place.columns * Atlas::largestPart) - size.y};
        const Box shown = Overlap({corner, corner + size}, wanted);
        // This also keeps share from dividing by zero, as a patch without extent overlaps nothing.
        if (shown.Size().x <= 0 || shown.Size().y <= 0) continue;
        Patch cut = patch.Cut({share(shown.low), share(shown.high)});
        for (Vec2& texel : cut.texels) texel = texel - corner;
        Write(cut, part);
    }
}

// Where lamps meet, pictures keep their colours: what would be brighter than white bends towards a little more than that, and
// half way to a light without colour. Dimmer light stays as it is.
static Color Bent(const Color& light) {
    const float brightest = std::max({light.r, light.g, light.b}), beyond = brightest - 1;
    if (beyond <= 0) return light;
    const float share = beyond / (beyond + 0.5f), brightness = 1 + 0.15f * share;
    // Light of 2, 1, 1 has a share of 1 / 1.5 and a brightness of 1.1: red ends at 1.1, green at
    // about 0.67 * 1.1 = 0.73.
    const auto bent = [&](float part) { return std::lerp(part / brightest, 1.f, 0.5f * share) * brightness; };
    return {bent(light.r), bent(light.g), bent(light.b), light.a};
}

// Needs an ambient light to start from; patches are marked as lit only where there is one.
Color QuadWriter::LightAt(Vec2 point, int layer) const {
    Color light = sight_.ambient->WithAlpha(1);
    for (const Painter::Lamp& lamp : sight_.lamps) {
        if (!lamp.layers.Has(layer)) continue;
        const Vec2 way = point - lamp.position;
        const float squared = way.x * way.x + way.y * way.y + lamp.height * lamp.height;
        // The lamp's height counts towards the distance, so a raised lamp is weaker even right
        // below it. A range of zero ends here too, before anything is divided by it.
        if (squared >= lamp.range * lamp.range) continue;
        // Halfway to the range, strength is 0.5 * 0.5, a quarter of the intensity.
        const float nearness = 1 - std::sqrt(squared) / lamp.range, strength = nearness * nearness * lamp.intensity;
        light.r += lamp.color.r * strength;
        light.g += lamp.color.g * strength;
        light.b += lamp.color.b * strength;
    }
    return Bent(light);
}

// Light is worked out at the corners only, so what is larger than a tile is cut up wherever lamps reach it.
void QuadWriter::WriteLit(Patch& patch) {
    const Box box = BoundsOf(patch.corners);
    // Hazy patches take the ambient light alone, as do those whose bounds touch no lamp's square
    // of reach on their layer.
    const bool isReached = !patch.isHazy && std::any_of(sight_.lamps.begin(), sight_.lamps.end(), [&](const Painter::Lamp& lamp) {
        return lamp.layers.Has(patch.layer) && box.Touches(Box::Around(lamp.position, {lamp.range * 2, lamp.range * 2}));
    });
    const float width = Distance(patch.corners[0], patch.corners[1]), height = Distance(patch.corners[0], patch.corners[3]);
    // Pieces are at most half a unit long up to a length of 100, so 1.3 gives 3 and 3 gives 6.
    // Longer sides stay at 200 pieces, which keeps the number of corners bounded.
    const auto pieces = [&](float length) { return isReached && length > 1.25f ? int(std::ceil(std::min(length, 100.f) * 2)) : 1; };
    const int columns = pieces(width), rows = pieces(height);
    if (columns * rows > 1) return WriteCutUp(patch, columns, rows);
    for (std::size_t i = 0; i < 4; ++i) patch.light[i] = isReached ? LightAt(patch.corners[i], patch.layer) : Bent(sight_.ambient->WithAlpha(1));
    Put(patch);
}

// Light is worked out once for each crossing of the grid and shared by the pieces around it, so
// their edges match.
void QuadWriter::WriteCutUp(const Patch& patch, int columns, int rows) {
    const auto share = [&](int x, int y) { return Vec2{float(x) / float(columns), float(y) / float(rows)}; };
    std::vector<Color> light;
    for (int y = 0; y <= rows; ++y)
        for (int x = 0; x <= columns; ++x) light.push_back(LightAt(Within(patch.corners, {share(x, y), share(x, y)})[0], patch.layer));
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x) {
            // A row has columns + 1 crossings: with 3 columns, piece (1, 1) reads 5 and 6 below, 9
            // and 10 above.
            const Color* lower = &light[std::size_t(y * (columns + 1) + x)];
            const Color* upper = lower + columns + 1;
            Patch piece = patch.Cut({share(x, y), share(x + 1, y + 1)});
            piece.light = {lower[0], lower[1], upper[1], upper[0]};
            Put(piece);
        }
}

// Pictures that are drawn much smaller than they are take a smaller level, or their pixels would flicker.
static std::uint8_t LevelFor(float texels, float pixels) { return texels < pixels * 1.42f ? 0 : texels < pixels * 2.83f ? 1 : 2; }

void QuadWriter::Put(const Patch& patch) {
    Corner corner = patch.common;
    // Judged by the lower side alone: 64 texels over 40 pixels are 1.6 to one, between 1.42 and
    // 2.83, so level 1.
    corner.level = LevelFor(Distance(patch.texels[0], patch.texels[1]), Distance(patch.corners[0], patch.corners[1]) * sight_.pixelsPerUnit);
    if (patch.mask) {
        const Atlas::Place& place = atlas_.PlaceOf(patch.mask->picture);
        corner.maskPage = std::uint8_t(place.page);
        corner.mask = {std::uint16_t(place.x), std::uint16_t(place.y), std::uint16_t(place.width), std::uint16_t(place.height)};
    }
    const Vec2 middle = (patch.texels[0] + patch.texels[2]) * 0.5f;
    for (std::size_t i = 0; i < 4; ++i) {
        corner.place = patch.corners[i];
        corner.texel = patch.texels[i];
        if (!sight_.isInterface) {
            // Rounding must not reach into the neighbour's texels.
            const auto inwards = [](float x, float centre) { return x < centre ? x + 1 / 64.f : x - 1 / 64.f; };
            corner.texel = {inwards(corner.texel.x, middle.x), inwards(corner.texel.y, middle.y)};
        }
        corner.tint = (i == 0 || i == 3 ? patch.common.tint : patch.rightTint) * patch.light[i];
        if (patch.mask) {
            const Vec2 share = ShareIn(patch.mask->corners, corner.place);
            // Turned over like the texels, as the mask's picture also counts from the top.
            corner.maskTexel = {share.x * float(corner.mask[2]), (1 - share.y) * float(corner.mask[3])};
        }
        corners_.push_back(corner);
    }
}

// ---- Tiles

static Vec2 PlaceOf(const Painter::TileLayer& layer, Vec2 cell) { return layer.corner + layer.right * cell.x + layer.up * cell.y; }

// The range must lie within the layer, as cells are read unchecked. Numbers beyond the list of
// tiles count as empty cells.
void QuadWriter::Write(const Painter::TileLayer& layer, Cell first, Cell end, bool onlyOddTiles) {
    Patch patch(layer.look, layer.layer, sight_.ambient.has_value());
    // From the top down: a tall tile covers those behind it.
    for (int y = end.y; y-- > first.y;)
        for (int x = first.x; x < end.x; ++x) {
            const std::uint16_t number = layer.cells[std::size_t(y) * std::size_t(layer.width) + std::size_t(x)];
            if (number >= layer.tiles.size()) continue;
            const Painter::Tile& tile = layer.tiles[number];
            if (onlyOddTiles && !IsOdd(tile)) continue;
            const Vec2 cell{float(x), float(y)};
            patch.corners = Painter::CornersOf({cell + tile.box.low, cell + tile.box.high});
            for (Vec2& c : patch.corners) c = PlaceOf(layer, c);
            patch.texels = Painter::CornersOf({{}, atlas_.SizeOf(tile.picture)});
            Write(patch, tile.picture);
        }
}

void QuadWriter::WriteMap(const Painter::TileLayer& layer, Cell first, Cell end) {
    // Built as unlit, because ambient light goes straight into the tint below. The four corners
    // count as one quad when the planner claims them.
    Corner corner = Patch(layer.look, layer.layer, false).common;
    if (sight_.ambient) corner.tint = corner.tint * sight_.ambient->WithAlpha(1);       // no lamp is felt from so far away
    // Reckons with 32 texels to a cell: at 16 pixels a cell that is two to one, so level 1.
    corner.level = LevelFor(32, Length(layer.right) * sight_.pixelsPerUnit);
    for (Vec2 cell : Painter::CornersOf({{float(first.x), float(first.y)}, {float(end.x), float(end.y)}})) {
        corner.place = PlaceOf(layer, cell);
        corner.texel = cell;
        corners_.push_back(corner);
    }
}

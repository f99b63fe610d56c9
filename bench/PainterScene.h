/*
 * Builds a frame for the painter out of pictures painted by code. The constructor first puts the
 * pictures into the atlas, because the tile layers and quads refer to them, and then fills the
 * frame. The view is set apart from that: call LookPlainly or LookAsTheGameDoes before drawing.
 * Chance comes from dice with a fixed seed and from a hash of the place, so one build makes the
 * same scene in every run.
 */
#pragma once
#include "platform/Painter.h"
#include <algorithm>
#include <cmath>
#include <random>

// A large area with little pictures painted by code: 300 × 300 tiles in five layers, creatures, lamps, glows and fog.
class PainterScene {
public:
    // The values are numbers of bits: Only(Tops) is 1 << 4, and such masks can be joined with |. A
    // new layer must stay below 32.
    enum Layer { Ground, Creatures, Glows, Fogs, Tops, Shadows };
    static constexpr int side = 300;
    static constexpr Vec2 centre{150, 150};

    Painter::Frame frame;

    PainterScene(Atlas& atlas, int creatures) : atlas_(atlas), glow_(atlas.Add(Glow(128))) {
        PaintTiles();
        PaintCreatures();
        FillTileLayers();
        // Creatures, lamps and glows share the same dice, so another number of creatures also
        // moves all lamps and glows.
        for (int i = 0; i < creatures; ++i) AddCreature(i);
        for (int i = 0; i < 30; ++i) AddLamp();
        for (int i = 0; i < 30; ++i) AddGlow();
    }

    // The usual view is 2 * 5.625 = 11.25 units high. With tiles of 32 pixels that is 360 rows, so
    // in a window of that height one pixel of the art is one on the screen. Glows, fog and shadows
    // are left out.
    void LookPlainly(float halfHeight = 5.625f) {
        frame.views = {{.centre = centre, .halfHeight = halfHeight, .layers = Only(Ground) | Only(Creatures) | Only(Tops)}};
    }

    // In the light of all lamps.
    void LookAsTheGameDoes() { frame.views = {{.centre = centre, .halfHeight = 5.625f, .ambient = Color{.15f, .15f, .25f}}}; }

    // Every creature faces the other way.
    void TurnCreatures() {
        // Swapping the corners in pairs mirrors the picture, and a second call turns it back.
        // Shadows lie on a layer of their own and stay as they are.
        for (Painter::Quad& quad : frame.quads)
            if (quad.layer == Creatures) std::swap(quad.corners[0], quad.corners[1]), std::swap(quad.corners[2], quad.corners[3]);
    }

private:
    static constexpr Layers Only(Layer layer) { return {1u << layer}; }
    float Roll(float low, float high) { return std::uniform_real_distribution<float>(low, high)(dice_); }
    Vec2 SomePlace() { return centre + Vec2{Roll(-10, 10), Roll(-5.6f, 5.6f)}; }
    static float Noise(int x, int y, int z) {
        // The same three numbers always give the same value, one of 1024 steps from 0 to 1.
        // Unsigned products may overflow: they wrap, and the hash relies on it. The shifts bind
        // tighter than ^.
        std::uint32_t h = std::uint32_t(x) * 374761393u + std::uint32_t(y) * 668265263u + std::uint32_t(z) * 2147483647u;
        h = (h ^ h >> 13) * 1274126177u;
        return float((h ^ h >> 16) & 1023) / 1023;
    }

    static Picture Glow(int size) {
        Picture glow(size, size);
        // For a size of 128 the middle is 63.5, between pixels 63 and 64, so the glow is
        // symmetric. Beyond that distance the value is held at 0, and squaring it below lets the
        // rim fade out softly.
        const float middle = float(size) / 2 - 0.5f;
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const float near = std::max(1 - std::hypot(float(x) - middle, float(y) - middle) / middle, 0.f);
                glow.Set(x, y, Color{}.WithAlpha(near * near));
            }
        return glow;
    }

    // Grass, paving, walls, flowers, fog; four of each.
    static Color TileColor(int kind, int variant, int x, int y) {
        const float n = Noise(x, y, variant), coarse = Noise(x / 4, y / 4, variant);
        const auto stone = [&](int height, Color color) {
            // Each course is height pixels tall and its upright joints are 16 apart, moved by 8
            // from one course to the next: with a height of 8 they are at x = 0 and 16 in rows 0
            // to 7, and at 8 and 24 in rows 8 to 15.
            const bool isJoint = y % height == 0 || (x + y / height * 8) % 16 == 0;
            return (color * (isJoint ? 0.5f : 0.9f + 0.2f * n)).WithAlpha(1);
        };
        if (kind == 0) return {.18f + .06f * n, .38f + .1f * n, .16f + .05f * coarse};
        if (kind == 1) return stone(16, {.46f, .46f, .5f});
        if (kind == 2) return stone(8, {.55f, .4f, .3f});
        if (kind == 3) return n > .96f ? Color{.95f, .8f * coarse + .2f, .3f} : Color{0, 0, 0, 0};
        return {.6f, .62f, .7f, .3f + .1f * coarse};
    }

    void PaintTiles() {
        // The order makes the index: kind * 4 + variant. Grass is 0 to 3, paving 4 to 7, walls 8
        // to 11, flowers 12 to 15, fog 16 to 19, and the crown after the loop is 20.
        // FillTileLayers counts on these numbers.
        for (int kind = 0; kind < 5; ++kind)
            for (int variant = 0; variant < 4; ++variant) {
                Picture tile(32, 32);
                for (int y = 0; y < 32; ++y) for (int x = 0; x < 32; ++x) tile.Set(x, y, TileColor(kind, variant, x, y));
                tiles_.push_back({atlas_.Add(tile)});
            }
        Picture crown(64, 64);                  // of a tree, larger than its cell
        for (int y = 0; y < 64; ++y)
            for (int x = 0; x < 64; ++x) {
                // The radius varies from 27 to 32 in blocks of 5 x 5 pixels, which frays the edge
                // of the crown.
                const float n = Noise(x, y, 3), reach = 27 + 5 * Noise(x / 5, y / 5, 4);
                if (std::hypot(float(x) - 31.5f, float(y) - 31.5f) < reach) crown.Set(x, y, {.08f + .1f * n, .3f + .15f * n, .1f});
            }
        tiles_.push_back({atlas_.Add(crown), {{-.5f, -.25f}, {1.5f, 1.75f}}});
    }

    void FillTileLayers() {
        for (std::vector<std::uint16_t>& cells : cells_) cells.assign(side * side, Painter::TileLayer::noTile);
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                const std::size_t i = std::size_t(y * side + x);
                const float n = Noise(x, y, 5);
                // The noise can be exactly 1, and 3.9 keeps the variant at 3 even then. A factor
                // of 4 would reach into the tiles of the next kind.
                const int variant = int(n * 3.9f);
                // The map is cut into blocks of 7 x 5 cells, and every third block along a row or
                // column is a room.
                const bool isRoom = (x / 7 + y / 5) % 3 == 0;
                cells_[0][i] = std::uint16_t((isRoom ? 4 : 0) + variant);
                if (!isRoom) cells_[1][i] = std::uint16_t(12 + variant);
                // Walls stand in the first column and the last row of a room; the noise leaves
                // gaps in them.
                if (isRoom && (x % 7 == 0 || y % 5 == 4) && n > .15f) cells_[2][i] = std::uint16_t(8 + variant);
                if (!isRoom && n > .93f) cells_[3][i] = 20;
                if (Noise(x / 6, y / 6, 9) > .8f) cells_[4][i] = std::uint16_t(16 + variant);
            }
        const Layer layers[] = {Ground, Ground, Ground, Tops, Fogs};
        // The first number of the rank is 0 for the three ground layers and 3 for crowns and fog,
        // which leaves the 2 of the creatures in between.
        for (int i = 0; i < 5; ++i)
            frame.tileLayers.push_back({.tiles = tiles_, .cells = cells_[i], .width = side, .rank = {i / 3 * 3, i}, .layer = layers[i]});
    }

    static Picture Creature(int kind, int step) {
        const Color cloths[] = {{.8f, .2f, .2f}, {.2f, .4f, .85f}, {.85f, .7f, .2f}, {.3f, .7f, .4f}, {.6f, .3f, .7f}, {.8f, .5f, .3f}};
        Picture p(32, 48);
        // The four steps make a walk: the body is one pixel lower in steps 1 and 3, and the stride
        // is 0, 3, 0, -3.
        const int bob = step % 2;
        const float stride = step == 1 ? 3 : step == 3 ? -3 : 0;
        for (int y = 0; y < 48; ++y)
            for (int x = 0; x < 32; ++x) {
                const float fx = float(x), fromMiddle = std::abs(fx - 15.5f), shade = 1.15f - .02f * fx;
                const auto limb = [&](float at, float width) { return std::abs(fx - at) < width; };
                // Later parts paint over earlier ones: legs, coat, arms, head, hair, eyes. The
                // eyes, at 16 and 20, are right of the middle, so one can see which way a creature
                // faces.
                if (y >= 33 && y < 46 && (limb(12 - stride / 2, 2.5f) || limb(19 + stride / 2, 2.5f))) p.Set(x, y, {.15f, .1f, .12f});
                if (y >= 19 + bob && y < 36 + bob && fromMiddle < 5 + float(y - 19) * .25f) p.Set(x, y, (cloths[kind] * shade).WithAlpha(1));
                const bool isArm = limb(7 - stride * .3f, 2) || limb(24 + stride * .3f, 2);
                if (y >= 20 + bob && y < 31 + bob && isArm) p.Set(x, y, (cloths[kind] * .7f).WithAlpha(1));
                const float toHead = std::hypot(fx - 15.5f, float(y - 12 - bob));
                if (toHead < 7) p.Set(x, y, {.95f, .78f, .62f});
                if (toHead < 7.5f && y < 10 + bob) p.Set(x, y, {.35f, .2f, .1f});
                if (y == 13 + bob && (x == 16 || x == 20)) p.Set(x, y, {.1f, .1f, .1f});
            }
        return p;
    }

    void PaintCreatures() {
        for (int kind = 0; kind < 6; ++kind) for (int step = 0; step < 4; ++step) creatures_.push_back(atlas_.Add(Creature(kind, step)));
    }

    void AddCreature(int i) {
        const Vec2 feet = SomePlace();
        // The second number of the rank grows as the feet get lower: 5000 at a height of 150, 5100
        // at 149. So creatures are ordered by where they stand.
        Painter::Quad body{.corners = Painter::CornersOf({feet - Vec2{.5f, 0}, feet + Vec2{.5f, 1.5f}}),
                           .picture = creatures_[std::size_t(i) % creatures_.size()],
                           .rank = {2, int((200 - feet.y) * 100)},
                           .layer = Creatures};
        // Every tenth creature has an outline, with sizes 1, 2 and 3 in turn.
        if (i % 10 == 0) body.look.outline = {1, .95f, .3f}, body.look.outlineSize = float(1 + i / 10 % 3);
        if (i % 7 == 0) body.look.hue = Roll(0, 6.28f), body.look.saturation = Roll(.3f, 1.5f);
        if (i % 13 == 0) body.look.opacity = .5f;
        frame.quads.push_back(body);
        Painter::Quad shadow = body;
        // Replaces the whole look, so outline, hue and opacity of the body do not pass to its
        // shadow.
        shadow.look = {.color = {0, 0, 0, .6f}};
        shadow.layer = Shadows;
        for (std::size_t c : {2, 3}) shadow.corners[c] = shadow.corners[c] + Vec2{.9f, -.5f};
        frame.quads.push_back(shadow);
    }

    void AddLamp() {
        // Values in braces are worked out from left to right, so the rolls always fall to the
        // parts of the colour in the same order.
        const Color color{Roll(.6f, 1), Roll(.4f, .8f), Roll(.2f, .5f)};
        frame.lamps.push_back({.position = SomePlace(), .range = Roll(2, 5), .color = color, .intensity = .7f});
    }

    void AddGlow() {
        const Painter::Look look{.color = {Roll(.3f, 1), Roll(.3f, .8f), Roll(.2f, 1), .5f}, .isAdditive = true};
        frame.quads.push_back({.corners = Painter::CornersOf(Box::Around(SomePlace(), {1.5f, 1.5f})), .picture = glow_, .look = look, .layer = Glows});
    }

    Atlas& atlas_;
    std::mt19937 dice_{7};
    Atlas::Region glow_;
    std::vector<Painter::Tile> tiles_;
    std::vector<Atlas::Region> creatures_;
    std::vector<std::uint16_t> cells_[5];
};

/*
 * Turns the active scene into a Painter::Frame: quads, tile layers, masks, lamps, views and the
 * interface. Build tells the whole scene once through TellAll; sheets met for the first time are
 * only noted on the way, then read on several threads, and the scene is told again with their
 * regions in place. Regions are kept in caches stamped with the scene number, and ForgetUnseen
 * empties these of old entries when the scene changes. Lamps are told before cameras, because the
 * light of the sky is summed up in between.
 */
#include "platform/FrameBuilder.h"
#include "platform/Camera.h"
#include "platform/DebugPanel.h"
#include "platform/Display.h"
#include "platform/Names.h"
#include "platform/Screen.h"
#include <atomic>
#include <thread>

// ---- Pictures, brought into the atlas when they are first seen: a whole sheet at a time, as its other frames will follow

Atlas::Region FrameBuilder::RegionOf(const Sprite& sprite) {
    if (!sprite.sheet) return RegionOfPlayersPicture(sprite);
    // A new sheet has no frames yet, so its sprites get an empty region in this telling.
    // BringFirstSights fills the frames, and Build then tells everything again.
    const auto [known, isNew] = sheets_.try_emplace(sprite.sheet);
    Sheet& sheet = known->second;
    if (isNew) {
        sheet.sheet = Ref<SpriteSheet>(sprite.sheet);
        firstSights_.push_back(sprite.sheet);
    }
    sheet.seenIn = World::SceneNumber();
    // The cast turns a negative frame into a huge number, so one test covers both ends of the
    // range.
    return std::size_t(sprite.frame) < sheet.frames.size() ? sheet.frames[std::size_t(sprite.frame)] : Atlas::Region{};
}

// Unlike those of the game, these files change.
Atlas::Region FrameBuilder::RegionOfPlayersPicture(const Sprite& sprite) {
    PlayersPicture& known = playersPictures_[&sprite];
    known.seenIn = World::SceneNumber();
    // Stores the new count and compares the former one in a single step. The file is read again
    // only after readings has changed, so a picture that cannot be read is complained about once
    // for each change.
    if (std::exchange(known.readings, sprite.readings) == sprite.readings) return known.region;
    std::string problem;
    const auto picture = Picture::Read(sprite.picture, &problem);
    if (!picture) Content::Complain(sprite.picture.string(), problem);
    // A picture that already has a region is changed in place, so the atlas does not gather an old
    // copy with each new reading.
    if (known.region.number) painter_.Pictures().Change(known.region, picture.value_or(Picture()));
    else known.region = painter_.Pictures().Add(picture.value_or(Picture()));
    return known.region;
}

// Letters are drawn and added at once, unlike sheets, so they need no second telling.
Atlas::Region FrameBuilder::RegionOf(GlyphKey glyph) {
    const auto [known, isNew] = letters_.try_emplace(glyph);
    Letter& letter = known->second;
    letter.seenIn = World::SceneNumber();
    if (!isNew) return letter.region;
    const GlyphPicture drawn = DrawGlyph(glyph);
    letter.offset = {float(drawn.left), float(drawn.top)};
    // A glyph without ink, such as a space, stays in the cache with its unset region and is not
    // drawn again; AddLetters passes over region number 0.
    if (drawn.width == 0) return letter.region;
    return letter.region = painter_.Pictures().Add(Picture::Shape(drawn.width, drawn.height, drawn.coverage.data(), drawn.width));
}

// Does the work for each number below `count`, on as many processors as there are.
template <class Work> static void AllAtOnce(std::size_t count, const Work& work) {
    // The shared counter hands out each number once, whichever thread is free. The calling thread
    // takes part too, so 3 sheets on 8 processors start 2 others. The threads are declared after
    // the counter and takePart and so are joined before these go. Work must not throw: on another
    // thread that would end the program.
    std::atomic<std::size_t> next = 0;
    const auto takePart = [&] { for (std::size_t i; (i = next++) < count;) work(i); };
    std::vector<std::jthread> others;
    for (std::size_t i = 1; i < std::min<std::size_t>(count, std::thread::hardware_concurrency()); ++i) others.emplace_back(takePart);
    takePart();
}

// Where many things come into view at once, as on entering a scene, their sheets are read side by side.
bool FrameBuilder::BringFirstSights() {
    // Taking the list away leaves an empty one for the next telling to fill. The result tells
    // Build whether it has to tell the scene again.
    const std::vector<const SpriteSheet*> sheets = std::exchange(firstSights_, {});
    if (sheets.empty()) return false;
    struct Prepared { std::shared_ptr<const Atlas::Sheet> sheet; std::string problem; };
    // Sized beforehand, so that each thread writes only to its own element and needs no lock.
    std::vector<Prepared> prepared(sheets.size());
    AllAtOnce(sheets.size(), [&](std::size_t i) {
        // The first sprite stands for the whole sheet: its file is read, and its size is taken as
        // that of each frame.
        const Sprite& first = *sheets[i]->sprites[0];
        const auto picture = Picture::Read(first.picture, &prepared[i].problem);
        prepared[i].sheet = Atlas::Prepare(picture.value_or(Picture()), int(first.size.x), int(first.size.y), sheets[i]->sprites.Count());
    });
    // Complaints and changes to the atlas wait until the threads are done and happen here on the
    // calling thread, in the order of first sight.
    for (std::size_t i = 0; i < sheets.size(); ++i) {
        if (!prepared[i].problem.empty()) Content::Complain(sheets[i]->sprites[0]->picture.string(), prepared[i].problem);
        sheets_[sheets[i]].frames = painter_.Pictures().Add(*prepared[i].sheet);
    }
    // Maps told in the last round hold empty regions for the new sheets, and as their chunk
    // versions have not changed, they would keep them.
    maps_.clear();                                  // they remember regions
    return true;
}

// What the last two scenes did without leaves the card. It is brought again when it is needed.
void FrameBuilder::ForgetUnseen() {
    Atlas& atlas = painter_.Pictures();
    // Build calls this before the new scene is told. In scene 7, what was last seen in 5 or 6
    // stays, and what was last seen in 4 goes.
    const auto isNeeded = [](const auto& known) { return known.second.seenIn + 2 >= World::SceneNumber(); };
    std::erase_if(sheets_, [&](const auto& known) {
        if (isNeeded(known)) return false;
        for (Atlas::Region frame : known.second.frames) atlas.Remove(frame);
        return true;
    });
    const auto forget = [&](const auto& known) {
        if (isNeeded(known)) return false;
        atlas.Remove(known.second.region);
        return true;
    };
    std::erase_if(playersPictures_, forget);
    std::erase_if(letters_, forget);
    // Maps must ask for their regions again, as some may be gone. Asking also marks the sheets as
    // seen in the new scene; an unchanged map would otherwise not do so for its still tiles.
    maps_.clear();
}

// ---- The world

FrameBuilder::Plane::Plane(const Object& object) : origin(object.ToWorld({0, 0})), right(Vec2(object.ToWorld({1, 0})) - origin), up(Vec2(object.ToWorld({0, 1})) - origin) {}

Painter::Look FrameBuilder::LookOf(const Material* material, Color color) {
    Painter::Look look{.color = color};
    if (!material) return look;
    constexpr int alpha = NameId("_ShaderAlpha"), hue = NameId("_HueShift"), saturation = NameId("_Saturation"), brightness = NameId("_Brightness");
    constexpr int outlineColor = NameId("_OutlineColor"), outlineSize = NameId("_OutlineSize"), outlineAlpha = NameId("_OutlineAlpha");
    // The opacity of the material is kept apart from the alpha of the colour, which comes from the
    // renderer.
    look.opacity = Clamp(material->GetFloat(alpha), 0.f, 1.f);
    look.hue = material->GetFloat(hue);
    look.saturation = material->GetFloat(saturation);
    look.brightness = material->GetFloat(brightness);
    look.outlineSize = material->GetFloat(outlineSize);
    look.outline = material->GetColor(outlineColor);
    look.outline.a *= material->GetFloat(outlineAlpha);
    look.isAdditive = material->isGlowing;
    look.isHazy = material->isHazy;
    // Comes last because it overrides the outline read from the material above. The picture itself
    // gets alpha 0.
    if (material->shader == "Rim") {            // only its outline is seen, in the colour of the renderer
        look.outline = color;
        look.outlineSize = float(Atlas::widestOutline);
        look.color.a = 0;
    }
    return look;
}

// Fills in what the kinds of renderers have in common; picture, corners and masking are left to
// the caller.
Painter::Quad FrameBuilder::QuadOf(const Renderer& renderer, Color color) {
    Painter::Quad quad{};
    quad.look = LookOf(renderer.ShownMaterial(), color);
    quad.rank = RankOf(renderer.sortingLayer, renderer.Order());
    quad.layer = renderer.object.Layer();
    return quad;
}

void FrameBuilder::AddSprite(const SpriteRenderer& renderer) {
    if (!renderer.sprite || renderer.color.a <= 0) return;
    Painter::Quad quad = QuadOf(renderer, renderer.color);
    quad.picture = RegionOf(*renderer.sprite);
    quad.masking = Painter::Masking(int(renderer.masking));
    const Material* material = renderer.ShownMaterial();
    const float skew = material ? material->GetFloat(NameId("_HorizontalSkew")) : 0;
    quad.corners = Painter::CornersOf(renderer.sprite->Bounds(), renderer.flipX, renderer.flipY, skew);
    // Moves a single corner sideways, which bends the picture out of its parallelogram. It happens
    // in the sprite's own units, before the plane is applied, so the pull turns and grows with the
    // object.
    if (material) quad.corners[2].x += material->GetFloat(NameId("_CornerPull"));
    const Plane plane(renderer.object);
    for (Vec2& corner : quad.corners) corner = plane.At(corner);
    frame_.quads.push_back(quad);
}

// Only maps whose chunks changed are told anew; moving tiles take their present frame.
void FrameBuilder::AddTilemap(Tilemap& map) {
    // The entry is made and stamped even for an empty map; Build drops the entries that were not
    // stamped in the present frame.
    Map& known = maps_[&map];
    known.usedIn = frameNumber_;
    const Tilemap::CellBox box = map.Chunks();
    if (box.width == 0) return;
    std::vector<std::uint32_t> versions;
    for (int y = 0; y < box.height / Tilemap::chunkSize; ++y)
        for (int x = 0; x < box.width / Tilemap::chunkSize; ++x) versions.push_back(map.ChunkVersion(x, y));
    // The height needs no test of its own: at the same width, another number of chunk rows gives
    // another number of versions.
    if (versions != known.versions || box.origin != known.box.origin || box.width != known.box.width) {
        // Replaces the whole entry, so usedIn has to be given again, or Build would drop the map
        // at the end of this frame.
        known = {.versions = std::move(versions), .cells = {}, .tiles = {}, .kinds = {}, .box = box, .usedIn = frameNumber_};
        std::unordered_map<const Tile*, std::uint16_t> numbers;
        known.cells.reserve(std::size_t(box.width) * std::size_t(box.height));
        for (const Ref<Tile>& tile : map.TilesIn(box)) {
            if (!tile || !tile->sprite) { known.cells.push_back(Painter::TileLayer::noTile); continue; }
            // Kinds are numbered in the order they first appear: the tiles A, B, A and an empty
            // cell become 0, 1, 0 and noTile, with two entries in kinds. Entries in kinds and
            // tiles share their index, which the loop for moving tiles relies on.
            const auto [number, isNew] = numbers.try_emplace(tile.OrNull(), std::uint16_t(known.kinds.size()));
            if (isNew) {
                const Box bounds = tile->sprite->Bounds();
                known.kinds.push_back(tile);
                // Shifts the bounds from the middle of a cell to its lower left corner: a sprite
                // from -0.5 to 0.5 then covers 0 to 1.
                known.tiles.push_back({RegionOf(*tile->sprite), {bounds.low + Vec2{0.5f, 0.5f}, bounds.high + Vec2{0.5f, 0.5f}}});
            }
            known.cells.push_back(number->second);
        }
    }
    // Runs in each telling, also for maps that did not change, since the frame depends on the
    // time.
    for (std::size_t i = 0; i < known.kinds.size(); ++i) {
        const Tile& tile = *known.kinds[i];
        if (tile.frames.Count() == 0) continue;
        // At 2.6 seconds and 4 frames a second, 10 frames have passed; with 3 frames in all,
        // number 1 is shown. Counting in 64 bits keeps long games from overflowing before the
        // remainder is taken. Only the picture changes, and the bounds stay those of the tile's
        // own sprite.
        const Ref<Sprite>& frame = tile.frames[int(std::int64_t(Time::game * double(tile.framesPerSecond)) % tile.frames.Count())];
        if (frame) known.tiles[i].picture = RegionOf(*frame);
    }
    Plane plane(map.object);
    // Leaning the up axis slants the map as a whole: each row lies further right by the skew,
    // measured in cells, than the one below it.
    if (const Material* material = map.ShownMaterial()) plane.up = plane.up + plane.right * material->GetFloat(NameId("_HorizontalSkew"));
    frame_.tileLayers.push_back({.tiles = known.tiles, .cells = known.cells, .width = box.width,
        .corner = plane.At({float(box.origin.x), float(box.origin.y)}), .right = plane.right, .up = plane.up,
        .look = LookOf(map.ShownMaterial(), map.color), .rank = RankOf(map.sortingLayer, map.sortingOrder), .layer = map.object.Layer()});
}

void FrameBuilder::AddLine(const Renderer& renderer, std::vector<Vec2> points, Color start, Color end, float startWidth, float endWidth) {
    if (points.size() < 2) return;
    // The start colour travels in the look and the end colour beside it, both tinted by the
    // renderer's own colour.
    Painter::Quad like = QuadOf(renderer, start * renderer.color);
    like.endColor = end * renderer.color;
    Painter::AddLine(frame_.quads, like, points, startWidth, endWidth);
}

void FrameBuilder::AddParticles(const ParticleSystem& system) {
    // One quad serves as the pattern for all particles of the system. Only its picture, colour and
    // corners are set anew for each.
    Painter::Quad like = QuadOf(system, system.color);
    for (const ParticleSystem::Particle& p : system.Particles()) {
        const int kinds = system.sprites.Count();
        // Chosen by the particle's number and not by chance, so it keeps the same picture from
        // frame to frame.
        const Ref<Sprite>& sprite = kinds > 0 ? system.sprites[p.number % kinds] : system.sprite;
        // Makes the longer side 1, so that size means the longer side: a sprite of 32 by 16
        // becomes 1 by 0.5.
        const Vec2 shape = sprite ? sprite->size / std::max(sprite->size.x, sprite->size.y) : Vec2{1, 1};
        if (sprite) like.picture = RegionOf(*sprite);
        const float age = p.age / p.lifetime, size = p.size * Blend(1, system.endSize, age);
        like.look.color = Blend(system.color, system.endColor, age);
        // At age 0.1 with a fadeIn of 0.4, a quarter of the alpha is left. With fadeIn 0 the test
        // fails for any age from 0 up, so there is no division by zero.
        if (p.age < system.fadeIn) like.look.color.a *= p.age / system.fadeIn;
        like.corners = Painter::CornersOf(Box::Around(system.followsObject ? Vec2(system.object.ToWorld(p.position)) : p.position, shape * size));
        // Each full round through the sprites changes sides: with 3 kinds, numbers 0 to 2 are
        // shown as they are, 3 to 5 mirrored, 6 to 8 as they are again. Swapping the corners in
        // pairs does the mirroring.
        if (kinds > 0 && p.number / kinds % 2) like.corners = {like.corners[1], like.corners[0], like.corners[3], like.corners[2]};
        frame_.quads.push_back(like);
    }
}

void FrameBuilder::Add(Renderer& renderer) {
    if (!renderer.IsVisible()) return;
    const ClassInfo& kind = renderer.Info();
    // The first three kinds are told by comparing the address of their class info, without a cast
    // at run time. A class derived from them with info of its own matches none of these branches
    // and needs one to be seen.
    if (&kind == &SpriteRenderer::StaticInfo()) AddSprite(static_cast<SpriteRenderer&>(renderer));
    else if (&kind == &Tilemap::StaticInfo()) AddTilemap(static_cast<Tilemap&>(renderer));
    else if (&kind == &ParticleSystem::StaticInfo()) AddParticles(static_cast<ParticleSystem&>(renderer));
    else if (auto* line = dynamic_cast<LineRenderer*>(&renderer)) {
        std::vector<Vec2> points;
        for (Vec3 p : line->points) points.push_back(line->useWorldSpace ? p : line->object.ToWorld(p));
        AddLine(renderer, std::move(points), line->startColor, line->endColor, line->startWidth, line->endWidth);
    }
    else if (auto* trail = dynamic_cast<TrailRenderer*>(&renderer)) {
        // Begins at the object's present place and goes back through the steps from the last to
        // the first, so the start colour and width belong to the end at the object.
        std::vector<Vec2> points{trail->object.Position()};
        for (auto step = trail->Steps().rbegin(); step != trail->Steps().rend(); ++step) points.push_back(step->place);
        AddLine(renderer, std::move(points), trail->startColor, trail->endColor, trail->startWidth, trail->endWidth);
    }
}

void FrameBuilder::AddMask(const SpriteMask& mask) {
    if (!mask.sprite) return;
    const Handle<SpriteRenderer> seen = mask.object.Get<SpriteRenderer>();      // the shape of a leaning picture leans with it
    const Material* material = seen ? seen->ShownMaterial() : nullptr;
    const float skew = material ? material->GetFloat(NameId("_HorizontalSkew")) : 0;
    // The limits are ranks from the same RankOf that the quads use, so the two can be compared.
    Painter::Mask made{.corners = Painter::CornersOf(mask.sprite->Bounds(), mask.flipX, false, skew), .picture = RegionOf(*mask.sprite),
        .back = RankOf(mask.backLayer, mask.backOrder), .front = RankOf(mask.frontLayer, mask.frontOrder)};
    // A shape that hangs below a picture which is seen inside of it cuts nobody else's.
    const Handle<SpriteRenderer> framed = mask.object.Parent() ? mask.object.Parent()->Get<SpriteRenderer>() : nullptr;
    made.isFrame = framed && framed->masking == SpriteRenderer::Masking::Inside;
    const Plane plane(mask.object);
    for (Vec2& corner : made.corners) corner = plane.At(corner);
    frame_.masks.push_back(made);
}

// A lamp without a range is the sky: it shines on everything alike.
void FrameBuilder::AddLamp(const PointLight& light) {
    // A negative intensity counts as 0, so a lamp cannot take light away.
    const float strength = std::max(light.intensity, 0.f) * light.brightness;
    if (light.range == 0) {
        const Color added = light.color * strength;
        // Several such lamps add up here, and their layers are not looked at. The sum reaches the
        // picture only through the ambient light of lit cameras.
        sky_ = {sky_.r + added.r, sky_.g + added.g, sky_.b + added.b, 1};
        return;
    }
    const Vec3 place = light.object.Position();
    // The height is the distance from the plane of the scene, whichever side the lamp is on.
    frame_.lamps.push_back({.position = place, .height = std::abs(place.z), .range = light.range, .color = light.color, .intensity = strength, .layers = light.layers});
}

// ---- Cameras

Painter::Canvas FrameBuilder::CanvasOf(const RenderTexture& texture) {
    // Textures are numbered from 1 in the order they are first asked for, and keep their number
    // from frame to frame. Whoever draws into a texture and whoever reads from it must both come
    // through here to mean the same canvas.
    const auto [number, isNew] = canvases_.try_emplace(&texture, int(canvases_.size()) + 1);
    return {number->second, texture.width, texture.height};
}

void FrameBuilder::AddCamera(const Camera& camera) {
    Painter::Canvas canvas = camera.target ? CanvasOf(*camera.target) : Painter::Canvas{};
    const Material* finish = camera.finish.OrNull();
    // With a finish, the camera first draws into a canvas between, and the composition below
    // brings it to the real target. The number depends on how many views came before, so no two
    // cameras of a frame share one, and it begins far above the numbers from CanvasOf.
    if (finish) canvas = {1000000 + int(frame_.views.size()), camera.PixelWidth(), camera.PixelHeight()};
    Painter::View view{.canvas = canvas, .centre = camera.object.Position(), .halfHeight = camera.orthographicSize, .turn = camera.object.Rotation().Angles().z,
        .layers = camera.layers, .background = camera.background};
    if (camera.isLit) {
        const Color ground = *Display::ambientLight;
        view.ambient = {ground.r + sky_.r, ground.g + sky_.g, ground.b + sky_.b, ground.a};
    }
    frame_.views.push_back(view);
    if (!finish) return;
    Painter::Composition joined{.canvas = camera.target ? CanvasOf(*camera.target) : Painter::Canvas{}, .shader = finish->shader, .textures = {{"_MainTex", canvas}}, .numbers = {}, .colors = {}};
    // A value without a texture is given twice under the same name, as a number from its red part
    // and as a full colour, so the shader may read either.
    for (Ref<MaterialValue> value : finish->values) {
        if (value->name.empty()) continue;
        if (value->texture) joined.textures.push_back({value->name, CanvasOf(*value->texture)});
        else { joined.numbers.push_back({value->name, value->value.r}); joined.colors.push_back({value->name, value->value}); }
    }
    frame_.compositions.push_back(std::move(joined));
}

// ---- The interface

void FrameBuilder::AddPart(const Plane& plane, Box where, Atlas::Region region, std::optional<Box> part, const Painter::Look& look, const Place& place) {
    Painter::Quad quad{};
    quad.corners = Painter::CornersOf(where);
    for (Vec2& corner : quad.corners) corner = plane.At(corner);
    quad.picture = region;
    // The part is measured in the sprite's own units, as its size is; without one the quad keeps
    // its default.
    if (part) quad.part = Painter::CornersOf(*part);
    quad.look = look;
    quad.clip = place.clip;
    frame_.interface.push_back(quad);
}

// A sprite with a border is cut into nine parts; only the middle ones stretch.
void FrameBuilder::AddImage(const Image& image, const Place& place) {
    Color color = image.color * image.tint;
    color.a *= place.alpha;
    if (color.a <= 0) return;
    const Painter::Look look = LookOf(image.MaterialForDrawing().OrNull(), color);
    Box box = Element::Of(image.object)->LocalBox();
    const Plane plane(image.object);
    if (!image.sprite) return AddPart(plane, box, {}, std::nullopt, look, place);
    const Atlas::Region region = RegionOf(*image.sprite);
    const Vec2 size = image.sprite->size;
    if (image.keepsShape) {
        // The smaller scale lets the picture fit both ways: a sprite of 50 by 50 in an element of
        // 200 by 100 is scaled by 2 and stands as 100 by 100 in the middle.
        const float scale = std::min(box.Size().x / size.x, box.Size().y / size.y);
        box = Box::Around(box.Centre(), size * scale);
    }
    if (image.filling != Image::Filling::Whole) {
        const float part = Clamp(image.fillAmount, 0.f, 1.f);
        // Box and picture are cut by the same share, so the image is uncovered and not squeezed.
        // With 0.25, a horizontal one shows its left quarter; otherwise it fills from below.
        // Borders play no part here.
        const Vec2 seen = image.filling == Image::Filling::Horizontal ? Vec2{part, 1} : Vec2{1, part};
        const Vec2 whole = box.Size();
        return AddPart(plane, {box.low, box.low + Vec2{whole.x * seen.x, whole.y * seen.y}}, region, Box{{0, 0}, {size.x * seen.x, size.y * seen.y}}, look, place);
    }
    if (image.border == Vec2{}) return AddPart(plane, box, region, std::nullopt, look, place);
    // Two canvas units for each pixel of the art, less where the element is too small for its borders.
    const Vec2 edge{std::min(image.border.x * 2, box.Size().x / 2), std::min(image.border.y * 2, box.Size().y / 2)};
    // The four lines each way on the element are matched with four on the picture. A sprite 32
    // wide with a border of 8 in a box of 100 gives 0, 16, 84, 100 and 0, 8, 24, 32, so the middle
    // 16 stretch over 68. In a box of 20 the edges shrink to 10 each, the middle has no width, and
    // the loop leaves it out.
    const float xs[] = {box.low.x, box.low.x + edge.x, box.high.x - edge.x, box.high.x}, ys[] = {box.low.y, box.low.y + edge.y, box.high.y - edge.y, box.high.y};
    const float us[] = {0, image.border.x, size.x - image.border.x, size.x}, vs[] = {0, image.border.y, size.y - image.border.y, size.y};
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            if (xs[x] < xs[x + 1] && ys[y] < ys[y + 1]) AddPart(plane, {{xs[x], ys[y]}, {xs[x + 1], ys[y + 1]}}, region, Box{{us[x], vs[y]}, {us[x + 1], vs[y + 1]}}, look, place);
}

void FrameBuilder::AddText(const TextGraphic& text, const Place& place) {
    Color color = text.color * text.tint;
    color.a *= place.alpha;
    if (color.a <= 0 || text.text.empty()) return;
    const Box box = Element::Of(text.object)->LocalBox();
    const Plane plane(text.object);
    // The lower limit keeps the division below from failing when an element is scaled down to
    // nothing.
    const float pixels = std::max(Length(plane.right), 0.01f);      // for each unit of the element
    // The alpha of the outline is multiplied by that of the text, so both fade together.
    TextLayout::Drawing drawing{.corner = {}, .pixelsPerUnit = pixels, .color = color, .outline = text.outline, .outlineColor = text.outlineColor.WithAlpha(text.outlineColor.a * color.a)};
    if (text.shownLetters >= 0) drawing.letters = text.shownLetters;
    // The layout already measures in pixels, so the axes are brought back to length 1; otherwise
    // the scale of the element would count twice. It starts at the upper left corner of the box.
    AddLetters(text.Layout(), drawing, plane.At({box.low.x, box.high.y}), plane.right / pixels, plane.up / std::max(Length(plane.up), 0.01f), place);
}

void FrameBuilder::AddLetters(const TextLayout& text, const TextLayout::Drawing& drawing, Vec2 corner, Vec2 right, Vec2 up, const Place& place) {
    // The list is a member that is used again for each text, which saves making a new one. Its
    // former content must go first, as AddGlyphs is handed the same list each time.
    text_.clear();
    text.AddGlyphs(text_, drawing);
    const Vec2 start{std::round(corner.x), std::round(corner.y)};   // letters are sharp on whole pixels
    for (const TextLayout::Glyph& letter : text_) {
        const Atlas::Region region = RegionOf(letter.picture);
        if (region.number == 0) continue;
        // RegionOf has just made or found the entry for this letter, so its offset is there. The
        // offset leads to the top of the picture, hence the height is taken off: a top of 10 and a
        // height of 12 reach from -2 to 10.
        const Vec2 size = painter_.Pictures().SizeOf(region), low = letter.place + letters_[letter.picture].offset - Vec2{0, size.y};
        Painter::Quad quad{};
        quad.corners = Painter::CornersOf({low, low + size});
        for (Vec2& p : quad.corners) p = start + right * p.x + up * p.y;
        quad.picture = region;
        quad.look.color = letter.color;
        quad.clip = place.clip;
        frame_.interface.push_back(quad);
    }
}

// Boxes that do not meet give an empty box and not one turned inside out: 0 to 10 and 20 to 30
// have the low end 20, and the high end is raised to 20 as well.
static Box Common(const Box& a, const Box& b) {
    return {{std::max(a.low.x, b.low.x), std::max(a.low.y, b.low.y)}, {std::max(std::max(a.low.x, b.low.x), std::min(a.high.x, b.high.x)), std::max(std::max(a.low.y, b.low.y), std::min(a.high.y, b.high.y))}};
}

// The place is passed by value, so what an element does to alpha and clip holds for itself and
// those below it but not for its neighbours. A canvas inside another is left out here, because
// TellAll begins with each canvas on its own and it would appear twice.
void FrameBuilder::AddElement(const Object& object, Place place, bool isTop) {
    if (!object.IsActiveInScene() || (!isTop && object.Get<Canvas>()) || !Element::Of(object)) return;
    // Groups inside each other multiply: 0.5 within 0.5 leaves 0.25. At 0 the whole branch is
    // skipped.
    if (const Handle<ElementGroup> group = object.Get<ElementGroup>(); group && group->IsEnabled()) place.alpha *= group->alpha;
    if (place.alpha <= 0) return;
    for (int i = 0; i < object.ComponentCount(); ++i) {
        const Component& c = object.ComponentAt(i);
        if (!c.IsEnabled()) continue;
        if (auto* image = dynamic_cast<const Image*>(&c)) AddImage(*image, place);
        else if (auto* text = dynamic_cast<const TextGraphic*>(&c)) AddText(*text, place);
    }
    // Comes after the element's own images and texts, so the area cuts only its children.
    if (const Handle<ClipArea> area = object.Get<ClipArea>(); area && area->IsEnabled()) {
        const auto corners = Element::Of(object)->WorldCorners();
        // Two opposite corners are enough, and sorting them copes with mirrored elements. An area
        // within another can only narrow the clip, never widen it.
        const Box box{{std::min(corners[0].x, corners[2].x), std::min(corners[0].y, corners[2].y)}, {std::max(corners[0].x, corners[2].x), std::max(corners[0].y, corners[2].y)}};
        place.clip = place.clip ? Common(*place.clip, box) : box;
    }
    for (int i = 0; i < object.ChildCount(); ++i) AddElement(*object.Child(i), place, false);
}

void FrameBuilder::AddDebugPanels() {
    for (const DebugPanel::Piece& piece : DebugPanel::Pieces()) {
        Painter::Quad quad{};
        quad.corners = Painter::CornersOf(piece.box);
        quad.look.color = piece.color;
        // A piece with a transparent colour has no background, yet its text is still added.
        if (piece.color.a > 0) frame_.interface.push_back(quad);
        if (piece.text.empty()) continue;
        TextLayout layout;
        layout.LayOut(piece.text, {.size = DebugPanel::LetterSize(), .box = {piece.box.Size().x, 0}});
        AddLetters(layout, {.corner = {}, .color = {1, 1, 1, 1}}, piece.textPlace, {1, 0}, {0, 1}, {});
    }
}

const Painter::Frame& FrameBuilder::Build() {
    ++frameNumber_;
    // True once for each change of scene: the exchange stores the present number and gives back
    // the one of the last Build.
    const bool isNewScene = std::exchange(tidiedIn_, World::SceneNumber()) != World::SceneNumber();
    if (isNewScene) ForgetUnseen();
    // The first telling also finds out which sheets are lacking. The loop comes to an end because
    // a sheet is noted only when its entry is made. The frame returned belongs to the builder and
    // is overwritten by the next Build.
    TellAll();
    while (BringFirstSights()) TellAll();
    if (isNewScene) painter_.Pictures().KeepOnePageFree();
    // Also removes maps that are hidden or destroyed, so an entry does not outlive its map for
    // long under an address that another map might get.
    std::erase_if(maps_, [this](const auto& known) { return known.second.usedIn != frameNumber_; });
    return frame_;
}

void FrameBuilder::TellAll() {
    // Frame and sky start from nothing, as Build may call this several times for one frame and
    // things would otherwise be added twice.
    frame_.Clear();
    sky_ = {0, 0, 0, 1};
    allRenderers.Each([this](Renderer& r) { Add(r); });
    allMasks.Each([this](SpriteMask& m) { AddMask(m); });
    // Must stay before the cameras, whose ambient light includes the finished sum of the sky.
    allLights.Each([this](PointLight& l) { AddLamp(l); });
    for (const Handle<Camera>& camera : Camera::All()) AddCamera(*camera);
    for (const Handle<Canvas>& canvas : Canvas::All()) AddElement(canvas->object, {}, true);
    AddDebugPanels();
}

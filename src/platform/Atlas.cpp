/*
 * Packs pictures into the pages of one array texture and remembers where each lies. A picture
 * first becomes a Block, with gaps, multiplied colours and smaller levels, which needs no drawing
 * context. The Store then finds room for it in a Page, makes the texture larger if there are too
 * few pages, uploads all levels and notes the Place under the region's number. Clearing a region
 * goes the other way and gives its piece of the row back. Page only keeps account of room and
 * never touches pixels, so both sides must agree on corners and widths including the gaps.
 */
#include "platform/Atlas.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <array>
#include <cassert>

// Pictures begin at multiples of this, so that each smaller level is made of whole pixels of the picture.
constexpr int grain = 1 << (Atlas::levels - 1);
constexpr int margin = Atlas::widestOutline;
// A picture begins one margin inside its block, so it keeps to the grain only if the margin does.
static_assert(margin % grain == 0);

// Rounds up: with a grain of 4, 33 becomes 36 and 32 stays.
static int ToGrain(int length) { return (length + grain - 1) / grain * grain; }

// ---- Room on a page: rows of blocks, each row as high as its first block needed

namespace {

// A free piece of a row. Within a row they are sorted by x and no two touch, or a row without
// blocks would not be known as empty.
struct Gap { int x, width; };

struct Row {
    int y, height;
    std::vector<Gap> gaps;
    bool IsEmpty() const { return gaps.size() == 1 && gaps[0].width == Atlas::pageSide; }
};

// The rows lie in order of y and cover the whole height without holes, so two neighbours can be
// joined by adding their heights.
class Page {
public:
    // The place of the upper left corner, or none.
    std::optional<Cell> Take(int width, int height) {
        // A block 40 high may go into a used row of 40 to 54. Failing that, it needs an empty row
        // at least as high.
        Row* best = nullptr;
        for (Row& row : rows_) {
            const bool fits = row.height >= height && std::any_of(row.gaps.begin(), row.gaps.end(), [&](Gap g) { return g.width >= width; });
            // Small blocks would waste a high row; an empty one is cut to measure.
            if (!fits || (!row.IsEmpty() && row.height > height + height / 4 + grain)) continue;
            // Used rows come before empty ones, and among equals the lowest wins.
            if (!best || std::pair(row.IsEmpty(), row.height) < std::pair(best->IsEmpty(), best->height)) best = &row;
        }
        if (!best) return {};
        if (best->IsEmpty() && best->height > height) {
            // An empty row of 2048 that takes a block 48 high becomes one of 48 and an empty rest
            // of 2000 below it.
            const Row rest{best->y + height, best->height - height, best->gaps};
            best->height = height;
            // The insertion may move all rows in memory, so the chosen one is found again just
            // before the new rest.
            best = &*(rows_.insert(rows_.begin() + (best - rows_.data()) + 1, rest) - 1);
        }
        const auto gap = std::find_if(best->gaps.begin(), best->gaps.end(), [&](Gap g) { return g.width >= width; });
        const Cell place{gap->x, best->y};
        gap->x += width;
        gap->width -= width;
        if (!gap->width) best->gaps.erase(gap);
        return place;
    }

    bool IsEmpty() const { return rows_.size() == 1 && rows_[0].IsEmpty(); }

    // Expects a corner that Take returned and the width asked for then. The piece becomes a gap
    // again and melts into the gaps it touches.
    void GiveBack(Cell place, int width) {
        const auto row = std::find_if(rows_.begin(), rows_.end(), [&](const Row& r) { return r.y == place.y; });
        assert(row != rows_.end());
        std::vector<Gap>& gaps = row->gaps;
        auto gap = gaps.insert(std::find_if(gaps.begin(), gaps.end(), [&](Gap g) { return g.x > place.x; }), {place.x, width});
        // The right neighbour goes first, as erasing behind the gap leaves its iterator valid for
        // the look to the left.
        if (gap + 1 != gaps.end() && gap->x + gap->width == (gap + 1)->x) gap->width += (gap + 1)->width, gaps.erase(gap + 1);
        if (gap != gaps.begin() && (gap - 1)->x + (gap - 1)->width == gap->x) (gap - 1)->width += gap->width, gaps.erase(gap);
        if (row->IsEmpty()) JoinEmptyRows();
    }

private:
    // Without this the page would stay cut into low rows and refuse high blocks even when empty.
    // It goes from the last row up, so that erasing does not shift the rows still to be looked at.
    void JoinEmptyRows() {
        for (std::size_t i = rows_.size(); i-- > 1;)
            if (rows_[i].IsEmpty() && rows_[i - 1].IsEmpty()) {
                rows_[i - 1].height += rows_[i].height;
                rows_.erase(rows_.begin() + std::ptrdiff_t(i));
            }
    }

    std::vector<Row> rows_{{0, Atlas::pageSide, {{0, Atlas::pageSide}}}};
};

// Frames of a picture as they go into the texture, side by side: with gaps around them, colours multiplied by opacity, in all levels.
struct Block {
    struct Level { int width, height; std::vector<std::uint8_t> bytes; };
    std::array<Level, Atlas::levels> levels;

    // Corners are the upper left ones; all frames lie within the picture.
    Block(const Picture& picture, int frameWidth, int frameHeight, const std::vector<Cell>& corners);
private:
    void Shrink(const Level& from, Level& to);
    void NoteDistances(Level& level);
};

} // namespace

// Of a pixel's four bytes.
static std::size_t PlaceIn(int width, int x, int y) { return (std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4; }

Block::Block(const Picture& p, int frameWidth, int frameHeight, const std::vector<Cell>& corners) {
    Level& whole = levels[0];
    // A frame of 30 by 17 takes 32 by 20 here, and the next one begins 40 further right.
    const int width = ToGrain(frameWidth), height = ToGrain(frameHeight), step = width + 2 * margin;
    whole.width = step * int(corners.size());
    whole.height = height + 2 * margin;
    // All zero to begin with, which leaves the gaps transparent.
    whole.bytes.resize(std::size_t(whole.width) * std::size_t(whole.height) * 4);
    const auto eachRow = [&](const auto& visit) {
        for (int frame = 0; frame < int(corners.size()); ++frame)
            for (int y = 0; y < height; ++y)
                visit(corners[std::size_t(frame)], y, &whole.bytes[PlaceIn(whole.width, frame * step + margin, y + margin)]);
    };
    // Up to a whole grain the edge goes on, or it would fade in the smaller levels.
    eachRow([&](Cell corner, int y, std::uint8_t* to) {
        const std::uint8_t* row = &p.bytes[PlaceIn(p.width, corner.x, corner.y + std::min(y, frameHeight - 1))];
        for (int x = 0; x < width; ++x, to += 4) {
            const std::uint8_t* from = row + std::min(x, frameWidth - 1) * 4;
            if (from[3] == 0) continue;
            // Rounded to the nearest: 200 at an opacity of 128 becomes 100.
            for (int c = 0; c < 3; ++c) to[c] = std::uint8_t((from[c] * from[3] + 127) / 255);
            to[3] = from[3];
        }
    });
    // Must come before the added edge is wiped below: the smaller levels keep it, only the full
    // one is cut back to the frame's true size.
    for (std::size_t i = 1; i < levels.size(); ++i) Shrink(levels[i - 1], levels[i]);
    eachRow([&](Cell, int y, std::uint8_t* row) {
        const int seen = y < frameHeight ? frameWidth : 0;
        std::fill(row + seen * 4, row + width * 4, std::uint8_t(0));
    });
    // Last, as it goes by the final opacity, and its red values are no colours that Shrink could
    // average.
    NoteDistances(whole);
}

// Each pixel is the rounded mean of two by two: 255, 255, 0 and 0 give 128. As colours are already
// multiplied, transparent pixels bring in no colour of their own. Sides halve without a rest
// because blocks are whole grains.
void Block::Shrink(const Level& from, Level& to) {
    to.width = from.width / 2;
    to.height = from.height / 2;
    to.bytes.resize(std::size_t(to.width) * std::size_t(to.height) * 4);
    const std::size_t row = std::size_t(from.width) * 4;
    std::uint8_t* out = to.bytes.data();
    for (int y = 0; y < to.height; ++y) {
        const std::uint8_t* in = from.bytes.data() + std::size_t(y) * 2 * row;
        for (int x = 0; x < to.width; ++x, in += 8)
            for (int c = 0; c < 4; ++c) *out++ = std::uint8_t((in[c] + in[c + 4] + in[row + std::size_t(c)] + in[row + std::size_t(c) + 4] + 2) / 4);
    }
}

// A transparent pixel needs no colour. Its red says instead how wide an outline must be to reach it, so that outlines
// take the shader one look and not a search.
void Block::NoteDistances(Level& level) {
    // One step more than any outline reaches, standing for too far. Squares then go up to 25 + 16
    // = 41, which fits a byte.
    constexpr int far = margin + 1;
    constexpr auto sizes = [] {                                                     // by the squared distance
        std::array<std::uint8_t, far * far + margin * margin + 1> all{};
        for (int squared = 0, size = 1; squared < int(all.size()); ++squared) {
            while (size * size < squared) ++size;
            // The smallest whole width that reaches: a squared distance of 5 needs 3. From 17 on
            // it is 0, out of reach.
            all[std::size_t(squared)] = std::uint8_t(size <= margin ? size : 0);
        }
        return all;
    }();
    const int width = level.width, height = level.height;
    std::vector<std::uint8_t> aside(std::size_t(width) * std::size_t(height));      // steps to the shape within the row
    const auto isShape = [&](std::size_t i) { return level.bytes[i * 4 + 3] != 0; };
    for (int y = 0; y < height; ++y) {
        const std::size_t first = std::size_t(y) * std::size_t(width), end = first + std::size_t(width);
        int steps = far;
        // Counts the steps since the last pixel of the shape. One run from the left and one from
        // the right together give the nearest on either side.
        const auto next = [&](std::size_t i) { return std::uint8_t(steps = isShape(i) ? 0 : std::min(steps + 1, far)); };
        for (std::size_t i = first; i < end; ++i) aside[i] = next(i);
        steps = far;
        for (std::size_t i = end; i-- > first;) aside[i] = std::min(aside[i], next(i));
    }
    // Squared, so that the way up or down can be added as in a right triangle.
    for (std::uint8_t& steps : aside) steps = std::uint8_t(steps * steps);
    std::vector<std::uint8_t> nearest(std::size_t(width), 0);                       // squared, for one row
    for (int y = 0; y < height; ++y) {
        std::fill(nearest.begin(), nearest.end(), std::uint8_t(far * far));
        // Only rows that an outline could bridge. A shape 2 pixels aside and 1 row away gives 4 +
        // 1 = 5.
        for (int v = std::max(y - margin, 0); v <= std::min(y + margin, height - 1); ++v) {
            const std::uint8_t* row = &aside[std::size_t(v) * std::size_t(width)];
            const auto away = std::uint8_t((v - y) * (v - y));
            for (std::size_t x = 0; x < nearest.size(); ++x) nearest[x] = std::min(nearest[x], std::uint8_t(row[x] + away));
        }
        for (std::size_t x = 0; x < nearest.size(); ++x)
            if (const std::size_t i = std::size_t(y) * std::size_t(width) + x; !isShape(i)) level.bytes[i * 4] = sizes[nearest[x]];
    }
}

// ---- The atlas

// Room for one page more than there are; from the beginning for as many as any two places fill, as more room means copying all pages.
static unsigned RoomFor(std::size_t pages) { return std::max(unsigned(pages) + 1, 4u); }

// Strips as wide as a page allows: so the rows of a page are filled to their ends. Frames that show nothing take no room.
struct Atlas::Sheet {
    // The frames are numbers within the sheet, in the order in which they stand in the block from
    // left to right.
    struct Strip { Block block; std::vector<int> frames; };
    int frameWidth, frameHeight, count;
    std::vector<Strip> strips;
    // If used at all, it holds every frame, so that its index is the frame's number.
    std::vector<Picture> large;                 // instead, frames that need a page and more
};

// Places are found by region number and may move in memory when a new region is made, so no
// reference to one may be held across NewRegion.
struct Atlas::Store {
    std::vector<Place> places;
    std::vector<std::uint32_t> unused;
    std::vector<Page> pages;
    unsigned texture = 0, room = 0;         // pages that the texture has
    unsigned changes = 0;

    Region NewRegion();
    void Put(Place& place, const Picture& picture);
    Place Put(const Block& block);
    void PutInParts(Region region, const Picture& picture);
    void Clear(Region region);
    void Resize(unsigned newRoom);
};

// A number used before has an empty place again, as Clear emptied it before it was put among the
// unused.
Atlas::Region Atlas::Store::NewRegion() {
    if (unused.empty()) {
        places.emplace_back();
        return {std::uint32_t(places.size() - 1)};
    }
    const Region region{unused.back()};
    unused.pop_back();
    return region;
}

void Atlas::Store::Put(Place& place, const Picture& picture) {
    const Place free = Put(Block(picture, picture.width, picture.height, {{0, 0}}));
    // The place tells the picture's own size and corner, while taken keeps the width with the
    // gaps, which GiveBack needs.
    place = {picture.width, picture.height, free.page, free.x + margin, free.y + margin, free.taken};
}

// Where the block lies, with the gaps around it.
Atlas::Place Atlas::Store::Put(const Block& block) {
    const auto& whole = block.levels[0];
    std::optional<Cell> corner;
    int page = 0;
    // Ends at the latest with a new page: the largest part with its gaps is 2040 wide, and a page
    // has 2048.
    while (!corner) {
        if (page == int(pages.size())) pages.emplace_back();
        if (!(corner = pages[std::size_t(page)].Take(whole.width, whole.height))) ++page;
    }
    if (pages.size() > room) Resize(RoomFor(pages.size()));

    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    for (int i = 0; i < levels; ++i) {
        const auto& level = block.levels[std::size_t(i)];
        // Shifting the corner loses nothing, as blocks lie at multiples of the grain in both
        // directions.
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, i, corner->x >> i, corner->y >> i, page, level.width, level.height, 1,
                        GL_RGBA, GL_UNSIGNED_BYTE, level.bytes.data());
    }
    ++changes;
    return {whole.width, whole.height, page, corner->x, corner->y, whole.width};
}

// A picture 5000 wide gets 3 columns, of 2032, 2032 and 936. The parts are regions of their own,
// and the whole takes no room itself.
void Atlas::Store::PutInParts(Region region, const Picture& picture) {
    std::vector<Region> parts;
    for (int y = 0; y < picture.height; y += largestPart)
        for (int x = 0; x < picture.width; x += largestPart) {
            parts.push_back(NewRegion());
            Put(places[parts.back().number], picture.Part(x, y, std::min(largestPart, picture.width - x), std::min(largestPart, picture.height - y)));
        }
    places[region.number] = {picture.width, picture.height, 0, 0, 0, 0, (picture.width + largestPart - 1) / largestPart, std::move(parts)};
}

// Leaves the region's own number in use, so that Change can fill it again; the numbers of its
// parts become unused.
void Atlas::Store::Clear(Region region) {
    const Place place = std::move(places[region.number]);
    places[region.number] = {};
    for (Region part : place.parts) {
        Clear(part);
        unused.push_back(part.number);
    }
    // Nothing is taken by empty pictures, by those in parts and by all but the first frame of a
    // strip. The margin leads back to the block's corner.
    if (place.taken) pages[std::size_t(place.page)].GiveBack({place.x - margin, place.y - margin}, place.taken);
}

// The storage of a texture cannot grow, so a new one is made and the kept pages are copied, level
// by level. Afterwards the scissor test is off and the default framebuffer is bound.
void Atlas::Store::Resize(unsigned newRoom) {
    const unsigned before = texture, kept = std::min(room, newRoom);
    room = newRoom;
    glActiveTexture(GL_TEXTURE0);
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, levels, GL_RGBA8, pageSide, pageSide, GLsizei(room));
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_NEAREST_MIPMAP_NEAREST);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    if (!before) return;
    // By a blit: drivers without a card take a hundred times as long to copy from the framebuffer into a texture.
    GLuint frames[2]{};
    glGenFramebuffers(2, frames);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frames[0]);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frames[1]);
    glDisable(GL_SCISSOR_TEST);
    for (unsigned page = 0; page < kept; ++page)
        for (int level = 0; level < levels; ++level) {
            const int side = pageSide >> level;
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, before, level, GLint(page));
            glFramebufferTextureLayer(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, texture, level, GLint(page));
            glBlitFramebuffer(0, 0, side, side, 0, 0, side, side, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        }
    glDeleteFramebuffers(2, frames);
    glDeleteTextures(1, &before);
}

// Has to be the first to be added, as it must get number 0, which PlaceOf falls back on and Remove
// leaves alone.
Atlas::Atlas() : store_(std::make_unique<Store>()) { Add(Picture(8, 8, {})); }
Atlas::~Atlas() { glDeleteTextures(1, &store_->texture); }

Atlas::Region Atlas::Add(const Picture& picture) {
    const Region region = store_->NewRegion();
    Change(region, picture);
    return region;
}

// The old room is given back first and can be used again at once. An empty picture ends here with
// a size of 0.
void Atlas::Change(Region region, const Picture& picture) {
    store_->Clear(region);
    if (picture.bytes.empty()) return;
    if (std::max(picture.width, picture.height) > largestPart) store_->PutInParts(region, picture);
    else store_->Put(store_->places[region.number], picture);
}

static bool ShowsAnything(const Picture& picture, Cell corner, int width, int height) {
    for (int y = corner.y; y < corner.y + height; ++y)
        for (int x = corner.x; x < corner.x + width; ++x)
            if (picture.bytes[PlaceIn(picture.width, x, y) + 3]) return true;
    return false;
}

// Works on the picture alone, without the store or the drawing context.
std::shared_ptr<const Atlas::Sheet> Atlas::Prepare(const Picture& picture, int frameWidth, int frameHeight, int count) {
    const auto sheet = std::make_shared<Sheet>(Sheet{frameWidth, frameHeight, count, {}, {}});
    if (picture.bytes.empty()) return sheet;
    const int columns = std::max(picture.width / frameWidth, 1);
    const bool isLarge = std::max(frameWidth, frameHeight) > largestPart;
    // Frames 32 wide take 40 each with their gaps, so 51 go into a strip.
    const std::size_t most = std::size_t(std::max(pageSide / (ToGrain(frameWidth) + 2 * margin), 1));
    std::vector<int> frames;
    std::vector<Cell> corners;
    for (int i = 0; i < count; ++i) {
        const Cell corner{i % columns * frameWidth, i / columns * frameHeight};
        const bool isInside = corner.x + frameWidth <= picture.width && corner.y + frameHeight <= picture.height;
        if (isLarge) sheet->large.push_back(picture.Part(corner.x, corner.y, frameWidth, frameHeight));
        else if (isInside && ShowsAnything(picture, corner, frameWidth, frameHeight)) {
            frames.push_back(i);
            corners.push_back(corner);
        }
        // A strip is closed when full or at the last frame, even if that one shows nothing and was
        // left out.
        if (frames.empty() || (frames.size() < most && i < count - 1)) continue;
        sheet->strips.push_back({Block(picture, frameWidth, frameHeight, corners), std::exchange(frames, {})});
        corners.clear();
    }
    return sheet;
}

std::vector<Atlas::Region> Atlas::Add(const Sheet& sheet) {
    std::vector<Region> regions;
    // Frames that show nothing get a region too, so that the index stays the frame's number.
    for (int i = 0; i < sheet.count; ++i) regions.push_back(store_->NewRegion());
    for (std::size_t i = 0; i < sheet.large.size(); ++i) Change(regions[i], sheet.large[i]);
    for (const auto& [block, frames] : sheet.strips) {
        const Place strip = store_->Put(block);
        int x = strip.x + margin, taken = strip.taken;          // the first gives the whole strip back
        for (const int frame : frames) {
            Place& place = store_->places[regions[std::size_t(frame)].number];
            place = {sheet.frameWidth, sheet.frameHeight, strip.page, x, strip.y + margin, std::exchange(taken, 0)};
            x += strip.width / int(frames.size());
        }
    }
    return regions;
}

// Only pages at the end can go, since places hold page numbers. With 3 pages the texture should
// have room for 4; it shrinks only from 8 on, so that it is not copied back and forth.
void Atlas::KeepOnePageFree() {
    std::vector<Page>& pages = store_->pages;
    while (pages.size() > 1 && pages.back().IsEmpty()) pages.pop_back();
    const unsigned wanted = RoomFor(pages.size());
    if (store_->room < wanted || store_->room >= 2 * wanted) store_->Resize(wanted);
}

void Atlas::Remove(Region region) {
    if (!region.number) return;
    store_->Clear(region);
    // The number may soon stand for another picture, so the region must not be used any more.
    store_->unused.push_back(region.number);
}

const Atlas::Place& Atlas::PlaceOf(Region region) const { return store_->places[region.number < store_->places.size() ? region.number : 0]; }
Vec2 Atlas::SizeOf(Region region) const { return {float(PlaceOf(region).width), float(PlaceOf(region).height)}; }
int Atlas::Pages() const { return int(store_->pages.size()); }
unsigned Atlas::Texture() const { return store_->texture; }
unsigned Atlas::Changes() const { return store_->changes; }

/*
 * Holds a map's tiles in one flat array over a box of whole chunks, and hands them out by cell.
 * Authored rows are turned into tiles by the first call that needs them, through the same SetTile
 * that later changes use. A cell outside the box makes it grow, which moves the tiles and
 * renumbers the chunks. Changes draw a fresh number from one rising counter for the chunks
 * concerned, so that whoever draws them can tell which are stale, and then tell the watcher.
 */
#include "platform/Tilemap.h"

DESCRIBE(Tile);
DESCRIBE(Tilemap);

// A data file wins over a sprite of the same path. Without one a tile is made up around the
// sprite, and without a sprite either the result is empty.
static Ref<Record> FindTile(const std::string& path) {
    if (Content::FileOf("data", path)) return Content::Load<Asset>(path);
    const Ref<Sprite> sprite = Content::Load<Sprite>(path);
    if (!sprite) return {};
    Ref<Tile> tile = New<Tile>();
    tile->path = path;
    tile->name = sprite->name;
    tile->sprite = sprite;
    return tile;
}
static const AssetKind tiles{&Tile::StaticInfo, "sprites", ".png", &FindTile};

static std::vector<std::string_view> Signs(std::string_view text) {
    std::vector<std::string_view> signs;
    for (std::size_t at = 0; at < text.size();) {
        // In UTF-8 the bytes after a character's first have 10 as their top bits, so a sign of
        // several bytes stays whole. The views point into the text, which must outlive them.
        std::size_t end = at + 1;
        while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;
        signs.push_back(text.substr(at, end - at));
        at = end;
    }
    return signs;
}

void Tilemap::Prepare() const {
    if (prepared_ || !rows || rows.IsEmpty()) return;
    auto& map = const_cast<Tilemap&>(*this);
    // Set before the loop, since SetTile calls Prepare again and would otherwise recurse without
    // end.
    map.prepared_ = true;
    const auto known = Signs(keys);
    for (int row = 0; row < rows.Count(); ++row) {
        const auto signs = Signs(rows[row]);
        for (std::size_t x = 0; x < signs.size(); ++x) {
            const auto key = std::find(known.begin(), known.end(), signs[x]);
            // Rows count downwards and cells upwards: of three rows with the corner at y 5, row 0
            // lands on y 7 and row 2 on y 5.
            if (key != known.end() && key - known.begin() < palette.Count())
                map.SetTile({corner.x + int(x), corner.y + rows.Count() - 1 - row}, palette[int(key - known.begin())]);
        }
    }
}

// The prepared flag comes along, or the copy would lay the authored rows over tiles changed since.
// The watcher is not copied.
void Tilemap::CopyMore(const Component& source) {
    const auto& other = static_cast<const Tilemap&>(source);
    box_ = other.box_;
    tiles_ = other.tiles_;
    versions_ = other.versions_;
    lastVersion_ = other.lastVersion_;
    prepared_ = other.prepared_;
}

int Tilemap::Index(Cell cell) const {
    const int x = cell.x - box_.origin.x, y = cell.y - box_.origin.y;
    return cell.z != 0 || x < 0 || y < 0 || x >= box_.width || y >= box_.height ? -1 : y * box_.width + x;
}

Ref<Tile> Tilemap::TileAt(Cell cell) const {
    Prepare();
    const int index = Index(cell);
    return index < 0 ? nullptr : tiles_[std::size_t(index)];
}

std::string Tilemap::SpriteNameAt(Cell cell) const {
    const Ref<Tile> tile = TileAt(cell);
    return tile && tile->sprite ? tile->sprite->name : "";
}

// In whole chunks, so that a map painted cell by cell is moved only now and then.
void Tilemap::Grow(Cell cell) {
    // Division rounds towards zero, so negative numbers are shifted first: -1 and -16 both give
    // -16, -17 gives -32.
    const auto chunkDown = [](int n) { return (n >= 0 ? n : n - chunkSize + 1) / chunkSize * chunkSize; };
    const Cell low{std::min(chunkDown(cell.x), tiles_.empty() ? cell.x : box_.origin.x), std::min(chunkDown(cell.y), tiles_.empty() ? cell.y : box_.origin.y)};
    const int right = std::max(chunkDown(cell.x) + chunkSize, box_.origin.x + box_.width), top = std::max(chunkDown(cell.y) + chunkSize, box_.origin.y + box_.height);
    const CellBox old = std::exchange(box_, CellBox{{chunkDown(low.x), chunkDown(low.y)}, right - chunkDown(low.x), top - chunkDown(low.y)});
    std::vector<Ref<Tile>> former = std::exchange(tiles_, std::vector<Ref<Tile>>(std::size_t(box_.width) * std::size_t(box_.height)));
    for (int y = 0; y < old.height; ++y)
        for (int x = 0; x < old.width; ++x)
            tiles_[std::size_t(Index({old.origin.x + x, old.origin.y + y}))] = std::move(former[std::size_t(y * old.width + x)]);
    // A chunk's place in this list depends on the box, so after a move all of them count as
    // changed.
    versions_.assign(tiles_.size() / (chunkSize * chunkSize), ++lastVersion_);
}

void Tilemap::SetTile(Cell cell, Ref<Tile> tile) {
    Prepare();
    int index = Index(cell);
    if (index < 0) {
        if (!tile || cell.z != 0) return;
        Grow(cell);
        index = Index(cell);
    }
    tiles_[std::size_t(index)] = tile;
    // With the origin at (-16, 0) and a width of 48, cell (20, 17) is in chunk column 2 of row 1:
    // 1 * 3 + 2 = 5.
    versions_[std::size_t((cell.y - box_.origin.y) / chunkSize * (box_.width / chunkSize) + (cell.x - box_.origin.x) / chunkSize)] = ++lastVersion_;
    if (watcher_) watcher_->CellChanged(cell, bool(tile));
}

void Tilemap::ClearAll() {
    Prepare();
    std::fill(tiles_.begin(), tiles_.end(), nullptr);
    std::fill(versions_.begin(), versions_.end(), ++lastVersion_);
    if (watcher_) watcher_->MapChanged();
}

// An empty `from` fills every empty cell of the box, up to the chunk borders; an empty `to`
// removes tiles.
void Tilemap::SwapTile(const Ref<Tile>& from, const Ref<Tile>& to) {
    Prepare();
    std::replace(tiles_.begin(), tiles_.end(), from, to);
    std::fill(versions_.begin(), versions_.end(), ++lastVersion_);
    if (watcher_) watcher_->MapChanged();
}

// The smallest box around all tiles.
Tilemap::CellBox Tilemap::Cells() const {
    Prepare();
    // Starts inside out, so that right stays -1 if no tile is found.
    int left = box_.width, right = -1, low = box_.height, top = -1;
    for (int y = 0; y < box_.height; ++y)
        for (int x = 0; x < box_.width; ++x)
            if (tiles_[std::size_t(y * box_.width + x)]) {
                left = std::min(left, x); right = std::max(right, x);
                low = std::min(low, y); top = std::max(top, y);
            }
    return right < 0 ? CellBox{} : CellBox{{box_.origin.x + left, box_.origin.y + low}, right - left + 1, top - low + 1};
}

std::vector<Ref<Tile>> Tilemap::TilesIn(CellBox box) const {
    std::vector<Ref<Tile>> all;
    all.reserve(std::size_t(std::max(0, box.width)) * std::size_t(std::max(0, box.height)));
    for (int y = 0; y < box.height; ++y)
        for (int x = 0; x < box.width; ++x) all.push_back(TileAt({box.origin.x + x, box.origin.y + y}));
    return all;
}

Cell Tilemap::CellAt(Vec3 world) const {
    const Vec3 p = object.ToLocal(world);
    return {int(Down(p.x)), int(Down(p.y))};
}

Vec3 Tilemap::CentreOf(Cell cell) const { return object.ToWorld({float(cell.x) + 0.5f, float(cell.y) + 0.5f}); }

// Covers the whole chunks, not just the tiles: a single tile already gives 16 by 16 units.
Box Tilemap::Bounds() const {
    Prepare();
    const Vec2 low{float(box_.origin.x), float(box_.origin.y)};
    return WorldBounds({low, low + Vec2{float(box_.width), float(box_.height)}});
}

// Chunks count from the lower left of the box, not from cell (0, 0), and are not checked; Chunks()
// gives the range.
std::uint32_t Tilemap::ChunkVersion(int chunkX, int chunkY) const { return versions_[std::size_t(chunkY * (box_.width / chunkSize) + chunkX)]; }

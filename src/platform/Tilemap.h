#pragma once
#include "platform/Renderer.h"
#include "platform/Sprite.h"

// What lies on a cell. A path names a file in content/data, or simply a sprite: then the tile has the sprite's name.
class Tile : public Asset {
    DESCRIBED(Tile, Asset)
    FIELD(Ref<Sprite>, sprite);
    FIELD(List<Ref<Sprite>>, frames, newList);      // shown in turn, where the tile is moving
    FIELD(float, framesPerSecond, 4);
};

// A field of tiles, one unit wide each. Cell (x, y) reaches from (x, y) to (x + 1, y + 1) of the object's own space: on a
// map that stands at (0.5, 0.5), the tile centred on (5, 7) is cell (4, 6).
class Tilemap : public Renderer {
    DESCRIBED(Tilemap, Renderer)
    FIELD(std::string, keys);                       // one sign for each tile of the palette
    FIELD(List<Ref<Tile>>, palette, newList);
    FIELD(List<std::string>, rows, newList);        // as authored, the top row first; other signs leave a cell empty
    FIELD(Cell, corner);                            // of the lowest row's first cell

    struct CellBox { Cell origin; int width = 0, height = 0; };

    Ref<Tile> TileAt(Cell cell) const;              // none where nothing lies, and outside
    bool HasTile(Cell cell) const { return bool(TileAt(cell)); }
    std::string SpriteNameAt(Cell cell) const;
    void SetTile(Cell cell, Ref<Tile> tile);        // none clears the cell; the map grows as needed
    void ClearAll();
    void SwapTile(const Ref<Tile>& from, const Ref<Tile>& to);
    CellBox Cells() const;                          // the smallest box around all tiles
    std::vector<Ref<Tile>> TilesIn(CellBox box) const;      // x first, then y; none for empty cells
    Cell CellAt(Vec3 world) const;
    Vec3 CentreOf(Cell cell) const;                 // in the world

    Box Bounds() const override;
    void Created() override { Prepare(); }
    void CopyMore(const Component& source) override;

    // Cells are drawn in chunks, which are made anew when their number changes.
    static constexpr int chunkSize = 16;
    CellBox Chunks() const { Prepare(); return box_; }      // a whole number of chunks
    std::uint32_t ChunkVersion(int chunkX, int chunkY) const;

    struct Watcher { virtual void CellChanged(Cell cell, bool isFilled) = 0; virtual void MapChanged() = 0; protected: ~Watcher() = default; };
    void SetWatcher(Watcher* watcher) { watcher_ = watcher; }

private:
    void Prepare() const;                           // puts the authored rows in place, once
    void Grow(Cell cell);
    int Index(Cell cell) const;                     // -1 outside
    CellBox box_;
    std::vector<Ref<Tile>> tiles_;
    std::vector<std::uint32_t> versions_;           // of the chunks
    std::uint32_t lastVersion_ = 0;
    bool prepared_ = false;
    Watcher* watcher_ = nullptr;
};

#include "platform/TileWalls.h"
#include <bit>

void TileWalls::Set(Cell cell, bool isWall) {
    if (cell.x < box_.left || cell.x > box_.right || cell.y < box_.low || cell.y > box_.high) {
        if (!isWall) return;
        Grow(cell);
    }
    const std::size_t column = cell.x - box_.left;
    std::uint64_t& word = bits_[(cell.y - box_.low) * words_ + column / 64];
    const std::uint64_t bit = std::uint64_t(1) << column % 64;
    word = isWall ? word | bit : word & ~bit;
}

// To whole words, and as many rows, so that a map painted cell by cell is moved only now and then.
void TileWalls::Grow(Cell cell) {
    const int left = cell.x & ~63, low = cell.y & ~63;
    Cells box{left, low, left + 63, low + 63};
    if (!bits_.empty()) box = {std::min(left, box_.left), std::min(low, box_.low), std::max(box.right, box_.right), std::max(box.high, box_.high)};
    const std::size_t words = (std::int64_t(box.right) - box.left + 1) / 64, rows = std::int64_t(box.high) - box.low + 1;
    std::vector<std::uint64_t> bits(words * rows + 1);
    for (int y = box_.low; y <= box_.high; ++y)
        std::copy_n(&bits_[(y - box_.low) * words_], words_, &bits[(y - box.low) * words + (box_.left - box.left) / 64]);
    box_ = box;
    words_ = words;
    bits_ = std::move(bits);
}

// 64 cells from x on, as bits.
inline std::uint64_t TileWalls::From(int x, int y) const {
    const std::size_t column = x - box_.left, shift = column % 64;
    const std::uint64_t* word = &bits_[(y - box_.low) * words_ + column / 64];
    return word[0] >> shift | word[1] << 1 << (63 - shift);
}

// Most steps of a search for a path cross two or four cells without a wall: a glance tells. For more cells than that, false.
inline bool TileWalls::IsOpen(const Cells& c) const {
    if (c.left > c.right || c.low > c.high) return true;
    return c.right - c.left < 2 && c.high - c.low < 2 && !((From(c.left, c.low) | From(c.left, c.high)) & (c.left < c.right ? 3 : 1));
}

// Visits the walls of a row, from left to right or back, until `visit` found what it seeks.
template <class Visit> void TileWalls::EachWall(int y, int left, int right, bool isBack, Visit&& visit) const {
    for (int done = 0; done <= right - left; done += 64) {
        const int from = isBack ? std::max(right - done - 63, left) : left + done, last = std::min(right - left - done, 63);
        for (std::uint64_t walls = From(from, y) & ~std::uint64_t(0) >> (63 - last); walls;) {
            const int i = isBack ? 63 - std::countl_zero(walls) : std::countr_zero(walls);
            if (visit(from + i)) return;
            walls &= ~(std::uint64_t(1) << i);
        }
    }
}

double TileWalls::MetAt(const Segment& way, double part, Cell& wall) const {
    const Track track({way.x - position.x, way.y - position.y, way.endX - position.x, way.endY - position.y}, part);
    double nearest = 2;
    if (IsOpen(track.Within(box_))) return nearest;
    const Segment& line = track.line;
    track.EachRow(box_, [&](int y, int left, int right) {
        EachWall(y, left, right, line.endX < line.x, [&](int x) {
            if (!line.Touches(x, y, x + 1, y + 1)) return false;
            if (const double here = line.PartTo(x, y, x + 1, y + 1); here < nearest) {
                nearest = here;
                wall = {x, y};
            }
            return true;
        });
        // Only a way along the border of two rows can meet a nearer wall in the second.
        return nearest > 1 || line.y == line.endY;
    });
    return nearest;
}

bool TileWalls::IsOpen(const Box& area) const {
    const Cells near = Track({area.low - position, area.high - position}).Within(box_);
    if (near.right - near.left > 63) return false;
    for (int y = near.low; y <= near.high && near.left <= near.right; ++y)
        if (From(near.left, y) & ~std::uint64_t(0) >> (63 - (near.right - near.left))) return false;
    return true;
}

std::vector<Cell> TileWalls::Touching(const Shape& area) const {
    std::vector<Cell> cells;
    if (!area.HasArea()) return cells;
    const Vec2 low = area.Bounds().low - position, high = area.Bounds().high - position;
    const Cells near = Track({low, high}).Within(box_);
    for (int y = near.low; y <= near.high; ++y)
        EachWall(y, near.left, near.right, false, [&](int x) {
            const Vec2 corner = position + Vec2{float(x), float(y)};
            if (area.Touches(Box{corner, corner + Vec2{1, 1}})) cells.push_back({x, y});
            return false;
        });
    return cells;
}

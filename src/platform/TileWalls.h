#pragma once
#include "platform/Shapes.h"
#include <vector>

// A block of cells, the last ones included.
struct Cells {
    int left = 0, low = 0, right = -1, high = -1;
    bool operator==(const Cells&) const = default;
};

// A way over a grid of square cells, in their measure, and the block of cells that its first part may touch. Rather one cell
// too many than one too few: the exact test is for whoever looks into them.
struct Track {
    static constexpr double slack = 1e-3;
    Segment line;
    Cells cells;

    explicit Track(const Segment& line, double part = 1);
    Cells Within(const Cells& box) const;
    // Visits the cells within the box row by row, in the line's direction, as long as `visit(row, left, right)` says so.
    template <class Visit> void EachRow(const Cells& box, Visit&& visit) const;

private:
    static int CellOf(double x);        // rounds down, quicker than the library does
};

// The walls of a tile map, each filling its cell. Rows of bits, which grow with what is set.
class TileWalls {
public:
    Vec2 position;      // of the lower left corner of cell (0, 0)

    void Set(Cell cell, bool isWall);
    void Clear() { std::fill(bits_.begin(), bits_.end(), 0); }

    // At which part of the way the first wall is met. Looks no farther than the given part; 2 when there is none.
    double MetAt(const Segment& way, double part, Cell& wall) const;
    std::vector<Cell> Touching(const Shape& area) const;        // x first, then y
    bool IsOpen(const Box& area) const;                         // true only if no wall comes near it

private:
    std::uint64_t From(int x, int y) const;
    bool IsOpen(const Cells& cells) const;
    template <class Visit> void EachWall(int y, int left, int right, bool isBack, Visit&& visit) const;
    void Grow(Cell cell);

    Cells box_;
    std::size_t words_ = 0;             // in a row
    std::vector<std::uint64_t> bits_;   // and one word more, so that reading past a row's end is fine
};

inline int Track::CellOf(double x) {
    const int whole = int(x);
    return whole - (x < whole);
}

inline Track::Track(const Segment& line, double part) : line(line) {
    const double endX = line.x + (line.endX - line.x) * part, endY = line.y + (line.endY - line.y) * part;
    cells = {CellOf(std::min(line.x, endX) - slack), CellOf(std::min(line.y, endY) - slack),
             CellOf(std::max(line.x, endX) + slack), CellOf(std::max(line.y, endY) + slack)};
}

inline Cells Track::Within(const Cells& box) const {
    return {std::max(cells.left, box.left), std::max(cells.low, box.low), std::min(cells.right, box.right), std::min(cells.high, box.high)};
}

template <class Visit> void Track::EachRow(const Cells& box, Visit&& visit) const {
    const auto [left, low, right, high] = Within(box);
    const bool isRising = line.endY >= line.y;
    const bool isSlanted = left < right && high - low > 1;      // else each row has the whole width
    const double slope = isSlanted ? (line.endX - line.x) / (line.endY - line.y) : 0, reach = std::abs(slope) * (0.5 + slack) + slack;
    for (int i = 0; i <= high - low; ++i) {
        const int y = isRising ? low + i : high - i;
        int from = left, to = right;
        if (isSlanted) {
            const double middle = line.x + (y + 0.5 - line.y) * slope;
            from = CellOf(Clamp(middle - reach, double(left), right + 1.));
            to = CellOf(Clamp(middle + reach, left - 1., double(right)));
        }
        if (from <= to && !visit(y, from, to)) return;
    }
}

/*
 * Gathers the boxes and texts of debug panels as a flat list of pieces. Begin sets up the shared
 * panel state and adds a background piece, the calls after it place themselves at panel.down and
 * move it on, and End gives the background its final height. There is one panel state, so a panel
 * must end before the next begins; the pieces pile up until Clear.
 */
#include "platform/DebugPanel.h"
#include "platform/Input.h"
#include "platform/Screen.h"
#include "platform/TextLayout.h"

namespace {

// Large screens have larger panels.
float Scale() { return std::max(1.f, float(Screen::height) / 1280); }
// Scaled anew at each reading, so the constants follow the screen: at a height of 2560 a line of
// 22 becomes 44 pixels.
struct Measure {
    float own;
    operator float() const { return own * Scale(); }
};
constexpr Measure line{22}, margin{8}, letters{15};
std::vector<DebugPanel::Piece> pieces;
struct { Vec2 corner; float width = 0, down = 0; std::size_t ground = 0; } panel;

// From the panel's upper left, y down, to the screen's lower left, y up.
Box Place(float down, float height, float width) {
    // On a screen 1000 high, with the corner at 20 and down at 8, a line of 22 reaches from 972
    // down to 950.
    const float top = float(Screen::height) - panel.corner.y - down, left = panel.corner.x + margin;
    return {{left, top - height}, {left + width, top}};
}

float HeightOf(const std::string& text, float width) {
    TextLayout layout;
    layout.LayOut(text, {.size = letters, .box = {width, 0}});
    return std::max<float>(line, layout.PreferredHeight());
}

float Inside() { return panel.width - margin * 2; }

} // namespace

void DebugPanel::Begin(Vec2 corner, float width) {
    // The background is the piece pushed next. Its index is kept, not its address, as further
    // pieces can move the vector's contents.
    panel = {corner * Scale(), width * Scale(), margin, pieces.size()};
    pieces.push_back({{}, {0, 0, 0, 0.75f}, "", {}});
}

void DebugPanel::End() {
    const float top = float(Screen::height) - panel.corner.y;
    pieces[panel.ground].box = {{panel.corner.x, top - panel.down - margin}, {panel.corner.x + panel.width, top}};
}

void DebugPanel::Say(const std::string& text) {
    const float height = HeightOf(text, Inside());
    const Box box = Place(panel.down, height, Inside());
    pieces.push_back({box, {0, 0, 0, 0}, text, {box.low.x, box.high.y}});
    panel.down += height;
}

bool DebugPanel::Press(const std::string& text, float width) {
    const Box box = Place(panel.down, line, width > 0 ? width * Scale() : Inside());
    const bool isOver = box.Contains(Input::Pointer());
    pieces.push_back({box, isOver ? Color{0.5f, 0.4f, 0.25f, 1} : Color{0.3f, 0.25f, 0.2f, 1}, text, {box.low.x + 6, box.high.y - 2}});
    panel.down += line + 4;
    return isOver && Input::WasPressed(KeyCode::Mouse0);
}

bool DebugPanel::Switch(const std::string& text, bool isOn) { return Press((isOn ? "[x] " : "[  ] ") + text) ? !isOn : isOn; }

void DebugPanel::Read(const std::string& text, float height, float& scroll) {
    height *= Scale();
    const Box box = Place(panel.down, height, Inside());
    if (box.Contains(Input::Pointer())) scroll = std::max(0.f, scroll - Input::Axis("Mouse ScrollWheel") * 10 * line);
    // Whole lines are left out above, and what does not fit below.
    TextLayout layout;
    layout.LayOut(text, {.size = letters, .box = {Inside(), 0}});
    // Both start at the end: a text scrolled out of sight gives an empty piece, and one that fits
    // runs to its last byte.
    std::size_t from = text.size(), to = text.size();
    for (const TextLayout::Line& l : layout.Lines()) {
        // With lines of 22, a scroll of 30 and a height of 100, the first line kept starts at 44,
        // and the one from 110 to 132 is cut.
        if (-l.top >= scroll) from = std::min(from, std::size_t(l.byte));
        if (-l.top + l.height > scroll + height) { to = std::size_t(l.byte); break; }
    }
    pieces.push_back({box, {0.1f, 0.1f, 0.12f, 1}, from < to ? text.substr(from, to - from) : "", {box.low.x + 4, box.high.y}});
    panel.down += height + 4;
}

Vec2 DebugPanel::ScreenSize() { return Vec2{float(Screen::width), float(Screen::height)} / Scale(); }
float DebugPanel::LetterSize() { return letters; }

const std::vector<DebugPanel::Piece>& DebugPanel::Pieces() { return pieces; }

void DebugPanel::Clear() { pieces.clear(); }

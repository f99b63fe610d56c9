#pragma once
#include "platform/Values.h"
#include <string>
#include <vector>

// Plain panels for developers, told anew in every frame by the OnDebugPanel step of a component:
//
//     DebugPanel::Begin({20, 20}, 300);
//     DebugPanel::Say("Monsters: " + std::to_string(count));
//     if (DebugPanel::Press("Kill them all")) KillAll();
//     DebugPanel::End();
//
// Places count from the upper left corner of the screen, in pixels; on large screens in larger units, so that all can be read.
namespace DebugPanel {

Vec2 ScreenSize();                                          // in these units
void Begin(Vec2 corner, float width);
void End();
void Say(const std::string& text);                          // wraps at the panel's width
bool Press(const std::string& text, float width = 0);       // true in the frame in which it is pressed; 0: as wide as the panel
bool Switch(const std::string& text, bool isOn);            // gives what it is now
void Read(const std::string& text, float height, float& scroll);        // a long text that the wheel moves

// ---- For the engine
struct Piece { Box box; Color color; std::string text; Vec2 textPlace; };
const std::vector<Piece>& Pieces();                         // of this frame, in pixels with y up
float LetterSize();
void Clear();                                               // before the next frame tells its own

} // namespace DebugPanel

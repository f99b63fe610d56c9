#pragma once
#include <string>

// The small programs that run on the graphics card for each corner and each pixel.
namespace Shaders {

// How compositions join their canvases. Besides those given here there are
//     "Copy"      shows _MainTex
//     "Sight"     the world in a glare, or as strange eyes see it; its parameters stand in the source
// The text declares the textures, numbers (float) and colours (vec4) that it wants by name. Its main() writes `paint`; `at`
// runs from 0 at the lower left to 1, and Crisp(canvas, at) enlarges without blur.
void Add(const std::string& name, std::string text);

// ---- For the painter. Each throws std::runtime_error with the compiler's words.

enum class Sampling { Near, Smooth, Map };
unsigned MakeForQuads(Sampling sampling);
unsigned MakeForComposition(const std::string& name);

} // namespace Shaders

/*
 * Holds the GLSL texts for drawing quads out of an atlas and for joining canvases, and builds
 * linked programs from them. The quad programs share one pixel text, cut to the wanted sampling by
 * a #define; compositions are looked up by name in a table that Add can extend. Both go through
 * Link, which compiles the two stages and throws with the driver's log if one fails. A GL context
 * must be current for building, and the caller owns the program it gets.
 */
#include "platform/Shaders.h"
#include <GLES3/gl3.h>
#include <map>
#include <stdexcept>

// ---- Quads

static constexpr const char* quadCorners = R"(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec4 tone;          // sine and cosine of the hue, times saturation; brightness; size of the outline
layout(location = 4) in vec4 outline;
layout(location = 5) in uvec4 kind;         // page, page of the mask, switches, level
layout(location = 6) in vec2 maskTexel;
layout(location = 7) in uvec4 mask;
uniform mat3x2 toClip;

out vec2 vTexel;
out vec4 vTint;
out vec2 vMaskTexel;
flat out vec4 vTone;
flat out vec4 vOutline;
flat out ivec4 vKind;
flat out ivec4 vMask;

void main() {
    gl_Position = vec4(toClip * vec3(place, 1.), 0., 1.);
    vTexel = texel;
    vTint = tint;
    vMaskTexel = maskTexel;
    vTone = tone;
    vOutline = vec4(outline.rgb * outline.a, outline.a);
    vKind = ivec4(kind);
    vMask = ivec4(mask);
})";

// No branch is worth its price here: each pixel takes the same few steps.
static constexpr const char* quadPixels = R"(
uniform sampler2DArray atlas;
uniform highp usampler2D cells;
in vec2 vTexel;
in vec4 vTint;
in vec2 vMaskTexel;
flat in vec4 vTone;
flat in vec4 vOutline;
flat in ivec4 vKind;
flat in ivec4 vMask;
out vec4 paint;

// A texel of the picture, and how far picture or outline cover it. Transparent texels hold their distance in red.
// A thin outline is a line; a wide one is a glow that fades outwards.
vec4 Look(ivec2 at, int page, int level, out float covered) {
    vec4 texel = texelFetch(atlas, ivec3(at >> level, page), level);
    float isSeen = float(texel.a > 0.), away = texel.r * 255., glow = 1. - (away - 1.) / vTone.w * float(vTone.w > 3.);
    covered = max(isSeen, float(away > 0. && away <= vTone.w + .01) * glow * glow);
    return texel * isSeen;
}

float Masked(ivec2 at) {
    float isInMask = float(at.x >= 0 && at.y >= 0 && at.x < vMask.z && at.y < vMask.w);
    return isInMask * texelFetch(atlas, ivec3(vMask.xy + clamp(at, ivec2(0), max(vMask.zw - 1, 0)), vKind.y), 0).a;
}

#if defined(SMOOTH)
// Whole texels keep their edges sharp, whatever size they are drawn at: only the pixel that an edge crosses is mixed.
// `texel` becomes the lower of the two texels to mix each way, counted from their middles.
vec2 Share(inout vec2 texel, vec2 texelsPerPixel) {
    vec2 beyond = fract(texel - .5) - .5;
    texel = floor(texel - .5);
    return clamp(beyond / clamp(texelsPerPixel, .001, 1.) + .5, 0., 1.);
}

vec4 Sample(out float covered) {
    float size = float(1 << vKind.w);
    vec2 texel = vTexel / size, share = Share(texel, fwidth(vTexel) / size);
    ivec2 a = ivec2(texel) << vKind.w, b = ivec2(texel + 1.) << vKind.w;
    vec4 c;
    vec4 lower = mix(Look(a, vKind.x, vKind.w, c.x), Look(ivec2(b.x, a.y), vKind.x, vKind.w, c.y), share.x);
    vec4 upper = mix(Look(ivec2(a.x, b.y), vKind.x, vKind.w, c.z), Look(b, vKind.x, vKind.w, c.w), share.x);
    covered = mix(mix(c.x, c.y, share.x), mix(c.z, c.w, share.x), share.y);
    return mix(lower, upper, share.y);
}

float Mask() {
    vec2 texel = vMaskTexel, share = Share(texel, fwidth(vMaskTexel));
    ivec2 a = ivec2(texel);
    return mix(mix(Masked(a), Masked(a + ivec2(1, 0)), share.x), mix(Masked(a + ivec2(0, 1)), Masked(a + 1), share.x), share.y);
}

#else
float Mask() { return Masked(ivec2(floor(vMaskTexel))); }
#endif

#if defined(NEAR)
vec4 Sample(out float covered) { return Look(ivec2(floor(vTexel)), vKind.x, vKind.w, covered); }

#elif defined(MAP)
// Each texel of `cells` is the place of a tile's picture: page and corner in the first two parts, then the size.
vec4 Sample(out float covered) {
    uvec4 tile = texelFetch(cells, ivec2(floor(vTexel)), 0);
    vec2 within = vec2(fract(vTexel.x), 1. - fract(vTexel.y)) * vec2(tile.zw);
    ivec2 corner = ivec2(tile.xy & 2047u), at = min(ivec2(within), ivec2(tile.zw) - 1);
    int page = int(tile.x >> 11u | tile.y >> 11u << 5u);
    return Look(corner + at, page, vKind.w, covered) * float(tile.z > 0u);
}
#endif

void main() {
    float covered;
    vec4 texel = Sample(covered);
    vec3 color = texel.rgb;
    float grey = dot(color, vec3(1. / 3.));
    color = grey + (color - grey) * vTone.y + vec3(color.b - color.g, color.r - color.b, color.g - color.r) * (.57735 * vTone.x);
    paint = vec4(max(color, 0.) * (vTone.z * vTint.a) * vTint.rgb, texel.a * vTint.a);
    paint += vOutline * (covered - texel.a);
    paint.a *= 1. - float(vKind.z & 1);
    paint *= 1. - abs(float(vKind.z >> 1 & 1) - Mask());
})";

// ---- Compositions

static constexpr const char* wholeCanvas = R"(
out vec2 at;
void main() {
    at = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.;
    gl_Position = vec4(at * 2. - 1., 0., 1.);
})";

// Put before each composition's text. Crisp moves the place it reads towards the middle of a
// texel, so that linear filtering mixes only at edges. Shown four times enlarged, fwidth(texel) is
// 0.25 and pixelsPerTexel 4: texel 10.3 has edge 10, 0.3 * 4 is clamped to 0.5, and 10.5 is the
// plain middle. Texel 10.05 becomes 10.2, a mixture. Shrunk, the factor stays 1 and the place is
// unchanged.
static constexpr const char* compositionHead = R"(
in vec2 at;
out vec4 paint;

// Enlarged, a canvas keeps the sharp edges of its pixels, whatever size it is shown at; texture() would blur them.
vec4 Crisp(sampler2D canvas, vec2 at) {
    vec2 size = vec2(textureSize(canvas, 0)), texel = at * size, edge = floor(texel + .5);
    vec2 pixelsPerTexel = max(1. / max(fwidth(texel), .001), 1.);
    return texture(canvas, (edge + clamp((texel - edge) * pixelsPerTexel, -.5, .5)) / size);
}
)";

// Built at the first call, so Add also works while other sources' statics are being set up. In
// "Sight" the glare is an exponent on the darkness: a _Multiplier of 2.5 gives 2, and 0.5 becomes
// 1 - 0.5 * 0.5 = 0.75. The min() before it keeps the base of pow() from going negative, where
// GLSL leaves the result undefined.
static std::map<std::string, std::string>& Texts() {
    static std::map<std::string, std::string> texts{
        {"Copy", R"(
uniform sampler2D _MainTex;
void main() { paint = Crisp(_MainTex, at); })"},

        {"Sight", R"(
uniform sampler2D _MainTex;
uniform float _Etherwalk;                   // 1: the world as ghosts see it
uniform float _DarkenEntities;              // 1: as it looks without its light
uniform float _AmIInCombat;                 // above 1: as eyes see that need none; 5 at the most
uniform float _Multiplier;                  // strength of all light; above 1.25 it glares

void main() {
    vec3 color = Crisp(_MainTex, at).rgb;
    float glare = mix(max(_Multiplier / 1.25, 1.), 1., _DarkenEntities);
    color = 1. - pow(1. - min(color, 1.), vec3(glare));
    color = mix(color, sqrt(color) * vec3(.72, .85, 1.05), clamp((_AmIInCombat - 1.) / 4., 0., 1.) * .85);
    float grey = dot(color, vec3(.3, .59, .11));
    color = mix(color, grey * vec3(.65, .85, 1.2), _Etherwalk * .8);
    color = mix(color, mix(vec3(grey), color, .35) * vec3(.85, .45, 1.15), _DarkenEntities);
    paint = vec4(color, 1.);
})"},
    };
    return texts;
}

// A name already in the table gets the new text. Programs linked before keep the old one; only a
// later MakeForComposition sees the change.
void Shaders::Add(const std::string& name, std::string text) { Texts()[name] = std::move(text); }

// ---- Compiling

static unsigned Compile(GLenum kind, const std::string& name, const std::string& text) {
    // GLSL ES wants #version before everything else, so this stands even before the #define of a
    // quad program. Array samplers have no default precision there, hence the line for
    // sampler2DArray.
    static constexpr const char* head = R"(#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp sampler2DArray;
)";
    const std::string whole = head + text;
    // Points into `whole`, which has to live until glShaderSource has copied the text.
    const char* start = whole.c_str();
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint isSound = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isSound);
    if (isSound) return shader;
    // Starts empty, so the message stays well formed if the driver writes no log; a longer log is
    // cut to fit.
    char words[2000] = "";
    glGetShaderInfoLog(shader, sizeof words, nullptr, words);
    glDeleteShader(shader);
    throw std::runtime_error("The shader \"" + name + "\" does not compile: " + words);
}

static unsigned Link(const std::string& name, const std::string& corners, const std::string& pixels) {
    // Compiled before the program is created: if the corners fail, the exception leaves no program
    // behind.
    const GLuint vertex = Compile(GL_VERTEX_SHADER, name, corners), program = glCreateProgram();
    glAttachShader(program, vertex);
    glDeleteShader(vertex);             // the program keeps it
    try {
        const GLuint fragment = Compile(GL_FRAGMENT_SHADER, name, pixels);
        glAttachShader(program, fragment);
        glDeleteShader(fragment);
        glLinkProgram(program);
        GLint isSound = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &isSound);
        char words[2000] = "";
        // The log must be read before the throw, since the handler below deletes the program that
        // holds it.
        if (!isSound) glGetProgramInfoLog(program, sizeof words, nullptr, words);
        if (!isSound) throw std::runtime_error("The shader \"" + name + "\" does not link: " + words);
    } catch (...) {
        // Frees the attached shaders too, as they are already marked for deletion.
        glDeleteProgram(program);
        throw;
    }
    return program;
}

unsigned Shaders::MakeForQuads(Sampling sampling) {
    // Indexed by Sampling, so the order must follow the enum. Each line needs its line break, or
    // the shader text would run into the directive.
    static constexpr const char* defines[] = {"#define NEAR\n", "#define SMOOTH\n", "#define MAP\n"};
    return Link("quads", quadCorners, defines[int(sampling)] + std::string(quadPixels));
}

// The corners come from gl_VertexID alone, without a vertex buffer: vertices 0, 1 and 2 get `at`
// (0, 0), (2, 0) and (0, 2). This one triangle reaches beyond the canvas, and on the visible part
// `at` runs from 0 to 1.
unsigned Shaders::MakeForComposition(const std::string& name) {
    const auto text = Texts().find(name);
    if (text == Texts().end()) throw std::runtime_error("There is no shader \"" + name + "\".");
    return Link(name, wholeCanvas, compositionHead + text->second);
}

/*
 * Composes the map from three cameras. Created registers the shader and gives the two helper
 * cameras textures of their own, which the finishing material of the camera on this object reads
 * beside the main picture. AfterUpdate then keeps size, zoom and position of the helpers equal to
 * the main camera's, since the shader samples all three pictures at the same coordinates and they
 * would otherwise drift apart.
 */
#include "presentation/MapDrawing.h"
#include "platform/Camera.h"
#include "platform/Screen.h"
#include "platform/Shaders.h"

DESCRIBE(MapDrawing);

// Shading looks in twelve directions on eight widening rings, out to 0.8 of a tile, and stops at
// the first pixel that isn't rock. Without grain, a hit on ring 0 gives 1 and on ring 4 gives 0.5.
// The grain blurs the steps between rings. The signs' colour is added without multiplying it by
// its alpha, so that texture has to hold premultiplied colours.
static constexpr const char* paperAndInk = R"(
uniform sampler2D _MainTex;                 // the place, in plain colours
uniform sampler2D _UnseenTex;               // fog over what nobody has seen
uniform sampler2D _SignsTex;
uniform float _Tile;                        // in pixels

float Grain(vec2 p) { return fract(sin(dot(floor(p), vec2(12.9898, 78.233))) * 43758.5453); }

// The heart of the rock has one colour everywhere, and the place ends in it.
bool IsRock(vec2 p) {
    vec4 there = texture(_MainTex, p / vec2(textureSize(_MainTex, 0)));
    return there.a < .99 || distance(there.rgb, vec3(16., 12., 22.) / 255.) < .02;
}

// 1 at the rim of the rock and 0 most of a tile behind it, as if shaded with a pen.
float Shading(vec2 pixel) {
    for (float ring = 0.; ring < 8.; ++ring) {
        float near = (ring + Grain(pixel / 2.)) / 8.;
        for (float turn = 0.; turn < 6.28; turn += .524)
            if (!IsRock(pixel + near * .8 * _Tile * vec2(cos(turn), sin(turn)))) return 1. - near;
    }
    return 0.;
}

void main() {
    vec2 pixel = at * vec2(textureSize(_MainTex, 0));
    vec3 paper = vec3(.90, .81, .63) * (.97 + .03 * Grain(pixel / 3.)) * (.985 + .03 * Grain(pixel / 41.));
    vec4 seen = texture(_MainTex, at);
    float light = dot(seen.rgb, vec3(.3, .59, .11));
    vec3 drawn = mix(vec3(.27, .18, .11), paper, smoothstep(.03, .5, light));
    drawn *= mix(vec3(1.), seen.rgb / max(light, .04), .3);             // a thin wash of its own colours
    if (IsRock(pixel)) drawn = mix(paper, drawn, Shading(pixel));
    float blank = max(smoothstep(.3, .75, texture(_UnseenTex, at).a), 1. - seen.a);
    vec3 color = mix(drawn, paper, blank) * (1. - .5 * blank * (1. - blank));
    color *= 1. - .35 * smoothstep(.45, .95, length((at - .5) * vec2(1.15, 1.25)));      // worn at the edges
    vec4 signs = texture(_SignsTex, at);
    paint = vec4(color * (1. - signs.a) + signs.rgb, 1.);
})";

void MapDrawing::Created() {
    Shaders::Add("Map", paperAndInk);
    const Ref<Material> finish = New<Material>();
    finish->shader = "Map";
    // The textures are created once and stay bound to the material; later only their width and
    // height change.
    for (const auto& [camera, name] : {std::pair{unseen, "_UnseenTex"}, {signs, "_SignsTex"}}) {
        camera->target = New<RenderTexture>();
        finish->SetTexture(name, camera->target);
    }
    Get<Camera>()->finish = finish;
}

void MapDrawing::AfterUpdate() {
    const Camera& leading = *Get<Camera>();
    // The orthographic size is half the view's height in units: 1080 pixels at size 10 make 54
    // pixels a unit.
    leading.finish->SetFloat("_Tile", float(Screen::height) / (2 * leading.orthographicSize));
    for (const Handle<Camera>& camera : {unseen, signs}) {
        camera->target->width = Screen::width;
        camera->target->height = Screen::height;
        camera->orthographicSize = leading.orthographicSize;
        camera->object.SetPosition(object.Position());
    }
}

#include "presentation/MapDrawing.h"
#include "platform/Camera.h"
#include "platform/Screen.h"
#include "platform/Shaders.h"

DESCRIBE(MapDrawing);

static constexpr const char* paperAndInk = R"(
uniform sampler2D _MainTex;                 // the place, in plain colours
uniform sampler2D _UnseenTex;               // fog over what nobody has seen
uniform sampler2D _SignsTex;

float Grain(vec2 p) { return fract(sin(dot(floor(p), vec2(12.9898, 78.233))) * 43758.5453); }

void main() {
    vec2 pixel = at * vec2(textureSize(_MainTex, 0));
    vec3 paper = vec3(.90, .81, .63) * (.97 + .03 * Grain(pixel / 3.)) * (.985 + .03 * Grain(pixel / 41.));
    vec4 seen = texture(_MainTex, at);
    float light = dot(seen.rgb, vec3(.3, .59, .11));
    vec3 drawn = mix(vec3(.27, .18, .11), paper, smoothstep(.03, .5, light));
    drawn *= mix(vec3(1.), seen.rgb / max(light, .04), .3);             // a thin wash of its own colours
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
    for (const auto& [camera, name] : {std::pair{unseen, "_UnseenTex"}, {signs, "_SignsTex"}}) {
        camera->target = New<RenderTexture>();
        finish->SetTexture(name, camera->target);
    }
    Get<Camera>()->finish = finish;
}

void MapDrawing::AfterUpdate() {
    const Camera& leading = *Get<Camera>();
    for (const Handle<Camera>& camera : {unseen, signs}) {
        camera->target->width = Screen::width;
        camera->target->height = Screen::height;
        camera->orthographicSize = leading.orthographicSize;
        camera->object.SetPosition(object.Position());
    }
}

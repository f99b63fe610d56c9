#pragma once
#include "platform/Content.h"

// A picture that cameras draw into, and others may show.
class RenderTexture : public Asset {
    DESCRIBED(RenderTexture, Asset)
    FIELD(int, width, 0);
    FIELD(int, height, 0);
};

// One parameter of a material: a number stands in the first part of the value.
class MaterialValue : public Record {
    DESCRIBED(MaterialValue)
    FIELD(std::string, name);
    FIELD(Color, value, Color{0, 0, 0, 0});
    FIELD(Ref<RenderTexture>, texture);
    int id = 0;
};

// How something is drawn: the name of a shader and its parameters. What was written reads back exactly; a parameter that
// was never written has its shader's usual value ("_ShaderAlpha", "_Saturation", "_OutlineAlpha" and "_Multiplier" 1, others 0).
class Material : public Asset {
    DESCRIBED(Material, Asset)
    FIELD(std::string, shader, "Sprite");
    FIELD(bool, isGlowing, false);              // adds its light to what lies below
    FIELD(bool, isHazy, false);                 // lamps shine through it: it is as bright as the sky
    FIELD(List<Ref<MaterialValue>>, values, newList);
    FIELD(bool, isOwn, false);                  // belongs to one renderer and is copied with it
    bool IsAsset() const override { return !isOwn; }

    static int Id(std::string_view name);
    void SetFloat(std::string_view name, float value) { Value(name).value.r = value; }
    void SetFloat(int id, float value) { Value(id).value.r = value; }
    float GetFloat(std::string_view name) const { return GetFloat(Id(name)); }
    float GetFloat(int id) const;
    void SetColor(std::string_view name, Color value) { Value(name).value = value; }
    void SetColor(int id, Color value) { Value(id).value = value; }
    Color GetColor(std::string_view name) const { return GetColor(Id(name)); }
    Color GetColor(int id) const;
    void SetTexture(std::string_view name, Ref<RenderTexture> texture) { Value(name).texture = texture; }

private:
    MaterialValue& Value(std::string_view name);
    MaterialValue& Value(int id);
    const MaterialValue* Find(int id) const;
};

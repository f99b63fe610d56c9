/*
 * Keeps a material's parameters in a short list searched by the hash of their name. Reading never
 * adds an entry; writing appends an empty one when Find has none.
 */
#include "platform/Material.h"
#include "platform/Names.h"

DESCRIBE(RenderTexture);
DESCRIBE(MaterialValue);
DESCRIBE(Material);

constexpr std::pair<int, float> usualValues[] = {
    {NameId("_ShaderAlpha"), 1}, {NameId("_Saturation"), 1}, {NameId("_OutlineAlpha"), 1}, {NameId("_Multiplier"), 1},
};

int Material::Id(std::string_view name) { return NameId(name); }

const MaterialValue* Material::Find(int id) const {
    for (int i = 0, n = values.Count(); i < n; ++i) {
        MaterialValue& value = *values[i];
        // An id of 0 counts as not yet reckoned, so the first search to reach the entry fills it
        // in, even on a const material.
        if (value.id == 0) value.id = NameId(value.name);       // as authored
        if (value.id == id) return &value;
    }
    return nullptr;
}

MaterialValue& Material::Value(int id) {
    if (const MaterialValue* known = Find(id)) return const_cast<MaterialValue&>(*known);
    Ref<MaterialValue> added = New<MaterialValue>();
    added->id = id;
    values.Add(added);
    return *added;
}

// Compositions ask by the whole name.
MaterialValue& Material::Value(std::string_view name) {
    MaterialValue& value = Value(NameId(name));
    // An entry first written by number gets its name here.
    if (value.name.empty()) value.name = name;
    return value;
}

float Material::GetFloat(int id) const {
    if (const MaterialValue* known = Find(id)) return known->value.r;
    // Reached only when there is no entry, so a written 0 wins over a usual 1.
    for (auto [usual, value] : usualValues) if (usual == id) return value;
    return 0;
}

Color Material::GetColor(int id) const {
    const MaterialValue* known = Find(id);
    return known ? known->value : Color{0, 0, 0, 0};
}

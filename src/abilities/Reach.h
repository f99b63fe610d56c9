#pragma once

class AbilityBase;
class EntityStats;

// How many tiles away an ability or spell reaches: cards tell it, and battles keep to it. 0: it has no range of its own.
constexpr float everywhere = 99;
float ReachOf(const AbilityBase& deed, const EntityStats& caster);

// What the level of a spell adds to it, less with each: up to `most` at level 20, and more for whoever has much spirit.
float GrowthBySpirit(float level, const EntityStats& caster, float most);

#include "combat/GFStatusIcons.h"
#include "combat/CombatController.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"

static constexpr std::string_view noPicture = "buff_null_1-1";

// The last place is never taken: whoever finds no other goes there.
static void PlaceIcon(const SpriteRenderer& icon, const CombatController& fighter) {
    const List<Vec3> places = fighter.buffLocations;
    const auto isTaken = [&](int place) {
        if (place == places.Count() - 1) return false;
        for (const Handle<SpriteRenderer>& other : fighter.buffs)
            if (other && other->object.name != noPicture && SamePlace(other->object.LocalPosition(), places[place])) return true;
        return false;
    };
    std::vector<int> free;
    for (int i = 0; i < places.Count(); ++i) if (!isTaken(i)) free.push_back(i);
    if (!free.empty()) icon.object.SetLocalPosition(places[free.front()]);
}

Handle<SpriteRenderer> GF::GenerateBuffDebuff(const std::string& buffName, Handle<CombatController> cC) {
    if (!cC) return nullptr;
    const std::string folder = "Prefabs/Effects/Buffs/";
    Handle<Object> picture = Content::Template(folder + buffName + "_1-1");
    if (!picture) picture = Content::Template(folder + std::string(noPicture));
    const Handle<Object> made = picture->Copy(Vec3{});
    made->SetParent(cC->buffHolder);
    made->SetLocalScale({0.25f, 0.25f, 0.25f});
    const Handle<SpriteRenderer> icon = made->Get<SpriteRenderer>();
    cC->buffs.Add(icon);
    PlaceIcon(*icon, *cC);
    icon->sortingLayer = cC->mySpriteRenderer->sortingLayer;
    icon->sortingOrder = cC->mySpriteRenderer->sortingOrder + 1;
    if (cC->hidden) icon->SetEnabled(false);
    return icon;
}

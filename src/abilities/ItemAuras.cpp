/*
 * Brings an item's aura into battle as a ward, which is tied to its wearer or to whoever was
 * struck. The ward is filled in first, then a tiny picture is placed and a coroutine lets it grow
 * while the rest goes on. The picture may vanish during that growth, so its handle is tested again
 * after the waits.
 */
#include "abilities/CombatAbilities.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/AuraBase.h"
#include "core/Services.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/FadeToNothing.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"

// The first child holds the sprite that glows.
static Handle<Object> GlowOf(const Object& aura) { return aura.ChildCount() > 0 && aura.Child(0)->ChildCount() > 0 ? aura.Child(0)->Child(0) : Handle<Object>(); }

static Routine ApplyItemAura_Phase2(Handle<Object> aura) {
    // Each round covers a part of what is left, so the size creeps towards 1 and 0.98 counts as
    // grown. With a frame of 0.02 the part is 0.14, and 0.05 grows to about 0.18.
    while (aura && aura->LocalScale().x < 0.98f) {
        const Vec3 size = aura->LocalScale();
        const float part = Clamp(Time::frame * 7, 0.f, 1.f);
        aura->SetLocalScale(size + (Vec3{1, 1, 1} - size) * part);
        if (const Handle<Object> glow = GlowOf(*aura)) glow->Get<SpriteRenderer>()->color = {1, 1, 1, aura->LocalScale().x * 0.5f};
        co_await Seconds(0.01f);
    }
    // The loop also ends when the picture has been destroyed.
    if (!aura) co_return;
    if (const Handle<Object> glow = GlowOf(*aura)) if (const Handle<FadeToNothing> fade = glow->Get<FadeToNothing>()) fade->SetEnabled(true);
}

void CombatAbilities::ApplyItemAura(EntityStats& thisES, Handle<EntityStats> defenderES, const Ref<ItemBase>& thisIB, const Ref<AuraBase>& auraBase) {
    const Handle<Object> wearer = thisES.object, struck = defenderES ? Handle<Object>(defenderES->object) : Handle<Object>();
    // An aura that doesn't follow its wearer needs somebody struck; without one nothing happens at
    // all.
    const Handle<Object> carrier = auraBase->followsCharacter ? wearer : struck;
    if (!carrier) return;
    EmptyHighlightHolder();
    EmptySecondaryHighlightHolder();
    const Handle<Object> look = Content::Template("Prefabs/Auras/" + auraBase->auraName + "_1-1");
    // The lack of a picture is only logged, and the ward works unseen.
    if (!look) Log::Error("The aura ", auraBase->auraName, " has no picture.");

    WardMasterController& wards = Wards();
    WardController& ward = *wards.CreateWard(carrier, "Aura", 1, 3, {}, true, {}, {}, auraBase);
    ward.effectIsStatChange = ward.isAura = true;
    ward.affectsAllies = false;
    ward.auraItem = thisIB;
    ward.caster = wearer;
    ward.timeLimit = auraBase->statTimer;
    if (auraBase->followsCharacter) ward.followsObject = wearer;
    if (look) {
        const Vec2 place = (auraBase->deployOnHit && struck ? struck : wearer)->Position();
        const Handle<Object> picture = look->Copy({place.x, place.y, -1});
        picture->SetLocalScale({0.05f, 0.05f, 0.05f});
        if (const Handle<Object> glow = GlowOf(*picture)) glow->Get<SpriteRenderer>()->color = {1, 1, 1, 0};
        ward.wardObject = picture;
        Run(ApplyItemAura_Phase2(picture));
    }
    // Done after wardObject is set, so that the new picture is there to be placed.
    wards.UpdateWardPositions();
    SoundController& sounds = Sounds();
    sounds.Play(sounds.spellSounds, auraBase->soundIndex);
}

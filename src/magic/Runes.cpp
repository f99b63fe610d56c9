/*
 * Collects the runes of a scene, offers those that the spell can reach as targets, and redraws the
 * marks on runes already bound. BindRuneConditions fills Cast().interactableRunes; BindRune
 * reports success and calls AddRuneBindings. That method goes by the entries in
 * Progress().boundRunes, so a new binding has to be recorded there before BindRune runs.
 */
#include "magic/Runes.h"
#include "core/GFText.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "magic/FieldMagic.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "presentation/MoonCycleController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "world/ContainerDataHandler.h"
#include "world/SceneController.h"

// Runes show themselves only under certain skies. This spell holds them.
class RuneMagic : public FieldMagic {
    DESCRIBED(RuneMagic, FieldMagic)
    void BindRuneConditions();
    void BindRune();
};
DESCRIBE(RuneMagic, BindRuneConditions, BindRune);

// Some stand in groups.
List<Handle<MoonCycleController>> GetInteractableRunes() {
    const List<Handle<MoonCycleController>> runes(newList);
    // The result says whether the thing itself is a rune, which the last loop uses to tell a lone
    // rune from a group.
    const auto add = [&](const Handle<Object>& thing) {
        const Handle<MoonCycleController> rune = thing->Get<MoonCycleController>();
        if (rune) runes.Add(rune);
        return bool(rune);
    };
    const Handle<ContainerDataHandler> containers = Scene().containerDataHandler;
    const Handle<Object> holder = containers ? containers->runeContainerTransform : nullptr;
    if (!holder) return runes;
    const List<Handle<Object>> places = holder->Children();
    for (const Handle<Object>& place : Scene().otherRunes) if (IsOn(place)) places.Add(place);
    // For a group just the direct children are tried; a rune nested one level deeper is not found.
    for (const Handle<Object>& place : places) if (!add(place)) for (const Handle<Object>& one : place->Children()) add(one);
    return runes;
}

static constexpr float leastSeen = 0.01f;                           // as they fade, they never quite reach 0

void RuneMagic::BindRuneConditions() {
    for (const Handle<MoonCycleController>& rune : GetInteractableRunes()) {
        // Alpha is compared with leastSeen and not with 0: a rune at 0.005 counts as unseen, one
        // at 0.02 can be chosen.
        if (!rune->canBeBound || !Reaches(rune->object) || rune->mySpriteRenderer->color.a < leastSeen) continue;
        rune->myCollider->SetEnabled(true);                         // until time goes on
        Mark(rune->object);
        Cast().interactableRunes.Add(rune);
    }
}

// Whoever was pressed has bound itself already.
void RuneMagic::BindRune() {
    Cast().spellConditionsMet = true;
    Cast().AddRuneBindings(true);
}

// ---- Marks of the bound ones

static bool IsBound(const MoonCycleController& rune, const std::string& entry) {
    const std::vector<std::string_view> parts = Parts(entry);       // "scene/x/y/z"; "_" is free
    const auto number = [&](std::size_t part) { return GF::FixParse(std::string(parts[part])); };
    // The size test has to come first, since number() indexes the parts unchecked. "cave/3/4/0"
    // has four parts and passes; "cave/3/4" stops here.
    return parts.size() > 3 && parts[0] == Scene().sceneName && SamePlace(rune.object.Position(), {number(1), number(2), number(3)});
}

void SpellDetails::AddRuneBindings(bool addSkill) {
    const Handle<Object> look = Content::Template("Prefabs/Effects/bind_rune_1-1");
    for (const Handle<MoonCycleController>& rune : GetInteractableRunes()) {
        if (!rune->canBeBound) continue;
        if (const Handle<Object> mark = rune->bindObject) {
            // Takes back the step up that the rune got with its earlier mark. A rune at 5 gives
            // its mark 5 and moves to 6; the next call returns it to 5 first, so repeated calls do
            // not lift it higher and higher.
            --rune->mySpriteRenderer->sortingOrder;
            mark->DestroyNow();
        }
        if (Progress().boundRunes) for (const std::string& entry : Progress().boundRunes) {
            if (!IsBound(*rune, entry)) continue;
            if (rune->bindObject) rune->bindObject->DestroyNow();
            rune->bindObject = look->Copy(rune->object.Position());
            rune->bindObject->Get<SpriteRenderer>()->sortingOrder = rune->mySpriteRenderer->sortingOrder++;
            // Marks are drawn without a caster too; just the ability check needs one.
            if (addSkill && casterStats) Tracker::ST->leveler->AbilityCheck(casterStats->object, 0, "BindRune", 0, 1, true);
        }
    }
}

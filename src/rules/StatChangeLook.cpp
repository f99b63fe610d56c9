/*
 * Shows an effect on its bearer and clears the picture away again. Start runs once, completes SB
 * from the icons and the outline, and calls ShowEffect, which copies the prefab named in SB, hangs
 * it on the bearer and dresses it by the table of looks. RemoveLooks takes the pictures off the
 * lists of others before it destroys them.
 */
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "exploration/PlayerController.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "presentation/EffectController.h"
#include "presentation/LayerPositionMatcher.h"
#include "presentation/SoundController.h"
#include "presentation/SwappedTextures.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityController.h"

// What is seen of an effect: icons over the bearer, flames, frost, an outline.

void StatChange::Start() {
    // Reads and sets the flag in one step. A second run would add the icon names to SB again and
    // make a second picture.
    if (std::exchange(ranStart, true)) return;
    if (outliner) SB->hasOutliner = true;
    if (entityStats && SB->buffIconName)
        for (const Handle<SpriteRenderer>& icon : icons)
            if (icon && icon->object.name != "buff_null_1-1") SB->buffIconName.Add(icon->object.name);
    if (SB->visibleEffect) ShowEffect();

    // The dead suffer nothing any more.
    if (entityStats && entityStats->totalHitPoints <= 0) {
        // The timer is emptied first because CycleDown ends an effect whose time is up. This
        // stands last, so that nothing here touches the effect after its end.
        SB->statTimer = 0;
        CycleDown();
    }
}

namespace {
// kind must be the name of an EffectType, or SetEffectType leaves the kind as it was.
struct Look { std::string_view effectName; const char* kind; bool burns, onlyInBattle; };
}
static constexpr Look looks[] = {
    // effect          kind      burns  only in battle
    {"on_fire_1-1",   "Fire",    true,  true},
    {"mana_fire_1-1", "Magic",   true,  false},
    {"chilled_1-1",   "Ice",     false, false},
    {"poisoned_1-1",  "Poison",  false, false},
};

void StatChange::ShowEffect() {
    const Handle<Object> looksLike = Content::Template("Prefabs/Effects/" + SB->effectName);
    // Without a prefab the effect still works, only unseen; effect stays empty, which RemoveLooks
    // allows for.
    if (!looksLike) return;
    effect = looksLike->Copy(object.Position());
    effect->SetParent(object);
    const Handle<CombatController> fighter = Fighter();
    // The picture of a dead bearer is made all the same and only switched off, so the steps below
    // can fill it in.
    if (fighter && fighter->isDead) effect->SetActive(false);
    EffectController& picture = *effect->Get<EffectController>();
    if (picture.swappedTextures) picture.swappedTextures->Start();
    picture.statChange = *this;
    picture.layerPositionMatcher->myHost = object;
    // A weapon has no entityStats, so its own renderer serves instead.
    picture.layerPositionMatcher->myHostSpriteRenderer = entityStats ? entityStats->entityController->mySpriteRenderer : Get<SpriteRenderer>();

    Vec3 offset;
    for (const Look& look : looks) {
        // Outside battles "on_fire_1-1" passes over its row: it gets no kind from here and is not
        // lifted.
        if (look.effectName != SB->effectName || (look.onlyInBattle && !combatCycler)) continue;
        // Has to come before the sound at the end, which is chosen by m_EffectType.
        SB->SetEffectType(look.kind);
        picture.SetEffectType(look.kind);
        if (look.burns) {
            offset.y += 0.1f;
            if (combatCycler) combatCycler->listOfLights.Add(effect->Child(0)->Get<PointLight>());
        } else if (entityStats) {
            Material& outline = picture.entityOutlineRenderer->OwnMaterial();
            outline.SetColor("_OutlineColor", picture.effectColor);
            outline.SetFloat("_OutlineSize", entityStats->outlineFillAmount);
        }
    }
    if (SB->effectName == "chilled_1-1" && spellBase && spellBase->freeze) ShowIceShell();
    effect->SetLocalPosition(offset);
    // Flames keep the scale they have under the bearer; all other pictures are set back to 1.
    if (effect->name.find("fire") == std::string::npos) effect->SetLocalScale({1, 1, 1});
    if (SB->m_EffectType != StatChangeBase::EffectType::None)
        Sounds().Play(Sounds().elementalHits1, int(SB->m_EffectType), 0.25f);
}

void StatChange::ShowIceShell() {
    // The prefab needs at least three children, with the shell as the third.
    const Handle<Object> shell = effect->Child(2);
    shell->SetActive(true);
    shell->Get<PolygonCollider>()->SetEnabled(false);
    if (!entityStats) return;
    // Five above the bearer's own order, so the ice is drawn over the body.
    shell->Get<SpriteRenderer>()->sortingOrder = entityStats->entityController->mySpriteRenderer->sortingOrder + 5;
}

void StatChange::RemoveLooks() {
    const Handle<CombatController> fighter = Fighter();
    for (int i = icons.Count() - 1; i >= 0; --i) {
        if (!icons[i]) continue;
        // Taken off the fighter's list before it is destroyed, so that no handle to a dead icon
        // stays there.
        if (fighter) fighter->buffs.Remove(icons[i]);
        icons[i]->object.Destroy();
    }
    if (playerSub) {
        // A List is a handle to shared items, so removing from this const copy changes the
        // leader's own list.
        const List<Handle<SpriteRenderer>> outlines = Leader().myEntityController->extraOutliners;
        for (const Handle<Object>& part : {effect, outliner})
            if (const Handle<SpriteRenderer> renderer = part ? part->Get<SpriteRenderer>() : nullptr) outlines.Remove(renderer);
        playerSub->Destroy();
    }
    if (effect) effect->Destroy();
    if (outliner) outliner->Destroy();
}

// A monster's life is seen by those who know it, or while something reveals it.
void StatChange::HideWhatWasRevealed(CombatController& fighter) {
    // showHealthBar is asked first, so the monster's record is looked up only for effects that
    // reveal. For those the record must exist.
    if (SB->showHealthBar && !Parser::GetMonsterBase(fighter.featController->myPrefabName)->knowHP) fighter.ToggleMyHealthBar(false);
}

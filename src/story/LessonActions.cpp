/*
 * Plays the player's part in the battle lesson: it picks a mark, tile or fighter, presses there,
 * and shows copies of buttons. The target is handed from one step to the next in
 * multipleObjects[0], so a step that chooses has to run before the one that presses. Presses go
 * through Hand, which switches the current fighter's overrideMouse on and puts the old value back
 * when it goes out of scope.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Widgets.h"
#include "presentation/CircleProjector.h"
#include "story/ActionFamily.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

// The lesson about battles presses in the player's place. The first of multipleObjects is what it aims at.
class LessonTriggers : public TriggerActions {
    DESCRIBED(LessonTriggers, TriggerActions)

    void GetMovementHighlighterNearEnemy() {                // the mark farthest to the right on the middle row
        const List<Handle<Object>>& aims = Trigger().multipleObjects;
        // Makes sure that there is an entry 0 to write to. If no mark fits, entry 0 keeps what it
        // held.
        aims.Add({});
        float best = -10;
        for (const Handle<Object>& mark : Battle().highlighterHolder->Children()) {
            const Vec2 place = mark->Position();
            // Of marks at (2, 0), (5, 0) and (7, 1) the second wins: the last is off the row.
            // Marks at x = -10 or less are not considered.
            if (place.y != 0 || place.x <= best) continue;
            best = place.x;
            aims[0] = mark;
        }
    }
    void SelectCurrentComabtTile() {
        const Hand hand;
        hand.Release(Aim()->Position());
    }
    void SelectTileNearEntity() {                           // beside the first enemy
        const Handle<CombatController> fighter = Battle().currentEntityController;
        // Needs a current fighter and at least one enemy. The enemy also becomes the battle's
        // currentTarget before the tiles are worked out.
        const Handle<Object> enemy = Battle().currentTarget = Battle().enemiesList[0];
        const Layers walls = Battle().currentEC->attackMask;
        CombatAbilities& abilities = *Battle().combatAbilities;
        const List<Vec3> tiles = abilities.GetFreeTilesInRange(enemy, fighter, 1, 1, walls);
        // Of the free tiles within 1 of the enemy, one is taken from which the fighter can attack
        // at a range of 1.
        const Vec3 tile = abilities.GetTileInRangeThatAllowsAttack(tiles, enemy, fighter, walls, 1);
        const Hand hand;
        hand.Release(tile);
    }
    void ClickOnCurrentEntity() {
        const Hand hand;
        const Handle<Object> whose = Trigger().multipleObjects[0] = Battle().currentEntity;
        // The fighter gets the press before the release at its own place, in the order of a real
        // click. multipleObjects must already have an entry 0.
        hand.fighter.OnMouseDown();
        hand.Release(whose->Position());
    }
    void DisableOverride() { for (const Handle<CombatController>& one : Battle().allCombatController) if (one) one->overrideMouse = false; }
    void ClearSecondaryHighlighters() {
        Battle().combatAbilities->EmptySecondaryHighlightHolder();
        for (const Handle<CircleProjector>& ring : {Variables().rangeRing, Variables().rangeRingInner})
            if (ring) ring->object.SetActive(false);
    }

    // Buttons to look at
    void AddDelyButtonClone() { AddClone(Shown().InBattle().delayTurnButton); }
    void AddFleeButtonClone() { AddClone(Shown().InBattle().fleeButton); }

private:
    // Presses as the player would who may press now.
    struct Hand {
        CombatController& fighter = *Battle().currentEntityController;
        // Remembers the old value while setting the new one, so a fighter whose mouse was already
        // overridden stays so afterwards. `fighter` has to be declared first, because members are
        // set up in the order of declaration.
        const bool before = std::exchange(fighter.overrideMouse, true);
        ~Hand() { fighter.overrideMouse = before; }
        void Release(Vec2 place) const {
            // The place has to be set before the call, which gets no place of its own.
            fighter.clickPointFloat = place;
            fighter.SubForMouseButtonDown();
        }
    };
    Handle<Object> Aim() const {                            // nothing chosen: the leader
        const List<Handle<Object>>& aims = Trigger().multipleObjects;
        if (aims.IsEmpty()) aims.Add({});
        // The leader is written into the list and not just returned, so later steps that read
        // entry 0 find the same aim.
        if (!aims[0]) aims[0] = Party().partyMembers[0];
        return aims[0];
    }
    static void AddClone(const Handle<Object>& button) {
        const Handle<Object> copy = button->Copy(button->Position());
        copy->SetParent(Shown().skillAbilitySpellButtonHolder);
        copy->SetLocalScale({0.8f, 0.8f, 0.8f});
        // The copy is there to be looked at: it cannot be pressed, while the real button keeps its
        // state and its place.
        if (const Handle<Button> press = copy->Get<Button>()) press->interactable = false;
        copy->SetActive(true);
    }
};
DESCRIBE(LessonTriggers, GetMovementHighlighterNearEnemy, SelectCurrentComabtTile, SelectTileNearEntity, ClickOnCurrentEntity,
         DisableOverride, ClearSecondaryHighlighters, AddDelyButtonClone, AddFleeButtonClone);

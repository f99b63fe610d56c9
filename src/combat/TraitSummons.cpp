/*
 * Brings new creatures into the battle on tiles near the trait's bearer and on its side. The
 * trait's words and count are read at once and handed to a routine that runs on the battle, waits
 * until the bearer stands still, draws one kind and looks for room. Each arrival is then added,
 * set up and sent from the bearer's place to its tile. A TurnHold keeps the next turn waiting for
 * the whole of it.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/TraitFamily.h"
#include "core/ParameterIds.h"
#include "core/Parts.h"
#include "core/TileGeometry.h"
#include "core/TraitBase.h"
#include "platform/Animator.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

// Traits that bring others into the battle.
class TraitSummons : public TraitFamily {
    DESCRIBED(TraitSummons, TraitFamily)
    void SummonEntity();                // Amount() creatures of one of the kinds "slime_drop_1-1/slime_1-1"

private:
    struct Call { std::string kinds; float count; };
    bool NeedsBattle() const override { return true; }
    Routine SummonEntityIE(Handle<CombatCycler> battle, Call call);
    List<Vec3> FindRoom(float count) const;
    void Bring(const std::string& kind, Vec3 tile) const;
    static Routine SetSpeedAndFlipDelay(Handle<CombatController> cC, Handle<Object> target);
};
DESCRIBE(TraitSummons, SummonEntity);

// What the trait says is taken now: when its bearer has come to rest, another trait is at work.
void TraitSummons::SummonEntity() {
    if (Stats().frozen) return;
    const TraitBase& trait = Trait();
    // An underscore marks the word as a creature's name; a word without one leaves the kinds to
    // altInvokeString.
    const std::string kinds = Word().find('_') != std::string::npos ? Word() : trait.altInvokeString;
    // A count of 0 in altTraitValue means that none is given, and Amount() is used.
    Battle().Run(SummonEntityIE(Battle(), {kinds, trait.altTraitValue != 0 ? trait.altTraitValue : Amount()}));
}

// It runs on the battle: its bearer may have called with its last breath.
Routine TraitSummons::SummonEntityIE(Handle<CombatCycler> battle, Call call) {
    // Taken before the first wait and released by every way out, including the early return.
    const TurnHold hold(*battle);
    const Handle<CombatController> summoner = Fighter();
    // Waits at least one frame even if the summoner is standing still, and stops waiting if it
    // disappears.
    do co_await EndOfFrame; while (summoner && summoner->isMoving);
    if (!summoner || IsGone()) co_return;

    const auto kinds = Parts(call.kinds);
    // Drawn once, before the loop: all creatures of one call are of the same kind.
    const std::string kind(kinds[std::size_t(Random::Whole(0, int(kinds.size())))]);
    const List<Vec3> tiles = FindRoom(call.count);
    const Handle<Object> blocker = Content::Template("Prefabs/Highlighters/movement_blocker2");
    std::vector<Handle<Object>> blockers;
    // The count loses its fraction, so 2.5 brings two; with fewer tiles than that, only as many
    // come as there are tiles.
    for (int i = 0; i < std::min(int(call.count), tiles.Count()); ++i) {
        // Marks the tile as taken while the newcomer is still on its way; the markers are removed
        // after the short wait below.
        if (blocker) blockers.push_back(blocker->Copy(tiles[i]));
        Bring(kind, tiles[i]);
    }
    co_await Seconds(0.1f);
    for (const Handle<Object>& taken : blockers) if (taken) taken->Destroy();
}

// Around the summoner, in any order. Where there are too few tiles its own serves too.
List<Vec3> TraitSummons::FindRoom(float count) const {
    const Handle<CombatController> acting = Battle().currentEntityController;
    const Vec3 middle{HalfEven(Vec2(object.Position())), -1};
    if (object.name.find("voracious_cube") != std::string::npos) return {middle};                  // it spits them out
    Abilities().EnableEntityBuffers(true, true, false);
    // The bearer's own blocker is hidden after the others are switched on, so that it does not
    // stand in the way of the search that starts from its tile.
    Show(Stats().myBuffer, false);
    const List<Vec3> tiles = Hits().GetFreeTiles(middle, Stats().entityController, Stats().entityController->moveMask, false);
    Abilities().DisableAllEntityBuffers(false);
    // Whoever has the turn, if not the summoner, keeps the tile it is on.
    if (acting && acting.OrNull() != &Fighter())
        tiles.RemoveIf([&](const Vec3& tile) { return Vec2(tile) == HalfEven(Vec2(acting->object.Position())); });
    // Adds one tile at most: for 3 creatures and 2 free tiles there are now 3, but for 5 creatures
    // still only 3.
    if (count > float(tiles.Count())) tiles.Add(middle);
    for (int i = 0; i < tiles.Count(); ++i) tiles[i].z = -1;
    return GF::ShuffleVectorList(tiles);
}

void TraitSummons::Bring(const std::string& kind, Vec3 tile) const {
    CombatCycler& battle = Battle();
    const Vec3 origin{HalfEven(Vec2(object.Position())), -1};
    // Asks both hero lists, so that a summoned hero's own creatures join the heroes too.
    const bool isHeros = battle.tempHeroesList.Contains(object) || battle.heroesList.Contains(object);
    const Handle<SpriteRenderer> look = battle.currentEC ? battle.currentEC->mySpriteRenderer : nullptr;
    Log::Line("Preparing to Summon Entity ", kind);
    const Handle<Object> arrival = battle.AddEntity(kind, origin, tile, isHeros ? "hero" : "enemy", (look ? look->sortingOrder : 0) - 5,
                                                    battle.currentEntityStats ? battle.currentEntityStats->modSummoningMagic : 0);
    if (!arrival) return;
    CombatController& fighter = *arrival->Get<CombatController>();
    EntityController& body = *fighter.entityController;
    // Those who join the heroes play by themselves.
    if (isHeros) fighter.fullAuto = true;
    // The arrival still has to travel from the bearer's place, but it already counts as being on
    // its tile.
    fighter.combatStartPosition = fighter.pos = tile;
    fighter.dropItems = fighter.dontMoveOnInit = true;
    fighter.anim->SetBool(ParameterIds::sleeping, false);
    body.entityState->sleeping = false;
    if (body.myCollider) body.myCollider->SetEnabled(true);
    Log::Line("Summoned ", kind);
    Abilities().Run(Abilities().MoveTargetToPosition(arrival, tile, 9));
    // Runs on the battle and not on the bearer, and waits a frame before it touches the animation
    // speed and the facing.
    battle.Run(SetSpeedAndFlipDelay(fighter, object));
    fighter.PlayTauntSound();
}

Routine TraitSummons::SetSpeedAndFlipDelay(Handle<CombatController> cC, Handle<Object> target) {
    co_await EndOfFrame;
    // Either of them may have gone during that frame.
    if (!cC || !target) co_return;
    cC->anim->speed = 1;
    cC->CheckFlipWWeapon(*cC, *target);
}

/*
 * Carries out abilities that frighten, distract or move others. For those with a choice, the first
 * method marks who can be picked and waits; Phase2 then acts on the victim, or offers the choice
 * again if it cannot be affected. Where somebody has to walk, a routine finds a goal among the
 * free tiles, starts the walk with Send, waits in WaitForWalkers and only then lets the turn go
 * on. DrawForth and Isolate skip the choice and share MoveOpponents. Tiles already promised are
 * passed along in a list, so that several walkers don't end on the same one.
 */
#include "abilities/AbilityFamily.h"
#include "combat/AutomaticTurns.h"
#include "combat/Battlefield.h"
#include "core/AbilityBase.h"
#include "core/Services.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Meanwhile.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

// Words and gestures that move others: nearer, farther, to one's side, or to fear.
class Commands : public AbilityFamily {
    DESCRIBED(Commands, AbilityFamily)
    void Intimidate();  void Intimidate_Phase2();
    void Distract();    void Distract_Phase2();
    void Attract();     void Attract_Phase2();      Routine Attract_Phase3();
    void Repel();       void Repel_Phase2();        Routine Repel_Phase3();
    void Rally();       void Rally_Phase2();        Routine Rally_Phase3();         // friends gather round somebody
    void DrawForth();   Routine DrawForth_Phase2();         // a monster's: all opponents come nearer
    void Isolate();     Routine Isolate_Phase2();           // one comes nearer, the others shrink back

private:
    void OfferEverybody() const;
    bool OfferAgain(const std::string& ability, bool isRefused);
    void Confuse(const std::string& ability, CombatController& who);
    void Send(CombatController& who, Vec3 goal, int steps) const;           // nowhere: it stays
    Vec3 KeepTile(const CombatController& who, const List<Handle<Object>>& kept) const;       // where its steps end, for nobody else
    Routine WaitForWalkers() const;
    Vec3 Nearer(CombatController& who, const List<Vec3>& taken) const;
    Vec3 Farther(CombatController& who, const List<Vec3>& taken) const;
    Routine MoveOpponents(std::string ability, bool allCome);
};
// The routines are not listed here: the methods that are start them directly with Run.
DESCRIBE(Commands, Intimidate, Intimidate_Phase2, Distract, Distract_Phase2, Attract, Attract_Phase2, Repel, Repel_Phase2, Rally, Rally_Phase2,
         DrawForth, Isolate);

// ---- What they share

void Commands::OfferEverybody() const {
    ClearMarks();
    Abilities().ShowEnemyPositions(true, true, false);
    AwaitSomebody();
}

// Callers ask this before they change or pay anything, and return at once when it is true. The
// refused victim is dropped from defenders, and the ability is named as the active one again, so
// the player can pick somebody else at no cost.
bool Commands::OfferAgain(const std::string& ability, bool isRefused) {
    if (!isRefused) return false;
    Hits().defenders.Clear();
    Battle().activeAbilityName = ability;
    Battle().abilityInProgress = true;
    return true;
}

// Starts a walk and returns while it is still going on, so callers have to wait with
// WaitForWalkers. It overwrites the walker's moveLimit, which matters when the caster itself is
// sent.
void Commands::Send(CombatController& who, Vec3 goal, int steps) const {
    if (goal == CombatCalculator::noTile) return;
    who.SetEnabled(true);
    who.moveLimit = steps;
    Battle().chosenTile = goal;
    // The blockers stand just while EnterField runs. The dead don't block, and the walker's own
    // blocker is taken away again, or it would stand in its own way.
    Abilities().EnableEntityBuffers(false, true, false);
    Show(who.entityStats->myBuffer, false);
    who.EnterField(goal.x, goal.y);
    Abilities().DisableAllEntityBuffers(false);
    Caster().positionIteration = 0;
    Abilities().Run(Abilities().DisableAfterMove(who));
}

Vec3 Commands::KeepTile(const CombatController& who, const List<Handle<Object>>& kept) const {
    const bool isOnItsWay = who.isMoving && !who.movementList.IsEmpty();
    const Vec3 tile = Vec3(isOnItsWay ? who.movementList[0] : HalfEven(Vec2(who.object.Position())));
    if (const Handle<Object> blocker = Content::Template("Prefabs/Highlighters/path_blocker1")) kept.Add(blocker->Copy(tile));
    return tile;
}

static void Free(const List<Handle<Object>>& kept) { for (const Handle<Object>& blocker : kept) if (blocker) blocker->DestroyNow(); }

Routine Commands::WaitForWalkers() const {
    // Walks that were started just now get three frames to count as movements; asked at once,
    // CheckMovements might find nobody walking yet.
    for (int i = 0; i < 3; ++i) co_await EndOfFrame;
    while (Battle().CheckMovements()) co_await Seconds(0.01f);
}

// Changes the list in place, which is why callers hand over a copy. Tiles are compared without
// their z, so the entries in taken must have a z of zero.
static void Leave(const List<Vec3>& tiles, const List<Vec3>& taken) { tiles.RemoveIf([&](const Vec3& tile) { return taken.Contains(Vec3(Vec2(tile))); }); }

// The free tile beside the caster to which it is not far.
Vec3 Commands::Nearer(CombatController& who, const List<Vec3>& taken) const {
    const List<Vec3> tiles = Hits().GetFreeTiles(Caster().object.Position(), who.entityController, who.entityController->moveMask, true).Copy();
    Leave(tiles, taken);
    return Hits().GetClosestTile(who.object.Position(), tiles);
}

Vec3 Commands::Farther(CombatController& who, const List<Vec3>& taken) const {
    const Layers mask = who.entityController->moveMask;
    const Vec3 from = who.object.Position();
    const auto& [low, high] = Battlefield::window;           // with its edge
    // The search reaches one tile beyond the window on each side: a window from 2 to 12 is
    // searched from 1 to 13.
    const List<Vec3> tiles = Hits().GetFreeTilesLimitedScope(from, who.entityController, mask, true, low.x - 1, high.x + 1, low.y - 1, high.y + 1).Copy();
    Leave(tiles, taken);
    return FarthestOf(tiles, who);
}

// ---- Fear

void Commands::Intimidate() { OfferEverybody(); }

void Commands::Intimidate_Phase2() {
    Battle().waitingForResponse = false;
    Abilities().executingAbilityOrSpell = true;
    ClearMarks();
    Sounds().Play(Cues::taunts);
    CombatController& victim = *Victim();
    const float level = Level("Intimidate");
    // Whole threes of the level, kept between 1 and 6: levels 1 to 5 give 1, level 6 gives 2, and
    // 18 or more give 6.
    const int weight = Clamp(int(level) / 3, 1, 6);
    if (Overcomes("Intimidate", victim.entityStats->resistFear, CasterStats().willpower, true)) {
        // Half the level for each 10 points of willpower, with halves rounded to the even number:
        // level 5 with willpower 10 gives 2.5, which becomes 2.
        Abilities().CalculateStatChanges(victim.object, {.level = weight, .title = "Intimidate", .icon = "debuff_fear", .field = "afraid",
                                                         .amount = HalfEven(level * (CasterStats().willpower / 10) * 0.5f), .low = 1, .high = 6, .isOngoing = true});
        // The loss starts at 25 and grows by 3 a level, so level 5 takes 37.
        Abilities().CalculateStatChanges(victim.object, {.level = weight, .title = "Cower", .icon = "debuff_willpower", .field = "modWillpower", .amount = -(25 + 3 * (level - 1)),
                                                         .low = -9999, .high = 9999});
    } else Practise("Intimidate", 100);
    // Paid whether or not the victim withstood it.
    Pay("Intimidate");
    End(0.5f);
}

// ---- Looking the other way

void Commands::Distract() { OfferEverybody(); }

void Commands::Distract_Phase2() {
    CombatController& victim = *Victim();
    if (OfferAgain("Distract", victim.entityStats->frozen > 0)) return;
    victim.CheckFlipWWeapon(victim, Caster().object);
    // Read once before the loop, because the first picture changed is the one it is read from.
    // Shadow and outlines all get the same value, or they would no longer match the mirrored
    // picture.
    const bool left = !victim.mySpriteRenderer->flipX;
    for (const Handle<SpriteRenderer>& picture : {victim.mySpriteRenderer, victim.myShadowSpriteRenderer, victim.entityController->outlinerSpriteRenderer}) if (picture) picture->flipX = left;
    for (const Handle<SpriteRenderer>& outline : victim.entityController->extraOutliners) if (outline) outline->flipX = left;
    Battle().waitingForResponse = false;
    Abilities().executingAbilityOrSpell = true;
    ClearMarks();
    const Ref<AbilityBase> row = Row("Distract");
    const float level = Level("Distract");
    // Both changes have their length set by hand through statTimer. At level 4 the caster gets 4
    // on modBackstab with a timer of 1, while the victim loses 4 on modDefense and on modToHit
    // with a timer of 4.
    Abilities().CalculateStatChanges(Caster().object, {.title = "DistractBackstab", .icon = "buff_null", .field = "modBackstab", .amount = level, .low = -100, .high = 100,
                                                       .type = "buff_effect_1-1", .countsCastersTurns = true}).SB->statTimer = 1;
    StatChangeBase& dazed = *Abilities().CalculateStatChanges(victim.object, {.title = "DistractDefense", .icon = "debuff_defense", .field = "modDefense", .twin = "modToHit",
                                                                              .amount = -level, .low = -100, .high = 100, .countsCastersTurns = true}).SB;
    dazed.statTimer = level;
    Glow(Caster(), {1, 0.8f, 0, 1});
    Sounds().Play(Cues::commands);
    Pay("Distract");
    Practise("Distract");
    UseUpSteps();
    GoOnLater(*row, 0.5f);
}

// ---- Nearer, and farther

void Commands::Confuse(const std::string& ability, CombatController& who) {
    const float level = Level(ability);
    // Heroes are spared, so moving a friend does it no harm. A victim that resists is spared too,
    // but callers send it on its way all the same: resistance saves the mind, not the position.
    if (Battle().heroesList.Contains(who.object) || !Overcomes(ability, who.entityStats->willpower, 0, true)) return;
    StatChange& change = Hits().Attach(who, "debuff_mind", ability, float(Turns(level)));
    // Attach is told the icon, name and length but not the amount, so modMND is filled in before
    // Initiate is called.
    change.SB->modMND = -level;
    change.Initiate();
}

void Commands::Attract() { OfferEverybody(); }

void Commands::Attract_Phase2() {
    const EntityStats& victim = *Victim()->entityStats;
    if (OfferAgain("Attract", victim.rooted || victim.frozen > 0)) return;
    Battle().waitingForResponse = false;
    Abilities().executingAbilityOrSpell = true;
    ClearMarks();
    Run(Attract_Phase3());
    Pay("Attract");
}

Routine Commands::Attract_Phase3() {
    const Ref<AbilityBase> row = Row("Attract");
    // Fetched before the first wait, and tested again after the waits, as the victim may be gone
    // by then.
    const Handle<CombatController> victim = Victim();
    Caster().TurnOffAllAnimations();
    Caster().ToggleStanceOff();
    Caster().InitialTaunt();
    co_await Seconds(1.25f);
    if (victim) {
        Confuse("Attract", *victim);
        // The goal is a tile beside the caster, but the limit is one step, so a distant victim
        // just comes closer. The list of taken tiles is empty because nobody else walks.
        Send(*victim, Nearer(*victim, List<Vec3>(newList)), 1);
    }
    Hits().defenders.Clear();
    Caster().anim->SetBool("Taunt", false);
    co_await Seconds(0.5f);
    const Routine walk = WaitForWalkers();
    co_await walk;
    if (victim) victim->ToggleStanceOn();
    UseUpSteps();
    Battle().LeadFrameOn();
    GoOn(*row);
}

void Commands::Repel() { OfferEverybody(); }

void Commands::Repel_Phase2() {
    const EntityStats& victim = *Victim()->entityStats;
    if (OfferAgain("Repel", victim.rooted || victim.frozen > 0)) return;
    Battle().waitingForResponse = false;
    Abilities().executingAbilityOrSpell = true;
    ClearMarks();
    Run(Repel_Phase3());
    Practise("Repel");
    Pay("Repel");
}

// The caster may still walk afterwards.
Routine Commands::Repel_Phase3() {
    const Ref<AbilityBase> row = Row("Repel");
    const Handle<CombatController> victim = Victim();
    // The flag belongs to the whole battle, so the victim's walk or the end of the ability could
    // change it. It is put back after GoOn, not before, so that nothing here can overwrite it
    // again.
    const bool hadMoved = Battle().moved;
    Caster().TurnOffAllAnimations();
    Caster().ToggleStanceOff();
    Caster().InitialTaunt();
    co_await Seconds(1.25f);
    if (victim) {
        Confuse("Repel", *victim);
        // Phase2 refused the rooted but did not ask about the bound. A bound victim can therefore
        // be confused, yet it stays where it is.
        if (!victim->entityStats->rooted && !victim->IsBound()) Send(*victim, Farther(*victim, List<Vec3>(newList)), 1);
    }
    Hits().defenders.Clear();
    Caster().anim->SetBool("Taunt", false);
    co_await Seconds(0.5f);
    const Routine walk = WaitForWalkers();
    co_await walk;
    if (victim) victim->ToggleStanceOn();
    Battle().LeadFrameOn();
    GoOn(*row);
    Battle().moved = hadMoved;
}

// ---- Rally

void Commands::Rally() {
    ClearMarks();
    Battle().castingSpell = true;
    Abilities().ShowAlliedEntities(Caster().object.Position(), Caster(), true, true, true);
    Battle().tempMinRange = 0;
    Battle().tempMaxRange = 99;                                     // they may also gather round an opponent, wherever it stands
    // Accepts everybody, so opponents are offered beside the allies marked above.
    OfferToo([](const CombatController&) { return true; });
    Battle().waitingForResponse = Battle().targetAllied = true;
}

void Commands::Rally_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    Run(Rally_Phase3());
}

Routine Commands::Rally_Phase3() {
    CombatCycler& battle = Battle();
    const Ref<AbilityBase> row = Row("Rally");
    const Handle<CombatController> middle = Victim();
    const Handle<Object> thing = CasterStats()._ItemTrinket;
    const Handle<ItemHolder> holder = thing ? thing->Get<ItemHolder>() : nullptr;
    const bool hasShawm = holder && holder->itemBase && holder->itemBase->identifiedName.find("Shawm") != std::string::npos;
    // One step, another for each full three levels, and one more with a trinket whose identified
    // name contains "Shawm": level 7 with it gives 2 + 1 + 1 = 4. The caster's own limit is
    // remembered because Send overwrites it if the caster comes along.
    const int steps = int(Down(Level("Rally") / 3)) + 1 + hasShawm, own = Caster().moveLimit;
    Show(Shown().InBattle().delayTurnButton, false);
    ClearMarks();
    Abilities().DisableOutliners(true);
    if (middle) {
        Glow(*middle, {1, 1, 1, 1});
        const Vec3 place = middle->object.Position();
        std::vector<Handle<CombatController>> movers;
        for (const Handle<Object>& hero : battle.heroesList) {
            const Handle<CombatController> fighter = hero && hero != middle->object ? hero->Get<CombatController>() : nullptr;
            // A diagonal neighbour is about 1.41 away and already stands beside the middle, so it
            // stays; at two tiles a hero sets out. The dead and the bound are left out as well.
            if (fighter && !fighter->isDead && !fighter->IsBound() && Distance(Vec2(hero->Position()), Vec2(place)) > 1.5f) movers.push_back(fighter);
        }
        const auto far = [&](const Handle<CombatController>& one) { return Distance(Vec2(one->object.Position()), Vec2(place)); };
        // The nearest choose first, each the free tile closest to itself. Those equally far away
        // keep the order of heroesList.
        std::stable_sort(movers.begin(), movers.end(), [&](const auto& one, const auto& other) { return far(one) < far(other); });
        const List<Vec3> taken(newList);
        const List<Handle<Object>> kept(newList);
        for (const Handle<CombatController>& mover : movers) {      // whoever finds no room stays
            // Asked anew for each mover, since the room left depends on those sent before it.
            const List<Vec3> tiles = Hits().GetFreeTiles(place, mover->entityController, mover->entityController->moveMask, true).Copy();
            Leave(tiles, taken);
            const Vec3 goal = Hits().GetClosestTile(mover->object.Position(), tiles);
            if (goal == CombatCalculator::noTile) continue;
            // Both the goal and the tile where the walk really ends are reserved, as a mover with
            // few steps may stop short of its goal.
            taken.Add(Vec3(Vec2(goal)));
            Send(*mover, goal, steps);
            taken.Add(KeepTile(*mover, kept));
        }
        // The blockers serve the planning alone, so they go once everybody has been sent and
        // before the walks are waited for.
        Free(kept);
    }
    Pay("Rally");
    Sounds().Play(Cues::shawmPlays);
    Practise("Rally");
    const Routine walk = WaitForWalkers();
    co_await walk;
    Caster().moveLimit = own;                                       // coming along with the others costs it no steps of its own
    GoOnLater(*row, 0.65f);
}

// ---- What monsters do to a party, or for one

void Commands::DrawForth() {
    ClearMarks();
    Abilities().executingAbilityOrSpell = true;
    Run(DrawForth_Phase2());
}
void Commands::Isolate() {
    ClearMarks();
    Abilities().executingAbilityOrSpell = true;
    Run(Isolate_Phase2());
}

// The name is taken by value because the routine outlives the call: a reference to the caller's
// temporary string would dangle by the time the routine is awaited.
Routine Commands::MoveOpponents(std::string ability, bool allCome) {
    CombatCycler& battle = Battle();
    const Handle<CombatController> caster = Caster();
    Pay(ability);
    caster->attackPosition = {1000, 1000, -1};                      // at nobody
    // Held until EndAttackAnimation is through, so that this attack, which is a mere gesture, does
    // not end the turn. It is ended by hand because the routine goes on long afterwards.
    Meanwhile goesOn(Abilities(), &CombatAbilities::doNotEndFromAttack);
    caster->InitiateAttackAnimation();
    Sounds().Play(Cues::waveRolls);
    co_await Seconds(1);
    caster->EndAttackAnimation(*caster);
    goesOn.End();
    const List<Vec3> taken(newList);
    const List<Handle<Object>> kept(newList);
    // A copy, because the list is used again after the walks and the battle may change its own
    // meanwhile.
    const List<Handle<Object>> opponents = battle.targetList.Copy();
    for (const Handle<Object>& one : opponents) {
        const Handle<CombatController> fighter = one ? one->Get<CombatController>() : nullptr;
        if (!fighter || fighter->isDead || fighter->entityStats->resistKnockback || fighter->IsBound()) continue;
        // Each opponent resists for itself, so some may move while others stay.
        if (!Overcomes(ability, fighter->entityStats->willpower, 0, true)) continue;
        // With allCome everybody is drawn to the caster. Otherwise that goes for the current
        // target alone, and the rest are sent away.
        const Vec3 goal = allCome || one == battle.currentTarget ? Nearer(*fighter, taken) : Farther(*fighter, taken);
        if (goal == CombatCalculator::noTile) continue;
        Send(*fighter, goal, 1);
        // Unlike in Rally, the goal itself is not reserved, just the tile where the single step
        // ends. Several opponents may therefore head for the same tile beside the caster.
        taken.Add(KeepTile(*fighter, kept));
    }
    Free(kept);
    const Routine walk = WaitForWalkers();
    co_await walk;
    caster->anim->SetBool("Taunt", false);
    Hits().defenders.Clear();
    co_await Seconds(0.1f);
    // Goes through all living opponents, including those that resisted and never moved.
    for (const Handle<Object>& one : opponents) if (const Handle<CombatController> fighter = one ? one->Get<CombatController>() : nullptr; fighter && !fighter->isDead) fighter->ToggleStanceOn();
    Shown().UpdateStatSlider();
    battle.waitingForResponse = battle.abilityInProgress = false;
}

Routine Commands::DrawForth_Phase2() {
    const Routine all = MoveOpponents("DrawForth", true);
    co_await all;
    End(0.3f);
}

// Another action follows in the same turn.
Routine Commands::Isolate_Phase2() {
    const Routine all = MoveOpponents("Isolate", false);
    co_await all;
    co_await Seconds(0.3f);
    // The turn goes on, so the ability is marked as used, and presses are let through again before
    // the next action is chosen. A caster that plays itself has nobody to press a button, so its
    // automatic turn is started over here.
    Row("Isolate")->usedThisTurn = true;
    Abilities().executingAbilityOrSpell = false;
    Abilities().ResetButton(!PlaysItself());
    if (PlaysItself()) Battle().Get<AutomaticTurns>()->AutoTurnPhase1();
}

/*
 * Finds the family that owns a named step, runs the step, and gives families the tools they share.
 * Perform notes who acts and in which turn; the helpers then work for that combatant, even if a
 * wait has let the turn pass to somebody else. Whatever ends or continues a turn first compares
 * the noted turn with the battle's and does nothing when they differ. A typical ability marks its
 * targets, waits for a choice, pays and strikes, and then calls End, GoOn or GoOnLater.
 */
#include "abilities/AbilityFamily.h"
#include "combat/GFLevels.h"
#include "core/AbilityBase.h"
#include "core/Families.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "platform/Content.h"
#include "platform/Time.h"
#include "platform/SpriteRenderer.h"
#include "presentation/FadeToNothing.h"
#include "rules/Leveler.h"
#include "ui/BattleControls.h"
#include "ui/QuickSlotButton.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

DESCRIBE(AbilityFamily);

bool AbilityFamily::Perform(Object& battle, const std::string& step, bool isChosen) {
    AbilityFamily* family = static_cast<AbilityFamily*>(Families::Find(StaticInfo(), battle, step));
    if (!family) return false;
    const CombatCycler& fight = family->Battle();
    // Choosing an ability in turn 7 notes turn 7, and its later steps keep that note when they
    // come unchosen. If turn 8 has begun by then, the deed is late. A family with no caster noted
    // takes the current one, so that Caster has something to return.
    if (isChosen || !family->deed_.caster) family->deed_ = {fight.currentEntityController, fight.turnNumber};
    return family->Call(step);
}

// The family and CombatAbilities sit on the same battle object; without that neighbour none of the
// helpers here that go through it would work.
CombatAbilities& AbilityFamily::Abilities() const { return *Get<CombatAbilities>(); }

// ---- Whose deed it is

bool AbilityFamily::PlaysItself() const { return Caster().PlaysItself(); }
List<Ref<AbilityBase>> AbilityFamily::CastersAbilities() const { return CasterStats().mySkillsHolder->Get<SkillsHolder>()->myAbilities; }

Ref<AbilityBase> AbilityFamily::Row(const std::string& ability) const {
    const List<Ref<AbilityBase>> all = CastersAbilities();
    // The index is used unchecked, so the caster has to own an ability of that name.
    return all[Parser::GetAbilityNum(all, ability)];
}

// The empty spell list sends CalculateMPLoss down its ability branch. The price is worked out
// there for whoever has the turn, so pay before a wait that could let the turn pass.
void AbilityFamily::Pay(const std::string& ability) const { Abilities().CalculateMPLoss(CasterStats(), CastersAbilities(), {}, ability); }
// The same throw as in Overcomes, against a difficulty of 0 and with learning switched on. Its
// outcome is dropped.
void AbilityFamily::Practise(const std::string& ability, float bonus) const { Tracker::ST->leveler->AbilityCheck(Caster().object, 0, ability, bonus, 1, true); }

bool AbilityFamily::Overcomes(const std::string& ability, float difficulty, float bonus, bool learns) const {
    return Tracker::ST->leveler->AbilityCheck(Caster().object, difficulty, ability, bonus, 1, learns);
}

float AbilityFamily::Level(const std::string& ability) const { return Abilities().EffectiveLevel(*Row(ability)); }
// The level loses its fraction, so 4.9 lasts as long as 4. CalculateStatChanges has the same
// formula for effects without turns of their own, and the two should stay alike.
int AbilityFamily::Turns(float level) { return GF::GetLevelingCurve(1.25f, int(level), 1, 9999) + 1; }

// ---- What is seen and heard

void AbilityFamily::Glow(CombatController& who, Color color) const { Abilities().Flash(who, color, 10, 0.01f, false, 3, 1, 0.35f); }

Handle<Object> AbilityFamily::Float(const char* look, Vec3 place) const {
    const Handle<Object> picture = Content::Template(look);
    // An empty result is fine for Rise, which skips pictures that aren't there.
    if (!picture) return {};
    const Handle<Object> copy = picture->Copy(place);
    for (const Handle<FadeToNothing>& part : copy->GetAll<FadeToNothing>(true)) {
        part->minimumFade = 0;
        part->fadeSpeed = 1;
        part->destroyOnFade = true;
        // Switched on only after its settings are in place.
        part->SetEnabled(true);
        if (const Handle<SpriteRenderer> sprite = part->Get<SpriteRenderer>()) {
            sprite->sortingLayer = "Characters";
            // The lower on the board, the farther in front: y 2 gives 375 and y 1 gives 475. It is
            // worked out once, so a rising picture keeps its order.
            sprite->sortingOrder = int(HalfEven((5 - part->object.Position().y) * 100 + 75));
        }
    }
    return copy;
}

Routine AbilityFamily::Rise(Handle<Object> one, Handle<Object> other) {
    // A picture counts as seen while it still has a fading part. Float has those parts destroyed
    // once they have faded, and that ends the loop early.
    const auto isSeen = [](const Handle<Object>& picture) { return picture && !picture->GetAll<FadeToNothing>(true).IsEmpty(); };
    // About 300 rounds of a hundredth of a second at most, so a picture that never fades can't
    // hold up the turn. Each round lifts both by 0.01.
    for (float patience = 3; patience > 0 && (isSeen(one) || isSeen(other)); patience -= 0.01f) {
        for (const Handle<Object>& picture : {one, other}) if (picture) picture->SetPosition(picture->Position() + Vec3{0, 0.01f});
        co_await Seconds(0.01f);
    }
    for (const Handle<Object>& picture : {one, other}) if (picture) picture->Destroy();
    End(0);
}

void AbilityFamily::Refuse(const char* english, float delay) const { Abilities().GiveUp(english, delay); }

// ---- Ends

void AbilityFamily::End(float seconds) const { if (!IsLate()) Abilities().Run(Abilities().EndSpellCasting(seconds, true)); }

void AbilityFamily::GoOn(AbilityBase& ability) const {
    if (IsLate()) return;
    CombatCycler& battle = Battle();
    battle.moved = ability.usedThisTurn = true;
    // End passes true here and gives up the turn; false keeps it with the caster.
    Abilities().Run(Abilities().EndSpellCasting(0.25f, false));
    Abilities().DisableAllEntityBuffers(false);
    Caster().positionIteration = 0;
    Shown().UpdateStatSlider();
    Abilities().ResetButton(true);
    Abilities().ResetMods();
    battle.PlaceTurnHighlighter(Caster());
}

void AbilityFamily::GoOnLater(AbilityBase& ability, float delay) const {
    if (IsLate()) return;
    CombatCycler& battle = Battle();
    if (const Handle<QuickSlotButton> slots = Tracker::ST->quickSlotButton) slots->buttonIsPressed = false;
    // GoOn leaves these flags to the calls it makes; here they are cleared directly, so the battle
    // isn't left waiting for a target while the delay runs.
    battle.waitingForResponse = battle.abilityInProgress = false;
    Shown().UpdateStatSlider();
    battle.PlaceTurnHighlighter(Caster());
    // Only this way of going on records the name here; GoOn sets just the ability's own flag.
    battle.usedAbilities.Add(ability.skillName);
    battle.moved = ability.usedThisTurn = true;
    if (!Caster().summoned) Show(battle.quickSlots, true);
    Show(Shown().InBattle().delayTurnButton, false);
    Show(Shown().InBattle().skipTurnButton, true);
    Abilities().Run(Abilities().ResetButtonOnDelay(delay));
}

// ---- Beginnings

void AbilityFamily::ClearMarks() const {
    Abilities().EmptyHighlightHolder();
    Abilities().EmptySecondaryHighlightHolder();
}

bool AbilityFamily::RefuseRooted() const {
    if (CasterStats().rooted) Refuse("Rooted");
    return CasterStats().rooted;
}

// A press on the board is no order to walk.
void AbilityFamily::AwaitSomebody() const { Battle().actionInProgress = Battle().waitingForResponse = true; }

void AbilityFamily::OfferOpponents() const { Abilities().ShowAttackOptions(Caster().object.Position(), Caster(), true, false, false, ""); }

// The condition is a plain function pointer, so a lambda passed here can't capture anything.
void AbilityFamily::OfferToo(bool (*isMeant)(const CombatController& opponent)) const {
    CombatCycler& battle = Battle();
    for (const Handle<Object>& one : battle.targetList) {
        CombatController& opponent = *one->Get<CombatController>();
        if (opponent.hidden || !isMeant(opponent) || !battle.IsMyTargetInRange(Caster().object.Position(), one)) continue;
        Abilities().Outline(opponent, {1, 0, 0, 1});
        battle.highlightedOpponents.Add(one);
    }
}

void AbilityFamily::AnswerByItself() const {
    // Without a chosen target nothing is pressed, and the ability goes on waiting.
    if (PlaysItself() && Battle().currentTarget) Battle().currentTarget->Get<CombatController>()->BeChosen();
}

void AbilityFamily::AskForOneNear() const {
    CombatCycler& battle = Battle();
    // The flags and the wider range have to be set before the opponents are offered. The automatic
    // answer comes last, because it may go straight on to the next step. Nothing here takes the
    // extra range back, so a second call would add another.
    battle.castingSpell = battle.waitingForResponse = true;
    ++battle.tempMaxRange;
    OfferOpponents();
    AnswerByItself();
}

// ---- Ways

// Whoever has nowhere farther to go, as in a corner, stays.
Vec3 AbilityFamily::FarthestOf(const List<Vec3>& tiles, const CombatController& who) const {
    const Vec3 own = Caster().object.Position(), from = who.object.Position(), goal = Hits().GetFurthestTile(own, from, tiles, who.entityController->moveMask);
    // Heights are left out of the comparison. With the caster at (0, 0) and the other at (2, 0), a
    // goal at (4, 0) is taken, while (0, 2) is no farther and gives noTile. Test for noTile before
    // passing the result to Dash.
    return Distance(Vec2(goal), Vec2(own)) > Distance(Vec2(from), Vec2(own)) ? goal : CombatCalculator::noTile;
}

Routine AbilityFamily::Dash(Handle<CombatController> who, Vec3 tile, float speed) const {
    // The logical place changes at once, before the picture has moved. The speed must be above 0,
    // or the loop below would never arrive.
    who->pos = tile;
    if (who->trailRenderer) who->trailRenderer->SetEnabled(true);
    // The combatant may vanish during any frame of the wait, so the handle is tested each time.
    // The exact comparison works because MoveTowards doesn't overshoot: its last step lands on the
    // tile. Height stays as it was.
    while (who && Vec2(who->object.Position()) != Vec2(tile)) {
        who->object.SetPosition(MoveTowards(who->object.Position(), Vec3{Vec2(tile), who->object.Position().z}, speed * Time::frame));
        co_await NextFrame;
    }
    if (who && who->trailRenderer) who->trailRenderer->SetEnabled(false);
}

// ---- Blows

Handle<CombatController> AbilityFamily::Victim() const {
    const List<Handle<Object>>& defenders = Hits().defenders;
    // Both an empty list and an emptied first place give none, so callers must test the result.
    return !defenders.IsEmpty() && defenders[0] ? defenders[0]->Get<CombatController>() : nullptr;
}

bool AbilityFamily::HasHitLiving() const { return Hits().didAnythingGetHit && Victim() && Victim()->entityStats->hitPoints > 0; }

void AbilityFamily::StrikeWith(const Ref<AbilityBase>& ability, bool endsTurn) const {
    // Replaces whatever attackers were set before. The defenders are not touched, so they must be
    // in place already.
    Hits().attackers = {Caster().object};
    Hits().AttemptToHit(ability, true, endsTurn, 0, true);
}

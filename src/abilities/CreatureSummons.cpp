/*
 * Brings further monsters into the battle. Each ability fills in a Call and hands it to Begin,
 * which sets the flags and runs the one routine behind them all. Bring finds free tiles, checks
 * how often the ability was used in this battle, creates the arrivals, pays, and waits for them to
 * settle before it calls End.
 */
#include "abilities/SummonFamily.h"
#include "combat/FeatController.h"
#include "core/AbilityBase.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundNames.h"
#include "world/EntityController.h"

// Monsters that bring more monsters.
class CreatureSummons : public SummonFamily {
    DESCRIBED(CreatureSummons, SummonFamily)
    void SummonCompanions();        // of its own list
    void HatchYoung();
    void Release();
    void Remnant();
    void Mitosis();                 // itself once more, as weak as it is now

private:
    // The name is a bare pointer and must outlive the routine that uses it, so it is given string
    // literals.
    struct Call {
        const char* name;
        std::vector<std::string> kinds;
        int most = 1;
        Cue sound = Cues::hatches;
        float ending = 0.65f;
        bool isCounted = false;         // only so often in a battle
    };
    void Begin(const Call& call);
    Routine Bring(Call call);
};
DESCRIBE(CreatureSummons, SummonCompanions, HatchYoung, Release, Remnant, Mitosis);

void CreatureSummons::Begin(const Call& call) {
    ClearMarks();
    Abilities().executingAbilityOrSpell = Battle().castingSpell = true;
    Run(Bring(call));
}

void CreatureSummons::SummonCompanions() {
    if (RefuseSummoned()) return;
    std::vector<std::string> kinds;
    // The first part of an entry names the kind, and the creature's own kind is skipped. If
    // nothing is left, Bring finds no kinds and chooses something else.
    for (const std::string& companion : Caster().featController->monsterCompanions)             // "cave_rat_1-1/Brute/0.5": whoever is called comes as it is
        if (const std::string kind(Parts(companion)[0]); kind != Caster().featController->myPrefabName) kinds.push_back(kind);
    Begin({.name = "SummonCompanions", .kinds = kinds, .most = int(Level("SummonCompanions")), .ending = 1, .isCounted = true});
}
void CreatureSummons::HatchYoung() { if (!RefuseSummoned()) Begin({.name = "HatchYoung", .kinds = {"crypt_spider_1-1", "tunnel_spider_1-1"}, .most = 3}); }
void CreatureSummons::Release() { if (!RefuseSummoned()) Begin({.name = "Release", .kinds = {"ghast_1-1", "banshee_1-1"}, .sound = Cues::scurries}); }
void CreatureSummons::Remnant() { Begin({.name = "Remnant", .kinds = {"skeleton_1-1", "crypt_knight_1-1"}, .sound = Cues::scurries}); }

// Whoever has just split off waits a turn.
void CreatureSummons::Mitosis() {
    if (RefuseSummoned()) return;
    // A turnsTaken below zero marks a fresh split: Bring sets it to -1 on each copy.
    if (Caster().turnsTaken < 0 || CasterStats().rooted) return ChooseElse();
    Begin({.name = "Mitosis", .kinds = {Caster().featController->myPrefabName}, .sound = Cues::howls, .isCounted = true});
}

// Takes the Call by value: Begin is handed a temporary, which is gone by the time the routine
// resumes after its wait.
Routine CreatureSummons::Bring(Call call) {
    const Ref<AbilityBase> row = Row(call.name);
    const List<Vec3> room = FindRoom();
    // With timesPerCombat 2 the third attempt is turned down. A spent ability is also struck from
    // the pattern, so that the creature does not pick it from there again.
    const bool isSpent = call.isCounted && row->usedThisCombat >= row->timesPerCombat;
    if (room.IsEmpty() || call.kinds.empty() || isSpent) {
        Log::Line("There was nowhere to ", call.name, "!!");
        if (isSpent && CasterStats().patternActions) CasterStats().patternActions.Remove(std::string("Ability Self Ability ") + call.name);
        ChooseElse();
        co_return;
    }
    if (call.isCounted) ++row->usedThisCombat;
    Sounds().Play(call.sound);
    Caster().InitiateMagicAnimation();
    co_await Seconds(0.15f);

    const EntityStats& own = CasterStats();
    const bool isSplit = std::string_view(call.name) == "Mitosis";
    const float aside = Battle().currentEC->mySpriteRenderer && Battle().currentEC->mySpriteRenderer->flipX ? 0.25f : -0.25f;
    const Vec3 from = Caster().object.Position() + (isSplit ? Vec3() : Vec3{aside, 0.55f});
    const List<Handle<CombatController>> arrivals(newList);
    // Not more than half of the free tiles are taken.
    const int count = std::min(call.most, (room.Count() + 1) / 2);
    for (int i = 0; i < count; ++i) {
        const Handle<CombatController> arrival = SummonFamily::Bring(call.kinds[std::size_t(Random::Whole(0, int(call.kinds.size())))], from, room[i], own.modSummoningMagic);
        // A failed arrival is left out, and its place is not tried again.
        if (!arrival) continue;
        arrivals.Add(arrival);
        if (!isSplit) continue;
        EntityStats& copy = *arrival->entityStats;
        // With 40 hit points of its own and a copy that can hold 30, the copy gets 30. Mana is
        // taken over without such a cap.
        copy.hitPoints = std::min(own.hitPoints, copy.maxHP);                       // a brute splits into ordinary ones
        copy.totalHitPoints = std::min(own.totalHitPoints, copy.totalMaxHP);
        copy.manaPoints = own.manaPoints;
        copy.totalManaPoints = own.totalManaPoints;
        arrival->turnsTaken = -1;
        Battle().UpdateMonsterSlider(copy);
    }
    Pay(call.name);
    const Routine rest = Settle(arrivals);
    co_await rest;
    Battle().castingSpell = false;
    End(call.ending);
}

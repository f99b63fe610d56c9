/*
 * Helps the caster's side: lends defence, takes fear, removes harmful effects, or puts up a ward
 * made of the shield's armour. Protect, Courage and Cleanse share Begin, which clears the marks,
 * pays and flashes; a routine then waits 1.1 seconds and does the work. Safeguard has an opening
 * of its own, since it can refuse and has to build the ward before its routine runs. Buffs go
 * through Strengthen, which checks each receiver first.
 */
#include "abilities/AbilityFamily.h"
#include "combat/GFPools.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/AbilityBase.h"
#include "core/Services.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/FadeToNothing.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "rules/Things.h"
#include "world/EntityController.h"

// What shields or restores those beside the caster.
class CreatureGuards : public AbilityFamily {
    DESCRIBED(CreatureGuards, AbilityFamily)
    void Protect();         Routine Protect_Phase2();       // lends them some of its own defence
    void Courage();         Routine Courage_Phase2();       // takes their fear
    void Cleanse();         Routine Cleanse_Phase2();       // and what burns, binds or chills them
    void Safeguard();       Routine Safeguard_Phase2(Handle<Object> look);      // a shield wide enough for neighbours

private:
    void Begin(const char* ability) const;
    List<Handle<Object>> Friends() const;                   // on the neighbouring tiles
    void Strengthen(const char* ability, CombatController& who, float defence, float courage, float turns) const;
};
DESCRIBE(CreatureGuards, Protect, Courage, Cleanse, Safeguard);

static constexpr Color white{1, 1, 1, 1}, healing{0, 1, 0.75f, 1};

// Payment happens here, before the second phase has looked for anybody to help, so the price is
// due even if there is nobody.
void CreatureGuards::Begin(const char* ability) const {
    ClearMarks();
    Hits().defenders.Clear();
    Abilities().executingAbilityOrSpell = true;
    Pay(ability);
    Abilities().Flash(Caster(), white, 16, 0.5f, true, 1, 1, 0);
}

List<Handle<Object>> CreatureGuards::Friends() const {
    return Abilities().GetNearbyEntities(Caster(), false, Caster().object.Position(), 8, true, false, true, false, Battle().surroundingTiles).Copy();
}

// Changes nothing if the check against the receiver's own defence fails. The fields are filled in
// before Initiate, so that it starts with the final values.
void CreatureGuards::Strengthen(const char* ability, CombatController& who, float defence, float courage, float turns) const {
    if (!Overcomes(ability, who.entityStats->defense, 0, true)) return;
    Abilities().Flash(who, white, 16, 0.5f, true, 1, 1, 0);
    StatChange& strength = Hits().Attach(who, "buff_defense", ability, turns);
    strength.caster = Caster().object;
    strength.cycleOnCaster = true;
    strength.SB->modDefense = defence;
    strength.SB->modResistFear = courage;
    strength.Initiate();
}

void CreatureGuards::Protect() {
    Begin("Protect");
    Run(Protect_Phase2());
}

Routine CreatureGuards::Protect_Phase2() {
    co_await Seconds(1.1f);
    const float own = CasterStats().defense;
    // A quarter of its own defence, at least 1, plus one percent of it per level. Defence 20 at
    // level 10 lends 5 + 2 = 7.
    const float lent = std::max(HalfEven(own * 0.25f), 1.f) + std::max(HalfEven(own * Level("Protect") * 0.01f), 0.f);
    for (const Handle<Object>& one : Friends()) if (one) Strengthen("Protect", *one->Get<CombatController>(), lent, 0, 2);
    Sounds().Play(Cues::guardRises);
    End(0.25f);
}

void CreatureGuards::Courage() {
    Begin("Courage");
    Run(Courage_Phase2());
}

Routine CreatureGuards::Courage_Phase2() {
    co_await Seconds(1.1f);
    const float level = Level("Courage");
    // Goes through all heroes of the battle, not just the neighbours that Protect and Cleanse
    // help.
    for (const Handle<Object>& one : Battle().heroesList.Copy()) {
        const Handle<CombatController> who = one ? one->Get<CombatController>() : nullptr;
        if (!who || who->isDead) continue;
        // Copied because ReturnStatsToNormal may take the change out of the list being walked.
        // Fear is taken even from those whom Strengthen then turns down.
        for (const Handle<StatChange>& change : who->entityStats->statChange.Copy())
            if (change && change->SB->afraid > 0) change->ReturnStatsToNormal();
        // Level 5 gives 2 + 1 = 3 defence and 12 + 20 = 32 resistance to fear. Level 1, where both
        // products are 0, still gives 2 and 21.
        Strengthen("Courage", *who, std::max(HalfEven((level - 1) * 0.5f), 1.f) + 1, std::max(HalfEven((level - 1) * 3), 1.f) + 20, float(Turns(level)));
    }
    Sounds().Play(Cues::guardRises);
    GoOn(*Row("Courage"));
}

void CreatureGuards::Cleanse() {
    Begin("Cleanse");
    Run(Cleanse_Phase2());
}

// Either a counter above zero or a part of the name is enough: on_fire_1-1 would match through
// on_fire. Fear is not asked about, so Cleanse leaves it to Courage.
static bool IsImpurity(const StatChange& change) {
    const StatChangeBase& harm = *change.SB;
    if (harm.frozen > 0 || harm.stunned > 0 || harm.silenced > 0 || harm.rooted > 0) return true;
    for (const char* name : {"mana_fire", "on_fire", "rooted", "constricted", "chilled"}) if (harm.effectName.find(name) != std::string::npos) return true;
    return false;
}

Routine CreatureGuards::Cleanse_Phase2() {
    co_await Seconds(1.1f);
    const float gain = Down(Level("Cleanse"));
    bool isAnybodyCleaner = false;
    for (const Handle<Object>& one : Friends()) {
        if (!one) continue;
        EntityStats& stats = *one->Get<EntityStats>();
        for (const Handle<StatChange>& change : stats.statChange.Copy()) {
            if (!change || !IsImpurity(*change)) continue;
            change->ReturnStatsToNormal();
            // Given once per effect removed: at level 4, three effects bring three gains of 4.
            // Whoever has none gets nothing.
            GF::GainLifeAndMana(stats, gain, 0, true, true);
            Abilities().ShowLife(*one, gain, healing);
            isAnybodyCleaner = true;
        }
    }
    if (isAnybodyCleaner) Sounds().Play(Cues::cleanses);
    Practise("Cleanse");
    GoOn(*Row("Cleanse"));
}

// ---- Safeguard: the shield's armour, for everybody beside its bearer

void CreatureGuards::Safeguard() {
    ClearMarks();
    const Handle<Object> shield = CasterStats()._ItemShield;
    // Refused before the flag is set and before Pay, so trying without a shield costs nothing.
    if (!shield || Things::IsBlank(shield)) return Refuse("No Shield");
    Abilities().executingAbilityOrSpell = true;
    Caster().InitiateMagicAnimation();
    if (const Handle<PointLight> light = Battle().actionLight) light->SetEnabled(false);
    const Handle<Object> look = Content::Template("Prefabs/Spells/ward_defensive_1-1")->Copy(Caster().object.Position());
    look->SetLocalScale({0.05f, 0.05f, 0.05f});
    WardMasterController& wards = Wards();
    WardController& ward = *wards.CreateWard(Caster().object, "ArmorRating", 1, 3, {}, true, {}, Row("Safeguard"), {});
    const ItemBase& armour = *shield->Get<ItemHolder>()->itemBase;
    ward.affectsEnemies = false;
    ward.effectIsStatChange = true;
    ward.wardObject = look;
    // Cut down to a whole number: a rating of 6 with a boost of 1.5 gives 7.
    ward.defenseAmount = int(armour.armorRating + armour.armorBoost);
    ward.followsObject = ward.caster = Caster().object;
    ward.timeLimit = 3;
    wards.UpdateWardPositions();
    Pay("Safeguard");
    Sounds().Play(Cues::guardRises);
    Run(Safeguard_Phase2(look));
}

// Takes its own handle by value, as the local one in Safeguard is gone once that returns. The
// object may vanish between frames, so it is tested each time round.
Routine CreatureGuards::Safeguard_Phase2(Handle<Object> look) {
    while (look && look->LocalScale().x < 0.98f) {
        // Covers a share of the remaining distance each frame: at 0.02 seconds that is 14 percent,
        // so 0.05 grows to about 0.18. With such steps it creeps towards 1 without arriving, hence
        // the end at 0.98.
        const float size = look->LocalScale().x + (1 - look->LocalScale().x) * Clamp(Time::frame * 7, 0.f, 1.f);
        look->SetLocalScale({size, size, size});
        if (const Handle<SpriteRenderer> sprite = look->GetInChildren<SpriteRenderer>()) sprite->color.a = size * 0.5f;
        co_await NextFrame;
    }
    if (look) for (const Handle<FadeToNothing>& fade : look->GetAll<FadeToNothing>(true)) fade->SetEnabled(true);
    // Heroes other than the one whose turn it is are checked now, so they need not move first to
    // come under the ward.
    for (const Handle<Object>& hero : Battle().heroesList.Copy())
        if (hero && hero != Battle().currentEntity) Battle().CheckForWardInteraction(*hero->Get<EntityController>());
    Sounds().Play(Cues::questGoesOn);
    Practise("Safeguard");
    GoOn(*Row("Safeguard"));
}

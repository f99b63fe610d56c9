/*
 * Plays two battle songs that work on a whole side at once: one raises the weapon damage of the
 * heroes, the other drains mana and resistances from the enemies. Each public method just starts a
 * routine. The routine calls Begin, derives strength and length from ability level, instrument and
 * Music skill, goes through one side's list, then pays, plays its cue, waits and calls Finish.
 */
#include "abilities/AbilityFamily.h"
#include "combat/GFPools.h"
#include "combat/GFLevels.h"
#include "core/AbilityBase.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillsHolder.h"
#include "platform/Animator.h"
#include "platform/NumberText.h"
#include "presentation/SoundNames.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"

// War songs. The right instrument carries them farther, and so does a good musician.
class Songs : public AbilityFamily {
    DESCRIBED(Songs, AbilityFamily)
    void WarSong();     Routine WarSong_Phase2();           // heroes hit harder
    void Dismay();      Routine Dismay_Phase2();            // opponents lose mana and resist less

private:
    void Begin() const;
    void Finish(const std::string& song) const;
    int Instrument(const char* word) const;                 // 1 or 0
    float Length(int instrument) const;                     // in turns
};
DESCRIBE(Songs, WarSong, WarSong_Phase2, Dismay, Dismay_Phase2);

// Both routines call this before their first wait, so executingAbilityOrSpell is already set and
// the delay button hidden while the song goes on.
void Songs::Begin() const {
    ClearMarks();
    Abilities().executingAbilityOrSpell = true;
    Show(Shown().InBattle().delayTurnButton, false);
    Caster().TurnOffAllAnimations();
    Caster().ToggleStanceOff();
    Caster().InitialTaunt();
}

void Songs::Finish(const std::string& song) const {
    Caster().anim->SetBool("Taunt", false);
    Practise(song);
    GoOnLater(*Row(song), 0.25f);
}

// Looks for the word, in exactly this case, anywhere in the trinket's identifiedName. An empty
// slot, an object without an ItemHolder or a holder without an item gives 0. The formulas add the
// result as a number, so it has to stay 1 or 0.
int Songs::Instrument(const char* word) const {
    const Handle<Object> thing = CasterStats()._ItemTrinket;
    const Handle<ItemHolder> holder = thing ? thing->Get<ItemHolder>() : nullptr;
    return holder && holder->itemBase && holder->itemBase->identifiedName.find(word) != std::string::npos;
}

float Songs::Length(int instrument) const {
    const int skill = int(Parser::GetSkillLvl(CasterStats(), CasterStats().skillsHolder->mySkills, "Music"));
    // If the curve gives 3 for the Music skill, a song lasts 1 + 0 + 3 = 4 turns without the right
    // instrument and 5 with it.
    return float(1 + instrument + GF::GetLevelingCurve(1.1f, skill, 1, 9999));
}

void Songs::WarSong() { Run(WarSong_Phase2()); }

Routine Songs::WarSong_Phase2() {
    Begin();
    const int tabor = Instrument("Tabor");
    // At level 4 with a tabor the bonus is 2 + 1 + 1 = 4. Minimum and maximum damage both get it,
    // so the range moves up without widening.
    const float bonus = Down(Level("WarSong") / 2) + 1 + float(tabor), turns = Length(tabor);
    for (const Handle<Object>& hero : Battle().heroesList.Copy()) {
        const Handle<CombatController> fighter = hero ? hero->Get<CombatController>() : nullptr;
        if (!fighter || fighter->isDead || !fighter->myWeapon) continue;
        // The effect is put on the weapon and not on the hero, which is why heroes without one are
        // passed over. Its own field is just nullNum; the bonus travels in the modifier added to
        // its SB below.
        StatChangeBase& numbers = *Abilities().CalculateStatChanges(*fighter->myWeapon, {.title = "WarSongDamage", .icon = "buff_damage", .field = "nullNum", .amount = 1, .low = -100,
                                                                                         .high = 100, .type = "buff_effect_1-1", .countsCastersTurns = true, .turns = turns}).SB;
        const Ref<ItemAttributeModifier> harder = New<ItemAttributeModifier>();
        harder->modMinDamage = harder->modMaxDamage = bonus;
        numbers.itemAttributeModifiers.Add(harder);
        Glow(*fighter, {1, 0, 0, 1});
    }
    Glow(Caster(), {1, 1, 1, 1});
    Pay("WarSong");
    Sounds().Play(Cues::taborPlays);
    co_await Seconds(1);
    Finish("WarSong");
}

void Songs::Dismay() { Run(Dismay_Phase2()); }

Routine Songs::Dismay_Phase2() {
    Begin();
    co_await Seconds(0.5f);
    const int trumpet = Instrument("Trumpet");
    const float strength = float(trumpet) + 4 + Level("Dismay"), turns = Length(trumpet);
    // The trumpet counts in the strength and again in both results. At level 6 with one, strength
    // is 11, mana 1.1 * 11 = 12.1, rounded to 12, and resistance 10 + 11 = 21; without one all
    // three are 10.
    const float mana = HalfEven((float(trumpet) / 10 + 1) * strength), resistance = 10 * float(trumpet) + strength;
    for (const Handle<Object>& enemy : Battle().enemiesList.Copy()) {
        const Handle<CombatController> fighter = enemy ? enemy->Get<CombatController>() : nullptr;
        if (!fighter || fighter->isDead) continue;
        GF::CalcualteMPLoss(*fighter->entityStats, int(mana));
        if (fighter->IsSeen()) PopUp{.text = "-" + NumberText(mana), .over = enemy, .color = {1, 0, 0.9f, 1}}.Show();
        StatChange& change = Abilities().CalculateStatChanges(*enemy, {.title = "DismayDamage", .icon = "debuff_allRes", .field = "nullNum", .amount = 0, .low = -9999, .high = 9999,
                                                                       .countsCastersTurns = true, .turns = turns});
        // The effect was made with amount 0, so its real numbers are written here, one field per
        // kind, named modResist plus the kind. The bonuses are recalculated after the loop, when
        // all sixteen are in place.
        for (const char* kind : {"Slashing", "Piercing", "Blunt", "Physical", "Fear", "Mind", "Magic", "Earth", "Fire", "Ice", "Shock", "Acid", "Poison", "Holy", "Evil", "Alteration"})
            SetNumber(*change.SB, std::string("modResist") + kind, -resistance);
        fighter->entityStats->CalculateEquipmentBonuses();
        Glow(*fighter, {1, 0, 0, 1});
    }
    Pay("Dismay");
    Sounds().Play(Cues::trumpetPlays);
    co_await Seconds(0.5f);
    Finish("Dismay");
}

/*
 * Carries out spells from the first setup to the pop-up. AttemptMagic pairs each attacker with the
 * spell at the same index, and Cast takes that attacker through the defenders, adding neighbours
 * and folding repeats together. For each defender Enchant calls Throw, which gathers spellDamage,
 * tests the resistance and rolls the damage, then applies creature type and armour and shows the
 * result. The steps talk through the calculator's fields, so their order matters. Deaths are
 * looked for after the last caster.
 */
#include "combat/CombatCalculator.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/DamageKinds.h"
#include "combat/FeatController.h"
#include "combat/GFPools.h"
#include "core/GameVariables.h"
#include "core/ParserInventory.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "rules/Leveler.h"
#include "text/LocalizationHelper.h"

// What the whole cast has in common.
struct CombatCalculator::Casting {
    // Refers to the caller's string, so a Casting must not outlive the AttemptMagic call that made
    // it.
    const std::string& effect;
    bool leavesEffect;
    float factor;
    bool isHarmless, isDeadly;
    float fixed;
    bool teaches;
};

// Needs at least as many spells as attackers, since both lists are read with the same index.
void CombatCalculator::AttemptMagic(const List<Ref<SpellBase>>& currentSpells, bool attemptEnd, const std::string& attachEffect, bool applyEffect, float thisDmgMod,
                             bool zeroDamage, bool deathBlow, float overrideDmg, float endDelay, bool updateSpellLvl) {
    Log::Line("Attackers Count: ", attackers.Count());
    Log::Line("Defenders Count: ", defenders.Count());
    Log::Line("Spell Count: ", currentSpells.Count());
    const Casting casting{attachEffect, applyEffect, thisDmgMod, zeroDamage, deathBlow, overrideDmg, updateSpellLvl};
    notUsingWeapon = true;
    madeSkillCheck = false;
    // Offsets are centred on the target: two casters get -0.5 and 0.5, three get -1, 0 and 1.
    for (int i = 0; i < attackers.Count(); ++i) {
        // The numbers of several casters stand side by side.
        popUpModifier = {attackers.Count() > 1 ? float(i) - 0.5f * float(attackers.Count()) + 0.5f : 0, 0};
        World::Guard(*this, "Cast", [&] {
            OncePerActionSetup();
            currentSpell = currentSpells[i];
            attacker = attackers[i];
            Cast(casting);
        });
    }
    Run(DetectDeath(false));
    if (attemptEnd) Run(AddDelay(endDelay));
    notUsingWeapon = false;
}

Routine CombatCalculator::AddDelay(float amountToDelay) {
    // Remembered so that a turn which has already passed on during the wait is not ended a second
    // time.
    const int turn = combatCycler->turnNumber;
    co_await Seconds(amountToDelay);
    if (turn == combatCycler->turnNumber) combatAbilities->Run(combatAbilities->EndSpellCasting(0, true));
}

void CombatCalculator::Cast(const Casting& casting) {
    TakeAttacker();
    AddNeighbours();
    const SpellBase& spell = *currentSpell;
    // With dmgMod 4, dmgMult 0.5 and counting level 3 this is 4 + 4 * 0.5 * 2 = 8.
    float forTheFirst = spell.dmgMod + spell.dmgMod * spell.dmgMult * (spell.CountingLevel() - 1);
    attackerController->featController->RunTraits("preDefenderCycle");
    // The count is read anew each round, because TakeRepeats may shorten the list.
    for (int place = 0; place < defenders.Count(); ++place) {
        // Comes before the protection test, so the repeats of a protected target go too.
        const int hits = TakeRepeats(place);
        if (IsProtected(defenders[place])) continue;
        InitiateAttempt();
        TakeDefender(*defenders[place]);
        SetUpAttacker();
        // The exchange leaves 0 behind, so only the first defender who is not protected takes the
        // bonus.
        addDamageMod += std::exchange(forTheFirst, 0.f);            // the spell's own bonus
        Enchant(casting, place, hits);
        // Throw adds to this multiplier for each defender; without the reset the next one would be
        // hit harder.
        bonusDamageMult = 1;
    }
    InitiateAttempt();
    EndAbility();
    ResetValues();
}

// ---- Whom it hits

void CombatCalculator::AddNeighbours() {
    // Emptied before the early return, so that no neighbours of an earlier cast still count as
    // splashed.
    splashed_.clear();
    if (!splashDamage || !currentSpell->singleTarget || defenders.IsEmpty() || !defenders[0]) return;
    Log::Line("Splash Mod: ", combatAbilities->splashMod);
    Object& first = *defenders[0];
    for (const Handle<Object>& one :
         combatAbilities->GetNearbyEntities(*first.Get<CombatController>(), true, first.Position(), 8, false, true, true, false, combatCycler->surroundingTiles)) {
        // Whoever was aimed at anyway stays a full target and is not marked as splashed.
        if (defenders.Contains(one)) continue;
        defenders.Add(one);
        splashed_.push_back(one);
        Log::Line("added ", one->name);
    }
}

// Looks for the target and not its place, so removing repeats from defenders does not upset it.
bool CombatCalculator::IsSplashed(int place) const { return std::ranges::find(splashed_, defenders[place]) != splashed_.end(); }

// Aimed at one target several times, it hits once, but so many times as hard.
int CombatCalculator::TakeRepeats(int place) const {
    int hits = 1;
    if (!multipleCheck || !defenders[place]) return hits;
    // Goes backwards, so a removal does not shift those still to be looked at. From A, B, A, A at
    // place 0 it leaves A, B and gives 3 hits.
    for (int i = defenders.Count() - 1; i > place; --i) {
        if (defenders[i] != defenders[place]) continue;
        Log::Line(defenders[place]->name, " was already a target");
        defenders.RemoveAt(i);
        ++hits;
    }
    return hits;
}

void CombatCalculator::Enchant(const Casting& casting, int place, int hits) {
    missed = false;
    messageString.clear();
    attackerController->featController->RunTraits("preDamageCalc");
    defenderController->featController->RunTraits("preDefense");

    damageDealt = Throw(casting, place) * casting.factor * float(hits);
    if (hits > 1) Log::Line("Multiple Hits: ", hits);
    Log::Line("Damage Dealt: ", damageDealt);
    const float kind = CalculateTypeMult();
    // The type multiplier is already fixed here, but what a trait changes in damageDealt or
    // damageReduction still counts below.
    defenderController->featController->RunTraits("postDamage");
    // The multiplier works before armour: 1.5 * 20 - 6 = 24. Armour greater than the damage gives
    // 0, never healing.
    damageDealt = lastDamageDealt = HalfEven(Clamp(kind * damageDealt - damageReduction, 0.f, 999999.f));
    const float suffered = GF::CalcualteHPLoss(*defenderEntityStats, int(damageDealt));
    Log::Line("Finalized Damage: ", suffered);
    Show(casting, place);

    didAnythingGetHit = true;
    attackerController->featController->RunTraits("postAttack");
    defenderController->featController->RunTraits("postDefense");
    if (!messageString.empty()) messageQueuer->logBook.Add(messageString);
    defenderController->usedAgainstMe.Add(currentSpell->skillName);
}

// ---- The throw

float CombatCalculator::Throw(const Casting& casting, int place) {
    const EntityStats& defender = *defenderEntityStats;
    // The bodily part must come first. It scales all of spellDamage by physical resistance, which
    // would otherwise cut the elements as well.
    const float body = AssessPhysicalSpellTypes(*currentSpell, defender), elements = AssessSpellTypes(*currentSpell, defender);
    // The roll runs from half of spellDamage, so this has to follow both assessments: 15 gives
    // 7.5, rounded to 8.
    minDamage = int(Clamp(HalfEven(spellDamage * 0.5f), 0.f, 999999.f));
    if (!currentSpell->ignoresArmor && !casting.isDeadly) CalculateArmorResistance();
    const float resistance = nonMagicalDamage ? defender.resistPhysicalDamage : defender.resistMagic;
    const auto isOvercome = [&] {
        // The defender's resistance grows with each kind he resists: body 1.5, resistance 40 and
        // elements 1.2 make a difficulty of 72.
        return leveler->AbilityCheck(attacker, body * (resistance * elements), currentSpell->skillName, 0, 1, casting.teaches && !alreadyCheckForSpellIncrease);
    };
    const bool takesAll = isOvercome();
    // After one success, checks against later defenders no longer teach while the flag stays set.
    if (takesAll) alreadyCheckForSpellIncrease = true;
    else isOvercome();                                              // who fails learns twice as much
    // Must precede the call to Damage, which multiplies by it.
    bonusDamageMult += spellBonusMult;
    (takesAll ? hitFull : hitHalf) = true;

    constexpr float allLife = 999999;
    const float damage = Damage(place) * (takesAll ? 1 : 0.5f);
    // A fixed damage is not halved for those who resist. Only a deadly spell with 999999 passes
    // on, as there the number means all life.
    if (casting.fixed > 0 && !(casting.isDeadly && casting.fixed == allLife)) return casting.fixed;
    if (!casting.isDeadly) return damage;
    // Who resists loses a quarter: 90 gives 22.5, rounded to 22. Enchant still applies its factor,
    // type and armour to the result.
    return takesAll || casting.fixed == allLife ? std::max(defender.maxHP, defender.totalHitPoints) : HalfEven(defender.totalMaxHP * 0.25f);
}

float CombatCalculator::Damage(int place) {
    float moon = Clock().mialaMagicMult;
    // Moonstones help heroes only, and only while the moon already strengthens magic: 1.2 with 5
    // stones becomes 1.25.
    if (moon > 1 && combatCycler->heroesList.Contains(attacker)) moon += 0.01f * float(Parser::GetItemNumberInGroupInvAndChests("Moonstones"));
    const float spirit = attackerEntityStats->totalSPI / 10;
    Log::Line("spell damage: ", spellDamage, " spirit mult: ", spirit, " add dmg mod: ", addDamageMod, " mult dmg mod: ", multDamageMod);
    float damage = 0;
    // Neighbours take a set splash instead of a roll, with nothing from ExtraDamage or
    // dividedDamages.
    if (IsSplashed(place)) {
        damage = bonusDamageMult * (moon * combatAbilities->splashMod + addDamageMod) * multDamageMod;
    } else {
        const float extra = ExtraDamage() + (place < dividedDamages.Count() ? dividedDamages[place] : 0);
        // Spirit and moon scale the roll alone. With spirit 2, moon 1, a roll of 10, extra 3 and
        // addDamageMod 2 it comes to 25 before the outer multipliers.
        damage = bonusDamageMult * multDamageMod * (extra + addDamageMod + moon * spirit * float(Random::Whole(minDamage, int(spellDamage) + 1)));
    }
    // Lore and resonance come after the multipliers, so these do not enlarge them, though Throw
    // still halves them for those who resist.
    return HalfEven(damage) + loreBoost + TowardZero(attackerEntityStats->resonance);
}

// ---- What is seen of it

void CombatCalculator::Show(const Casting& casting, int place) {
    const float delay = wardDamage ? 0 : 0.375f;
    const std::string spell = LocalizationHelper::GetSkillInfo(currentSpell, LocalizationHelper::SkillTextType::Text, "Skills_Main");
    // A spell without initial damage counts as landed even at 0, or its effect would never be
    // attached.
    if (damageDealt > 0 || !currentSpell->initialDamage) {
        ShowNumber(*currentDefender, damageDealt, gameVariables->damageColor[predominateDamageType], delay, popUpModifier);
        Tell(MessageQueuer::MessageType::CastDamage, spell, NumberText(damageDealt));
        if (casting.leavesEffect && !casting.effect.empty() && !IsSplashed(place)) LeaveEffect(casting.effect);
        CountRecords();
    } else if (!casting.isHarmless) {
        if (splashDamage) ShowNumber(*currentDefender, 0, white, delay, popUpModifier);
        else ShowWord(*currentDefender, "Resisted", {1, 235 / 255.f, 4 / 255.f, 1}, delay);
        Tell(MessageQueuer::MessageType::CastResisted, spell, "");
    }
}

void CombatCalculator::LeaveEffect(const std::string& effect) {
    const SpellBase& spell = *currentSpell;
    // The school's name picks the field, as in "mod" + school + "Magic"; a school without one adds
    // 0, leaving the level alone.
    const float school = GetNumber(*attackerEntityStats, "mod" + NameOf(spell.m_MagicType) + "Magic").value_or(0);
    Run(combatAbilities->AttachSpellEffectIE(currentSpell, *attackerEntityStats, currentDefender, effect, school + spell.CountingLevel()));
}

// ---- What the spell does by itself

static float Hardness(float resistance) { return Clamp(resistance / 100, -999999.f, 999999.f); }

float CombatCalculator::AssessPhysicalSpellTypes(const SpellBase& spellBase, const EntityStats& entityStats) {
    const float levels = spellBase.CountingLevel() - 1;
    float hardness = 1;
    for (const DamageKind* kind : Kinds::bodily) {
        if (spellBase.*kind->base <= 0) continue;
        const float resistance = entityStats.*kind->resistance;
        spellDamage += LeftBy(resistance) * AtLevel(spellBase, *kind, levels);
        // Resistances of 25 and 50 against two of the spell's kinds give 1 + 0.25 + 0.5 = 1.75.
        hardness += Hardness(resistance);
        Note(*kind);
    }
    // Scales everything gathered so far, including what spellDamage held before the call.
    spellDamage = HalfEven(spellDamage * LeftBy(entityStats.resistPhysicalDamage));
    Log::Line("Physical Spell Damage before calculations: ", spellDamage);
    return hardness;
}

// Nobody resists pure magic but by his throw.
float CombatCalculator::AssessSpellTypes(const SpellBase& spellBase, const EntityStats& entityStats) {
    Log::Line("Assessing Spell Types");
    // Runs before the early return, so it also happens for spells that do no damage at once.
    GetAdditionalItemDamage();
    if (!spellBase.initialDamage) return 1;
    const float levels = spellBase.CountingLevel() - 1;
    float hardness = 1, most = 0;
    const auto add = [&](const DamageKind& kind) {
        // A reference to the calculator's own field: what is already in it joins in, and the sum
        // stays there for later steps.
        float& damage = this->*kind.damage;
        if (spellBase.*kind.base <= 0 && damage <= 0) return;
        if (&kind == &Kinds::magic) damage += AtLevel(spellBase, kind, levels);
        else {
            // Only kinds that find weakness may do more than full damage; for the others a
            // negative resistance gains nothing.
            const float resistance = entityStats.*kind.resistance, left = kind.findsWeakness ? LeftBy(resistance) : std::min(LeftBy(resistance), 1.f);
            // Resistance cuts the spell's part, not what was there before. With 5 there, left
            // 0.75, 20 from the spell and moon 1 it is 20; a preDamageMod of 4 then adds 3.
            damage = MoonOf(kind) * (damage + left * AtLevel(spellBase, kind, levels));
            if (damage > 0) damage += left * preDamageMod;
            hardness += Hardness(resistance);
        }
        spellDamage += damage;
        // The strongest kind colours the number; on a tie the earlier one keeps it.
        if (damage > most) most = damage, predominateDamageType = kind.color;
        if (&kind == &Kinds::poison) hitByPoison = true;
        Note(kind);
    };
    for (const DamageKind* kind : Kinds::elements) add(*kind);
    add(Kinds::ofTheVoid);
    spellDamage = HalfEven(spellDamage);
    Log::Line("Elemental Spell Damage before calculations: ", spellDamage);
    return hardness;
}

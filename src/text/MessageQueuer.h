#pragma once
#include "platform/Component.h"

class Label;

// The message log: short lines about what has happened. Whoever has something to tell makes a line here, shows it with
// GF::AddMessage and adds it to the lists it belongs in.
class MessageQueuer : public Component {
    DESCRIBED(MessageQueuer)
    FIELD(List<std::string>, messageQueue, newList);        // of the present battle, or all that was shown
    NEEDED(Handle<Object>, messageHolder);                  // the lines on the screen are its children
    NEEDED(Handle<Label>, messageTemplate);                 // copied for each line
    FIELD(List<std::string>, logBook, newList);
    FIELD(List<std::string>, tooltipAlerts, newList);       // English, in the order in which they came
    FIELD(List<std::string>, combatTooltipAlerts, newList);
    FIELD(List<std::string>, tooltipPointers, newList);     // what each alert points at

    enum class MessageType {
        GainedLevel, IncreasedSkill, GainedSkillLevel, NewAbilityAvailable, NewTraitAvailable, LearnedLore, IncreasedLore, Mastered, Unlocked,
        Memorized, FellInBattle, Fled, DelayedTurn, SkippedTurn, PreparedCamp, SpottedSecret, SpottedStash, TendedWounds, CastDamage,
        CastResisted, AttackHit, AttackMissed, Backstabbed, UsedSkill, AllHeroesDefeated
    };

    // In the player's language, with coloured names. The names come translated; what a kind does not tell of stays empty.
    std::string GetMessage(MessageType messageType, const std::string& actor, const std::string& subject, const std::string& target, const std::string& amount) const;
};

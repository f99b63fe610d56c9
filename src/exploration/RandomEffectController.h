#pragma once
#include "platform/Component.h"

class SkillBase;

// What a good night's rest may bring: some bonuses for a while.
class RandomEffectController : public Component {
    DESCRIBED(RandomEffectController)
    FIELD(List<std::string>, campingEffects, newList);      // bonuses that it may give: fields of StatChangeBase

    // The better the skill and the longer the rest, the more. With a musician, music has to fall to its talent. The last argument
    // changes nothing.
    void DetermineRandomEffect(Handle<class EntityStats> entityStats, Ref<SkillBase> skillEffector, List<Handle<Object>> entitiesToEffect, List<std::string> effectList,
                               float timeSpentResting, const std::string& nameOfEffect, int numebrOfEffects, bool autoSuccess);

    // Shares the value out among so many of the bonuses, each within the limits; it lasts value times skillMult. Icons are named
    // like "buff_music_1-1".
    Routine AttachEffect(Handle<Object> entityToAttachTo, Handle<class CombatController> combatController, float skillValue, List<std::string> buffDeffName,
                         std::string statChangeTitle, int lowClamp, int highClamp, std::string statModType, int numberOfEffects, int skillMult);
};

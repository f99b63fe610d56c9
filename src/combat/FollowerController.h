#pragma once
#include "platform/Component.h"

class AudioSource;
class Clip;

// Something that stays with somebody, such as the orb of a spell. It may circle its host, and does what it was made for after some turns
// of the combatant whose follower it is.
class FollowerController : public Component {
    DESCRIBED(FollowerController)
    enum class EffectType { Earth, Fire, Shock = 3, Ice };
    FIELD(Handle<class EntityStats>, entityStats);                  // of the combatant
    FIELD(Handle<class CombatController>, combatController);
    FIELD(Handle<class ProjectileController>, projectileController);        // it is one as well
    FIELD(Ref<class SpellBase>, thisSpell);
    FIELD(Handle<Object>, myObject);                                // what moves on the orbit
    FIELD(Handle<Object>, myCaster);
    FIELD(Handle<Object>, myParent);                                // the host; the leader, unless somebody is named

    // The orbit: an ellipse around the host
    FIELD(bool, orbitInEllipse);
    FIELD(Vec3, followOffset);
    FIELD(float, semiMajorAxis, 1);
    FIELD(float, ecc, 0.9f);                                        // 0: a circle
    FIELD(float, angle);                                            // in radians
    FIELD(float, speed, 0.1f);                                      // radians a second
    FIELD(float, orbitX);
    FIELD(float, orbitY);

    // Its end
    FIELD(std::string, invokeFunction);                             // what it does when its turns are over: "ActivateImpact"
    FIELD(int, activationTimer, 999);
    FIELD(bool, neutralOrbiter);                                    // no turns count for it
    FIELD(bool, killOnEnemyDeath);                                  // it goes with the combatant
    FIELD(float, countDown, 99);                                    // seconds
    FIELD(EffectType, m_EffectType);
    FIELD(Handle<AudioSource>, thisAudio);
    FIELD(Ref<Clip>, destroySound);

    void Start() override;
    void Update() override;
    void CycleDown();                               // a turn of the combatant begins
    void ActivateImpact();                          // flies into its host
    Routine TimeOut(float thisCount);               // it ends after so many seconds, and is heard to do so

private:
    void Circle();
};

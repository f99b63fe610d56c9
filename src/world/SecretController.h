#pragma once
#include "platform/Component.h"

class SpriteRenderer;

// Something hidden that can be found: a passage, a wall that gives way, a cache, a trap, scenery that fades away.
class SecretController : public Component {
    DESCRIBED(SecretController)
    enum class SecretType { FadeIn, FadeOut, Destructible, Trap, Hazard, HiddenPassage, Stash };
    FIELD(Ref<class SecretBase>, thisSecret);                       // what is saved of it
    FIELD(SecretType, m_SecretType, SecretType::FadeIn);
    FIELD(float, difficulty);                                       // to be found; also the seconds until another try
    FIELD(float, recheckTime);                                      // of which so many are left
    FIELD(Handle<Object>, highlighter);                             // marks it once it is found
    FIELD(Handle<class TriggerController>, triggerController);      // carries the trap, if it is one
    FIELD(Handle<Object>, gateLink);                                // the hidden door that it is about
    FIELD(Handle<class StashController>, stashLink);                // or the hidden container

    // What comes and goes when it is found, and at every visit after that
    FIELD(List<Handle<Object>>, setActives, newList);
    FIELD(List<Handle<Object>>, setInactives, newList);

    // Scenery that fades away. It is there again at the next visit.
    FIELD(List<Handle<SpriteRenderer>>, mySecretSpriteRs, newList);
    FIELD(Color, fadeColor, Color{1, 1, 1, 1});
    FIELD(bool, fadeMeOut);

    FIELD(bool, initializing, true);                                // it comes back as it was left, and nobody is told
    FIELD(bool, hasRun);

    SecretController();
    void Created() override;                                        // whoever needs its record earlier calls this; only the first call counts
    void Start() override;
    void Update() override;
    void BecameVisible() override;
    void BecameInvisible() override;

    void SecretFound();

private:
    bool IsDanger() const { return m_SecretType == SecretType::Trap || m_SecretType == SecretType::Hazard; }
    Handle<class TrapController> Trap() const;
    void Discover();
    void Learn() const;
    void Announce() const;
    void Reveal() const;
    void SwitchOthers() const;
    void Fade();
};

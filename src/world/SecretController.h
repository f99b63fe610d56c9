#pragma once
#include "platform/Component.h"

// Something hidden that can be found.
class SecretController : public Component {
    DESCRIBED(SecretController)
    enum class SecretType { FadeIn, FadeOut, Destructible, Trap, Hazard, HiddenPassage, Stash };
    FIELD(Ref<class SecretBase>, thisSecret);       // what is saved of it
    FIELD(SecretType, m_SecretType, SecretType::FadeIn);
    FIELD(float, difficulty);                       // to be found; also the seconds until another try
    FIELD(Handle<class TriggerController>, triggerController);      // carries the trap, if it is one
    FIELD(Handle<Object>, gateLink);                // the hidden door that it is about

    SecretController();
    void SecretFound();
};

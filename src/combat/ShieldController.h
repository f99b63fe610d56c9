/*
 * Adapts the shared behaviour of held things to shields, with their own sheets and an offset from
 * the sprite's pivot.
 */
#pragma once
#include "combat/HeldThing.h"

// A shield in a combatant's hand.
class ShieldController : public HeldThing {
    DESCRIBED(ShieldController, HeldThing)
    FIELD(Handle<class FakeRimLighting>, shieldFakeRimLighting);

    void AfterUpdate() override;

protected:
    Sheets WhereSheetsAre() const override { return {"Shields/", "wooden_buckler_1"}; }
};

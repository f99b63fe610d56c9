#pragma once
#include "spells/SpellFamily.h"
#include "combat/FeatController.h"

// Spells of the battlefield share how they choose whom they mean, what they leave on the ground, and how they strike.
class FieldSpells : public SpellFamily {
    DESCRIBED(FieldSpells, SpellFamily)
protected:
    // ---- Whom
    void OfferEverybody(const std::string& name, const std::string& kind = "") const;      // wherever they stand
    void OfferThoseInSight(const std::string& name) const;                                 // opponents
    void OfferPlaces(const char* english) const;                                            // any tile
    Vec3 ChosenPlace() const;                                                               // that was pressed, or where the target stands
    bool IsInRange(Vec3 tile) const;                                                        // false, as with the next: the player is told
    bool IsClear(Vec3 tile) const;
    bool IsInWater(const CombatController& who) const;

    // ---- The spell begins: its school helps its damage.
    Ref<SpellBase> Cast(const std::string& name) const;

    // ---- What is seen
    Handle<Object> Leave(const char* picture, Vec3 place) const;                            // until somebody takes it away
    void Vanish(const Handle<Object>& picture, float speed = 1) const;
    void Appear(const char* picture, Vec3 place) const { Vanish(Leave(picture, place)); }   // and fade
    Routine Sweep(Handle<Object> picture, Vec3 goal, float speed) const;                    // over the field, and gone
    static Routine Flicker(Handle<Object> beam);                                            // grows thin, and is gone
    void SayResisted(const CombatController& who) const;

    // ---- What it does to the defenders. The turn goes on.
    void Strike(const Ref<SpellBase>& spell, const char* effect = "", float factor = 1, float damage = 0, bool learns = true) const;

    static bool IsUndead(const CombatController& who);
    static bool IsMadeOf(const CombatController& who, FeatController::BodyType body) { return who.featController->m_BodyType == body; }
};

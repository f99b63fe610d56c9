#pragma once
#include "spells/FieldSpells.h"

class ProjectileController;

// Spells that fly at somebody or at a tile, or strike there at once.
class AimedSpells : public FieldSpells {
    DESCRIBED(AimedSpells, FieldSpells)
protected:
    // ---- Aim. Whoever plays by itself has answered afterwards.
    void AskForOpponent(const std::string& name) const;
    void AskForTile(const std::string& name) const;
    void AskForAnotherTile(const std::string& name) const;

    Ref<SpellBase> Begin(const std::string& name, Vec3 goal) const; // with the gesture, and paid for

    // ---- Whom it meets
    List<Handle<Object>> ThoseOnLine(Vec2 from, Vec2 to) const;     // but the caster; walls don't save anybody
    void TakeThoseAround(Vec3 tile) const;                          // friends too, but nobody behind a wall
    void TakeWhoStandsOn(Vec3 tile) const;
    static bool IsRainingHere();

    // ---- What is seen
    ProjectileController& Throw(const char* look, const Ref<SpellBase>& spell, Vec3 from, Vec3 goal) const;
    static Handle<Object> Picture(const char* look, Vec3 place, float seconds, float size = 1);        // then it fades
    static Routine Send(Handle<Object> picture, Vec3 goal, float speed);
};

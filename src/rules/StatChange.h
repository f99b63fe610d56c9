#pragma once
#include "platform/Component.h"

class SpellBase;
class StatChangeBase;

// Something that works on a character or a weapon for a time: a blessing, a poison, a spell. All its numbers are in SB; they
// count because it stands on its bearer's lists whenever the bearer's numbers are added up.
//
// Whoever makes one adds it to the bearer's object, fills in who, whom and SB, puts it on GameVariables' list of all that works
// on anybody, calls Created once more and then Initiate.
class StatChange : public Component {
    DESCRIBED(StatChange)
    FIELD(Handle<Object>, attachedTo);                              // the character or the weapon
    FIELD(Handle<Object>, playerSub);                               // its picture on the leader who walks
    FIELD(Handle<Object>, caster);
    FIELD(Handle<Object>, requiresWard);                            // it lasts as long as the bearer stands in this ward
    FIELD(bool, cycleOnCaster);                                     // its time passes with the caster's turns, not the bearer's
    FIELD(Handle<class EntityStats>, entityStats);                  // the character's; none for a weapon
    FIELD(Handle<class ItemHolder>, itemHolderStats);               // the weapon's
    FIELD(Handle<class BuffController>, buffController);
    FIELD(Ref<SpellBase>, spellBase);                               // the spell that made it
    FIELD(Handle<class CombatCycler>, combatCycler);                // in battles only
    FIELD(bool, canStack);                                          // adds to another of its title instead of competing with it
    FIELD(Ref<StatChangeBase>, SB);
    FIELD(List<Handle<class SpriteRenderer>>, icons, newList);      // over the bearer
    FIELD(List<Handle<Object>>, toDestroy, newList);                // things that end with it
    FIELD(Handle<Object>, effect);                                  // what is seen of it
    FIELD(Handle<Object>, outliner);
    FIELD(Handle<StatChange>, myEnhancer);                          // on the weapon that dealt it: makes it hurt more
    FIELD(List<Handle<StatChange>>, toRemove, newList);
    FIELD(bool, ranAwake);
    FIELD(bool, ranStart);
    FIELD(bool, clearAtEndOfCombat);
    FIELD(bool, cycleOnMoveEnd);                                    // its time passes with the bearer's moves only
    FIELD(bool, cycleOnNewTurn);                                    // the bearer's turns shorten it and do nothing else
    FIELD(Vec3, storedPosition);

    StatChange();
    void Created() override;            // enters it on its bearer's lists
    void Start() override;              // shows it

    // Begins. Of two with one title the stronger stays: this call may already be its end.
    void Initiate();
    void CycleDown();                   // one tick: it hurts, may break, and ends when its time is up
    void ReturnStatsToNormal();         // ends it
    bool HasEnded() const;

    void DealDamage();                  // of one tick
    void DropTrail();                   // a wall where the bearer last stood

    bool CompareStatChange(const StatChange& oldChange, const StatChange& newChange) const;        // the new one is stronger
    void AddStatChange(StatChange& oldChange, const StatChange& newChange) const;                   // the old one takes the new one's bonuses
    bool CheckForStacking();            // true: another has taken it in

private:
    struct Harm { float life, mana; };

    Handle<class CombatController> Fighter() const;         // the bearer; none for a weapon
    List<Handle<StatChange>> Rivals() const;
    void Compete();
    void Act();
    bool Breaks() const;
    void Break();
    void Thaw();
    Harm ThrowHarm(const CombatController& fighter);
    void LeaveLists();
    void FreeBearer(CombatController& fighter);

    void ShowEffect();
    void ShowIceShell();
    void PopInIcons();
    bool Binds() const;
    void SayWhatBinds() const;
    void ShowNumber(float amount, float left) const;
    void RemoveLooks();
    void HideWhatWasRevealed(CombatController& fighter);

    Ref<StatChangeBase> listed_;                            // as the bearer's list has it
};

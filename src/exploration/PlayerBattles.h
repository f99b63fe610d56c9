#pragma once
#include "exploration/PlayerStealth.h"

class ArcaneController;
class TriggerController;

// What the leader walks into: places where something happens, and battles.
class PlayerBattles : public PlayerStealth {
    DESCRIBED(PlayerBattles, PlayerStealth)
    bool CheckTrigger(TriggerController& trigger, Vec2 place);      // true: it lies in the trigger's area, and that fires by itself
    void CheckArcaneTrigger(ArcaneController& mark, Vec2 place);

    // For scripts: nobody needs to meet. Allies fight at the party's side.
    void TriggerCombatFromOtherSource(EntityController& monster, const List<Handle<EntityController>>& allies);
    // Hands over to the scene of the battle, which is being loaded meanwhile. The first steps run at once.
    Routine LoadBattle(EntityController& monster, List<Handle<EntityController>> allies);

protected:
    bool CanFightHere() const;                                      // the scene has a place for battles
    void PrepareBattlefield();

private:
    void PutEverythingAside();
    void Enlist(EntityController& monster, const List<Handle<EntityController>>& allies);
    void WakeParty();
    void ChooseMusic(const EntityController& monster);
};

#pragma once
#include "exploration/SceneLoader.h"

class SceneBase;

// A battle has a scene of its own. The area is left as for good: whatever must outlast the battle is in its record. Both ways are
// loaded long before they are taken.
class BattleScenes : public SceneLoader {
    DESCRIBED(BattleScenes, SceneLoader)
    void PreLoadCombat();                           // from the moment of contact
    void LoadCombat();                              // the arena is about to be shown
    void PreUnloadCombat();                         // from the first frame of the battle
    void UnloadCombat(bool fled);                   // whether the party fled is known from GameVariables::justFled

private:
    void EndSpells() const;
    void RememberArea() const;
    void SettleMonster(const SceneBase& area) const;        // by what became of the battle
};

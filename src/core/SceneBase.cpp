/*
 * Keeps the names, states and coordinates of a scene's heroes in step, so that one index means the
 * same hero in each list, and pairs the two fog lists into tiles.
 */
#include "core/SceneBase.h"
#include "story/ChatterBase.h"
#include "tutorial/TutorialBase.h"
#include "world/ArcaneBase.h"
#include "world/DoorBase.h"
#include "world/EntityState.h"
#include "world/KioskBase.h"
#include "world/SecretBase.h"
#include "world/StashBase.h"
#include "world/ToggleBase.h"
#include "world/WandererController.h"

DESCRIBE(StoneBase);
DESCRIBE(ExitBase);
DESCRIBE(SceneBase);

std::vector<Cell> SceneBase::Uncovered() const {
    std::vector<Cell> cells;
    for (int i = 0; i < fogBlockerRemovedX.Count(); ++i) cells.push_back({fogBlockerRemovedX[i], fogBlockerRemovedY[i]});
    return cells;
}

void SceneBase::AddHero(const std::string& hero, const Ref<EntityState>& state, Vec2 place) {
    // A hero already listed keeps the old state and place, and the new state is left untouched.
    if (_lookup_heroNames.Contains(hero)) return;
    state->_lookup_entityName = hero;
    state->_lookup_entityLocX = place.x;
    state->_lookup_entityLocY = place.y;
    _lookup_heroNames.Add(hero);
    _lookup_heroes.Add(state);
    _lookup_heroLocX.Add(place.x);
    _lookup_heroLocY.Add(place.y);
}

void SceneBase::RemoveHero(const std::string& hero) {
    const int place = _lookup_heroNames.IndexOf(hero);
    if (place < 0) return;
    _lookup_heroNames.RemoveAt(place);
    // The index comes from the names; the other lists may be shorter, so each is checked before
    // the removal.
    if (place < _lookup_heroes.Count()) _lookup_heroes.RemoveAt(place);
    for (const List<float>& coordinates : {_lookup_heroLocX, _lookup_heroLocY}) if (place < coordinates.Count()) coordinates.RemoveAt(place);
}

#pragma once
#include "platform/Collider.h"
#include "platform/Random.h"
#include "presentation/TimeController.h"
#include "tests/Game.h"
#include "world/EntityState.h"

// Creatures in an open field around the leader, who stands at (0, 0) and sees 20 by 11 tiles. They do nothing of their own accord.
struct CreatureTest : testing::Test {
    Game game;
    PlayerController& leader = (game.AddHero("Kara"), game.AddLeader());

    CreatureTest() {
        game.Need(game.tracker.timeController);
        game.variables.groundedMoveMask = Layers::Named({"Obstructions"});
    }

    // `fill` changes it before it comes to life.
    EntityController& Add(const std::string& kind, Vec2 place, const std::function<void(EntityController&)>& fill = {}) {
        const Handle<Object> holder = Object::Make("holder");
        holder->SetActive(false);
        EntityController& it = *Content::Template("Prefabs/" + kind)->Copy(Vec3(place, -1), holder)->Get<EntityController>();
        if (fill) fill(it);
        holder->SetActive(true);
        game.Frames();
        it.waitCounter = 1e6f;
        return it;
    }
    EntityController& Rat(Vec2 place) { return Add("Monsters/cave_rat_1-1", place); }

    // It chooses now: 0 to wander, 1 to idle, 2 to work.
    void Choose(EntityController& it, int action, int distance = 1) {
        Random::Next({double(action), double(distance)});
        it.ChooseAction();
    }
    Object& Wall(Vec2 place, const char* layer = "Obstructions") {
        BoxCollider& wall = game.Add<BoxCollider>("wall");
        wall.object.SetLayer(layer);
        wall.object.SetPosition(place);
        return wall.object;
    }
    static Vec2 PlaceOf(const EntityController& it) { return it.object.Position(); }
};

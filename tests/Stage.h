#pragma once
#include "platform/Log.h"
#include "platform/World.h"
#include <gtest/gtest.h>

extern const std::string contentFolder;         // of the game itself

// A failed test tells places as (x, y).
inline void PrintTo(const Vec2& place, std::ostream* out) { *out << Log::Joined(place); }
inline void PrintTo(const Vec3& place, std::ostream* out) { *out << Log::Joined(place); }

// A fresh world for one test, without a window or a sound card:
//
//     Stage stage;
//     auto lid = stage.Add<Lid>("Chest");
//     stage.Frames(10);
struct Stage {
    Stage() { World::Begin(); }
    ~Stage() { World::Begin(); }

    template <class T> T& Add(std::string objectName = "thing", Handle<Object> parent = {}) {
        return *Object::Make(std::move(objectName), parent)->Add<T>();
    }
    void Frames(int count = 1, float seconds = 1.f / 60) { while (count-- > 0) World::Frame(seconds); }
};

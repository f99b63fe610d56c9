/*
 * Plays longer stretches of the game through clicks and buttons, for tests that travel between
 * scenes. After a click it steps frames until the leader has stopped, so the next call finds the
 * result in place; WaitFor does the same for a condition of the caller's own.
 */
#pragma once
#include "exploration/LoadNewArea.h"
#include "core/Services.h"
#include "tests/Play.h"

// The real game, by clicks as a player makes them. No monster disturbs.
struct OnFoot : Play {
    void Travel(const char* scene, Vec2 place) {
        GoTo(scene, place);
        Leader().combatSafety = 1e6f;
    }
    template <class T> T& Find(const char* name) {
        const Handle<Object> thing = Object::FindActive(name);
        if (!thing) throw Missing(std::string(name) + " is missing");
        return *thing->Get<T>();
    }

    // Walks there first if it is far away.
    void ClickOn(const Object& thing) { ClickOn(Vec2(thing.Position())); }
    void ClickOn(Vec2 place) {
        Play::ClickOn(place);
        // The limit of 900 frames ends the wait if the leader never stops. Three further frames
        // let the action at the goal begin.
        for (int i = 0; i < 900 && Leader().currentlyMoving; ++i) stage.Frames();
        stage.Frames(3);
    }
    // "Lock/Use key"
    void Press(const std::string& way) {
        Handle<Object> part = Shown().object;
        // Goes down one child for each name: "Lock/Use key" first finds Lock, then Use key, and
        // the missing slash ends the loop. A child that is not there ends it too, and the check
        // below reports the whole path.
        for (std::size_t at = 0, end; part && at != way.npos; at = end == way.npos ? end : end + 1) {
            end = way.find('/', at);
            part = part->Child(way.substr(at, end == way.npos ? end : end - at));
        }
        ASSERT_TRUE(part && part->IsActiveInScene()) << way;
        Play::Press(*part);
    }
    void Press(const Object& button) { Play::Press(button); }
    // The test is asked before each frame and once more at the end, so it must bear being
    // repeated.
    template <class Test> bool WaitFor(int frames, const Test& test) {
        while (!test() && frames-- > 0) stage.Frames();
        return test();
    }
};

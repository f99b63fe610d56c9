#pragma once
#include "platform/World.h"
#include <memory>

// Changing scenes. Loading only asks: the frame and the call that asked go on in the old scene, the new one comes after. What is
// left gets no Update any more; objects that are kept across scenes stay. A scene that content does not have changes nothing, with
// a line in the log.
class Scenes {
public:
    // In the background; once loaded up to 0.9 it waits for its permission.
    struct Loading {
        std::string scene;
        float progress = 0;
        bool mayActivate = true;
        bool isDone = false;
        bool isDropped = false;             // a later request won: this one is never shown
        std::function<void()> onDone;       // once its objects stand
    };

    static void Load(std::string name);
    static std::shared_ptr<Loading> LoadInBackground(std::string name, bool mayActivate = true);

    static const std::string& Active();
    static std::vector<std::string> All();

private:
    friend class World;
    static void Advance();                  // at the end of each frame
    static void Begin(const std::string& name, std::shared_ptr<Loading> loading);
};

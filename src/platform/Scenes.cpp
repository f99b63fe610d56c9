/*
 * Asks the world for another scene, directly through Load or by way of one held background request
 * that Advance moves on. Both end in Begin, which empties the held place; a newer request marks
 * the held one as dropped.
 */
#include "platform/Scenes.h"
#include "platform/Content.h"
#include "platform/Log.h"

static ClassWide<std::shared_ptr<Scenes::Loading>> held;

void Scenes::Load(std::string name) { Begin(name, nullptr); }

std::shared_ptr<Scenes::Loading> Scenes::LoadInBackground(std::string name, bool mayActivate) {
    auto loading = std::make_shared<Loading>(Loading{.scene = name, .mayActivate = mayActivate});
    if (!Content::HasScene(name)) {
        Log::Error("there is no scene " + name);
        loading->isDropped = true;
        return loading;
    }
    if (*held) (*held)->isDropped = true;
    held = loading;
    return loading;
}

const std::string& Scenes::Active() { return World::SceneName(); }

std::vector<std::string> Scenes::All() { return Content::SceneNames(); }

void Scenes::Begin(const std::string& name, std::shared_ptr<Loading> loading) {
    if (!Content::HasScene(name)) return Log::Error("there is no scene " + name);
    // Advance passes the held request itself, which must not count as dropped. Load passes null,
    // so whatever is held is dropped.
    if (*held) (*held)->isDropped = *held != loading;
    held = nullptr;
    World::ReplaceScene(name, [name] { return Content::BuildScene(name); }, [loading] {
        if (!loading) return;
        loading->progress = 1;
        loading->isDone = true;
        if (loading->onDone) loading->onDone();
    });
}

void Scenes::Advance() {
    const std::shared_ptr<Loading> loading = *held;
    if (!loading) return;
    // From 0 it goes to 0.3, 0.6 and 0.9, so the scene is asked for at the third call at the
    // earliest.
    loading->progress = Clamp(loading->progress + 0.3f, 0.f, 0.9f);     // what there is to read is read in one go
    if (loading->progress >= 0.9f && loading->mayActivate) Begin(loading->scene, loading);
}

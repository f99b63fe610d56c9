#pragma once
#include "platform/Component.h"
#include "platform/Scenes.h"

// How the party comes into another scene: at once, or while the old one goes on. A scene that does not exist leaves everything as it is.
class SceneLoader : public Component {
    DESCRIBED(SceneLoader)
    enum class LocationState { Outdoor, Indoor, Underground, OverWorld };

    FIELD(int, playerNewLocX);                      // the tile where the leader arrives
    FIELD(int, playerNewLocY);
    FIELD(LocationState, m_locationState, LocationState::Outdoor);          // what kind of place it leads to
    FIELD(std::string, levelToLoad);
    FIELD(bool, loadScene);                         // the party is on its way out
    FIELD(bool, loadingAsync);                      // in the background, and not ready yet
    std::shared_ptr<Scenes::Loading> async;

    void loadlevelNonAsync(const std::string& level);
    void preLoadlevelAsync(const std::string& level);                       // waits for its permission
    Routine LoadNewScene(std::string level, bool allowAsyncLoad);

    void StartNewGame(const std::string& level, Vec3 loadSpot);
    void LoadSavedLevel();
    void TeleporTo(int newLocX, int newLocY, const std::string& level);

    static bool CanLoad(const std::string& level);                          // or says so in the log

protected:
    static void LeaveRecord();                                              // of the scene as it is now
    static void PutLeader(Vec3 place);
    static void ClearBanners();
    void ReleasePendingLoad() const;                                        // a scene held back gives way to the next

    // Nobody asks for these.
    void loadlevel(const std::string& level);
};

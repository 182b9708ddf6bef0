// Common steps of the jobs that take the player to another scene.
#pragma once
#include "core/game/world_scene_data.h"
#include <string>

struct WarpContext;

// A scene change. Create this object in the old scene. Each Send function sends the event of that name, such as
// SCENE_BEFORE_CHANGING, and returns once all listeners have been notified.
class SceneChange {
public:
    explicit SceneChange(std::string jobName); // `jobName` is for the log
    const WorldSceneData& Before() const { return before; }

    void SendBeforeChanging() const;
    void SendPreparing() const; // this and the next function also report whether the player is now indoors
    void SendChanged() const;
    void SetTownConfigured() const;

    // Puts the player where `warpCtx` was created, or at the usual arrival point if that was in another scene.
    static void PlaceAvatar(Ref<WarpContext> warpCtx);
    static bool IsPlayerRiding();
    static void UnloadAssetsIfConfigured();

private:
    Ref<Obj> NewEventArgs() const;
    std::string LogOf(const char* event) const { return std::string(event) + " (@" + jobName + ")"; }

    const std::string jobName;
    const WorldSceneData before;
};

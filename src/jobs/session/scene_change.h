// The steps that the jobs which change the player's place have in common.
#pragma once
#include "core/game/world_scene_data.h"
#include <string>

struct WarpContext;

// One change of place, from where the player is when it is made. Each announcement has been heard when it returns.
class SceneChange {
public:
    explicit SceneChange(std::string jobName); // for the log
    const WorldSceneData& Before() const { return before; }

    void AnnounceLeaving() const;
    void AnnouncePreparing() const; // these two for the side on which the player is by then
    void AnnounceChanged() const;
    void SetTownConfigured() const;

    // Where the context has left the player, if that is here; else where the place lets players appear.
    static void PlaceAvatar(Ref<WarpContext> warpCtx);
    static bool IsPlayerRiding();
    static void UnloadAssetsIfWanted();

private:
    Ref<Obj> NewEventArgs() const;
    std::string LogOf(const char* event) const { return std::string(event) + " (@" + jobName + ")"; }

    const std::string jobName;
    const WorldSceneData before;
};

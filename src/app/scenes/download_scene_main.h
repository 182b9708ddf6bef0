#pragma once
#include "app/scenes/scene_main_base.h"
#include "core/game/scene_type.h"

class DownloadScreen;

// The scene in which the player waits for new assets. Afterwards the login begins, or begins anew.
class DownloadSceneMain final : public SceneMainBase {
public:
    static SceneType& ComeFrom(); // the scene that was left for it: the front end, or a town

    Ptr<DownloadScreen> downloadScreen;
    bool isMinigameMode = false; // else a story passes the time

    void Awake() override;
    void Start() override;
    void FinishDownload();

private:
    void PassTheTime();
    Routine Download();
};

#pragma once
#include "app/scenes/scene_main_base.h"
#include "core/game/scene_type.h"

class DownloadScreen;

// The scene where the player waits for new assets. Afterwards the login starts, or starts again.
class DownloadSceneMain final : public SceneMainBase {
public:
    static SceneType& ComeFrom(); // the scene before this one: the front end, or a town

    Ptr<DownloadScreen> downloadScreen;
    bool isMinigameMode = false; // false: stories are shown

    void Awake() override;
    void Start() override;
    void FinishDownload();

private:
    void ShowGameOrStories();
    Routine Download();
};

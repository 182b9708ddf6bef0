#pragma once
#include "engine/object/component.h"

// Each scene has this component on its root. It forwards scene and application events to GameManager.
class SceneMainBase : public Component {
public:
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnApplicationFocus(bool focus) override;
    void OnApplicationPause(bool pause) override;
    void OnApplicationQuit() override;

protected:
    // Sends SCENE_CHANGED. For a town, SceneChange sends it once the town has been built.
    static void SendSceneChanged();
};

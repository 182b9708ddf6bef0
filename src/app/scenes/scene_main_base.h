#pragma once
#include "engine/object/component.h"

// Each scene has one, on its root. It forwards the events of the scene and of the application to GameManager.
class SceneMainBase : public Component {
public:
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnApplicationFocus(bool focus) override;
    void OnApplicationPause(bool pause) override;
    void OnApplicationQuit() override;

protected:
    static void AnnounceScene(); // sends SCENE_CHANGED; a town sends its own once it has been built
};

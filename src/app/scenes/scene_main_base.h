#pragma once
#include "engine/object/component.h"

// Each scene has one, on its root: it hands the scene's life and the program's on to GameManager.
class SceneMainBase : public Component {
public:
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnApplicationFocus(bool focus) override;
    void OnApplicationPause(bool pause) override;
    void OnApplicationQuit() override;

protected:
    static void AnnounceScene(); // as a world event. A town announces itself when it is built
};

#pragma once
#include "app/scenes/scene_main_base.h"
#include "core/events/input_listener.h"

class AvatarMaker;
class Camera;
class Light;

// The scene where a new player creates an avatar. Dragging turns the avatar.
class AvatarSceneMain final : public SceneMainBase, public InputListener {
public:
    Ptr<AvatarMaker> makeoverHandler; // on a separate object
    Ptr<Camera> camera;
    Ptr<Light> light;

    void Awake() override;
    void Start() override;
    void OnDestroy() override;
    void BackToFrontmenu();

    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;

private:
    Routine SetUp();
};

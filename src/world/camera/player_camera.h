#pragma once
#include "core/events/input_listener.h"
#include "foundation/states/state_manager.h"
#include "world/camera/camera_setting.h"

class CameraState;
class CharacterBase;

// A component of the town's camera. Chooses the camera state that suits the scene, unless the UI state does that
// itself. Also turns, moves and zooms the camera when the player twists, drags and pinches.
class PlayerCamera final : public Component, public InputListener {
public:
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    void ChangeState(Ref<CameraState> state); // does nothing if the current state is of the same kind
    E_CAMERA_STATE GetCurrentState() const;
    // Applies the preset of the current state again, after a cutscene has changed it or the player can see more land.
    void ApplyPresetAgain();
    // Enters the state that suits the scene, unless the UI controls the camera. `playerCharacter` may be null.
    void CheckCameraState(Ptr<CharacterBase> playerCharacter);
    void CheckCameraStateAtTownScene(Ptr<CharacterBase> character);
    void CheckCameraStateAtAvatarScene();

    void TouchMoveDelta(Vec3 screenFrom, Vec3 screenTo); // moves the view as a drag between these points would
    InputResult OnZoom(float zoomRate) override;
    InputResult OnRotate(float deltaAngle) override;

    // Makes objects see-through if they hide the player from the camera. Also does so if they hide the thing set by
    // SetThingToKeepVisible or, if there is none, the camera's target. Called ten times a second.
    void CheckTransparentObject(Ptr<CharacterBase> character);
    void SetThingToKeepVisible(Ptr<SceneObject> thing) { thingToKeepVisible = thing; }
    void DisableTransparentVFX() { disabledTransparentVfx = true; }
    void EnableTransparentVFX() { disabledTransparentVfx = false; }
    void ToggleTransparentVFX() { disabledTransparentVfx = !disabledTransparentVfx; }

private:
    void UpdateSeeThroughScenery(Ptr<CharacterBase> player);
    Ptr<SceneObject> TargetToKeepVisible() const; // null: only the player must be visible
    void LeaveBirdsEyeViewIfZoomedIn(float zoomRate, float secondsSinceLast);

    Ref<StateManager> cameraStateManager = New<StateManager>();
    bool disabledTransparentVfx = false;
    float transparentCheckTimer = 0;
    Ptr<SceneObject> thingToKeepVisible;
    // Scenery in front of characters who are talking or changing clothes is hidden within this radius.
    float clearRadius = 0;
    double lastZoomTime = 0;
    float zoomRateInputForBirdsEyeView = 1; // the product of the zoom factors of recent pinches
};

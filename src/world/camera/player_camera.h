#pragma once
#include "core/events/input_listener.h"
#include "foundation/states/state_manager.h"
#include "world/camera/camera_setting.h"

class CameraState;
class CharacterBase;

// On the town's camera: picks the camera state that suits the scene, unless the UI's state does so itself, and turns
// the player's pinches, twists and drags into changes of the view.
class PlayerCamera final : public Component, public InputListener {
public:
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    void ChangeState(Ref<CameraState> state); // nothing happens when one of its kind is in force
    E_CAMERA_STATE GetCurrentState() const;
    void ApplyPresetAgain(); // of the state in force: a cutscene has changed it, or the land that may be seen
    void CheckCameraState(Ptr<CharacterBase> playerCharacter); // who may be missing
    void CheckCameraStateAtTownScene(Ptr<CharacterBase> character);
    void CheckCameraStateAtAvatarScene();

    void TouchMoveDelta(Vec3 screenFrom, Vec3 screenTo); // a step of a drag
    InputResult OnZoom(float zoomRate) override;
    InputResult OnRotate(float deltaAngle) override;

    // What stands between the camera and the player is made see-through, ten times a second. So is what hides the thing
    // to which the camera has been led, or one that the player has to find, until that is gone. Nothing hides who is beside
    // the picture.
    void CheckTransparentObject(Ptr<CharacterBase> character);
    void ShowThroughScenery(Ptr<SceneObject> toFind) { thingToFind = toFind; }
    void DisableTransparentVFX() { disabledTransparentVfx = true; }
    void EnableTransparentVFX() { disabledTransparentVfx = false; }
    void ToggleTransparentVFX() { disabledTransparentVfx = !disabledTransparentVfx; }

private:
    void LookThroughScenery(Ptr<CharacterBase> player);
    Ptr<SceneObject> SeenTarget() const; // null: only the player has to be seen
    void LeaveBirdsEyeViewByZoom(float zoomRate, float secondsSinceLast);

    Ref<StateManager> cameraStateManager = New<StateManager>();
    bool disabledTransparentVfx = false;
    float transparentCheckTimer = 0;
    Ptr<SceneObject> thingToFind;
    float stage = 0; // how far around those who talk or dress the scenery has made room
    double lastZoomTime = 0;
    float zoomRateInputForBirdsEyeView = 1; // the product of the recent pinches
};

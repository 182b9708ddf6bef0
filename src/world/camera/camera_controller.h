#pragma once
#include "engine/object/component.h"
#include "engine/rx/subject.h"
#include "world/camera/camera_setting.h"
#include <optional>

class Camera;
class PhysicalObject;
struct TraitIndoorCamera;

// Smoothly moves the camera, and the point that it looks at, to the view of the current preset. The PlayerCamera's
// state chooses the preset.
//   GameManager->Scene->CameraController->SetLookAtGround(farm->WorldPosition());
class CameraController final : public Component {
public:
    Ptr<Camera> targetCamera;
    Ptr<SceneObject> audioListenerTransform; // at the point that the camera looks at, rotated like the camera
    bool playerCameraEnabled = false;        // true: the PlayerCamera chooses the states
    bool isOutdoor = true;                   // indoors and outdoors each have their own limits, yaw and zoom rate
    bool isIdle = false;                     // the camera is close to its goal
    bool updateNow = false;                  // the next frame applies the current preset again
    float zoomMoveSpeed = 1;
    float userControlledZoomRate = 1.5f; // the last zoom rate that the player chose
    CameraSetting currentSetting;        // the applied preset; states and cutscenes can change its values
    std::vector<CameraSetting> presets;

    void Awake() override;
    void Update() override;

    // ---- presets: camera_controller.cpp
    // Returns the preset with the options that it inherits, or nullopt if it doesn't exist. If the preset limits where
    // the camera can look, the limits are replaced by those of the town's ground or of the room's floor.
    std::optional<CameraSetting> GetCameraSetting(E_CAMERA_STATE cameraState) const;
    void ApplyPreset(E_CAMERA_STATE state);
    // If `flush` is set in the preset, applies it immediately, together with the room's options in `traitCamera`.
    // Otherwise, blends it in over a second, and ignores `traitCamera`.
    void ApplyPreset(const CameraSetting& setting, Ptr<TraitIndoorCamera> traitCamera = nullptr);
    void ApplyPresetSmoothly(const CameraSetting& setting, float speed); // speed 2: blends over half a second
    void ResetPresetBlending();                                          // a running blend jumps to its end
    E_CAMERA_STATE CurrentPreset() const { return currentPreset; }       // the last preset applied completely
    void SaveControlParams() { savedSetting = currentSetting; }
    void RestoreControlParams() { currentSetting = savedSetting; }

    float SetZoomRate(float rate); // clamps the rate to the preset's range and returns the result
    void InitZoomRate() { SetZoomRate(userControlledZoomRate); }
    void SetYaw(float angle);
    struct View { // what the player has chosen
        float yaw = 0, zoomRate = 0;
    };
    View ChosenOutdoorView() const { return outdoorView; }
    float GoalYaw() const; // the yaw that the camera is turning to
    Stream<float> OnZoomRateChangedAsObservable() { return zoomRates.AsStream(); } // emits the rate every frame

    // ---- target
    // Points are clamped to the preset's limits.
    void SetLookAtTarget(Ptr<SceneObject> target); // the camera follows the target
    void SetLookAtTarget(Vec3 pos);
    void SetLookAtGround(Vec3 pos); // uses the height of the ground there
    void AddLookAtMomentum(Vec3 momentum) { SetLookAtGround(lookAtPos + momentum); }
    void ReleaseLookAtTarget();                                       // keeps looking at the target's current position
    Ptr<SceneObject> GetLookAtTarget() const { return lookAtTarget; } // null: the camera looks at a point
    Vec3 GetLookAtPos() const;
    Vec3 ClampLookAtPos(Vec3 pos) const;

    // ---- motion: camera_motion.cpp
    void FlushCamera();                      // the camera jumps to its goal
    void StopCamera();                       // the camera stops where it is; does nothing during a blend
    void DisableCamera();                    // disables the camera permanently
    void BoostSpeed() { boostSpeed = true; } // lets the camera keep up with the player's finger
    void UnboostSpeed();                     // ends the boost; the camera keeps gliding a little
    bool IgnoresRotateInput() const { return ignoreRotateInput; } // true during a wide turn

private:
    const CameraSetting& GoalSetting() const { return nextSetting ? *nextSetting : currentSetting; }
    View& ChosenView() { return isOutdoor ? outdoorView : indoorView; }
    const View& ChosenView() const { return isOutdoor ? outdoorView : indoorView; }
    void UpdatePreset(const CameraSetting& setting);
    void BlendPreset(const CameraSetting& setting, float t);
    void CopyUnblendedOptions(const CameraSetting& setting);
    void ApplyCameraLookAt(const CameraSetting& setting);
    void LookAtPoint(Vec3 pos);

    void UpdateCamera(float deltaTime);
    void CalcZoomRate(float deltaTime);
    void UpdateTarget();
    void Approach(float deltaTime);
    void PlaceCamera();
    float FieldOfViewAt(float zoomRate) const;
    float ValueAtZoom(const CameraOptionMinMax& range) const;

    E_CAMERA_STATE currentPreset = E_CAMERA_STATE::None;
    std::optional<CameraSetting> nextSetting; // the setting being blended in
    float blendSpeed = 0, blendTime = 0;
    CameraSetting savedSetting;
    View outdoorView, indoorView;

    Ptr<SceneObject> lookAtTarget;
    Ptr<PhysicalObject> lookAtPhysical;
    Vec3 lookAtPos;                          // used while no target is followed
    std::optional<float> lookAtGroundHeight; // the height that lookAtPos is rising or sinking to

    Vec3 currentPosition, currentLookAt, targetPosition, targetLookAt;
    float currentZoomRate = 0, currentSpeed = 0;
    float currentFieldOfView = 0;   // for a screen in landscape orientation
    float prevTranslationSpeed = 0; // speed in the last frame; the camera glides on with it after a drag
    Vec3 prevTranslationDirection;
    bool boostSpeed = false, ignoreRotateInput = false, cameraDisabled = false;
    Subject<float> zoomRates;
};

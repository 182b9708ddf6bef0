#pragma once
#include "engine/object/component.h"
#include "engine/rx/subject.h"
#include "world/camera/camera_setting.h"
#include <optional>

class Camera;
class PhysicalObject;
struct TraitIndoorCamera;

// Moves the camera: holds the preset in force and the point that is looked at, and eases towards them in every frame.
// Which preset is in force, the PlayerCamera's state says.
//   GameManager->Scene->CameraController->SetLookAtGround(farm->WorldPosition());
class CameraController final : public Component {
public:
    Ptr<Camera> targetCamera;
    Ptr<SceneObject> audioListenerTransform; // is kept where the camera looks, and turned as it is
    bool playerCameraEnabled = false;        // the PlayerCamera picks states
    bool isOutdoor = true;                   // whose yaw and zoom rate are remembered
    bool isIdle = false;                     // it has come to rest
    bool updateNow = false;                  // the next frame applies the current preset again
    float zoomMoveSpeed = 1;
    float userControlledZoomRate = 1.5f; // the last that the player asked for
    CameraSetting currentSetting;        // in force; states and cutscenes may change its values
    std::vector<CameraSetting> presets;

    void Awake() override;
    void Update() override;

    // ---- presets: camera_controller.cpp
    // With what it inherits. Limits of the view are those of the town's ground, or of the room's floor. Nothing when there
    // is no such preset.
    std::optional<CameraSetting> GetCameraSetting(E_CAMERA_STATE cameraState) const;
    void ApplyPreset(E_CAMERA_STATE state);
    // At once when it has `flush`, and only then with the room's options; else within a second.
    void ApplyPreset(const CameraSetting& setting, Ptr<TraitIndoorCamera> traitCamera = nullptr);
    void ApplyPresetSmoothly(const CameraSetting& setting, float speed); // speed 2: within half a second
    void ResetPresetBlending();                                          // a blend under way ends at its goal now
    E_CAMERA_STATE CurrentPreset() const { return currentPreset; }       // the last that was applied in full
    void SaveControlParams() { savedSetting = currentSetting; }
    void RestoreControlParams() { currentSetting = savedSetting; }

    float SetZoomRate(float rate); // within the preset's range; gives what was set
    void InitZoomRate() { SetZoomRate(userControlledZoomRate); }
    void SetYaw(float angle);
    struct Choice { // of the player
        float yaw = 0, zoomRate = 0;
    };
    Choice OutdoorChoice() const { return outdoorChoice; }
    float GoalYaw() const; // once it has come to rest: until then it may turn
    Stream<float> OnZoomRateChangedAsObservable() { return zoomRates.AsStream(); } // the rate on screen, in every frame

    // ---- what it looks at. Points are kept within the preset's limits.
    void SetLookAtTarget(Ptr<SceneObject> target); // follows it
    void SetLookAtTarget(Vec3 pos);
    void SetLookAtGround(Vec3 pos); // at the height of the ground there
    void AddLookAtMomentum(Vec3 momentum) { SetLookAtGround(lookAtPos + momentum); }
    void ReleaseLookAtTarget();                                    // stays where the target is now
    Ptr<SceneObject> LookAtTarget() const { return lookAtTarget; } // null: a place
    Vec3 GetLookAtPos() const;
    Vec3 ClampLookAtPos(Vec3 pos) const;

    // ---- motion: camera_motion.cpp
    void FlushCamera();                                           // is where it wants to be, at once
    void StopCamera();                                            // stays where it is; not during a blend
    void DisableCamera();                                         // for good
    void BoostSpeed() { boostSpeed = true; }                      // keeps up with a finger
    void UnboostSpeed();                                          // the finger has let go: it glides on a little
    bool IgnoresRotateInput() const { return ignoreRotateInput; } // it is in the middle of a wide turn

private:
    const CameraSetting& GoalSetting() const { return nextSetting ? *nextSetting : currentSetting; }
    Choice& Remembered() { return isOutdoor ? outdoorChoice : indoorChoice; }
    const Choice& Remembered() const { return isOutdoor ? outdoorChoice : indoorChoice; }
    void UpdatePreset(const CameraSetting& setting);
    void BlendPreset(const CameraSetting& setting, float t);
    void CompletePreset(const CameraSetting& setting);
    void ApplyCameraLookAt(const CameraSetting& setting);
    void LookAtPoint(Vec3 pos);

    void UpdateCamera(float deltaTime);
    void CalcZoomRate(float deltaTime);
    void UpdateTarget();
    void Approach(float deltaTime);
    void PlaceCamera();
    float FieldOfViewAt(float zoomRate) const;
    float AtZoom(const CameraOptionMinMax& range) const;

    E_CAMERA_STATE currentPreset = E_CAMERA_STATE::None;
    std::optional<CameraSetting> nextSetting; // that is being blended in
    float blendSpeed = 0, blendTime = 0;
    CameraSetting savedSetting;
    Choice outdoorChoice, indoorChoice;

    Ptr<SceneObject> lookAtTarget;
    Ptr<PhysicalObject> lookAtPhysical;
    Vec3 lookAtPos;                          // counts while no target is followed
    std::optional<float> lookAtGroundHeight; // towards which lookAtPos rises or sinks

    Vec3 currentPosition, currentLookAt, targetPosition, targetLookAt;
    float currentZoomRate = 0, currentSpeed = 0;
    float currentFieldOfView = 0;   // of a screen that is wider than high
    float prevTranslationSpeed = 0; // these two of the last frame, for the glide
    Vec3 prevTranslationDirection;
    bool boostSpeed = false, ignoreRotateInput = false, cameraDisabled = false;
    Subject<float> zoomRates;
};

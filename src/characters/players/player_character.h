#pragma once
#include "characters/base/character_base.h"
#include "core/events/input_listener.h"

class AvatarData;
class CameraController;
class Lantern;
class SceneChangedEventArgs;
struct RayHit;

// The avatar of the player at this device. It hears the touches that nobody else has taken: a tap on the ground sends
// it there, one on the water begins fishing, and a drag pans the camera. Scripts steer it through PlayerHelper.
class PlayerCharacter : public CharacterBase, public InputListener {
public:
    static constexpr char Tag[] = "Player"; // of its object

    Ptr<SceneObject> emotionTarget; // at whom its emotion is aimed
    bool canRun = false;            // after the next ResetMove

    // ---- player_character.cpp
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;
    bool OnMessage(Ref<EventBase> msg) override;

    void ResetMove() override; // the player steers again
    void OnTargetReached() override;
    void OnStopPathMove() override;
    void OnPathNotFound(Vec2 requestedTargetPos) override;
    void CheckForFollow(Ptr<PhysicalObject> target);
    void UpdateRangePosition(Vec3 targetPhysicPos, float range); // heads straight there, and stops `range` before it

    void ApplyLuminance(float pointLightValue, float glowValue) override; // in the dark a lantern follows it
    void ResetLanternPosition();
    void KeepLanternClearOf(const std::vector<Ptr<SceneObject>>& people); // for each frame

    // ---- player_character_touches.cpp. All let the touch pass on
    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;
    bool IsCameraDragging() const; // now, or within the last seconds

    bool MoveToTouch(Ray ray, float distance, int layerMask);          // false: the ray meets nothing
    void OnUserRequestMove(const RayHit& hit);                         // is ignored while a script steers
    void DoFishing(Ptr<CameraController> cameraController, Vec3 spot); // offers the rod, or shows why not

    // ---- player_character_arrival.cpp
    enum class Arrival { Absent, OnFoot, ByTrain };
    // Decides how it enters the scene that is being prepared. On foot, the avatar's Position then says where.
    Arrival UpdatePositionDataAtBeginningScene(Ref<AvatarData> avatarData, Ref<SceneChangedEventArgs> args);

private:
    void OnWidgetEvent(const WidgetEvent& event);
    bool OnWorldEvent(const WorldEvent& event);
    bool HasPlaceOn(Ptr<SceneObject> thing) const;
    void GiveUpPlace();
    void OnTap(Ray ray, Ptr<SceneObject> touched);
    void TapWhileFree(Ray ray, float reach);
    void TapAgain(Ray ray, Ptr<SceneObject> touched);
    Routine TapOnceFree(Ray ray, Ptr<SceneObject> touched);
    void RefuseToFish(Vec3 spot);

    bool dragging = false; // the touch under way pans the camera
    DateTime lastCameraDragTime;
    Ptr<Running> tapInWaiting; // until he is free to go: the latest one
    Ptr<Lantern> flashLight;
};

#pragma once
#include "characters/base/character_base.h"
#include "core/events/input_listener.h"

class AvatarData;
class CameraController;
class Lantern;
class SceneChangedEventArgs;
struct RayHit;

// The local player's avatar. It receives the touches that nothing else has handled: a tap on the ground sends it there,
// a tap on the water starts fishing, and a drag pans the camera. Scripts control it through PlayerHelper.
class PlayerCharacter : public CharacterBase, public InputListener {
public:
    static constexpr char Tag[] = "Player"; // the tag of the player's object

    Ptr<SceneObject> emotionTarget; // the target of the character's emotion
    bool canRun = false;            // takes effect at the next ResetMove

    // ---- player_character.cpp
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;
    bool OnMessage(Ref<EventBase> msg) override;

    void ResetMove() override; // gives control back to the player
    void OnTargetReached() override;
    void OnStopPathMove() override;
    void OnPathNotFound(Vec2 requestedTargetPos) override;
    void CheckForFollow(Ptr<PhysicalObject> target);
    void UpdateRangePosition(Vec3 targetPhysicPos, float range); // walks straight there and stops `range` before it

    // In the dark, a lantern follows the character.
    void ApplyLuminance(float pointLightValue, float glowValue) override;
    void ResetLanternPosition();
    void MoveLanternAsideFor(const std::vector<Ptr<SceneObject>>& people); // call this every frame

    // ---- player_character_touches.cpp
    // The next listeners also receive these touches.
    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;
    bool IsCameraDragging() const; // the player is dragging the camera now, or did so in the last 7 seconds

    bool MoveToTouch(Ray ray, float distance, int layerMask); // false: the ray hits nothing
    void OnUserRequestMove(const RayHit& hit);                // ignored while following somebody or waypoints
    // Offers the rod, or tells the player why not. Only shows ripples if there are no fish here, or if the UIManager
    // doesn't allow fishing.
    void DoFishing(Ptr<CameraController> cameraController, Vec3 spot);

    // ---- player_character_arrival.cpp
    enum class Arrival { Absent, OnFoot, ByTrain };
    // Decides how the character enters the scene being prepared. If it arrives on foot, also sets the avatar's
    // Position.
    Arrival UpdatePositionDataAtBeginningScene(Ref<AvatarData> avatarData, Ref<SceneChangedEventArgs> args);

private:
    void OnWidgetEvent(const WidgetEvent& event);
    bool OnWorldEvent(const WorldEvent& event);
    bool IsOccupying(Ptr<SceneObject> thing) const;
    void CancelWalkToProp();
    void OnTap(Ray ray, Ptr<SceneObject> touched);
    void HandleGroundTap(Ray ray, float rayLength);
    void RepeatTap(Ray ray, Ptr<SceneObject> touched);
    Routine RepeatTapOnceFree(Ray ray, Ptr<SceneObject> touched);
    void RefuseToFish(Vec3 spot);

    bool dragging = false; // the current touch pans the camera
    DateTime lastCameraDragTime;
    Ptr<Running> tapInWaiting; // the latest tap, which waits until the character is free to walk
    Ptr<Lantern> flashLight;
};

#pragma once
#include "characters/looks/equipment_resource.h"
#include "characters/states/character_state_manager.h"
#include "characters/states/emotion_state.h"
#include "core/assets/bundle_type.h"
#include "core/events/event_manager.h"
#include "core/resources/resource_manager.h"
#include "engine/object/date_time.h"
#include "world/grid/grid.h"
#include "world/objects/physical_object.h"
#include <array>
#include <limits>
#include <optional>
#include <set>

class AnimationClip;
class CharacterFootDust;
class ClipPlayer;
class Collider;
class TraitPropActionPoint;
namespace PathFinder {
struct Way;
}

enum class ReleasePropOptions {
    None = 0,
    SendSync = 1,         // notify the other players
    MandatoryRelease = 2, // the character gets off the prop even while it is still getting on
    FallOnGround = 4,     // the character drops to the ground through the object below it
    FastMove = 8,
};
FLAG_OPERATORS(ReleasePropOptions)

enum class MoveToOptions {
    None = 0,
    ShowTarget = 1,
    FastMove = 2,
    AcceptNearby = 4, // if no path leads to the target, accepts one that ends up to 12 units away from it
};
FLAG_OPERATORS(MoveToOptions)

NAMED_ENUM(CharacterAnimState, None, Idle, Walk, Run, Other) // the last requested kind of clip

struct Pose {
    Vec3 position, eulerAngles;
};

// A character in the town: the player's avatar, another player's, or an NPC. It is created in this order:
//   character->InitBones("human", gender);
//   character->InitAnimation({"human", "human_emotion"});
//   CharacterHelper::ApplyOutfit(appearance, character);
// From then on, its state (characters/states/) controls what it does. MoveTo sends it somewhere:
//   character->MoveTo(place, 0, [SELF] { OnArrived(); }, nullptr);
// Each subclass moves according to `moveType` in its Update: FollowPath for Path, UpdateWaypoint for Waypoint.
// The functions are in several .cpp files, one for each subject. The headings below name them.
class CharacterBase : public PhysicalObject, public EventListener, public IResourceLoadable {
public:
    NESTED_ENUM(MoveType, Undefined, UserControlled, Fixed, Waypoint, Follow, Path, UI)
    NESTED_ENUM(WaypointPlayMode, Loop, PingPong, Once) // PingPong and Once both stop at the last waypoint

    static constexpr float CrossFadeTime = 0.2f, FallingHeight = 5;
    static constexpr float StoppedDistance = 0.0001f; // a character that is closer to its target has arrived
    static constexpr char AnimSetSuffix = '@';

    // ---- lifecycle and states: character_base.cpp
    void Awake() override;
    void Start() override;
    void Update() override;
    void AfterUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;
    bool OnMessage(Ref<EventBase>) override { return false; }

    E_CHARACTER_STATE GetCurrentCharacterState() const;
    bool IsInState(std::initializer_list<E_CHARACTER_STATE> states) const; // true if the character is in one of them
    // Returns false if the character is already in that state and `reset` isn't set.
    bool ChangeState(Ref<CharacterState> nextState, bool reset = false);
    void ChangeState(Ref<CharacterState> nextState, Action<> onFail);
    Ref<CharacterStateManager> GetCharacterStateManager() const { return stateManager; }

    // Plays the emotion once, in any state. CharacterHelper::ExpressEmotion also makes the character stand still.
    void ExpressEmotion(E_EMOTION_STATE emotionState, Blueprint::FacialExpressions facialExpr);
    E_EMOTION_STATE GetEmotionState() const;
    bool HasEmotion() const { return GetEmotionState() != E_EMOTION_STATE::DEFAULT; }
    void ChangeFacialExpression(Blueprint::FacialExpressions expr);
    void StopFacialExpression();

    bool IsLoaded() const { return Loaded; } // true from the first Update after the character was dressed
    void Hide() { SetHidden(true); }         // hides the model; the character carries on with what it is doing
    void Show() { SetHidden(false); }
    bool IsVisible() const override; // whether a camera sees the character
    Ptr<TraitVisibility> GetVisibility() const { return traitVisible; }
    virtual void ApplyLuminance(float pointLightValue, float glowValue);
    Vec3 GetTargetLookAtPosition() override;

    float DistanceToPlayer = std::numeric_limits<float>::infinity(); // updated only by NPCs

    // ---- clips: character_base_clips.cpp
    // Callers pass a short clip name, such as "walk01". The character adds its gender. If an item that it wears or
    // holds has its own version of the clip, the character also adds the item's set: "m_fishrod@walk01".
    static bool IsValidAnimName(Blueprint::Gender gender, const std::string& name);
    static std::string GetShortAnimName(Blueprint::Gender gender, const std::string& name);
    static std::string GetFullAnimName(Blueprint::Gender gender, const std::string& animSet, const std::string& name);
    static std::string GetActualAnimName(const std::string& animSet, const std::string& name);
    static ClipNames CopyAnims(Ptr<ClipPlayer> destAnim, Ptr<ClipPlayer> srcAnim, Blueprint::Gender gender);

    Blueprint::Gender Gender() const { return gender; }
    void InitAnimation(std::vector<std::string> animSets); // loads the sets that have a template; call InitBones first
    void ResetGender(Blueprint::Gender newGender);
    ClipNames AddAnimSet(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& animSet); // empty: no such set
    void RemoveAnimSet(const std::string& prefix); // a clip that is playing is removed once it stops
    void RemoveAllAnimSet();                       // keeps the clips of worn and held items
    bool HasAnimation(const std::string& animName) const;
    bool HasAnimation(const std::string& prefix, const std::string& animName) const;

    // Fades into a clip, or starts it immediately if `reset` is set. `prefix` is the name of a set. Returns how many
    // seconds to wait before the next clip. That is the clip's length, minus the cross-fade if the clip doesn't loop.
    // Returns 0 if there is no such clip.
    float ChangeCharacterAnimation(const std::string& animName, bool reset, bool allowSameAnim);
    float ChangeCharacterAnimation(
        const std::string& prefix, const std::string& animName, bool reset, bool allowSameAnim);
    float ChangeItemAnimation(EquipmentSocket socket, const std::string& animName, bool reset); // plays the item's clip
    // Returns how many seconds are left until the clip's current loop ends. 0: it isn't playing.
    float GetRemainedPlayingLength(const std::string& prefix, const std::string& animName);
    bool PlayAnim(); // plays the last requested clip; false: already playing, or no such clip
    void StopAnim();
    void ResetAnim(); // shows the character and restarts the last requested clip
    // Continues at a random position in the current clip. Otherwise, characters who appear together would sway in sync.
    void RandomizeAnimTime();
    void SetAnimationSpeed(float speed);
    CharacterAnimState GetAnimState() const { return currentAnimState; }
    const std::string& CurrentAnimName() const { return currentAnimName; }

    // ---- the skeleton and the items attached to it: character_base_bones.cpp
    void InitBones(const std::string& boneName, Blueprint::Gender newGender); // removes all clips and items
    const std::string& BoneName() const { return boneSetName; }
    Ptr<SceneObject> RootBone() const { return rootBone; }
    void ShareBones(Ptr<SceneObject> part);
    Ptr<SceneObject> GetSocket(EquipmentSocket socketType) const; // the socket's bone; null for hair, face and body
    // If `equipmentRef` is null, empties the socket. If a hand was given the same tool several times, it must be
    // emptied the same number of times.
    void ChangeSocketItem(EquipmentSocket socketType, Ref<EquipmentItem> equipmentRef, bool playAnim);
    void SetEquipmentResource(EquipmentSocket socketType, Ref<EquipmentResource> resource);
    Ref<EquipmentResource> GetEquipment(EquipmentSocket socket); // null: the socket is empty
    Ref<EquipmentResource> GetEquippedTool();                    // the item in the left hand, or else in the right hand
    Ptr<SceneObject> GetNeckTransform();
    Vec3 GetModelPosition(); // the position of the model's feet, even if a clip or a seat has moved them
    void SyncToModelTransform();

    // ---- hair, face and body: character_base_parts.cpp
    // If this is false, the first item of each socket is loaded once the character is near the camera or visible.
    // Later changes are made immediately.
    bool ImmediatePartsLoading = false;
    void ChangeParts(EquipmentSocket socketType, Ref<EquipmentItem> equipmentRef, const PartColors& colors,
        const std::string& animSet, bool playAnim, bool forceReload);
    void ChangeHairColor(const PartColors& colors);
    std::optional<PartColors> GetSkin() const; // the colours that the face was first loaded with
    int GetLinkedHairType() const;
    void EnsurePartsLoaded();
    bool IsPartLoadingScheduled(EquipmentSocket socket) const { return HasAny(DelayedSockets, socket); }
    void OnLoadScheduledResource(Ref<Obj> userData) override;
    void OnSetupPartResource(EquipmentSocket socketType); // called when the socket's model has been loaded
    void SetBoostFX(Ptr<SceneObject> fx);
    void OnFreeResource(); // returns all models to their pool; call this before destroying the character

    // ---- steps and turns: character_base_steps.cpp
    MoveType moveType = MoveType::Undefined;
    float walkSpeed = 2;
    float runSpeed = 5.5f;        // 0: the character never runs
    float moveSpeed = 1;          // multiplies both speeds; a boost raises it
    DateTime startSpeedTime;      // when the boost began, in server time
    int applyMoveSpeedMinute = 0; // minutes that the boost lasts; 0: no limit
    bool onRiding = false;        // something else moves the character, such as a train
    bool fixedPosition = false;   // physics doesn't move the character
    Ptr<PhysicalObject> followTarget;
    float followRange = 10;
    bool ignoreFollowRange = false;
    Vec2 standPos;        // where an NPC should stand
    float standRange = 0; // how far the NPC can move away from standPos; 0: no limit

    float MoveSpeed() const { return fastMove ? moveSpeed * FastMoveFactor : moveSpeed; }
    bool FastMoveMode() const { return fastMove; }
    float DistanceTo(const PhysicalObject& other) const { return Length(other.currentPosition - currentPosition); }
    bool HasSomewhereToGo() const { return distanceToStop > StoppedDistance; }
    // The cell that the character last stepped on, as it was at that time.
    const std::optional<Grid>& CurrentGrid() const { return currentGrid; }
    GridAttributes GroundMaterial() const; // the material of CurrentGrid; None: there is no such cell
    void Move(float speed) override;       // moves the character by one frame's step
    void StopMove(bool lookAtCamera);      // stops the character where it stands; to end a path, call StopPathMove
    bool IsArrived(bool tolerant) const;
    void WarpTo(Vec2 targetLogicPos); // interrupts whatever the character is doing, and makes it idle
    void TurnTo(Vec3 targetPhysicPos, Action<> completeHandler = nullptr, Action<> cancelHandler = nullptr);
    void TurnTo(float angle, Action<> completeHandler = nullptr, Action<> cancelHandler = nullptr);
    void FaceCamera(); // starts turning to the camera, if there is one
    void SetFixedMoveType();
    virtual void StandInPlace() { SetFixedMoveType(); }
    virtual void Follow(Ptr<SceneObject> target);
    virtual void ResetMove() {}
    virtual void ResetPosition() {}

    // ---- paths: character_base_paths.cpp
    // Makes the character leave its prop, find a path, and walk until it is `stopDistance` from the end. Then exactly
    // one of the two actions is called, unless the character is destroyed. `actionOnCanceled` means that there is no
    // path, or that the move was interrupted or couldn't begin.
    void MoveTo(Vec3 targetPos, float stopDistance, Action<> actionOnTargetReached, Action<> actionOnCanceled,
        ReleasePropOptions releasePropOptions = {}, MoveToOptions moveToOptions = {});
    void MoveTo(Vec3 targetPos, float stopDistance, Ref<CharacterState> state, // entered on arrival
        ReleasePropOptions releasePropOptions = {}, MoveToOptions moveToOptions = {});
    void MoveTo(Vec3 targetPos, ReleasePropOptions releasePropOptions = {}, MoveToOptions moveToOptions = {});
    void MoveToTransform(Ptr<SceneObject> socket, bool turnToBackward, Action<> actionOnTargetReached,
        Action<> actionOnCanceled, ReleasePropOptions releasePropOptions = {}, MoveToOptions moveToOptions = {});
    void MoveAndTurnToward(Vec3 position, float stopDistance, float angle, bool turnToBackward,
        Action<> actionOnTargetReached, Action<> actionOnCanceled, ReleasePropOptions releasePropOptions = {},
        MoveToOptions moveToOptions = {});
    // Moves the character without notifying the other players, because every client makes this move on its own.
    void ManualSyncMoveTo(Vec3 targetPos, float stopDistance, Action<> actionOnTargetReached);
    void StopPathMove(bool lookAtCamera);
    bool FollowPath(float deltaTime); // false: there is no path, or the character can't walk in its current state

    // If true, a character that can't be seen skips the beginning of a path that leads onto the screen.
    bool canWarpAlongPath = true;
    bool IsPathRequested() const { return pathRequested; }
    bool IsOnItsWay() const { return pathRequested || moveType == MoveType::Path; } // also while waiting for a path
    bool IsManualSyncMoveMode() const { return manualSyncMove; }
    int PathID() const { return pathID; } // different for each path
    // Returns the number of the latest accepted call of MoveTo, even if the character is still getting off its prop.
    int LatestMoveID() const { return latestMoveID; }
    float PathStopAtDistance() const { return pathStopAtDistance; }
    float GetRemainingPathDistance() const;
    Vec2 GetPathTargetPosition() const; // where the character's move ends
    float GetMoveTargetAngle() const;   // which way the character will face on arrival

    virtual void OnTargetReached();
    virtual void OnTargetCanceled();
    virtual void OnStopPathMove() { moveType = MoveType::Fixed; }
    virtual void OnPathNotFound(Vec2 /*requestedTargetPos*/) {}

    std::vector<Vec3> waypoints; // x and y on the ground, z is the height
    WaypointPlayMode waypointPlayMode = WaypointPlayMode::Loop;
    float waypointTimer = 0; // the position between waypoints; 1.5: halfway from the second to the third
    float waypointSpeed = 1; // waypoints per second
    void SetWaypointMoveType(std::vector<Vec3> points, float speed);
    bool UpdateWaypoint(float deltaTime); // false: there are no waypoints
    Vec3 GetStartWaypoint() const { return waypoints.empty() ? Vec3() : waypoints[0]; }
    virtual bool HasWaypoints() const { return false; }

    // ---- seats, beds and other props: character_base_props.cpp
    // Reserves a place on the prop, before the character walks there. Returns false if the place isn't free. Call
    // UnoccupyProp even then.
    bool OccupyProp(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint);
    void UnoccupyProp();
    Ptr<TraitPropActionPoint> GetOccupyingProp() const { return occupyingProp; }
    bool StillOccupies(Ptr<TraitPropActionPoint> prop); // false once the prop was stored or moved
    void ActivateRootCollider(bool active);
    bool IsPropTransformChanged(Ptr<TraitPropActionPoint> traitActionPoint) const;
    // Returns the pose that `actionPoint` had when the prop was occupied. Without an action point, returns the
    // character's own pose.
    Pose GetEndActionPoint(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint) const;
    // Gets off the prop on the side of `targetPos`, and then calls the action. If the character isn't on a prop, calls
    // the action immediately. Returns false, and never calls the action, if the character is already getting on or off.
    bool ReleasePropAndDoAction(Vec3 targetPos, Action<> actionHandler, ReleasePropOptions options);

    // These functions are for the states on props. The model's position can differ from the character's: the model
    // moves onto the seat while the character's position is still in front of it, and swings while the position stays
    // the same.
    void PlaceOnProp(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> socket);
    void PlaceBesideProp(Vec3 position, float angle);
    static Pose ModelPoseOn(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> socket);
    // Makes the model move with the part until the character is placed again. Null ends this immediately.
    void SwingModelWith(Ptr<SceneObject> swingPart);

protected:
    virtual void OnSpawned();
    virtual void OnCollision(Vec2 /*targetPosition*/, float /*targetHeight*/) {}
    void UpdateGravity(bool smooth) override;
    void UpdatePhysicPos(bool smooth) override;
    bool CheckCollision(Vec2& next_target_pos, float move_delta, Vec2& next_logic_pos, int layer_mask) override;
    void UpdateStateMachines();

    // Shared by the subclasses: character_base.cpp
    void BecomeIdleAfterEmotion();                   // makes the character idle if the emotion is over
    void WatchWhileNear(Ptr<PhysicalObject> target); // stops to look at the target while it is near
    bool HandleGiftEvent(const WorldEvent& event);   // false: the event isn't about a gift for this character

private:
    friend class CharacterStateManager;
    static constexpr float FastMoveFactor = 1.5f;

    void SetHidden(bool hide);
    void EndSpeedBoostWhenDue();

    Ref<CharacterStateManager> stateManager;
    Ref<EmotionStateManager> emotionManager;
    bool Spawned = false; // true once the character has been dressed, even if its parts are still loading
    bool Loaded = false;
    bool hidden = false;
    Ptr<TraitVisibility> traitVisible;

    // clips
    std::string GetHighPriorityClipFullName(const std::string& prefix, const std::string& animName) const;
    void ChangeEquipmentAnimSet(Ref<EquipmentResource> oldResource, Ref<EquipmentResource> newResource);
    void RemoveClipOnceStopped(const std::string& clipName); // removes the clip now, or once it has stopped playing
    void RemoveClip(const std::string& clipName);
    void CleanUpStoppedBusyAnimClips();

    Blueprint::Gender gender = {};
    Ptr<ClipPlayer> humanAnim;
    ClipNames humanAnimClipNames;
    std::set<std::string> busyAnimClips; // clips that were still playing when their set was removed
    std::vector<std::string> baseAnimSets;
    std::string currentAnimName;
    CharacterAnimState currentAnimState = CharacterAnimState::None;

    // bones and parts
    struct DelayedEquipment {
        Ref<EquipmentItem> Item;
        std::string AnimSet;
        PartColors Colors;
    };
    Ref<EquipmentResource> EquippedAt(EquipmentSocket socket) const { return At(equippedResources, socket); }
    // Replaces the item in the socket. If `resource` is null, the socket is left empty.
    void Wear(EquipmentSocket socket, Ref<EquipmentResource> resource, Ptr<SceneObject> parent);
    void UnequipResource(Ref<EquipmentResource> resource);
    void ScheduleLoad(EquipmentSocket socket, DelayedEquipment wanted);
    void LoadDelayed(EquipmentSocket socket);
    void InitDefaultPart();
    void FreeDefaultPart();
    void SetUpBody(Ref<EquipmentResource> body);
    void ResetBodyAcc();
    void CheckHairType();
    Ptr<SceneObject> FindBone(Ptr<SceneObject>& cached, const char* name);

    std::string boneSetName;
    Ptr<SceneObject> rootBone, cachedBip, cachedNeck;
    std::map<EquipmentSocket, Ptr<SceneObject>> sockets;
    std::map<EquipmentSocket, Ref<EquipmentResource>> equippedResources; // only sockets that hold something
    std::map<EquipmentSocket, DelayedEquipment> delayedResources;        // entries are kept after loading, for GetSkin
    EquipmentSocket LoadedSockets = {}, DelayedSockets = {};
    Ptr<SceneObject> partsDefault; // a placeholder, shown until the body has been loaded
    Ptr<SceneObject> boostFX;
    Ptr<Collider> colliderOnRoot;

    // steps
    void UpdateSpeedControl(float lastHeight);
    void StepAlongPath(Vec2 next);
    std::optional<Vec2> FindStepAroundObstacle(Vec2 step);
    bool IsStepFree(Vec2 next);
    void GenerateFootDust();

    bool fastMove = false;
    float speedControl = 1; // multiplies the speed; lower just after climbing
    std::optional<Grid> currentGrid;
    Ptr<CharacterFootDust> footDust;
    struct Detour {
        float side = 1; // 1 or -1: the side on which the character last went around an obstacle
        float nearest = std::numeric_limits<float>::infinity(); // the shortest distance to the path's end so far
        float stuckFor = 0;                                     // seconds without getting nearer
    } detour;

    // paths
    struct PathPoint {
        Vec2 position;
        float height;
        float distanceToTarget; // the distance to the end along the path
    };
    void StartMove(Vec3 targetPos, float stopDistance, Action<> onReached, Action<> onCanceled, MoveToOptions options);
    void RequestPath(float stopDistance, MoveToOptions options); // requests a path to pathTargetPosition
    void OnPathComplete(const PathFinder::Way& way, float stopDistance, MoveToOptions options);
    bool WarpOutOfEnclosure();
    void GiveUpPath(MoveToOptions options);
    void BeginPath(const std::vector<Vec3>& corners, float stopDistance);
    void CancelMoveCallbacks();
    void CancelPathRequest();
    float StepForwardTargetAlongPath();
    bool CanWarpAlongPath() const;
    void WarpAlongPath();
    bool CanWalkInCurrentState() const;

    std::vector<PathPoint> path; // empty, or at least two points
    size_t currentWaypointIndex = 0;
    float pathStopAtDistance = 0;
    Vec2 pathTargetPosition;
    int pathID = 0;
    bool pathRequested = false;
    bool manualSyncMove = false;
    bool warped = false; // true: the character has tried to skip a part of this path, and won't try again
    Action<> pathReachedAction, pathCanceledAction;
    int latestMoveID = 0; // counts the accepted calls of MoveTo, so that a waiting call notices a newer one

    // props
    void CallAfterReleasePropHandler(Action<> actionHandler, bool queue, bool fallOnGround);
    bool BeginToGetOff(Vec3 targetPos, Action<> onReleased, bool tellPeers);
    void ReleaseLostProp();
    void StepOffProp();
    void ResetModelPose();

    enum class Occupation { None, Reserved, InUse };
    // If the prop is destroyed, `occupation` keeps its value until ReleaseLostProp notices the loss.
    Occupation occupation = Occupation::None;
    Ptr<TraitPropActionPoint> occupyingProp;
    Vec3 occupyingPropPosition, occupyingPropEulerAngles;
    Vec3 propEntry;            // where the character got on
    bool placedOnProp = false; // the character's position is on the seat, where it can't stand
    struct Swinging {
        Ptr<SceneObject> part;
        Vec3 position; // the model's position in the part's local coordinates
        Quat rotation;
    } swinging;
};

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
    SendSync = 1,         // tell the other players
    MandatoryRelease = 2, // also while it is still getting on
    FallOnGround = 4,     // the action removes what the character stands on
    FastMove = 8,
};
FLAG_OPERATORS(ReleasePropOptions)

enum class MoveToOptions { None = 0, ShowTarget = 1, FastMove = 2 };
FLAG_OPERATORS(MoveToOptions)

NAMED_ENUM(CharacterAnimState, None, Idle, Walk, Run, Other) // the kind of the clip that was asked for last

struct Pose {
    Vec3 position, eulerAngles;
};

// A person of the town: the player's avatar, another player's, or an NPC. It is built in this order:
//   character->InitBones("human", gender);
//   character->InitAnimation({"human", "human_emotion"});
//   CharacterHelper::ApplyOutfit(appearance, character);
// From then on it does what its state says (characters/states/), and goes where it is sent:
//   character->MoveTo(place, 0, [SELF] { OnArrived(); }, nullptr);
// Each kind steers by `moveType` in its Update: FollowPath for Path, UpdateWaypoint for Waypoint.
// The operations stand in one .cpp for each subject, which the headings below name.
class CharacterBase : public PhysicalObject, public EventListener, public IResourceLoadable {
public:
    NESTED_ENUM(MoveType, Undefined, UserControlled, Fixed, Waypoint, Follow, Path, UI)
    NESTED_ENUM(WaypointPlayMode, Loop, PingPong, Once) // PingPong stops at the last one, too

    static constexpr float CrossFadeTime = 0.2f, FallingHeight = 5;
    static constexpr float StoppedDistance = 0.0001f; // with no more than this to go, it has arrived
    static constexpr char AnimSetSuffix = '@';

    // ---- life and states: character_base.cpp
    void Awake() override;
    void Start() override;
    void Update() override;
    void AfterUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;
    bool OnMessage(Ref<EventBase>) override { return false; }

    E_CHARACTER_STATE GetCurrentCharacterState() const;
    bool IsInState(std::initializer_list<E_CHARACTER_STATE> states) const; // one of them
    bool ChangeState(Ref<CharacterState> nextState, bool reset = false);   // false: it is there, and no reset is asked
    void ChangeState(Ref<CharacterState> nextState, Action<> onFail);
    Ref<CharacterStateManager> GetCharacterStateManager() const { return stateManager; }

    // Plays the emotion once, whatever the state; CharacterHelper::ExpressEmotion also makes the character stand still.
    void ExpressEmotion(E_EMOTION_STATE emotionState, Blueprint::FacialExpressions facialExpr);
    E_EMOTION_STATE GetEmotionState() const;
    bool HasEmotion() const { return GetEmotionState() != E_EMOTION_STATE::DEFAULT; }
    void ChangeFacialExpression(Blueprint::FacialExpressions expr);
    void StopFacialExpression();

    bool IsLoaded() const { return Loaded; } // from the frame after it was first dressed
    void Hide() { SetHidden(true); }         // its figure; it goes on with what it does
    void Show() { SetHidden(false); }
    bool IsVisible() const override; // to a camera
    Ptr<TraitVisibility> GetVisibility() const { return traitVisible; }
    virtual void ApplyLuminance(float pointLightValue, float glowValue);
    Vec3 GetTargetLookAtPosition() override;

    float DistanceToPlayer = std::numeric_limits<float>::infinity(); // NPCs keep it

    // ---- clips: character_base_clips.cpp
    // Callers name a clip shortly, "walk01". The character adds its gender, and the set of what it wears or holds if that
    // has a version of its own: "m_fishrod@walk01".
    static bool IsValidAnimName(Blueprint::Gender gender, const std::string& name);
    static std::string GetShortAnimName(Blueprint::Gender gender, const std::string& name);
    static std::string GetFullAnimName(Blueprint::Gender gender, const std::string& animSet, const std::string& name);
    static std::string GetActualAnimName(const std::string& animSet, const std::string& name);
    static ClipNames CopyAnims(Ptr<ClipPlayer> destAnim, Ptr<ClipPlayer> srcAnim, Blueprint::Gender gender);

    Blueprint::Gender Gender() const { return gender; }
    void InitAnimation(std::vector<std::string> animSets); // after InitBones; sets without a template are left out
    void ResetGender(Blueprint::Gender newGender);
    ClipNames AddAnimSet(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& animSet); // none: no such set
    void RemoveAnimSet(const std::string& prefix); // a clip of it that plays stays until it stops
    void RemoveAllAnimSet();                       // except those of what it wears
    bool HasAnimation(const std::string& animName) const;
    bool HasAnimation(const std::string& prefix, const std::string& animName) const;

    // Fades into a clip; with `reset` it begins at once. `prefix` names a set. The result is the time to wait before the
    // next clip: its length, less the cross-fade unless it loops; 0 when there is no such clip.
    float ChangeCharacterAnimation(const std::string& animName, bool reset, bool allowSameAnim);
    float ChangeCharacterAnimation(
        const std::string& prefix, const std::string& animName, bool reset, bool allowSameAnim);
    float ChangeItemAnimation(EquipmentSocket socket, const std::string& animName, bool reset); // of what it holds
    float GetRemainedPlayingLength(const std::string& prefix, const std::string& animName);     // of the current loop
    bool PlayAnim(); // the clip that was asked for last; false: it plays already, or there is none
    void StopAnim();
    void ResetAnim(); // shows the character, and begins that clip anew
    void SetAnimationSpeed(float speed);
    CharacterAnimState GetAnimState() const { return currentAnimState; }
    const std::string& CurrentAnimName() const { return currentAnimName; }

    // ---- the skeleton and what hangs on its bones: character_base_bones.cpp
    void InitBones(const std::string& boneName, Blueprint::Gender newGender); // without clips and with empty sockets
    const std::string& BoneName() const { return boneSetName; }
    Ptr<SceneObject> RootBone() const { return rootBone; }
    void ShareBones(Ptr<SceneObject> part);
    Ptr<SceneObject> GetSocket(EquipmentSocket socketType) const; // its bone; null for hair, face and body
    // No item empties the socket. A hand that was given the same tool several times lets go at the last such call.
    void ChangeSocketItem(EquipmentSocket socketType, Ref<EquipmentItem> equipmentRef, bool playAnim);
    void SetEquipmentResource(EquipmentSocket socketType, Ref<EquipmentResource> resource);
    Ref<EquipmentResource> GetEquipment(EquipmentSocket socket); // null: it is empty
    Ref<EquipmentResource> GetEquippedTool();                    // of the left hand, or else of the right one
    Ptr<SceneObject> GetNeckTransform();
    Vec3 GetModelPosition(); // of its feet, wherever a clip or a seat has taken them
    void SyncToModelTransform();

    // ---- hair, face and body: character_base_parts.cpp
    // What is first asked for a socket waits until the character is near or seen; later changes are made at once.
    bool ImmediatePartsLoading = false;
    void ChangeParts(EquipmentSocket socketType, Ref<EquipmentItem> equipmentRef, const PartColors& colors,
        const std::string& animSet, bool playAnim, bool forceReload);
    void ChangeHairColor(const PartColors& colors);
    std::optional<PartColors> GetSkin() const; // the colours with which its face was asked for
    int GetLinkedHairType() const;
    void EnsurePartsLoaded();
    bool IsPartLoadingScheduled(EquipmentSocket socket) const { return HasAny(DelayedSockets, socket); }
    void OnLoadScheduledResource(Ref<Obj> userData) override;
    void OnSetupPartResource(EquipmentSocket socketType); // the model of the socket has arrived
    void SetBoostFX(Ptr<SceneObject> fx);
    void OnFreeResource(); // gives all models back to their pool: before the character is destroyed

    // ---- steps and turns: character_base_steps.cpp
    MoveType moveType = MoveType::Undefined;
    float walkSpeed = 2;
    float runSpeed = 5.5f;        // 0: it never runs
    float moveSpeed = 1;          // a factor on both, which a boost raises
    DateTime startSpeedTime;      // of the boost, by the server's clock
    int applyMoveSpeedMinute = 0; // after which the boost ends; 0: never
    bool onRiding = false;        // something else carries it
    bool fixedPosition = false;   // its object stays where it is put
    Ptr<PhysicalObject> followTarget;
    float followRange = 10;
    bool ignoreFollowRange = false;
    Vec2 standPos; // where an NPC belongs, and how far it may stray
    float standRange = 0;

    float MoveSpeed() const { return fastMove ? moveSpeed * FastMoveFactor : moveSpeed; }
    bool FastMoveMode() const { return fastMove; }
    float DistanceTo(const PhysicalObject& other) const { return Length(other.currentPosition - currentPosition); }
    bool HasSomewhereToGo() const { return distanceToStop > StoppedDistance; }
    const std::optional<Grid>& CurrentGrid() const { return currentGrid; } // the cell of its last step, as it was then
    GridAttributes GroundMaterial() const;                                 // there; None off the map
    void Move(float speed) override;                                       // one step of a frame
    void StopMove(bool lookAtCamera); // where it stands; a way that it follows is ended by StopPathMove
    bool IsArrived(bool tolerant) const;
    void WarpTo(Vec2 targetLogicPos); // whatever it does: it stands there, idle
    void TurnTo(Vec3 targetPhysicPos, Action<> completeHandler = nullptr, Action<> cancelHandler = nullptr);
    void TurnTo(float angle, Action<> completeHandler = nullptr, Action<> cancelHandler = nullptr);
    void FaceCamera(); // from now on; nothing happens without one
    void SetFixedMoveType();
    virtual void StandInPlace() { SetFixedMoveType(); }
    virtual void Follow(Ptr<SceneObject> target);
    virtual void ResetMove() {}
    virtual void ResetPosition() {}

    // ---- ways: character_base_paths.cpp
    // It leaves its prop, finds a way and walks it, up to `stopDistance` before its end. Exactly one of the two actions
    // follows, unless the character is destroyed: the second when there is no way, or another order comes first.
    void MoveTo(Vec3 targetPos, float stopDistance, Action<> actionOnTargetReached, Action<> actionOnCanceled,
        ReleasePropOptions releasePropOptions = {}, MoveToOptions moveToOptions = {});
    void MoveTo(Vec3 targetPos, float stopDistance, Ref<CharacterState> state, // entered there
        ReleasePropOptions releasePropOptions = {}, MoveToOptions moveToOptions = {});
    void MoveTo(Vec3 targetPos, ReleasePropOptions releasePropOptions = {}, MoveToOptions moveToOptions = {});
    void MoveToTransform(Ptr<SceneObject> socket, bool turnToBackward, Action<> actionOnTargetReached,
        Action<> actionOnCanceled, ReleasePropOptions releasePropOptions = {}, MoveToOptions moveToOptions = {});
    void MoveAndTurnToward(Vec3 position, float stopDistance, float angle, bool turnToBackward,
        Action<> actionOnTargetReached, Action<> actionOnCanceled, ReleasePropOptions releasePropOptions = {},
        MoveToOptions moveToOptions = {});
    // A move that every client makes by itself: the other players are not told.
    void ManualSyncMoveTo(Vec3 targetPos, float stopDistance, Action<> actionOnTargetReached);
    void StopPathMove(bool lookAtCamera);
    bool FollowPath(float deltaTime); // false: there is no way, or it waits for a state that walks

    bool canWarpAlongPath = true; // while nobody sees it, it skips the part of its way that lies off the screen
    bool IsPathRequested() const { return pathRequested; }
    bool IsOnItsWay() const { return pathRequested || moveType == MoveType::Path; } // or still looks for one
    bool IsManualSyncMoveMode() const { return manualSyncMove; }
    int PathID() const { return pathID; }                   // another one for each way
    int LatestMoveOrder() const { return latestMoveOrder; } // for each MoveTo, also while that waits for a prop
    float PathStopAtDistance() const { return pathStopAtDistance; }
    float GetRemainingPathDistance() const;
    Vec2 GetPathTargetPosition() const; // where its move ends
    float GetMoveTargetAngle() const;   // where it will look when it has arrived

    virtual void OnTargetReached();
    virtual void OnTargetCanceled();
    virtual void OnStopPathMove() { moveType = MoveType::Fixed; }
    virtual void OnPathNotFound(Vec2 /*requestedTargetPos*/) {}

    std::vector<Vec3> waypoints; // x and y on the ground, z is the height
    WaypointPlayMode waypointPlayMode = WaypointPlayMode::Loop;
    float waypointTimer = 0; // 1.5: halfway from the second to the third
    float waypointSpeed = 1; // waypoints a second
    void SetWaypointMoveType(std::vector<Vec3> points, float speed);
    bool UpdateWaypoint(float deltaTime); // false: it has none
    Vec3 GetStartWaypoint() const { return waypoints.empty() ? Vec3() : waypoints[0]; }
    virtual bool HasWaypoints() const { return false; }

    // ---- seats, beds and playthings: character_base_props.cpp
    // Reserves the place, before the walk to it. After false, too, UnoccupyProp must follow.
    bool OccupyProp(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint);
    void UnoccupyProp();
    Ptr<TraitPropActionPoint> GetOccupyingProp() const { return occupyingProp; }
    bool HoldsPlaceOn(Ptr<TraitPropActionPoint> prop); // not any more once that was stored or moved
    void ActivateRootCollider(bool active);
    bool IsPropTransformChanged(Ptr<TraitPropActionPoint> traitActionPoint) const;
    // Where `actionPoint` lay when the prop was occupied; without one, where the character stands.
    Pose GetEndActionPoint(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint) const;
    // Gets off its prop, on the side of `targetPos`; the action follows then, or at once when it is on none.
    // False: it is getting on or off just now, and the action will not run.
    bool ReleasePropAndDoAction(Vec3 targetPos, Action<> actionHandler, ReleasePropOptions options);

    // For the states on props. The figure may be apart from the character's place: it moves onto the seat while the
    // character still stands before it, and swings while that rests.
    void PlaceOnProp(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> socket);
    void PlaceBesideProp(Vec3 position, float angle);
    static Pose FigurePoseOn(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> socket);
    void SwingFigureWith(Ptr<SceneObject> swingPart); // until it is placed again; null: no longer

protected:
    virtual void OnSpawned();
    virtual void OnCollision(Vec2 /*targetPosition*/, float /*targetHeight*/) {}
    void UpdateGravity(bool smooth) override;
    void UpdatePhysicPos(bool smooth) override;
    bool CheckCollision(Vec2& next_target_pos, float move_delta, Vec2& next_logic_pos, int layer_mask) override;
    void StepStateMachines();

    // What the kinds of characters share: character_base.cpp
    void EndIdleForEmotion();                        // once the emotion is over
    void WatchWhileNear(Ptr<PhysicalObject> target); // stops to look at it, or looks away again
    bool ReceiveGiftOf(const WorldEvent& event);     // false: it is not about a gift for this character

private:
    friend class CharacterStateManager;
    static constexpr float FastMoveFactor = 1.5f;

    void SetHidden(bool hide);
    void EndSpeedBoostWhenDue();

    Ref<CharacterStateManager> stateManager;
    Ref<EmotionStateManager> emotionManager;
    bool Spawned = false; // a part has been asked for
    bool Loaded = false;
    bool hidden = false;
    Ptr<TraitVisibility> traitVisible;

    // clips
    std::string GetHighPriorityClipFullName(const std::string& prefix, const std::string& animName) const;
    void ChangeEquipmentAnimSet(Ref<EquipmentResource> oldResource, Ref<EquipmentResource> newResource);
    void RetireClip(const std::string& clipName); // now, or when it has stopped
    void RemoveClip(const std::string& clipName);
    void CleanUpStoppedBusyAnimClips();

    Blueprint::Gender gender = {};
    Ptr<ClipPlayer> humanAnim;
    ClipNames humanAnimClipNames;
    std::set<std::string> busyAnimClips; // whose set has gone while they played
    std::vector<std::string> baseAnimSets;
    std::string currentAnimName;
    CharacterAnimState currentAnimState = CharacterAnimState::None;

    // bones and parts
    struct DelayedEquipment {
        Ref<EquipmentItem> Item;
        std::string AnimSet;
        PartColors Colors;
    };
    Ref<EquipmentResource> Worn(EquipmentSocket socket) const { return At(equippedResources, socket); }
    void Wear(EquipmentSocket socket, Ref<EquipmentResource> resource, Ptr<SceneObject> parent); // null: nothing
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
    std::map<EquipmentSocket, Ref<EquipmentResource>> equippedResources; // only those that hold something
    std::map<EquipmentSocket, DelayedEquipment> delayedResources;        // stay after the load
    EquipmentSocket LoadedSockets = {}, DelayedSockets = {};
    Ptr<SceneObject> partsDefault; // shown until a body has arrived
    Ptr<SceneObject> boostFX;
    Ptr<Collider> colliderOnRoot;

    // steps
    void UpdateSpeedControl(float lastHeight);
    void StepOnPath(Vec2 next);
    std::optional<Vec2> StepAroundObstacle(Vec2 step);
    bool IsFreeOnPath(Vec2 next);
    void GenerateFootDust();

    bool fastMove = false;
    float speedControl = 1; // less after a climb
    std::optional<Grid> currentGrid;
    Ptr<CharacterFootDust> footDust;
    struct Detour {
        float side = 1;                                         // to which it gave way last
        float nearest = std::numeric_limits<float>::infinity(); // to the way's end, so far
        float stuckFor = 0;                                     // seconds without getting nearer
    } detour;

    // ways
    struct PathPoint {
        Vec2 position;
        float height;
        float distanceToTarget; // along the way
    };
    void StartMove(Vec3 targetPos, float stopDistance, Action<> onReached, Action<> onCanceled, MoveToOptions options);
    void RequestPath(float stopDistance, MoveToOptions options); // to pathTargetPosition
    void OnPathComplete(const PathFinder::Way& way, float stopDistance, MoveToOptions options);
    bool ClimbOut();
    void GiveUpPath(MoveToOptions options);
    void BeginPath(const std::vector<Vec3>& corners, float stopDistance);
    void CancelMoveCallbacks();
    void ForgetPathRequest();
    float StepForwardTargetAlongPath();
    bool CanWarpAlongPath() const;
    void WarpAlongPath();
    bool IsInStateThatWalks() const;

    std::vector<PathPoint> path; // none, or at least two
    size_t currentWaypointIndex = 0;
    float pathStopAtDistance = 0;
    Vec2 pathTargetPosition;
    int pathID = 0;
    bool pathRequested = false;
    bool manualSyncMove = false;
    bool warped = false; // once on each way
    Action<> pathReachedAction, pathCanceledAction;
    int latestMoveOrder = 0; // counted, as some wait until it has got off a prop

    // props
    void CallAfterReleasePropHandler(Action<> actionHandler, bool queue, bool fallOnGround);
    bool BeginToGetOff(Vec3 targetPos, Action<> onReleased, bool tellPeers);
    void LetGoOfVanishedProp();
    void StepOffProp();
    void ResetFigure();

    enum class Occupation { None, Reserved, InUse }; // also while the prop is gone already
    Occupation occupation = Occupation::None;
    Ptr<TraitPropActionPoint> occupyingProp;
    Vec3 occupyingPropPosition, occupyingPropEulerAngles;
    Vec3 propEntry;            // where it gets on
    bool placedOnProp = false; // its place is that of the seat, where nobody can stand
    struct Swinging {
        Ptr<SceneObject> part;
        Vec3 position; // of the figure, within the part
        Quat rotation;
    } swinging;
};

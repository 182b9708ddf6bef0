#pragma once
#include "world/creatures/creature_state.h"
#include "world/objects/physical_object.h"

class ClipPlayer;
class ClipState;

// A small character that the server doesn't know about, such as a worker or a bird. Its owner, such as a building site,
// tells it where to go, but the creature itself chooses whether to walk, run or stand. It plays only the clips that its
// owner has set.
class CreatureObject final : public FieldObject {
public:
    NESTED_ENUM(InternalAnimState, None, Idle, Walk, Run, Custom)
    static constexpr float crossFadeTime = 0.2f;
    InternalAnimState animState = InternalAnimState::None;
    bool passesObstacles = false;

    // If the model has no clips, it gets those of the template "Animations/" + animSetName. Undoes all SetAnim calls.
    void InitAnimation(int bundleNumber, const std::string& animSetName);
    void ResetAnimParams();
    void SetAnimIdle(std::string clipName, bool autoIdle); // autoIdle: the creature automatically returns to this clip
    void SetAnimExtraIdle(std::string clipName);           // adds an idle clip, which the creature plays now and then
    void SetAnimWalk(std::string clipName, float walkSpeed);
    // The creature starts running if it has more than runThreshold to go, and walks again below walkThreshold.
    void SetAnimRun(std::string clipName, float runSpeed, float runThreshold, float walkThreshold);

    // Both functions return how many seconds to wait before the next clip, or 0 if there is no such clip.
    float PlayAnimation(const std::string& clipName); // replaces the idle clip
    float ChangeAnimation(const std::string& clipName, bool reset);
    Ref<ClipState> GetAnimationClip(const std::string& clipName) const;
    void SetIdleState(int index);
    void SetNextIdleTime();
    int IdleIndex() const { return idleIndex; }

    void MoveTo(Vec2 pos, Action<> stopHandler); // calls the handler once the creature stops; drops an earlier handler
    void StopMove();
    bool IsStopState() const { return distanceToStop == 0; }

    void ChangeState(Ref<CreatureState> state); // null: ends the current state
    void ChangeState(Routine routine, int tag);
    E_CREATURE_STATE GetCurrentState() const;
    int GetCurrentStateTag() const { return stateManager->GetCurrentStateTag(); }

    // Attaches an item to the first bone whose name ends in socketName. Returns null if there is no such bone or item.
    Ptr<SceneObject> EquipSocketItem(const std::string& socketName, int bundleNumber, const std::string& resName);
    void UnequipSocketItem(); // removes only the item equipped last

    void OnEnable() override;
    void Update() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    bool CheckCollision(Vec2& next_target_pos, float move_delta, Vec2& next_logic_pos, int layer_mask) override {
        return !passesObstacles && FieldObject::CheckCollision(next_target_pos, move_delta, next_logic_pos, layer_mask);
    }
    void UpdateMoving();
    void UpdateStanding();
    void UpdateIdle();

    Ref<CreatureStateManager> stateManager = New<CreatureStateManager>(Ptr<CreatureObject>(this));
    Child<SceneObject> bip{"Bip001", optional}, root{"root", optional}; // one of them is the model's skeleton
    Ptr<SceneObject> socketItem;
    Action<> moveStopHandler;

    Ptr<ClipPlayer> anim;
    std::vector<std::string> animClipIdles{""}; // the first is the main idle clip
    std::string animClipWalk, animClipRun;
    bool autoIdle = false;
    float walkSpeed = 0, runSpeed = 0, runThreshold = 0, walkThreshold = 0;
    int idleIndex = 0;
    double nextIdleCheckAt = 0;
};

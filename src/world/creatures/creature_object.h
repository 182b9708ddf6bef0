#pragma once
#include "world/creatures/creature_state.h"
#include "world/objects/physical_object.h"

class ClipPlayer;
class ClipState;

// A small figure that the server knows nothing of: a worker, a bird. Its owner sends it about; it chooses between
// walking, running and standing by itself. Clips that it was not told of are not played.
class CreatureObject final : public FieldObject {
public:
    NESTED_ENUM(InternalAnimState, None, Idle, Walk, Run, Custom)
    static constexpr float crossFadeTime = 0.2f;
    InternalAnimState animState = InternalAnimState::None;
    bool passesObstacles = false;

    // A model without clips of its own gets those of the template "Animations/" + animSetName. Forgets all Set... below.
    void InitAnimation(int bundleNumber, const std::string& animSetName);
    void ResetAnimParams();
    void SetAnimIdle(std::string clipName, bool autoIdle); // autoIdle: it goes back to this clip by itself
    void SetAnimExtraIdle(std::string clipName);           // one more that it plays now and then while it stands
    void SetAnimWalk(std::string clipName, float walkSpeed);
    // It begins to run with more than runThreshold to go, and walks again with less than walkThreshold.
    void SetAnimRun(std::string clipName, float runSpeed, float runThreshold, float walkThreshold);

    // Both give the seconds after which the next clip may begin; 0 for a clip that it doesn't have.
    float PlayAnimation(const std::string& clipName); // in place of standing idle
    float ChangeAnimation(const std::string& clipName, bool reset);
    Ref<ClipState> GetAnimationClip(const std::string& clipName) const;
    void SetIdleState(int index);
    void SetNextIdleTime();
    int IdleIndex() const { return idleIndex; }

    void MoveTo(Vec2 pos, Action<> stopHandler); // the handler is called once it stands; an earlier one is dropped
    void StopMove();
    bool IsStopState() const { return distanceToStop == 0; }

    void ChangeState(Ref<CreatureState> state); // null: none
    void ChangeState(Routine routine, int tag);
    E_CREATURE_STATE GetCurrentState() const;
    int GetCurrentStateTag() const { return stateManager->GetCurrentStateTag(); }

    // Hangs an item on the first bone whose name ends so. Null when there is no such bone or item.
    Ptr<SceneObject> EquipSocketItem(const std::string& socketName, int bundleNumber, const std::string& resName);
    void UnequipSocketItem(); // the last one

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
    Child<SceneObject> bip{"Bip001", optional}, root{"root", optional}; // its skeleton is one of them
    Ptr<SceneObject> socketItem;
    Action<> moveStopHandler;

    Ptr<ClipPlayer> anim;
    std::vector<std::string> animClipIdles{""}; // the first is the main one
    std::string animClipWalk, animClipRun;
    bool autoIdle = false;
    float walkSpeed = 0, runSpeed = 0, runThreshold = 0, walkThreshold = 0;
    int idleIndex = 0;
    double nextIdleCheckAt = 0;
};

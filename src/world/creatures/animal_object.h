#pragma once
#include "foundation/states/state_manager.h"
#include "world/objects/model_holder.h"

class ClipPlayer;
class TraitRoutineQ;

NAMED_ENUM(E_ANIMAL_STATE, NONE, IDLE, GUARD, WALK, RUN, DISAPPEAR, KICKSUCCESS)

// The holder "+Animal" of a wild animal. Its model fades in; then it decides once a second whether to look around or to
// stroll to a cell just beyond its slot.
class AnimalObject final : public ModelHolder {
public:
    void SetResourceInfo(const Blueprint::Animal& row, int slot);
    float WalkSpeed() const { return walkSpeed; }
    float RunSpeed() const { return runSpeed; }

    E_ANIMAL_STATE GetCurrentState() const;                     // IDLE while it has none
    void ChangeState(E_ANIMAL_STATE state, bool reset = false); // one that disappears changes no more
    // These two wait until it has faded in.
    void EnqueueChangeState(E_ANIMAL_STATE state);
    void EnqueueIdleState(); // it stops, looks around, and roams only when it is next switched on
    void StopWander();

    bool HasSomewhereToGo() const { return DistanceToStop() > 0.0001f; }
    float ChangeAnimation(const std::string& animName, bool reset); // the seconds until the next clip; 0: no such clip
    static Vec2 GetRadomLogicPos(GridPos gridPos);                  // one to three cells further, along both axes
    void InitShadow();                                              // as the quality setting says

    void Awake() override;
    void OnEnable() override;
    void Update() override;

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;
    bool CheckCollision(Vec2& next_target_pos, float move_delta, Vec2& next_logic_pos, int layer_mask) override;
    void UpdateState(bool forced);
    Routine Appear();
    Routine Wander();
    void SetOutFor(Vec2 place);

    const Ref<StateManager> stateManager = New<StateManager>();
    Ptr<TraitRoutineQ> routineQ; // waits for the model
    Ptr<ClipPlayer> modelAnim;
    Ptr<SceneObject> fxShadow;
    Ptr<Running> wandering;
    std::string boneName; // of its set of clips
    int slotID = 0;
    float walkSpeed = 0, runSpeed = 0;
};

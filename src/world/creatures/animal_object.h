#pragma once
#include "foundation/states/state_manager.h"
#include "world/objects/model_holder.h"

class ClipPlayer;
class TraitRoutineQ;

NAMED_ENUM(E_ANIMAL_STATE, NONE, IDLE, GUARD, WALK, RUN, DISAPPEAR, KICKSUCCESS)

// A wild animal in the scene, from the template "+Animal". Its model fades in. While the animal is idle, it decides
// once a second whether to look around or to stroll to a cell just beyond its slot.
class AnimalObject final : public ModelHolder {
public:
    void SetResourceInfo(const Blueprint::Animal& row, int slot);
    float WalkSpeed() const { return walkSpeed; }
    float RunSpeed() const { return runSpeed; }

    E_ANIMAL_STATE GetCurrentState() const;                     // IDLE if the animal has no state
    void ChangeState(E_ANIMAL_STATE state, bool reset = false); // does nothing while the animal is disappearing
    // These two functions wait until the animal has faded in.
    void EnqueueChangeState(E_ANIMAL_STATE state);
    void EnqueueIdleState(); // the animal stops, looks around, and roams again only when it is next enabled
    void StopWander();

    bool HasSomewhereToGo() const { return DistanceToStop() > 0.0001f; }
    float ChangeAnimation(const std::string& animName, bool reset); // the seconds until the next clip; 0: no such clip
    static Vec2 GetRadomLogicPos(GridPos gridPos); // a position one to three cells from gridPos, along both axes
    void InitShadow();                             // creates or removes the shadow, as the quality setting requires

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
    void TryWalkTo(Vec2 place);

    const Ref<StateManager> stateManager = New<StateManager>();
    Ptr<TraitRoutineQ> routineQ; // paused until the model is loaded
    Ptr<ClipPlayer> modelAnim;
    Ptr<SceneObject> fxShadow;
    Ptr<Running> wandering;
    std::string boneName; // the name of the animal's set of clips
    int slotID = 0;
    float walkSpeed = 0, runSpeed = 0;
};

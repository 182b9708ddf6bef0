#pragma once
#include "engine/object/date_time.h"
#include "foundation/states/state_manager.h"
#include "world/objects/model_holder.h"
#include "world/production/ranches/livestock_species.h"

class AnimalEye;
class ClipPlayer;
class TraitRoutineQ;

NAMED_ENUM(E_LIVESTOCK_STATE, NONE, IDLE, WALK, RUN, HUNGRY, PRODUCED, HARVEST)

// The holder "+Animal" of livestock. The time of its product says what it shows: none, it is hungry; one ahead, it
// strolls about its ranch; one past, it has its product. What is enqueued waits for the model, and while this is off.
class LivestockObject final : public ModelHolder {
public:
    void SetResourceInfo(const Blueprint::Livestock& row, const LivestockSpecies& kind, int32_t homeRanchNo);
    const LivestockSpecies& Species() const { return *species; }
    int32_t RanchNo() const { return ranchNo; }
    float WalkSpeed() const { return walkSpeed; }
    float RunSpeed() const { return runSpeed; }

    void SetLivestockState(DateTime productAt); // shown with the next update; when that time comes, it updates itself
    void EnqueueUpdateState(bool forced);
    void OnGather();                           // enqueues the harvest, after which it updates itself
    void InitShadow();                         // as the quality setting says
    E_LIVESTOCK_STATE GetCurrentState() const; // IDLE while it has none

    // For its states, once it has its model.
    void UpdateState(bool reset);
    void ChangeState(E_LIVESTOCK_STATE state, bool reset = false);
    void SetLook(const LivestockSpecies::Look& look);
    float ChangeAnimation(const std::string& clip, float normalizedTime = 0); // the seconds until the next may begin
    float TimeInClip(const std::string& clip) const; // since its round has begun; 0: it doesn't play
    bool HasSomewhereToGo() const { return DistanceToStop() > 0.0001f; }
    int GetEye() const; // 0 without eyes
    void SetEye(int eyeIndex);

    static constexpr float CrossFadeTime = 0.3f;
    static constexpr float SniffsFrom = 0.76666665f, SniffsUntil = 2; // seconds into the walk of those that forage

    void Awake() override;
    void Start() override;
    void OnEnable() override;
    void Update() override;
    void Move(float speed) override; // it turns first, and would else walk sideways

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;
    bool CheckCollision(Vec2&, float, Vec2&, int) override { return false; } // its ranch has chosen a free way
    void SetOutfit(std::string_view shownParts);
    Routine Wander();
    void StopWander();
    float Sniff(); // on the spot, from now on; the seconds that it takes

    const Ref<StateManager> stateManager = New<StateManager>();
    const LivestockSpecies* species = nullptr;
    Ptr<TraitRoutineQ> routineQ;
    Ptr<ClipPlayer> modelAnim;
    Ptr<AnimalEye> eyes; // null: the model has none
    Ptr<SceneObject> fxShadow;
    Ptr<Running> wandering;
    std::string boneName; // of its set of clips
    int32_t ranchNo = 0;
    float walkSpeed = 0, runSpeed = 0;
    DateTime produceAt;
};

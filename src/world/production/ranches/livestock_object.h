#pragma once
#include "engine/object/date_time.h"
#include "foundation/states/state_manager.h"
#include "world/objects/model_holder.h"
#include "world/production/ranches/livestock_species.h"

class AnimalEye;
class ClipPlayer;
class TraitRoutineQ;

NAMED_ENUM(E_LIVESTOCK_STATE, NONE, IDLE, WALK, RUN, HUNGRY, PRODUCED, HARVEST)

// A ranch animal in the scene, from the template "+Animal". What it does depends on when its product is due: without a
// due time it is hungry, before that time it strolls about its ranch, and afterwards it has its product. Queued actions
// wait until the model is loaded and the object is active.
class LivestockObject final : public ModelHolder {
public:
    void SetResourceInfo(const Blueprint::Livestock& row, const LivestockSpecies& kind, int32_t homeRanchNo);
    const LivestockSpecies& Species() const { return *species; }
    int32_t RanchNo() const { return ranchNo; }
    float WalkSpeed() const { return walkSpeed; }
    float RunSpeed() const { return runSpeed; }

    // Sets when the product is due. The next update shows the change. At `productAt`, the animal updates itself.
    void SetLivestockState(DateTime productAt);
    void EnqueueUpdateState(bool forced);
    void OnGather();                           // queues the harvest animation, after which the animal updates itself
    void InitShadow();                         // adds or removes the shadow, depending on the quality settings
    E_LIVESTOCK_STATE GetCurrentState() const; // IDLE while the animal has no state

    // Used by the animal's states. These functions need a loaded model.
    void UpdateState(bool reset);
    void ChangeState(E_LIVESTOCK_STATE state, bool reset = false);
    void SetLook(const LivestockSpecies::Look& look);
    // Plays a clip. Returns how many seconds to wait before the next one.
    float ChangeAnimation(const std::string& clip, float normalizedTime = 0);
    float TimeInClip(const std::string& clip) const; // seconds in the clip's current loop; 0: the clip isn't playing
    bool HasSomewhereToGo() const { return DistanceToStop() > 0.0001f; }
    int GetEye() const; // 0 if the model has no eyes
    void SetEye(int eyeIndex);

    static constexpr float CrossFadeTime = 0.3f;
    // The part of the walk clip, in seconds, where foraging species stop to sniff.
    static constexpr float SniffsFrom = 0.76666665f, SniffsUntil = 2;

    void Awake() override;
    void Start() override;
    void OnEnable() override;
    void Update() override;
    void Move(float speed) override; // the animal turns first, otherwise it would walk sideways

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;
    bool CheckCollision(Vec2&, float, Vec2&, int) override { return false; } // the ranch only chooses free paths
    void SetOutfit(std::string_view shownParts);
    Routine Wander();
    void StopWander();
    float PlaySniff(); // sniffs on the spot; returns how many seconds that takes

    const Ref<StateManager> stateManager = New<StateManager>();
    const LivestockSpecies* species = nullptr;
    Ptr<TraitRoutineQ> routineQ;
    Ptr<ClipPlayer> modelAnim;
    Ptr<AnimalEye> eyes; // null: the model has none
    Ptr<SceneObject> fxShadow;
    Ptr<Running> wandering;
    std::string boneName; // the name of the animal's set of clips
    int32_t ranchNo = 0;
    float walkSpeed = 0, runSpeed = 0;
    DateTime produceAt;
};

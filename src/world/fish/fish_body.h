// What all kinds of fish have in common: those at a fishing rod, in the wild and in the aquarium.
#pragma once
#include "engine/render/color.h"
#include "foundation/states/state_manager.h"
#include "world/objects/model_holder.h"

class ClipPlayer;
class FishBody;
class TraitRoutineQ;

// A state of a fish. Create a new object each time a state is entered. Derive states from FishStateOf.
class FishStateBase : public StateBaseEx {
public:
    using StateBaseEx::StateBaseEx;
    virtual void SetFish(Ptr<FishBody> owner) = 0;
};

template<class Body> class FishStateOf : public FishStateBase {
public:
    template<class Id> explicit FishStateOf(Id id) : FishStateBase(int(id)) {}
    void SetFish(Ptr<FishBody> owner) final { fish = As<Body>(owner); }

protected:
    Ptr<Body> fish;
};

// A fish in the scene, from the template "+Fish". It swims straight to its target, through all obstacles. It doesn't
// move until its model is loaded. Then EnterFirstState is called, which replaces any state that was set before.
class FishBody : public ModelHolder {
public:
    static constexpr float StoppedDistance = 0.0001f; // a fish this close to its target has arrived
    static constexpr char SwimClip[] = "walk01", DriftClip[] = "idle01", CaughtClip[] = "catch01";

    float walkSpeed = 1, runSpeed = 3;
    float animSpeed = 1; // a change only affects clips that start later

    void SetSpecies(const Blueprint::Fish& row); // called before the first frame

    void ChangeState(Ref<FishStateBase> state);        // does nothing if the fish is already in that state
    void EnqueueChangeState(Ref<FishStateBase> state); // waits for earlier requests, and until the model is loaded
    float GetCurrentFishStateTime() const;             // seconds since the state began; 0: the fish has no state

    // Returns how many seconds to wait before the next clip, or 0 if the model isn't loaded or doesn't have the clip.
    // `normalizedTime` (0 to 1) is where the clip starts.
    float ChangeAnimation(const std::string& animName, bool reset, float normalizedTime = 0);
    void PlayAnim(); // plays the last requested clip, unless a clip is already playing
    void StopAnim();
    void SetColor(Color color); // such as GameConfig::Contents::FishColorInWater
    void SetAlpha(float alpha);

    void PlaceAt(Vec3 place); // moves the fish there immediately
    void Move(float speed) override;
    bool HasSomewhereToGo() const { return DistanceToTarget() > StoppedDistance; }

    void Awake() override;
    void OnEnable() override;
    void Update() final;

protected:
    virtual void EnterFirstState() = 0; // called when the model is loaded; sets its look and enters the first state
    virtual void UpdateFish();          // called every frame; updates the state and shows the new position
    void StepState() { stateManager->Update(); }
    int StateID() const; // 0: the fish has no state
    void OnFreeResource() override;

private:
    void OnModelLoaded() final;

    const Ref<StateManager> stateManager = New<StateManager>();
    Ptr<TraitRoutineQ> routineQ;
    Ptr<ClipPlayer> modelAnim;
    std::string currentAnimName;
};

// A fish that has come to the cork of a fishing rod, in open water or in the pond.
class FishAtCork : public FishBody {
public:
    Ptr<SceneObject> corkObject; // null once the rod is destroyed

    void SetWakeVisible(bool on) { fx_move->SetActive(on); }
    void ShowOutOfWater();                  // shows the fish in its own colours, without the wake and the glow
    void PlaySwimming(float turnSpeed = 3); // restarts the swimming clip and shows the wake
    // Returns the point `radius` away from the cork on the fish's side, or `degrees` further round.
    Vec3 PointBesideCork(float radius, float degrees = 0) const;
    void StepAroundCork(float radius, float speed); // moves the fish one step; called every frame

protected:
    void LoadFX();
    Ptr<SceneObject> fx_move, fx_stream; // inactive at first
    Ptr<SceneObject> glow;               // makes the fish visible at night
};

// The fish appears and swims a short way towards the cork.
class FishStateComing : public FishStateOf<FishAtCork> {
public:
    template<class Id> explicit FishStateComing(Id id) : FishStateOf(id) {}
    void Update() override;

protected:
    void ComeFrom(Vec3 start);
    virtual void OnNearCork() = 0;
};

// The fish swims off and fades out. Then OnGone is called.
class FishStateLeaving : public FishStateOf<FishBody> {
public:
    // dueToLifetime: the fish's time is up, and it swims on. Otherwise, it turns round.
    template<class Id> FishStateLeaving(Id id, bool dueToLifetime) : FishStateOf(id), dueToLifetime(dueToLifetime) {}
    void Enter() override;
    void Update() override;

protected:
    virtual void OnGone() = 0;

private:
    const bool dueToLifetime;
};

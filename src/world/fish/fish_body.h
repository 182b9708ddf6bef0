// What all kinds of fish share: those at a float, in the pond, in the wild and in the aquarium.
#pragma once
#include "engine/render/color.h"
#include "foundation/states/state_manager.h"
#include "world/objects/model_holder.h"

class ClipPlayer;
class FishBody;
class TraitRoutineQ;

// One visit of a fish's state. The kinds derive from FishStateOf.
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

// On the holder "+Fish". It swims straight to its target, through everything. Nothing moves until its model is loaded;
// the kind then enters its first state, which takes the place of any that was entered before.
class FishBody : public ModelHolder {
public:
    static constexpr float StoppedDistance = 0.0001f; // with no more than this to go, it has arrived
    static constexpr char SwimClip[] = "walk01", DriftClip[] = "idle01", CaughtClip[] = "catch01";

    float walkSpeed = 1, runSpeed = 3;
    float animSpeed = 1; // of the clips that it starts from now on

    void SetSpecies(const Blueprint::Fish& row); // before its first frame

    void ChangeState(Ref<FishStateBase> state);        // to the one that it is in: nothing happens
    void EnqueueChangeState(Ref<FishStateBase> state); // in its turn, and not before the model is loaded
    float GetCurrentFishStateTime() const;             // 0 without a state

    // Gives the seconds after which the next clip may begin; 0 without a model. `normalizedTime`: where it begins.
    float ChangeAnimation(const std::string& animName, bool reset, float normalizedTime = 0);
    void PlayAnim(); // the clip that was asked for last, unless one plays
    void StopAnim();
    void SetColor(Color color); // such as GameConfig::Contents::FishColorInWater
    void SetAlpha(float alpha);

    void PlaceAt(Vec3 place); // at once
    void Move(float speed) override;
    bool HasSomewhereToGo() const { return DistanceToTarget() > StoppedDistance; }

    void Awake() override;
    void OnEnable() override;
    void Update() final;

protected:
    virtual void OnArrive() = 0; // the model is loaded: the kind's look, and its first state
    virtual void Swim();         // a frame: the state's step, and what it has moved is shown
    void StepState() { stateManager->Update(); }
    int StateID() const; // 0: none
    void OnFreeResource() override;

private:
    void OnModelLoaded() final;

    const Ref<StateManager> stateManager = New<StateManager>();
    Ptr<TraitRoutineQ> routineQ;
    Ptr<ClipPlayer> modelAnim;
    std::string currentAnimName;
};

// A fish that has come to a float, in open water or in the pond.
class FishAtCork : public FishBody {
public:
    Ptr<SceneObject> corkObject; // gone when the rod is

    void ShowWake(bool on) { fx_move->SetActive(on); }
    void LeaveWater();                // in its own colours, without wake and glow
    void SwimOn(float turnSpeed = 3); // with its clip from the start, and its wake
    // The point at that distance from the cork on the fish's side, or so many degrees further round.
    Vec3 BesideCork(float radius, float degrees = 0) const;
    void CircleCork(float radius, float speed); // one step of a frame

protected:
    void LoadFX();
    Ptr<SceneObject> fx_move, fx_stream; // off at first
    Ptr<SceneObject> glow;               // by which it is seen at night
};

// The fish comes into view a little before the cork.
class FishStateComing : public FishStateOf<FishAtCork> {
public:
    template<class Id> explicit FishStateComing(Id id) : FishStateOf(id) {}
    void Update() override;

protected:
    void ComeFrom(Vec3 start);
    virtual void OnNear() = 0;
};

// The fish swims off and fades; the kind says how it ends.
class FishStateLeaving : public FishStateOf<FishBody> {
public:
    // dueToLifetime: it swims on. Else it has been frightened, and turns round.
    template<class Id> FishStateLeaving(Id id, bool dueToLifetime) : FishStateOf(id), dueToLifetime(dueToLifetime) {}
    void Enter() override;
    void Update() override;

protected:
    virtual void OnGone() = 0;

private:
    const bool dueToLifetime;
};

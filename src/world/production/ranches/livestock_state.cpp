/*
 * Implements the states of a ranch animal. Entering a state sets the look and starts a clip; the
 * updates of the moving states, of idling and of the harvest decide when to change to another one.
 * Idle, walk and run follow the distance to the goal, and the harvest hands over to the animal's
 * UpdateState when its time is up. Hungry and produced have no update, so they last until the
 * animal itself changes the state.
 */
#include "world/production/ranches/livestock_state.h"
#include "foundation/math/random.h"
#include "world/production/ranches/livestock_object.h"
#include <stdexcept>

namespace {
// Both comparisons with this limit are strict, so at exactly 4 an animal keeps its gait.
constexpr float LivestockRunsBeyond = 4; // animals run only while they have more than this distance left to go

// Returns a random starting position for a clip, so that the animals of a herd don't move in sync.
float RandomClipStart() { return Random::Range(0.f, 0.8f); }

struct LivestockStateIdle final : LivestockState {
    void Enter() override {
        livestock->SetLook(livestock->Species().idle);
        // Foraging species get no idle clip here. Their walk clip goes on, or the Wander routine
        // makes them sniff.
        if (!livestock->Species().forages) livestock->ChangeAnimation("idle01", RandomClipStart());
    }
    void Update() override {
        if (livestock->HasSomewhereToGo()) livestock->ChangeState(E_LIVESTOCK_STATE::WALK);
    }
};

struct LivestockStateWalk final : LivestockState {
    void Enter() override {
        livestock->SetLook(livestock->Species().walk);
        // This must be read before ChangeAnimation, which starts the clip. A clip that is already
        // running keeps its position, so the walk doesn't jump; only a new one starts at random.
        const bool goesOn = livestock->TimeInClip("walk01") > 0;
        livestock->ChangeAnimation("walk01", goesOn ? 0 : RandomClipStart());
    }
    void Update() override {
        // Returns right after a change of state, because the rest of the update belongs to the
        // state that has just been left.
        if (!livestock->HasSomewhereToGo()) return livestock->ChangeState(E_LIVESTOCK_STATE::IDLE);
        if (livestock->Species().runs && livestock->DistanceToStop() > LivestockRunsBeyond)
            return livestock->ChangeState(E_LIVESTOCK_STATE::RUN);
        // The animal stands still during the sniffing part of the clip, otherwise it would slide
        // along with its head down.
        if (!IsSniffing()) livestock->Move(livestock->WalkSpeed());
    }
    // Returns whether the walk clip has reached the part with sniffing. The clip continues from one walk to the next.
    bool IsSniffing() const {
        // Other species get 0, which lies outside the range. A foraging animal stops at 1.5
        // seconds, for example, and walks on at 2.1.
        const float time = livestock->Species().forages ? livestock->TimeInClip("walk01") : 0;
        return time > LivestockObject::SniffsFrom && time <= LivestockObject::SniffsUntil;
    }
};

struct LivestockStateRun final : LivestockState {
    void Enter() override {
        // Running has no look of its own and shares that of walking.
        livestock->SetLook(livestock->Species().walk);
        livestock->ChangeAnimation("run01");
    }
    void Update() override {
        if (!livestock->HasSomewhereToGo()) return livestock->ChangeState(E_LIVESTOCK_STATE::IDLE);
        // A run ends in a walk for the last stretch, from which the walk state goes to idle.
        if (livestock->DistanceToStop() < LivestockRunsBeyond) return livestock->ChangeState(E_LIVESTOCK_STATE::WALK);
        livestock->Move(livestock->RunSpeed());
    }
};

struct LivestockStateHungry final : LivestockState {
    void Enter() override {
        livestock->SetLook(livestock->Species().hungry);
        livestock->ChangeAnimation("hungry01", RandomClipStart());
    }
};

struct LivestockStateProduced final : LivestockState {
    void Enter() override {
        livestock->SetLook(livestock->Species().produced);
        livestock->ChangeAnimation("produce01", RandomClipStart());
    }
};

struct LivestockStateHarvest final : LivestockState {
    void Enter() override {
        livestock->SetLook(livestock->Species().harvest);
        length = livestock->ChangeAnimation("complete01");
        // The returned wait leaves time to fade into the next clip. Adding the fade time lets
        // foraging species play the clip to its end.
        if (livestock->Species().forages) length += LivestockObject::CrossFadeTime;
    }
    void Update() override {
        auto& blinks = livestock->Species().harvestBlinks;
        // The blinks must be sorted by time, because the loop stops at the first that isn't due.
        // After a long frame it catches up: with blinks at 0.5 and 1 second and an update at 1.1,
        // both are applied and the second one's eye remains.
        for (; blinked < blinks.size() && StateTime() > blinks[blinked].at; ++blinked)
            livestock->SetEye(blinks[blinked].eye);
        // The reset is required: without it, UpdateState would return early for a foraging animal
        // that is still in HARVEST.
        if (StateTime() > length) livestock->UpdateState(/*reset=*/true);
    }
    float length = 0;
    // The index of the next blink. It starts at 0 for each harvest, because Create makes a new
    // state object every time.
    size_t blinked = 0;
};

Ref<LivestockState> NewLivestockState(E_LIVESTOCK_STATE id) {
    switch (id) {
    case E_LIVESTOCK_STATE::IDLE: return New<LivestockStateIdle>();
    case E_LIVESTOCK_STATE::WALK: return New<LivestockStateWalk>();
    case E_LIVESTOCK_STATE::RUN: return New<LivestockStateRun>();
    case E_LIVESTOCK_STATE::HUNGRY: return New<LivestockStateHungry>();
    case E_LIVESTOCK_STATE::PRODUCED: return New<LivestockStateProduced>();
    case E_LIVESTOCK_STATE::HARVEST: return New<LivestockStateHarvest>();
    // NONE and unknown values end up here.
    default: throw std::invalid_argument("livestock can't be in the state " + Name(id));
    }
}
}

Ref<LivestockState> LivestockState::Create(E_LIVESTOCK_STATE id, Ptr<LivestockObject> livestock) {
    auto state = NewLivestockState(id);
    // GetCurrentState converts this ID back to the enum. Both fields are set after construction,
    // so a state can use them from Enter on, but not in its constructor.
    state->ID = int(id);
    state->livestock = livestock;
    return state;
}

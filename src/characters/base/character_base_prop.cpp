// How a character takes a place on a prop and gets off it again.
#include "characters/base/character_base.h"
#include "characters/presence/character_net_sync.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/props/character_state_lie.h"
#include "characters/states/props/character_state_play.h"
#include "characters/states/props/character_state_sit.h"
#include "core/game/game_manager.h"
#include "requests/social/peer_routes.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/effects/prop_effects.h"
#include "world/objects/go_helper.h"
#include "world/traits/trait_routine_q.h"

// Puts a character on a prop and gets it off again before another action runs. OccupyProp records
// how the prop stood, so that GetEndActionPoint can find the way off even if the prop is moved
// later. ReleasePropAndDoAction decides by the character's state: it runs the action directly,
// refuses, or starts the ending that fits the prop and passes the action along. An action that
// runs goes through CallAfterReleasePropHandler. The range test in IsPropAttachedState depends on
// the order of the values in E_CHARACTER_STATE.
static bool IsPropAttachedState(E_CHARACTER_STATE s) {
    using enum E_CHARACTER_STATE;
    return (s >= SIT_IDLE && s <= COPLAY_END) || s == BEAUTY_WAIT;
}

// BEAUTY_WAIT is named here and in IsPropAttachedState, because a state has to pass both tests
// before an ending can start.
static bool IsPropDetachableState(E_CHARACTER_STATE s) {
    using enum E_CHARACTER_STATE;
    return s == SIT_IDLE || s == LIE_IDLE || s == PLAY_IDLE || s == NPLAY_IDLE || s == COPLAY_HOLD ||
           s == COPLAY_IDLE || s == COPLAY_START || s == BEAUTY_WAIT;
}

static bool IsPropStartState(E_CHARACTER_STATE s) {
    using enum E_CHARACTER_STATE;
    return s == SIT_START || s == LIE_START || s == PLAY_START || s == NPLAY_START || s == COPLAY_READY;
}

bool CharacterBase::OccupyProp(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint) {
    // Kept apart from the pointer, since the prop may be destroyed. UnoccupyProp then still knows
    // that it has to turn the root collider on again.
    occupying = true;
    occupyingProp = traitActionPoint;
    occupyingPropPosition = traitActionPoint->object->WorldPosition();
    // Only the heading is recorded, so a tilt of the prop isn't noticed by IsPropTransformChanged.
    occupyingPropEulerAngles = {0, traitActionPoint->object->WorldAngles().y, 0};
    ActivateRootCollider(false);
    return traitActionPoint->OccupySocket(this, actionPoint);
}

void CharacterBase::UnoccupyProp() {
    if (!occupying) return;
    // Cleared first, so that a nested call from UnoccupySocket returns at the check above.
    occupying = false;
    if (occupyingProp) occupyingProp->UnoccupySocket(this);
    occupyingProp = nullptr;
    ActivateRootCollider(true);
}

bool CharacterBase::IsPropTransformChanged(Ptr<TraitPropActionPoint> traitActionPoint) const {
    auto prop = traitActionPoint->object;
    // The limit is for the squared distance, so it means a shift of 0.00001.
    return SqrLength(prop->WorldPosition() - occupyingPropPosition) > 1e-10f ||
           std::abs(WrapAngle(prop->WorldAngles().y - occupyingPropEulerAngles.y)) > 1e-5f;
}

Pose CharacterBase::GetEndActionPoint(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint) const {
    if (!actionPoint) return {object->WorldPosition(), object->Angles()};
    // The prop may have been moved since: the point counts as it lay when the character came.
    auto prop = traitActionPoint->object;
    // If the prop had a heading of 0 and now has 90, the offset is turned by 0 - 90 = -90 and
    // added to the prop's old position. A point that now has a heading of 120 gets 120 - 90 + 0 =
    // 30.
    Vec3 was = occupyingPropEulerAngles;
    Vec3 offset = actionPoint->WorldPosition() - prop->WorldPosition();
    return {Turned(offset, was.y - prop->WorldAngles().y) + occupyingPropPosition,
        {was.x, WrapAngle(actionPoint->WorldAngles().y - prop->WorldAngles().y + was.y), was.z}};
}

bool CharacterBase::ReleasePropAndDoAction(Vec3 targetPos, Action<> actionHandler, int options) {
    bool fallOnGround = options & ReleasePropOptions::FallOnGround;
    // Reports success even without an action, since the character is free to move.
    auto runNow = [&] {
        if (actionHandler)
            CallAfterReleasePropHandler(GOAction<>::New(object)->OnLive(actionHandler), false, fallOnGround);
        return true;
    };
    auto state = GetCurrentCharacterState();
    if (!occupyingProp) UnoccupyProp(); // destroyed under the character
    if (!occupyingProp || !IsPropAttachedState(state)) return runNow();
    if (!IsPropDetachableState(state)) {
        // A state in between refuses the release. Only a start state can be cut short, and only if
        // the caller insists; the character then goes idle without an ending.
        if (!(options & ReleasePropOptions::MandatoryRelease) || !IsPropStartState(state)) return false;
        ChangeState(New<CharacterStateIdle>());
        return runNow();
    }

    Action<> released;
    if (actionHandler)
        released = [SELF, actionHandler, fallOnGround] {
            // Queued, so the action waits for a frame after the ending has reported the release.
            CallAfterReleasePropHandler(GOAction<>::New(object)->OnLive(actionHandler), true, fallOnGround);
        };
    bool sync = options & ReleasePropOptions::SendSync && GameManager->NetSync == NetSyncMode::Multi;
    // A function, so that a number is taken only when a message is really sent.
    auto syncID = [&] { return Get<CharacterNetSync>()->NextSyncId(); };
    auto prop = occupyingProp;
    auto end = prop->GetEndPoint(this, targetPos);
    if (As<TraitPropActionPointSit>(prop)) {
        if (sync) NetworkHelper::P2P::SendUnsit(syncID(), prop->GetDirection(end));
        return ChangeState(New<CharacterStateSitEnd>(prop, end, released));
    }
    if (As<TraitPropActionPointLie>(prop)) {
        if (sync) NetworkHelper::P2P::SendUnlie(syncID(), prop->GetDirection(end));
        return ChangeState(New<CharacterStateLieEnd>(prop, end, released));
    }
    auto together = prop->Get<TraitPropFXActorCoPlay>();
    // A shared play that is already ending sends no further message.
    if (sync && !(together && together->ending)) NetworkHelper::P2P::SendUnplay(syncID());
    if (auto play = prop->Get<TraitPropFXActorPlay>())
        return ChangeState(New<CharacterStatePlayEnd>(play, end, released, nullptr));
    if (auto play = prop->Get<TraitPropFXActorNPlay>())
        return ChangeState(New<CharacterStateNPlayEnd>(play, end, prop->GetOccupantIndex(this), released, nullptr));
    if (together) {
        // No state is changed here: Stop receives the callback and takes care of the rest.
        together->Stop(this, released);
        return true;
    }
    ChangeState(New<CharacterStateIdle>()); // a prop of no known kind: simply let go
    UnoccupyProp();
    return runNow();
}

void CharacterBase::CallAfterReleasePropHandler(Ref<GOAction<>> actionHandler, bool queue, bool fallOnGround) {
    if (queue) {
        auto q = Get<TraitRoutineQ>();
        q->EnqueueFrameDelay(1);
        // Calls the same method again without queuing, so the collider handling below is done when
        // the action runs.
        q->Enqueue(
            [SELF, actionHandler, fallOnGround] { CallAfterReleasePropHandler(actionHandler, false, fallOnGround); });
        return;
    }
    auto below = fallOnGround ? GOHelper::DetectBelowObject(object) : nullptr;
    if (!below) return actionHandler->Do();
    // These colliders stay off just while the action runs and have to be enabled again afterwards.
    GOHelper::DisableMoutableColliders(below);
    Guard("after release", [&] { actionHandler->Do(); });
    // The action may have destroyed the character.
    if (object) ForceUpdatePhysics();
    GOHelper::EnableMoutableColliders(below);
}

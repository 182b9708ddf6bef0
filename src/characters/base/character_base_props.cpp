// How a character takes a place on a prop and gets off it again.
#include "characters/attachments/character_shadow.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/character_net_sync.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/props/character_state_lie.h"
#include "characters/states/props/character_state_play.h"
#include "characters/states/props/character_state_sit.h"
#include "core/game/game_manager.h"
#include "engine/physics/collider.h"
#include "requests/social/peer_routes.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/action_points/trait_prop_fx_actor_co_play.h"
#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "world/effects/trait_prop_fx_actor_play.h"
#include "world/effects/trait_prop_fx_actor_swing.h"
#include "world/objects/go_helper.h"
#include "world/traits/trait_routine_q.h"

// ---- holding a place

bool CharacterBase::OccupyProp(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint) {
    // Changing to another prop frees the former place first, while a repeated call for the same
    // prop keeps it.
    if (occupyingProp != traitActionPoint) UnoccupyProp();
    // Reserved holds the place without a state on the prop. OnDisable, ReleaseLostProp and
    // StepOffProp look for InUse, which marks that there is such a state to leave.
    occupation = Occupation::Reserved;
    occupyingProp = traitActionPoint;
    occupyingPropPosition = traitActionPoint->object->WorldPosition();
    occupyingPropEulerAngles = traitActionPoint->object->WorldAngles();
    // StepOffProp puts the character back here if nothing else has placed it beside the prop.
    propEntry = (actionPoint ? actionPoint : object)->WorldPosition();
    ActivateRootCollider(false);
    return traitActionPoint->OccupySocket(this, actionPoint);
}

void CharacterBase::UnoccupyProp() {
    // Set to None first, so a nested call ends here. The pointer may be null because the prop was
    // destroyed; the collider still has to be turned on again.
    if (std::exchange(occupation, Occupation::None) == Occupation::None) return;
    if (auto prop = std::exchange(occupyingProp, nullptr)) prop->UnoccupySocket(this);
    ActivateRootCollider(true);
}

bool CharacterBase::StillOccupies(Ptr<TraitPropActionPoint> prop) {
    // The prop must also agree: it has to be active and still list the character among its
    // occupants.
    return occupyingProp == prop && GOHelper::IsActive(prop) && prop->GetOccupantIndex(this) >= 0;
}

void CharacterBase::ActivateRootCollider(bool active) {
    if (colliderOnRoot) colliderOnRoot->SetEnabled(active);
}

bool CharacterBase::IsPropTransformChanged(Ptr<TraitPropActionPoint> traitActionPoint) const {
    // The limit is squared, so a difference of 0.00001 counts. All three angles are compared, so a
    // tilt counts too.
    auto differ = [](Vec3 a, Vec3 b) { return SqrLength(a - b) >= 1e-10f; };
    auto prop = traitActionPoint->object;
    return differ(prop->WorldPosition(), occupyingPropPosition) ||
           differ(prop->WorldAngles(), occupyingPropEulerAngles);
}

Pose CharacterBase::GetEndActionPoint(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint) const {
    if (!actionPoint) return {object->WorldPosition(), object->Angles()};
    // Without an occupation, the recorded transform says nothing about this prop, so the point is
    // taken as it lies now.
    if (occupation == Occupation::None) return {actionPoint->WorldPosition(), actionPoint->WorldAngles()};
    auto prop = traitActionPoint->object;
    Vec3 was = occupyingPropEulerAngles;
    Vec3 offset = actionPoint->WorldPosition() - prop->WorldPosition();
    // Finds the point as if the prop hadn't moved. If the prop's heading was 90 and is now 180,
    // the offset is turned by -90, and a point with a heading of 200 gets 200 - 180 + 90 = 110.
    return {Turned(offset, was.y - prop->WorldAngles().y) + occupyingPropPosition,
        {was.x, WrapAngle(actionPoint->WorldAngles().y - prop->WorldAngles().y + was.y), was.z}};
}

// ---- the model on a prop

Pose CharacterBase::ModelPoseOn(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> socket) {
    constexpr float seatHeightOfClips = 0.42f, onTheFloor = 0.05f;
    Vec3 place = socket->WorldPosition();
    float floor = traitActionPoint->object->WorldPosition().y;
    bool marksSurface = As<TraitPropActionPointSeats>(traitActionPoint) && place.y > floor + onTheFloor;
    // A marked seat gives the height of the surface, so the model goes lower by the seat height of
    // the clips: a socket 0.5 above the floor puts it at 0.08. A socket only 0.03 up counts as
    // lying on the floor, and the model is placed at the prop's height.
    place.y = marksSurface ? place.y - seatHeightOfClips : floor;
    return {place, {0, socket->WorldAngles().y, 0}};
}

void CharacterBase::PlaceOnProp(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> socket) {
    Quat swungTo;
    auto swing = traitActionPoint->Get<TraitPropFXActorSwing>();
    // Puts the swing into its rest position, to find the seat there.
    if (swing) swungTo = std::exchange(swing->swingPart->rotation, {});
    Pose figure = ModelPoseOn(traitActionPoint, socket);
    SetPosition({figure.position.x, figure.position.z});
    SetHeight(traitActionPoint->object->WorldPosition().y);
    SetAngle(figure.eulerAngles.y);
    UpdateTargetDistances();
    ForceUpdatePhysics();
    // Has to come before the next line, because it clears the height of the root bone.
    ResetModelPose();
    // Only the model is raised or lowered; the character itself stays at the prop's height. With a
    // currentHeight of 0 and a figure at 0.08, the bone gets 0.08.
    if (rootBone) rootBone->position.y = figure.position.y - currentHeight;
    placedOnProp = true;
    if (!swing) return;
    // Measures the model against the swing at rest, before the next line turns the swing back. In
    // the other order, its momentary swing would become part of the stored offset.
    SwingModelWith(swing->swingPart);
    swing->swingPart->rotation = swungTo;
}

void CharacterBase::PlaceBesideProp(Vec3 position, float angle) {
    placedOnProp = false;
    ResetModelPose();
    SetPosition({position.x, position.z});
    // Keeps the angle from 0 up to 360 for inputs from -360 on: -90 becomes 270, and 450 becomes
    // 90.
    SetAngle(std::fmod(angle + 360, 360.f));
    UpdateTargetDistances();
    ForceUpdatePhysics();
}

void CharacterBase::SwingModelWith(Ptr<SceneObject> swingPart) {
    // Cleared before the check, so a call without a swing part also ends an earlier swinging.
    swinging = {};
    if (!rootBone || !swingPart) return;
    // Stored in the swing's own space, from which AfterUpdate works out the world pose again as
    // the swing moves.
    swinging = {swingPart, swingPart->ToLocal(rootBone->WorldPosition()),
        Inverse(swingPart->WorldRotation()) * rootBone->WorldRotation()};
}

void CharacterBase::AfterUpdate() {
    if (!swinging.part || !rootBone) return;
    rootBone->SetWorldPosition(swinging.part->ToWorld(swinging.position));
    rootBone->SetWorldRotation(swinging.part->WorldRotation() * swinging.rotation);
}

void CharacterBase::ResetModelPose() {
    // Without this, AfterUpdate would put the bone back on the swing and undo the reset.
    swinging = {};
    if (rootBone) ResetLocal(rootBone);
}

// ---- getting off

bool CharacterBase::ReleasePropAndDoAction(Vec3 targetPos, Action<> actionHandler, ReleasePropOptions options) {
    bool fallOnGround = HasAny(options, ReleasePropOptions::FallOnGround);
    // Must come before the state is read, because it may change that state to idle.
    ReleaseLostProp();
    auto state = GetCurrentCharacterState();
    if (occupyingProp && CharacterHelper::IsPropAttachedState(state)) {
        if (CharacterHelper::IsPropDetachableState(state)) {
            auto onReleased = [=, self = Ptr(this)] {
                // The character may be gone by the time the ending calls this.
                if (self) self->CallAfterReleasePropHandler(actionHandler, /*queue=*/true, fallOnGround);
            };
            bool tellPeers =
                HasAny(options, ReleasePropOptions::SendSync) && GameManager->NetSync == NetSyncMode::Multi;
            // If this succeeds, the action belongs to onReleased and mustn't run below as well.
            if (BeginToGetOff(targetPos, onReleased, tellPeers)) return true;
        } else if (!HasAny(options, ReleasePropOptions::MandatoryRelease) || !CharacterHelper::IsPropStartState(state))
            return false;
        // Reached from a start state that is cut short and from a prop without an ending of its
        // own. Neither has an ending to wait for, so the action follows directly.
        ChangeState(New<CharacterStateIdle>());
    }
    CallAfterReleasePropHandler(actionHandler, /*queue=*/false, fallOnGround);
    return true;
}

// Returns false if this kind of prop has no state for getting off.
bool CharacterBase::BeginToGetOff(Vec3 targetPos, Action<> onReleased, bool tellPeers) {
    auto prop = occupyingProp;
    auto end = prop->GetEndPoint(this, targetPos);
    // Null if peers needn't be told or if the character has no CharacterNetSync, which supplies
    // the number for each message.
    auto sync = tellPeers ? Get<CharacterNetSync>() : nullptr;
    if (As<TraitPropActionPointSit>(prop)) {
        if (sync) NetworkHelper::P2P::SendUnsit(sync->NextSyncID(), prop->GetDirection(end));
        return ChangeState(New<CharacterStateSitEnd>(prop, end, onReleased));
    }
    if (As<TraitPropActionPointLie>(prop)) {
        if (sync) NetworkHelper::P2P::SendUnlie(sync->NextSyncID(), prop->GetDirection(end));
        return ChangeState(New<CharacterStateLieEnd>(prop, end, onReleased));
    }

    auto alone = prop->Get<TraitPropFXActorPlay>();
    auto sideBySide = prop->Get<TraitPropFXActorNPlay>();
    auto together = prop->Get<TraitPropFXActorCoPlay>();
    bool endsAnyway = together && together->GetState() == TraitPropFXActorCoPlay::CoPlayState::End;
    // Checked before anything is sent, so the caller can fall back to idle without having told the
    // peers of an ending.
    if (!alone && !sideBySide && !together) return false;
    if (sync && !endsAnyway) NetworkHelper::P2P::SendUnplay(sync->NextSyncID());
    if (alone) return ChangeState(New<CharacterStatePlayEnd>(alone, end, onReleased, nullptr));
    if (sideBySide)
        return ChangeState(
            New<CharacterStateNPlayEnd>(sideBySide, end, prop->GetOccupantIndex(this), onReleased, nullptr));
    together->Stop(this, onReleased);
    return true;
}

void CharacterBase::CallAfterReleasePropHandler(Action<> actionHandler, bool queue, bool fallOnGround) {
    if (!actionHandler) return;
    if (queue) { // the action may change the state, which isn't allowed during a state change
        auto later = GetOrAdd<TraitRoutineQ>();
        // The queue works in order, so the delay has to be added before the call that it holds
        // back.
        later->EnqueueFrameDelay(1);
        later->Enqueue([=, self = Ptr(this)] {
            if (self) self->CallAfterReleasePropHandler(actionHandler, /*queue=*/false, fallOnGround);
        });
        return;
    }
    auto below = fallOnGround ? GOHelper::DetectBelowObject(object) : nullptr;
    if (!below) return actionHandler();
    GOHelper::DisableMoutableColliders(below);
    Guard("after release", [&] { actionHandler(); });
    // The action may have destroyed the character or the object below, so each is tested before it
    // is used.
    if (object) ForceUpdatePhysics();
    if (below) GOHelper::EnableMoutableColliders(below);
}

// ---- getting off immediately

// Frees the character's place on its prop for others. The character's own state can't change while it is disabled, so
// ReleaseLostProp ends that state in the first frame after the character is enabled again.
void CharacterBase::OnDisable() {
    // Read before UnoccupyProp, which resets it. Setting InUse again leaves a mark that a state
    // still has to be ended; a mere reservation needs none.
    bool wasOnProp = occupation == Occupation::InUse;
    UnoccupyProp();
    if (wasOnProp) occupation = Occupation::InUse;
}

void CharacterBase::ReleaseLostProp() {
    if (occupation == Occupation::None || StillOccupies(occupyingProp)) return;
    // A reservation has no state to end, so freeing the place is enough.
    if (occupation != Occupation::InUse) return UnoccupyProp();
    // The occupation is still InUse here, so StepOffProp can release it during this change.
    ChangeState(New<CharacterStateIdle>(), /*reset=*/true);
    auto [x, y] = CurrentGridPos();
    AvatarManager::Instance().MoveEverybodyOff({x, x, y, y}); // the prop may now stand where the character is
}

// Frees the prop and places the character beside it. Called when the character changes from a state on a prop to one
// that isn't. If it got off normally, most of this has already been done.
void CharacterBase::StepOffProp() {
    if (occupation == Occupation::InUse) UnoccupyProp(); // not if a handler has just reserved another place
    // If placedOnProp is already false, the character has been put beside the prop, and moving it
    // to propEntry would undo that.
    if (placedOnProp) PlaceBesideProp(propEntry, currentAngle);
    ResetModelPose();
    if (auto shadow = Get<CharacterShadow>()) shadow->ShowShadow();
}

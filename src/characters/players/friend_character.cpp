/*
 * Moves a friend's character by one behaviour at a time. Update runs the base class, then the
 * behaviour that `moveType` selects, which is Fixed at first. CatchUp and OnPathNotFound correct
 * the position from outside this cycle, and only warp to cells that CanFriendStandAt accepts.
 */
#include "characters/players/friend_character.h"
#include "characters/presence/character_net_sync_playback.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/character_state_walk.h"
#include "engine/object/component_type.h"
#include "foundation/log/log_channels.h"
#include "world/grid/grid_system.h"

COMPONENT(FriendCharacter, CharacterBase)

void FriendCharacter::Awake() {
    CharacterBase::Awake();
    moveType = MoveType::Fixed;
}

void FriendCharacter::Update() {
    CharacterBase::Update();
    // Checked after the base update, so that nothing below runs if the character lost its object
    // there.
    if (!object || GetCurrentCharacterState() == E_CHARACTER_STATE::INVALID) return;
    switch (moveType) {
    case MoveType::Fixed: CheckForIdleLookAt(followTarget); break;
    case MoveType::Waypoint: UpdateWaypoint(Time::delta); break;
    case MoveType::Follow: CheckForFollow(followTarget); break;
    case MoveType::Path: FollowPath(Time::delta); break;
    default: DCon::LogError("Not allowed move type: {0}", Name(moveType));
    }
    BecomeIdleAfterEmotion();
}

void FriendCharacter::CancelActions() {
    // The playback is flushed first, so that no queued route starts again after the path has been
    // stopped.
    Get<CharacterNetSyncPlayback>()->Flush();
    StopPathMove(/*lookAtCamera=*/false);
    ChangeState(New<CharacterStateIdle>());
    UnoccupyProp();
}

static bool CanFriendStandAt(Vec2 place, bool isOutdoor) {
    auto* cell = GridSystem::Instance().GetGrid(isOutdoor, GridPos(place));
    // A place without a grid cell is refused.
    return cell && cell->IsWalkable();
}

void FriendCharacter::CatchUp(Vec2 place) {
    constexpr float soonWalked = 2.5f;
    if (!CanFriendStandAt(place, isOutdoor)) return;
    CancelActions();
    // At a distance of 2 the character stays where it is, now idle. At 3 it warps.
    if (Length(place - currentPosition) > soonWalked) WarpTo(place);
}

void FriendCharacter::OnPathNotFound(Vec2 requestedTargetPos) {
    CharacterBase::OnPathNotFound(requestedTargetPos);
    if (CanFriendStandAt(requestedTargetPos, isOutdoor)) WarpTo(requestedTargetPos);
}

void FriendCharacter::CheckForFollow(Ptr<PhysicalObject> target) {
    // Update calls this repeatedly. Requiring IDLE keeps it from restarting a follow or
    // interrupting another state.
    if (!target || GetCurrentCharacterState() != E_CHARACTER_STATE::IDLE) return;
    CharacterStateFollow::BeginIfNeeded(
        *this, target, {.tooNear = 1, .tooFar = 2, .outOfSight = 8, .minDistance = 1.8f, .retargetDistance = 2.3f});
}

void FriendCharacter::CheckForIdleLookAt(Ptr<PhysicalObject> target) {
    using enum E_CHARACTER_STATE;
    if (target && !IsInState({FOLLOW, GIVE, TALKING})) WatchWhileNear(target);
}

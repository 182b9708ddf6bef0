/*
 * Moves characters through doors, onto the platform and along with a train or raft. A ride ends in
 * CharacterStateTrainRun, which hands its train to CharacterStateTrainGetOff when the train stops.
 * Each of the two puts the character in a valid place in Leave, because a ride or a walk can be
 * cut short.
 */
#include "characters/states/character_state_travel.h"
#include "characters/attachments/character_shadow.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "foundation/math/math_functions.h"
#include "requests/session/login_requests.h"
#include "world/grid/grid_system.h"
#include "world/landmarks/train.h"
#include "world/scene/warp.h"
#include <algorithm>
#include <array>

// ---- doors

void CharacterStateEnterWarp::Enter() {
    // The target lies beyond the warp, against its forward direction, so the character walks into
    // the door and not just up to it.
    character->UpdateTargetPosition(warp->GetPhysicPos() - warp->object->Forward());
    ChooseGait();
}

void CharacterStateEnterWarp::ChooseGait() {
    constexpr float walkFrom = 4.5f;
    // Update asks this every frame, so a running player slows to a walk for the last 4.5 units.
    // Other characters walk all the way.
    bool runs = IsPlayer() && character->runSpeed > 0 && character->DistanceToStop() > walkFrom;
    SetGait(runs ? Gait::Running : Gait::Walking);
}

void CharacterStateEnterWarp::Update() {
    constexpr float inTheDoor = 0.2f;
    ChooseGait();
    PlayFootsteps();
    character->Move(SpeedOfGait() * character->MoveSpeed());
    // `used` is set only once the player is in the door, because the tests before it fail first.
    // Later frames then don't trigger the warp again.
    if (character->DistanceToTarget() < inTheDoor && IsPlayer() && !std::exchange(used, true)) warp->OnWarp();
}

void CharacterStateOpenDoor::Enter() {
    if (auto shadow = character->Get<CharacterShadow>()) shadow->AttachToSpine();
}

void CharacterStateOpenDoor::Leave() {
    if (auto shadow = character->Get<CharacterShadow>()) shadow->ReleaseFromSpine();
}

// ---- the train

void CharacterStateTrainGetOn::Leave() { character->StandInPlace(); }

void CharacterStateTrainRun::Enter() {
    auto body = character->object;
    // Must be read before SetParent, since Leave needs the old parent.
    parent = body->Parent();
    body->SetParent(train->GetTrainSocket());
    body->position = {};
    body->SetWorldRotation({});
    character->onRiding = true;
    Play("idle01");
}

void CharacterStateTrainRun::Update() {
    if (train->trainState == Train::E_TRAIN_STATE::STOP) manager->ChangeState(New<CharacterStateTrainGetOff>(train));
}

void CharacterStateTrainRun::Leave() {
    character->object->SetParentInPlace(parent);
    character->onRiding = false;
    // Without a train there is no place to take from it, so only the parent and the flag are
    // restored.
    if (!train) return;
    character->SetPosition(train->GetPassengerLogicPos());
    character->SetHeight(train->GetPassengerHeight());
    character->UpdateTargetPosition(train->GetBoardingLogicPos());
}

// Returns a place with nobody on it, in front of it or behind it, so that no character hides another. After `mostLooks`
// tries, takes any place.
static Vec2 SpotOnPlatform(const Train& train) {
    constexpr int mostLooks = 10;
    Vec2 place = train.GetBoardingLogicPos();
    auto isTaken = [&] {
        GridPos cell = MathFunctions::GetGridPosByLogicPos(place);
        auto& avatars = AvatarManager::Instance();
        return std::ranges::any_of(
            std::array{-1, 0, 1}, [&](int depth) { return avatars.IsGridOccupied(cell.gridX, cell.gridY + depth); });
    };
    // Each call must be able to return another place for this to help. Nine places are checked at
    // most, and the tenth is taken unchecked.
    for (int looks = 1; looks < mostLooks && isTaken(); ++looks) place = train.GetBoardingLogicPos();
    return place;
}

void CharacterStateTrainGetOff::Enter() {
    // Kept for Leave, which may need it if the walk is interrupted. The train must still exist
    // here.
    spotOnPlatform = SpotOnPlatform(*train);
    character->SetPosition(train->GetPassengerLogicPos());
    character->UpdateTargetPosition(spotOnPlatform);
    character->ForceUpdatePhysics();
    SetGait(Gait::Walking);
}

void CharacterStateTrainGetOff::Update() {
    PlayFootsteps();
    character->Move(character->walkSpeed);
    if (!character->HasSomewhereToGo()) BecomeIdle();
}

void CharacterStateTrainGetOff::Leave() {
    // Something else may begin while the character is still on the rails. They are walled off, so the character would
    // never get away from there.
    const GridPos cell = character->CurrentGridPos();
    if (!GridSystem::Instance().IsWalkable(/*outdoor=*/true, cell.gridX, cell.gridY))
        character->SetPosition(spotOnPlatform);
    // Doesn't notify the server if the state only ends because the character is destroyed.
    if (IsPlayer() && character->On()) NetworkHelper::SendTownLoadFinished();
    character->onRiding = false;
}

// ---- a raft

void SailorStateIdle::Enter() {
    // Neither sailor state has a Leave, so the flag stays set while they alternate.
    character->onRiding = true;
    Play("idle01");
}

void SailorStateRowing::Enter() {
    character->onRiding = true;
    Play("row01");
}

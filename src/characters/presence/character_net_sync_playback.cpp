/*
 * Keeps the routes of another player in a queue of actions and runs them one at a time. Add and
 * Update lead to Playback, which hands the front route to BeginReplay. The route stays at the
 * front while it runs, and DequeueAndPlayback removes it when it ends. isReplaying tells whether
 * the front route is running, and replayNo ties a finish action to the route it was made for.
 */
#include "characters/presence/character_net_sync_playback.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/presence/route_replays.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/object/guard.h"
#include "protocol/facility.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/town.h"

COMPONENT(CharacterNetSyncPlayback, Component)

void CharacterNetSyncPlayback::Add(int64_t syncID, Ref<Record> route, bool spawnAction) {
    // Joining the last action doesn't call Playback, because Update picks the route up once those
    // before it are done. IDs 7, 7, 8 that arrive while the first is still queued make two
    // actions, with two routes and one.
    if (syncID != 0 && !payloads.empty() && payloads.back().syncID == syncID)
        return payloads.back().routes.push_back(route);
    payloads.push_back({syncID, spawnAction, {route}});
    Playback();
}

void CharacterNetSyncPlayback::PlaySpawnAction(const Orvo::SpawnAction& action) {
    auto add = [&](auto route) {
        if (route) Add(route->SyncId, route, /*spawnAction=*/true);
        return bool(route);
    };
    auto addFirstOf = [&](auto... routes) { return (add(routes) || ...); };
    Flush();
    add(action.UpdateState);
    addFirstOf(action.FieldDecoLie, action.FieldDecoSit, action.FieldDecoPlay, action.FurnitureLie, action.FurnitureSit,
        action.FurniturePlay, action.PondFishingCast, action.FacilitySit, action.FacilityLie, action.FacilityPlay);
}

void CharacterNetSyncPlayback::Flush() {
    // replayNo stays as it is. A finish action of the dropped route finds isReplaying false, or a
    // higher number once another route has started, so it can't end the wrong route.
    payloads.clear();
    isReplaying = false;
}

void CharacterNetSyncPlayback::Update() {
    started = true;
    Playback();
}

// Returns true if the next route can start. A character that is getting on or off a prop would refuse to move.
bool CharacterNetSyncPlayback::CanBegin() const {
    if (!started || isReplaying || payloads.empty() || !GameManager->IsTownActive()) return false;
    auto state = Get<CharacterBase>()->GetCurrentCharacterState();
    return !CharacterHelper::IsPropAttachedState(state) || CharacterHelper::IsPropDetachableState(state);
}

void CharacterNetSyncPlayback::Playback() {
    if (std::exchange(isInPlayback, true)) return; // called from the loop below, which continues
    while (CanBegin()) {
        SkipSuccessiveMoves();
        ReplayFirst();
    }
    isInPlayback = false;
}

void CharacterNetSyncPlayback::SkipSuccessiveMoves() {
    auto beginsWithMove = [](const SyncPayload& p) { return bool(As<Orvo::PositionMoveRoute>(p.routes.front())); };
    // Runs only while no route is running, so the front can be dropped. Of single moves with IDs
    // 4, 5 and 6, the first two go and 6 is walked.
    while (payloads.size() > 1 && payloads[0].routes.size() == 1 && beginsWithMove(payloads[0]) &&
           beginsWithMove(payloads[1]))
        payloads.pop_front();
}

void CharacterNetSyncPlayback::ReplayFirst() {
    isReplaying = true;
    ++replayNo;
    auto route = payloads.front().routes.front();
    Replay replay{Get<CharacterBase>(), payloads.front().spawnAction, GetContinueAction()};
    auto progress = ReplayProgress::Over; // stays like this if the replay fails
    Guard("another player's route", [&] { progress = BeginReplay(replay, route); });
    if (progress == ReplayProgress::Over) replay.finish();
}

void CharacterNetSyncPlayback::DequeueAndPlayback(bool inNextFrame) {
    // Without this check, a late call after Flush would read the front of an empty queue.
    if (!std::exchange(isReplaying, false)) return;
    SyncPayload& first = payloads.front();
    first.routes.pop_front();
    first.spawnAction = false;
    if (first.routes.empty()) payloads.pop_front();
    if (!inNextFrame) Playback();
}

// States call this action while they change. The next route may change the state again, so it waits for the next frame.
Action<> CharacterNetSyncPlayback::GetContinueAction() {
    return [self = Ptr(this), number = replayNo] {
        if (self && self->replayNo == number) self->DequeueAndPlayback(/*inNextFrame=*/true);
    };
}

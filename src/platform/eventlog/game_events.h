// Analytics events for fishing and the lemur game.
#pragma once
#include "platform/eventlog/action_log.h"

namespace Analytics {
// ---- fishing
void OnFishBookItemRewardCollect(
    int64_t residentID, List<Ref<Orvo::FishBookChangeBase>> changes, Ref<AssetArgs> assets);
// The resident and the fish are set as tags before the assets are handled; there is no separate
// Record call.
inline void OnFishingFillet(int64_t residentID, int32_t fishRef, Ref<AssetArgs> assets) {
    ActionLog(Source::FishingFillet).Tag(Key::ResidentID, residentID).Tag(Key::FishRef, fishRef).OnAssetChanged(assets);
}
void OnFishingPlay(int64_t residentID, Ref<EventLogArgs> args); // logs the first fish in the keepnet; 0 if it is empty
// The record names the resident first, then the same log handles changes to mail, quests and
// orders.
inline void OnPondFishingContestJoin(int64_t residentID, Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::PondFishingContestJoin).Record({{Key::ResidentID, residentID}}).OnNonAssetChanged(nonAssets);
}
// Record is called without pairs because the caller has no details to give beyond the event
// itself.
inline void OnPondFishingContestOpen(Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::PondFishingContestOpen).Record().OnNonAssetChanged(nonAssets);
}
// The rank is a tag beside the resident, set before the reward's assets are handled.
inline void OnPondFishingContestRewardCollect(int64_t residentID, int32_t rank, Ref<AssetArgs> assets) {
    ActionLog(Source::PondFishingContestRewardCollect)
        .Tag(Key::ResidentID, residentID)
        .Tag(Key::Rank, rank)
        .OnAssetChanged(assets);
}
// Here the details of the catch go into a record, not into tags, so they don't depend on whether
// assets changed.
inline void OnPondFishingPlay(
    int64_t residentID, int32_t fishRef, int32_t weight, int32_t result, Ref<AssetArgs> assets) {
    ActionLog(Source::PondFishingPlay)
        .Record({{Key::ResidentID, residentID}, {Key::FishRef, fishRef}, {Key::Weight, weight}, {Key::Result, result}})
        .OnAssetChanged(assets);
}

// ---- the lemur game
void OnLemurGameAdd();
void OnLemurGamePlayerHit(int32_t gemNo, int32_t gemRef); // also logs the player's score; 0 if they aren't listed
void OnLemurGamePlayerJoin();
void OnLemurGameResultInfo(List<Ref<Orvo::LemurGamePlayer>> players);
void OnLemurGameRewardCollect(Ref<AssetArgs> assets);
void OnLemurGameStart();
}

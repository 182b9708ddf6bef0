/*
 * Holds a mixer's run and works out whether it is going, finished or open to the player's help.
 * The setters only store; the observers made by Install read State and HelperIdList when FinishAt
 * or UpdatedAt changes, so set those fields before these two values.
 */
#include "state/production/artifact_mixer_data.h"
#include "core/game/server_clock.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"

ArtifactMixerData::ArtifactMixerData() : FinishAt(LocalClock::Now()), UpdatedAt(LocalClock::Now()) {
    SetHelperList(nullptr);
}

void ArtifactMixerData::Set(int64_t artifactMixerNo, int32_t townRefID) {
    ArtifactMixerNo = artifactMixerNo;
    TownRefID = townRefID;
    ArtifactMixerRef = FindRow<Blueprint::ArtifactMixer>([](auto& row) { return row.ID != 0; });
    SetHelperList(nullptr);
}

void ArtifactMixerData::SetHelperList(List<Ref<Orvo::AvatarBaseInfo>> helperIdList) {
    HelperIdList = OrEmpty(helperIdList);
}

bool ArtifactMixerData::HasBegun() const {
    // A default FinishAt means that no run has begun. Without this test it would lie in the past
    // and look like a finished run.
    return State == Orvo::ArtifactMixerState::Processing && FinishAt.Get() != DateTime();
}

bool ArtifactMixerData::IsItemProcessing() const { return HasBegun() && ServerClock->Now() < FinishAt.Get(); }

bool ArtifactMixerData::IsProcessComplete() const { return HasBegun() && FinishAt.Get() <= ServerClock->Now(); }

bool ArtifactMixerData::WantsHelpOf(int64_t avatarID) const {
    if (State != Orvo::ArtifactMixerState::Processing || !ArtifactMixerRef) return false;
    bool hasHelped = bool(FindFirst(HelperIdList, [=](auto& helper) { return helper.AvatarID == avatarID; }));
    // Each player helps once per run. With a HelperCount of 3, a new helper is wanted at 2 entries
    // but not at 3.
    return !hasHelped && std::ssize(HelperIdList) < ArtifactMixerRef->HelperCount;
}

void ArtifactMixerData::Install(int64_t myAvatarID) {
    Uninstall();
    if (DataManager::Instance().IsInMyTown())
        UpdatedAt.Subscribe(this, [this](DateTime) { CanReward = IsProcessComplete(); });
    else
        UpdatedAt.Subscribe(this, [myAvatarID, this](DateTime) { CanHelp = WantsHelpOf(myAvatarID); });

    FinishAt.Subscribe(this, [this](DateTime) { IsProcessing = IsItemProcessing(); });
    // Switch drops the timer of the previous FinishAt, so a changed end time can't fire the old
    // one.
    auto finished = FinishAt.AsStream().Switch([](DateTime finishAt) { return Timer(finishAt); });
    finished.Subscribe(this, [this](int) {
        // The passing of time changes neither FinishAt nor UpdatedAt, so both flags are worked out
        // again here.
        IsProcessing = IsItemProcessing();
        CanReward = IsProcessComplete();
    });
}

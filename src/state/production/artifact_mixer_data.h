#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

// A machine that turns artifacts into another artifact, or into tickets. Visitors can speed it up.
class ArtifactMixerData final : public LockableBase {
public:
    ArtifactMixerData();

    int64_t ArtifactMixerNo = 0;
    Ref<Blueprint::ArtifactMixer> ArtifactMixerRef; // all mixers share one row; null: it is missing
    int32_t TownRefID = 0;
    int16_t SlotCount = 0;
    Orvo::ArtifactMixerState State = {};
    Orvo::ArtifactMixerRewardType RewardType = {};
    Ref<Orvo::RewardItem> RewardItem;
    List<Ref<Orvo::AvatarBaseInfo>> HelperIdList; // who has helped in this run; never null
    Value<DateTime> FinishAt;
    Value<DateTime> UpdatedAt; // must be updated by the code that changes the mixer

    void Set(int64_t artifactMixerNo, int32_t townRefID);
    void SetSlotCount(int16_t slotCount) { SlotCount = slotCount; }
    void SetMixerState(Orvo::ArtifactMixerState state) { State = state; }
    void SetRewardType(Orvo::ArtifactMixerRewardType rewardType) { RewardType = rewardType; }
    void SetRewardItem(Ref<Orvo::RewardItem> rewardItem) { RewardItem = std::move(rewardItem); }
    void SetFinishAt(DateTime finishAt) { FinishAt = finishAt; }
    void SetHelperList(List<Ref<Orvo::AvatarBaseInfo>> helperIdList);
    void AddHelperID(Ref<Orvo::AvatarBaseInfo> helperId) { HelperIdList.push_back(std::move(helperId)); }

    bool IsItemProcessing() const;
    bool IsProcessComplete() const;

    // These are only updated between Install and Uninstall.
    Value<bool> CanHelp;      // updated when UpdatedAt changes; only true in another player's town
    Value<bool> CanReward;    // updated when the mixer has finished and, in the player's town, when UpdatedAt changes
    Value<bool> IsProcessing; // updated when FinishAt changes, and when the mixer has finished

    void Install(int64_t myAvatarID); // starts to update the values above; calls Uninstall first
    void Uninstall() { subscriptions.Clear(); }
    void AddTo(rx::Sub subscription) { Own(std::move(subscription)); }
    void Own(rx::Sub subscription) { subscriptions.Add(std::move(subscription)); } // kept until Uninstall

private:
    bool HasBegun() const;
    bool WantsHelpOf(int64_t avatarID) const;

    Bag subscriptions;
};

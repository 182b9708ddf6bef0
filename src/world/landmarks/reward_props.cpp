/*
 * Shows a bird on the fish guidebook and on the achievement statue while the player has a reward
 * to collect. For both, Watch registers the data, Refresh works out whether a reward is waiting,
 * and UpdateActionMark passes the result to the tip and bird. UpdateActionMark is public, so other
 * code can set the mark directly, but the next Refresh that isn't skipped works it out again from
 * the data.
 */
#include "world/landmarks/reward_props.h"
#include "engine/object/component_type.h"
#include "protocol/achievement.h"
#include "protocol/fish.h"
#include "protocol/list_search.h"
#include "state/avatar/fishing_records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/cue_bird_nest.h"
#include "world/effects/level_lock.h"
#include "world/landmarks/field_props.h"
#include <algorithm>

COMPONENT(FishGuidebook, WatchfulProp)
COMPONENT(AchievementStatue, WatchfulProp)

// ---- the guidebook

void FishGuidebook::Start() {
    WatchfulProp::Start();
    if (SetFixedPropIdentity(*object, IdentifierType::FishGuidebook))
        GetOrAdd<LevelLock>()->ShowUntil(Blueprint::PermitActionType::Fishing, {.height = 5});
}

void FishGuidebook::Watch() {
    if (!DataManager::Instance().IsInMyTown()) return;
    RefreshOn(DataManager::Instance().MyAvatar->FishGuidebookUpdatedAt);
    // Refresh skips its work while the float is out, so the change of state afterwards has to
    // trigger the update that was missed.
    RefreshOn(UIManager::Instance().State);
}

void FishGuidebook::Refresh() { // does nothing while the player is fishing, because the bird would give away the catch
    if (UIManager::Instance().State.Get() != UIState::FishingFloatThrow) CheckActionMark();
}

// Unlike Refresh, this doesn't test for fishing, so a direct call updates the bird even while the
// float is out.
void FishGuidebook::CheckActionMark() {
    auto& data = DataManager::Instance();
    // An empty list gives false, and so no bird.
    UpdateActionMark(data.IsInMyTown() && std::ranges::any_of(data.MyAvatar->FishGuidebook->FishBookItemList,
                                              FishingRecords::HasCollectableReward));
}

void FishGuidebook::UpdateActionMark(bool show) { SetTipAndBirdVisible(Blueprint::TipIconType::FishGuidebook, show); }

// ---- the statue

void AchievementStatue::Start() {
    WatchfulProp::Start();
    SetFixedPropIdentity(*object, IdentifierType::AchievementStatue);
}

void AchievementStatue::Watch() {
    // These three times match the three sources of rewards in IsCollectable. A new source there
    // needs its own RefreshOn here.
    auto& me = *DataManager::Instance().MyAvatar;
    RefreshOn(me.AchievementUpdatedAt);
    RefreshOn(me.ClothCollectionUpdatedAt);
    RefreshOn(me.FurnitureCollectionUpdatedAt);
}

void AchievementStatue::Refresh() { UpdateActionMark(DataManager::Instance().IsInMyTown() && IsCollectable()); }

// Looks only at the player's own data and not at the town. Refresh adds the test for being at
// home, and other callers must do so themselves if it matters to them.
bool AchievementStatue::IsCollectable() {
    auto& me = *DataManager::Instance().MyAvatar;
    return FindBy(me.Achievements, &Orvo::Achievement::State, Orvo::AchievementState::Closed) ||
           me.EnableRewardClothCollection() || me.EnableRewardFurnitureCollection();
}

void AchievementStatue::UpdateActionMark(bool show) {
    SetTipAndBirdVisible(Blueprint::TipIconType::AchievementStatue, show);
}

// Asks the nest instead of IsCollectable, so the answer is about the bird itself, even if
// UpdateActionMark was called directly.
bool AchievementStatue::HasBird() const { return Get<CueBirdNest>()->HasBird(); }

/*
 * Keeps the marks above the aquarium in step with its data. SpawnWidget is the full update: it
 * settles the coin first, because a full till replaces both helper portraits and the feed mark. It
 * ends by setting a timer that calls it again, so the marks also change when only time has passed.
 * OnBuildingShown starts this cycle, and OnFree takes the marks down.
 */
#include "world/buildings/aquarium_controller.h"
#include "core/game/server_clock.h"
#include "protocol/fish.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "world/buildings/building_object.h"
#include "world/effects/tip_icon_manager.h"
#include "world/objects/thing_marks.h"
#include "world/scene/attach_as_child.h"

AquariumController::AquariumController(Ref<BuildingData> data) { SetDataAndPlacement(data); }

BuildingRow AquariumController::Row() const { return BuildingRow::Of(*Data->AquariumRef); }

void AquariumController::OnBuildingShown() { SpawnWidget(); }

// The Despawn methods work only on the mark fields, so they don't need Object and can run after
// the base class has freed its part.
void AquariumController::OnFree() {
    BuildingController::OnFree();
    DespawnHelper(Habitat::River);
    DespawnHelper(Habitat::Sea);
    DespawnCoin();
    DespawnFeed();
}

void AquariumController::SpawnWidget() {
    bool isFull = SpawnCoin();
    for (auto habitat : {Habitat::River, Habitat::Sea})
        if (isFull)
            DespawnHelper(habitat);
        else
            SpawnHelper(habitat);
    // Must come after SpawnCoin, because UpdateFeed reads coinWidget to see whether the roof is
    // taken.
    UpdateFeed();
    UpdateTimeCheck();
}

void AquariumController::ShowOnRoof(Ptr<SceneObject>& mark, const std::string& templateName) {
    // Without Object or the point, the mark is left as it was.
    auto point = Object ? GOHelper::FindChild(Object->object, "Position_ExclamationMark") : nullptr;
    if (!point) return;
    ShowMarkOf(Object->object, mark, templateName);
    mark->GetOrAdd<AttachAsChild>()->SetTarget(point);
}

bool AquariumController::SpawnCoin() {
    // Missing InteriorData counts as a till that isn't full, so the coin is removed.
    bool isFull = Data->InteriorData && Data->InteriorData->IsCoinLimitReached();
    if (isFull)
        ShowOnRoof(coinWidget, "ICON_3D_Coin");
    else
        DespawnCoin();
    return isFull;
}

// Returns the field itself, not a copy, so that callers work on the stored pointer.
Ptr<SceneObject>& AquariumController::HelperWidget(Habitat habitat) {
    return habitat == Habitat::Sea ? seaHelperWidget : riverHelperWidget;
}

void AquariumController::SpawnHelper(Habitat habitat) {
    if (!Object || !Data->InteriorData) return;
    auto helper = Data->InteriorData->HelperOf(habitat);
    // The helper may be gone since the last update, so an earlier portrait has to be removed.
    if (!helper) return DespawnHelper(habitat);
    if (auto point = GOHelper::FindChild(Object->object, "Aqua_Social_Position_" + Name(habitat)))
        ShowProfileSign(HelperWidget(habitat), helper, point, {});
}

void AquariumController::UpdateFeed() {
    if (!Object || !Data->InteriorData) return;
    auto& data = DataManager::Instance();
    auto feed = data.MyAvatar->UpdateAquariumFeed();
    bool isHungry = Data->InteriorData->NeedsFeed(Habitat::River) || Data->InteriorData->NeedsFeed(Habitat::Sea);
    // For a visitor with hungry fish in just one habitat, a count of 1 is enough and 0 isn't. In
    // the player's own town, this is false whatever the count.
    bool mayFeed = isHungry && !data.IsInMyTown() && feed->AquariumFishFeedCount >= 1;
    if (mayFeed)
        TipIconManager::Instance().Show(Blueprint::TipIconType::AquariumFishFeed, Object->object);
    else
        TipIconManager::Instance().Hide(Blueprint::TipIconType::AquariumFishFeed);
    // The coin and the feed mark hang from the same point, so the coin wins. The tip icon doesn't
    // depend on the coin.
    if (mayFeed && !coinWidget)
        ShowOnRoof(feedWidget, "FX_Aquarium_FeedsA01");
    else
        DespawnFeed();
}

void AquariumController::UpdateTimeCheck() {
    // Doesn't clear the object's timer during construction, because that timer waits for the construction to end.
    if (!Object || !Data->InteriorData || !IsFinished()) return;
    Object->ClearTimeCheck();
    auto nextFeedAt = [] {
        auto feed = DataManager::Instance().MyAvatar->AquariumFeed;
        return feed->AquariumFishFeedLastUpdateAt + BlueprintStorage::Const->FeedCoolTime;
    };
    // If a visitor's feed was last updated at 12:00 and FeedCoolTime is 30 minutes, the next
    // update is due at 12:30.
    DateTime due = DataManager::Instance().IsInMyTown() ? Data->InteriorData->CoinLimitReachedAt() : nextFeedAt();
    // A time that has already passed sets no timer. Otherwise SpawnWidget, which ends here, could
    // keep calling itself.
    if (due > ServerClock->Now()) Object->RunAt(due, [aquarium = Ptr(this)] { aquarium->SpawnWidget(); });
}

void AquariumController::DespawnHelper(Habitat habitat) { RemoveMark(HelperWidget(habitat)); }
void AquariumController::DespawnCoin() { RemoveMark(coinWidget); }
void AquariumController::DespawnFeed() { RemoveMark(feedWidget); }

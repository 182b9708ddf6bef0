/*
 * Makes the shown amount climb as goods land in the silo or the barn. AddFX files each flight's ID
 * in one of two lists and starts a count if none is running. OnUpdateState drives that count, then
 * after a short pause moves on to a list with flights still in progress, or hides the widget.
 */
#include "features/rewards/storage_info_widget.h"
#include "engine/object/component_type.h"
#include "features/rewards/asset_changeset_manager.h"
#include "foundation/text/format.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/widget_manager.h"

COMPONENT(StorageInfoWidget, PopupBaseTooltip)

static bool IsInProgress(const std::vector<int64_t>& fxIDs) {
    return std::ranges::any_of(fxIDs, [](int64_t id) { return AssetChangesetManager::Instance().IsInProgress(id); });
}

Ptr<StorageInfoWidget> StorageInfoWidget::FindOrShow() {
    auto open = WidgetManager::Instance().Get<StorageInfoWidget>();
    return open ? open : WidgetManager::Instance().Show<StorageInfoWidget>();
}

void StorageInfoWidget::AddFX(bool isSeed, int64_t fxID) {
    (isSeed ? seedIDs : stuffIDs).push_back(fxID);
    // While a count is running, the new ID only waits in its list, where Count or a later
    // OnUpdateState finds it.
    if (!isCounting) BeginCount(/*isSeed=*/!seedIDs.empty());
}

void StorageInfoWidget::BeginCount(bool isSeed) {
    isCounting = true;
    showsSeed = isSeed;
    capacity = SiloOrBarn(isSeed)->Capacity();
    progressValue = float(SiloOrBarn(isSeed)->FxTotalCount);
    UpdateQtys();
}

void StorageInfoWidget::UpdateQtys() {
    icon->spriteName = showsSeed ? "StorageSilo" : "StorageBarn";
    gauge->value = FillRatio(int(progressValue), capacity);
    text->text = Format("{0}/{1}", int(progressValue), capacity);
}

void StorageInfoWidget::OnUpdateState() {
    if (isCounting) return Count();
    if (Time::unscaled < hideAt) return;
    if (IsInProgress(stuffIDs))
        BeginCount(/*isSeed=*/false);
    else if (IsInProgress(seedIDs))
        BeginCount(/*isSeed=*/true);
    else
        Hide();
}

void StorageInfoWidget::Count() {
    constexpr float GoodsASecond = 10;
    constexpr double HideDelay = 0.4;
    auto& flights = showsSeed ? seedIDs : stuffIDs;
    if (auto landed = float(SiloOrBarn(showsSeed)->FxTotalCount); progressValue < landed) {
        // Adds 10 a second but stops exactly at the landed total: going from 40 to 43 takes 0.3
        // seconds.
        progressValue = std::min(progressValue + GoodsASecond * Time::delta, landed);
        UpdateQtys();
    } else if (!IsInProgress(flights)) {
        flights.clear();
        isCounting = false;
        hideAt = Time::unscaled + HideDelay;
    }
}

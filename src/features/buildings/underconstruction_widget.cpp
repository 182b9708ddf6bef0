/*
 * Shows the time left and the crystal price for finishing a building, and asks for the finish on a
 * click. SetBuildTimeData has to supply the thing and its end time first. OnUpdateView then
 * resolves the thing through BuildingSite, and OnUpdateState refreshes the time, the price and the
 * button while the popup is open. Both the end of the time and a click close it through
 * OnNavigateBack, which also deselects the thing.
 */
#include "features/buildings/underconstruction_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/buildings/building_site.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/identity.h"

COMPONENT(UnderconstructionWidget, PopupBaseType0, (), (OnClickFinishNow))

static bool IsFinishingFree() {
    // The limit is inclusive: if it is 5, a player of level 5 still sees a price of 0, and one of
    // level 6 sees the calculated price, unless the tutorial is running.
    int lastFreeLevel = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FreePlayFactoryCompleteNowLevel);
    return UIManager::Instance().IsTutorialMode() || DataManager::Instance().MyAvatar->Level <= lastFreeLevel;
}

void UnderconstructionWidget::SetBuildTimeData(Ptr<Identity> thing, DateTime endsAt) {
    identity = thing;
    buildAt = endsAt;
    SetDirtyView();
}

void UnderconstructionWidget::OnUpdateView() {
    if (!identity) return Hide();
    auto site = BuildingSite::Of(identity->ID());
    thingName->text = site.name;
    model = site.model;
    UpdateTimeAndPriceOrClose();
}

void UnderconstructionWidget::OnUpdateState() {
    if (IsExpanded()) UpdateTimeAndPriceOrClose();
}

void UnderconstructionWidget::UpdateTimeAndPriceOrClose() {
    if (buildAt < ServerClock->Now()) return OnNavigateBack();
    // Off while the model is locked, since FinishNow would do nothing then.
    tButtonEnabler->enableButton = !model || !model->IsLocked();
    timeView->text = StringUtil::GetFullTimeSpanString(buildAt - ServerClock->Now());
    crystalCount->Set(TItem::Crystals(IsFinishingFree() ? 0 : DataHelper::CalcCrystalOnSkipBuildTime(buildAt)));
}

void UnderconstructionWidget::OnClickFinishNow() {
    if (!IsExpanded()) return;
    if (identity) BuildingSite::Of(identity->ID()).FinishNow(DataHelper::CalcCrystalOnSkipBuildTime(buildAt));
    OnNavigateBack();
}

void UnderconstructionWidget::OnNavigateBack() {
    UIManager::Instance().DeselectObject();
    Hide();
}

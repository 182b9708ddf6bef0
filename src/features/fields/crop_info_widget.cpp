/*
 * Shows how long a crop still has to grow, and finishes it at once for crystals. OnUpdateView
 * finds the plot that the popup follows and keeps its controller, from which each later update
 * refreshes the time and the price. When the crop is ripe or gone, the popup deselects the object.
 * A tap on the price locks the plot and sends the request, which is given the controller to
 * unlock.
 */
#include "features/fields/crop_info_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/farm.h"
#include "requests/production/farm_requests.h"
#include "state/production/farm_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "ui/states/target_actions/target_action.h"
#include "world/production/farms/farm_manager.h"

COMPONENT(CropInfoWidget, PopupBaseType0, (), (OnClickCrystal))

bool CropInfoWidget::IsCropGrowing() const {
    // The checks build on each other, and ShowTimeAndPrice needs all of them, because it reads the
    // controller and the crop unchecked.
    return farmCtrl && farmCtrl->Data->HasCrop() && !farmCtrl->Data->CanHarvest();
}

void CropInfoWidget::OnUpdateView() {
    PopupBaseType0::OnUpdateView();
    auto plot = Get<TFollowObject>()->Target;
    farmCtrl = plot ? FarmManager::Instance().Find(InputTarget::Of(plot).ID()) : nullptr;
    if (!IsCropGrowing()) return;
    cropName->text = L10N(farmCtrl->Data->CropRef)->ExtName;
    icon->texture = ResourceHelper::GetStuffIconTextureById(farmCtrl->Data->CropRef->ID);
    ShowTimeAndPrice();
}

void CropInfoWidget::OnUpdateState() {
    PopupBaseType0::OnUpdateState();
    if (IsCropGrowing())
        ShowTimeAndPrice();
    else if (IsExpanded())
        UIManager::Instance().DeselectObject();
}

void CropInfoWidget::ShowTimeAndPrice() {
    auto& plot = *farmCtrl->Data;
    TimeSpan left = plot.GrowAt - ServerClock->Now();
    remainedTime->text = StringUtil::GetFullTimeSpanString(left);
    // The elapsed share of the growing time: with 15 of 60 minutes left, 1 - 0.25 = 0.75.
    progress->Set(1 - float(left.Seconds() / Minutes(plot.CropRef->CoolTime).Seconds()));
    auto price = TItem::Crystals(DataHelper::CalcCrystalOnSkipFarmProduct(plot.GrowAt));
    // Runs at every update, so the price view is only set when the price has changed.
    if (crystalCount->Price() != price) crystalCount->Set(price);
    tButtonEnabler->enableButton = !farmCtrl->IsLocked();
}

void CropInfoWidget::OnClickCrystal() {
    if (!IsExpanded() || !farmCtrl) return;
    // The crop may have ripened since the last update, and then there is nothing left to pay for.
    if (!IsCropGrowing()) return WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_CropAlreadyGrown");
    if (!farmCtrl->TryLock()) return;

    auto& plot = *farmCtrl->Data;
    int price = DataHelper::CalcCrystalOnSkipFarmProduct(plot.GrowAt);
    NetworkHelper::SendFarmCropFinishNow(int(plot.FarmID), plot.CropRef->ID, price)
        ->Unlock(Ref<FarmController>(farmCtrl.get()))
        ->OnUnderflowCrystal([] { Screens::ShowDiamondShopWidget(); })
        ->Then([plot = farmCtrl->GetSceneObject()] {
            if (plot) UIManager::Instance().DeselectTarget(plot); // the player may have selected something else since
        });
}

void CropInfoWidget::OnNavigateBack() { UIManager::Instance().DeselectObject(); }

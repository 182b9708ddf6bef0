/*
 * Counts down to the moment when the stall may advertise again, calling one handler when the timer
 * runs out and the other when the player pays crystals to end the wait.
 */
#include "features/shops/road_shop/advert_wait.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/road_shop.h"
#include "requests/shops/road_shop_requests.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/widget_base.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(AdvertWait, Component, (), (OnClickSkip))

static DateTime NextAdvertAt() { return DataManager::Instance().Town->RoadShop->CanAdvertAt; }

bool AdvertWait::IsOver() { return NextAdvertAt() <= ServerClock->Now(); }

// If the wait is already over, Show calls neither handler, so callers check IsOver themselves.
void AdvertWait::Show(Action<> onOver, Action<> skipped) {
    onSkipped = std::move(skipped);
    object->SetActive(!IsOver());
    if (IsOver()) return timer->StopTimer();
    skip->Get<PriceView>()->Set(TItem::Crystals(
        BlueprintStorage::GetConstantInt(Blueprint::ConstantType::RoadShopAdvertCoolTimeSkipCostCrystal)));
    timer->onTimeOut = [SELF, onOver] {
        object->SetActive(false);
        Call(onOver);
    };
    timer->StartTimer(NextAdvertAt());
}

void AdvertWait::OnClickSkip() {
    auto requests = WidgetBase::RequestLockOf(object);
    if (!skip->enableButton || !requests->TryLock()) return;
    // The button stays disabled until the request has ended, on top of the popup's lock.
    skip->enableButton = false;
    NetworkHelper::SendRoadShopAdvertCoolTimeSkip()
        ->Unlock(requests)
        ->OnSuccess(object, [SELF] { OnSkipPaid(); })
        ->OnUnderflowCrystal([] { Screens::ShowDiamondShopWidget(); })
        ->Then(object, [SELF] { skip->enableButton = true; });
}

void AdvertWait::OnSkipPaid() {
    // Stopped first, so that a skip just before the end can't be followed by onOver as well.
    timer->StopTimer();
    object->SetActive(false);
    Call(onSkipped);
}

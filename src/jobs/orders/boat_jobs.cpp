/*
 * Applies boat changes to the `Boats` table in DataManager, and passes them on to the boat screen,
 * if it is open, and in some cases to the delivery pot in the scene. The data is changed whether
 * or not these two exist. Boats are found by BoatRef, so an add must come before other changes to
 * the same boat. `BoatUpdatedAt` notifies its listeners once, after the whole list.
 */
#include "jobs/orders/boat_jobs.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/time/local_clock.h"
#include "features/orders/dragon_boat/dragon_boat_widget.h"
#include "jobs/changes/town_notice.h"
#include "protocol/boat.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "state/orders/boat_data.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"
#include "world/deliveries/delivery_pot.h"
#include "world/scene/ground.h"

namespace Jobs {
// Skips the action if the scene has no ground or the ground has no pot, so an action can use its
// DeliveryPot without a null check.
static void WithDeliveryPot(const Action<DeliveryPot&>& action) {
    auto ground = GameManager->Scene->GetGround();
    if (auto pot = ground && ground->deliveryPot ? ground->deliveryPot->Get<DeliveryPot>() : nullptr) action(*pot);
}

static void WithBoatWidget(Action<Ptr<DragonBoatWidget>> action) {
    WidgetManager::Instance().TryWith<DragonBoatWidget>(std::move(action));
}

static void AddBoat(Ref<Orvo::Boat> boat) {
    DataManager::Instance().Boats[boat->BoatRef] = New<BoatData>(boat);
    if (!DataManager::Instance().IsInMyTown())
        WithBoatWidget([=](auto widget) { widget->SetDragonBoatView(/*isMove=*/true, boat->BoatRef); });
    WithDeliveryPot([](auto& pot) { pot.SetDragonAdded(); });
}

static void ChangeBoatBox(Ref<Orvo::BoatChangeBoxState> change) {
    auto boat = At(DataManager::Instance().Boats, change->BoatRef);
    if (!boat) return;
    boat->UpdateBoatBoxItem(change);
    WithBoatWidget([](auto widget) { widget->SetDragonBoatView(/*isMove=*/false); });
}

static void ChangeBoatState(Ref<Orvo::BoatChangeState> change) {
    auto boat = At(DataManager::Instance().Boats, change->BoatRef);
    if (!boat) return;
    boat->BoatState = change->BoatState;
    boat->RewardAt = change->RewardAt;
    boat->RewardList = change->RewardList;
    // Other states change only the data. With SupplyDone the boat also leaves on the screen and at
    // the pot, and DepartAt is taken from the server's clock here, not from the change.
    if (change->BoatState != Orvo::BoatState::SupplyDone) return;
    WithBoatWidget([=](auto widget) { widget->MoveOutBoatForSend(change->BoatRef); });
    boat->DepartAt = ServerClock->Now();
    WithDeliveryPot([=](auto& pot) { pot.SetDragonLeave(change->BoatRef); });
}

static void ChangeBoatRewardTime(Ref<Orvo::BoatChangeRewardAt> change) {
    auto boat = At(DataManager::Instance().Boats, change->BoatRef);
    if (!boat) return;
    boat->RewardAt = change->RewardAt;
    boat->CoolTimeSkipped = true;
    WithBoatWidget([=](auto widget) { widget->UpdateRewardCoolTime(change->BoatRef); });
    WithDeliveryPot([=](auto& pot) { pot.SetDragonCall(change->BoatRef); });
}

Routine ApplyTownBoatChange(List<Ref<Orvo::BoatChangeBase>> changes) {
    for (auto& change : changes) {
        // These are separate tests, not a chain: if a change carries several parts, they are all
        // applied. The add comes first, so that the other parts can find the new boat.
        if (change->BoatChangeAdd) AddBoat(change->BoatChangeAdd->NewBoat);
        if (change->BoatChangeBoxState) ChangeBoatBox(change->BoatChangeBoxState);
        if (change->BoatChangeState) ChangeBoatState(change->BoatChangeState);
        if (change->BoatChangeRewardAt) ChangeBoatRewardTime(change->BoatChangeRewardAt);
    }
    DataManager::Instance().BoatUpdatedAt.SetAndNotify(LocalClock::Now());
    co_return;
}
CHANGE_JOB(BoatChangeBase, ApplyTownBoatChange)
TOWN_NOTICE(BoatChangeNoti, BoatChangeList)
}

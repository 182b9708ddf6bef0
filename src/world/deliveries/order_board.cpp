/*
 * Shows the player's orders as papers and flies the balloon that carries their goods. Refresh
 * rebuilds the papers from the order data and books itself again for the end of each order's
 * cooldown. A delivery runs separately through a TraitRoutineQ: SetOrderSupplied queues the flight
 * and then a step that releases the order and puts the balloon back on the ground. The flight's
 * position is worked out from beginTime and the device's clock, so shifting beginTime moves the
 * balloon along its flight.
 */
#include "world/deliveries/order_board.h"
#include "core/game/game_manager.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/time/local_clock.h"
#include "requests/orders/board_order_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/orders/board_order_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "world/cached_scene_objects.h"
#include "world/effects/level_lock.h"
#include "world/landmarks/field_props.h"
#include "world/scene/ground.h"
#include "world/scene/mesh_combiner.h"
#include "world/traits/trait_routine_q.h"

COMPONENT(OrderBoard, WatchfulProp,
    (enoughSlots, notEnoughSlots, slotPaperCombiner, curtain, balloonDRT, balloon, balloonBox, balloonCoin))

using Blueprint::PermitActionType;

Ptr<OrderBoard> OrderBoard::OfTown() {
    auto ground = GameManager->Scene ? GameManager->Scene->GetGround() : nullptr;
    return ground && ground->orderBoard ? ground->orderBoard->Get<OrderBoard>() : nullptr;
}

void OrderBoard::Start() {
    WatchfulProp::Start();
    if (SetFixedPropIdentity(*object, IdentifierType::OrderBoard))
        GetOrAdd<LevelLock>()->ShowUntil(PermitActionType::BoardOrder, {.height = 4.5f, .big = true, .behind = 0.6f});
}

void OrderBoard::Watch() {
    // On a visit nothing is watched, because the papers then don't depend on goods or orders.
    if (DataManager::Instance().IsInMyTown()) {
        RefreshOn(DataManager::Instance().MyAvatar->Stuff->ChangedAt);
        RefreshOn(DataManager::Instance().MyAvatar->Seed->ChangedAt);
        RefreshOn(BoardOrderData::Mine()->UpdatedAt);
    }
    if (!BoardOrderData::Mine()->IsIdle()) return; // the balloon's current flight continues according to the clock
    // With no delivery under way, flights still in the queue are out of date and would move the
    // balloon again after it has been reset.
    GetOrAdd<TraitRoutineQ>()->StopAll();
    UpdateBalloon();
}

// ---- the papers

void OrderBoard::Refresh() {
    auto& data = DataManager::Instance();
    const bool isHome = data.IsInMyTown();
    // The papers have to be released before they are switched on or off, and combined only when
    // the final set is visible.
    slotPaperCombiner->Release();
    for (auto& paper : enoughSlots) paper->SetActive(false);
    // A visitor sees a paper in each slot. At home they all start hidden, and
    // ShowPapersAndCheckGoods turns on one per order.
    for (auto& paper : notEnoughSlots) paper->SetActive(!isHome);
    UpdateActionMark(isHome && ShowPapersAndCheckGoods());
    slotPaperCombiner->Combine();
    if (isHome)
        for (auto& order : BoardOrderData::Mine()->Orders) RefreshAt(order->CoolEndAt);
    int openLevel = BlueprintStorage::GetActionPermitLevel(PermitActionType::BoardOrder);
    curtain->SetActive(isHome && data.Resident->Level < openLevel);
}

bool OrderBoard::ShowPapersAndCheckGoods() {
    bool canDeliver = false;
    for (auto& order : BoardOrderData::Mine()->Orders) {
        // Slot 1 gives index 0. Slot 0 would wrap round to the largest size_t, which the next line
        // skips as well.
        size_t paper = size_t(order->SlotNo) - 1;
        if (paper >= enoughSlots.size()) continue; // a delivered order no longer has a paper
        bool isEnough = order->CanDeliver(*DataManager::Instance().MyAvatar);
        (isEnough ? enoughSlots : notEnoughSlots).at(paper)->SetActive(true);
        canDeliver |= isEnough;
    }
    return canDeliver;
}

// ---- the balloon

void OrderBoard::UpdateBalloon() {
    balloonBox->SetActive(false);
    balloonCoin->SetActive(DataManager::Instance().IsInMyTown() && BoardOrderData::Mine()->GetDeliveredOrder());
    balloonDRT->SetEnabled(true);
    balloon->Play("idle01");
}

// Ends the delivery of `order`, unless the next order is already being delivered.
static void Release(Ref<BoardOrderItemData> order) {
    auto board = BoardOrderData::Mine();
    if (board->DeliveringOrder == order) board->DeliveringOrder = nullptr;
}

void OrderBoard::SetOrderSupplied() {
    auto flights = GetOrAdd<TraitRoutineQ>();
    // The order is taken now, because DeliveringOrder may name another one by the time the queue
    // gets to this flight.
    auto order = BoardOrderData::Mine()->DeliveringOrder;
    flights->Enqueue(PlayBalloonAnim(order));
    flights->Enqueue([SELF, order] { // also runs if the flight has failed
        Release(order);
        UpdateBalloon();
    });
}

void OrderBoard::SetOrderDelivered() { balloonCoin->SetActive(false); }

void OrderBoard::CollectReward(Ref<BoardOrderItemData> order) {
    auto board = OfTown();
    // Without a board in the town, the reward starts from the origin.
    NetworkHelper::SendBoardOrderRewardCollect(order, board ? board->balloonCoin->WorldPosition() : Vec3());
}

bool OrderBoard::IsBalloonFlying() const {
    auto flights = Get<TraitRoutineQ>();
    return flights && flights->HasRoutines();
}

float OrderBoard::FlightSeconds() const { return balloon->State("start")->Length() + balloon->State("end")->Length(); }

float OrderBoard::GetAnimProgressValue() const { return progressTime / FlightSeconds(); }

// Moves the start back so that the wanted time is left. With a flight of 10 seconds and 4
// remaining, it becomes 6 seconds ago, and progress is 0.6. This works only once the flight is
// running, since PlayBalloonAnim sets beginTime when it starts.
void OrderBoard::SetRemainTime(float seconds) { beginTime = LocalClock::Now() + Seconds(seconds - FlightSeconds()); }

void OrderBoard::UpdateFlyingBalloon() {
    const float startLength = balloon->State("start")->Length();
    // The two clips share one timeline. If "start" lasts 6 seconds and progressTime is 7, "end" is
    // shown at second 1. The box is visible on the way out, the coin only on the way back.
    const bool returns = progressTime >= startLength;
    auto clip = balloon->State(returns ? "end" : "start");
    balloon->Play(clip->name);
    clip->time = returns ? progressTime - startLength : progressTime;
    balloonBox->SetActive(!returns);
    balloonCoin->SetActive(returns && BoardOrderData::Mine()->GetDeliveredOrder());
}

Routine OrderBoard::PlayBalloonAnim(Ref<BoardOrderItemData> order) {
    constexpr float NearlyLanded = 0.9f; // from then on, the reward can be collected
    balloonDRT->SetEnabled(false);
    beginTime = LocalClock::Now();
    // Time is read from the clock and not summed over frames, so the balloon catches up after a
    // pause.
    for (progressTime = 0; progressTime < FlightSeconds();
        progressTime = float((LocalClock::Now() - beginTime).Seconds())) {
        UpdateFlyingBalloon();
        // In a flight of 10 seconds this begins after second 9. Repeating it each frame does no
        // harm, as Release ignores an order that is no longer the current one. If a long frame
        // skips this stretch, the step queued after the flight releases the order.
        if (GetAnimProgressValue() > NearlyLanded) Release(order);
        YIELD();
    }
}

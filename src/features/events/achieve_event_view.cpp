/*
 * Shows the steps of three kinds of event on one page and sends the requests to collect a step or
 * buy the event. UpdateView stores the event, finds its concrete type and passes it to ShowSteps,
 * which fills the timers, texts and slots. A tap on a slot comes back through CollectStepReward,
 * which picks the request by the stored event's type. The pay button is updated last and stays
 * visible only for a GoalItemEventData.
 */
#include "features/events/achieve_event_view.h"
#include "engine/object/component_type.h"
#include "features/shops/offers/offer_payment.h"
#include "net/net_message_context.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "protocol/list_search.h"
#include "protocol/money.h"
#include "requests/events/goal_requests.h"
#include "state/events/achieve_event_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_base.h"

COMPONENT(AchieveEventView, Component, (), (OnClickGoalItemPayButton))

void AchieveEventView::UpdateView(Ref<EventData> event) {
    // Stores the new event and compares it with the old one in one go, so the list jumps to its
    // start only when another event is shown.
    if (std::exchange(eventData, event) != event) slots->ScrollToStart();
    if (auto goal = As<GoalAchieveEventData>(event))
        ShowSteps(*goal, [goal](auto slot, auto& step, auto onClick, auto progress) {
            slot->UpdateSlot(*goal->Data, step, onClick, progress);
        });
    else if (auto item = As<GoalItemEventData>(event))
        ShowSteps(*item, [item](auto slot, auto& step, auto onClick, auto progress) {
            slot->UpdateSlot(*item->Data, step, onClick, progress);
        });
    else if (auto money = As<MoneyAchieveEventData>(event))
        ShowSteps(*money,
            [](auto slot, auto& step, auto onClick, auto progress) { slot->UpdateSlot(step, onClick, progress); });
    UpdatePayButton();
}

template<class Event, class Fill> void AchieveEventView::ShowSteps(const Event& event, Fill fill) {
    CountDown(expireTimer, event.ExpireAt);
    // The refresh timer gets a real time only if the event repeats and its next refresh comes no
    // later than its end; otherwise it gets an empty DateTime.
    bool isRefreshed = event.Data->Repeat && event.RefreshAt() <= event.ExpireAt;
    CountDown(refreshTimer, isRefreshed ? event.RefreshAt() : DateTime(), "Event_Refresh_In");
    message->text = event.Message();
    imageTitle->text = event.ImageTitle();

    auto mine = event.AvatarData;
    auto steps = OrEmpty(event.Data->StepList);
    slots->Fill(steps, [&](Ptr<SceneObject> cell, auto& step) {
        MoneyAccumulationSlot::Progress progress;
        // RewardStep is the last step collected. At 2, steps 1 and 2 count as collected, step 3 is
        // the next one and step 4 is neither. Without a player record the defaults stay.
        if (mine) progress = {mine->ActionValue, mine->RewardStep >= step->Step, mine->RewardStep == step->Step - 1};
        // Copies the step number for the later tap, but reads the cell's position only then, as
        // the list may have scrolled.
        auto collect = [SELF, cell, no = step->Step] {
            CollectStepReward(no, GUIUtil::UIWorldToUIScreenPoint(cell->WorldPosition()));
        };
        fill(cell->Get<MoneyAccumulationSlot>(), *step, Action<>(collect), progress);
    });
    auto isNext = [&](auto& step) { return mine && mine->RewardStep == step->Step - 1; };
    auto next = std::ranges::find_if(steps, isNext);
    // Without a player record, or after the last step, no step is next and the list stays put.
    if (next != steps.end()) slots->ScrollToCell(size_t(next - steps.begin()), /*glides=*/true);
}

static Ref<NetMessageContext> SendCollectStep(const EventData& event, int16_t step, Vec2 from) {
    switch (event.EventType) {
    case PayEventType::GoalAchieveEvent:
        return NetworkHelper::SendGoalAchieveEventRewardCollect(event.EventID, step, from);
    case PayEventType::GoalItemEvent: return NetworkHelper::SendGoalItemEventRewardCollect(event.EventID, step, from);
    // Stands for MoneyAchieveEvent, the remaining type that the constructor names. Another type
    // added there would also end up here.
    default: return NetworkHelper::SendMoneyAchieveEventRewardCollect(event.EventID, step, from);
    }
}

void AchieveEventView::CollectStepReward(int16_t step, Vec2 from) {
    auto requests = WidgetBase::RequestLockOf(object);
    if (requests->TryLock()) SendCollectStep(*eventData, step, from)->Unlock(requests);
}

// ---- events that must be bought

static Ref<Orvo::SaleItem> OfferOf(const EventData& ladder) {
    return OfferPayment::Find(Blueprint::SaleItemCategory::GoalItemEvent, ladder.EventID);
}

void AchieveEventView::UpdatePayButton() {
    auto ladder = As<GoalItemEventData>(eventData);
    payPrice->SetActive(bool(ladder));
    if (!ladder) return;
    auto offer = OfferOf(*ladder);
    bool isBought = bool(ladder->AvatarData);
    // For these events, having a player record is what counts as bought.
    if (isBought)
        OfferPayment::ShowPaid(payPrice);
    else
        OfferPayment::ShowPrice(payPrice, offer);
    OfferPayment::UpdatePriceButton(payPrice);
    // Only a lack of tickets disables the button. With too little of another currency it stays
    // enabled, so the tap still reaches OfferPayment::Pay.
    bool lacksTickets = offer && payPrice->Price().type == TItemType::Ticket && !payPrice->CanPay();
    payEnabler->enableButton = !isBought && !lacksTickets;
}

void AchieveEventView::OnClickGoalItemPayButton() {
    auto offer = OfferOf(*eventData);
    // The lock is taken inside the callback, when the purchase is really sent, not while Pay is
    // still at work.
    OfferPayment::Pay(offer, payPrice->object, [offer, requests = WidgetBase::RequestLockOf(object)] {
        if (requests->TryLock()) NetworkHelper::SendGoalItemEventBuy(offer->ID, /*retry=*/false)->Unlock(requests);
    });
}

// The events screen's pages about purchases.
#pragma once
#include "features/events/event_page.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/scroll_grid.h"

// The gift for the first payment.
class PaymentFirstView final : public EventPage {
public:
    PaymentFirstView() : EventPage({PayEventType::PaymentFirstEvent}) {}
    void UpdateView(Ref<EventData> event) override;
    void OnClickFirstEventCollect();
    void OnClickGoCrystalShop();

private:
    Child<TextLabel> message{"Desc/Message"};
    Child<TItemGrid> gift{"Gift"};
    Child<SceneObject> showMe{"ShowMe"}, collect{"Button"};
    Ref<EventData> eventData;
};

// An offer that is bought once, and then gives a reward every day.
class PeriodItemEventView final : public EventPage {
public:
    PeriodItemEventView() : EventPage({PayEventType::PeriodItemEvent}) {}
    void UpdateView(Ref<EventData> event) override;
    void OnClickPeriodItemBuy();
    void OnClickPeriodItemCollect();

private:
    void ShowReward();

    Child<TextLabel> message{"Desc/Message"}, remaining{"Reward/Remain"};
    Child<TTimer> saleTimer{"Sale"}, canRewardTimer{"Reward/Next"}, paidRemainTimer{"Reward/Last"};
    Child<PriceView> price{"Button"};
    Child<TItemView> daily{"Daily"};
    Child<SceneObject> reward{"Reward"}, collect{"Reward/Button"};
    Ref<class PeriodItemEventData> eventData;
};

// Packages, each of which can be bought a few times.
class SpecialItemEventView final : public EventPage {
public:
    SpecialItemEventView() : EventPage({PayEventType::SpecialItemEvent}) {}
    void UpdateView(Ref<EventData> event) override;

private:
    Child<TextLabel> message{"Desc/Message"}, imageTitle{"Desc/ImageTitle"};
    Child<TTimer> expireTimer{"Desc/Expire"};
    Child<ScrollGrid> slots{"Slots"};
    int eventID = 0; // the event that was last shown
};

// A single package.
class LuxuryItemEventView final : public EventPage {
public:
    LuxuryItemEventView() : EventPage({PayEventType::LuxuryItemEvent}) {}
    void UpdateView(Ref<EventData> event) override;
    void OnClickGetItem();

private:
    Child<TextLabel> message{"Desc/Message"}, bought{"Desc/Label"};
    Child<TTimer> expireTimer{"Desc/Expire"};
    Child<TItemGrid> goods{"Goods"};
    Child<PriceView> price{"Button"};
    Ref<Orvo::SaleItem> offer;
};

#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

// Sells items for tickets or crystals. If `seasonEvent` is set, it sells the items of the season's tent, otherwise
// those that the TicketShopItem table lists for `ShopType`. Set one of the two before the screen opens.
class EventShopWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Event Shop Widget";
    bool seasonEvent = false;
    Blueprint::TicketShopType ShopType = {};

    void UpdateView(); // call this after any response to this screen's requests
    void OnTimeout();

protected:
    void OnUpdateView() override { UpdateView(); }
    bool ShouldClose() const override;

private:
    void ShowSeasonShop();
    void ShowTicketShop();
    void ShowTicketCounts(const std::vector<int>& tickets); // shows how many of each ticket the player has

    Child<TWidgetTitle> title{"Child/Title"};
    Child<ScrollGrid> slots{"Child/Slots"};
    Child<SceneObject> counters{"Child/Tickets"};
    Child<SceneObject> ticketSource{"Child/Source"};
    Child<TTimer> remainTime{"Child/RemainTime"};
};

// An offer in the shop, with its price.
class EventShopSlot final : public Component {
public:
    using Purchase = Fn<Ref<NetMessageContext>()>;
    void Start() override;
    void Show(TItem item, TItem price, Purchase onBuy);
    TItem Price() const { return price->Price(); }
    void OnClickBuy();

private:
    void UpdateButton();

    Child<TItemView> icon{"Item"};
    Child<PriceView> price{"Button"};
    Child<TButtonEnabler> enabler{"Button"};
    Purchase buy;
};

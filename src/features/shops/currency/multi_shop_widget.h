#pragma once
#include "engine/object/template.h"
#include "engine/ui/grid_layout.h"
#include "features/shops/currency/multi_shop_slot.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

// The currency shop, with pages for coins, crystals, hearts, roses and tickets. ui/states/screens/currency_shops.h
// opens it.
class MultiShopWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Multi Shop Widget";
    Blueprint::MultiShopType shopType = {}; // the current page
    Blueprint::TicketShopType ticketShopType = {};
    Ref<Template> tabSlot;

    void SetTab(Blueprint::MultiShopType shop, Blueprint::TicketShopType tickets);
    // Call this instead of SetTab when the shop opens. Its buttons then ignore taps for a moment, because the player
    // may still be tapping the button that opened it.
    void SetTabAndBlockTaps(Blueprint::MultiShopType shop, Blueprint::TicketShopType tickets);
    void UpdateCrystal();
    static int CalcCoin(int coinPackNo); // the pack's coins at the player's level; 0: there is no such pack

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    using Offers = std::vector<Ref<MultiShopSlotData>>;
    void AddTabs();
    Offers OffersOf(Ref<Blueprint::MultiShop> tab);
    Offers CoinPacks();
    Offers CrystalPacks();
    Offers Hearts();
    Offers Roses();
    Offers Tickets(Blueprint::TicketShopType kind);
    Action<> BuyAction(Fn<Ref<NetMessageContext>()> send);

    Child<GridLayout> tabs{"Child/Tab"}, slots{"Child/Slots"};
    Child<SceneObject> money{"Child/Money"}, fameBuff{"Child/FameBuff"};
    Child<TextLabel> crystals{"Child/Money/Count"}, famePercent{"Child/FameBuff/Label"};
};

class MultiShopTab final : public Component {
public:
    Ref<Blueprint::MultiShop> multiShop;

    void SetData(Ref<Blueprint::MultiShop> row);
    void SetState(bool isOn);
    bool CheckShopType(Blueprint::MultiShopType shop, Blueprint::TicketShopType tickets) const;
    void OnClickTab();

private:
    Child<SceneObject> on{"On"}, off{"Off"};
    Child<TItemView> onItem{"On/Item"}, offItem{"Off/Item"};
};

/*
 * Supplies what the craft list needs to sell designs: the title, the order, the details of a cell
 * and the panel of the selected design. The base class picks the design and calls UpdateLView,
 * which prepares the buy button. A click then checks the prices, takes the lock, sends the
 * purchase and refills the list after the response.
 */
#include "features/craft_shop/craft_design_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/shops/currency/money_shop.h"
#include "net/net_message_context.h"
#include "protocol/craft.h"
#include "requests/shops/craft_shop_requests.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/gui_util.h"
#include <array>

COMPONENT(CraftDesignWidget, CraftListWidget, (), (OnClickCraftDesginBuy))

static TItems PricesOfDesign(const Blueprint::CraftDesign& design) {
    // The order matters: the first price is the one shown, and the first one the player can't pay
    // decides which shop opens.
    return TItems()
        .Add(TItem::Coins(design.CraftDesignCoin))
        .Add(TItem::Crystals(design.CraftDesignCrystal))
        .Add(TItem::Hearts(design.CraftDesignHeart));
}

static TItem ShownPriceOfDesign(const Blueprint::CraftDesign& design) {
    auto prices = PricesOfDesign(design);
    return prices.empty() ? TItem::Coins(0) : prices.front();
}

std::string CraftDesignWidget::TitleKey() const {
    return std::array{"Craft_Shop_BlueprintShop_E", "Craft_Shop_BlueprintShop_F", "Craft_Shop_BlueprintShop_A"}.at(
        TabIndex());
}

void CraftDesignWidget::Sort(std::vector<Design>& designs) const {
    std::ranges::sort(designs, std::greater(), [](auto& design) { return design->ID; });
}

void CraftDesignWidget::ShowCellDetails(Ptr<SceneObject> cell, const Blueprint::CraftDesign& design) const {
    cell->Find("Count")->Get<TextLabel>()->text = ToNumberString(OwnedDesignCount(design));
    cell->Find("Cost")->Get<PriceView>()->Set(ShownPriceOfDesign(design));
}

void CraftDesignWidget::UpdateLView() {
    buy->Set(ShownPriceOfDesign(*selectedDesign));
    // The lambda keeps its own copy of the answer, so it doesn't depend on selectedDesign later. A
    // design for 100 coins and 5 crystals asks too, although only the coins are shown.
    buy->Get<TDoubleClickButton>()->shouldConfirmOnClick = [asks = selectedDesign->CraftDesignCrystal != 0] {
        return asks;
    };
    held->text = StringUtil::GetUIString("Craft_Shop_DesignsHeld", ToNumberString(OwnedDesignCount(*selectedDesign)));
}

void CraftDesignWidget::OnClickCraftDesginBuy() {
    if (!selectedDesign || requests->IsLocked()) return;
    for (TItem price : PricesOfDesign(*selectedDesign))
        if (!price.PlayerHasEnough()) return ShowMoneyShop(price.type);
    // Taken after the price check, because returning from there with the lock held would block
    // later purchases.
    if (!requests->TryLock()) return;
    Vec2 from = GUIUtil::UIWorldToUIScreenPoint(buy->object->WorldPosition());
    NetworkHelper::SendCraftShopDesignBuy(selectedDesign->ID, from)->Unlock(requests)->Then(object, [SELF] {
        // The screen may have been closed before the response arrives.
        if (IsExpanded()) ResetLayout();
    });
}

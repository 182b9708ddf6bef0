/*
 * Crafts items from designs and materials, and guides the player to what is missing. UpdateLView
 * fills the panel of the selected design and enables the craft button with HasDesignAndMaterials,
 * which the click handler checks again before it sends the request. Taps on the recipe or a
 * material offer a shortcut in the tooltip: the recipe leads to the design shop, and a material
 * leads to Willow's orders.
 */
#include "features/craft_shop/craft_shop_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/craft_shop/craft_design_widget.h"
#include "features/orders/willow/willow_order_buy_widget.h"
#include "features/quests/quest_manager.h"
#include "features/settings/faq_widget.h"
#include "net/net_message_context.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/order.h"
#include "requests/shops/craft_shop_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/order_data.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/tooltips/t_item_tooltip.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include <array>

COMPONENT(CraftShopWidget, CraftListWidget, (), (OnClickCraftShopItemBuy, OnClickCraftShopRecipe, OnClickCraftShopMat))

// Returns how many of these items can be used up. Clothes only count if they are in the cabinet, not if the player
// carries or wears them.
static int CountForCrafting(TItemType type, int32_t itemRef) {
    if (type == TItemType::Equipment) return DataManager::Instance().MyAvatar->GetEquipmentCountInClothCabinet(itemRef);
    return TItem{type, itemRef}.OwnedCount();
}

bool CraftShopWidget::HasDesignAndMaterials(const Blueprint::CraftDesign& design) {
    auto isHeld = [&](Ref<Orvo::MaterialItem> material) {
        // A null material means that the design doesn't use this slot, so nothing is lacking. With
        // 2 held and 3 needed, the result is false.
        return !material || CountForCrafting(ProductOf(design).type, material->ItemRef) >= material->Count;
    };
    return OwnedDesignCount(design) > 0 && isHeld(design.Material1) && isHeld(design.Material2);
}

std::string CraftShopWidget::TitleKey() const {
    return std::array{"Craft_Shop_Title_E", "Craft_Shop_Title_F", "Craft_Shop_Title_A"}.at(TabIndex());
}

// Lists the designs that the player owns before the others, which are sorted from newest to oldest.
void CraftShopWidget::Sort(std::vector<Design>& designs) const {
    // stable_partition returns the second group, so only the designs that the player lacks are
    // sorted below. The owned ones keep the table's order: with designs 1 to 4, of which 1 and 3
    // are owned, the list becomes 1, 3, 4, 2.
    auto lacking = std::ranges::stable_partition(designs, [](auto& design) { return OwnedDesignCount(*design) > 0; });
    std::ranges::sort(lacking, std::greater(), [](auto& design) { return design->ID; });
}

void CraftShopWidget::ShowCellDetails(Ptr<SceneObject> cell, const Blueprint::CraftDesign& design) const {
    constexpr float AlphaWithoutDesign = 100.f / 255;
    // Counts the finished product, not the design. A count of zero leaves the label empty.
    int held = CountForCrafting(ProductOf(design).type, design.Product);
    cell->Find("Count")->Get<TextLabel>()->text = held > 0 ? ToNumberString(held) : "";
    auto icon = cell->Find("Icon")->Get<TextureView>();
    // Both looks are set explicitly, because a recycled cell may still have the look of another
    // design.
    icon->color.a = OwnedDesignCount(design) > 0 ? 1 : AlphaWithoutDesign;
    icon->gray = OwnedDesignCount(design) > 0 ? 0 : 1;
    cell->Find("Sign")->SetActive(HasDesignAndMaterials(design));
}

void CraftShopWidget::UpdateLView() {
    auto captions = std::array{"Craft_Shop_Material_E", "Craft_Shop_Material_F", "Craft_Shop_Material_A"};
    // The tooltip may still point to the recipe or a material of the design selected before.
    tooltipShowMe->Hide();
    materialCaption->text = StringUtil::GetUIString(captions.at(TabIndex()));
    recipeView->Get<TItemView>()->SetItem({TItemType::Ticket, selectedDesign->ID, 1});
    lacksDesign->SetActive(OwnedDesignCount(*selectedDesign) == 0);
    UpdateMaterialSlot(mat1View);
    UpdateMaterialSlot(mat2View);
    price->Set(TItem::Coins(selectedDesign->CostCoin));
    // Coins are left out on purpose of this check: the button stays enabled without enough of
    // them, and a click then opens the coin shop.
    craft->enableButton = HasDesignAndMaterials(*selectedDesign);
}

Ref<Orvo::MaterialItem> CraftShopWidget::MaterialOf(Ptr<SceneObject> slot) const {
    // Every slot other than mat1View is taken for the second one. The result is null if the design
    // has no such material.
    return slot == mat1View ? selectedDesign->Material1 : selectedDesign->Material2;
}

void CraftShopWidget::UpdateMaterialSlot(Ptr<SceneObject> slot) const {
    auto material = MaterialOf(slot);
    slot->SetActive(bool(material));
    if (!material) return;
    TItem needed = TItem::Of(ProductOf(*selectedDesign).type, *material);
    slot->Get<TItemView>()->SetItem(needed);
    slot->Get<NeedView>()->Set(CountForCrafting(needed.type, needed.itemRef), needed.count);
}

void CraftShopWidget::OnClickCraftShopItemBuy() {
    if (!selectedDesign || !HasDesignAndMaterials(*selectedDesign)) return;
    // Checked before the lock is taken, so that the way to the coin shop leaves the lock free. The
    // callback passed along refills the list.
    if (!price->CanPay())
        return Screens::ShowCoinShopWidget(GOAction<>::New(object)->OnLive([SELF] { ResetLayout(); }));
    if (!requests->TryLock()) return;
    NetworkHelper::SendCraftShopItemBuy(selectedDesign->ID)->Unlock(requests);
    // Closes without waiting for the response, so unlike the design shop, this screen has no list
    // to refill afterwards. The response only releases the lock.
    OnClickClose();
}

// ---- where to get what is missing

void CraftShopWidget::ShowShortCutTooltip(Ptr<SceneObject> slot, TItem item, Action<> showMe) {
    if (slot->Get<TItemTooltip>()->HasShownTooltip()) return; // a long press has already shown the tooltip
    tooltipShowMe->UpdateView(item.Name(), slot, showMe);
}

void CraftShopWidget::OnClickCraftShopRecipe() {
    if (!selectedDesign) return;
    // The shortcut holds its own reference to the design, so selecting another one doesn't change
    // where it leads. Passing the type and the product makes the design shop open with this design
    // selected.
    ShowShortCutTooltip(recipeView, ProductOf(*selectedDesign), [design = selectedDesign] {
        UIManager::Instance().ChangeToGUIView<CraftDesignWidget>(
            GUIViewOption::Default, [=](auto screen) { screen->UpdateView(design->Type, design->Product); });
    });
}

// The clothes and furniture used as materials are rewards for Willow's orders. Opens the shop for these orders or, if
// the player has already accepted one, the FAQ about them.
static void OpenWillowOrdersFor(TItem material) {
    constexpr int32_t GroupOfOrders = 4036;
    auto order = QuestManager::Instance().WillowOrderData;
    if (order && order->WillowOrder->WillowOrderState == Orvo::WillowOrderState::Accepted)
        return UIManager::Instance().ChangeToGUIView<FAQWidget>(
            GUIViewOption::Default, [](auto screen) { screen->faqGroupID = GroupOfOrders; });
    // Only clothes and furniture get here, because OnClickCraftShopMat returns early for
    // decorations.
    int tab = material.type == TItemType::Equipment ? WillowOrderBuyWidget::Tab_Equipement
                                                    : WillowOrderBuyWidget::Tab_Furniture;
    UIManager::Instance().ChangeToGUIView<WillowOrderBuyWidget>(
        GUIViewOption::Default, [=](auto shop) { shop->UpdateView(tab, material.itemRef); });
}

void CraftShopWidget::OnClickCraftShopMat(Ptr<SceneObject> slot) {
    if (!selectedDesign || selectedDesign->Type == Blueprint::CraftDesignType::Artifact) return;
    // Dereferencing relies on UpdateMaterialSlot, which hides the slot if the design has no
    // material for it.
    TItem material = TItem::Of(ProductOf(*selectedDesign).type, *MaterialOf(slot));
    ShowShortCutTooltip(slot, material, [material] { OpenWillowOrdersFor(material); });
}

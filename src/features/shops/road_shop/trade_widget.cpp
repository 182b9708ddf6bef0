/*
 * Lets the player offer a visitor goods from storage in exchange for others. OpenFor checks both
 * players' levels and looks for a free slot before it opens the screen. The two TradeSides share
 * one list, and isSetSellItem decides which side the list and the next tap serve. OnClickOk closes
 * the screen, asks for confirmation and only then sends the offer to the stall. Goods to give are
 * required, but goods to receive are not.
 */
#include "features/shops/road_shop/trade_widget.h"
#include "core/jobs/job_helper.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "protocol/mail.h"
#include "protocol/road_shop.h"
#include "protocol/table.h"
#include "requests/shops/road_shop_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(TradeSide, Component)
COMPONENT(TradeWidget, PopupBaseType1, (), (OnClickTab, OnClickSellSide, OnClickBuySide, OnClickOk))

// ---- a side

void TradeSide::Choose(int stuffRef, int most) {
    itemRef = stuffRef;
    goods->SetItem({TItemType::Stuff, stuffRef});
    // Both buttons get the same range, 1 to `most`. The count restarts at 1, so an amount set for
    // the previous goods can't exceed the new limit.
    minus->SetDefaultValue(/*increase=*/false, most, /*min=*/1, /*delta=*/1);
    plus->SetDefaultValue(/*increase=*/true, most, /*min=*/1, /*delta=*/1);
    count->UpdateTargetValue(1);
}

void TradeSide::SetFocus(bool isChosen) {
    back->spriteName = isChosen ? "RowOn" : "RowBg";
    // An itemRef of 0 means that nothing has been chosen on this side yet.
    goods->SetActive(itemRef != 0);
    if (itemRef) goods->SetItem({TItemType::Stuff, itemRef, isChosen ? 0 : Count()}); // if chosen, `count` shows it
    count->SetActive(isChosen && itemRef != 0);
}

// ---- the screen

static std::optional<int> FirstFreeSlot(Ref<Orvo::RoadShop> shop) {
    if (!shop) return std::nullopt;
    auto items = OrEmpty(shop->RoadShopItemList);
    // Takes the lowest free number: with slots 1, 2 and 4 taken, it is 3. A full stall gives
    // nullopt.
    for (int slotNo = 1; slotNo <= shop->Capacity; ++slotNo)
        if (std::ranges::none_of(items, [&](auto& item) { return item->SlotNo == slotNo; })) return slotNo;
    return std::nullopt;
}

void TradeWidget::OpenFor(Ref<AvatarData> visitor) {
    if (!BlueprintStorage::CheckActionPermitLevelAndHint(Blueprint::PermitActionType::OneToOneTransactions)) return;
    // The visitor has to take the goods at the stall, so they must have reached the level for
    // buying there.
    const int stallOpensAt = BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::RoadShopBuy);
    if (visitor->Level < stallOpensAt)
        return WidgetManager::Instance().AlertWithString(AlertMessageType::Prohibition,
            StringUtil::GetUIString("Visitor_TooNewToTrade", visitor->Nickname, std::to_string(stallOpensAt)));
    auto slotNo = FirstFreeSlot(DataManager::Instance().Town->RoadShop);
    if (!slotNo) return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Visitor_NoRoadshopSlot");
    JobHelper::Push([=] {
        UIManager::Instance().ChangeToGUIView<TradeWidget>(GUIViewOption::Default, [=](auto screen) {
            // Must be set before OnUpdateView runs, as it reads visitorInfo without a check.
            screen->visitorInfo = visitor;
            screen->slotNo = *slotNo;
        });
    });
}

void TradeWidget::OnSetupView() { tabs->Select(UIManager::Instance().GetTabIndex(UITabs::RoadShopSell)); }

void TradeWidget::OnUpdateView() {
    auto me = DataManager::Instance().MyAvatar;
    for (auto& [index, store] : {std::pair(0, me->Seed), {1, me->Stuff}})
        tabs->SetText(index, ToNumberString(store->TotalCount()) + "/" + ToNumberString(store->Capacity()));
    title->Text = StringUtil::GetUIString("Trade_Title", visitorInfo->Nickname);
    ChooseSide(isSetSellItem);
}

void TradeWidget::ChooseSide(bool isSell) {
    // Set before ResetLayout, which reads it to decide what to list.
    isSetSellItem = isSell;
    sell->SetFocus(isSell);
    buy->SetFocus(!isSell);
    ok->enableButton = sell->ItemRef() != 0;
    ResetLayout();
}

void TradeWidget::ResetLayout() {
    const bool isSilo = tabs->Current() == 0;
    // Goods to give are limited by the visitor's level.
    if (isSetSellItem)
        GoodsToOffer::Fill(
            uiGrid, isSilo, [SELF](auto slot) { OnClickItemSlot(slot->roadShopCellData->Data); }, visitorInfo->Level);
    else
        ListTradableGoods(isSilo);
    // Needed after each refill, because the new records start out unmarked.
    GoodsToOffer::MarkChosen(uiGrid, (isSetSellItem ? sell : buy)->ItemRef());
    GoodsToOffer::ShowHintIfEmpty(emptyHint, uiGrid, isSilo);
}

void TradeWidget::ListTradableGoods(bool ofSilo) {
    auto me = DataManager::Instance().MyAvatar;
    uiGrid->ClearItem();
    // Goes through the table of all goods instead of the storage, so that the player can ask for
    // goods they don't have.
    for (auto [id, goods] : Table<Blueprint::Stuff>()) {
        bool isInSilo = goods->Type == Blueprint::StuffType::Silo;
        // Both players must have the level for the goods: with a visitor at 25 and the player at
        // 18, the list ends at level 18.
        if (isInSilo != ofSilo || goods->Price == 0 || goods->LevLimit > std::min(visitorInfo->Level, me->Level))
            continue;
        // A temporary item that lets the list reuse the storage cells. Its count is what the
        // player already owns, not what the visitor has.
        auto item = New<StorageStuffItemData>();
        item->StuffRef = goods;
        item->SetCount((ofSilo ? me->Seed : me->Stuff)->FindItemByRefID(id));
        uiGrid->AddItem(
            New<RoadShopCellData>(item, [SELF](auto slot) { OnClickItemSlot(slot->roadShopCellData->Data); }));
    }
    uiGrid->UpdateAll();
    uiGrid->ResetPosition();
}

void TradeWidget::OnClickItemSlot(Ref<StorageStuffItemData> item) {
    if (!IsExpanded()) return;
    const int most = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::RoadShopItemSellCountMax);
    auto side = isSetSellItem ? sell : buy;
    // With a maximum of 10 and 4 unlocked in storage, the player can give up to 4 but ask for up
    // to 10.
    side->Choose(item->StuffRef->ID, isSetSellItem ? std::min(most, int(item->UnlockCount())) : most);
    // Shows the goods and the counter, which stay hidden while the side has no goods.
    side->SetFocus(true);
    GoodsToOffer::MarkChosen(uiGrid, item->StuffRef->ID);
    ok->enableButton = sell->ItemRef() != 0;
}

// OnSetupView reads this back, so the next trade opens on the same tab.
void TradeWidget::OnBeginShrink() { UIManager::Instance().SetTabIndex(UITabs::RoadShopSell, tabs->Current()); }

void TradeWidget::OnClickOk() {
    if (!IsExpanded() || sell->ItemRef() == 0) return;
    auto given = New<Orvo::MaterialItem>();
    given->ItemRef = sell->ItemRef();
    given->Count = int16_t(sell->Count());
    // Everything needed from the sides is copied before ChangeToBasicState leaves this screen. The
    // callback below works on these copies, not on the members.
    NetworkHelper::TradeOffer offer{visitorInfo->ID, visitorInfo->Nickname, buy->ItemRef(), buy->Count()};
    UIManager::Instance().ChangeToBasicState();
    WidgetManager::Instance().CropSeedConfirm({given}, [=, slotAtOpening = slotNo] {
        // The late response to an earlier offer may have filled the slot while the player was choosing the goods.
        const int place = FirstFreeSlot(DataManager::Instance().Town->RoadShop).value_or(slotAtOpening);
        auto request = NetworkHelper::SendRoadShopItemSellTrade(place, given->ItemRef, given->Count, offer);
        // The offer is sent even if the lock is taken. Only the request that took the lock is told
        // to release it, so this one can't release a lock held for an earlier offer.
        if (LockStorage->StallOffer->TryLock()) request->Unlock(LockStorage->StallOffer);
    });
}

/*
 * Lists the goods that the guild can be asked for, by silo or barn, and sends the player's choice.
 * AvatarGuildSupport holds the end of the wait, from which the price of skipping it is worked out.
 * While there is a price, OnClickOk pays first and asks only once that has succeeded. Both
 * requests hold the guild's lock, one after the other.
 */
#include "features/guild/support/guild_support_item_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/guild_storage.h"
#include "protocol/lookup.h"
#include "requests/guild/guild_goods_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(GuildSupportItemWidget, PopupBaseType1, (), (OnClickTab, OnClickOk))

static int PriceOfSkippingWait() {
    // Callers take a price above 0 to mean that the wait is still running, and a price below 1 to
    // mean that asking is free.
    return DataHelper::CalcCrystalOnSkipGuildSupport(GuildData::Mine()->AvatarGuildSupport->AddResetAt);
}

void GuildSupportItemWidget::OnSetupView() {
    UseBackscreen();
    tabs->Select(UIManager::Instance().GetTabIndex(UITabs::GuildSupportItem));
    // The player may ask for goods that they have none of, so the limit comes from the row and not
    // from good.count.
    picker->maxCountOrAlert = [](TItem good) { return int(Row<Blueprint::Stuff>(good.itemRef)->GuildSupportCount); };
}

void GuildSupportItemWidget::OnBeginShrink() {
    // OnSetupView selects this tab again the next time the popup opens.
    UIManager::Instance().SetTabIndex(UITabs::GuildSupportItem, tabs->Current());
}

void GuildSupportItemWidget::OnClickTab() { ShowGoods(); }

void GuildSupportItemWidget::ShowGoods() {
    auto store = tabs->Current() == BarnTab ? Blueprint::StuffType::Barn : Blueprint::StuffType::Silo;
    TItems goods;
    // A player at level 10 sees goods with a LevLimit of up to 10. Goods that they own none of are
    // listed too, with a count of 0.
    for (auto [id, row] : Table<Blueprint::Stuff>())
        if (row->Type == store && row->GuildSupportCount > 0 &&
            row->LevLimit <= DataManager::Instance().MyAvatar->Level)
            goods.push_back({TItemType::Stuff, id, TItem{TItemType::Stuff, id, 0}.OwnedCount()});
    picker->Show(goods);
    auto mine = GuildData::Mine()->SupportRequestOf(DataManager::Instance().MyAvatarID);
    // An entry whose WantCount is 0 doesn't count as a request.
    exist->SetActive(mine && mine->WantCount > 0);
    UpdateButtons();
}

void GuildSupportItemWidget::UpdateButtons() {
    bool hasChosen = picker->ChosenGood().count > 0;
    int price = PriceOfSkippingWait();
    askButton->SetActive(hasChosen && price < 1);
    crystalButton->SetActive(hasChosen && price > 0);
    // This runs at every state update, so the button is only set anew when the price has changed.
    if (price > 0 && crystalButton->Price() != TItem::Crystals(price)) crystalButton->Set(TItem::Crystals(price));
}

void GuildSupportItemWidget::OnClickOk() {
    TItem wish = picker->ChosenGood();
    auto guild = GuildData::Mine();
    if (!IsExpanded() || wish.count < 1 || guild->IsLocked()) return;
    if (auto mine = guild->SupportRequestOf(DataManager::Instance().MyAvatarID); mine && mine->StockCount > 0) {
        Hide(); // somebody has given something in the meantime
        return MessageWidget::Tell("", StringUtil::GetUIString("GuildSupport_PopupExistDonate"));
    }
    // Captures copies, because after a paid skip it runs when this function has long returned.
    auto ask = [=] {
        if (guild->TryLock())
            NetworkHelper::SendGuildSupportAdd(guild->Id(), wish.itemRef, int16_t(wish.count))->Unlock(guild);
    };
    int price = PriceOfSkippingWait();
    // Returns before Hide, so a lack of crystals doesn't close this popup.
    if (price > 0 && !TItem::Crystals(price).PlayerHasEnough()) return Screens::ShowDiamondShopWidget();
    Hide();
    if (price < 1) return ask();
    guild->TryLock();
    // The guild has to be unlocked before `ask` runs, since `ask` takes the same lock and sends
    // nothing without it.
    NetworkHelper::SendGuildSupportCooltimeSkip(guild->Id(), price)->Unlock(guild)->OnSuccess(ask);
}

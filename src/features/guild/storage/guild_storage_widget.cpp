/*
 * Moves goods between the player's barn and the guild's storage, with a tab for each direction.
 * Through IsTakingOut, the selected tab decides what the picker lists, what limits a choice and
 * which request OnClickOk sends. The picker calls back into MaxCountOrAlert for the limit, and
 * into UpdateButtons when the choice changes. While `requests` is locked, no second request is
 * sent and OnGoodsChanged leaves the list alone.
 */
#include "features/guild/storage/guild_storage_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/storage/guild_storage_grades.h"
#include "features/guild/storage/guild_storage_log_widget.h"
#include "features/guild/storage/guild_storage_upgrade_widget.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/guild_storage.h"
#include "protocol/lookup.h"
#include "requests/guild/guild_goods_requests.h"
#include "state/avatar/shortfall.h"
#include "state/guild/guild_data.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/overlays/wait_overlay.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/messages.h"

COMPONENT(GuildStorageWidget, PopupBaseType1, (), (OnClickTab, OnClickOk, OnClickExpandUpgradeView, OnClickLogButton))

static int RoomInStore() {
    // A storage that holds 105 of 100 goods has a room of 0, not -5. Without a grade there is no
    // room either.
    auto grade = GuildStorageGrade();
    return grade ? std::max(0, grade->Capacity - GuildData::Mine()->GetStorageItemCount()) : 0;
}

static std::string TimeUntilNextWithdrawalText() {
    return StringUtil::GetUIString("Guild_Storage_CollectableTime",
        StringUtil::GetFullTimeSpanString(GuildData::Mine()->AvatarGuildStorage->CountResetAt - ServerClock->Now()));
}

// ---- the view

void GuildStorageWidget::OnSetupView() {
    // This class reads firstTab only here, so whoever wants the popup to open on the other tab has
    // to set it before this runs.
    tabs->Select(firstTab);
    picker->maxCountOrAlert = [SELF](TItem good) { return MaxCountOrAlert(good); };
    picker->onChange = [SELF] { UpdateButtons(); };
    BlockTouchesWhileWaiting(this);
}

static TItems GoodsToPutIn() {
    TItems goods;
    // StuffRef is tested first because it can be null. Goods are offered only if their row admits
    // them to the guild's storage.
    for (auto& [refID, item] : SiloOrBarn(/*isSeed=*/false)->Items)
        if (item->StuffRef && item->StuffRef->GuildStorage && item->Count() > 0)
            goods.push_back({TItemType::Stuff, refID, item->Count()});
    return goods;
}

static TItems GoodsToTakeOut() {
    TItems goods;
    for (auto& item : GuildData::Mine()->GuildStorageItemList)
        if (item->Count > 0) goods.push_back({TItemType::Stuff, item->ItemRef, item->Count});
    return goods;
}

void GuildStorageWidget::UpdateItemView() {
    UpdateStorageRef();
    // Used when the tab changes or a request ends. OnGoodsChanged calls Refresh instead, to leave
    // a choice in progress alone.
    picker->Show(IsTakingOut() ? GoodsToTakeOut() : GoodsToPutIn());
    emptyText->stringID = IsTakingOut() ? "Guild_Storage_Remove_Empty" : "Guild_Storage_Add_Empty";
    emptyText->UpdateString();
    remainCount->SetActive(IsTakingOut());
    ShowWithdrawalsLeft();
}

void GuildStorageWidget::ShowWithdrawalsLeft() {
    // OnUpdateState calls this too, which keeps the remaining time current while the popup is
    // open.
    int canTake = GuildData::Mine()->GetStorageItemCollectableCount();
    remainCount->text = canTake > 0 ? StringUtil::GetUIString("Guild_Storage_CollectableCount", std::to_string(canTake))
                                    : TimeUntilNextWithdrawalText();
}

void GuildStorageWidget::OnGoodsChanged() {
    UpdateStorageRef();
    // At the end of this screen's own request, OnClickOk updates the list.
    if (!requests->IsLocked()) picker->Refresh(IsTakingOut() ? GoodsToTakeOut() : GoodsToPutIn());
}

void GuildStorageWidget::UpdateButtons() {
    bool hasChosen = picker->ChosenGood().count > 0;
    putButton->SetActive(hasChosen && !IsTakingOut());
    takeButton->SetActive(hasChosen && IsTakingOut());
}

void GuildStorageWidget::UpdateStorageRef() {
    auto guild = GuildData::Mine();
    auto grade = GuildStorageGrade(), next = GuildStorageGrade(+1);
    int capacity = grade ? grade->Capacity : 0, used = guild->GetStorageItemCount();
    // Red from the moment the storage is full: 100 of 100 is red, 99 of 100 isn't. Without a grade
    // it shows 0 of 0, also in red.
    usage->text = CountText(used, capacity, /*isRed=*/used >= capacity);
    bool mayExpand = IsTakingOut() && next && guild->ImManager(Orvo::GuildMemberGrade::Normal);
    expand->SetActive(mayExpand);
    // mayExpand is true only if there is a next grade, so the && also guards the dereference.
    canExpand->SetActive(mayExpand && Shortfall::Of(MaterialsOf(*next)).IsNone());
}

// ---- putting in and taking out

int GuildStorageWidget::MaxCountOrAlert(TItem good) const {
    auto& widgets = WidgetManager::Instance();
    // Taking out is limited by the withdrawals left, putting in by the free room. With 30 goods
    // and room for 12, the result is 12. A smaller limit lowers the count without a message, and
    // the player is alerted only if nothing can be moved at all.
    int limit = IsTakingOut() ? GuildData::Mine()->GetStorageItemCollectableCount() : RoomInStore();
    if (limit > 0) return std::min(good.count, limit);
    if (IsTakingOut())
        widgets.AlertWithString(AlertMessageType::Info, TimeUntilNextWithdrawalText());
    else
        widgets.Alert(AlertMessageType::Info, "Alert_GuildStorage_Cannot_Add");
    return 0;
}

void GuildStorageWidget::OnClickOk() {
    TItem good = picker->ChosenGood();
    if (!IsExpanded() || good.count < 1) return;
    auto count = int16_t(good.count);
    // Checked again, because other members may have filled the storage since the picker set its
    // limit.
    if (!IsTakingOut() && good.count > RoomInStore())
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_GuildStorage_Cannot_Add");
    // What is taken out goes to the barn, which needs room for the whole count.
    if (IsTakingOut() && !SiloOrBarn(/*isSeed=*/false)->CanInsertToStorage(count))
        return Screens::StorageFullOnGUI(Blueprint::StuffType::Barn);
    auto send = IsTakingOut() ? NetworkHelper::SendGuildStorageItemRemove : NetworkHelper::SendGuildStorageItemAdd;
    // If a request is still pending, the tap is dropped without a message. Afterwards the list is
    // rebuilt for the tab that is selected by then, which may not be the one the request was sent
    // from.
    if (requests->TryLock())
        send(GuildData::Mine()->Id(), good.itemRef, count)->Unlock(requests)->Then(object, [SELF] {
            UpdateItemView();
        });
}

// ---- popups

void GuildStorageWidget::OnClickExpandUpgradeView() {
    // If the popup opened before the materials that the player has just bought arrive, it would never show its buttons.
    if (!SiloOrBarn(/*isSeed=*/false)->IsLocked()) WidgetManager::Instance().Show<GuildStorageUpgradeWidget>();
}

void GuildStorageWidget::OnClickLogButton() { WidgetManager::Instance().Show<GuildStorageLogWidget>(); }

void GuildStorageWidget::OnBeginShrink() {
    // These two are opened from this screen, so they close along with it.
    for (const char* id : {GuildStorageUpgradeWidget::Id, GuildStorageLogWidget::Id})
        WidgetManager::Instance().Hide(id);
}

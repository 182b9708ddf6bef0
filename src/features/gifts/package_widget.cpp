/*
 * Adds goods and stamps to the note screen. A sender picks goods in the storage screen, which
 * hands them back through EnableView, and Send puts them into the request along with the words.
 * The owner of the town collects them with OnClickReceive or deletes the parcel. UpdateGoods
 * redraws the item after each change, using goods, the mode and the parcel's state in DataManager.
 */
#include "features/gifts/package_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/touch_box.h"
#include "features/storage/storage_widget.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/table.h"
#include "requests/social/left_things_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/town/field_object_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "ui/states/screens/messages.h"

COMPONENT(PackageWidget, NoteWidget, (), (OnClickSelectItem, EnableView, OnClickReceive))

void PackageWidget::SetReadMode(int packageNo, Ref<Orvo::PackageDetail> detail) {
    no = packageNo;
    goods = {TItemType::Stuff, detail->ItemRef, detail->ItemCount};
    SetNote({detail->SenderId, detail->Nickname, detail->Text, detail->SendAt, detail->SenderHead});
}

// The count matters only for a price or a comparison: Stock passes 0 because it just needs the
// ticket's ID to look up what the player owns.
static TItem Stamps(int count) {
    auto ticket = FindRow<Blueprint::Ticket>([](auto& row) { return row.Type == Blueprint::TicketType::PackageStamp; });
    return {TItemType::Ticket, ticket->ID, count};
}

bool PackageWidget::HasUncollectedGoods() const {
    // Reads the town's current data, not the detail given to SetReadMode, so the answer can change
    // while the screen is open. A parcel no longer in the list counts as having nothing to
    // collect.
    auto parcel = At(DataManager::Instance().Packages, no);
    return parcel && parcel->ItemState == Orvo::PackageItemState::Uncollected;
}

int PackageWidget::Stock() const { return Stamps(0).OwnedCount(); }

void PackageWidget::OnUpdateView() {
    NoteWidget::OnUpdateView();
    price->Set(Stamps(1));
    UpdateGoods();
}

void PackageWidget::UpdateGoods() {
    // An itemRef of 0 means that nothing is chosen yet: the item is hidden and the hint shown. In
    // read mode exactly one of the receive button and the veil is active, depending on whether the
    // goods are still uncollected.
    item->SetActive(goods.itemRef != 0);
    if (goods.itemRef) item->SetItem(goods);
    item->Get<TouchBox>()->SetEnabled(IsReadMode()); // otherwise it would keep taps from `choose`, which is behind it
    choose->SetActive(!IsReadMode());
    hint->SetActive(!goods.itemRef);
    receive->SetActive(IsReadMode() && HasUncollectedGoods());
    veil->SetActive(IsReadMode() && !HasUncollectedGoods());
}

// ---- the sender

void PackageWidget::OnClickSelectItem() {
    if (!IsExpanded() || IsSending()) return;
    // Only the content is hidden. The widget itself stays, and with it the words typed so far.
    childView->SetActive(false);
    WidgetManager::Instance().Show<StorageWidget>([SELF](auto storage) {
        storage->isPackageMode = true;
        storage->startAsExpandView = false;
        storage->packageSlotData = selectCellData;
    });
}

void PackageWidget::EnableView(Ref<StorageCellData> chosen) {
    // Has to come before the null check, or cancelling the choice would leave the screen hidden.
    childView->SetActive(true);
    if (!chosen) return;
    selectCellData = chosen;
    goods = {TItemType::Stuff, chosen->RefID, chosen->UsedCount};
    UpdateGoods();
}

// The words are ignored because a parcel may go without them. Stamps are checked first: a player
// with neither stamps nor goods gets the shop, not the alert.
bool PackageWidget::CanSendOrAlert(const std::string&) {
    if (!Stamps(1).PlayerHasEnough()) {
        Screens::ShowTicketShopWidget(Blueprint::TicketShopType::PackageStamp);
        return false;
    }
    if (!goods.itemRef) WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "HudParcel_Desc6");
    return goods.itemRef != 0;
}

Ref<NetMessageContext> PackageWidget::Send(std::string words) {
    // The count travels as int16_t, so it must not exceed 32767.
    return NetworkHelper::SendPackageAdd(words, goods.itemRef, int16_t(goods.count), Leaving::PlayersGridPos());
}

// ---- the owner of the town

std::optional<DateTime> PackageWidget::ExpiresAt() const {
    auto parcel = At(DataManager::Instance().Packages, no);
    return parcel ? std::optional(parcel->RemoveAt) : std::nullopt;
}

void PackageWidget::OnClickReceive() {
    if (!IsExpanded() || !HasUncollectedGoods()) return;
    auto kind = Row<Blueprint::Stuff>(goods.itemRef)->Type;
    // The storage depends on the type of the goods. Room is checked before the lock is taken, so
    // this exit has nothing to release.
    if (!DataHelper::GetStorage(kind)->CanInsertToStorage(goods.count)) return Screens::StorageFullOnGUI(kind);
    if (!requests->TryLock()) return;
    Vec2 from = GUIUtil::UIWorldToUIScreenPoint(item->object->WorldPosition());
    NetworkHelper::SendPackageCollect(no, SenderID(), from)
        ->Unlock(requests)
        ->OnSuccess(object, [SELF] { UpdateGoods(); })
        ->OnFailure(object, [SELF] { OnClickClose(); });
}

void PackageWidget::OnClickDelete() {
    // If the screen isn't expanded or a request is running, no question appears; the base method
    // is called and refuses by the same conditions.
    const bool asks = IsExpanded() && HasUncollectedGoods() && !requests->IsLocked();
    if (!asks) return NoteWidget::OnClickDelete();
    // The answer calls the base method by name, since the override would ask again. The base tests
    // the screen and the lock once more, as they may have changed while the question was open.
    QuestionWidget::AskToDestroy(
        object, StringUtil::GetUIString("HudParcel_Warning_Delete"), [SELF] { NoteWidget::OnClickDelete(); });
}

Ref<NetMessageContext> PackageWidget::Delete() { return NetworkHelper::SendPackageRemove(no); }

/*
 * Shows a daily gift and collects it for the player. InitFriendGiftView has to run before the view
 * updates, because OnUpdateView reads the detail that it stores. The sender's ID comes from the
 * list of gifts in DataManager, and all three buttons depend on it.
 */
#include "features/gifts/daily_gift_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/gifts/sender.h"
#include "net/net_message_context.h"
#include "protocol/friend.h"
#include "requests/social/left_things_requests.h"
#include "state/data_manager.h"
#include "state/town/field_object_data.h"
#include "state/town/visiting.h"

COMPONENT(DailyGiftWidget, PopupBaseType1, (), (OnClickOkay, OnClickInfo, OnClickVisit))

void DailyGiftWidget::InitFriendGiftView(int friendGiftID, Ref<Orvo::FriendGiftDetail> received) {
    no = friendGiftID;
    detail = received;
    auto gift = At(DataManager::Instance().FriendGifts, no);
    // A gift that is no longer in the list leaves the sender at 0, which hides the visit button.
    senderID = gift ? gift->SenderId : 0;
}

void DailyGiftWidget::OnUpdateView() {
    from->text = StringUtil::GetUIString("From", detail->Nickname);
    coins->SetItem(TItem::Coins(detail->Coin));
    profile->SetHead(senderID, detail->SenderHead);
    visit->SetActive(senderID != 0 && Visiting::MayTravel());
}

void DailyGiftWidget::OnClickOkay() {
    // The lock is held until the request has ended, so a second click can't collect the gift
    // twice.
    if (IsExpanded() && requests->TryLock())
        NetworkHelper::SendFriendGiftCollect(no, senderID)->Unlock(requests)->Then(object, [SELF] { OnClickClose(); });
}

void DailyGiftWidget::OnClickInfo() { Sender::ShowProfile(senderID); }

void DailyGiftWidget::OnClickVisit() {
    if (!IsExpanded()) return;
    Sender::Visit(senderID);
}

/*
 * Fills the popups for opened mail and collects the rewards of that mail. SetMailData or
 * SetSocialMailData stores the mail and gathers its rewards, and OnUpdateView draws them.
 * OnClickCollect checks the room, locks the mailbox, starts the flights and sends the request,
 * much like MailBoxSlot::ReadMail. The notice popup only shows text.
 */
#include "features/mail/mail_popups.h"
#include "engine/object/component_type.h"
#include "features/mail/mail_box_multi_slot.h"
#include "features/rewards/asset_changeset_manager.h"
#include "net/net_message_context.h"
#include "protocol/chat.h"
#include "protocol/mail.h"
#include "requests/social/mail_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/widget_manager.h"

COMPONENT(MailRewardPopup, PopupBaseType1, (), (OnClickCollect))
COMPONENT(MailBoxMessageWidget, MailRewardPopup)
COMPONENT(MailBoxMultiWidget, MailRewardPopup)
COMPONENT(MailBoxNoticeWidget, PopupBaseType1)

void MailBoxMessageWidget::SetMailData(Ref<Orvo::Mail> mail) {
    mailData = mail;
    rewards = MailRewards::Of(*mail);
}

void MailBoxMessageWidget::OnUpdateView() {
    MailRewardPopup::OnUpdateView();
    if (mailData) message->text = mailData->Message;
}

void MailBoxMultiWidget::SetMailData(Ref<Orvo::Mail> mail) {
    mailData = mail;
    socialMailData = nullptr;
    rewards = MailRewards::Of(*mail);
}

void MailBoxMultiWidget::SetSocialMailData(Ref<Orvo::SocialMail> mail) {
    // OnClickCollect looks at mailData first, so an old one left here would be collected instead
    // of this mail.
    mailData = nullptr;
    socialMailData = mail;
    rewards = MailRewards::Of(*mail);
}

void MailBoxNoticeWidget::OnUpdateView() {
    if (!noticeMailData) return;
    title->text = noticeMailData->Title;
    message->text = "[4D3100]" + noticeMailData->Message + "[-]";
}

void MailRewardPopup::OnUpdateView() {
    itemGrid->SetItems(rewards.All());
    for (auto& slot : itemGrid->Views()) {
        bool isGoods = slot->ItemType == TItemType::Stuff;
        // The whole load for a storage is tested, so its goods share one result: with room for 8,
        // two goods of 5 each both show the lock.
        bool fits = !isGoods || (MailRewards::GoesToSilo(slot->ItemRefID) ? rewards.FitsSilo() : rewards.FitsBarn());
        slot->Get<MailBoxMultiSlot>()->SetFitsInStorage(fits);
    }
}

void MailRewardPopup::OnClickCollect() {
    if (!IsExpanded() || (!mailData && !socialMailData)) return;
    auto& me = *DataManager::Instance().MyAvatar;
    Ref<LockableBase> box = mailData ? Ref<LockableBase>(me.MailBox) : me.SocialMailBox;
    // Both checks come before locking, since a return after TryLock would leave the box locked.
    if (box->IsLocked() || !rewards.CheckStorageSpace()) return;
    box->TryLock();
    auto effects = New<AssetArgs>();
    for (auto& slot : itemGrid->Views()) slot->Get<MailBoxMultiSlot>()->PlayRewardEffect(*effects);
    auto request = mailData ? NetworkHelper::SendMailRead(mailData->MailNo, effects)
                            : NetworkHelper::SendSocialMailRead(socialMailData->SocialMailNo, effects);
    // The popup hides only once the request succeeds; after a failure it stays open.
    request->Unlock(box)->OnSuccess(object, [SELF] { Hide(); });
}

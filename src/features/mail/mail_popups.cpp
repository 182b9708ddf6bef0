#include "features/mail/mail_popups.h"
#include "engine/object/component_type.h"
#include "features/mail/mail_box_multi_slot.h"
#include "features/mail/mail_box_widget.h"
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
#include "ui/framework/widget_manager.h"

COMPONENT(MailRewardPopup, PopupBaseType1, (itemSlotTemplate), (OnClickCollect))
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
    using enum MailBoxMultiSlot::MultiSlotType;
    while (!itemGrid->object->Children().empty()) DestroyNow(Ptr<SceneObject>(itemGrid->object->Children().back()));
    auto add = [&] {
        auto cell = Instantiate(itemSlotTemplate, itemGrid->object);
        size_t number = itemGrid->object->Children().size() - 1;
        cell->name = (number < 10 ? "0" : "") + std::to_string(number);
        return cell->Get<MailBoxMultiSlot>();
    };
    if (rewards.coin > 0) add()->UpdateViewMoney(COIN, rewards.coin);
    if (rewards.crystal > 0) add()->UpdateViewMoney(CRYSTAL, rewards.crystal);
    if (rewards.heart > 0) add()->UpdateViewMoney(HEART, rewards.heart);
    if (rewards.stuffs)
        for (auto& goods : rewards.stuffs)
            add()->UpdateView(STUFF, goods, MailRewards::GoesToSilo(*goods) ? rewards.FitSilo() : rewards.FitBarn());
    auto addAll = [&](auto type, auto& items) {
        if (items)
            for (auto& item : items) add()->UpdateView(type, item);
    };
    addAll(EQUIPMENT, rewards.equipments);
    addAll(FURNITURE, rewards.furnitures);
    addAll(ARTIFACT, rewards.artifacts);
    addAll(SPECIALTY, rewards.specialties);
    addAll(TICKET, rewards.tickets);
    addAll(HEADIMAGEFRAME, rewards.headImageFrames);
    itemGrid->Reposition();
}

void MailRewardPopup::OnClickCollect() {
    if (!IsExpanded() || (!mailData && !socialMailData)) return;
    auto& me = *DataManager::Instance().MyAvatar;
    Ref<LockableBase> box = mailData ? Ref<LockableBase>(me.MailBox) : me.SocialMailBox;
    if (!box->TryLock()) return;
    if (!rewards.CheckStorageSpace()) {
        box->Unlock();
        return;
    }
    auto effects = New<AssetArgs>();
    for (auto& cell : itemGrid->object->Children()) cell->Get<MailBoxMultiSlot>()->PlayRewardEffect(*effects);
    WidgetManager::Instance().TryWith<MailBoxWidget>([](auto screen) { screen->SaveYPosition(); });
    auto request = mailData ? NetworkHelper::SendMailRead(mailData->MailNo, effects)
                            : NetworkHelper::SendSocialMailRead(socialMailData->SocialMailNo, effects);
    request->Unlock(box)->OnSuccess(object, [SELF] { Hide(); });
}

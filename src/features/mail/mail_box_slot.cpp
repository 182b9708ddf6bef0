/*
 * Fills a reusable row of the mailbox with a notice, a system mail or a friend's mail, and handles
 * the clicks on it. UpdateData stores the row's data, and UpdateMailView passes it to the Show
 * method for its kind, which sets the texts, sender, rewards and buttons. Update counts down to
 * the expiry, and then MailBoxTimeOut takes the mail out of the player's mailbox. Collecting
 * either opens a popup or locks the mailbox, starts the reward flights and sends a request that
 * takes over the lock.
 */
#include "features/mail/mail_box_slot.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/time/local_clock.h"
#include "features/mail/mail_popups.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "requests/social/mail_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"

COMPONENT(MailBoxSlot, UIReuseScrollViewCell, (), (OnClickGetItem, OnClickNoticeMail, OnClickFollower))

void MailBoxSlot::UpdateData(Ref<IReuseCellData> cellData) {
    itemData = As<MailSlotData>(cellData);
    // Cells are reused, so the last row's seconds must be forgotten. Update never gets -1 for mail
    // that is still valid, so it writes the time text again.
    secondsShown = -1;
    UpdateMailView();
}

void MailBoxSlot::UpdateMailView() {
    if (!itemData) return;
    noticeView->SetActive(bool(itemData->NoticeMail));
    mailView->SetActive(!itemData->NoticeMail);
    if (auto notice = itemData->NoticeMail)
        ShowNotice(*notice);
    else if (auto mail = itemData->Mail)
        ShowMail(*mail);
    else if (auto social = itemData->SocialMail)
        ShowSocialMail(*social);
}

void MailBoxSlot::ShowNotice(const Orvo::NoticeMail& notice) {
    noticeTitle->text = notice.Title;
    noticeText->text = notice.Message;
    isNew->SetActive(!itemData->IsOpend);
}

void MailBoxSlot::ShowMail(const Orvo::Mail& mail) {
    auto row = Row<Blueprint::Mail>(mail.MailRef);
    bool isWritten = mail.MailRef == 0; // written by hand, so it has no row
    bool isPenalty = row && row->Type == Blueprint::MailType::PenaltyAlert;
    rewards = MailRewards::Of(mail);
    title->text = isWritten ? mail.Title : L10N(row)->Title;
    // ShowRewards reads senderID, so the sender is set first. A cell that showed a friend's mail
    // before would otherwise keep its portrait.
    ShowSender(0, nullptr);
    ShowRewards(/*hasIcon=*/!isWritten && !isPenalty);
    UpdateButtons(/*showsWholeText=*/isPenalty);
}

void MailBoxSlot::ShowSocialMail(const Orvo::SocialMail& mail) {
    auto row = Row<Blueprint::SocialMail>(mail.SocialMailRef);
    rewards = MailRewards::Of(mail);
    title->text = L10N(row)->Title;
    ShowSender(row ? mail.SenderId : 0, mail.SenderHead);
    ShowRewards(/*hasIcon=*/mail.SocialMailRef != 0);
    UpdateButtons(/*showsWholeText=*/true);
}

void MailBoxSlot::ShowSender(int64_t sender, Ref<Orvo::AvatarHead> head) {
    senderID = sender;
    portrait->SetActive(senderID != 0);
    if (senderID != 0) portrait->SetHead(senderID, head);
}

// Returns the sprite for the storage that a reward goes to.
static const char* KindOfReward(TItem reward) {
    switch (reward.type) {
    case TItemType::Stuff:
        return MailRewards::GoesToSilo(reward.itemRef) ? "Storage_Ic01Goods" : "Storage_Ic02SecGoods";
    case TItemType::Equipment: return "InShop_Ic01All";
    case TItemType::Furniture: return "Userinfo_IcFurniture";
    case TItemType::Artifact:
    case TItemType::Specialty: return "Main_UserButtonMenu_04";
    case TItemType::Ticket: return "BtBg_12_Npc";
    default: return "Event_Ic";
    }
}

// Shows the mail's rewards. `hasIcon`: also shows where the reward goes, unless the sender's portrait is there.
void MailBoxSlot::ShowRewards(bool hasIcon) {
    TItems all = rewards.All();
    bool several = itemData->MultiItemCount > 1;
    // A single reward is drawn as itself. Several rewards share one picture, and mail without
    // rewards hides the item.
    TItem shown = all.empty() || several ? TItem() : all.back();
    item->SetActive(!all.empty());
    item->SetItem(shown);
    if (several) item->uiTexture->picture = "MultiMailBox";
    icon->spriteName = KindOfReward(shown);
    // With hasIcon and a sender, both icon and noIcon are off, which leaves the place to the
    // portrait.
    icon->SetActive(hasIcon && senderID == 0);
    noIcon->SetActive(!hasIcon);
}

// Picks one of the three buttons. One reward gives collect and several give view. With none, a
// penalty alert or a friend's mail gets ok, and other mail gets view.
void MailBoxSlot::UpdateButtons(bool showsWholeText) {
    int count = itemData->MultiItemCount;
    collect->SetActive(count == 1);
    ok->SetActive(count == 0 && showsWholeText);
    view->SetActive(count > 1 || (count == 0 && !showsWholeText));
}

void MailBoxSlot::Update() {
    // MailBoxTimeOut clears the references, so an expired row stops here until it gets new data.
    if (!itemData || (!itemData->Mail && !itemData->SocialMail && !itemData->NoticeMail)) return;
    DateTime end = itemData->Mail         ? itemData->Mail->ExpireAt
                   : itemData->SocialMail ? itemData->SocialMail->ExpireAt
                                          : itemData->NoticeMail->EndAt;
    TimeSpan left = end - ServerClock->Now();
    if (left <= TimeSpan()) return MailBoxTimeOut();
    // The box is locked while other mail is being opened.
    if (!itemData->NoticeMail) collectEnabler->enableButton = !Box()->IsLocked();
    // Whole seconds are compared, so the text is only built again when they change: 90.7 and 90.2
    // seconds left both give 90.
    int64_t seconds = left.ticks / Seconds(1).ticks;
    if (std::exchange(secondsShown, seconds) != seconds) timeText->text = StringUtil::GetShortTimeSpanString(left);
}

// Does nothing for the kinds that the row doesn't hold. The reference is cleared before the box
// notifies its listeners, because they may rebuild the list while this runs. Entries are matched
// by number, so it doesn't matter if the box holds another object for the same mail.
template<class M, class Box, class No> static void Expire(Ref<M>& mail, Box& box, No M::* number) {
    if (!mail) return;
    auto gone = std::exchange(mail, nullptr);
    erase_if(box.Items, [&](auto& m) { return (*m).*number == (*gone).*number; });
    box.UpdatedAt.SetAndNotify(LocalClock::Now());
}

void MailBoxSlot::MailBoxTimeOut() {
    auto& me = *DataManager::Instance().MyAvatar;
    Expire(itemData->NoticeMail, *me.NoticeMailBox, &Orvo::NoticeMail::NoticeMailId);
    Expire(itemData->Mail, *me.MailBox, &Orvo::Mail::MailNo);
    Expire(itemData->SocialMail, *me.SocialMailBox, &Orvo::SocialMail::SocialMailNo);
}

void MailBoxSlot::OnClickGetItem() {
    if (itemData && (itemData->Mail || itemData->SocialMail)) ReadMail();
}

Ref<LockableBase> MailBoxSlot::Box() const {
    auto& me = *DataManager::Instance().MyAvatar;
    return itemData->Mail ? Ref<LockableBase>(me.MailBox) : me.SocialMailBox;
}

void MailBoxSlot::ReadMail() {
    auto mail = itemData->Mail;
    auto social = itemData->SocialMail;
    // Handwritten mail with a message opens its popup even if it has just one reward, so the
    // player sees the text before collecting.
    if (mail && !mail->MailRef && !mail->Message.empty()) {
        WidgetManager::Instance().Show<MailBoxMessageWidget>([=](auto screen) { screen->SetMailData(mail); });
        return;
    }
    if (itemData->MultiItemCount > 1) {
        WidgetManager::Instance().Show<MailBoxMultiWidget>(
            [=](auto screen) { mail ? screen->SetMailData(mail) : screen->SetSocialMailData(social); });
        return;
    }
    auto box = Box();
    // The storage check comes before the lock, because returning after TryLock would leave the box
    // locked with no request to release it.
    if (box->IsLocked() || !rewards.CheckStorageSpace()) return;
    box->TryLock();
    auto effects = New<AssetArgs>();
    // The flights start first, because PlayFlight writes the money flight IDs into effects, which
    // go along with the request.
    for (TItem reward : rewards.All()) MailRewards::PlayFlight(reward, collect, *effects);
    auto request = mail ? NetworkHelper::SendMailRead(mail->MailNo, effects)
                        : NetworkHelper::SendSocialMailRead(social->SocialMailNo, effects);
    request->Unlock(box);
}

void MailBoxSlot::OnClickNoticeMail() {
    auto notice = itemData ? itemData->NoticeMail : nullptr;
    if (!notice) return;
    if (!itemData->IsOpend) {
        auto local = DataManager::Instance().Local;
        // This is a local dictionary that must be written back after the change. MailBoxWidget
        // reads the same key to sort and count the notices.
        auto opened = local->GetDictionary<int64_t, DateTime>(PlayerLocalData::Key::Notice_Mail_Data);
        opened[notice->NoticeMailId] = notice->EndAt;
        local->SetDictionary(PlayerLocalData::Key::Notice_Mail_Data, opened);
        itemData->IsOpend = true;
        UpdateMailView();
    }
    WidgetManager::Instance().Show<MailBoxNoticeWidget>([=](auto screen) { screen->SetMailData(notice); });
}

void MailBoxSlot::OnClickFollower() {
    WidgetManager::Instance().ShowAvatarInfo(senderID, /*isConnectFromFriend=*/false, /*isExistBackWidget=*/true);
}

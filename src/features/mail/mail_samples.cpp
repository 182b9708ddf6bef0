/*
 * Builds made-up mail and opens the mailbox and its popups with it. The mailbox samples put their
 * mail into the player's own boxes before opening the widget, because it picks its first tab from
 * what they hold. The popup samples pass the mail straight to the popup and leave the boxes alone.
 */
#include "core/game/server_clock.h"
#include "features/mail/mail_box_widget.h"
#include "features/mail/mail_popups.h"
#include "protocol/chat.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/mail_boxes.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static MailRewards::Items SampleReward(int32_t itemRef, int16_t count) {
    auto item = New<Orvo::RewardItem>();
    item->ItemRef = itemRef;
    item->Count = count;
    return {item};
}

static MailRewards::Items SampleWheat() { return SampleReward(/*itemRef=*/20101, /*count=*/12); }

// Creates a different kind of mail for each number, in turn: coins, hearts, goods, several rewards, text with coins.
static Ref<Orvo::Mail> SampleMail(int number) {
    constexpr const char* titles[] = {
        "Welcome to the valley", "Thank you for the flowers", "Harvest prize", "A parcel for you", "From the mayor"};
    int kind = number % int(std::size(titles));
    auto mail = New<Orvo::Mail>();
    mail->MailNo = number;
    // MailBoxSlot shows this title only while MailRef is 0, so don't set MailRef here.
    mail->Title = titles[kind];
    // Higher numbers expire later and so come first in the list. Number 0 lasts 50 minutes, and
    // number 29 lasts 20350, about 14 days.
    mail->ExpireAt = ServerClock->Now() + Minutes(50 + number * 700);
    // Number 3, for example, gets 10 + 3 * 123 = 379 coins, 12 wheat and 5 crystals.
    if (kind == 0 || kind >= 3) mail->Coin = 10 + number * 123;
    if (kind == 1) mail->Heart = 25;
    if (kind == 2 || kind == 3) mail->Stuff = SampleWheat();
    if (kind == 3) mail->Crystal = 5;
    if (kind == 4)
        mail->Message = "The whole town thanks you for your help with the harvest. Here is a little something.";
    return mail;
}

static Ref<Orvo::NoticeMail> SampleNotice() {
    auto notice = New<Orvo::NoticeMail>();
    notice->Title = "Market day";
    notice->Message = "On Saturday the traders come to the station square. Bring your best goods, and come early!";
    notice->EndAt = ServerClock->Now() + Hours(30);
    return notice;
}

// Answers a read request by reporting that mail as removed.
static Ref<Orvo::MailReadAck> RemoveReadMail(const Orvo::MailReadReq& request) {
    auto change = New<Orvo::MailChangeBase>();
    change->MailChangeRemove = New<Orvo::MailChangeRemove>();
    change->MailChangeRemove->RemovedMailNoList = {request.MailNo};
    auto ack = New<Orvo::MailReadAck>();
    ack->MailChangeList = {change};
    return ack;
}

SAMPLE("MailBox Widget") {
    auto& mails = DataManager::Instance().MyAvatar->MailBox->Items;
    // Makes six of each of the five kinds.
    for (int number = 0; number < 30; ++number) mails.push_back(SampleMail(number));
    Sample::RespondTo<Orvo::MailReadReq>(RemoveReadMail);
    UIManager::Instance().ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default);
}

SAMPLE("MailBox Widget: friends") {
    for (int number = 1; number <= 2; ++number) {
        auto gift = New<Orvo::SocialMail>();
        gift->SocialMailNo = gift->SocialMailRef = number;
        gift->SenderId = 100 + number;
        // Collecting all takes both gifts, as GiftsThatFit also lists mail without rewards, but
        // only the 3 hearts fly.
        if (number == 1) gift->Heart = 3; // the other gift is empty
        gift->ExpireAt = ServerClock->Now() + Minutes(90);
        DataManager::Instance().MyAvatar->SocialMailBox->Items.push_back(gift);
    }
    UIManager::Instance().ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default);
}

SAMPLE("MailBox Widget: notices") {
    DataManager::Instance().MyAvatar->NoticeMailBox->Items.push_back(SampleNotice());
    UIManager::Instance().ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default);
}

// Adds no mail, so with empty boxes the widget falls back to the notice tab and shows that it is
// empty.
SAMPLE("MailBox Widget: empty") { UIManager::Instance().ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default); }

SAMPLE("MailBox Multi Widget") {
    WidgetManager::Instance().Show<MailBoxMultiWidget>([](auto popup) { popup->SetMailData(SampleMail(3)); });
}

SAMPLE("MailBox Multi Widget: many rewards") {
    auto mail = SampleMail(3);
    // Adds 3 each of 15 goods to the 12 wheat. With the coins and crystals the popup shows 18
    // rewards, and the goods come to 57.
    for (int goods = 20101; goods <= 20115; ++goods) mail->Stuff.push_back(SampleReward(goods, 3)[0]);
    WidgetManager::Instance().Show<MailBoxMultiWidget>([&](auto popup) { popup->SetMailData(mail); });
}

SAMPLE("MailBox Message Widget") {
    // Number 4 is the kind with text, and it also brings 10 + 4 * 123 = 502 coins.
    WidgetManager::Instance().Show<MailBoxMessageWidget>([](auto popup) { popup->SetMailData(SampleMail(4)); });
}

SAMPLE("MailBox Notice Widget") {
    WidgetManager::Instance().Show<MailBoxNoticeWidget>([](auto popup) { popup->SetMailData(SampleNotice()); });
}

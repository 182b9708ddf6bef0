/*
 * Runs the mailbox screen against mails and notices placed directly in the player's data, and
 * checks its rows, its requests and the rewards that fly off. The fixture creates the mails, opens
 * the screen and finds rows by their index in the data. A test fills the boxes before Open, clicks
 * inside a row, and inspects `sent` before it calls DeliverResponses, since the mailbox stays
 * locked in between. Later changes to the data reach the open screen through UpdatedAt
 * notifications or the passing of time.
 */
#include "core/game/server_clock.h"
#include "engine/assets/assets.h"
#include "engine/ui/ui_root.h"
#include "features/mail/mail_box_slot.h"
#include "features/mail/mail_box_widget.h"
#include "features/mail/mail_popups.h"
#include "features/rewards/magnets/amount_magnets.h"
#include "features/rewards/magnets/item_magnets.h"
#include "logged_events.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/factory.h"
#include "protocol/outfit.h"
#include "records.h"
#include "screen_test.h"
#include "state/avatar/storage_data.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"

namespace {
// Finds the reward of the given kind that is flying across the UI root. The result is dereferenced
// directly, so call this only after a click that has started such a flight.
template<class Kind> static Kind& InFlight() {
    return *WidgetManager::Instance().GetUIRoot()->object->GetInChildren<Kind>();
}

struct MailBoxTest : ScreenTest {
    Ptr<MailBoxWidget> screen;

    static Ref<Orvo::Mail> CoinMail(int no, int coin = 10) {
        auto mail = New<Orvo::Mail>();
        mail->MailNo = no;
        mail->Title = "Mail " + std::to_string(no);
        mail->Coin = coin;
        mail->ExpireAt = ServerClock->Now() + Minutes(60);
        return mail;
    }

    // Adds the mail to the player's box straight away, unlike CoinMail, which leaves that to the
    // caller. With a stuffRef of 0 the mail carries no goods, and with no coins either it has no
    // reward at all.
    Ref<Orvo::SocialMail> FriendMail(int no, int coin, int stuffRef = 0, int count = 0) {
        auto mail = New<Orvo::SocialMail>();
        mail->SocialMailNo = no;
        mail->Coin = coin;
        mail->ExpireAt = ServerClock->Now() + Minutes(60);
        if (stuffRef) {
            auto item = New<Orvo::RewardItem>();
            item->ItemRef = stuffRef;
            item->Count = int16_t(count);
            mail->Stuff = {item};
        }
        me->SocialMailBox->Items.push_back(mail);
        return mail;
    }

    Ref<Orvo::NoticeMail> Notice(int64_t id) { // adds it to the mailbox
        auto notice = New<Orvo::NoticeMail>();
        notice->NoticeMailId = id;
        notice->Title = "Notice " + std::to_string(id);
        notice->EndAt = ServerClock->Now() + Minutes(5);
        me->NoticeMailBox->Items.push_back(notice);
        return notice;
    }

    void Open() {
        screen = WidgetManager::Instance().Show<MailBoxWidget>();
        // The screen needs this time to finish opening; the assertion stops Open if it hasn't
        // expanded.
        Run(0.6f);
        ASSERT_TRUE(screen->IsExpanded());
    }

    Ptr<UIReuseGrid> Grid() { return screen->object->GetInChildren<UIReuseGrid>(); }

    Ptr<UIReuseScrollView> List() { return screen->object->GetInChildren<UIReuseScrollView>(); }

    // Looks a row up by the index of its data, not by its place on screen. Cells are reused while
    // scrolling, so both the index and the active state must match; a row that is out of view
    // gives null.
    Ptr<MailBoxSlot> Row(int index) {
        for (auto& cell : Grid()->ViewCells())
            if (cell->CellDataIndex == index && cell->object->Active()) return As<MailBoxSlot>(cell);
        return nullptr;
    }

    std::string Text(int row, const char* path = "MailView/Text") { return TextOf(Row(row)->Find(path)); }
};

TEST_F(MailBoxTest, ScrollsThroughFiveHundredMailsWithOneScreenfulOfRows) {
    for (int i = 0; i < 500; ++i) me->MailBox->Items.push_back(CoinMail(i));
    Open();
    EXPECT_EQ(Grid()->Items().size(), 500u);
    // Five cells serve all 500 mails, so the cost of the list depends on the height of the view
    // and not on the number of mails.
    EXPECT_EQ(Grid()->ViewCells().size(), 5u);
    EXPECT_EQ(List()->ScrollOffset().y, 0) << "it opens at the first mail";
    EXPECT_EQ(Text(4), "Mail 4");
    EXPECT_EQ(screen->Find("Child/Tab/1/Off/NewIcon/Count")->Get<TextLabel>()->text, "500");

    // Scrolling down by one cell height leaves row 3 in view. It must keep the very same cell, and
    // only the row that comes into view takes over a freed one.
    auto third = Row(3);
    List()->ScrollTo({0, float(Grid()->m_cellHeight), 0});
    Run(0.1f);
    EXPECT_EQ(Row(3), third); // rows that stay in view keep their cell
    EXPECT_EQ(Text(5), "Mail 5");

    Grid()->SetPosition(499);
    Run(0.1f);
    EXPECT_EQ(Text(499), "Mail 499");
}

TEST_F(MailBoxTest, ReadingAMailKeepsThePositionAndLocksTheBoxUntilTheResponse) {
    for (int i = 0; i < 100; ++i) me->MailBox->Items.push_back(CoinMail(i));
    Open();
    Grid()->SetPosition(50);
    Run(0.1f);
    Click(Row(51)->Find("MailView/Collect"));
    Click(Row(52)->Find("MailView/Collect")); // rejected, because the box is locked
    EXPECT_EQ(sent, Texts{"Orvo.MailReadReq {MailNo: 51}"});
    EXPECT_EQ(InFlight<MagnetCoin>().value, "+10");
    Run(0.1f);
    EXPECT_FALSE(Row(52)->Find("MailView/Collect")->Get<TButtonEnabler>()->enableButton) << "and looks disabled";

    // The data changes before the response is delivered. The notification redraws the list but
    // must not release the lock, which only the response may do.
    erase_if(me->MailBox->Items, [](auto& m) { return m->MailNo == 51; });
    me->MailBox->UpdatedAt.SetAndNotify({});
    EXPECT_TRUE(me->MailBox->IsLocked());
    DeliverResponses();
    EXPECT_FALSE(me->MailBox->IsLocked());
    // Mail 52 has moved up into the gap at index 51, and row 10 has no cell, so the list has
    // neither jumped to the top nor moved on.
    EXPECT_EQ(Text(51), "Mail 52");
    EXPECT_EQ(Row(10), nullptr);

    Grid()->SetPosition(20);
    Run(0.1f);
    me->MailBox->Items.push_back(CoinMail(100));
    me->MailBox->UpdatedAt.SetAndNotify({});
    Run(0.1f);
    EXPECT_TRUE(Row(20)) << "a new mail doesn't move the list, either";
}

TEST_F(MailBoxTest, TheRewardsOfAMailAreLogged) {
    // Replaces the usual answers with one that reports a change of 10 coins and a new total of 25.
    // The logged event must take both numbers from this response.
    NetworkManager::Instance().Client(TSocketType::TS).UseFakeServer([](const Record&) -> Ref<Record> {
        auto response = New<Orvo::MailReadAck>();
        response->MoneyChangeList = {New<Orvo::AvatarMoneyChangeBase>()};
        auto coins = response->MoneyChangeList[0]->AvatarMoneyChangeCoin = New<Orvo::AvatarMoneyChangeCoin>();
        coins->DeltaCoin = 10;
        coins->NewCoin = 25;
        return response;
    });
    LoggedEvents events;
    me->MailBox->Items.push_back(CoinMail(1));
    Open();
    Click(Row(0)->Find("MailView/Collect"));
    DeliverResponses();
    RunFrames(3);
    EXPECT_EQ(events.Take(), Texts{"CoinChanged SourceRef:MailRead,Delta:10,Total:25"});
}

TEST_F(MailBoxTest, CollectAllTakesWhatFits) {
    auto carrot = New<Blueprint::Stuff>();
    // This type makes the goods count against the capacity of me->Seed, which is set to 30 below.
    carrot->Type = Blueprint::StuffType::Silo;
    Table<Blueprint::Stuff>().insert_or_assign(7, carrot);
    me->Seed->SetCapacity(30);
    FriendMail(1, 5);
    FriendMail(2, 0, 7, 50);
    FriendMail(3, 0, 7, 30); // just fits
    FriendMail(4, 5, 7, 1);  // has two rewards, so the player must open it
    FriendMail(5, 0, 7, 20);
    FriendMail(6, 0); // only says thanks
    Open();
    Click(screen->Find("Child/CollectAll/BG"));
    // Mail 1 has only coins and mail 6 nothing, so both go. Mail 2 needs 50 places and is skipped
    // without ending the search; mail 3 takes all 30, which leaves none for the 20 of mail 5.
    EXPECT_EQ(sent, Texts{"Orvo.SocialMailReadAllReq {SocialMailNoList: [1, 3, 6]}"});
    EXPECT_EQ(InFlight<MagnetItem>().value, 30);
    // Only the 5 coins of mail 1 fly; those of mail 4 stay with their mail.
    EXPECT_EQ(InFlight<MagnetCoin>().value, "+5");
    // The warning comes even though some mails were collected, because others had to stay behind
    // for lack of room.
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_StorageFull");
}

TEST_F(MailBoxTest, ClosesWhileARequestIsInFlight) {
    me->MailBox->Items.push_back(CoinMail(1));
    Open();
    Click(Row(0)->Find("MailView/Collect"));
    // The screen is closed between request and response, so the response must find its way without
    // it. The lock belongs to the mailbox data and has to be released all the same, or the box
    // would be stuck when it is opened again.
    WidgetManager::Instance().Hide(MailBoxWidget::Id);
    Run(0.5f);
    EXPECT_FALSE(screen);
    EXPECT_FALSE(WidgetManager::Instance().Find(MailBoxWidget::Id));
    me->MailBox->UpdatedAt.SetAndNotify({}); // nobody is subscribed any more
    DeliverResponses();
    EXPECT_FALSE(me->MailBox->IsLocked());
    Open();
    EXPECT_EQ(Text(0), "Mail 1");
}

TEST_F(MailBoxTest, AnExpiredMailLeavesTheList) {
    me->MailBox->Items.push_back(CoinMail(1));
    me->MailBox->Items.push_back(CoinMail(2));
    me->MailBox->Items[0]->ExpireAt = ServerClock->Now() + Seconds(30);
    Open();
    EXPECT_EQ(Text(0), "Mail 2") << "the newest mail stands first";
    // Part of the 30 seconds has gone by while the screen opened, and the rest is shown in whole
    // seconds.
    EXPECT_EQ(Text(1, "Time"), "29s");
    // Moves the server's time past the first mail's expiry but well before the second's, which is
    // 60 minutes away. The mail must vanish from the data as well as from the list, without any
    // request.
    NetworkManager::Instance().UpdateServerTime(ServerClock->Now() + Seconds(31));
    Run(0.1f);
    EXPECT_EQ(me->MailBox->Items.size(), 1u);
    EXPECT_EQ(Text(0), "Mail 2");
    EXPECT_EQ(Row(1), nullptr);
    EXPECT_TRUE(sent.empty());
}

TEST_F(MailBoxTest, ReadNoticesMoveBehindUnreadOnes) {
    Notice(1);
    Notice(2);
    Open();
    Click(Row(0)->Find("NoticeView"));
    // The notice loses its mark at once but keeps its place while the player is looking at the
    // list. It moves back only after the tabs have been switched.
    EXPECT_FALSE(Row(0)->Find("NoticeView/New")->Active());
    EXPECT_EQ(WidgetManager::Instance().Get<MailBoxNoticeWidget>()->noticeMailData->NoticeMailId, 1);
    Click(screen->Find("Child/Tab/1/Off"));
    EXPECT_TRUE(screen->Find("Child/Panel/Empty")->Active());
    Click(screen->Find("Child/Tab/0/Off"));
    EXPECT_EQ(Text(0, "NoticeView/Title"), "Notice 2");
}

TEST_F(MailBoxTest, ANoticeIsUnreadEvenIfAReadOneHasBeenWithdrawn) {
    // One notice is stored as read and one notice is in the box, but they have different ids.
    // Comparing the two counts would wrongly suggest that nothing is unread; the ids have to be
    // matched.
    std::map<int64_t, DateTime> read{{1, Notice(2)->EndAt}};
    DataManager::Instance().Local->SetDictionary(PlayerLocalData::Key::Notice_Mail_Data, read);
    me->MailBox->Items.push_back(CoinMail(1));
    Open();
    EXPECT_EQ(Text(0, "NoticeView/Title"), "Notice 2") << "the mailbox opens with unread mail";
}

TEST_F(MailBoxTest, AMailWithSeveralRewardsIsCollectedInItsPopup) {
    auto mail = CoinMail(9, 100);
    mail->Crystal = 2;
    auto goods = [](int count) {
        auto item = New<Orvo::RewardItem>();
        item->ItemRef = 1;
        item->Count = int16_t(count);
        return item;
    };
    // Each stack of 15 fits into the capacity of 20 alone, but 15 + 15 = 30 doesn't.
    mail->Stuff = {goods(15), goods(15)};
    me->Stuff->SetCapacity(20);
    for (int hat : {5, 6}) AddRow<Blueprint::Equipment>(hat, "'Socket':'HeadAcc'");
    mail->Equipment = MakeRecords<Orvo::RewardItem>({"'ItemRef':5,'Count':1", "'ItemRef':6,'Count':1"});
    // The pointer to the row is kept so that the capacity can be raised later, while the popup is
    // open. The player's bag refers to this row by its id.
    auto bag = AddRow<Blueprint::ClothBag>(1, "'Capacity':1");
    me->ClothBagList = MakeRecords<Orvo::ClothBag>({"'ClothBagType':'HeadAcc','ClothBagRef':1"});
    me->MailBox->Items.push_back(mail);
    Open();
    Click(Row(0)->Find("MailView/View"));
    Run(0.6f);
    auto popup = WidgetManager::Instance().Get<MailBoxMultiWidget>();
    EXPECT_EQ(popup->Find("Child/Grid/0/Count")->Get<TextLabel>()->text, "100");
    EXPECT_TRUE(popup->Find("Child/Grid/3/Lock")->Active()); // both together are too many
    Click(popup->Find("Child/Collect"));
    // Neither the goods nor the hats fit at this point, and the storage warning is the one that
    // remains. Nothing may be collected in part, so no request goes out until everything fits.
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_StorageFull");
    me->Stuff->SetCapacity(30);
    Click(popup->Find("Child/Collect"));
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_NotEnoughClothBag") << "one hat fits, but not two";
    bag->Capacity = 2;
    Click(popup->Find("Child/Collect"));
    // Of the three clicks only the last has led to a request.
    EXPECT_EQ(sent, Texts{"Orvo.MailReadReq {MailNo: 9}"});
    DeliverResponses();
    Run(0.4f);
    EXPECT_FALSE(popup);
}
}

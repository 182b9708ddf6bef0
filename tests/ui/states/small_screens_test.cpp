/*
 * Checks which small screens appear, when, and what they do: chat notices, event popups, fame,
 * quests, order expiry, full storage and the crystal shop. The tests prepare player data or table
 * rows, call a function of Screens or return to normal play, and then ask Shown for the widget.
 * Popups that have to wait appear on entering normal play, which is why many steps go through
 * another state first. Missing layouts are supplied by ProvideStandIn before the screen is opened.
 */
#include "core/config/game_config.h"
#include "features/chat/line_notices.h"
#include "features/events/attendance/login_event_widget.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "features/rankings/fame_effect_widget.h"
#include "features/shops/currency/multi_shop_widget.h"
#include "features/storage/storage_full_widget.h"
#include "protocol/achievement.h"
#include "protocol/constant.h"
#include "protocol/login.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "records.h"
#include "state/avatar/storage_data.h"
#include "state/events/avatar_event_data.h"
#include "state/social/chat_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/states/screens/currency_shops.h"
#include "ui/states/screens/messages.h"
#include "ui/states/screens/news_lines.h"
#include "ui/states/screens/quest_screens.h"
#include "ui/states/stand_in.h"
#include "ui/states/touch_test.h"

namespace {
class SmallScreensTest : public TouchTest {
protected:
    // Lets a second pass so that a requested widget can open, and returns null if it isn't active.
    // Each call therefore costs a second of game time, even when nothing is shown.
    template<class Widget> Ptr<Widget> Shown() {
        Run(1);
        return widgets.IsActive(Widget::Id) ? widgets.Get<Widget>() : nullptr;
    }
    // Goes through another state first, so that normal play is really entered anew, which is the
    // moment when waiting popups appear.
    void ReturnToPlay() {
        Be(UIState::Emotion);
        ui.ChangeToBasicState();
    }
};

struct MarkedEvent final : EventData {
    MarkedEvent(PayEventType type, bool marked) : EventData(type) {
        isNew = marked;
        Title = "Feast";
    }
};
}

TEST_F(SmallScreensTest, ANoticeIsReplacedOnlyByAMoreImportantOne) {
    ProvideStandIn<LineNotiChatWidget>();
    ProvideStandIn<LineSpecialNotiChatWidget>();
    ProvideStandIn<LineNotiPosyWidget>();
    ProvideStandIn<LineNotiGachaWidget>();
    GameConfig::CurrentSetting->ShowPosyNotice = true;
    Action<> plain = [&] { Screens::LineNotiMegaPhone(5, "Ann", "Hi", nullptr, ChatType::MEGAPHONE); };
    Action<> special = [&] { Screens::LineNotiMegaPhone(5, "Ann", "Hi", nullptr, ChatType::SPECIALMEGAPHONE); };
    // The counts 99 and 100 lie on either side of the limit from which roses count as many: 99
    // cannot join a plain notice, but 100 can.
    Action<> few = [&] { Screens::LineNotiPosy("Ann", "Bo", 1, 99); };
    Action<> many = [&] { Screens::LineNotiPosy("Ann", "Bo", /*red buds*/ 7001, 100); };
    Action<> draw = [&] { Screens::LineNotiGacha("Ann", {}, 1, 1); };
    Action<> birdsEye = [&] { Be(UIState::BirdsEyeView); }, film = [&] { Be(UIState::Cinematic); };
    // Each case holds the first notice, the second one and what is visible afterwards. "plain100"
    // means that both stay side by side, while "99" after few and draw means that the draw was
    // dropped. The two cases that change the UI state come last, because nothing in the loop
    // returns to normal play.
    std::tuple<Action<>, Action<>, std::string> cases[] = {{plain, special, "special"}, {special, plain, "special"},
        {plain, few, "plain"}, {plain, many, "plain100"}, {many, few, "100"}, {few, many, "100"}, {few, draw, "99"},
        {draw, plain, "plain"}, {draw, draw, "draw"}, {birdsEye, many, ""}, {film, draw, ""}};
    for (auto& [first, second, expected] : cases) {
        first();
        RunFrames(2);
        second();
        // The four lookups run one after another, so the last one looks 4 seconds after the second
        // notice was sent.
        auto roses = Shown<LineNotiPosyWidget>();
        std::string shown = Shown<LineNotiChatWidget>() ? "plain" : "";
        shown += Shown<LineSpecialNotiChatWidget>() ? "special" : "";
        shown += roses ? std::to_string(roses->Count()) : "";
        shown += Shown<LineNotiGachaWidget>() ? "draw" : "";
        EXPECT_EQ(shown, expected);
        // A notice left over from this case could suppress the first one of the next case.
        for (auto* id : AllLineNotices) widgets.Destroy(id);
        RunFrames(2);
    }
    // Four of the cases send many roses: plain-many, many-few, few-many and birdsEye-many. The
    // last of these shows no notice but still reaches the chat, whereas the cases with few roses
    // add nothing.
    EXPECT_EQ(DataManager::Instance().GlobalChat->buffer.GetCount(), 4) << "the chat always mentions many roses";
}

TEST_F(SmallScreensTest, AnEventIsShownOncePerLoginAndOncePerDay) {
    // The first type matches no event in the list below and must not get in the way of the others.
    // The second must match ChineseEvent in spite of its lower case.
    AddRow<Blueprint::UIEvent>(1, "'Type':'Nonsense','ShowType':1,'IsEventPopup':true");
    AddRow<Blueprint::UIEvent>(2, "'Type':'chineseevent','IsNew':true,'ShowType':1,'IsEventPopup':true");
    AddRow<Blueprint::UIEvent>(3, "'Type':'None','ShowType':1,'IsEventPopup':true");
    // The marked event is listed second but must be greeted first; the unmarked one gets its turn
    // on the following day.
    me->AvatarEventData->EventList = {
        New<MarkedEvent>(PayEventType::None, false), New<MarkedEvent>(PayEventType::ChineseEvent, true)};
    // Queues the popup, enters normal play and returns the type of the event whose tab was opened,
    // or an empty string if no widget came up. It ends in normal play again, so that calls can
    // follow each other.
    auto greeting = [&] {
        ui.AddEventPopup();
        ReturnToPlay();
        auto screen = Shown<LoginEventWidget>();
        std::string tab = screen ? Name(screen->forcedTab->EventType) : "";
        ui.ChangeToBasicState();
        Run(1);
        return tab;
    };
    int permitted = BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::EventUI);
    LocalClock::Set(LocalClock::Now() + Days(1));
    // Both levels are raised in steps. One below the permitted level nothing is shown; with Level
    // there but RewardLevel one behind, the popup still waits; once both are equal, it appears.
    me->Level = me->RewardLevel = permitted - 1;
    EXPECT_EQ(greeting(), "");
    me->Level = permitted;
    EXPECT_EQ(greeting(), "") << "the level is celebrated first";
    me->RewardLevel = permitted;
    EXPECT_EQ(greeting(), "ChineseEvent") << "the event has waited";
    EXPECT_EQ(greeting(), "");
    LocalClock::Set(LocalClock::Now() + Days(1));
    EXPECT_EQ(greeting(), "None");
    LocalClock::Set(LocalClock::Now() + Days(1));
    ui.AddEventPopup();
    // The list is emptied after the popup was queued but before it could open, so the queued popup
    // no longer has an event to show.
    me->AvatarEventData->EventList.clear();
    ReturnToPlay();
    EXPECT_FALSE(Shown<LoginEventWidget>()) << "that event was another player's";
}

TEST_F(SmallScreensTest, FameIsUpdatedUpToTheFirstNewRank) {
    ProvideStandIn<FameEffectWidget>();
    // The first change keeps rank 1, the second leads from 1 to 2 and the third from 2 to 3.
    // Updating stops after the second, so the points are 9 and not 70, and the popup starts from
    // rank 1.
    me->FameChangeList =
        MakeRecords<Orvo::FameChangeBase>({"'FameChangeFame':{'NewFameRef':1,'OldFameRef':1,'NewFamePoint':5}",
            "'FameChangeFame':{'NewFameRef':2,'OldFameRef':1,'NewFamePoint':9}",
            "'FameChangeFame':{'NewFameRef':3,'OldFameRef':2,'NewFamePoint':70}"});
    ReturnToPlay();
    EXPECT_EQ(Shown<FameEffectWidget>()->oldFameRef, 1);
    EXPECT_EQ(me->FamePoint.Get(), 9);
    EXPECT_TRUE(me->IsShowRankingNewIcon);
    // The third change also brings a new rank, but it must not open another popup here.
    ui.ChangeToBasicState();
    EXPECT_FALSE(Shown<FameEffectWidget>()) << "it is shown only once";
}

TEST_F(SmallScreensTest, AQuestsPopupWaitsForNormalPlay) {
    Ref<QuestData> quest = QuestManager::Instance().FillMainQuestData(20000, Orvo::MainQuestState::Opened, 1, 0, 0, 0);
    for (auto state : {UIState::Dialog, UIState::PlaceOutdoor}) {
        Be(state);
        // The request is made while the state forbids popups, and it must survive until normal
        // play begins. In the second pass the popup of the first must have gone with the change of
        // state, or the next check would fail.
        Screens::ShowQuestInfo(quest);
        EXPECT_FALSE(Shown<QuestInfoWidget>());
        ui.ChangeToBasicState();
        EXPECT_EQ(Shown<QuestInfoWidget>()->data, quest);
    }
}

TEST_F(SmallScreensTest, AnExpiryIsSentToTheServerOnlyWithTheOkButton) {
    QuestManager::Instance().WillowOrderData = New<WillowOrderData>(New<Orvo::WillowOrder>(), nullptr);
    Screens::ShowWillowOrderExpireMessage(4);
    // Going back from the message for order 4 must send nothing. The final check proves it, as
    // only order 5 is in the list.
    Shown<MessageWidget>()->OnNavigateBack();
    // Gives the first message time to close, so that the next Shown finds the one for order 5.
    Run(1);
    Screens::ShowWillowOrderExpireMessage(5);
    Shown<MessageWidget>()->OnClickYes();
    EXPECT_EQ(sent, Texts{"Orvo.WillowOrderDropReq {WillowOrderRef: 5}"});
}

TEST_F(SmallScreensTest, TheMessageNamesTheFullStore) {
    ProvideStandIn<StorageFullWidget>();
    me->Seed->SetCapacity(1);
    // With no particular store given, the message names the barn.
    Screens::StorageFull(Blueprint::StuffType::Undefined);
    EXPECT_EQ(Shown<StorageFullWidget>()->storageType, Blueprint::StuffType::Barn);
    Screens::StorageFullOnGUI(Blueprint::StuffType::Silo);
    EXPECT_EQ(Shown<StorageFullWidget>()->storageType, Blueprint::StuffType::Barn);
}

TEST_F(SmallScreensTest, TheCrystalShopOpensOnlyAtHomeAndReportsWhenItCloses) {
    ProvideStandIn<MultiShopWidget>();
    // The callback must run when the shop closes and not when it opens, so the log is checked once
    // before and once after hiding the widget.
    Screens::ShowDiamondShopWidget(GOAction<>::New(player->object)->OnLive([&] { log.push_back("closed"); }));
    EXPECT_EQ(Shown<MultiShopWidget>()->shopType, Blueprint::MultiShopType::CrystalShop);
    EXPECT_EQ(TakeLog(), Texts());
    widgets.Hide(MultiShopWidget::Id);
    Run(1);
    EXPECT_EQ(TakeLog(), Texts{"closed"});
    // Another town ID turns this into a visit. The shop was hidden above, so an active widget
    // would mean that it had opened again.
    data.Town->ID = 77;
    Screens::ShowDiamondShopWidget();
    EXPECT_FALSE(Shown<MultiShopWidget>());
    EXPECT_EQ(widgets.lastWarningMessage, "Alert_NotEnoughCrystal");
}

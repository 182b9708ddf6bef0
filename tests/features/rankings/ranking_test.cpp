// The screen of the rankings: turns that end, comments, and responses that fail or arrive late.
#include "core/game/server_clock.h"
#include "features/chat/chat_slot.h"
#include "features/rankings/fame_effect_widget.h"
#include "features/rankings/ranking_widget.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/ranking.h"
#include "screen_test.h"
#include "state/avatar/character_appearence_data.h"
#include "state/social/ranking_list_data.h"
#include "ui/states/manager/ui_manager.h"

namespace {
struct RankingTest : ScreenTest {
    static constexpr int64_t rude = 7, kind = 8;
    // Set by the first ranking request and kept for the later ones; a default DateTime means that
    // none has come yet.
    DateTime firstClosesAt;

    RankingTest() {
        me->FameRefID = 1;
        Sample::RespondTo<Orvo::RankingRecordReq>([this](auto&) {
            auto ack = New<Orvo::RankingRecordAck>();
            ack->Ranking = New<Orvo::Ranking>();
            DateTime now = ServerClock->Now();
            // The first turn ends 4.5 seconds after it is first requested. Requests after that get
            // turn 2, which lasts far longer than a test.
            if (firstClosesAt == DateTime()) firstClosesAt = now + Seconds(4.5);
            bool isFirst = now < firstClosesAt;
            ack->Ranking->TurnId = isFirst ? 1 : 2;
            ack->Ranking->TurnCloseAt = ack->Ranking->ExpireAt = isFirst ? firstClosesAt : now + Seconds(4000);
            return ack;
        });
    }
    // The first second lets the screen appear and send its requests, and the half second after the
    // delivery lets it show the responses.
    static Ptr<RankingWidget> Open(UIRankingTab tab) {
        UIManager::Instance().ChangeToGUIView<RankingWidget>(
            GUIViewOption::Default, [tab](auto screen) { screen->SetMode(tab); });
        Run(1);
        DeliverResponses();
        Run(0.5f);
        return WidgetManager::Instance().Get<RankingWidget>();
    }
    int Count(const std::string& request) {
        // The prefix and the trailing space make the name match as a whole, so
        // FameRankingRecordReq isn't counted as RankingRecordReq.
        return int(std::ranges::count_if(sent, [&](auto& text) { return text.starts_with("Orvo." + request + " "); }));
    }
    // Only prepares the response, with one comment per writer, so it must be called before the
    // hall is opened.
    static void FillHall(std::vector<int64_t> writers) {
        // The writers are captured by value because the request is answered long after this
        // function has returned.
        Sample::RespondTo<Orvo::FameHallRecordReq>([writers](auto&) {
            auto ack = New<Orvo::FameHallRecordAck>();
            ack->Hall = New<Orvo::FameHall>();
            ack->Hall->FameRef = 5;
            ack->Hall->ExpireAt = ServerClock->Now() + Days(1);
            ack->Hall->Comment = New<Orvo::FameHallComment>();
            ack->Hall->Comment->ExpireAt = ServerClock->Now() + Days(1);
            ack->Hall->Comment->CommentList = New<List<Ref<Orvo::FameHallCommentItem>>>();
            for (int64_t writer : writers) {
                auto item = New<Orvo::FameHallCommentItem>();
                item->WriterId = writer;
                item->Text = "Hi";
                ack->Hall->Comment->CommentList.push_back(item);
            }
            return ack;
        });
    }
    static int Comments(Ptr<RankingWidget> screen) {
        return int(screen->object->GetAllInChildren<CommentSlot>().size());
    }
    // Counts comments whose bubble is visible while its text is still empty.
    static int EmptyBubbles(Ptr<RankingWidget> screen) {
        auto comments = screen->object->GetAllInChildren<CommentSlot>();
        return int(std::ranges::count_if(comments, [](auto& comment) {
            return comment->Find("BG")->Active() && TextOf(comment->Find("BG/Comment")).empty();
        }));
    }
};
}

TEST_F(RankingTest, WhenATurnEndsTheNextOneAndTheResultsAreRequestedOnce) {
    auto screen = Open(UIRankingTab::DailyRanking);
    EXPECT_EQ(Count("RankingRecordReq"), 1);
    EXPECT_EQ(Count("RankingResultRecordReq"), 1);
    EXPECT_NE(TextOf(screen->Find("Child/Reward/Time")), "");
    // Thirty rounds of 0.3 seconds make 9 seconds, well past the end of the first turn, so a
    // request repeated after it would show up in the counts.
    for (int responses = 0; responses < 30; ++responses) {
        Run(0.3f);
        DeliverResponses();
    }
    // One request for each turn: the first when the screen opened, the second when turn 1 ended.
    EXPECT_EQ(Count("RankingRecordReq"), 2);
    EXPECT_EQ(Count("RankingResultRecordReq"), 2);
    EXPECT_EQ(DataManager::Instance()
                  .Ranking->GetRankingData(Blueprint::RankingCategory::TownVisitor, Blueprint::RankingPeriod::Daily)
                  ->TurnId,
        2);
}

TEST_F(RankingTest, ARejectedRankingRequestEndsTheWait) {
    Sample::RespondTo<Orvo::FameRankingRecordReq>([](auto&) {
        auto ack = New<Orvo::FameRankingRecordAck>();
        ack->Result = Orvo::FameRankingResult::Pending;
        return ack;
    });
    Open(UIRankingTab::Fame);
    EXPECT_EQ(TWaitPanel::PlayingCount(), 0);
    EXPECT_EQ(TakeErrors().size(), 1u) << "the rejected request";
}

TEST_F(RankingTest, BlockingAPlayerOrParentalControlHidesComments) {
    FillHall({rude, kind});
    // Blocked before the hall opens, so of the two comments only the one by `kind` may appear.
    DataManager::Instance().NewBlockedAvatars({rude});
    auto screen = Open(UIRankingTab::FameHall);
    Run(1);
    EXPECT_EQ(Comments(screen), 1);
    screen->OnClickClose();
    Run(1);
    // Changed while the screen is closed; the hall opened next must show no comments and no button
    // to write one.
    me->ParentControlMode = Orvo::ParentControlMode::ProtectChat;
    screen = Open(UIRankingTab::FameHall);
    Run(1);
    EXPECT_EQ(Comments(screen), 0);
    EXPECT_FALSE(screen->Find("Child/FameHall/Write")->ActiveSelf());
}

TEST_F(RankingTest, OnAFullBoardTheOldestCommentMakesRoomForTheNewOne) {
    constexpr int most = 50;
    FillHall(std::vector<int64_t>(most, kind));
    auto screen = Open(UIRankingTab::FameHall);
    int emptyBubbles = 0;
    // Looks at the board in 400 steps of 0.05 seconds, 20 seconds in all, and adds up the empty
    // bubbles, so one that shows for a single step is enough to fail the test.
    for (int frame = 0; frame < 400; ++frame) {
        Run(0.05f);
        emptyBubbles += EmptyBubbles(screen);
    }
    EXPECT_EQ(emptyBubbles, 0);
    EXPECT_EQ(Comments(screen), most);
    DeliverResponses();
    // The board already holds 50 comments, so the new one must push out another, both on the
    // screen and in the stored data, and appear last.
    screen->SubmitComment("New");
    DeliverResponses();
    Run(1);
    EXPECT_EQ(Comments(screen), most);
    EXPECT_EQ(screen->object->GetAllInChildren<CommentSlot>().back()->strComment, "New");
    EXPECT_EQ(int(DataManager::Instance().Ranking->GetFameHallData(1)->Comment->CommentList.size()), most);
}

TEST_F(RankingTest, TheRewardsOfANewGradeAreCentred) {
    for (int32_t grade : {2, 4}) { // the higher one also pays a bonus
        DataManager::Instance().MyAvatar->FameRefID = grade;
        auto screen = WidgetManager::Instance().Show<FameEffectWidget>();
        Run(2);
        float sum = 0;
        int shown = 0;
        for (auto& reward : screen->Find("Child/Rewards")->Children()) {
            // Unused reward slots stay in the tree but inactive, and their positions would spoil
            // the sum.
            if (!reward->ActiveSelf()) continue;
            sum += reward->position.x;
            ++shown;
        }
        // Grade 2 shows 2 / 2 = 1 reward and grade 4 shows 4 / 2 = 2.
        EXPECT_EQ(shown, grade / 2);
        // Centred rewards cancel out: a single one sits at x = 0, and two sit equally far to
        // either side.
        EXPECT_NEAR(sum, 0, 0.1f);
        // Removed so that the next grade starts with a new widget.
        WidgetManager::Instance().Destroy(screen->object);
        Run(1);
    }
}

TEST_F(RankingTest, ACelebrationThatFailsCanBeClosed) {
    Sample::Find("Fame Effect Widget")->Show();
    auto screen = WidgetManager::Instance().Get<FameEffectWidget>();
    // Takes away the object that the celebration needs, so that it fails while the screen is open.
    // The button must work all the same, or the player would be stuck there.
    DestroyNow(screen->Find("Child/Celebration"));
    Run(3);
    Click(screen->Find("Child/Button"));
    Run(1);
    EXPECT_FALSE(WidgetManager::Instance().IsActive(FameEffectWidget::Id));
    // The failure must be reported as an error, not passed over in silence.
    EXPECT_FALSE(TakeErrors().empty());
}

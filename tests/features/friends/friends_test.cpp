/*
 * Checks how friend lists, friend requests and blocks behave between the moment a request is sent
 * and the moment its response arrives. Each test registers a fake answer, triggers a request
 * through the network helper or by dragging the list on screen, and then calls DeliverResponses,
 * because nothing is answered before that. The results are read from the recorded requests in
 * `sent`, from the shared DataManager state and from the items of the list's grid.
 */
#include "core/game/server_clock.h"
#include "engine/input/input.h"
#include "engine/ui/ui_root.h"
#include "features/friends/friend_slot.h"
#include "features/friends/friend_widget.h"
#include "net/net_message_context.h"
#include "protocol/friend.h"
#include "requests/social/friend_requests.h"
#include "screen_test.h"
#include "state/social/friend_lists.h"
#include "ui/framework/lists/ui_reuse_grid.h"
#include "ui/framework/lists/ui_reuse_scroll_view.h"
#include "ui/states/manager/ui_manager.h"

namespace {
struct FriendsTest : ScreenTest {
    DataManager& data = DataManager::Instance();

    static Ref<Orvo::FriendPaperItem> Player(int64_t id) {
        auto player = New<Orvo::FriendPaperItem>();
        player->AvatarId = id;
        player->Nickname = "Bo";
        return player;
    }
};
}

TEST_F(FriendsTest, AListIsRequestedOnceAndUnlockedByAnyResponse) {
    // Neither answer carries a page, and one of them is an error. Both must still end the syncing
    // state, or the list could not be requested again in the second round.
    for (auto result : {Orvo::FriendResult::Success, Orvo::FriendResult::UnderFriendMaintenance}) {
        Sample::RespondTo<Orvo::FriendPaperReq>([=](auto&) {
            auto ack = New<Orvo::FriendPaperAck>(); // without a page
            ack->Result = result;
            return ack;
        });
        sent.clear();
        NetworkHelper::SendFriendList(1);
        // The first request is still unanswered here, so this one must be dropped; `sent`
        // therefore holds one entry, not two.
        NetworkHelper::SendFriendList(1);
        EXPECT_TRUE(data.Friend->IsServerSyncing());
        DeliverResponses();
        EXPECT_EQ(sent, Texts{"Orvo.FriendPaperReq {PageNo: 1}"});
        EXPECT_FALSE(data.Friend->IsServerSyncing());
    }
}

TEST_F(FriendsTest, AMissingPageIsRequestedAgainButOnlyOncePerDrag) {
    constexpr int onePage = 20;
    bool isMissing = true;
    Sample::RespondTo<Orvo::FriendFollowerPaperReq>([&](auto& request) {
        auto ack = New<Orvo::FriendFollowerPaperAck>();
        ack->FollowerLastPageNo = 2;
        // Page 2 is announced as the last page but arrives empty while isMissing is set, so the
        // list knows that there is more to load and doesn't have it.
        if (request.PageNo == 2 && isMissing) return ack;
        ack->FollowerPaper = New<Orvo::FriendPaper>();
        ack->FollowerPaper->PageNo = request.PageNo;
        ack->FollowerPaper->ExpireAt = ServerClock->Now() + Days(1);
        ack->FollowerPaper->ItemList = New<List<Ref<Orvo::FriendPaperItem>>>();
        // The ids encode page and place: page 1 holds 100 to 119 and page 2 holds 200 to 219.
        for (int i = 0; i < onePage; ++i) ack->FollowerPaper->ItemList.push_back(Player(request.PageNo * 100 + i));
        return ack;
    });
    data.NewBlockedAvatars({219}); // is still listed among the followers
    UIManager::Instance().SetTabIndex(UITabs::Social, FriendWidget::TabFollower);
    FriendWidget::Open();
    Run(1);
    auto screen = WidgetManager::Instance().Get<FriendWidget>();
    EXPECT_FALSE(screen->Find("Child/Empty")->Active()) << "the followers are still loading";
    DeliverResponses();
    auto grid = screen->Find("Child/Views/Slots")->Get<UIReuseGrid>();
    // Imitates one long drag that reaches the end of the first page five times, with a response
    // delivered each time. Only onStoppedMoving ends the drag, so a page that stays missing may be
    // requested once, not five times.
    auto dragToTheEnd = [&] {
        sent.clear();
        for (int i = 0; i < 5; ++i) {
            grid->m_ReuseScrollView->ScrollTo({float(-onePage * grid->m_cellWidth), 0, 0});
            grid->m_ReuseScrollView->onMomentumMove();
            DeliverResponses();
        }
        grid->m_ReuseScrollView->onStoppedMoving();
        return sent;
    };
    // Drags the list 200 pixels to the left with the finger on a visible card. Press and move get
    // a frame each, and the finger stays down, so the caller has to release it.
    auto dragByACard = [&] {
        RunFrames(1);
        auto name = grid->object->First([](SceneObject& o) { return o.name == "UserName" && o.Active(); });
        const Vec2 finger = name->GetInParents<UIRoot>()->ToScreen(name->WorldPosition());
        Input->Press(finger);
        RunFrames(1);
        Input->Move(finger - Vec2{200, 0});
        RunFrames(1);
    };
    Texts secondPage = {"Orvo.FriendFollowerPaperReq {PageNo: 2}"};
    EXPECT_EQ(dragToTheEnd(), secondPage);
    EXPECT_EQ(int(grid->Items().size()), onePage);
    // From here on page 2 is answered properly, so the next drag asks for it once more and the
    // grid grows from 20 to 40 items. The blocked player 219 is still counted among them.
    isMissing = false;
    sent.clear();
    grid->MoveToPosition(onePage);
    Run(1);
    dragByACard();
    Run(1); // the finger rests before it lets go
    Input->Release();
    RunFrames(1);
    DeliverResponses();
    EXPECT_EQ(sent, secondPage);
    EXPECT_EQ(int(grid->Items().size()), 2 * onePage);
    // Both pages are loaded and 2 is the last, so reaching the end has nothing left to request.
    EXPECT_EQ(dragToTheEnd(), Texts());

    grid->ResetPosition();
    const float before = grid->m_ReuseScrollView->ScrollOffset().x;
    dragByACard();
    EXPECT_NEAR(grid->m_ReuseScrollView->ScrollOffset().x, before - 200, 1)
        << "a card opens a profile, but can also drag the list";
    Input->Release();

    UIManager::Instance().ChangeToBasicState();
    Run(1);
    NetworkHelper::SendFriendFollowerList(2); // the player closed the screen while this page was loading
    FriendWidget::Open();
    Run(1);
    // Page 2 was requested before the screen opened again. If its response were taken as the start
    // of the list, the first id would be 200 instead of 100.
    DeliverResponses();
    screen = WidgetManager::Instance().Get<FriendWidget>();
    auto first = As<FriendCellData>(screen->Find("Child/Views/Slots")->Get<UIReuseGrid>()->Items().at(0));
    EXPECT_EQ(first->AvatarId(), 100) << "the list begins with the first page";
}

TEST_F(FriendsTest, ARejectedFriendRequestIsNotASuccess) {
    Sample::RespondTo<Orvo::FriendAddReq>([](auto&) {
        auto ack = New<Orvo::FriendAddAck>();
        ack->Result = Orvo::FriendResult::OverflowGameFriendCount;
        return ack;
    });
    bool hasGoneOn = false;
    // The response does arrive, but its result is an error, so the success callback must not run
    // and the player gets a warning instead.
    NetworkHelper::SendFriendAdd(7)->OnSuccess([&] { hasGoneOn = true; });
    DeliverResponses();
    EXPECT_FALSE(hasGoneOn);
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_FriendCountMax");
}

TEST_F(FriendsTest, BlockingAFriendEndsTheFriendshipAndCountsOnce) {
    data.Friend->AddFriend(Player(7));
    me->GameFriendCount = 1;
    Sample::RespondTo<Orvo::BlockAvatarAddReq>([](auto&) {
        auto ack = New<Orvo::BlockAvatarAddAck>();
        auto block = New<Orvo::BlockAvatarChangeBase>();
        block->BlockAvatarChangeAdd = New<Orvo::BlockAvatarChangeAdd>();
        block->BlockAvatarChangeAdd->AddedBlockAvatarId = 7;
        ack->BlockAvatarChangeList = {block};
        auto change = New<Orvo::FriendChangeBase>();
        change->FriendChangeRemove = New<Orvo::FriendChangeRemove>();
        change->FriendChangeRemove->AvatarId = 7;
        ack->FriendChangeList = {change};
        return ack;
    });
    // The second round delivers the same changes again. The friend is already gone by then, so the
    // count must stay at 0 rather than fall to -1, and the blocked id must not be listed twice.
    for (int again : {0, 1}) {
        NetworkHelper::SendBlockAvatarAdd(7);
        DeliverResponses();
        EXPECT_EQ(data.BlockedAvatars.size(), 1u) << again;
        EXPECT_FALSE(data.Friend->FindFriend(7));
        EXPECT_EQ(me->GameFriendCount, 0);
    }
}

/*
 * Defines samples that open the friend screens with invented data. A sample first puts pages into
 * the DataManager or registers answers to requests, and then opens the screen, which finds
 * everything in place. All players come from SamplePlayer(), which derives them from a number, so
 * the same number gives the same player in different lists. The samples for finding friends use
 * this to mix friends with strangers.
 */
#include "core/game/server_clock.h"
#include "features/friends/friend_recommend_widget.h"
#include "features/friends/friend_widget.h"
#include "protocol/avatar.h"
#include "protocol/friend.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/friend_lists.h"
#include "ui/framework/samples/sample.h"
#include "ui/states/manager/ui_manager.h"

// SamplePlayer() uses its number as an index here, so a sample can have at most 12 players unless
// names are added.
static constexpr const char* names[] = {
    "Maple", "Oskar", "农场主 2", "Willow", "Sorrel", "Clementine", "Bo", "Fern", "Hazel", "Juniper", "Rowan", "Basil"};

// Works for any item type with these fields. Number 2 gives the id 60001, 8 level points and the
// fame 3.
template<class Item> static Ref<Item> SamplePlayer(int number) {
    auto player = New<Item>();
    player->AvatarId = 40001 + number * 10000;
    player->Nickname = names[number];
    player->LevelPoint = int16_t(4 + number * 2);
    player->FameRef = number % 5 + 1;
    player->Head = New<Orvo::AvatarHead>();
    player->Head->HeadId() = number % 5 + 1;
    return player;
}

template<class Page, class Item> static Ref<Page> SamplePage(int count, Action<Ref<Item>, int> dress) {
    auto page = New<Page>();
    page->PageNo = 1;
    page->ExpireAt = ServerClock->Now() + Days(1);
    page->ItemList = New<List<Ref<Item>>>();
    for (int number = 0; number < count; ++number) {
        page->ItemList.push_back(SamplePlayer<Item>(number));
        // The list holds a reference to the item, so what dress changes after the insertion is
        // also seen in the page.
        dress(page->ItemList.back(), number);
    }
    return page;
}

static Ref<Orvo::FriendPaper> SampleFriends(int count) {
    return SamplePage<Orvo::FriendPaper, Orvo::FriendPaperItem>(count, [](auto player, int number) {
        constexpr int states[] = {0, 2, 4, 16, 22};
        // The values are combined flags and repeat after five players. The last one, 22, is 2 + 4
        // + 16 and carries three flags at once.
        player->State = Orvo::FriendState(states[number % std::size(states)]);
        // Numbers 2, 5, 8 and 11 last logged in 40 days ago, the others just now.
        // FriendSlot::IsDormant() judges by this time.
        player->LoginAt = ServerClock->Now() - Days(number % 3 == 2 ? 40 : 0);
    });
}

static void OpenFriends(FriendWidget::Tab tab) {
    // Open() takes no tab, so the choice has to be stored beforehand.
    UIManager::Instance().SetTabIndex(UITabs::Social, tab);
    FriendWidget::Open();
}

SAMPLE("Friend Widget") {
    auto& data = DataManager::Instance();
    data.Friend->AddPaper(SampleFriends(int(std::size(names))));
    // The count is stored apart from the page and has to be set to match it.
    data.MyAvatar->GameFriendCount = int16_t(std::size(names));
    OpenFriends(FriendWidget::TabFriend);
}

SAMPLE("Friend Widget: followers, one of them blocked") {
    auto& data = DataManager::Instance();
    data.Follower->AddPaper(SampleFriends(4));
    // Blocks the second follower, with the id 50001. The id is read from the stored page, so the
    // page has to be added first.
    data.NewBlockedAvatars({data.Follower->GetPaper(1)->ItemList[1]->AvatarId});
    OpenFriends(FriendWidget::TabFollower);
}

SAMPLE("Friend Widget: nobody follows") { OpenFriends(FriendWidget::TabFollower); }

SAMPLE("Friend Widget: without a guild") { OpenFriends(FriendWidget::TabGuildFriend); }

SAMPLE("Friend Widget: who needs a hand") {
    DataManager::Instance().HelpHandNeeder->AddPaper(
        SamplePage<Orvo::FriendNeedHelpPaper, Orvo::FriendNeedHelpPaperItem>(5, [](auto player, int number) {
            // A slot shows the grade only along with this flag. The five players get the grades 1,
            // 2, 3, 1 and 2.
            player->State = Orvo::FriendState::SpecialtyMakerHand;
            player->SpecialtyGrade = int16_t(number % 3 + 1);
        }));
    OpenFriends(FriendWidget::TabHandHelp);
}

SAMPLE("Friend Widget: social network") {
    DataManager::Instance().FacebookFriend->AddPaper(SampleFriends(2));
    OpenFriends(FriendWidget::TabFacebook);
}

// ---- finding friends

static FriendRecommendations SamplePlayers(int count) {
    auto players = New<FriendRecommendations>();
    for (int number = 0; number < count; ++number) {
        auto player = New<Orvo::FriendRecommendation>();
        auto known = SamplePlayer<Orvo::FriendPaperItem>(number);
        player->AvatarId = known->AvatarId;
        player->Nickname = known->Nickname;
        player->LevelPoint = known->LevelPoint;
        player->Head = known->Head;
        // Gives 7, 57, 107 minutes and so on, so the players already are in the order of their
        // last login.
        player->LastLoginAt = ServerClock->Now() - Minutes(7 + number * 50);
        players.push_back(player);
    }
    return players;
}

// The answers are registered before the screen opens, because the tab with the recommendations
// sends its request as soon as it is first shown. The search by name finds the same three players
// whatever is typed.
static void FindFriendsOn(FriendRecommendWidget::Tab tab) {
    Sample::RespondTo<Orvo::FriendRecommendationListReq>([](auto&) {
        auto ack = New<Orvo::FriendRecommendationListAck>();
        ack->RecommendationList = SamplePlayers(10);
        return ack;
    });
    Sample::RespondTo<Orvo::FriendSearchNicknameReq>([](auto&) {
        auto ack = New<Orvo::FriendSearchNicknameAck>();
        ack->FindFriendList = SamplePlayers(3);
        return ack;
    });
    // These two are also the first two players in both answers, so their rows have no button for
    // adding them, while the rest do.
    DataManager::Instance().Friend->AddPaper(SampleFriends(2));
    UIManager::Instance().ChangeToGUIView<FriendRecommendWidget>(
        GUIViewOption::Default, [tab](auto screen) { screen->firstTab = tab; });
}

SAMPLE("Friend Recommend Widget") { FindFriendsOn(FriendRecommendWidget::SNS_TAB); }

SAMPLE("Friend Recommend Widget: recommended players") { FindFriendsOn(FriendRecommendWidget::RECOMMEND_TAB); }

SAMPLE("Friend Recommend Widget: search") { FindFriendsOn(FriendRecommendWidget::SEARCH_TAB); }

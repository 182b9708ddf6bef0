/*
 * Exercises the lists of other players that an avatar sees, along with cached profiles and
 * rankings. Pages and records are built from short texts and handed to the data objects as if the
 * server had sent them; the tests then move the server's clock or log in as somebody else to see
 * what stays valid. Visits are the exception: they are also stored on the device under the
 * avatar's number, so a new VisitListData can read them back.
 */
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/friend.h"
#include "protocol/goal_event.h"
#include "protocol/guild_puzzle.h"
#include "protocol/ranking.h"
#include "state/events/global_event_data.h"
#include "state/session/player_local_data.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/social/friend_lists.h"
#include "state/social/ranking_list_data.h"
#include "state/social/social_data.h"
#include "state/social/visit_list_data.h"
#include "state/town/resident_data.h"
#include "state/town_test.h"

namespace {
// Gives the tests small limits to work with: three remembered visits and profiles that stay fresh
// for ten minutes. The rows are set in the constructor, before a test body touches any list.
class SocialListsTest : public TownTest {
protected:
    using IDs = std::vector<int64_t>;

    SocialListsTest() {
        SetRows<Blueprint::Constant>(
            {"'ID':'FriendRecentlyVisitedTownCount','Value':'3'", "'ID':'SocialInfoCacheMinute','Value':'10'"});
    }
    static Ref<Orvo::FriendPaperItem> Player(int64_t id) {
        return MakeRecord<Orvo::FriendPaperItem>(
            "'Nickname':'Ann','Head':{'HeadImageFrameId':2},'AvatarId':" + std::to_string(id));
    }
    // The page expires one tick after noon, so it is valid at the tests' starting time and a
    // single step of the clock makes it old.
    Ref<Orvo::FriendPaper> Page(int16_t pageNo, IDs players) const {
        auto page = New<Orvo::FriendPaper>();
        page->PageNo = pageNo;
        page->ExpireAt = noon + tick;
        page->ItemList = New<List<Ref<Orvo::FriendPaperItem>>>();
        for (int64_t id : players) page->ItemList.push_back(Player(id));
        return page;
    }
    static IDs IDsOf(List<Ref<Orvo::FriendPaperItem>> players) {
        IDs ids;
        for (auto& player : players) ids.push_back(player->AvatarId);
        return ids;
    }
    // The game is unloaded first, so the new avatar goes through the same steps as after a real
    // change of account.
    void LogInAs(int64_t avatarID) {
        data.UnloadGame();
        data.NewMyAvatar(avatarID);
    }
};
}

TEST_F(SocialListsTest, APageIsFetchedAgainWhenItExpires) {
    data.Friend->AddFriend(Player(7));
    // A single added friend can be found before any page has arrived, but that doesn't make page 1
    // count as fetched.
    EXPECT_TRUE(data.Friend->FindFriend(7));
    EXPECT_TRUE(data.Friend->IsCacheExpired(1)) << "the page itself hasn't been fetched yet";
    ASSERT_TRUE(data.Friend->TryLock());
    data.Friend->AddPaper(Page(1, {8}));
    // AddPaper does three things here: it ends the syncing begun by TryLock, makes page 1 valid,
    // and replaces what was known, so friend 7, whom the server's page doesn't list, is gone.
    EXPECT_FALSE(data.Friend->IsServerSyncing() || data.Friend->IsCacheExpired(1) || data.Friend->FindFriend(7));
    EXPECT_TRUE(data.Friend->IsCacheExpired(2));
    ServerClock->Set(noon + tick);
    // ExpireAt itself already counts as expired.
    EXPECT_TRUE(data.Friend->IsCacheExpired(1));
}

TEST_F(SocialListsTest, AFormerFriendIsRemovedFromAllPages) {
    data.Friend->AddPaper(Page(2, {7, 8}));
    data.Friend->AddPaper(Page(1, {7}));
    // Page 3 comes without an ItemList, so removing and adding a friend both have to cope with a
    // page that has none.
    data.Friend->AddPaper(MakeRecord<Orvo::FriendPaper>("'PageNo':3"));
    data.Friend->RemoveFriend(7);
    data.Friend->AddFriend(Player(9));
    EXPECT_FALSE(data.Friend->FindFriend(7));
    // Friend 7 was on two pages and is gone from both; friend 9 is appended to page 2 behind 8.
    EXPECT_EQ(IDsOf(data.Friend->FriendList.at(2)->ItemList), (IDs{8, 9}));
}

TEST_F(SocialListsTest, ANewFollowerIsKeptSeparatelyUntilAPageListsThem) {
    // Follower 8 is added twice but kept once. Page 1 then lists 7, which takes 7 out of the
    // temporary list and leaves 8.
    for (int id : {7, 8, 8}) data.Follower->AddTempFollower(Player(id));
    data.Follower->AddPaper(Page(1, {7}));
    EXPECT_EQ(IDsOf(data.Follower->TempFollowerList), IDs{8});
    data.Follower->LastPageNo = 2; // new followers are on the last page: those missing there have stopped following
    data.Follower->AddPaper(Page(2, {9}));
    EXPECT_TRUE(data.Follower->TempFollowerList.empty());
}

TEST_F(SocialListsTest, TheLatestVisitsAreKeptOnTheDevice) {
    // The newest visit comes first and a repeated one moves to the front. With room for three, the
    // list goes 3 2 1, then 4 3 2 as 1 drops out, then 3 4 2.
    for (int id : {1, 2, 3, 4, 3}) data.Visit->AddItemData(Player(id));
    // A new object has nothing in memory, so what it lists was read from the device.
    auto visits = VisitListData().listData();
    EXPECT_EQ(IDsOf(visits), (IDs{3, 4, 2}));
    EXPECT_EQ(visits[0]->Nickname, "Ann");
    EXPECT_EQ(visits[0]->Head->HeadImageFrameId, 2);
}

TEST_F(SocialListsTest, DamagedVisitsAreLeftOut) {
    // The entries are judged one by one: the bare 3 is no record, the second 7 is a duplicate and
    // {} has no AvatarId. A null nickname is no reason to drop a visit, so 7 and 8 remain.
    data.Local->SetLocal("VisitList_42", R"([3,{"AvatarId":7,"Nickname":null},{"AvatarId":7},{},{"AvatarId":8}])");
    EXPECT_EQ(IDsOf(VisitListData().listData()), (IDs{7, 8}));
    // Text that can't be parsed at all gives an empty list instead of an exception.
    data.Local->SetLocal("VisitList_42", "[{");
    EXPECT_TRUE(VisitListData().listData().empty());
}

TEST_F(SocialListsTest, AnotherAvatarDoesNotGetTheListsOfTheFirst) {
    data.Visit->AddItemData(Player(7));
    data.NewBlockedAvatars({8});
    data.GlobalEvent->SetEventData(3, MakeRecord<Orvo::WorldActionEventProgress>("'MyRank':5,'FinalRecord':true"));
    // Logging in again as the same avatar keeps the blocked players and the event's final data;
    // they are dropped only when the avatar differs.
    LogInAs(myID);
    EXPECT_TRUE(data.IsBlockUser(8) && data.GlobalEvent->finalData);
    // The lambda reads the members anew at each call, so the loop below compares the present
    // objects with those saved in first.
    auto lists = [this] {
        return std::vector<Ref<Obj>>{data.Friend, data.FacebookFriend, data.Follower, data.Helper,
            data.HelpSupplyNeeder, data.HelpHandNeeder, data.Visit, data.Ranking, data.RoadShopAdvert,
            data.GlobalEvent};
    };
    const auto first = lists();
    LogInAs(otherID);
    for (size_t i = 0; i < first.size(); ++i) EXPECT_NE(lists()[i], first[i]) << i;
    EXPECT_FALSE(data.IsBlockUser(8));
    EXPECT_TRUE(data.Visit->listData().empty());
    LogInAs(myID);
    // The visits come back from the device, since the object that held them was replaced by the
    // other login.
    EXPECT_EQ(IDsOf(data.Visit->listData()), IDs{7});
}

TEST_F(SocialListsTest, AProfileIsMadeFromTheDataOfATownsOwner) {
    const std::string known = "'LevelPoint':9,'Nickname':'Bo','Gender':'Female','Greeting':'Hi','GameFriendCount':3,"
                              "'FollowerCount':4,'FameRef':5,'ShardName':'Lakeside','PenaltyPoint':6,'GuildId':7,"
                              "'GuildLv':8,'GuildName':'Bees','Emblem':{},'Head':{'HeadImageId':2}";
    SocialData profile;
    profile.SetAvatarPreview(data.NewResident(MakeRecord<Orvo::Resident>(known)));
    // The same text is read as a resident and as a preview, so every field named in it must have
    // been copied for the two to match. TownId isn't in the text and is set by hand; Outfit is
    // taken from the result, which leaves it out of the comparison.
    auto expected = MakeRecord<Orvo::AvatarPreview>(known);
    expected->TownId = myID;
    expected->Outfit = profile.AvatarInfo->Outfit;
    EXPECT_EQ(Text(*profile.AvatarInfo), Text(*expected));

    auto levelInProfile = [this] { return SocialData::FindFresh(data.Resident->ID)->AvatarInfo->LevelPoint; };
    EXPECT_EQ(levelInProfile(), 9);
    // The change is made to the resident, not to the profile, so the profile has to pick up the
    // new level when it is looked up.
    data.Resident->Level = 10;
    EXPECT_EQ(levelInProfile(), 10);
}

TEST_F(SocialListsTest, AChangedFriendshipUpdatesTheProfileAndTheTown) {
    EnterTownOf(otherID, "'AvatarRelation':'Follower'");
    // The profile must be in SocialInfos, because UpdateSocialRelation is given only an avatar's
    // number and has to find it there.
    auto profile = data.SocialInfos[otherID] = New<SocialData>();
    profile->SetAvatarPreview(
        data.NewResident(MakeRecord<Orvo::Resident>("'AvatarId':43,'Nickname':'Bo','LevelPoint':9")));
    EXPECT_EQ(profile->AvatarInfo->Nickname, "Bo");
    EXPECT_EQ(profile->AvatarInfo->TownId, otherID);
    EXPECT_EQ(profile->CacheExpireAt, noon + Minutes(10));

    auto relationsAfter = [&](int64_t avatarID, bool isFriend, int32_t favor) {
        data.UpdateSocialRelation(avatarID, isFriend, /*favorRef=*/1, favor);
        return std::vector{int(profile->AvatarInfo->Relation), int(data.Town->AvatarRelation), data.Town->FavorPoint};
    };
    // Avatar 7 is neither the profile's nor the town's owner, so nothing changes: both stay at 2,
    // the relation the town was entered with, and the favor of 10 is ignored.
    EXPECT_EQ(relationsAfter(7, true, 10), (std::vector{2, 2, 0}));
    EXPECT_EQ(relationsAfter(otherID, true, 20), (std::vector{3, 3, 20}));
    // The end of the friendship takes both relations from 3 back to 2, but the favor stays at 20
    // although 30 was passed.
    EXPECT_EQ(relationsAfter(otherID, false, 30), (std::vector{2, 2, 20}));
}

TEST_F(SocialListsTest, EachRankingIsCachedUntilItExpires) {
    using Rankings = RankingListData;
    constexpr auto visitors = Rankings::Category::TownVisitor;
    constexpr auto race = Rankings::GuildCategory::RacePoint;
    constexpr char forAnHour[] = "'ExpireAt':'2026-01-02 13:00:00'";
    auto& cache = *data.Ranking;
    cache.SetRankingData(visitors, Rankings::Period::All, MakeRecord<Orvo::Ranking>(forAnHour));
    cache.SetGuildRankingData(race, Rankings::GuildPeriod::Weekly, MakeRecord<Orvo::GuildRanking>(forAnHour));
    cache.SetGuildRankingData(race, Rankings::GuildPeriod(2), MakeRecord<Orvo::GuildRanking>(forAnHour));
    // A ranking is cached for its own category and period, so having All says nothing about Daily.
    EXPECT_FALSE(cache.IsCachedRankingData(visitors, Rankings::Period::Daily));
    EXPECT_FALSE(cache.IsCachedGuildRankingData(race, Rankings::GuildPeriod::All));
    EXPECT_TRUE(cache.IsCachedGuildRankingData(race, Rankings::GuildPeriod::Weekly));
    cache.ClearGuildCachedData();
    EXPECT_FALSE(cache.IsCachedGuildRankingData(race, Rankings::GuildPeriod::Weekly));
    // Clearing the guild rankings leaves those of the players alone.
    EXPECT_TRUE(cache.IsCachedRankingData(visitors, Rankings::Period::All));
    ServerClock->Set(noon + Hours(1));
    EXPECT_FALSE(cache.IsCachedRankingData(visitors, Rankings::Period::All));
}

// The service's rules: with the whole game as their client, or played without one.
#include "app/startup/game_flow.h"
#include "app/startup/road_test.h"
#include "jobs/production/farm_jobs.h"
#include "net/login_contexts.h"
#include "net/network_manager.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/guild.h"
#include "protocol/money.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "requests/production/farm_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/production/farm_data.h"
#include "state/town/town_data.h"
#include "temporary_folder.h"

namespace rules_test {
using namespace Rules;
using namespace NetworkHelper;

class RulesTest : public RoadTest {
protected:
    static constexpr int soil = 1009, wheat = 20101, bread = 20120;

    static Ref<FarmData> Plot(int no) { return At(DataManager::Instance().Farms, no); }
    template<class F> std::string ResultOf(F send) {
        std::string result;
        send([&](FarmResult r) { result = Name(r); });
        return Until([&] { return !result.empty(); }) ? result : "no answer";
    }
    template<class Req> static Ref<Req> ForPlots(List<int32_t> numbers) {
        auto request = New<Req>();
        request->FarmNoList = numbers;
        return request;
    }
    static Ref<Record> Sowing(List<int32_t> numbers) {
        auto request = ForPlots<FarmCropAddReq>(numbers);
        request->CropRef = wheat;
        return request;
    }
    void AtHome(Action<> work) { service->ActAs(player, player, work); }
    Ref<Record> Ask(Ref<Record> request) { return service->Play(player, player, *request); }
    std::string State() {
        std::string state;
        AtHome([&] { state = Text(Me()) + Text(Town()); });
        return state;
    }
    void BeginWithPlots() { // 1 and 2 are ripe, 3 and 4 empty
        AtHome([] {
            Settle();
            for (int no : {1, 2, 3, 4})
                Add(Town().FarmList, Make<Farm>(no, soil, 1, Make<GrPos>(no, 0), no < 3 ? wheat : 0));
        });
    }
};

TEST_F(RulesTest, TheClientWorksAField) {
    Launch();
    ASSERT_TRUE(ReachesTown());
    for (int x : {20, 22, 24}) SendFarmAdd(soil, Make<GrPos>(x, 20), GOAction<>::New());
    SendFarmMove(2, Make<GrPos>(30, 26));
    SendFarmRemove(3);
    SendFarmCropAdd(nullptr, wheat, {1, 2});
    auto harvest = [](auto done) { SendFarmCropCollect(nullptr, {1}, {}, done); };
    EXPECT_EQ(ResultOf(harvest), "BadGrowAt");
    EXPECT_FALSE(Plot(3));
    EXPECT_FALSE(Plot(1)->CanHarvest());
    Skip(Minutes(2));
    EXPECT_TRUE(Plot(1)->CanHarvest());
    EXPECT_EQ(ResultOf(harvest), "Success");
    EXPECT_FALSE(Plot(1)->HasCrop());
    EXPECT_EQ(Plot(2)->GridPos, GridPos(30, 26));
    EXPECT_EQ(TakeErrors().size(), 1u) << "of the early harvest";
}

TEST_F(RulesTest, TheTownAndTheClockOutlastTheService) {
    TemporaryFolder folder;
    Serve({.save = folder / "save"});
    AtHome(Settle);
    AtHome([] { Keep<Guild>(7); });
    Skip(Days(1));
    Ask(Make<FarmAddReq>(soil, 1, Make<GrPos>(20, 20)));
    Ask(Sowing({1}));

    Serve({.save = folder / "save"});
    AtHome([] { EXPECT_EQ(AllKept<Guild>(), std::vector<int64_t>{7}); });
    Launch();
    ASSERT_TRUE(ReachesTown());
    EXPECT_EQ(DataManager::Instance().MyAvatar->Money->Coin, 90);
    EXPECT_NEAR((Plot(1)->GrowAt - NetworkManager::Instance().Now()).Minutes(), 1, 0.5);
}

TEST_F(RulesTest, NeighboursAreHelpedAndHelp) {
    BeginWithPlots();
    Ask(Sowing({3}));
    Launch();
    ASSERT_TRUE(ReachesTown());
    NetworkManager::Instance().On<FarmChangeNoti>(
        [](Ref<FarmChangeNoti> told) { Jobs::UpdateFarmData(told->FarmChangeList); });
    EXPECT_EQ(ResultName(*service->Play(Neighbours[1], player, *Make<FarmCropWaterReq>(3))), "Success");
    ASSERT_TRUE(Until([] { return Plot(3)->HelperId() == Neighbours[1]; }));

    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(Neighbours[0], 1, false));
    ASSERT_TRUE(ReachesTown());
    auto water = [](auto done) { SendFarmCropWater(1, {}, done); };
    EXPECT_EQ(ResultOf(water), "Success");
    EXPECT_EQ(Plot(1)->HelperId(), player);
    EXPECT_EQ(DataManager::Instance().MyAvatar->WaterBucket->FarmWaterBucketCount, 9);
    EXPECT_EQ(ResultOf(water), "AlreadyWatering");
    EXPECT_EQ(ResultOf([](auto done) { SendFarmCropCollect(nullptr, {1}, {}, done); }), "BadTownPermit");

    bool told = false; // wherever the player is
    NetworkManager::Instance().On<FriendChangeNoti>([&](auto) { told = true; });
    service->ActAs(Neighbours[2], Neighbours[2], [] { Tell(player, Make<FriendChangeAdd>()); });
    EXPECT_TRUE(Until([&] { return told; }));
}

TEST_F(RulesTest, ARefusalTakesBackWhatWasBegun) {
    struct {
        Action<> before;
        Ref<Record> request;
        std::string result;
    } cases[] = {
        {[] {}, Sowing({3, 1}), "CropExist"},
        {[] { Spend(wheat, 5); }, Sowing({3, 4}), "UnderflowMaterial"},
        {[] { Gain(wheat, 46); }, ForPlots<FarmCropCollectReq>({1, 2}), "OverflowStorage"},
        {[] { Pay(Coin, 91); }, Make<FarmAddReq>(soil, 1, Make<GrPos>(9, 9)), "UnderflowCoin"},
    };
    BeginWithPlots();
    for (auto& c : cases) {
        AtHome(c.before);
        std::string before = State();
        auto answer = Ask(c.request), bare = answer->type().New();
        SetResult(*bare, c.result);
        EXPECT_EQ(Text(*answer), Text(*bare));
        EXPECT_EQ(State(), before) << c.result;
    }
}

TEST_F(RulesTest, AHarvestFillsTheListsOfAllThatItChanges) {
    BeginWithPlots();
    AtHome([] {
        AddExp(9);
        Me().AchievementList[0]->Value = 46;
    });
    auto ack = As<FarmCropCollectAck>(Ask(ForPlots<FarmCropCollectReq>({1, 2})));
    EXPECT_EQ(Text(*ack->SiloChangeList.back()->SiloItemChangeCount),
        "{SiloItemRef: 20101, NewItemCount: 10, DeltaItemCount: 2, NewTypeCount: 10}");
    EXPECT_EQ(ack->LevelChangeList[0]->AvatarLevelChangeLevel->NewLevel, 2);
    EXPECT_EQ(ack->LevelChangeList[1]->AvatarLevelChangeExp->NewExp, 1);
    EXPECT_EQ(ack->AchievementChangeList.back()->AchievementChangeState->State, AchievementState::Closed);
}

TEST_F(RulesTest, AFactoryMakesOneThingAfterAnother) {
    AtHome([] {
        Settle();
        Gain(wheat, 2);
        Me().AvatarLevel->Level = 2;
        Add(Town().FactoryList, Make<Factory>(1, 1012))->Capacity = 3;
    });
    for (auto result : {"Success", "Success", "UnderflowStuff"})
        EXPECT_EQ(ResultName(*Ask(Make<FactoryProductAddReq>(1, bread))), result);
    auto collect = [&](int64_t no) {
        auto request = Make<FactoryProductCollectReq>(Make<FactoryProductCollect>(1));
        request->Product->ProductNoList = {no};
        return As<FactoryProductCollectAck>(Ask(request));
    };
    Skip(Seconds(90));
    EXPECT_EQ(collect(2)->Result, FactoryResult::NotFinishProduct);
    EXPECT_EQ(collect(1)->BarnChangeList[0]->BarnItemChangeCount->NewItemCount, 1);
}
}

// The service's rules, with the whole game as their client.
#include "app/startup/game_flow.h"
#include "core/game/server_clock.h"
#include "full_game_test.h"
#include "jobs/production/farm_jobs.h"
#include "jobs/session/login_contexts.h"
#include "net/net_message_context.h"
#include "net/network_manager.h"
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/mail.h"
#include "protocol/outfit.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "requests/production/farm_requests.h"
#include "requests/social/mail_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_args.h"
#include "state/production/farm_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "temporary_folder.h"

namespace client_and_rules_test {
using namespace Rules;
using namespace NetworkHelper;

// Runs the client against the service and compares both sides. `AtHome` reads or arranges the
// service's state as the player, while `Mine` and `Plot` show the client's copy. What is arranged
// before `Launch` reaches the client with the login; later changes need a response or a
// notification.
class ClientAndRulesTest : public FullGameTest {
protected:
    static constexpr int soil = 1009, wheat = 20101;

    static Ref<FarmData> Plot(int no) { return At(DataManager::Instance().Farms, no); }
    static Ref<MyAvatarData> Mine() { return DataManager::Instance().MyAvatar; }
    // Sends nothing itself: the request is already under way, and this waits for the name of its
    // result. An empty name means that no answer has come yet, and when `Until` gives up, the text
    // "no response" makes the comparison in the test fail readably.
    std::string ResultOf(Ref<NetMessageContext> request) {
        std::string result;
        request->Then([&](std::string name) { result = name; });
        return Until([&] { return !result.empty(); }) ? result : "no response";
    }
    std::string Harvest(int no) { return ResultOf(SendFarmCropCollect(nullptr, {no}, {})); }
    void AtHome(Action<> work) { service->ActAs(player, player, work); }
};

TEST_F(ClientAndRulesTest, AfterTheLoginTheClientHasTheSameValuesAsTheService) {
    constexpr int plank = 21101, lightningTicket = 3002;
    int dress = 0;
    AtHome([&] {
        CreateGrownPlayer();
        // The dress is whichever one the new player wears. Gaining it makes sure that its count is
        // above zero, as the check of the figures demands.
        dress = Me().Outfit->BodyRef;
        Gain(Stock::Equipment, dress, 1);
        UseToken(Blueprint::TokenType::Lemur);
    });
    Launch();
    ASSERT_TRUE(ReachesTown());
    auto me = Mine();
    AtHome([&] {
        auto& bag = Me();
        // Each row pairs the client's own getter with the service's value, so a mistake in reading
        // the login data shows up under the name of the figure.
        struct {
            const char* what;
            int client, service;
        } figures[] = {{"coins", me->Money->Coin(), bag.AvatarMoney->Coin},
            {"hearts", me->Money->Heart(), bag.AvatarMoney->Heart},
            {"crystals", me->Money->Crystal(), bag.AvatarMoney->Crystal}, {"level", me->Level, MyLevel()},
            {"barn", me->Stuff->Capacity(), bag.Barn->BarnCapacity},
            {"silo", me->Seed->Capacity(), bag.Silo->SiloCapacity},
            {"in the barn", me->Stuff->TotalCount(), bag.Barn->TypeCount},
            {"planks", me->GetStuffCount(plank), OwnedCount(Stock::Stuff, plank)},
            {"wheat", me->GetStuffCount(wheat), OwnedCount(Stock::Stuff, wheat)},
            {"tickets", me->Ticket->GetCount(lightningTicket), OwnedCount(Stock::Ticket, lightningTicket)},
            {"dresses", me->GetEquipmentCountInClothBag(dress), OwnedCount(Stock::Equipment, dress)},
            {"buckets", me->UpdateWaterBucket()->FarmWaterBucketCount, WaterBuckets().count},
            {"tokens", me->UpdateTokenLastCount(Blueprint::TokenType::Lemur),
                TokensOf(Blueprint::TokenType::Lemur).count}};
        for (auto [what, client, service] : figures) {
            EXPECT_EQ(client, service) << what;
            // Two zeros would be equal even if nothing had been transferred, so each figure must
            // also be positive.
            EXPECT_GT(service, 0) << what;
        }
    });
    // A default `DateTime` means that the field has not been filled yet.
    EXPECT_NE(me->FishGuidebookUpdatedAt.Get(), DateTime()) << "the town's data has arrived, too";
}

TEST_F(ClientAndRulesTest, AfterALongAbsenceClientAndServiceCountTheSameBuckets) {
    AtHome([] {
        CreatePlayer();
        // Takes buckets until `Take` reports that none is left, so that counting starts from zero
        // on both sides.
        while (WaterBuckets().Take()) {}
    });
    Launch();
    ASSERT_TRUE(ReachesTown());
    EXPECT_EQ(Mine()->UpdateWaterBucket()->FarmWaterBucketCount, 0);
    // Three cooling periods give three buckets. No request is sent meanwhile: the client counts
    // them in `UpdateWaterBucket` and the service in `Refill`, each from the time that has passed.
    Skip(BlueprintStorage::Const->WaterCoolTimeMin * 3);
    AtHome([] {
        WaterBuckets().Refill();
        EXPECT_EQ(WaterBuckets().count, 3);
    });
    EXPECT_EQ(Mine()->UpdateWaterBucket()->FarmWaterBucketCount, 3);
}

TEST_F(ClientAndRulesTest, TheClientCanWorkAField) {
    AtHome([] {
        CreatePlayer();
        Town().FarmList.clear();
    });
    Launch();
    ASSERT_TRUE(ReachesTown());
    // The list was cleared, so the new plots get the numbers 1, 2 and 3 in this order: plot 2
    // starts at x = -38 and is then moved to -30.
    for (int x : {-40, -38, -36}) SendFarmAdd(soil, Make<GrPos>(x, 30));
    SendFarmMove(2, Make<GrPos>(-30, 26));
    SendFarmRemove(3);
    SendFarmCropAdd(nullptr, wheat, {1, 2});
    // The requests before this one are not waited for individually. `Harvest` waits for its own
    // answer, and the checks that follow rely on the earlier ones being done by then.
    EXPECT_EQ(Harvest(1), "BadGrowAt");
    EXPECT_FALSE(Plot(3));
    EXPECT_FALSE(Plot(1)->CanHarvest());
    Skip(Minutes(1));
    EXPECT_EQ(Harvest(1), "Success");
    EXPECT_FALSE(Plot(1)->HasCrop());
    EXPECT_EQ(Plot(2)->GridPos, GridPos(-30, 26));
    // Exactly one error: the early harvest was refused, and adding, moving, removing and sowing
    // were not.
    EXPECT_EQ(TakeErrors().size(), 1u) << "for harvesting too early";
}

TEST_F(ClientAndRulesTest, ACropBoughtAndFinishedWithCrystalsIsRipeAtOnce) {
    Launch();
    ASSERT_TRUE(ReachesTown());
    // Clears plot 1 of the ripe crop it starts with, because the next request sows there.
    EXPECT_EQ(Harvest(1), "Success");
    SendFarmCropAddByDia(wheat, 1);
    SendFarmCropFinishNow(1, wheat, /*crystalCost=*/1);
    EXPECT_EQ(Harvest(1), "Success");
    // Of the 25 crystals at the start, one pays for the seed and one for finishing the crop, which
    // leaves 23.
    AtHome([] { EXPECT_EQ(Me().AvatarMoney->Crystal, 25 - 2); });
}

TEST_F(ClientAndRulesTest, TheTownAndTheClockOutlastTheService) {
    TemporaryFolder folder;
    Serve({.save = folder / "save"});
    AtHome(CreatePlayer);
    // Puts the service's clock a day ahead. `GrowAt` is set by that clock, so if a restart lost
    // the shift, the crop would be about 1445 minutes away instead of 5.
    Skip(Days(1));
    AtHome([] {
        Pay(Coin, 10);
        Town().FarmList[0]->GrowAt = Now() + Minutes(5);
    });

    // The first service must be gone before the second opens the same save, so what the client
    // finds afterwards comes from the save and not from memory.
    service = nullptr;
    Serve({.save = folder / "save"});
    Launch();
    ASSERT_TRUE(ReachesTown());
    // A new player has 1000 coins, and 10 were paid before the restart. The minute of tolerance
    // below covers the time that the launch takes.
    EXPECT_EQ(Mine()->Money->Coin(), 990);
    EXPECT_NEAR((Plot(1)->GrowAt - ServerClock->Now()).Minutes(), 5, 1);
}

TEST_F(ClientAndRulesTest, TheGrownPlayerComesHomeAndReadsTheMail) {
    Serve({.grown = true});
    Launch();
    ASSERT_TRUE(ReachesTown());
    EXPECT_EQ(Mine()->Level, 30);
    // Noted before any mail is read, because the checks below compare gains and not totals.
    int crystals = Mine()->Money->Crystal(), coins = Mine()->Money->Coin();
    // Mail 1 is read alone first and then named again among the four. The gains of 10 crystals and
    // 50 coins are those of both requests together.
    SendMailRead(1, AssetArgs::New());
    bool hasResponse = false;
    SendSocialMailReadAll({1, 2, 3, 4}, AssetArgs::New())->Then([&](auto) { hasResponse = true; });
    ASSERT_TRUE(Until([&] { return hasResponse; }));
    AtHome([&] {
        EXPECT_EQ(Me().AvatarMoney->Crystal, crystals + 10);
        EXPECT_EQ(Me().AvatarMoney->Coin, coins + 50);
    });
}

TEST_F(ClientAndRulesTest, AllMailsOfTheGameAreReadAtOnce) {
    AtHome([] {
        CreatePlayer();
        // Two mails with different coins and one heart each: 30 + 12 gives the 42 coins and 1 + 1
        // the 2 hearts expected at the end.
        for (int coins : {30, 12}) {
            auto mail = Make<Orvo::Mail>();
            mail->Coin = coins;
            mail->Heart = 1;
            Rules::SendMail(player, Blueprint::MailType::Coupon, mail);
        }
    });
    Launch();
    ASSERT_TRUE(ReachesTown());
    const int coins = Mine()->Money->Coin(), hearts = Mine()->Money->Heart();
    List<int32_t> numbers = New<List<int32_t>>();
    for (auto& mail : Mine()->MailBox->Items) numbers.push_back(mail->MailNo);
    ASSERT_EQ(numbers.size(), 2u);
    bool hasResponse = false;
    SendMailReadAll(numbers)->Then([&](auto) { hasResponse = true; });
    // Waits for the emptied mailbox as well as for the response, since the amounts are compared
    // right afterwards.
    ASSERT_TRUE(Until([&] { return hasResponse && Mine()->MailBox->Items.empty(); }));
    EXPECT_EQ(Mine()->Money->Coin(), coins + 42);
    EXPECT_EQ(Mine()->Money->Heart(), hearts + 2);
}

TEST_F(ClientAndRulesTest, NeighboursHelpAndAreHelped) {
    AtHome([] {
        CreatePlayer();
        // Index 2 is plot 3, as numbers start at 1. The crop needs another hour, so there is still
        // something to water.
        Town().FarmList[2]->GrowAt = Now() + Hours(1);
    });
    Launch();
    ASSERT_TRUE(ReachesTown());
    // Passes the service's notification on to the client's farms. Without this handler the test
    // has nothing of its own that would bring the neighbour's help to `Plot(3)`.
    NetworkManager::Instance().On<FarmChangeNoti>(
        [](Ref<FarmChangeNoti> told) { Jobs::UpdateFarmData(told->FarmChangeList); });
    // The neighbour has no client here, so the request goes straight to the service, with the
    // player's town as its place.
    EXPECT_EQ(ResultName(*service->HandleRequestFrom(Neighbours[1], player, *Make<FarmCropWaterReq>(3))), "Success");
    ASSERT_TRUE(Until([] { return Plot(3)->HelperId() == Neighbours[1]; }));

    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(Neighbours[0], 1, false));
    ASSERT_TRUE(ReachesTown());
    // From the visit on, `Plot` and `Harvest` mean the neighbour's farm. Plot 1 can be watered
    // once, which leaves nine buckets, but a guest may not harvest it.
    EXPECT_EQ(ResultOf(SendFarmCropWater(1, {})), "Success");
    EXPECT_EQ(Plot(1)->HelperId(), player);
    EXPECT_EQ(Mine()->WaterBucket->FarmWaterBucketCount, 9);
    EXPECT_EQ(ResultOf(SendFarmCropWater(1, {})), "AlreadyWatering");
    EXPECT_EQ(Harvest(1), "BadTownPermit");

    bool told = false; // notifications arrive wherever the player is
    NetworkManager::Instance().On<FriendChangeNoti>([&](auto) { told = true; });
    service->ActAs(Neighbours[2], Neighbours[2], [] { Notify(player, Make<FriendChangeAdd>()); });
    EXPECT_TRUE(Until([&] { return told; }));
}
}

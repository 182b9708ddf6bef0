// How the assets in a response change the player's data, and when the HUD shows it.
#include "features/rewards/magnets/amount_magnets.h"
#include "features/rewards/magnets/item_magnets.h"
#include "features/rewards/reward_test.h"
#include "features/rewards/sink_item.h"
#include "jobs/changes/asset_jobs.h"
#include "protocol/achievement.h"
#include "protocol/artifact.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "state/changes/asset_basket_data.h"
#include "state/session/player_local_data.h"

namespace asset_changes_test {
using namespace Orvo;

// Feeds made-up responses into the jobs that change the player's data and compares two sets of
// figures: the real ones, which change when a job runs, and the Fx ones for the HUD, which follow
// once the queue is updated and the matching flight has landed. Apply changes the data without
// flights, Acquire also starts magnets, and HarvestWheat shows a gain before its response exists.
// Coins, Exp, InSilo and InBarn take the new total first and then the change, so Coins(150, 50)
// means 150 coins after a gain of 50.
class AssetChangesTest : public RewardTest {
protected:
    static void Acquire(Ref<AssetArgs> assets) {
        JobHelper::Run(Jobs::AcquireAssets({}, assets, /*isRareEffect=*/false));
    }
    static void Apply(Ref<AssetArgs> assets) { JobHelper::Run(Jobs::ApplyAssets(assets)); }
    static Texts Flights() {
        Texts all;
        for (auto& magnet : InFlight()) {
            Vec3 at = magnet->object->position;
            all.push_back(
                Format("{0} at {1},{2} after {3:0.0}", magnet->object->name, at.x, at.y, magnet->startDelayInSec));
        }
        return all;
    }
    // Passes count twice, and the harvest then shows as many experience points as wheat. The
    // caller must keep the basket, because the shown gain is taken back once the last reference is
    // gone.
    Ref<AssetBasketData> HarvestWheat(int count) {
        auto basket = New<AssetBasketData>();
        queue.EnqueueRewardEffectStuff(basket, {}, Row<Blueprint::Stuff>(wheat), count, count, /*boostRatio=*/0);
        return basket;
    }
};

TEST_F(AssetChangesTest, AChangeIsShownAfterItsFlightAndLaterOnesDoNotWait) {
    auto first = AssetArgs::New(Coins(150, 50));
    // Ties the gain of 50 to a flight that stays in progress until UnassignFX, so the test decides
    // when it lands.
    first->CoinFxID = queue.AssignFX();
    Apply(first);
    Apply(AssetArgs::New(Coins(143, -7)));
    EXPECT_EQ(me->Money->Coin(), 143);
    EXPECT_EQ(me->Money->FxCoin.Get(), 100);
    queue.Update();
    // The loss of 7 has no flight and overtakes the waiting gain: 100 - 7 = 93. The gain later
    // adds its 50 to whatever is shown by then.
    EXPECT_EQ(me->Money->FxCoin.Get(), 93);
    queue.UnassignFX(first->CoinFxID);
    queue.Update();
    EXPECT_EQ(me->Money->FxCoin.Get(), 143);
}

// For example, the player harvests while digging.
TEST_F(AssetChangesTest, HeldAssetsDoNotOverwriteLaterResponses) {
    auto dug = AssetArgs::New(Exp(4, 4), InBarn(plank, 1, 1));
    // Changes the real data at once but holds back what the HUD shows for as long as dug exists.
    Jobs::ApplyWithoutHUD(dug);
    Apply(AssetArgs::New(Exp(28, 24), InBarn(milk, 3, 3)));
    queue.Update();
    EXPECT_EQ(std::tuple(me->Stat->Exp(), me->Stuff->TotalCount()), std::tuple(28, 3));
    EXPECT_EQ(std::tuple(me->Stat->FxExp, me->Stuff->FxTotalCount), std::tuple(24, 3)) << "the plank isn't shown yet";
    // Must only start the flights. Writing the held totals a second time would set experience back
    // from 28 to 4.
    Acquire(dug);
    EXPECT_EQ(std::tuple(me->Stat->Exp(), me->Stuff->TotalCount()), std::tuple(28, 3));
    EXPECT_EQ(InFlight().size(), 2u);
    // After the landings nothing is waiting, so the shown barn ends at the real 3 and not at 3 +
    // 1.
    Play(4);
    EXPECT_EQ(std::tuple(me->Stat->FxExp, me->Stuff->FxTotalCount), std::tuple(28, 3));

    dug = AssetArgs::New(Exp(30, 2));
    Jobs::ApplyWithoutHUD(dug);
    queue.Update();
    EXPECT_EQ(me->Stat->FxExp, 28);
    dug = nullptr; // as happens when the player leaves the town
    // Nothing can show the held 2 points any more, so the queue itself catches up with the real
    // figure.
    queue.Update();
    EXPECT_EQ(me->Stat->FxExp, 30);
}

TEST_F(AssetChangesTest, ANewLevelDiscardsEarlierExperienceButKeepsLaterGains) {
    me->HomeTownID = 7; // on a visit, no reward is requested
    // While a change is waiting, the queue doesn't correct the shown values.
    queue.Enqueue({AssetChangesetManager::AssetChangeTypes::Coin, queue.AssignFX()});
    // The order of the records matters: 20 points at the old level, then level 6 starting with 5
    // points, then 7 more. The level sets experience afresh, so the result is 5 + 7 = 12.
    Apply(AssetArgs::New(MakeRecords<AvatarLevelChangeBase>({"'AvatarLevelChangeExp':{'NewExp':20,'DeltaExp':20}",
        "'AvatarLevelChangeLevel':{'NewLevel':6,'NewExp':5}", "'AvatarLevelChangeExp':{'NewExp':12,'DeltaExp':7}"})));
    EXPECT_EQ(std::tuple(me->Level, me->Stat->Exp(), me->Stat->MaxExp, me->FXLevel), std::tuple(6, 12, 160, 5));
    Apply(AssetArgs::New(Exp(15, 3))); // while the level's reward is still due
    queue.Update();
    // 5 + 7 + 3 = 15. If the 20 points from before the level had stayed in the queue, 35 would be
    // shown.
    EXPECT_EQ(std::tuple(me->FXLevel, me->Stat->FxExp, me->Stat->FxMaxExp), std::tuple(6, 15, 160));
    EXPECT_EQ(sent, Texts());
}

TEST_F(AssetChangesTest, AfterAFlushTheRealValuesAreShownAndLandingsAddNothing) {
    Acquire(AssetArgs::New(Coins(150, 50), InSilo(wheat, 3, 3)));
    queue.Flush();
    EXPECT_EQ(std::tuple(me->Money->FxCoin.Get(), me->Seed->FxTotalCount), std::tuple(150, 3));
    // The magnets are still in the air after the flush. If their landings added their shares
    // again, the coins would end at 200 and the wheat at 6.
    Play(4);
    EXPECT_EQ(std::tuple(me->Money->FxCoin.Get(), me->Seed->FxTotalCount), std::tuple(150, 3));
}

TEST_F(AssetChangesTest, EveryKindOfAssetReachesItsModelWithAndWithoutFlights) {
    constexpr int hat = 10400, hoodie = 10300, other = 9;
    me->ClothBagList.push_back(MakeRecord<ClothBag>("'ClothBagType':'HeadAcc'"));
    int16_t n = 0;
    for (auto job : {Apply, Acquire}) {
        // The new total is 1 in the first round and 2 in the second, with a change of 1 each time,
        // so one number serves for all the comparisons below. The closing brace stays outside
        // Format, where braces mark placeholders.
        std::string counts = Format(",'NewItemCount':{0},'DeltaItemCount':1", ++n) + "}";
        auto numbered = [&](std::string change) { return change + std::to_string(n) + "}"; };
        job(AssetArgs::New(Exp(n, 1), InSilo(wheat, n, 1), InBarn(milk, n, 1),
            MakeRecords<AvatarMoneyChangeBase>({numbered("'AvatarMoneyChangeCoin':{'DeltaCoin':1,'NewCoin':"),
                numbered("'AvatarMoneyChangeCrystal':{'DeltaCrystal':1,'NewCrystal':"),
                numbered("'AvatarMoneyChangeHeart':{'DeltaHeart':1,'NewHeart':")}),
            MakeRecords<FameChangeBase>({numbered("'FameChangePoint':{'DeltaFamePoint':1,'NewFamePoint':")}),
            MakeRecords<SkillChangeBase>({numbered("'SkillChangeExp':{'SkillType':'Ranch','DeltaExp':1,'NewExp':")}),
            MakeRecords<TicketChangeBase>(
                {numbered("'TicketItemChangeCount':{'TicketRef':3000,'DeltaCount':1,'NewCount':")}),
            MakeRecords<FurnitureChangeBase>({"'FurnitureItemChangeCount':{'FurnitureRef':9" + counts,
                "'FurnitureChangeRecordAdd':{'AddFurnitureList':[9]}"}),
            MakeRecords<ArtifactChangeBase>({"'ArtifactItemChangeCount':{'ArtifactRef':9" + counts,
                "'ArtifactChangeRecordAdd':{'AddArtifactList':[9]}"}),
            MakeRecords<SpecialtyChangeBase>({"'SpecialtyItemChangeCount':{'SpecialtyRef':9" + counts}),
            MakeRecords<ClothBagChangeBase>(
                {"'ClothBagChangeItemCount':{'ClothBagType':'HeadAcc','EquipmentRef':10400" + counts,
                    numbered("'ClothBagChangeCapacity':{'ClothBagType':'HeadAcc','NewClothBagRef':"),
                    "'ClothBagChangeRecordAdd':{'AddClothList':[10400]}"}),
            MakeRecords<ClothCabinetChangeBase>({"'ClothCabinetChangeItemCount':{'EquipmentRef':10300" + counts})));
        // The last three figures are sizes of record lists. They grow in each round although the
        // same item is added again.
        std::vector<int64_t> held = {me->Stat->Exp(), me->GetStuffCount(wheat), me->GetStuffCount(milk),
            me->Money->Coin(), me->Money->Crystal(), me->Money->Heart(), me->FamePoint.Get(),
            me->AvatarSkills[0]->SkillExp, me->Ticket->GetCount(gachaTicket), me->Furniture->GetCount(other),
            me->Artifact->GetCount(other), me->Specialty->GetCount(other), me->GetEquipmentCountInClothBag(hat),
            me->ClothBagList[0]->ClothBagRef, me->GetEquipmentCountInClothCabinet(hoodie),
            int64_t(me->FurnitureRecord->FurnitureList.size()), int64_t(me->ArtifactRecord->ArtifactList.size()),
            int64_t(me->ClothRecord->ClothList.size())};
        EXPECT_EQ(held, std::vector<int64_t>(held.size(), n));
    }
    // These come from the round with Acquire, one for each gain: experience, wheat, milk, coins,
    // crystals, hearts, fame, skill, ticket, furniture, artifact, specialty, hat and hoodie. The
    // bag's new size and the record lists get none.
    EXPECT_EQ(InFlight().size(), 14u);
    auto local = DataManager::Instance().Local;
    EXPECT_EQ(local->GetList<int32_t>(PlayerLocalData::Key::List_NewHeadAcc).size(), 1u);
    EXPECT_EQ(local->GetList<int32_t>(PlayerLocalData::Key::List_NewBodyCloth)[0], hoodie);
    Play(20);
    EXPECT_TRUE(InFlight().empty());
}

TEST_F(AssetChangesTest, ALargerStoreAndANewFameGradeApplyImmediately) {
    Apply(
        AssetArgs::New(MakeRecords<SiloChangeBase>({"'SiloChangeCapacity':{'SiloWareHouseRef':402,'SiloCapacity':75}"}),
            MakeRecords<BarnChangeBase>({"'BarnChangeCapacity':{'BarnWareHouseRef':302,'BarnCapacity':80}"}),
            MakeRecords<FameChangeBase>({"'FameChangeFame':{'NewFameRef':1,'OldFameRef':1,'NewFamePoint':90}"})));
    EXPECT_EQ(
        std::tuple(me->Seed->Capacity(), me->Seed->WareHouseRef(), me->Stuff->Capacity()), std::tuple(75, 402, 80));
    // The old and new grades are both 1, so only the points have changed. The next response goes
    // from 1 to 2 and turns the icon on.
    EXPECT_FALSE(me->IsShowRankingNewIcon);
    Apply(AssetArgs::New(
        MakeRecords<FameChangeBase>({"'FameChangeFame':{'NewFameRef':2,'OldFameRef':1,'NewFamePoint':100}"})));
    EXPECT_EQ(std::tuple(me->FameRefID.Get(), me->FamePoint.Get(), me->IsShowRankingNewIcon), std::tuple(2, 100, true));
}

TEST_F(AssetChangesTest, RewardsAppearInColumnsAndLeaveOneAfterAnother) {
    auto goods = InBarn(milk, 1, 1);
    // A loss between two gains gets no flight, so three goods lead to two item magnets.
    goods.push_back(InBarn(plank, 0, -2)[0]);
    goods.push_back(InBarn(egg, 2, 2)[0]);
    Acquire(AssetArgs::New(Exp(4, 4), Coins(130, 30), goods));
    EXPECT_EQ(Flights(), (Texts{"Magnet Exp at -50,50 after 0.0", "Magnet Coin at 50,50 after 0.7",
                             "Magnet Item at 0,50 after 1.4", "Magnet Item at 0,50 after 2.4"}));
    Play(1.5f);
    // The coins left at 0.7 seconds and are still flying. The barn shows -2 because a loss doesn't
    // wait for the gains beside it.
    EXPECT_EQ(std::tuple(me->Stat->FxExp, me->Money->FxCoin.Get(), me->Stuff->FxTotalCount), std::tuple(4, 100, -2));
    Play(1.5f);
    // The milk that left at 1.4 has landed, hence -2 + 1 = -1. The eggs left at 2.4 and aren't
    // counted yet.
    EXPECT_EQ(std::tuple(me->Money->FxCoin.Get(), me->Stuff->FxTotalCount), std::tuple(130, -1));
}

TEST_F(AssetChangesTest, AHarvestOfFiftyPlotsIsShownAsQuicklyAsOneOfFive) {
    auto goods = InSilo(wheat, 1, 1);
    for (int plot = 2; plot <= 50; ++plot) goods.push_back(InSilo(wheat, plot, 1)[0]);
    Acquire(AssetArgs::New(goods));
    EXPECT_EQ(InFlight().size(), 50u);
    // With a second between items, as in the test above, the last of 50 would leave after 49
    // seconds. The intervals have to shrink when there are many.
    Play(7);
    EXPECT_TRUE(InFlight().empty());
    EXPECT_EQ(me->Seed->FxTotalCount, 50);
}

TEST_F(AssetChangesTest, CoinsCanArriveWithAFlightThatTheCallerHasStarted) {
    auto assets = AssetArgs::New(Coins(150, 50));
    // The call starts the magnet and returns its id. As the id is already set, Acquire ties the
    // gain to that flight and starts no second one.
    assets->CoinFxID = queue.PlayRewardEffectCoin(hud->object, 50);
    Acquire(assets);
    EXPECT_EQ(InFlight().size(), 1u);
    Play(0.5f);
    EXPECT_EQ(me->Money->FxCoin.Get(), 100);
    Play(1.5f);
    EXPECT_EQ(me->Money->FxCoin.Get(), 150);
}

TEST_F(AssetChangesTest, AHarvestShownInAdvanceStaysAndOnlyTheDifferenceFlies) {
    auto basket = HarvestWheat(4);
    EXPECT_EQ(InFlight<MagnetExp>().at(0)->value, "+4");
    Play(3);
    EXPECT_EQ(std::tuple(me->Seed->FxTotalCount, me->Stat->FxExp, me->Seed->TotalCount()), std::tuple(4, 4, 0));

    // The basket links the response with what was shown in advance: 5 - 4 = 1 wheat is left to
    // fly, and 4 - 4 = 0 points.
    auto response = AssetArgs::New(basket, Exp(4, 4), InSilo(wheat, 5, 5));
    Acquire(response);
    ASSERT_EQ(InFlight().size(), 1u);
    EXPECT_EQ(InFlight<MagnetItem>().at(0)->value, 1);
    EXPECT_EQ(response->Level[0]->AvatarLevelChangeExp->DeltaExp, 4) << "as the event log needs it";
    Play(0.3f);
    EXPECT_EQ(std::tuple(me->Seed->FxTotalCount, me->Stat->FxExp), std::tuple(4, 4));
    Play(3);
    EXPECT_EQ(me->Seed->FxTotalCount, 5);
}

TEST_F(AssetChangesTest, RewardsShownInAdvanceAreTakenBackIfTheyAreNotGranted) {
    auto basket = HarvestWheat(4);
    Acquire(AssetArgs::New(basket, InSilo(wheat, 2, 2))); // less than shown in advance, and no experience
    // Both counters come down to what was granted: the wheat from 4 to 2, the experience from 4 to
    // 0.
    Play(4);
    EXPECT_EQ(std::tuple(me->Seed->FxTotalCount, me->Stat->FxExp), std::tuple(2, 0));

    basket = HarvestWheat(3);
    Play(3);
    EXPECT_EQ(me->Seed->FxTotalCount, 5);
    basket = nullptr; // its request got no response
    Play(0.2f);
    EXPECT_EQ(me->Seed->FxTotalCount, 2);
}

TEST_F(AssetChangesTest, GoodsSpentInAdvanceAreNotDeductedTwice) {
    Apply(AssetArgs::New(InSilo(wheat, 5, 5)));
    auto basket = New<AssetBasketData>();
    queue.EnqueueConsumeEffectStuff(basket, {}, Row<Blueprint::Stuff>(wheat), -1, /*coinDelta=*/-10, /*scale=*/1);
    queue.EnqueueConsumeCrystal(basket, -2);
    EXPECT_EQ(InFlight<SinkItem>().at(0)->value, "10") << "its label adds the minus";
    Play(0.1f);
    // The crystals drop at once, even below zero, while the wheat and its price wait until the
    // sinking item is done.
    EXPECT_EQ(std::tuple(me->Seed->FxTotalCount, me->Money->FxCoin.Get(), me->Money->FxCrystal.Get()),
        std::tuple(5, 100, -2));
    Play(3);
    EXPECT_EQ(std::tuple(me->Seed->FxTotalCount, me->Money->FxCoin.Get()), std::tuple(4, 90));

    std::vector<int> shown;
    // Records the figures on their way, because a short dip to 80 and back couldn't be seen in the
    // final value.
    me->Money->FxCoin.Subscribe(hud, [&](int coins) { shown.push_back(coins); });
    Acquire(AssetArgs::New(basket, Coins(90, -10), InSilo(wheat, 4, -1)));
    Play(1);
    EXPECT_EQ(shown, std::vector{90});
}
}

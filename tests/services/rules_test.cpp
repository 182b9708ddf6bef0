// The rules that all subjects use, and the starter data.
#include "engine/render/flat/sprite_atlas.h"
#include "protocol/achievement.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "protocol/outfit.h"
#include "protocol/quest.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rule_test.h"
#include "services/rules/people/profiles.h"
#include <set>

namespace rules_test {
using namespace Rules;

constexpr int wheat = 20101, corn = 20102, carrot = 20103, cowFeed = 20122, plank = 21101, lightningTicket = 3002;
constexpr int dress = 10004, plot = 1009;

// The requests for sowing, harvesting and the like share this list of plots, so one helper serves
// them all.
template<class Req> Ref<Req> ForPlots(List<int32_t> numbers) {
    auto request = New<Req>();
    request->FarmNoList = numbers;
    return request;
}

static Ref<Record> Sowing(int crop, List<int32_t> numbers) {
    auto request = ForPlots<FarmCropAddReq>(numbers);
    request->CropRef = crop;
    return request;
}

// Crystal purchases carry the price that the player was shown, and the service refuses a price
// that doesn't match.
static Ref<Record> BuyingForBarn(int stuffRef, int count, int shownPrice) {
    auto request = Make<BarnItemBuyNowReq>();
    Add(request->ItemList, Make<MaterialItem>(stuffRef, count));
    request->CostCrystal = shownPrice;
    return request;
}

// Adds a row with nothing but its id, and returns the id so that the call can stand where the id
// is needed. The row stays in the table; nothing here removes it.
template<class R> int AddRow(int id) {
    Table<R>().insert_or_assign(id, Make<R>(id));
    return id;
}

TEST_F(RuleTest, ARejectedRequestChangesNothing) {
    // Plots 3 and 4 become empty, while 1 and 2 keep their ripe crops. Several cases need both
    // kinds: sowing {3, 1} must fail for plot 1 without having sown plot 3.
    Ask(ForPlots<FarmCropCollectReq>({3, 4}));
    // The cases run in order on the same player, and what `before` does is not undone. The order
    // therefore matters: paying 995 coins leaves 5, and the next plot is refused for the limit.
    // After 10 points of experience the limit is no longer in the way, and the same request is
    // refused for the coins.
    struct {
        Action<> before;
        Ref<Record> request;
        std::string result;
    } cases[] = {
        {[] {}, Sowing(wheat, {3, 1}), "CropExist"},
        {[] {}, Sowing(corn, {3}), "BadAvatarLevel"},
        {[] { Spend(wheat, OwnedCount(Stock::Stuff, wheat) - 1); }, Sowing(wheat, {3, 4}), "UnderflowMaterial"},
        {[] { Gain(wheat, Me().Silo->SiloCapacity - 4); }, ForPlots<FarmCropCollectReq>({1, 2}), "OverflowStorage"},
        {[] { Gain(plank, 1); }, Make<BarnCapacityIncreaseReq>(302), "UnderflowMaterial"},
        {[] {}, Make<BarnCapacityIncreaseReq>(303), "BadBarnWareHouseGrade"},
        {[] {}, Make<SiloCapacityIncreaseReq>(302), "BadSiloWareHouseRef"},
        {[] {}, BuyingForBarn(plank, 2, /*shownPrice=*/7), "BadCostCrystal"},
        {[] {}, BuyingForBarn(wheat, 1, /*shownPrice=*/1), "BadBarnRef"},
        {[] {}, Make<TicketItemBuyNowReq>(lightningTicket, 100), "UnderflowCrystal"},
        {[] {}, Make<TicketShopItemBuyReq>(/*90 crystals*/ 10), "BadCost"},
        {[] {}, Make<FarmCropFinishNowReq>(1, wheat, /*shownPrice=*/1), "NotGrowing"},
        {[] { Town().FarmList[0]->GrowAt = Now() + Hours(1); }, Make<FarmCropFinishNowReq>(1, wheat, 7),
            "BadCrystalCost"},
        {[] { Pay(Coin, 995); }, Make<FarmAddReq>(plot, MainTownRef, Make<GrPos>(9, 9)), "OverflowFarm"},
        {[] { AddExp(10); }, Make<FarmAddReq>(plot, MainTownRef, Make<GrPos>(9, 9)), "UnderflowCoin"},
        {[] {}, Make<LevelRewardCollectReq>(3), "BadRewardLevel"},
        {[] {}, Make<MailReadReq>(7), "BadMailNo"},
    };
    for (auto& c : cases) {
        AtHome(c.before);
        // Taken after the preparation, so that just the effect of the request is compared.
        std::string before = State();
        // Builds an empty response of the same type with nothing but the result in it. Equal texts
        // prove that the refused response doesn't announce changes that never happened.
        auto response = Ask(c.request), bare = response->type().New();
        SetResult(*bare, c.result);
        EXPECT_EQ(Text(*response), Text(*bare));
        EXPECT_EQ(State(), before) << c.result;
    }
}

TEST_F(RuleTest, AFailingRuleChangesNothingAndCausesAnError) {
    AtHome([] {
        // The coins could be given, but the hair can't. If the service kept what was done before
        // the failure, the state would show the five coins.
        auto mail = Make<Mail>();
        mail->Coin = 5;
        Add(mail->Equipment, Make<RewardItem>(/*hair, which fits into no bag*/ 10000, 1));
        SendMail(player, Blueprint::MailType::Coupon, mail);
    });
    std::string before = State();
    // This is not a refusal by a rule but an exception in the handler, so the answer is an error
    // instead of the usual response, and one error is reported.
    EXPECT_EQ(Ask<ErrorAck>(Make<MailReadReq>(1))->Code, ErrorCode::HandlerException);
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(State(), before);
}

TEST_F(RuleTest, TheResponseToAHarvestListsEverythingThatChanged) {
    // Brings the player just short of two thresholds, so that one harvest crosses both. Level 2
    // takes 10 points: the 9 given here and 2 from the harvest make 11, which leaves 1 on the new
    // level.
    AtHome([] {
        AddExp(9);
        Me().AchievementList[0]->Value = 46;
    });
    auto ack = Ask<FarmCropCollectAck>(ForPlots<FarmCropCollectReq>({1, 2}));
    EXPECT_EQ(Text(*ack->SiloChangeList.back()->SiloItemChangeCount),
        "{SiloItemRef: 20101, NewItemCount: 10, DeltaItemCount: 2, NewTypeCount: 10}");
    EXPECT_EQ(ack->LevelChangeList[0]->AvatarLevelChangeLevel->NewLevel, 2);
    EXPECT_EQ(ack->LevelChangeList[1]->AvatarLevelChangeExp->NewExp, 1);
    EXPECT_EQ(ack->AchievementChangeList.back()->AchievementChangeState->State, AchievementState::Closed);
}

TEST_F(RuleTest, AMailBringsEveryKindOfRewardOnce) {
    // Furniture, artifacts and specialties get rows made up for this test, with an id that they
    // share across the three tables.
    constexpr int id = 99999;
    AtHome([] {
        auto mail = Make<Mail>();
        mail->Heart = 3;
        Add(mail->Stuff, Make<RewardItem>(plank, 2));
        // This reward must be passed over without spoiling the rest of the mail.
        Add(mail->Stuff, Make<RewardItem>(/*removed by an update*/ 99, 1));
        Add(mail->Ticket, Make<RewardItem>(lightningTicket, 4));
        Add(mail->Furniture, Make<RewardItem>(AddRow<Blueprint::Furniture>(id), 5));
        Add(mail->Artifact, Make<RewardItem>(AddRow<Blueprint::Artifact>(id), 6));
        Add(mail->Specialty, Make<RewardItem>(AddRow<Blueprint::Specialty>(id), 7));
        Add(mail->Equipment, Make<RewardItem>(dress, 1));
        SendMail(player, Blueprint::MailType::Coupon, mail);
    });
    // One response reports the changes of each stock that received something, together with the
    // removal of the mail itself. The amounts differ from kind to kind, so rewards that were mixed
    // up would be noticed.
    auto ack = Ask<MailReadAck>(Make<MailReadReq>(1));
    EXPECT_EQ(Text(*ack->MoneyChangeList[0]->AvatarMoneyChangeHeart), "{NewHeart: 13, DeltaHeart: 3}");
    EXPECT_EQ(ack->BarnChangeList[0]->BarnItemChangeCount->NewItemCount, 2);
    EXPECT_EQ(ack->TicketChangeList[0]->TicketItemChangeCount->NewCount, 4);
    EXPECT_EQ(ack->FurnitureChangeList[0]->FurnitureItemChangeCount->NewItemCount, 5);
    EXPECT_EQ(ack->FurnitureChangeList[1]->FurnitureChangeRecordAdd->AddFurnitureList[0], id);
    EXPECT_EQ(ack->ArtifactChangeList[0]->ArtifactItemChangeCount->NewItemCount, 6);
    EXPECT_EQ(ack->SpecialtyChangeList[0]->SpecialtyItemChangeCount->NewItemCount, 7);
    EXPECT_EQ(ack->ClothBagChangeList[0]->ClothBagChangeItemCount->ClothBagType, Blueprint::ClothBagType::Body);
    EXPECT_EQ(ack->MailChangeList[0]->MailChangeRemove->RemovedMailNoList[0], 1);
    // The number is gone with the mail, so the rewards can't be fetched a second time.
    EXPECT_EQ(ResultOf(Make<MailReadReq>(1)), "BadMailNo");
    AtHome([] {
        EXPECT_EQ(OwnedCount(Stock::Artifact, id), 6);
        EXPECT_EQ(OwnedCount(Stock::Equipment, dress), 1);
    });
}

TEST_F(RuleTest, MailWaitsWhileItDoesNotFitAndThenExpires) {
    AtHome([] {
        auto clothes = Make<Mail>();
        // A hundred dresses are more than the clothes bag can take.
        Add(clothes->Equipment, Make<RewardItem>(dress, 100));
        SendMail(player, Blueprint::MailType::Coupon, clothes);
    });
    EXPECT_EQ(ResultOf(Make<MailReadReq>(1)), "OverflowClothBag");
    // The refused mail must still be there, so that the player can make room and try again.
    EXPECT_EQ(Ask<MailAck>(Make<MailReq>())->Mail->MailList.size(), 1u);
    service->Skip(Days(31));
    // Asked before entering, because after the arrival the expired mail is no longer in the list.
    EXPECT_EQ(ResultOf(Make<MailReadReq>(1)), "MailExpired");
    EXPECT_TRUE(Enter()->AvatarBag->AvatarMail->MailList.empty());
}

TEST_F(RuleTest, EachLevelsRewardIsGivenOnceAndInOrder) {
    // Level 2 takes 10 points and level 3 another 12, so two rewards are waiting. The one for
    // level 3 is refused until the one for level 2 has been collected.
    AtHome([] { AddExp(10 + 12); });
    EXPECT_EQ(ResultOf(Make<LevelRewardCollectReq>(3)), "BadRewardLevel");
    auto ack = Ask<LevelRewardCollectAck>(Make<LevelRewardCollectReq>(2));
    EXPECT_EQ(ack->MoneyChangeList[0]->AvatarMoneyChangeCoin->DeltaCoin, 100);
    EXPECT_EQ(ack->SiloChangeList[0]->SiloItemChangeCount->SiloItemRef, corn);
    EXPECT_EQ(ResultOf(Make<LevelRewardCollectReq>(2)), "BadRewardLevel");
    EXPECT_EQ(ResultOf(Make<LevelRewardCollectReq>(3)), "Success");
}

TEST_F(RuleTest, ANewFameGradeIsGivenAtTheNextArrival) {
    // The points are given while the player is at home, and the grade is announced with the next
    // arrival. The arrival after that must not announce it again.
    AtHome([] { AddFame(100); });
    auto bag = Enter()->AvatarBag;
    EXPECT_EQ(Text(*bag->FameChangeList[0]->FameChangeFame), "{NewFameRef: 2, OldFameRef: 1, NewFamePoint: 100}");
    EXPECT_EQ(bag->TicketList.size(), 2u) << "the megaphones of every new player, and the grade's ticket";
    EXPECT_TRUE(Enter()->AvatarBag->FameChangeList.empty());
}

TEST_F(RuleTest, ATownStaysUsableAfterAnUpdateHasRemovedRows) {
    static constexpr int removed = 99;
    // The level and the boat prepare the town, as the boat's first box is changed below.
    BeOfLevel(20);
    Enter();
    Ask(Make<BoatAddReq>(1));
    // Puts a row that doesn't exist into each of these places, as if the tables had shrunk since
    // the town was stored. Even the level is beyond the end of its table.
    AtHome([] {
        MyTown().FarmList[0]->CropRef = removed;
        Add(MyTown().FactoryList[0]->ProductList, Make<FactoryProduct>(int64_t(1), removed));
        MyTown().BoatList[0]->BoxList[0]->ItemRef = removed;
        MyTown().ShopList[0]->ShopRef = removed;
        Add(MyTown().House->DecoItemList, Make<DecoItem>(99, removed));
        // As many pieces as the silo can hold. If goods without a row still took up room, the
        // harvest below would be refused.
        Add(Me().Silo->SiloItemList, Make<SiloItem>(removed, Me().Silo->SiloCapacity));
        Me().BoardOrderItemList[0]->MaterialList = {Make<MaterialItem>(removed, 1)};
        Me().MainQuest = Make<MainQuest>(removed, MainQuestState::Opened);
        Me().AchievementList[0]->AchivementRef = removed;
        Me().AvatarLevel->Level = removed;
    });
    // This arrival has to repair the town. Its result is checked at the end, after some ordinary
    // requests have run on it.
    Enter();
    EXPECT_EQ(TakeErrors().size(), 1u) << "the shops can't be restocked";
    EXPECT_EQ(ResultOf(ForPlots<FarmCropCollectReq>({1, 3})), "Success");
    // Provides the materials for the new house, whatever they are.
    AtHome([] {
        for (auto [id, row] : Table<Blueprint::Stuff>()) GainEvenIfFull(id, 3);
    });
    EXPECT_EQ(ResultOf(Make<HouseUpgradeReq>(/*farmhouse*/ 102)), "Success");
    EXPECT_EQ(ResultOf(Make<HouseInteriorRemoveAllReq>()), "Success");
    // Places that can't work without a row are treated differently: the product is dropped, the
    // cargo and the order ask for wheat instead, and the quest is replaced. The decoration is
    // kept, even when the interior is cleared.
    AtHome([] {
        EXPECT_EQ(MyTown().House->DecoItemList.size(), 1u) << "its row may return";
        EXPECT_TRUE(MyTown().FactoryList[0]->ProductList.empty());
        EXPECT_EQ(MyTown().BoatList[0]->BoxList[0]->ItemRef, wheat);
        EXPECT_EQ(Me().BoardOrderItemList[0]->MaterialList[0]->ItemRef, wheat);
        EXPECT_NE(Me().MainQuest->MainQuestRef, removed);
        // A level of 99 counts as the highest one in the table.
        EXPECT_EQ(MyLevel(), int(Table<Blueprint::UserLevel>().size()));
    });
}

TEST_F(RuleTest, ThePortraitMatchesTheLookUntilThePlayerSendsAPicture) {
    // Takes on the look of a preset and returns the picture that others would see. A player may
    // replace the first look just once, so the mark for that is cleared before each call.
    auto pictureAs = [&](int look) {
        auto row = Row<Blueprint::PcPreset>(look);
        AtHome([] { Me().OutfitOriginReplaced = false; });
        EXPECT_EQ(ResultOf(Make<OutfitOriginReplaceReq>(
                      row->Hair, row->HairColorID, row->Face, row->SkinColorID, row->Gender)),
            "Success");
        int picture = 0;
        AtHome([&] { picture = InfoOf(MyId())->Head->HeadImageId; });
        return picture;
    };
    // Goes through the first eight presets. Several share a picture, for example looks 1 and 3
    // have picture 1.
    for (int look = 1; int picture : {1, 2, 1, 5, 4, 3, 4, 2}) EXPECT_EQ(pictureAs(look++), picture) << look;
    AtHome([] { UseOwnPicture(true); });
    // A picture of one's own has the number -1. Neither a new look nor an arrival may replace it.
    EXPECT_EQ(pictureAs(1), -1);
    Enter();
    AtHome([] { EXPECT_EQ(Me().Head->HeadImageId, -1); });
}

TEST_F(RuleTest, OneTokenIsRefilledPerPeriodUpToTheLimit) {
    constexpr auto lemur = Blueprint::TokenType::Lemur; // at most three, one per hour
    // Tokens are counted as the client gets them, in the bags of an arrival after the wait.
    auto countAfter = [&](TimeSpan span) {
        service->Skip(span);
        return Find(Enter()->AvatarBag->TokenList, &AvatarToken::TokenType, lemur)->TokenCount;
    };
    EXPECT_EQ(countAfter(Days(1)), 3);
    // Uses up all three, so the fourth use is refused. Rules refuse by throwing, which shows here
    // because no request is involved.
    for (int i = 0; i < 3; ++i) AtHome([] { UseToken(lemur); });
    EXPECT_THROW(AtHome([] { UseToken(lemur); }), Refusal);
    EXPECT_EQ(countAfter(Minutes(59)), 0);
    // The times since the tokens were used are 59, 90 and 121 minutes, and the refills are due
    // after 60 and 120. If the hour began anew at the arrival after 90 minutes, the second token
    // would still be missing at 121.
    EXPECT_EQ(countAfter(Minutes(31)), 1);
    EXPECT_EQ(countAfter(Minutes(31)), 2) << "the remaining half hour counts";
    EXPECT_EQ(countAfter(Days(1)), 3);

    AtHome([] { FishFeed().count = 10; }); // as in an old town, when the limit was higher
    Enter();
    AtHome([] { EXPECT_EQ(FishFeed().count, FishFeed().limit); });
}

TEST_F(RuleTest, ThePriceForSkippingAWaitDependsOnItsStep) {
    // The end of a step belongs to it: 120 seconds cost 1 crystal and 121 cost 2. No wait costs
    // nothing, and even 400 days have a price.
    std::pair<TimeSpan, int> cases[] = {
        {Seconds(0), 0}, {Seconds(1), 1}, {Minutes(2), 1}, {Seconds(121), 2}, {Hours(1), 8}, {Days(400), 200}};
    for (auto& c : cases)
        AtHome([&] { EXPECT_EQ(PriceOfWait(Now() + c.first, &Blueprint::TimeCost::BuildTime), c.second); });
}

TEST_F(RuleTest, MissingMaterialsCanBeBoughtForAFullBarnAndEnlargeIt) {
    // The barn is filled to the last place. Buying materials must work regardless, or a full barn
    // could never get what its enlargement needs.
    AtHome([] { Gain(cowFeed, Me().Barn->BarnCapacity); });
    for (int material : {plank, plank + 1, plank + 2})
        EXPECT_EQ(ResultOf(BuyingForBarn(material, 1, /*shownPrice=*/4)), "Success");
    auto ack = Ask<BarnCapacityIncreaseAck>(Make<BarnCapacityIncreaseReq>(302));
    EXPECT_EQ(ack->BarnChangeList.back()->BarnChangeCapacity->BarnCapacity, 100);
    EXPECT_EQ(ack->WareHouseChangeList[0]->WareHouseChangeUpgrade->WareHouseRef, 302);
    auto bag = Enter()->AvatarBag;
    EXPECT_EQ(bag->AvatarMoney->Crystal, 25 - 3 * 4);
    // The enlargement uses up the three pieces bought, so the count is back at what the barn was
    // filled with.
    EXPECT_EQ(bag->Barn->TypeCount, 75);
}

TEST_F(RuleTest, ASiloIsEnlargedGradeByGrade) {
    // The grades are taken in order, each with the materials that its own row asks for.
    for (int grade : {402, 403}) {
        auto row = Row<Blueprint::WareHouse>(grade);
        AtHome([=] {
            // The materials are given regardless of room, so this test doesn't depend on the
            // capacity of the barn.
            for (auto& material : {row->Material1, row->Material2, row->Material3})
                GainEvenIfFull(material->ItemRef, material->Count);
        });
        EXPECT_EQ(ResultOf(Make<SiloCapacityIncreaseReq>(grade)), "Success");
        EXPECT_EQ(Enter()->AvatarBag->Silo->SiloCapacity, row->Capacity);
    }
}

TEST_F(RuleTest, CoinsAreBoughtAtTheRateOfTheLevel) {
    // At the first level 50 coins cost 3 crystals. Offering 2 is refused and costs nothing, so
    // 1000 + 50 coins and 25 - 3 crystals remain.
    EXPECT_EQ(ResultOf(Make<CoinBuyNowReq>(50, /*crystals=*/2)), "BadCostCrystal");
    EXPECT_EQ(ResultOf(Make<CoinBuyNowReq>(50, /*crystals=*/3)), "Success");
    EXPECT_EQ(Text(*Enter()->AvatarBag->AvatarMoney), "{Coin: 1050, Crystal: 22, Heart: 10}");
}

TEST_F(RuleTest, WateringANeighboursCropEarnsHeartsAndFame) {
    // Visits the neighbour first, so that the town is there when the request for its crop comes.
    Enter(Neighbours[0]);
    service->HandleRequestFrom(player, Neighbours[0], *Make<FarmCropWaterReq>(1));
    auto bag = Enter()->AvatarBag;
    EXPECT_EQ(bag->AvatarMoney->Heart, 11);
    EXPECT_EQ(bag->AvatarFame->FamePoint, 1);
    // After the crop one tree can still be watered, but the next is refused.
    for (auto [tree, result] : {std::pair{1, "Success"}, {2, "AlreadyWateringMax"}})
        EXPECT_EQ(
            ResultName(*service->HandleRequestFrom(player, Neighbours[0], *Make<TreeFruitWaterReq>(tree))), result);
}

TEST_F(RuleTest, APermitWaitsForItsLevel) {
    auto enterHouse = [] { NeedPermit(Blueprint::PermitActionType::HouseEnter); };
    EXPECT_THROW(AtHome(enterHouse), Refusal);
    // These points lead to level 3, where the same check passes that has just thrown.
    AtHome([] { AddExp(10 + 12); });
    EXPECT_NO_THROW(AtHome(enterHouse));
}

TEST_F(RuleTest, AFactoryMakesOneThingAfterAnother) {
    // With one wheat less, the stock is enough for two portions of feed but not for a third.
    AtHome([] { Spend(wheat, 1); });
    for (auto result : {"Success", "Success", "UnderflowStuff"})
        EXPECT_EQ(ResultOf(Make<FactoryProductAddReq>(1, cowFeed)), result);
    auto collect = [&](int64_t no) {
        auto request = Make<FactoryProductCollectReq>(Make<FactoryProductCollect>(1));
        request->Product->ProductNoList = {no};
        return Ask<FactoryProductCollectAck>(request);
    };
    // After 45 seconds the first portion is ready and the second isn't. If the factory worked on
    // both at once, they would be finished together.
    service->Skip(Seconds(45));
    EXPECT_EQ(collect(2)->Result, FactoryResult::NotFinishProduct);
    EXPECT_EQ(collect(1)->BarnChangeList[0]->BarnItemChangeCount->NewItemCount, 3);
}

// ---- the starter data

// Checks the first six plots once a minute, and sows the best crop for which there are seeds.
TEST_F(RuleTest, ANewPlayerReachesLevelFiveInAQuarterOfAnHour) {
    // The results are not looked at, since many of these requests are meant to be refused: unripe
    // plots can't be harvested, and once a crop is sown the less valuable ones find the plot
    // occupied.
    for (int minute = 0; minute <= 15; ++minute) {
        for (int no = 1; no <= 6; ++no) {
            Ask(ForPlots<FarmCropCollectReq>({no}));
            for (int crop : {carrot, corn, wheat}) Ask(Sowing(crop, {no}));
        }
        // Asks for the next reward that hasn't been collected. It is refused until its level is
        // reached, and the one for level 2 brings corn to sow.
        Ask(Make<LevelRewardCollectReq>(Enter()->AvatarBag->AvatarLevel->RewardLevel + 1));
        service->Skip(Minutes(1));
    }
    EXPECT_EQ(Enter()->AvatarBag->AvatarLevel->Level, 5);
}

TEST_F(RuleTest, EveryGoodAndTicketHasAnIconOfItsOwn) {
    std::set<std::string> names;
    // Checks two things: that there is a picture, with or without the prefix, and that no other
    // row has used the name, as the set refuses a second entry.
    auto check = [&](const std::string& name) {
        EXPECT_TRUE(gfx::Sprites->Find(name) || gfx::Sprites->Find("Ic" + name)) << name;
        EXPECT_TRUE(names.insert(name).second) << name;
    };
    for (auto [id, row] : Table<Blueprint::Stuff>()) check(row->Name);
    for (auto [id, row] : Table<Blueprint::Ticket>())
        if (!Name(row->Type).starts_with("CraftDesign")) check(row->Name); // designs have the icon of their product
}

TEST_F(RuleTest, TheGrownPlayerHasEverythingAndRoomForMore) {
    AtHome([] {
        // The stored bags of the new player are removed first, so that the grown one is created
        // from nothing under the same id.
        DeleteStored<AvatarBag>(player);
        DeleteStored<TownBag>(player);
        CreateGrownPlayer();
        for (auto [id, row] : Table<Blueprint::Stuff>()) EXPECT_GT(OwnedCount(Stock::Stuff, id), 0) << id;
        for (auto [id, row] : Table<Blueprint::Ticket>()) EXPECT_GT(OwnedCount(Stock::Ticket, id), 0) << id;
        // Each kind of crop must be growing on some plot.
        for (auto [id, row] : Table<Blueprint::Crop>()) EXPECT_TRUE(Find(Town().FarmList, &Farm::CropRef, id)) << id;
        EXPECT_LT(Me().Barn->TypeCount + 50, Me().Barn->BarnCapacity);
        EXPECT_LT(Me().Silo->TypeCount + 50, Me().Silo->SiloCapacity);
    });
}

TEST_F(RuleTest, TheNeighboursTownsGrowWithTheirLevels) {
    // Starts with the number of plots in the player's own town, which the first neighbour has to
    // exceed.
    size_t plots = Enter()->TownBag->FarmList.size();
    for (int64_t neighbour : Neighbours) {
        auto town = Enter(neighbour)->TownBag;
        // The exchange stores this town's number and returns the previous one, so each neighbour
        // is compared with the one before. This relies on the order of Neighbours.
        EXPECT_GT(town->FarmList.size(), std::exchange(plots, town->FarmList.size())) << town->TownName;
        auto canBeWatered = [&](auto& farm) { return farm->GrowAt > service->Now(); };
        // By now `plots` is the number of this town. At least half of its crops, rounded down,
        // must still be growing, so that a visitor finds something to water.
        EXPECT_GE(std::ranges::count_if(town->FarmList, canBeWatered), plots / 2);
    }
}

TEST_F(RuleTest, TutorialsHaveAnOrderAndTheirGiftsAreGivenOnce) {
    using enum TutorialState;
    constexpr int arrival = 3011, second = 3012, lastAtLevel2 = 3999, house = 4001;
    // A tutorial is saved twice: with Add when it begins and with Closed when it ends. The steps
    // below try this order wrongly before doing it right.
    auto save = [&](int tutorial, TutorialState state) { return ResultOf(Make<TutorialSaveReq>(tutorial, state)); };
    EXPECT_EQ(save(arrival, Closed), "BadTutorialRef") << "it has not begun";
    EXPECT_EQ(save(arrival, Add), "Success");
    EXPECT_EQ(save(arrival, Add), "BadTutorialRefStep");
    EXPECT_EQ(save(second, Add), "BadTutorialState") << "the first is still open";
    EXPECT_EQ(save(arrival, Closed), "Success");
    EXPECT_EQ(save(lastAtLevel2, Add), "BadTutorialPhase") << "the level is too low";
    // Jumps ahead by storing the last tutorial of the lower levels as finished, instead of playing
    // through all of them.
    AtHome([] {
        Me().AvatarLevel->Level = 4;
        Me().Tutorial = Make<Tutorial>(lastAtLevel2, Closed);
    });
    // The gift is read from the row, so the test holds when another piece of clothing is chosen.
    const int hat = Row<Blueprint::Tutorial>(house)->Equipment[0]->ItemRef;
    EXPECT_EQ(save(house, Add), "Success");
    EXPECT_EQ(save(house, Add), "BadTutorialRefStep");
    // The hat comes at the beginning of the tutorial, and the refused second beginning must not
    // have added another.
    AtHome([&] { EXPECT_EQ(OwnedCount(Stock::Equipment, hat), 1); });

    constexpr int boat = 4016;
    AtHome([] {
        Me().AvatarLevel->Level = 12;
        Me().Tutorial = Make<Tutorial>(lastAtLevel2, Closed);
    });
    const int cargo = Row<Blueprint::Tutorial>(boat)->Stuff[0]->ItemRef;
    EXPECT_EQ(save(boat, Add), "Success");
    // Unlike the hat, this gift isn't given at the beginning but when the tutorial is closed.
    AtHome([&] { EXPECT_EQ(OwnedCount(Stock::Stuff, cargo), 0) << "it comes home with the boat"; });
    EXPECT_EQ(save(boat, Closed), "Success");
    AtHome([&] { EXPECT_GT(OwnedCount(Stock::Stuff, cargo), 0); });
}

TEST_F(RuleTest, APlayerWithoutTutorialsSkipsThoseBelowTheCurrentLevel) {
    Enter();
    AtHome([] { EXPECT_FALSE(Me().Tutorial) << "a new player begins with the first"; });
    AtHome([] { Me().AvatarLevel->Level = 4; });
    Enter();
    // Level 4 without a stored tutorial is what an older player may have. The arrival stores a
    // finished one that is at least the last of the lower levels, so the player isn't led through
    // the beginning.
    AtHome([] {
        EXPECT_GE(Me().Tutorial->TutorialRef, 3999);
        EXPECT_EQ(Me().Tutorial->State, TutorialState::Closed);
    });
}

TEST_F(RuleTest, NoTutorialComesBeforeItsLevelOrWithoutItsPermit) {
    // Holds the level of the previous row. The levels may stay the same or rise, but not fall, as
    // a tutorial has to wait for the ones before it.
    int level = 1;
    for (auto [id, row] : Table<Blueprint::Tutorial>()) {
        EXPECT_GE(row->LevLimit, level) << row->Name << " would block those after it";
        level = row->LevLimit;
        Blueprint::PermitActionType permit;
        // Some tutorials have the name of an action that needs a permit. Those must not come below
        // the permit's level; for other names the comparison is with 0 and passes.
        auto needed = Parse(row->Name, permit) ? RowWith(&Blueprint::ActionPermit::Action, permit) : nullptr;
        EXPECT_GE(level, needed ? needed->Level : 0) << row->Name;
    }
}
}

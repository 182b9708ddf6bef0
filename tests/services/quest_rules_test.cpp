// The story as a new player experiences it, and what the rules of quests reject.
#include "foundation/text/format.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/quest.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rule_test.h"
#include "services/rules/quests/quest_goals.h"

namespace quest_rules_test {
using namespace Rules;
using Act = Blueprint::MainQuestActionType;

// Plays the main quests only with requests, and by letting time pass.
class StoryTest : public RuleTest {
protected:
    StoryTest() { Enter(); }
    // Each call enters the town again, which also lets the service bring things up to date, such
    // as offering the next term quest. Loops therefore call it anew instead of trusting an earlier
    // answer.
    Ref<AvatarBag> Mine() { return Enter()->AvatarBag; }
    Ref<TownBag> Home() { return Enter()->TownBag; }
    Ref<GrPos> anywhere = Make<GrPos>(0, 0); // the service doesn't check positions

    // Request can't be deduced from an argument, so the inner call picks the overload below and
    // doesn't recurse.
    template<class Request, class... Values> void Do(Values... values) { Do(Make<Request>(values...)); }
    // Throws instead of using ASSERT, which would only leave the current function and can't be
    // used in helpers that return a value. An exception ends the whole test from any depth.
    void Do(Ref<Record> request) {
        if (auto result = ResultOf(request); result != "Success")
            throw std::runtime_error(std::string(request->type().ShortName()) + ": " + result);
    }
    // The member pointer fixes both the request type and the list to fill:
    // With(&FarmCropCollectReq::FarmNoList, 1) makes a harvest request for plot 1 alone.
    template<class Request> Ref<Request> With(List<int32_t> Request::* list, int no) {
        auto request = Make<Request>();
        ((*request).*list).push_back(no);
        return request;
    }
    void Wait() { service->Skip(Minutes(30)); }
    // This name hides the Stock of the rules inside the class, hence the qualified Rules::Stock
    // below.
    int Stock(int goods) {
        int held = 0;
        AtHome([&] { held = OwnedCount(Rules::Stock::Stuff, goods); });
        return held;
    }

    // Crops are gathered to one more than asked, so that handing over the count still leaves a
    // seed to sow: for 4 wheat it goes on until 5 are held. The loop has no limit, so each call to
    // Produce must add to the stock or throw.
    void Obtain(int goods, int count) {
        int seed = Row<Blueprint::Crop>(goods) ? 1 : 0;
        while (Stock(goods) < count + seed) Produce(goods);
    }

    // Makes one batch by whichever way the blueprints offer, and takes goods with no recipe,
    // animal or tree to be a crop. It recurses through Obtain, since recipes need materials and
    // animals need feed; the chain ends at crops and fruit, which need no other goods.
    void Produce(int goods) {
        auto animal = FindRow<Blueprint::Livestock>([=](auto& row) { return row.Product->ItemRef == goods; });
        if (auto recipe = Row<Blueprint::FactoryRecipe>(goods))
            Manufacture(*recipe);
        else if (animal)
            Tend(*animal);
        else if (auto tree = RowWith(&Blueprint::Tree::FruitID, goods))
            Pick(*tree);
        else
            Grow(goods);
    }

    // Uses the first plot alone and clears it if something still grows there, which must be ripe
    // by then or Do throws. One call takes half an hour of game time, and that matters to quests
    // with a deadline.
    void Grow(int crop) {
        auto plot = Home()->FarmList[0];
        if (plot->CropRef) Do(With(&FarmCropCollectReq::FarmNoList, plot->FarmNo));
        auto sowing = With(&FarmCropAddReq::FarmNoList, plot->FarmNo);
        sowing->CropRef = crop;
        Do(sowing);
        Wait();
        Do(With(&FarmCropCollectReq::FarmNoList, plot->FarmNo));
    }

    // The factory must already stand, because nothing here builds it. Its first product is the one
    // collected, so the production list has to be empty at the start.
    void Manufacture(const Blueprint::FactoryRecipe& recipe) {
        for (int round = 0; round < 2; ++round) // a later material may have used an earlier one up
            for (auto& material : {recipe.Material1, recipe.Material2, recipe.Material3})
                if (material) Obtain(material->ItemRef, material->Count);
        // Looked up again at each use, because the product to collect appears in the list only
        // after the order has been sent.
        auto factory = [&] { return Find(Home()->FactoryList, &Factory::FactoryRef, recipe.Factory); };
        Do<FactoryProductAddReq>(factory()->FactoryNo, recipe.ID);
        Wait();
        auto wanted = Make<FactoryProductCollect>(factory()->FactoryNo);
        wanted->ProductNoList.push_back(factory()->ProductList[0]->ProductNo);
        Do<FactoryProductCollectReq>(wanted);
    }

    Ref<Ranch> RanchFor(const Blueprint::Livestock& animal) { // builds one if there is none
        int kind = RowWith(&Blueprint::Ranch::Type, animal.Type)->ID;
        auto ranch = [&] { return Find(Home()->RanchList, &Ranch::RanchRef, kind); };
        if (!ranch()) Do<RanchAddReq>(kind, MainTownRef, anywhere);
        // Waits even when the ranch is already there, so each call costs half an hour. A new ranch
        // needs that time before it can be completed.
        Wait();
        if (ranch()->State != RanchState::Normal) Do<RanchCompleteReq>(ranch()->RanchNo);
        return ranch();
    }

    // Feeds and gathers from the first animal of the ranch, so one must have been bought before.
    // Both requests share one list, which keeps the gathering on the animal that was fed.
    void Tend(const Blueprint::Livestock& animal) {
        Obtain(animal.Feed, 1);
        auto ranch = RanchFor(animal);
        auto feeding = Make<LivestockFeedPutReq>();
        auto gathering = Make<LivestockProductCollectReq>();
        Add(feeding->RanchLiveStockList, Make<RanchLiveStock>(ranch->LivestockList[0]->LivestockNo, ranch->RanchNo));
        gathering->RanchLiveStockList = feeding->RanchLiveStockList;
        Do(feeding);
        Wait();
        Do(gathering);
    }

    // Plants only when the town has no tree at all and then picks from the first one, so this
    // works as long as a single kind of fruit is wanted.
    void Pick(const Blueprint::Tree& kind) {
        if (Home()->TreeList.empty()) Do<TreeAddReq>(kind.ID, MainTownRef, anywhere);
        Wait();
        Do(With(&TreeFruitCollectReq::TreeNoList, Home()->TreeList[0]->TreeNo));
    }

    // The predicate accepts any row, so the first float found serves as bait. A catch left in the
    // keepnet is filleted at once, with the request repeating its kind, size and grade; without
    // one there is nothing more to do.
    void Fish() {
        int bait = FindRow<Blueprint::FishingFloat>([](auto&) { return true; })->ID;
        Obtain(bait, 1);
        Do<FishingReq>(bait, Blueprint::FishHabitat::River);
        if (auto fish = Mine()->FishKeepnet) Do<FishFilletReq>(fish->FishRef, fish->FishSize, fish->FishGrade);
    }

    // Completion hands over exactly the material counts of the blueprint, and they must be in
    // stock already, since this doesn't obtain them. The new facility is taken to be the last in
    // the list.
    void BuildFacility(const Blueprint::Facility& kind) {
        Do<FacilityAddReq>(kind.ID, MainTownRef, anywhere);
        Wait();
        Do<FacilityMaterialAddAndCompleteReq>(
            Home()->FacilityList.back()->FacilityNo, kind.Material1->Count, kind.Material2->Count);
    }

    void BuyFurniture() {
        auto sellsIt = [](auto& shop) {
            return Row<Blueprint::Shop>(shop->ShopRef)->ShopType == Blueprint::ShopType::FurnitureShop;
        };
        // Fetched anew for each request, since the goods are read after the upgrade has opened the
        // shop. A furniture shop has to exist in the town, because the result of the search isn't
        // checked.
        auto shop = [&] { return *std::ranges::find_if(Home()->ShopList, sellsIt); };
        Do<ShopUpgradeReq>(shop()->ShopNo); // the shop is still closed
        auto goods = shop()->ItemList[0];
        Do<ShopItemBuyReq>(shop()->ShopNo, goods->SlotNo, goods->ItemRef);
    }

    // Does one piece of work towards the goal, which may not complete it; the callers repeat it
    // until the quest moves on. The quest number matters only for talking, supplying an order and
    // using a facility.
    void WorkOn(int quest, const QuestGoal& goal) {
        constexpr int scarecrow = 50602;
        Act action;
        Parse(goal.action, action);
        switch (action) {
        case Act::NpcTalk: return Do<MainQuestNpcTalkReq>(quest, goal.ref);
        case Act::FixedNpcOrderSupply:
            Obtain(goal.ref, goal.count);
            return Do<MainQuestFixedNpcOrderSupplyReq>(quest, goal.npc);
        case Act::FarmPossess: return Do<FarmAddReq>(Home()->FarmList[0]->FarmRef, MainTownRef, anywhere);
        case Act::LivestockPossess:
            return Do<LivestockBuyReq>(goal.ref, RanchFor(*Row<Blueprint::Livestock>(goal.ref))->RanchNo);
        case Act::LivestockFeedPut: return Tend(*Row<Blueprint::Livestock>(goal.ref));
        case Act::FactoryCompletePossess: return BuildFactory(goal.ref);
        case Act::FacilityCompletePossess: return BuildFacility(*Row<Blueprint::Facility>(goal.ref));
        case Act::FurnitureBuy: return BuyFurniture();
        case Act::FacilityAction: // a tutorial may have built one
            if (Home()->FacilityList.empty()) BuildFacility(*Row<Blueprint::Facility>(goal.ref));
            return Do<MainQuestFacilityActionReq>(quest, Home()->FacilityList[0]->FacilityNo);
        case Act::FieldPointPossess:
            // The scarecrow has to be owned before it can be placed.
            Do<ArtifactItemBuyReq>(scarecrow);
            return Do<FieldDecoAddReq>(scarecrow, MainTownRef, anywhere);
        case Act::InteriorPointPossess: return Furnish();
        case Act::WildAnimalKick:
            Wait();
            return Do<AnimalCollectReq>(Find(Home()->AnimalList, &Animal::AnimalRef, 1)->AnimalNo);
        case Act::WildShellfishCollect:
            Wait();
            return Do(With(&ShellfishCollectReq::ShellfishNoList, Home()->ShellfishList[0]->ShellfishNo));
        case Act::Fishing: return Fish();
        default: return Produce(goal.ref);
        }
    }

    // Checks before each piece that the quest is still open, so the test fails if fewer than three
    // pieces would already reach the goal.
    void Furnish() {
        constexpr int bed = 80001, closet = 80018, shelf = 80006;
        for (int piece : {bed, closet, shelf}) {
            EXPECT_EQ(Mine()->MainQuest->State, MainQuestState::Opened) << "all of them are needed";
            Do<DecoItemAddReq>(piece, Make<GrPos3>());
        }
    }

    void BuildFactory(int kind) {
        Do<FactoryAddReq>(kind, MainTownRef, anywhere);
        Wait();
        Do<FactoryCompleteReq>(Home()->FactoryList.back()->FactoryNo);
    }

    // Does what players do in the first tutorials, before the story begins.
    void DoFirstTutorials() {
        constexpr int wheat = 20101, cow = 5955, milk = 20111, bakery = 1012, bread = 20120, plot = 1009;
        auto home = Home();
        // A harvest comes first because the plots of a new town already carry crops. The town is
        // fetched once for the whole loop, which is enough because only the plot numbers are used.
        for (auto& farm : home->FarmList) {
            Do(With(&FarmCropCollectReq::FarmNoList, farm->FarmNo));
            auto sowing = With(&FarmCropAddReq::FarmNoList, farm->FarmNo);
            sowing->CropRef = wheat;
            Do(sowing);
        }
        // Each RanchFor call waits half an hour, so the wheat has ninety minutes to ripen before
        // it is needed as feed or material.
        for (int herd = 0; herd < 3; ++herd)
            Do<LivestockBuyReq>(cow, RanchFor(*Row<Blueprint::Livestock>(cow))->RanchNo);
        Obtain(milk, 3);
        CollectLevels();
        for (int more = 0; more < 3; ++more) Do<FarmAddReq>(plot, MainTownRef, anywhere);
        // The bakery has to be finished before the bread, because Manufacture looks for an
        // existing factory.
        BuildFactory(bakery);
        Obtain(bread, 1);
        CollectLevels();
    }

    // Rewards are collected one level at a time in rising order: with level 3 reached and reward 1
    // taken, it asks for 2 and then 3. Skipping this would stall the story, since a main quest
    // that waited for a level arrives with that level's reward.
    void CollectLevels() {
        for (auto level = Mine()->AvatarLevel; level->RewardLevel < level->Level; level = Mine()->AvatarLevel)
            Do<LevelRewardCollectReq>(level->RewardLevel + 1);
    }

    void PlayQuest(const Blueprint::MainQuest& row) {
        Do<MainQuestAcceptReq>(row.ID);
        ASSERT_FALSE(Mine()->MainQuest->Cond1) << "there is something to do";
        QuestGoal goals[] = {{Name(row.Action1), row.Action1Param1, row.Action1Param2, row.Action1Param3},
            {Name(row.Action2), row.Action2Param1, row.Action2Param2, row.Action2Param3},
            {Name(row.Action3), row.Action3Param1, row.Action3Param2, row.Action3Param3}};
        constexpr int patience = 30;
        // The limit keeps a goal that never advances from looping forever. If it runs out, the
        // quest is still open and the closing request below is refused, which throws.
        for (int tries = 0; tries < patience && Mine()->MainQuest->State == MainQuestState::Opened; ++tries) {
            auto quest = Mine()->MainQuest;
            // The finished conditions give the index of the current action: none gives 0, the
            // first gives 1, and the first two give 2. This holds because actions count only in
            // their order.
            auto& goal = goals[quest->Cond1 + quest->Cond2];
            ASSERT_TRUE(Row<Blueprint::QuestShortCut>(goal.action)) << goal.action;
            WorkOn(row.ID, goal);
            CollectLevels();
        }
        Do<MainQuestCloseReq>(row.ID);
        CollectLevels();
    }

    // Handles the three actions whose requests name the quest and stage, and leaves the rest to
    // WorkOn. Those remaining cases don't use the quest number, so 0 can stand in for it.
    void WorkOnStage(const Blueprint::TermQuestStage& stage) {
        QuestGoal goal{Name(stage.Action), stage.Param1, stage.Param2, stage.Param3};
        ASSERT_TRUE(Row<Blueprint::QuestShortCut>(goal.action)) << goal.action;
        switch (stage.Action) {
        case Blueprint::TermQuestActionType::NpcTalk:
            return Do<TermQuestStageNpcTalkReq>(stage.Group, stage.ID, goal.ref);
        case Blueprint::TermQuestActionType::FixedNpcOrderSupply:
            // The goods are put straight into the stock instead of being produced, so this step
            // uses up none of the quest's time.
            AtHome([&] { GainEvenIfFull(goal.ref, goal.count); });
            return Do<TermQuestStageFixedNpcOrderSupplyReq>(stage.Group, stage.ID, goal.npc);
        case Blueprint::TermQuestActionType::FacilityAction: {
            // Unlike in the main quests, nothing is built here: the player must already own a
            // facility of the wanted kind.
            auto facility = Find(Home()->FacilityList, &Facility::FacilityRef, goal.ref);
            return Do<TermQuestStageFacilityActionReq>(stage.Group, stage.ID, facility->FacilityNo);
        }
        default: return WorkOn(0, goal);
        }
    }

    void PlayTermQuest(int ref) {
        Do<TermQuestAcceptReq>(ref);
        constexpr int patience = 60;
        auto quest = Mine()->TermQuest;
        // Each round either works on the current stage or, once it waits for its reward, collects
        // it, and the collection leads to the next stage. Both kinds of round count against the
        // limit of 60.
        for (int tries = 0; tries < patience && quest->StageState != TermQuestStageState::RewardCollected; ++tries) {
            SCOPED_TRACE(quest->TermQuestStageRef);
            if (quest->StageState == TermQuestStageState::WaitForReward)
                Do<TermQuestStageRewardCollectReq>(ref, quest->TermQuestStageRef);
            else
                ASSERT_NO_FATAL_FAILURE(WorkOnStage(*Row<Blueprint::TermQuestStage>(quest->TermQuestStageRef)));
            quest = Mine()->TermQuest;
        }
        Do<TermQuestCloseReq>(ref);
        EXPECT_EQ(Mine()->TermQuest->QuestState, TermQuestState::ClosedSuccess) << "the next one comes another day";
    }
};

TEST_F(StoryTest, ANewPlayerReachesTheLanternFairWithNothingButTime) {
    DoFirstTutorials();
    EXPECT_EQ(Mine()->AvatarLevel->Level, 3);
    // The table runs in the order of the IDs, and the story must offer its quests in that same
    // order. A gap in experience shows up here as a quest that hasn't arrived.
    for (auto [id, row] : Table<Blueprint::MainQuest>()) {
        SCOPED_TRACE(id);
        ASSERT_EQ(Mine()->MainQuest->MainQuestRef, id) << "level " << Mine()->AvatarLevel->Level << " is too low";
        ASSERT_NO_FATAL_FAILURE(PlayQuest(*row));
    }
    EXPECT_GE(Mine()->AvatarLevel->Level, 10);
    EXPECT_LE(Mine()->AvatarLevel->Level, 11);
    EXPECT_TRUE(Mine()->SideQuest && Mine()->TermQuest);
}

TEST_F(StoryTest, ADeedCountsOnlyForTheCurrentActionOfAnAcceptedQuest) {
    constexpr int wheat = 20101;
    // This harvest comes before the quest is accepted, so it must leave Value1 at 0. It also
    // empties the plot, so that Grow starts with sowing.
    Do(With(&FarmCropCollectReq::FarmNoList, 1));
    Do<MainQuestAcceptReq>(20000);
    EXPECT_EQ(Mine()->MainQuest->Value1, 0);
    Grow(wheat);
    EXPECT_EQ(Mine()->MainQuest->Value1, 2);
    EXPECT_EQ(Mine()->MainQuest->Value2, 0) << "sowing comes second";
}

TEST_F(StoryTest, DeedsAlsoCountForSideQuestsAndInTimeForTermQuests) {
    constexpr int corn = 20102, cow = 5955;
    AtHome([] {
        AddExp(10);
        Gain(corn, 1);
        Me().SideQuest = Make<SideQuest>(21000, SideQuestState::Opened);
        Me().TermQuest = Make<TermQuest>(23000, TermQuestState::Accepted, Now() + Minutes(45), 0, 23002);
    });
    // The deadline is 45 minutes away. The first harvest comes after 30 minutes and counts 2,
    // while the second comes after 60 and adds nothing.
    Grow(corn);
    Grow(corn); // a quarter of an hour too late
    EXPECT_EQ(Mine()->TermQuest->StageValue, 2);
    auto purchase = Make<LivestockBuyReq>(cow, RanchFor(*Row<Blueprint::Livestock>(cow))->RanchNo);
    // The same request is sent four times; the side quest counts each purchase and must be ready
    // to close at the fourth, not sooner.
    for (int herd = 1; herd <= 4; ++herd) {
        auto told = Ask<LivestockBuyAck>(purchase)->SideQuestChangeList[0]->SideQuestChangeState;
        EXPECT_EQ(told->Value1, herd);
        EXPECT_EQ(told->State == SideQuestState::WaitForClose, herd == 4);
    }
}

TEST_F(StoryTest, TheTradersOfferExpiresButNotHerReward) {
    constexpr int order = 22000, wheat = 20101;
    AtHome([] {
        auto quest = Add(Me().EventQuestList, Make<EventQuest>(order, EventQuestState::Add, Now() - Hours(4)));
        quest->NpcOrder = Make<NpcOrder>(wheat, 4);
    });
    ExpectRefusal(Make<EventQuestAcceptReq>(order), "EventQuestTimeUp");
    // Only the state changes and the time stays in the past, so entering must not drop a quest
    // whose reward is still due.
    AtHome([] { Me().EventQuestList[0]->State = EventQuestState::WaitForClose; });
    Enter();
    EXPECT_EQ(ResultOf(Make<EventQuestCloseReq>(order)), "Success");
}

TEST_F(StoryTest, TheTraderIsThereWheneverThePlayerReturnsAfterDays) {
    BeOfLevel(20);
    for (int visit = 1; visit <= 3; ++visit) {
        Enter();
        EXPECT_EQ(ResultOf(Make<EventQuestSyncReq>()), "Success");
        // After two days the old offer has run out, so exactly one entry means that it was
        // replaced and not merely joined by another.
        EXPECT_EQ(Mine()->EventQuestList.size(), 1u) << visit;
        service->Skip(Days(2));
    }
}

TEST_F(StoryTest, TheTraderWaitsLongEnoughForWhatSheWants) {
    constexpr int64_t veteran = player + 1;
    service->ActAs(veteran, veteran, [] {
        CreateGrownPlayer();
        Me().Barn->BarnItemList.clear();
    });
    int wishes = 0;
    for (int visit = 0; visit < 300; ++visit) {
        service->Skip(Hours(2.1));
        service->HandleRequestFrom(veteran, veteran, *New<EventQuestSyncReq>());
        service->ActAs(veteran, veteran, [&] {
            for (auto& quest : Me().EventQuestList) {
                // Goods made in a factory must be finished one after another in less than three
                // hours: 4 pieces at 2400 seconds take 9600 of the 10800 seconds, while 5 would
                // take 12000 and fail. Goods without a recipe pass.
                auto recipe = Row<Blueprint::FactoryRecipe>(quest->NpcOrder->ItemRef);
                EXPECT_TRUE(!recipe || Seconds(quest->NpcOrder->Count * recipe->ProcessTime) < Hours(3))
                    << Text(*quest->NpcOrder);
                ++wishes;
            }
            // Clearing the list forces the next visit to bring a new wish, which is why 300 visits
            // must give exactly 300.
            Me().EventQuestList.clear();
        });
    }
    EXPECT_EQ(wishes, 300);
}

TEST_F(StoryTest, EachTermQuestCanBeDoneInTimeAndTheNextFollows) {
    AtHome([] {
        // The fixture has already entered as a new player, so the stored bags are removed before
        // the grown player is created in their place.
        DeleteStored<AvatarBag>(MyId());
        DeleteStored<TownBag>(MyId());
        CreateGrownPlayer();
        Me().MainQuest = Make<MainQuest>(20020, MainQuestState::Closed);
    });
    for (auto [id, row] : Table<Blueprint::TermQuest>()) {
        SCOPED_TRACE(id);
        ASSERT_EQ(Mine()->TermQuest->TermQuestRef, id);
        ASSERT_NO_FATAL_FAILURE(PlayTermQuest(id));
        // A quest finished early doesn't bring the next one until its playing time is over; the
        // next round's Mine() then receives the offer.
        service->Skip(Minutes(row->PlayTimeMinute));
    }
}

TEST_F(StoryTest, TermQuestsWaitForTheirLevelAndRepeat) {
    constexpr int picnic = 23000, cinema = 23010, feast = 23020, breakfast = 23030, prize = 23040, piano = 23050;
    constexpr auto closed = TermQuestState::ClosedSuccess, ignored = TermQuestState::Add,
                   accepted = TermQuestState::Accepted;
    struct Case {
        int last, level, daysSince, next;
        TermQuestState state = closed;
    };
    // Neighbouring cases mark the limits. Level 9 keeps the picnic even after nine days, while
    // level 10 brings the cinema at once. After the piano, two days change nothing and the third
    // brings the cinema again, not the picnic. A negative number of days puts the time in the
    // future, as for the accepted cinema that is still running.
    for (auto [last, level, daysSince, next, state] :
        {Case{picnic, 9, 9, picnic}, {picnic, 10, 0, cinema}, {cinema, 13, 2, cinema}, {cinema, 14, 0, feast},
            {feast, 14, 3, cinema}, {cinema, 14, 0, feast}, {feast, 17, 1, breakfast, ignored},
            {breakfast, 18, -2, breakfast}, {cinema, 18, -2, prize}, {cinema, 22, -2, cinema, accepted},
            {prize, 22, 0, piano}, {piano, 30, 2, piano}, {piano, 30, 3, cinema}}) {
        SCOPED_TRACE(Format("{0} at level {1} after {2} days", last, level, daysSince));
        service->Skip(Minutes(1));
        AtHome([=] {
            Me().MainQuest = Make<MainQuest>(20020, MainQuestState::Closed);
            Me().AvatarLevel->Level = int16_t(level);
            Me().TermQuest = Make<TermQuest>(last, state, Now() - Days(daysSince));
        });
        auto quest = Mine()->TermQuest;
        EXPECT_EQ(quest->TermQuestRef, next);
        // A newly offered quest starts as Add, while one that stays keeps its state. The check
        // works because the one case that starts as Add also expects a new quest.
        EXPECT_EQ(quest->QuestState == TermQuestState::Add, next != last);
    }
}

TEST_F(StoryTest, AQuestWaitsForItsLevelAndComesWithThatLevelsReward) {
    AtHome([] { Me().MainQuest = Make<MainQuest>(20003, MainQuestState::WaitForClose); });
    // Closing succeeds but offers nothing, because the level is still too low for 20004. Reaching
    // level 2 isn't enough either: the offer comes with the answer to collecting its reward.
    EXPECT_TRUE(OrEmpty(Ask<MainQuestCloseAck>(Make<MainQuestCloseReq>(20003))->MainQuestChangeList).empty());
    AtHome([] { AddExp(5); });
    auto offers = Ask<LevelRewardCollectAck>(Make<LevelRewardCollectReq>(2))->MainQuestChangeList;
    ASSERT_EQ(OrEmpty(offers).size(), 1u);
    EXPECT_EQ(offers[0]->MainQuestChangeAdd->MainQuestRef, 20004);
}

TEST_F(StoryTest, SkippingAStepCostsWhatIsStillMissing) {
    AtHome([] {
        Me().MainQuest = Make<MainQuest>(20000, MainQuestState::Opened);
        Me().MainQuest->Value1 = 2; // of 6
    });
    // The request names its price, one crystal for each missing unit: 6 - 2 = 4.
    EXPECT_EQ(ResultOf(Make<MainQuestSkipReq>(20000, 4)), "Success");

    constexpr int picnic = 23000, harvest = 23002;
    AtHome([] {
        Me().TermQuest = Make<TermQuest>(picnic, TermQuestState::Accepted, Now() + Minutes(5), 0, harvest);
        Me().TermQuest->StageValue = 3; // of 8
        // Exactly enough for the 8 - 3 = 5 units still missing. This request names no price, so a
        // charge for the whole stage would show up as a refusal.
        Me().AvatarMoney->Crystal = 5;
    });
    EXPECT_EQ(ResultOf(Make<TermQuestStageSkipReq>(picnic, harvest)), "Success");
}

TEST_F(StoryTest, ARejectedRequestCostsNothing) {
    constexpr int lunch = 20005, pierre = 1053, picnic = 23000;
    AtHome([] {
        Me().MainQuest = Make<MainQuest>(lunch, MainQuestState::Opened);
        Me().TermQuest = Make<TermQuest>(picnic, TermQuestState::Accepted, Now() + Minutes(5), 0, 23002);
        Me().AvatarMoney->Crystal = 7;
    });
    // Seven crystals separate the two price checks: offering 7 is the wrong price, while 8 is
    // right but can't be paid. The term quest's deadline is still five minutes away, so it can be
    // neither extended nor given up.
    const std::pair<Ref<Record>, std::string> cases[] = {
        {Make<MainQuestAcceptReq>(lunch), "BadMainQuestState"},
        {Make<MainQuestCloseReq>(lunch), "BadMainQuestState"},
        {Make<MainQuestCloseReq>(lunch + 1), "BadMainQuestRef"},
        {Make<MainQuestNpcTalkReq>(lunch, pierre), "BadMainQuestAction"},
        {Make<MainQuestFixedNpcOrderSupplyReq>(lunch, 1000), "BadNpcRef"},
        {Make<MainQuestFixedNpcOrderSupplyReq>(lunch, pierre), "UnderflowMaterial"},
        {Make<MainQuestSkipReq>(lunch, 7), "BadCostCrystal"},
        {Make<MainQuestSkipReq>(lunch, 8), "NotEnoughCrystal"},
        {Make<EventQuestSyncReq>(), "BadAvatarLevel"},
        {Make<TermQuestStageSkipReq>(picnic, 23002), "UnderflowCrystal"},
        {Make<TermQuestStageRewardCollectReq>(picnic, 23002), "BadStageState"},
        {Make<TermQuestExtendReq>(picnic), "NotYetExpired"},
        {Make<TermQuestCloseReq>(picnic), "NotYetExpired"},
    };
    // Taken once for all the cases, which run on the same state one after another. Since none may
    // change anything, their order doesn't matter.
    const auto before = State();
    for (auto& [request, result] : cases) EXPECT_EQ(ResultOf(request), result) << request->type().ShortName();
    EXPECT_EQ(State(), before);
}
}

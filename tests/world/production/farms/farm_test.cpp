// Farms, from a request to the changed field. Responses are encoded and decoded like real ones.
#include "core/audio/sound_manager.h"
#include "core/events/timer_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/jobs/job_helper.h"
#include "core/jobs/job_manager.h"
#include "features/quests/quest_manager.h"
#include "game_test.h"
#include "jobs/production/farm_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "logged_events.h"
#include "net/net_message_context.h"
#include "net/network_manager.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/farm.h"
#include "protocol/quest.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "records.h"
#include "requests/production/farm_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/prop_manage_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"
#include "world/production/farms/crop_object.h"
#include "world/production/farms/farm_controller.h"
#include "world/production/farms/farm_manager.h"
#include "world/production/farms/farm_object.h"
#include <algorithm>

namespace farms {
using namespace Orvo;

// Sends requests through the network client to a fake server that answers from a queue. A test
// queues a response, sends the request, calls Rounds until the answer has been handled, and then
// checks the plot, the events and the errors. Changes can also be applied directly, without a
// request, as if they came from someone else.
class FarmTest : public GameTest {
protected:
    static constexpr int Wheat = 3, Soil = 1;
    std::deque<Ref<Record>> responses; // from the server, in this order
    std::string sent;                  // the last request
    LoggedEvents events;

    void SetUp() override {
        auto soil = New<Blueprint::Farm>();
        soil->ID = Soil;
        soil->Exterior = "Soil";
        soil->Area = New<Orvo::GrSize>();
        soil->Area->Width = soil->Area->Height = 2;
        Table<Blueprint::Farm>().insert_or_assign(Soil, soil);
        auto wheat = New<Blueprint::Crop>();
        wheat->ID = Wheat;
        wheat->Name = "Wheat";
        Table<Blueprint::Crop>().insert_or_assign(Wheat, wheat);
        auto& rules = *BlueprintStorage::Const;
        rules.WaterCoolTimeMin = Minutes(30);
        rules.MaxWaterCount = 5;
        rules.MaxWaterTownCount = 3;

        auto& net = NetworkManager::Instance();
        // The clock starts at minute 1000, and CropState lets crops ripen at minute 1060, so a
        // sown crop has an hour to go.
        net.UpdateServerTime(DateTime() + Minutes(1000));
        // Takes the next response without looking at the request, so a response has to be queued
        // before anything is sent. A null entry stands for a request that gets no answer.
        net.Client(TSocketType::TS).UseFakeServer([this](const Record& request) {
            sent = Text(request);
            auto response = responses.front();
            responses.pop_front();
            return response;
        });
        JobManager::Instance().Awake();
        SoundManager::Instance().Awake();
        WidgetManager::Instance().Start();
        GameManager->applicationFocusedAt = {}; // long ago, so that timers run
        EnterTown(100);
    }

    // Replaces the town, the resident and the player, who has the ID 42 and two buckets. Plot 9
    // belongs to area 200, so it is in the data but must not be shown.
    void EnterTown(int townRef) {
        DataManager::Instance().Town = New<TownData>();
        DataManager::Instance().Town->TownRefID = townRef;
        DataManager::Instance().Resident = New<ResidentData>();
        DataManager::Instance().NewMyAvatar(42);
        DataManager::Instance().MyAvatar->WaterBucket = Buckets(2);
        auto farms = New<List<Ref<Farm>>>();
        for (int no : {7, 8, 9}) {
            auto farm = New<Farm>();
            farm->FarmNo = no;
            farm->FarmRef = Soil;
            farm->TownRef = no == 9 ? 200 : townRef;
            farm->Pos = New<GrPos>();
            farm->Pos->X = int16_t(no);
            farms.push_back(farm);
        }
        Jobs::SetFarmData(farms);
        Jobs::ApplyFarm();
    }

    // Delivers responses first, then runs timers and one frame of 0.1 s, so what a response starts
    // can go on in the same round.
    void Rounds(int n = 3) {
        while (n--) {
            NetworkManager::Instance().Update();
            TimerManager::Instance().Update();
            Scene::RunFrame(0.1f);
        }
    }

    // The time of the last update is now, so the next bucket is due a full cooling time, 30
    // minutes, later.
    static Ref<FarmWaterBucketInfo> Buckets(int count) {
        auto b = New<FarmWaterBucketInfo>();
        b->FarmWaterBucketCount = int16_t(count);
        b->FarmWaterBucketLastUpdateAt = ServerClock->Now();
        return b;
    }

    // Builds the change that the server sends for a plot. A cropRef of 0 means bare soil, and a
    // helper of 0 means that nobody has watered it.
    static List<Ref<FarmChangeBase>> CropState(int farmNo, int cropRef, int64_t helper = 0) {
        auto change = New<FarmChangeBase>();
        auto state = change->FarmChangeCropState = New<FarmChangeCropState>();
        state->FarmNo = farmNo;
        state->CropRef = cropRef;
        state->GrowAt = DateTime() + Minutes(1060);
        state->Helper = New<AvatarBaseInfo>();
        state->Helper->AvatarID = helper;
        return {change};
    }

    static List<Ref<FarmChangeBase>> Removal(int farmNo) {
        auto change = New<FarmChangeBase>();
        change->FarmChangeRemove = New<FarmChangeRemove>();
        change->FarmChangeRemove->FarmNo = farmNo;
        return {change};
    }

    // Queues the response and returns the same object, so the test can still fill in its fields
    // before the request is sent.
    template<class T> Ref<T> QueueResponse(FarmResult result = FarmResult::Success) {
        auto ack = New<T>();
        ack->Result = result;
        responses.push_back(ack);
        return ack;
    }

    static Ref<FarmController> Ctrl(int farmNo) { return FarmManager::Instance().Ctrls.GetOrNull(farmNo); }

    // Applies the change through the jobs directly, so no response is used up and no request is
    // recorded.
    Ref<FarmController> SownPlot() {
        JobHelper::Run(Jobs::ApplyFarmChange(CropState(7, Wheat)));
        return Ctrl(7);
    }

    // The first function returns progress in the main quest, as a response contains it. The second one returns the
    // event logged for it.
    static List<Ref<MainQuestChangeBase>> QuestProgress() {
        QuestManager::Instance().MainQuestData = New<MainQuestData>();
        QuestManager::Instance().MainQuestData->QuestRef = New<Blueprint::MainQuest>();
        auto progress = New<MainQuestChangeBase>();
        progress->MainQuestChangeState = New<MainQuestChangeState>();
        return {progress};
    }
    // The source is the name of the request that caused the progress; the numbers are 0 because
    // QuestProgress leaves those fields unset.
    static std::string ProgressHeardOf(const std::string& action) {
        return "MainQuestChanged SourceRef:" + action + ",QuestRef:0,State:Add,Cond1:0,Cond2:0,Cond3:0";
    }
};

TEST_F(FarmTest, OnlyPlotsOfTheCurrentAreaAreShown) {
    EXPECT_TRUE(Ctrl(8));
    EXPECT_FALSE(Ctrl(9));
}

TEST_F(FarmTest, ASownCropIsOnItsPlotBeforeTheCallerIsNotified) {
    auto plot = Ctrl(7);
    plot->EnsureModelLoaded();
    auto soil = plot->GetSceneObject()->Find("Soil");
    EXPECT_TRUE(soil->Find("off")->ActiveSelf());
    auto sowing = QueueResponse<FarmCropAddAck>();
    sowing->FarmChangeList = CropState(7, Wheat);
    sowing->MainQuestChangeList = QuestProgress();
    std::string heard;
    // The handler records the result only if the crop is already on the plot, so a notification
    // that comes before the change would show up as "too early".
    NetworkHelper::SendFarmCropAdd(nullptr, Wheat, {7})->Then([&](std::string result) {
        heard = plot->Crop ? result : "too early";
    });
    // Sending alone changes nothing; the crop appears with the response.
    EXPECT_FALSE(plot->Crop);
    Rounds();
    EXPECT_EQ(sent, "{FarmNoList: [7], CropRef: 3}");
    EXPECT_EQ(heard, "Success");
    EXPECT_EQ(plot->Crop->object->position, plot->Object->object->position);
    EXPECT_TRUE(soil->Find("on")->ActiveSelf());
    EXPECT_FALSE(plot->Crop->IsHelpCueVisible()) << "nobody is asked for help in the player's own town";
    EXPECT_EQ(events.Take(), Texts{ProgressHeardOf("FarmCropAdd")});
}

TEST_F(FarmTest, AVisitorsWateringLocksThePlotUntilItsChangeArrives) {
    auto plot = SownPlot(), other = Ctrl(8);
    JobHelper::Run(Jobs::ApplyFarmChange(CropState(8, Wheat)));
    // A home other than the current town makes the player a visitor, who sees cues on plots that
    // need water.
    DataManager::Instance().MyAvatar->HomeTownID = 5; // a visitor
    FarmManager::Instance().InitWaterObject();
    EXPECT_TRUE(plot->Crop->IsHelpCueVisible());
    auto water = QueueResponse<FarmCropWaterAck>();
    // Helper 42 is the player, so this is the change that belongs to the request. The change by
    // helper 43 below comes first and must leave the lock alone.
    water->FarmChangeList = CropState(7, Wheat, /*helper=*/42);
    water->FarmWaterBucketInfo = Buckets(1);
    std::string heard;
    ASSERT_TRUE(plot->TryLock());
    // Unlock is registered before Then, and the handler checks that the plot is already free when
    // it is called.
    NetworkHelper::SendFarmCropWater(7, {})->Unlock(plot)->Then(
        [&](std::string result) { heard = plot->IsLocked() ? "still locked" : result; });
    JobHelper::Run(Jobs::ApplyFarmChange(CropState(7, Wheat, /*helper=*/43)));
    EXPECT_TRUE(plot->IsLocked()) << "a friend's watering doesn't unlock it for the player";
    Rounds();
    EXPECT_EQ(heard, "Success");
    EXPECT_FALSE(plot->Crop->IsHelpCueVisible());
    EXPECT_TRUE(other->Crop->IsHelpCueVisible()) << "one bucket is left, and no request is pending";
    EXPECT_EQ(GameManager->Scene->OutdoorMarkGroup->Children().size(), 1u) << "the helper's picture";
    EXPECT_EQ(DataManager::Instance().MyAvatar->WaterBucket->FarmWaterBucketCount, 1);
}

TEST_F(FarmTest, AHarvestLeavesBareSoil) {
    JobHelper::Run(Jobs::ApplyFarmChange(CropState(7, Wheat, /*helper=*/42)));
    auto plot = Ctrl(7);
    plot->EnsureModelLoaded();
    auto harvest = QueueResponse<FarmCropCollectAck>();
    harvest->FarmChangeList = CropState(7, 0);
    // An entry with none of its changes set must be accepted without stopping the harvest.
    harvest->BarnChangeList = {New<BarnChangeBase>()};
    harvest->MainQuestChangeList = QuestProgress();
    auto request = NetworkHelper::SendFarmCropCollect(nullptr, {7}, {});
    Rounds();
    EXPECT_TRUE(request->HasSucceeded());
    EXPECT_FALSE(plot->Crop);
    // With the crop gone, the soil shows its "off" look again, as before the sowing.
    EXPECT_TRUE(plot->GetSceneObject()->Find("Soil/off")->ActiveSelf());
    EXPECT_TRUE(GameManager->Scene->OutdoorMarkGroup->Children().empty()) << "the helper's picture has gone, too";
    EXPECT_EQ(events.Take(), Texts{ProgressHeardOf("FarmCropCollect")});
}

TEST_F(FarmTest, ARejectedWateringIsExplainedAndUnlocksThePlot) {
    auto plot = Ctrl(7);
    QueueResponse<FarmCropWaterAck>(FarmResult::BadGrowAt);
    ASSERT_TRUE(plot->TryLock());
    // Unlock has to work for a failed result too, or the plot would stay blocked after a rejected
    // request.
    NetworkHelper::SendFarmCropWater(7, {})->Unlock(plot);
    Rounds();
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_CropAlreadyGrown");
    EXPECT_FALSE(plot->IsLocked());
}

TEST_F(FarmTest, AResultWithoutItsOwnAlertIsLogged) {
    QueueResponse<FarmMoveAck>(FarmResult::BadFarmNo);
    NetworkHelper::SendFarmMove(7, New<GrPos>());
    Rounds();
    // A result that has no alert for the player ends up as a warning event and as one logged
    // error.
    EXPECT_TRUE(events.Take().at(0).starts_with("PacketWarning Msg:BadFarmNo,"));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(FarmTest, AResponseAfterThePlotWasRemovedStillCallsItsHandler) {
    // This pointer doesn't keep the controller alive and becomes empty when the plot is removed.
    // The handler gets its own copy and must still be called.
    Ptr<FarmController> farm = Ctrl(7);
    auto water = QueueResponse<FarmCropWaterAck>();
    water->FarmChangeList = CropState(7, Wheat, 42);
    bool called = false;
    NetworkHelper::SendFarmCropWater(7, {})->Then([&, farm] {
        called = true;
        EXPECT_FALSE(farm);
    });
    JobHelper::Run(Jobs::ApplyFarmChange(Removal(7)));
    Rounds();
    EXPECT_TRUE(called);
    // The late response speaks of a sown plot 7, but it must not bring the removed plot back into
    // the data.
    EXPECT_FALSE(DataManager::Instance().Farms.contains(7));
}

TEST_F(FarmTest, AResponseAfterTheTownWasUnloadedOnlyUnlocksThePlot) {
    QueueResponse<FarmCropFinishNowAck>()->FarmChangeList = CropState(8, Wheat);
    auto plot = Ctrl(8);
    plot->TryLock();
    NetworkHelper::SendFarmCropFinishNow(8, Wheat, 5)->Unlock(plot);
    // The request is still under way. Its response carries a crop for plot 8, which must not be
    // shown in the unloaded town, yet the lock that the player holds has to be released.
    FarmManager::Instance().UnloadTown(/*switchTown=*/false);
    Rounds();
    EXPECT_FALSE(plot->IsLocked());
    EXPECT_FALSE(plot->Loaded);
    EXPECT_EQ(GameManager->Scene->OutdoorPropGroup->Children().size(), 0u);
}

TEST_F(FarmTest, HandlersOfAContextRunInOrder) {
    struct {
        FarmResult result;
        // The order that is expected of the handlers: the one for the special case first, then the
        // general failure, then the one for any result.
        Texts told;
    } cases[] = {
        {FarmResult::Success, {"success", "then Success"}},
        {FarmResult::UnderflowCrystal, {"shop", "failure UnderflowCrystal", "then UnderflowCrystal"}},
        {FarmResult::BadCropRef, {"failure BadCropRef", "then BadCropRef"}},
    };

    for (auto& c : cases) {
        QueueResponse<FarmCropFinishNowAck>(c.result);
        Texts told;
        auto gone = SceneObject::Create("screen");
        auto context = NetworkHelper::SendFarmCropFinishNow(7, Wheat, 5)
                           ->OnSuccess([&] { told.push_back("success"); })
                           ->OnUnderflowCrystal([&] { told.push_back("shop"); })
                           ->OnCatch("UnderflowCrystal", gone, [&] { told.push_back("never"); })
                           ->OnFailure([&](std::string r) { told.push_back("failure " + r); })
                           ->Then([&](std::string r) { told.push_back("then " + r); });
        DestroyNow(gone);
        // A job pushed before the response arrives has to run before the handlers, hence the
        // "before" added to each expected list.
        JobHelper::Push([&] { told.push_back("before"); });
        // The routine ends when the context is finished; until then each step is followed by one
        // round of network, timers and frame.
        Routine wait = context->ToRoutine();
        while (wait.Step()) Rounds(1);
        TakeErrors(); // results without their own alerts are logged
        // The comparison gives 1 for BadCropRef and 0 otherwise. The missing crystals have a
        // handler of their own, so they cause no warning.
        EXPECT_EQ(events.Take().size(), c.result == FarmResult::BadCropRef) << "a warning if no handler catches it";
        c.told.insert(c.told.begin(), "before");
        EXPECT_EQ(told, c.told);
    }
}

TEST_F(FarmTest, LostAndMalformedResponsesLeaveNothingBehind) {
    struct Screen : Component { // refers to the context whose handlers refer to the screen
        // The screen keeps the context and the context's handlers refer to the screen, which forms
        // a circle that must not keep either of them alive for good.
        Ref<NetMessageContext> pending;
        int done = 0;

        void Finish() {
            pending = NetworkHelper::SendFarmCropFinishNow(7, Wheat, 5)->Unlock(Ctrl(7))->Then([SELF](std::string) {
                ++done;
            });
        }
    };

    auto screen = SceneObject::Create("screen")->Add<Screen>();
    auto send = [&](Ref<Record> response) {
        responses.push_back(response);
        Ctrl(7)->TryLock();
        screen->Finish();
        Rounds();
    };
    // An answer of the wrong type ends the request as a failure: the plot is unlocked, the handler
    // runs once and an error is logged.
    send(New<FarmMoveAck>());
    EXPECT_FALSE(Ctrl(7)->IsLocked());
    EXPECT_EQ(screen->done, 1);
    EXPECT_EQ(TakeErrors().size(), 1u) << "a response of another type is logged, and counts as a failure";
    // Without an answer the request stays pending, and so does the lock. Closing the connection
    // then releases the lock but doesn't call the handler, so the count stays at 1.
    send(nullptr);
    EXPECT_TRUE(Ctrl(7)->IsLocked()) << "the response can still arrive";
    NetworkManager::Instance().Client(TSocketType::TS).Close();
    EXPECT_FALSE(Ctrl(7)->IsLocked());
    EXPECT_EQ(screen->done, 1);
}

TEST_F(FarmTest, AVisitorSeesHelpCuesAsLongAsThereAreBuckets) {
    SownPlot();
    DataManager::Instance().MyAvatar->HomeTownID = 5; // a visitor
    auto& manager = FarmManager::Instance();
    // Watering for others is permitted from level 5, so there is no cue until the player reaches
    // it and the event is handled.
    AddRow<Blueprint::ActionPermit>(1, "'Action':'Chinese_Help_FarmWater','Level':5");
    manager.InitWaterObject();
    EXPECT_FALSE(Ctrl(7)->Crop->IsHelpCueVisible());
    DataManager::Instance().MyAvatar->Level = 5;
    auto& happenings = WorldEventManager::Instance();
    happenings.Awake();
    happenings.SendEvent(E_WORLD_EVENT::PLAYER_LEVEL_UP, {int16_t(5)});
    happenings.FlushEvents();
    EXPECT_TRUE(Ctrl(7)->Crop->IsHelpCueVisible());

    // A locked plot counts as a bucket in use. With two buckets and two locked plots nothing is
    // left, so the cue goes.
    Ctrl(7)->TryLock();
    Ctrl(8)->TryLock(); // both buckets are in use
    manager.InitWaterObject();
    EXPECT_FALSE(Ctrl(7)->Crop->IsHelpCueVisible());
    // Spawning the plot again builds its crop anew, and the new cue has to respect the empty
    // buckets as well.
    Ctrl(7)->Despawn();
    Ctrl(7)->Spawn();
    EXPECT_FALSE(Ctrl(7)->Crop->IsHelpCueVisible()) << "even if the player has been in a house";
    EXPECT_TRUE(manager.IsTimerSet());
    // 30 minutes are exactly one cooling time, so the timer is due, refills one bucket and shows
    // the cue again.
    NetworkManager::Instance().UpdateServerTime(ServerClock->Now() + Minutes(30));
    Rounds();
    EXPECT_TRUE(Ctrl(7)->Crop->IsHelpCueVisible()) << "a bucket has been refilled";

    DataManager::Instance().MyAvatar->WaterBucket = Buckets(0);
    manager.InitWaterObject();
    EXPECT_TRUE(manager.IsTimerSet());
    // Unloading the town clears its timers, and the manager must notice that its own is gone, or
    // it would not set a new one.
    TimerManager::Instance().UnloadTown(true);
    EXPECT_FALSE(manager.IsTimerSet()) << "the next town gets its own timer";
    manager.InitWaterObject(); // the game can end before the timer is due
}

TEST_F(FarmTest, TheNewestPlotIsFoundBeforeItsNeighbour) {
    for (int no : {11, 12, 13}) {
        auto data = New<FarmData>();
        data->Set(no, Soil, 100);
        FarmManager::Instance().Spawn(data);
    }
    FarmManager::Instance().Despawn(7);
    FarmManager::Instance().Despawn(8);
    // Returns the numbers of the matching plots in the order in which the manager finds them; the
    // count serves as a yes or no.
    auto found = [](std::vector<int> wanted) {
        std::vector<int64_t> v;
        for (auto& c :
            FarmManager::Instance().FindAll({}, [&](auto& c) { return std::ranges::count(wanted, c->Data->FarmID); }))
            v.push_back(c->Data->FarmID);
        return v;
    };
    // The order follows neither the numbers nor the time of spawning: 11, then 13, then 12. The
    // smaller sets check that leaving plots out doesn't change the order of the rest.
    EXPECT_EQ(found({11, 12, 13}), (std::vector<int64_t>{11, 13, 12}));
    EXPECT_EQ(found({12, 13}), (std::vector<int64_t>{13, 12}));
    EXPECT_EQ(found({11, 13}), (std::vector<int64_t>{11, 13}));
    EXPECT_EQ(found({13}), std::vector<int64_t>{13});
}
}

// What all requests have in common, tested with one of them. Two others handle rejections in their own way.
#include "features/rewards/reward_test.h"
#include "logged_events.h"
#include "platform/eventlog/production_events.h"
#include "platform/eventlog/town_events.h"
#include "protocol/achievement.h"
#include "protocol/farm.h"
#include "requests/avatar/level_reward_requests.h"
#include "requests/request_helper.h"

namespace request_frame_test {
using namespace NetworkHelper;
using namespace Orvo;

class RequestFrameTest : public RewardTest {
protected:
    Texts told;

    SentRequest<FarmCropWaterAck> Water(FarmResult result) {
        Sample::RespondTo<FarmCropWaterReq>([result](auto&) {
            auto ack = New<FarmCropWaterAck>();
            ack->Result = result;
            ack->MoneyChangeList = Coins(130, 30);
            return ack;
        });
        return Send<FarmCropWaterAck>(New<FarmCropWaterReq>(), [](auto ack, auto& jobs) {
            jobs.ApplyAssets(ack->MoneyChangeList);
            jobs.Log(Analytics::OnFarmCropWater, int64_t(7));
            jobs.Log(Analytics::OnSiloItemBuyNow);
        });
    }
    std::string Alert() const { return std::exchange(WidgetManager::Instance().lastWarningMessage, ""); }
    Action<std::string> TellWhatThePlayerHasSeen() {
        return [this](std::string result) { told = {result, std::to_string(me->Money->Coin()), Alert()}; };
    }
};

TEST_F(RequestFrameTest, TheCallbackComesLastWhateverTheResult) {
    struct {
        FarmResult result;
        Texts told;
    } cases[] = {{FarmResult::UnderflowCrystal, {"UnderflowCrystal", "100", "Alert_NotEnoughCrystal"}},
        {FarmResult::OverflowStorage, {"OverflowStorage", "100", ""}},
        {FarmResult::BadGrowAt, {"BadGrowAt", "100", "Alert_CropAlreadyGrown"}},
        {FarmResult::Success, {"Success", "130", ""}}};
    for (auto& c : cases) {
        Water(c.result)
            .Ignore(FarmResult::OverflowStorage)
            .AlertInfo(FarmResult::BadGrowAt, "Alert_CropAlreadyGrown")
            ->Then(TellWhatThePlayerHasSeen());
        DeliverResponses();
        EXPECT_EQ(told, c.told);
    }
}

TEST_F(RequestFrameTest, ACallerThatHandlesAResultPreventsTheWarning) {
    Water(FarmResult::UnderflowCrystal)->OnUnderflowCrystal(Action<>([&] { told.push_back("caught"); }));
    DeliverResponses();
    EXPECT_EQ(told, Texts{"caught"});
    EXPECT_EQ(Alert(), "");
    Water(FarmResult::UnderflowCrystal)->Then([&](auto) { told.push_back("then" + Alert()); });
    DeliverResponses();
    EXPECT_EQ(told.back(), "thenAlert_NotEnoughCrystal");
    Water(FarmResult::UnderflowCrystal)
        .OnResult(FarmResult::UnderflowCrystal, [&] { told.push_back("by the request"); })
        ->Then([&](auto) { told.push_back("then" + Alert()); });
    DeliverResponses();
    EXPECT_EQ(told, (Texts{"caught", "thenAlert_NotEnoughCrystal", "by the request", "then"}));
    EXPECT_EQ(Alert(), "");
}

TEST_F(RequestFrameTest, TheLogContainsWhatTheResponseHasChanged) {
    LoggedEvents events;
    Water(FarmResult::Success);
    DeliverResponses();
    EXPECT_EQ(events.Take(), (Texts{"CoinChanged SourceRef:FarmCropWater,Delta:30,Total:130,ResidentID:7",
                                 "CoinChanged SourceRef:SiloItemBuyNow,Delta:30,Total:130"}));
}

TEST_F(RequestFrameTest, ChangesFindTheirJobByTheirTypeAndAMissingJobIsLogged) {
    ResponseJobs().ApplyChanges(List<Ref<FarmChangeBase>>(), Coins(5, -95));
    JobHelper::Push(Jobs::ReportMissingChangeJob(typeid(Jobs::ChangeKind<FarmChangeBase>)));
    RunFrames(3);
    EXPECT_EQ(me->Money->Coin(), 5);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "FarmChangeBase", testing::PrintToString(TakeErrors()));
}

TEST_F(RequestFrameTest, ALevelsRewardIsRequestedOnlyOnce) {
    Sample::RespondTo<LevelRewardCollectReq>(
        [](auto&) { return MakeRecord<LevelRewardCollectAck>("'Result':'BadRewardLevel'"); });
    SendLevelRewardCollect(5, 5);
    SendLevelRewardCollect(5, 6);
    SendLevelRewardCollect(5, 7);
    DeliverResponses();
    DeliverResponses();
    EXPECT_EQ(sent, Texts{"Orvo.LevelRewardCollectReq {Level: 6}"});
    EXPECT_EQ(me->RewardLevel, 5);
    EXPECT_EQ(Alert(), "") << "a rejection shows no warning";
}

TEST_F(RequestFrameTest, ARejectedTutorialSaveIsOnlyLoggedAndCallersContinue) {
    me->Tutorial = MakeRecord<Tutorial>("'TutorialRef':3012");
    auto save = [&](TutorialResult result, TutorialState state) {
        Sample::RespondTo<TutorialSaveReq>([=](auto&) {
            auto ack = New<TutorialSaveAck>();
            ack->Result = result;
            ack->MoneyChangeList = Coins(110, 10);
            return ack;
        });
        SendTutorialSave(0, state)->Then(
            [&, state] { told.push_back(Name(state) + std::to_string(me->Money->Coin())); });
        DeliverResponses();
    };
    save(TutorialResult::BadTutorialState, TutorialState::Opened);
    save(TutorialResult::BadTutorialState, TutorialState::Closed);
    save(TutorialResult::Success, TutorialState::Add);
    EXPECT_EQ(told, (Texts{"Opened100", "Closed100", "Add110"}));
    EXPECT_EQ(sent.back(), "Orvo.TutorialSaveReq {TutorialRef: 3012, State: Add}");
    EXPECT_EQ(Alert(), "");
    EXPECT_EQ(TakeErrors().size(), 2u);
}
}

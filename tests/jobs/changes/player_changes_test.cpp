// The jobs for the player's profile, mail, missions, achievements and events.
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/jobs/change_job.h"
#include "features/rewards/magnets/badge_magnets.h"
#include "features/rewards/reward_test.h"
#include "jobs/avatar/skill_jobs.h"
#include "jobs/changes/non_asset_jobs.h"
#include "jobs/quests/daily_mission_jobs.h"
#include "jobs/social/mail_jobs.h"
#include "protocol/achievement.h"
#include "protocol/craft.h"
#include "protocol/event.h"
#include "protocol/gacha.h"
#include "protocol/goal_event.h"
#include "protocol/login.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "state/avatar/character_appearence_data.h"
#include "state/events/achieve_event_data.h"
#include "state/events/avatar_event_data.h"
#include "state/events/item_event_data.h"
#include "state/events/multi_collect_data.h"

namespace player_changes_test {
using namespace Orvo;
using Blueprint::Socket;

// Writes the server's changes as short record texts, runs them through the real jobs and compares
// the player's data afterwards. The texts of one call form one batch and take effect in the order
// given, so a later change can build on an earlier one or replace it.
class PlayerChangesTest : public RewardTest {
protected:
    PlayerChangesTest() { GameManager->applicationFocusedAt = {}; } // long ago, so that timers run

    // The job runs to its effect before this returns, so a test can check the data on the next
    // line. The change type can't be deduced from the texts and has to be named in the call.
    template<class Change> static void Apply(const Texts& changes) {
        JobHelper::Run(Jobs::ApplyChanges(MakeRecords<Change>(changes)));
    }
    // The counterpart of Apply for changes that travel in NonAssetArgs, such as those for mail and
    // daily missions.
    template<class Change> static void ApplyOthers(const Texts& changes) {
        JobHelper::Run(Jobs::ApplyNonAssets(NonAssetArgs::New(MakeRecords<Change>(changes))));
    }
    // Moving the clock alone starts nothing: the timers are updated by hand, and the frames after
    // that let the jobs run which they may have started.
    static void Wait(TimeSpan span) {
        LocalClock::Set(LocalClock::Now() + span);
        TimerManager::Instance().Update();
        RunFrames(2);
    }
    // Each event gets the same ID 7, even when a test lists several kinds of them. A change must
    // therefore find its event by type as well as by number. Setting the ID after the insertion is
    // fine because the list and the caller share one object.
    template<class Event> Ref<Event> Listed(Ref<Event> event) {
        me->AvatarEventData->EventList.push_back(event);
        event->EventID = 7;
        return event;
    }
    // Makes a listed event whose definition has a single empty step. The definition's type is
    // taken from the event's own Data member, so one helper serves several kinds of events. The
    // last argument is null because the player has no progress yet.
    template<class Event> Ref<Event> Ladder() {
        using Definition = std::remove_reference_t<decltype(*Event::Data)>;
        return Listed(New<Event>(PayEventType::GoalItemEvent, MakeRecord<Definition>("'StepList':[{}]"), nullptr));
    }
};

TEST_F(PlayerChangesTest, AnOutfitChangesOnlyItsOwnSockets) {
    auto& looks = *me->Appearence;
    // The second basic change names no HeadAccRef, which takes off 10400, while 10301 and 10501
    // replace 10300 and 10500. Hair 10100 from the first change has to survive both basic changes
    // and the beauty change.
    Apply<OutfitChangeBase>({"'OutfitChangeOrigin':{'Gender':'Female','HairRef':10100,'SkinColorRef':2}",
        "'OutfitChangeBasic':{'BodyRef':10300,'HeadAccRef':10400,'BodyAccRef':10500}",
        "'OutfitChangeBasic':{'BodyRef':10301,'BodyAccRef':10501}",
        "'OutfitChangeBeauty':{'FaceRef':10200,'HairColorRef':3}"});
    EXPECT_EQ(looks.Gender, Blueprint::Gender::Female);
    EXPECT_EQ(looks.HairColorRefID, 3);
    for (int worn : {10100, 10200, 10301, 10501}) EXPECT_TRUE(looks.IsEquipped(worn)) << worn;
    EXPECT_FALSE(looks.Outfit[Socket::HeadAcc]);
}

TEST_F(PlayerChangesTest, CountersOfTheProfileTakeTheServersValues) {
    me->TokenList[Blueprint::TokenType::Lemur] = New<AvatarToken>();
    Apply<AvatarTokenChangeBase>({"'AvatarTokenChangeCount':{'TokenType':'Lemur','TokenCount':2}"});
    Apply<AvatarNicknameChangeBase>({"'AvatarNicknameChangeCount':{'NewNicknameChangeCount':3}"});
    Apply<MultiCollectChangeBase>({"'MultiCollectChangeState':{'EndAt':'2026-01-01 12:00:00'}"});
    // Both changes concern the same skill and must share one entry. The level change brings its
    // own experience, which replaces the earlier value: 90 becomes 4, not 94.
    Jobs::ApplySkillChange(MakeRecords<SkillChangeBase>({"'SkillChangeExp':{'SkillType':'Tree','NewExp':90}",
        "'SkillChangeLevel':{'SkillType':'Tree','NewLevel':2,'NewExp':4}"}));
    EXPECT_EQ(me->TokenList[Blueprint::TokenType::Lemur]->TokenCount, 2);
    EXPECT_EQ(me->NicknameChangeCount, 3);
    // The change names no key of its own, so its date is looked up under the default one.
    EXPECT_NE(me->MultiCollects->Get({}), DateTime());
    ASSERT_EQ(me->AvatarSkills.size(), 1u);
    EXPECT_EQ(Text(*me->AvatarSkills[0]), "{SkillType: Tree, SkillLevel: 2, SkillExp: 4}");
}

TEST_F(PlayerChangesTest, APenaltyIsReportedOnlyWhenItCrossesTheThreshold) {
    // The threshold lies between 99 and 100. Going from 99 to 100 reports the loss, going on to
    // 150 stays on the same side and is silent, and the return to 99 reports the recovery.
    for (auto [points, alert] :
        {std::pair(99, ""), {100, "CreditPoint_info_down"}, {150, ""}, {99, "CreditPoint_info_up"}}) {
        Apply<PenaltyChangeBase>({"'PenaltyChangePoint':{'PenaltyPoint':" + std::to_string(points) + "}"});
        // Taking the message out and leaving an empty one keeps a warning from being counted again
        // in the next round.
        EXPECT_EQ(std::exchange(WidgetManager::Instance().lastWarningMessage, ""), alert) << points;
        EXPECT_EQ(me->PenaltyPoint.Get(), points);
    }
}

TEST_F(PlayerChangesTest, NewMailFliesAndRemovedMailDisappearsWithItsDuplicates) {
    // Starts at -1 to make up for the call that comes with the subscription itself. The batch of
    // additions and the batch of removals then bring it to 2.
    int stamps = -1;
    me->MailBox->UpdatedAt.Subscribe(hud, [&](auto) { ++stamps; });
    auto added = NonAssetArgs::New();
    added->Set(Vec2(), MakeRecords<MailChangeBase>({"'MailChangeAdd':{'NewMail':{'MailNo':1}}",
                           "'MailChangeAdd':{'NewMail':{'MailNo':2}}", "'MailChangeAdd':{'NewMail':{'MailNo':1}}"}));
    JobHelper::Run(Jobs::ApplyNonAssets(added));
    // Mail 1 was added twice and flies twice, so duplicates aren't filtered out on arrival.
    EXPECT_EQ(InFlight<MagnetMailBox>().size(), 3u);
    // Number 1 takes away both copies of that mail, and number 9, which isn't in the box, is
    // passed over. Mail 2 is all that remains.
    ApplyOthers<MailChangeBase>({"'MailChangeRemove':{'RemovedMailNoList':[1,9]}"});
    ASSERT_EQ(me->MailBox->Items.size(), 1u);
    EXPECT_EQ(me->MailBox->Items[0]->MailNo, 2);
    EXPECT_EQ(stamps, 2);

    me->SocialMailBox->Items.push_back(MakeRecord<SocialMail>("'SocialMailNo':4"));
    ApplyOthers<SocialMailChangeBase>({"'SocialMailChangeRemove':{'RemovedSocialMailNoList':[4]}"});
    EXPECT_TRUE(me->SocialMailBox->Items.empty());
}

TEST_F(PlayerChangesTest, AMailBoxIsFetchedOnceShortlyAfterItExpires) {
    auto box = New<AvatarMail>();
    for (auto untilThen : {Seconds(30), Minutes(1)}) { // the second response comes before the first one expires
        box->WillUpdateAt = ServerClock->Now() + untilThen;
        // The later expiry replaces the earlier one. If the timer for 30 seconds were still
        // running, a request would show up within the 61 seconds below.
        JobHelper::Run(Jobs::ApplyMail(box));
    }
    // A null response must leave the planned request alone, which still goes out below.
    JobHelper::Run(Jobs::ApplyMail(nullptr));
    // The box expires after 60 seconds, but at 61 nothing has been sent yet. The request follows
    // in the next second, so there is a short delay after the expiry.
    Wait(Seconds(61));
    EXPECT_EQ(sent, Texts());
    Wait(Seconds(1));
    EXPECT_EQ(sent, Texts{"Orvo.MailReq {}"});
    // The request holds the lock of the mailbox, and the lock is free again once the response has
    // been delivered.
    EXPECT_TRUE(me->MailBox->IsLocked());
    // The box needs a new expiry in the future here, or else the old one would have passed already
    // and could cause another request.
    box->WillUpdateAt = ServerClock->Now() + Minutes(1);
    JobHelper::Run(Jobs::ApplyMail(box));
    DeliverResponses();
    EXPECT_FALSE(me->MailBox->IsLocked());
    Wait(Seconds(1));
    EXPECT_EQ(sent.size(), 1u) << "the mail is requested only once";

    ASSERT_TRUE(me->MailBox->TryLock()); // the player is collecting mail right now
    // One second of the new minute has passed, so this goes to 63 seconds, beyond both the expiry
    // and the delay.
    Wait(Seconds(62));
    EXPECT_EQ(sent.size(), 2u) << "it is fetched nevertheless";
}

TEST_F(PlayerChangesTest, DailyMissionsAreRequestedWhenThereAreNoneAndWhenTheyExpire) {
    // Counts this one request by its text, because requests for mail can land in the same list.
    auto timesAsked = [this] { return std::ranges::count(sent, "Orvo.DailyMissionAddReq {}"); };
    me->Level = 4;
    JobHelper::Run(Jobs::DailyMissionAddJob());
    EXPECT_EQ(timesAsked(), 0) << "the level is too low";
    // Level 5 is the first that gets missions, as level 4 was refused just above.
    me->Level = 5;
    JobHelper::Run(Jobs::DailyMissionAddJob());
    DeliverResponses();
    DeliverResponses(); // to the request for mail, which the last missions may have sent
    // The new set has neither lines nor an expiry. Taking that for a reason to ask again would
    // start an endless exchange with a server that has nothing to give.
    ApplyOthers<DailyMissionChangeBase>({"'DailyMissionChangeAdd':{'NewDailyMission':{}}"});
    EXPECT_EQ(timesAsked(), 1) << "an empty set isn't requested again and again";

    ApplyOthers<DailyMissionChangeBase>({"'DailyMissionChangeAdd':{'NewDailyMission':{'ExpireAt':'0001-01-02 "
                                         "00:00:00','LineList':[{'DailyMissionLineRef':3}]}}",
        "'DailyMissionChangeLineValue':{'DailyMissionLineRef':3,'LineValue':8}",
        "'DailyMissionChangeLineState':{'DailyMissionLineRef':3,'LineState':'Closed','MissionPoint':20}",
        "'DailyMissionChangeStepState':{'RewardedStepRef':2}"});
    EXPECT_EQ(Text(*me->DailyMission->LineList[0]), "{DailyMissionLineRef: 3, LineState: Closed, LineValue: 8}");
    EXPECT_EQ(std::pair(me->DailyMission->MissionPoint, me->DailyMission->RewardedStepRef), std::pair(20, 2));
    // The new set hasn't expired at this point, so the count stays at 1 until the wait of a day
    // takes the clock past its date.
    EXPECT_EQ(timesAsked(), 1);
    Wait(Days(1));
    DeliverResponses(); // to the request for mail: the mailbox has expired earlier
    EXPECT_EQ(timesAsked(), 2);
}

TEST_F(PlayerChangesTest, AchievementsAndRandomBoxesFollowTheirGroupsAndSlots) {
    me->Achievements.push_back(MakeRecord<Achievement>("'GroupRef':1,'AchivementRef':10"));
    // The player has group 1 only, so the value for group 2 is dropped without creating an entry.
    // The step to achievement 11 keeps the value 50 that was set before it.
    Apply<AchievementChangeBase>({"'AchievementChangeValue':{'GroupRef':1,'NewValue':50}",
        "'AchievementChangeStep':{'GroupRef':1,'AchivementRef':11}",
        "'AchievementChangeValue':{'GroupRef':2,'NewValue':9}",
        "'AchievementChangeState':{'GroupRef':1,'State':'Closed'}"});
    EXPECT_EQ(Text(*me->Achievements[0]), "{GroupRef: 1, AchivementRef: 11, Value: 50, State: Closed}");
    EXPECT_EQ(me->AchievementUpdatedAt.Get(), LocalClock::Now());

    // A slot holds one box: 7 replaces 5 in slot 1, while slot 2 gets an entry of its own. Three
    // changes therefore leave two boxes.
    Apply<RandomBoxChangeBase>(
        {"'RandomBoxChangeState':{'SlotNo':1,'RandomBoxRef':5}", "'RandomBoxChangeState':{'SlotNo':2,'RandomBoxRef':6}",
            "'RandomBoxChangeState':{'SlotNo':1,'RandomBoxRef':7}"});
    ASSERT_EQ(me->RandomBoxList.size(), 2u);
    EXPECT_EQ(me->RandomBoxList[0]->RandomBoxRef, 7);
}

TEST_F(PlayerChangesTest, RewardLaddersStartContinueAndEnd) {
    auto goal = Ladder<GoalAchieveEventData>();
    // Progress without a record of the player is ignored. It takes the add change to start one.
    Apply<GoalAchieveEventChangeBase>({"'GoalAchieveEventChangeAction':{'GoalAchieveEventRef':7,'ActionValue':1}"});
    EXPECT_FALSE(goal->AvatarData);
    // The action for event 8 finds no such event and must not spill over to event 7, whose value
    // stays 2 and not 9. The reward change moves the step and leaves the value alone.
    Apply<GoalAchieveEventChangeBase>({"'GoalAchieveEventChangeAdd':{'GoalAchieveEventRef':7,'ActionValue':2}",
        "'GoalAchieveEventChangeAction':{'GoalAchieveEventRef':8,'ActionValue':9}",
        "'GoalAchieveEventChangeReward':{'GoalAchieveEventRef':7,'RewardStep':1}"});
    EXPECT_EQ(std::pair(goal->AvatarData->ActionValue, int(goal->AvatarData->RewardStep)), std::pair(2, 1));
    // As this is the first error in the list, the earlier change for event 7 without a record
    // can't have logged one.
    EXPECT_NE(TakeErrors().at(0).find("GoalAchieveEventChangeAction : No GoalAchieveEvent 8"), std::string::npos);

    auto bought = Ladder<GoalItemEventData>();
    // SaleItemRef is matched against the ID of the event here. The new value 4 is written beside
    // the step 1 that the add change has set.
    Apply<GoalItemEventChangeBase>({"'GoalItemEventChangeAdd':{'SaleItemRef':7,'RewardStep':1}",
        "'GoalItemEventChangeAction':{'SaleItemRef':7,'ActionValue':4}"});
    EXPECT_EQ(Text(*bought->AvatarData), "{SaleItemRef: 7, ActionValue: 4, RewardStep: 1}");
    // The reward comes after the removal in the same batch and must not bring the record back.
    Apply<GoalItemEventChangeBase>(
        {"'GoalItemEventChangeRemove':{'SaleItemRef':7}", "'GoalItemEventChangeReward':{'SaleItemRef':7}"});
    EXPECT_FALSE(bought->AvatarData);

    auto spending = Ladder<MoneyAchieveEventData>();
    Texts spent = {"'MoneyAchieveEventChangeValue':{'MoneyAchieveEventRef':7,'ActionValue':30}"};
    // The same change is applied twice: at first there is no record and it must do no harm, then
    // it fills the record created in between.
    Apply<MoneyAchieveEventChangeBase>(spent); // without a record
    spending->AvatarData = New<AvatarMoneyAchieveEvent>();
    Apply<MoneyAchieveEventChangeBase>(spent);
    EXPECT_EQ(spending->AvatarData->ActionValue, 30);
}

TEST_F(PlayerChangesTest, PurchasesOfOffersAreRecorded) {
    auto period = Listed(New<PeriodItemEventData>());
    auto special = Listed(New<SpecialItemEventData>(PayEventType::SpecialItemEvent));
    auto first = Listed(New<PaymentFirstEventData>());
    period->Data = New<PeriodItemEvent>();
    // The definition lists no slots, yet the purchase for slot 3 has to be kept.
    special->Data = MakeRecord<SpecialItemEvent>("'SlotList':[]");
    first->Data = New<PaymentFirstEvent>();
    auto limited = New<LimitedItemEventData>();
    limited->Data = MakeRecord<LimitedItemEvent>("'LimitedItemEventRef':7");
    me->AvatarEventData->LimitedItemEventList = {limited};
    me->AvatarEventData->AvatarFlashItemEventList = MakeRecords<AvatarFlashItemEvent>({"'SaleItemRef':7"});
    me->AvatarWorldActionEvent = New<AvatarWorldActionEvent>();

    Apply<PeriodItemEventChangeBase>({"'PeriodItemEventChangeAdd':{'AvatarPeriodItemEvent':{'SaleItemRef':7}}",
        "'PeriodItemEventChangeReward':{'SaleItemRef':7,'LastRewardTurn':2}"});
    // A second purchase in slot 3 brings the new count and not a difference, so the result is 2
    // and not 3.
    Apply<SpecialItemEventChangeBase>({"'SpecialItemEventChangeAdd':{'SpecialItemEventRef':7,'Slot':3,'BuyCount':1}",
        "'SpecialItemEventChangeAdd':{'SpecialItemEventRef':7,'Slot':3,'BuyCount':2}"});
    // The number 99 belongs to no event in the list, and still the payment is recorded: the event
    // isn't looked up by that number.
    Apply<PaymentFirstEventChangeBase>({"'PaymentFirstEventChangeState':{'PaymentRef':2,'PaymentFirstEventRef':99}"});
    // The first change sets the player's own count, the second the total, which is kept in the
    // definition shared by the event.
    Apply<LimitedItemEventChangeBase>({"'LimitedItemEventChangeCollect':{'SaleItemRef':7,'BuyCount':2}",
        "'LimitedItemEventChangeTotal':{'SaleItemRef':7,'TotalBuyCount':2}"});
    Apply<WorldActionEventChangeBase>(
        {"'WorldActionEventChangeScore':{'MyScore':2}", "'WorldActionEventChangeReward':{'RewardStep':2}"});
    Apply<FlashItemEventChangeBase>(
        {"'FlashItemEventChangeCollect':{'SaleItemRef':7,'ExpireAt':'2026-01-01 12:00:00'}"});

    // Each of the changes above leaves a 2 in its own field, so a single comparison shows that
    // none was lost.
    std::vector<int> noted = {period->AvatarData->LastRewardTurn, special->GetPaidSlot(3)->BuyCount,
        first->AvatarData->PaymentRef, limited->AvatarData->BuyCount, limited->Data->TotalBuyCount,
        me->AvatarWorldActionEvent->MyScore, me->AvatarWorldActionEvent->RewardStep};
    EXPECT_EQ(noted, std::vector(noted.size(), 2));
    // The flash offer gets a date rather than a count and is therefore checked separately.
    EXPECT_NE(me->AvatarEventData->AvatarFlashItemEventList[0]->ExpireAt, DateTime());
}
}

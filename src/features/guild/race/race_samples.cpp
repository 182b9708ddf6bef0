/*
 * Fills the local player data with an invented guild race and opens the race screens on it. Each
 * sample calls RaceInSample first, whose argument places the race in time and so decides whether
 * it is running or over. The samples of the main screen then go through OpenRace, which registers
 * the answers to two requests before the screen can send them. The others show their widget
 * directly on the prepared data.
 */
#include "core/game/server_clock.h"
#include "features/guild/guild_samples.h"
#include "features/guild/race/guild_race_reward_widget.h"
#include "features/guild/race/guild_race_widget.h"
#include "features/guild/race/race_lists.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_race_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static MyAvatarData& SampleRacer() { return *DataManager::Instance().MyAvatar; }

// Boxes 1 to 6 get the orders 4, 10, 16, 22, 28 and 34. CreateAt decides what the side view shows:
// 12 minutes ahead is a pause, and a minute ago is an order that can be taken.
static Ref<Orvo::GuildRaceOrderBox> SampleBox(int16_t no, bool isCooling) {
    auto box = New<Orvo::GuildRaceOrderBox>();
    box->BoxNo = no;
    box->OrderRef = no * 6 - 2;
    box->CreateAt = ServerClock->Now() + Minutes(isCooling ? 12 : -1);
    return box;
}

// Shared by SampleTask and AddOwnTask, so that a task number refers to the same order in the
// guild's list and in the player's own. Task 1 has order 24, and tasks 2, 3 and 4 have 14, 21 and
// 28.
static int32_t OrderOfSample(int32_t taskNo) { return taskNo == 1 ? 24 : taskNo * 7; }

// Task 1 is the player's own.
static Ref<Orvo::GuildRaceOrderTask> SampleTask(int32_t no, const Orvo::Guild& guild) {
    auto task = New<Orvo::GuildRaceOrderTask>();
    task->TaskNo = no;
    task->OrderRef = OrderOfSample(no);
    // The task number is also the index in the member list, so tasks 2 and 3 need a sample guild
    // with at least four members.
    task->MemberId = no == 1 ? DataManager::Instance().MyAvatarID : int64_t(guild.MemberList[size_t(no)]->MemberId);
    task->TaskValue = 1;
    task->ExpireAt = ServerClock->Now() + Hours(3);
    task->State = Orvo::GuildRaceOrderTaskState::Accept;
    return task;
}

static void AddOwnTask(int32_t no, Orvo::GuildRaceOrderTaskState state) {
    auto task = New<Orvo::AvatarGuildRaceOrderTask>();
    task->TaskNo = no;
    task->OrderRef = OrderOfSample(no);
    task->TaskValue = 1;
    task->State = state;
    SampleRacer().AvatarGuildRaceOrder->NewOrderTask(New<AvatarGuildRaceOrderTaskData>(task));
}

// The guild comes first, because the tasks take their members from it.
static void RaceInSample(double hoursSinceStart) {
    auto guild = JoinSampleGuild();
    auto turn = New<Orvo::GuildRaceSchedule>();
    turn->TurnId = 1;
    // The race lasts 24 hours and its rewards 24 more. With 5 hours since the start, 19 are left.
    // With 25, the race ended an hour ago, and the rewards last for another 23 hours.
    turn->StartAt = ServerClock->Now() - Hours(hoursSinceStart);
    turn->EndAt = turn->StartAt + Days(1);
    turn->RewardExpireAt = turn->StartAt + Days(2);
    SampleRacer().GuildRace->SetGuildRaceSchedle({turn});
    auto race = New<Orvo::GuildRace>();
    race->TurnId = race->RaceId = 1;
    race->LeagueRef = 2;
    race->Score = 560;
    race->RaceOrderBoxList = New<List<Ref<Orvo::GuildRaceOrderBox>>>();
    for (int16_t no = 1; no <= 6; ++no) race->RaceOrderBoxList.push_back(SampleBox(no, /*isCooling=*/no == 5));
    race->RaceOrderTaskList = {SampleTask(1, *guild), SampleTask(2, *guild), SampleTask(3, *guild)};
    SampleRacer().GuildRace->SetGuildRace(race);
    // One task for each of four states. Only task 1 is still accepted, and it is the one that the
    // guild's list gives to the player.
    AddOwnTask(4, Orvo::GuildRaceOrderTaskState::Drop);
    AddOwnTask(3, Orvo::GuildRaceOrderTaskState::Fail);
    AddOwnTask(2, Orvo::GuildRaceOrderTaskState::Close);
    AddOwnTask(1, Orvo::GuildRaceOrderTaskState::Accept);
    SampleRacer().AvatarGuildRaceToken = New<Orvo::AvatarGuildRaceToken>();
    SampleRacer().AvatarGuildRaceToken->RaceTokenCount = 4;
}

static Ref<Orvo::GuildRaceInfo> Rival(int number, int64_t score) {
    auto rival = New<Orvo::GuildRaceInfo>();
    // Guild 3 has id 7 and 560 points, the same id as in the result record below and the same
    // score as the race in RaceInSample. Change them together.
    rival->GuildId = number == 3 ? 7 : 100 + number;
    rival->Score = score;
    rival->Emblem = SampleEmblem(number * 3);
    rival->Name = "Early Birds";
    return rival;
}

static void RespondWithRivals() {
    Sample::RespondTo<Orvo::GuildRaceInfoReq>([](auto&) {
        auto ack = New<Orvo::GuildRaceInfoAck>();
        // The scores put guild 7 in third place, which matches the rank in its record. The last
        // guild has no points, to show a lane without a rank.
        ack->RaceInfoList = {Rival(1, 1900), Rival(2, 640), Rival(3, 560), Rival(4, 160), Rival(5, 0)};
        return ack;
    });
    Sample::RespondTo<Orvo::GuildRaceResultRecordReq>([](auto&) {
        auto ack = New<Orvo::GuildRaceResultRecordAck>();
        auto record = New<Orvo::GuildRaceResultRecord>();
        record->GuildId = 7;
        record->Rank = 3;
        record->Score = 560;
        ack->ResultRecordList = {record};
        ack->RaceLeaguePromotionRef = 4;
        ack->RaceReward = New<Orvo::GuildRaceReward>();
        ack->RaceReward->RaceUpDown = Orvo::GuildRaceUpDown::Stay;
        return ack;
    });
}

static void OpenRace(int tab = GuildRaceWidget::MissionTab) {
    RespondWithRivals();
    UIManager::Instance().ChangeToGUIView<GuildRaceWidget>(
        GUIViewOption::Default, [tab](auto screen) { screen->curTabIndex = tab; });
}

SAMPLE("Guild Race Widget") {
    RaceInSample(5);
    OpenRace();
}
SAMPLE("Guild Race Widget: not opened") {
    RaceInSample(5);
    // Must come after RaceInSample, which sets up a race. The schedule stays, so there is a turn
    // whose race the guild hasn't opened.
    SampleRacer().GuildRace->RaceData = nullptr;
    OpenRace();
}
SAMPLE("Guild Race Widget: the track") {
    RaceInSample(5);
    OpenRace(GuildRaceWidget::RaceTab);
}
SAMPLE("Guild Race Widget: the result") {
    // 25 hours is past the end of the race but before its rewards expire.
    RaceInSample(25);
    OpenRace();
}
SAMPLE("Guild Race Reward Widget") {
    RaceInSample(5);
    WidgetManager::Instance().Show<GuildRaceRewardWidget>();
}
SAMPLE("Guild Race League Widget") {
    RaceInSample(5);
    WidgetManager::Instance().Show<GuildRaceLeagueWidget>();
}
SAMPLE("Guild Race Statistics Widget") {
    RaceInSample(5);
    auto stat = New<Orvo::GuildRaceOrderMemberStat>();
    stat->AvatarId = DataManager::Instance().MyAvatarID;
    stat->CloseCount = 3;
    stat->Score = 280;
    // Set directly, because this sample skips the request that the track view sends before it
    // opens the widget.
    SampleRacer().GuildRace->GuildRaceOrderMemberStatList = {stat};
    WidgetManager::Instance().Show<GuildRaceStatisticsWidget>();
}

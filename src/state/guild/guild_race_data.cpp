/*
 * Works out where the player's guild stands in the race from data that arrives separately: the
 * schedule of turns, the guild's own race and the scores of the guilds in it.
 * GetCurrentGuildRaceSchedule picks the turn, and the expiry and reward checks compare its TurnId
 * with that of RaceData, since the two can belong to different turns. Level, tokens, guild and
 * collected rewards are read from the player's avatar through LocalPlayer, so MyAvatar must exist
 * before those methods run. GuildRaceRewardData keeps the result and decides whether a reward
 * remains.
 */
#include "state/guild/guild_race_data.h"
#include "core/game/server_clock.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"

static MyAvatarData& LocalPlayer() { return *DataManager::Instance().MyAvatar; }

GuildRaceData::GuildRaceData() {
    SetGuildRaceSchedle(nullptr);
    SetGuildRaceOrderMemberStatList(nullptr);
    SetGuildRaceInfo(nullptr, DateTime());
}

void GuildRaceData::SetGuildRaceSchedle(List<Ref<Orvo::GuildRaceSchedule>> scheduleList) {
    RaceScheduleList = OrEmpty(scheduleList);
}

void GuildRaceData::SetGuildRace(Ref<Orvo::GuildRace> raceData) {
    RaceData = raceData;
    SetGuildJoinTime();
}

// myGuildJoinAt is a copy, so this has to run again after the player's membership changes. An
// applicant gets DateTime(), like a player without a guild, because HasJoinGuild is false for
// both.
void GuildRaceData::SetGuildJoinTime() {
    auto guild = LocalPlayer().Guild;
    myGuildJoinAt = guild->HasJoinGuild() ? guild->MyMember()->JoinAt : DateTime();
}

void GuildRaceData::SetGuildRaceOrderMemberStatList(List<Ref<Orvo::GuildRaceOrderMemberStat>> list) {
    GuildRaceOrderMemberStatList = OrEmpty(list);
}

void GuildRaceData::SetGuildRaceInfo(List<Ref<Orvo::GuildRaceInfo>> raceInfoList, DateTime expiredAt) {
    RaceInfoList = OrEmpty(raceInfoList);
    RaceInfoExpireAt = expiredAt;
}

// The schedule, RaceInfoExpireAt and myGuildJoinAt keep their values.
void GuildRaceData::ClearRaceData() {
    RaceInfoList.clear();
    GuildRaceOrderMemberStatList.clear();
    LocalPlayer().GuildRaceReward->ClearRewardData();
    RaceData = nullptr;
}

Ref<Orvo::GuildRaceSchedule> GuildRaceData::GetCurrentGuildRaceSchedule() const {
    DateTime now = ServerClock->Now();
    // Turns may overlap while rewards are being collected. Say turn 7 pays rewards until 12:00 and
    // turn 8 starts at 10:00: at 11:00 a guild whose race is in turn 7 still gets turn 7. StartAt
    // isn't checked here, so the guild's own turn also counts before it begins.
    if (RaceData) {
        auto own = FindFirst(RaceScheduleList, [&](auto& turn) { return turn.TurnId == RaceData->TurnId; });
        if (own && now < own->RewardExpireAt) return own;
    }
    return FindFirst(RaceScheduleList, [now](auto& turn) { return turn.StartAt <= now && now < turn.RewardExpireAt; });
}

Ref<Orvo::GuildRaceSchedule> GuildRaceData::GetNextGuildRaceSchedule() const {
    auto current = GetCurrentGuildRaceSchedule();
    if (!current) return nullptr;
    // Takes the first match in list order, which is the nearest turn only if the schedule is
    // sorted by StartAt.
    return FindFirst(RaceScheduleList,
        [&](auto& turn) { return turn.TurnId != current->TurnId && turn.StartAt > current->StartAt; });
}

RaceKey GuildRaceData::CurrentRaceKey() const {
    RaceKey key{0, LocalPlayer().Guild->Id(), 0};
    if (auto turn = GetCurrentGuildRaceSchedule()) key.turnId = turn->TurnId;
    // Overrides the scheduled turn, so that turnId and raceId come from the same race.
    if (RaceData) key.turnId = RaceData->TurnId, key.raceId = RaceData->RaceId;
    return key;
}

bool GuildRaceData::IsExpiredRaceInfoData() const { return RaceInfoExpireAt <= ServerClock->Now(); }

bool GuildRaceData::IsExpiredRace() const {
    auto turn = GetCurrentGuildRaceSchedule();
    if (!turn) return true;
    // A current turn without a race of the guild's own doesn't count as expired.
    if (!RaceData) return false;
    // A race is over from EndAt on, although its turn stays current until RewardExpireAt.
    return turn->TurnId != RaceData->TurnId || turn->EndAt <= ServerClock->Now();
}

bool GuildRaceData::IsEnableRaceReward() const {
    auto turn = GetCurrentGuildRaceSchedule();
    if (!turn || !RaceData || turn->TurnId != RaceData->TurnId) return false;
    // A member who joined at or after the start gets nothing. DateTime() stands for no membership
    // and isn't a real join time, so it is ruled out before the comparison.
    bool tookPart = myGuildJoinAt != DateTime() && myGuildJoinAt < turn->StartAt;
    return tookPart && turn->EndAt < ServerClock->Now() && LocalPlayer().GuildRaceReward->IsRemainReward();
}

bool GuildRaceData::IsEnableAcceptMission() const {
    auto token = LocalPlayer().AvatarGuildRaceToken;
    // Without token data the player's tasks aren't checked either.
    if (!token) return true;
    return token->RaceTokenCount >= 1 && !GetRaceOrderTaskOfMember(DataManager::Instance().MyAvatarID);
}

// Returns the highest score in the race. For the player's guild, this also checks RaceData, which gets new scores
// earlier than RaceInfoList.
int64_t GuildRaceData::LeadingScore() const {
    auto myGuild = LocalPlayer().Guild->Guild;
    int64_t best = 0;
    // RaceData's score counts only through its guild's entry in this list, so an empty list gives
    // 0.
    for (auto& rival : RaceInfoList) {
        best = std::max(best, rival->Score);
        if (RaceData && myGuild && rival->GuildId == myGuild->GuildId) best = std::max(best, RaceData->Score);
    }
    return best;
}

int32_t GuildRaceData::League() const { return RaceData ? std::max(RaceData->LeagueRef, 1) : 1; }

int32_t GuildRaceData::GetMaxValueInRace() const {
    constexpr int64_t headroom = 200;
    int64_t best = LeadingScore();
    // Without a race this is 0, whereas League() returns 1, so then just the rows with a
    // LeagueLimit of 0 or less can match.
    int32_t league = RaceData ? RaceData->LeagueRef : 0;
    auto nextReward = FindRow<Blueprint::GuildRacePointReward>(
        [=](auto& row) { return row.LeagueLimit <= league && row.RacePoint > best; });
    int64_t top = nextReward ? nextReward->RacePoint : best;
    // With a best score of 1500 and the next reward at 2000, this gives (2000 + 200) / 2 = 1100.
    // If no reward lies above the best score, that score is used instead: (1500 + 200) / 2 = 850.
    return int32_t((top + headroom) / 2);
}

int32_t GuildRaceData::ScoreInterval(int64_t score) {
    constexpr int64_t pointsPerUnit = 3000;
    constexpr int64_t shortest = 10;
    // A score of 45000 gives 15. A score of 6000 would give 2 and is raised to 10; the division is
    // rounded down, so the result stays 10 for scores below 33000.
    return int32_t(std::max(score / pointsPerUnit, shortest));
}

const char* GuildRaceData::WhyNotChoose(const Orvo::GuildRaceOrderBox& box) const {
    auto order = Row<Blueprint::GuildRaceOrder>(box.OrderRef);
    const bool isOpen = order && box.CreateAt <= ServerClock->Now();
    // The level is compared only for an open box with a known order, so in other cases the result
    // is null. A level equal to LevLimit is enough.
    return isOpen && LocalPlayer().Level < order->LevLimit ? "GuildRace_Arert_LevelLimit" : nullptr;
}

const char* GuildRaceData::WhyNotTake(const Orvo::GuildRaceOrderBox& box) const {
    if (IsEnableAcceptMission()) return WhyNotChoose(box);
    auto token = LocalPlayer().AvatarGuildRaceToken;
    // Taking is refused here either for lack of a token or because a task is already running. If
    // both hold, the missing token is reported. The level limit comes up only once neither
    // applies.
    return token && token->RaceTokenCount < 1 ? "GuildRace_Alert_NoMission" : "GuildRace_Alert_MissionStart";
}

Ref<Orvo::GuildRaceOrderTask> GuildRaceData::GetRaceOrderTask(int32_t taskNo) const {
    if (!RaceData) return nullptr;
    return FindFirst(RaceData->RaceOrderTaskList, [=](auto& task) { return task.TaskNo == taskNo; });
}

Ref<Orvo::GuildRaceOrderTask> GuildRaceData::GetRaceOrderTaskOfMember(int64_t memberID) const {
    if (!RaceData) return nullptr;
    return FindFirst(RaceData->RaceOrderTaskList, [=](auto& task) { return task.MemberId == memberID; });
}

Ref<Orvo::GuildRaceOrderBox> GuildRaceData::GetRaceOrderBox(int16_t boxNo) const {
    if (!RaceData) return nullptr;
    return FindFirst(RaceData->RaceOrderBoxList, [=](auto& box) { return box.BoxNo == boxNo; });
}

void GuildRaceData::AddRaceOrderTaskList(Ref<Orvo::GuildRaceOrderTask> item) {
    if (!RaceData) return;
    // The list may be null in the server's object, and the push below needs a real one.
    RaceData->RaceOrderTaskList = OrEmpty(RaceData->RaceOrderTaskList);
    // Copies the values into the existing object, so the task keeps its place in the list and code
    // that holds a reference to it sees the change. `item` must not be null.
    if (auto known = GetRaceOrderTask(item->TaskNo))
        *known = *item;
    else
        RaceData->RaceOrderTaskList.push_back(item);
}

void GuildRaceData::RemoveRaceOrderTaskList(int32_t taskNo) {
    // GetRaceOrderTask returns null without a race, so RaceData is valid inside this branch.
    if (auto known = GetRaceOrderTask(taskNo))
        erase_if(RaceData->RaceOrderTaskList, [&](auto& task) { return task == known; });
}

// With RaceReward null, IsRemainReward returns true again until a new result is stored.
// RaceLeaguePromotionRefID keeps its value.
void GuildRaceRewardData::ClearRewardData() {
    ResultRecordList = New<List<Ref<Orvo::GuildRaceResultRecord>>>();
    RaceReward = nullptr;
    RaceResultCacheExpireAt = {};
}

bool GuildRaceRewardData::IsExpiredCacheTime() const { return RaceResultCacheExpireAt <= ServerClock->Now(); }

bool GuildRaceRewardData::IsRemainReward() const {
    using enum Orvo::GuildRaceRewardCollectState;
    if (!RaceReward) return true;
    auto mine = LocalPlayer().AvatarGuildRaceOrder;
    // The player's own rewards and the rank reward are collected separately, each with its own
    // flag, so one may remain after the other is taken.
    if (Count(RaceReward->AvatarRewardList) && !mine->CheckRaceRewardCollectState(ResultRewardCollected)) return true;
    auto move = RaceReward->RaceUpDown;
    // The rank reward exists just for guilds that move up or stay. For any other outcome, nothing
    // remains once the player's own rewards are collected or if there were none.
    bool hasRankReward = move == Orvo::GuildRaceUpDown::Up || move == Orvo::GuildRaceUpDown::Stay;
    return hasRankReward && !mine->CheckRaceRewardCollectState(RankRewardCollected);
}

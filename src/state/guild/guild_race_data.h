#pragma once
#include "protocol/names.h"

// For which race a request is.
struct RaceKey {
    int64_t turnId = 0, guildId = 0;
    int64_t raceId = 0; // 0: it has not been opened
};

// The race of the player's guild against others. Races are held in turns, by the server's clock:
//   StartAt ... members take tasks and score ... EndAt ... they collect rewards ... RewardExpireAt
class GuildRaceData final : public Obj {
public:
    GuildRaceData();

    Ref<Orvo::GuildRace> RaceData;                       // null: the guild is in no race
    List<Ref<Orvo::GuildRaceSchedule>> RaceScheduleList; // these three are never absent
    List<Ref<Orvo::GuildRaceOrderMemberStat>> GuildRaceOrderMemberStatList;
    List<Ref<Orvo::GuildRaceInfo>> RaceInfoList; // the guilds of the race, with their scores
    DateTime RaceInfoExpireAt;
    DateTime myGuildJoinAt; // the first of all times: the player has joined none

    void SetGuildRaceSchedle(List<Ref<Orvo::GuildRaceSchedule>> scheduleList);
    void SetGuildRace(Ref<Orvo::GuildRace> raceData); // also does SetGuildJoinTime
    void SetGuildJoinTime();                          // from the player's GuildData
    void SetGuildRaceOrderMemberStatList(List<Ref<Orvo::GuildRaceOrderMemberStat>> list);
    void SetGuildRaceInfo(List<Ref<Orvo::GuildRaceInfo>> raceInfoList, DateTime expiredAt);
    void ClearRaceData(); // all but the schedule, and the player's GuildRaceRewardData too

    // The turn that runs or gives rewards now, the guild's own first; the one that is listed next. Null: there is none.
    Ref<Orvo::GuildRaceSchedule> GetCurrentGuildRaceSchedule() const;
    Ref<Orvo::GuildRaceSchedule> GetNextGuildRaceSchedule() const;

    RaceKey Key() const; // of the guild's race, or else of the present turn

    bool IsExpiredRaceInfoData() const; // RaceInfoList is to be fetched
    bool IsExpiredRace() const;         // no turn is on, or the guild's race is over
    bool IsEnableRaceReward() const;    // the race is over, the player was in the guild at its start, and rewards wait
    bool IsEnableAcceptMission() const; // the player has a token left, and no task yet
    int32_t League() const;             // in which the guild races, or would; from 1 on
    int32_t GetMaxValueInRace() const;  // for the scale of the score bar
    static int32_t ScoreInterval(int64_t score);

    // What keeps the player from an order: the key of an alert, or null. The board, the side view and its button ask here.
    const char* WhyNotChoose(const Orvo::GuildRaceOrderBox& box) const; // a pause may be looked at by everybody
    const char* WhyNotTake(const Orvo::GuildRaceOrderBox& box) const;

    // Null when there is none.
    Ref<Orvo::GuildRaceOrderTask> GetRaceOrderTask(int32_t taskNo) const;
    Ref<Orvo::GuildRaceOrderTask> GetRaceOrderTaskOfMember(int64_t memberID) const;
    Ref<Orvo::GuildRaceOrderBox> GetRaceOrderBox(int16_t boxNo) const;

    // Both do nothing without a race. A task of the same number stays in the list and takes the new values.
    void AddRaceOrderTaskList(Ref<Orvo::GuildRaceOrderTask> item);
    void RemoveRaceOrderTaskList(int32_t taskNo);

private:
    int64_t BestScore() const;
};

// The result of the last race, as fetched last.
class GuildRaceRewardData final : public Obj {
public:
    List<Ref<Orvo::GuildRaceResultRecord>> ResultRecordList = New<List<Ref<Orvo::GuildRaceResultRecord>>>();
    Ref<Orvo::GuildRaceReward> RaceReward; // null: not fetched yet
    int32_t RaceLeaguePromotionRefID = 0;  // what the guilds' ranks brought: a row of GuildRaceLeaguePromotion
    DateTime RaceResultCacheExpireAt;

    void ClearRewardData();
    bool IsExpiredCacheTime() const;
    bool IsRemainReward() const; // also true as long as the result is unknown
};

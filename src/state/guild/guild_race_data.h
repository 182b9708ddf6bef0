#pragma once
#include "protocol/names.h"

// Identifies the race that a request is about.
struct RaceKey {
    int64_t turnId = 0, guildId = 0;
    int64_t raceId = 0; // 0: the race hasn't been opened yet
};

// The race of the player's guild against others. Races are held in turns, in server time:
//   StartAt ... members take tasks and score ... EndAt ... they collect rewards ... RewardExpireAt
class GuildRaceData final : public Obj {
public:
    GuildRaceData();

    Ref<Orvo::GuildRace> RaceData;                       // null: the guild isn't in a race
    List<Ref<Orvo::GuildRaceSchedule>> RaceScheduleList; // this and the next two are never null
    List<Ref<Orvo::GuildRaceOrderMemberStat>> GuildRaceOrderMemberStatList;
    List<Ref<Orvo::GuildRaceInfo>> RaceInfoList; // the guilds in the race, with their scores
    DateTime RaceInfoExpireAt;
    DateTime myGuildJoinAt; // DateTime(): the player isn't a member of a guild

    void SetGuildRaceSchedle(List<Ref<Orvo::GuildRaceSchedule>> scheduleList);
    void SetGuildRace(Ref<Orvo::GuildRace> raceData); // also calls SetGuildJoinTime
    void SetGuildJoinTime();                          // reads the time from the player's GuildData
    void SetGuildRaceOrderMemberStatList(List<Ref<Orvo::GuildRaceOrderMemberStat>> list);
    void SetGuildRaceInfo(List<Ref<Orvo::GuildRaceInfo>> raceInfoList, DateTime expiredAt);
    // Clears the race, its guilds and the members' statistics. Also clears the player's GuildRaceRewardData.
    void ClearRaceData();

    // Returns the turn that is running or whose rewards can still be collected, or null if there is none. Prefers the
    // turn of the guild's own race.
    Ref<Orvo::GuildRaceSchedule> GetCurrentGuildRaceSchedule() const;
    // Returns the next turn in the schedule, or null if there is no current or no next turn.
    Ref<Orvo::GuildRaceSchedule> GetNextGuildRaceSchedule() const;

    RaceKey CurrentRaceKey() const; // the guild's race; if it isn't in one, only the guild and the current turn

    bool IsExpiredRaceInfoData() const; // RaceInfoList must be fetched again
    bool IsExpiredRace() const;         // there is no current turn, or the guild's race is over
    // Returns true if the race is over, the player was in the guild at its start, and there may be rewards to collect.
    bool IsEnableRaceReward() const;
    bool IsEnableAcceptMission() const; // the player has a token left but no task; also true if the tokens are unknown
    int32_t League() const;             // the league of the guild's race; 1 if there is no race
    int32_t GetMaxValueInRace() const;  // the track's length, with room for the highest score and the next reward
    static int32_t ScoreInterval(int64_t score);

    // Both return the key of an alert that says why the player can't choose or take an order, or null if they can. Any
    // player may choose a box that isn't open yet, to view it. Used by the board, the side view and its button.
    const char* WhyNotChoose(const Orvo::GuildRaceOrderBox& box) const;
    const char* WhyNotTake(const Orvo::GuildRaceOrderBox& box) const;

    // These return null if there is none.
    Ref<Orvo::GuildRaceOrderTask> GetRaceOrderTask(int32_t taskNo) const;
    Ref<Orvo::GuildRaceOrderTask> GetRaceOrderTaskOfMember(int64_t memberID) const;
    Ref<Orvo::GuildRaceOrderBox> GetRaceOrderBox(int16_t boxNo) const;

    // Both do nothing if there is no race. If the list already has a task with this number, that task gets the new
    // values.
    void AddRaceOrderTaskList(Ref<Orvo::GuildRaceOrderTask> item);
    void RemoveRaceOrderTaskList(int32_t taskNo);

private:
    int64_t LeadingScore() const;
};

// The result of the guild's race once it is over, as last fetched.
class GuildRaceRewardData final : public Obj {
public:
    List<Ref<Orvo::GuildRaceResultRecord>> ResultRecordList = New<List<Ref<Orvo::GuildRaceResultRecord>>>();
    Ref<Orvo::GuildRaceReward> RaceReward; // null: not known yet
    int32_t RaceLeaguePromotionRefID = 0;  // the row of GuildRaceLeaguePromotion that says which ranks change leagues
    DateTime RaceResultCacheExpireAt;

    void ClearRewardData();
    bool IsExpiredCacheTime() const;
    bool IsRemainReward() const; // there is a reward to collect, or the result is still unknown
};

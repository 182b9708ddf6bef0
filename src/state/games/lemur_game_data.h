#pragma once
#include "core/game/instance_id.h"
#include "engine/rx/value_list.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"
#include "state/games/top_ranks.h"
#include "state/lockable_base.h"
#include <map>

class LemurGemData;

NAMED_ENUM(LemurGameState, None, Idle, Joinable, Ready, Playing, Finished, Rewardable)

class LemurGamePlayerData final : public Obj {
public:
    explicit LemurGamePlayerData(Ref<Orvo::LemurGamePlayer> player);

    Value<int64_t> PlayerID;
    Value<int32_t> Rank; // 0: none; calculated by the client
    Value<int32_t> PrevRank;
    Value<std::string> Nickname;
    ValueList<int16_t> SmashedGems; // gem numbers
    Value<int32_t> TotalScore;
    Value<bool> Rewarded; // has collected the reward
};

// The lemur game in a town. Players join at the clover, gems appear around it, and the player who scores the most by
// breaking them wins.
//   ... Joinable ... the game starts ... Ready ... PlayStartAt ... Playing ... PlayEndAt ... Finished ... RewardStartAt
//   ... Rewardable ... the result arrives ... Idle
// If nobody has started the game by JoinEndAt, the state is Idle again. After RewardEndAt, there is no longer a result.
// The times are server time, and DateTime() if they aren't set. If no game is scheduled, JoinStartAt is
// DateTime::LastTick. The jobs update State when a time is reached.
class LemurGameData final : public LockableBase {
public:
    Value<LemurGameState> State; // None: no game is being followed
    Value<DateTime> JoinStartAt, JoinEndAt, PlayStartAt, PlayEndAt, RewardStartAt, RewardEndAt;
    Ref<Disposable> StateUpdateDisposable; // the jobs' subscription to State and IsJoined; may be null
    Ref<Disposable> StateTimer;            // the jobs' timer for the next state; may be null
    Value<bool> SimulationMode;            // true: games open without the server

    std::vector<Ref<LemurGamePlayerData>> Players;
    Value<int32_t> JoinedCount;
    Value<DateTime> LastPlayerAddedAt;
    Value<int32_t> TotalScore;
    std::vector<RankChange> TopRankChanges; // changes in the top three that the rank board hasn't shown yet

    // These fields are about the local player.
    Value<bool> IsJoined;
    bool HasGivenUp = false; // has left the game; the score still counts
    Value<int32_t> MyScore, MyRank;
    Value<int32_t> MyGem1Qty, MyGem2Qty, MyGem3Qty, MyGem4Qty; // how many gems of rows 1 to 4 the player has broken

    // MyGem...FxFire emit when one of the player's gems has flown to the HUD, OthersGemFxFire when another player has
    // broken a gem, and AnyGemFxFire in all these cases.
    Subject<Unit> MyGem1FxFire, MyGem2FxFire, MyGem3FxFire, MyGem4FxFire, OthersGemFxFire;
    Stream<Unit> AnyGemFxFire() const;

    List<Ref<Orvo::LemurGem>> ScheduledGems; // may be null
    std::map<InstanceID, Ref<LemurGemData>> Gems;

    // Replaces the previous game, but keeps JoinStartAt. Does nothing if `game` is null.
    void NewGame(Ref<Orvo::LemurGame> game);
    void NewPlayer(Ref<LemurGamePlayerData> player);
    Ref<LemurGamePlayerData> FindPlayer(int64_t playerID) const; // null: the player hasn't joined
    void SortRecord(bool trackTopRankChanges);                   // best first; players without a score keep their rank
    void UpdateMyGemQtys();
    void CancelSubscriptions();

    // Fills Gems from the schedule. The server doesn't send positions: all clients calculate the same random ones from
    // PlayStartAt. A gem is left out if the field has no free cell for it.
    void GenerateGems();

    LemurGameState GetStateFromTime() const;
    bool IsPlaying() const { return IsJoined && !HasGivenUp; } // the player is taking part
    bool HasUIState(LemurGameState state) const;               // in this state, the game controls the player's screen
    bool CanStart() const { return JoinedCount >= MinJoinCount(); }
    bool CanJoin() const { return JoinedCount < MaxJoinCount(); }
    int32_t PlayTimeInSec() const;
    static bool IsBrokenGem(int16_t gemNo, Ref<LemurGamePlayerData> player); // false if `player` is null

    static bool IsLevelReached(); // the player's level is high enough to host and to join games
    static int32_t MinJoinCount();
    static int32_t MaxJoinCount();
    static GridPos CloverPos();
    static GridPos GemFieldPos();  // the centre of the field
    static GridPos GemFieldSize(); // in cells

    void Own(rx::Sub subscription) { subscriptions.Add(std::move(subscription)); } // kept until the next NewGame

private:
    Ref<LemurGamePlayerData> MyPlayer() const;
    void RankPlayers();

    Bag subscriptions;
};

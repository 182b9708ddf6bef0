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
    Value<int32_t> Rank; // 0: has none; the client works it out
    Value<int32_t> PrevRank;
    Value<std::string> Nickname;
    ValueList<int16_t> SmashedGems; // their numbers
    Value<int32_t> TotalScore;
    Value<bool> Rewarded; // has collected the reward
};

// The lemurs' game of a town: players join at the clover, gems appear around it, and whoever breaks most wins.
//   ... Joinable ... JoinEndAt ... Ready ... PlayStartAt ... Playing ... PlayEndAt ... Finished ... RewardStartAt
//   ... Rewardable ... RewardEndAt ... Idle
// The times are the server's; the first of all times means that none is set. The jobs move State along them.
class LemurGameData final : public LockableBase {
public:
    Value<LemurGameState> State; // None: no game is watched
    Value<DateTime> JoinStartAt, JoinEndAt, PlayStartAt, PlayEndAt, RewardStartAt, RewardEndAt;
    Ref<Disposable> StateUpdateDisposable; // the jobs' subscription and timer; may be null
    Ref<Disposable> StateTimer;
    Value<bool> SimulationMode; // the jobs then leave the server's games out

    std::vector<Ref<LemurGamePlayerData>> Players;
    Value<int32_t> JoinedCount;
    Value<DateTime> LastPlayerAddedAt;
    Value<int32_t> TotalScore;
    std::vector<RankChange> TopRankChanges; // the rank board empties it

    // Of the player's own avatar.
    Value<bool> IsJoined;
    bool HasGivenUp = false; // and turned to something else; what he has scored counts
    Value<int32_t> MyScore, MyRank;
    Value<int32_t> MyGem1Qty, MyGem2Qty, MyGem3Qty, MyGem4Qty; // broken, by the id of their row

    // A gem of the player's has flown to the HUD; another player has broken one; any of these.
    Subject<Unit> MyGem1FxFire, MyGem2FxFire, MyGem3FxFire, MyGem4FxFire, OthersGemFxFire;
    Stream<Unit> AnyGemFxFire() const;

    List<Ref<Orvo::LemurGem>> ScheduledGems; // may be absent
    std::map<InstanceID, Ref<LemurGemData>> Gems;

    void NewGame(Ref<Orvo::LemurGame> game); // in place of the last one, whose JoinStartAt stays; null does nothing
    void NewPlayer(Ref<LemurGamePlayerData> player);
    Ref<LemurGamePlayerData> FindPlayer(int64_t playerID) const; // null: he has not joined
    void SortRecord(bool trackTopRankChanges);                   // best first; who has not scored keeps the rank
    void UpdateMyGemQtys();
    void CancelSubscriptions();

    // Fills Gems from the schedule. The server sends no places: all clients draw the same ones from PlayStartAt.
    // A gem for which the field has no free cell is left out.
    void GenerateGems();

    LemurGameState GetStateFromTime() const;
    bool IsPlaying() const { return IsJoined && !HasGivenUp; }      // the player takes part
    bool HasUIState(LemurGameState state) const;                    // the player's screen belongs to the game then
    bool CanStart() const { return JoinedCount >= MinJoinCount(); } // to follow these two, subscribe to JoinedCount
    bool CanJoin() const { return JoinedCount < MaxJoinCount(); }
    int32_t PlayTimeInSec() const;
    static bool IsBrokenGem(int16_t gemNo, Ref<LemurGamePlayerData> player); // false without a player

    static bool IsOpenToPlayer(); // his own level lets him host it, and join it elsewhere
    static int32_t MinJoinCount();
    static int32_t MaxJoinCount();
    static GridPos CloverPos();
    static GridPos GemFieldPos();  // its centre
    static GridPos GemFieldSize(); // in cells

    void Own(rx::Sub subscription) { subscriptions.Add(std::move(subscription)); } // it ends with the next NewGame

private:
    Ref<LemurGamePlayerData> MyPlayer() const;
    void RankPlayers();

    Bag subscriptions;
};

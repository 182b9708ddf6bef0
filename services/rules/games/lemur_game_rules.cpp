// The lemur game. Neighbours play, too. The gems that they have broken so far are calculated from the time, at each
// request and while the player waits.
#include "foundation/math/random.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/money.h"
#include "services/rules/people/rankings.h"
#include "services/rules/player.h"
#include <ranges>

namespace Rules {
namespace Lemurs {
using enum Blueprint::ConstantType;
using Result = LemurGameResult;

constexpr TimeSpan TimeToCollect = Minutes(10);

struct Skill {
    int secondsPerGem;
    int bestScore; // the neighbour breaks only gems that are worth at most this much
};
constexpr Skill SkillOfNeighbour[] = {{8, 20}, {7, 40}, {6, 80}};

static int RandomBetween(int least, int most) { return Random::Range(least, most + 1); }

static bool HasStarted(const LemurGame& game) { return game.PlayStartAt != DateTime(); }

static bool IsJoinable(const LemurGame& game) { return !HasStarted(game) && Now() < game.JoinEndAt; }

// Returns true if nobody can join the game, play it or collect its rewards any more.
static bool IsOver(Ref<LemurGame> game) {
    if (!game) return true;
    if (!HasStarted(*game)) return !IsJoinable(*game);
    auto isPaid = [](auto& player) { return player->Rewarded || IsSimulated(player->PlayerId); };
    return Now() >= game->RewardEndAt || std::ranges::all_of(game->PlayerList, isPaid);
}

static Ref<LemurGame> Game() { return Need(Town().LemurGame, Result::BadLemurGame); }

static Ref<LemurGamePlayer> MyEntry(const LemurGame& game) {
    return Need(Find(game.PlayerList, &LemurGamePlayer::PlayerId, MyId()), Result::NotJoined);
}

// ---- before the game

static Ref<LemurSchedule> NextSchedule() {
    Ref<Blueprint::LemurLevel> waits;
    for (auto [id, row] : Table<Blueprint::LemurLevel>())
        if (!waits || row->Lv <= MyLevel()) waits = row;
    return Make<LemurSchedule>(Now() + Minutes(RandomBetween(waits->ScheduleMinuteMin, waits->ScheduleMinuteMax)));
}

static void Enter(LemurGame& game, int64_t player) {
    Add(game.PlayerList, Make<LemurGamePlayer>(player, InfoOf(player)->Name));
}

static bool IsFull(const LemurGame& game) { return int(game.PlayerList.size()) >= Constant(LemurPlayerMax); }

// Adds neighbours until two simulated players take part, or until the game is full. Returns true if it has added any. In
// a neighbour's town, the owner is one of the two, so that friends can play there together.
static bool AddNeighbours(LemurGame& game) {
    constexpr int mostSimulated = 2;
    const size_t before = game.PlayerList.size();
    for (int64_t neighbour : Neighbours | std::views::reverse) {
        auto simulated = std::ranges::count_if(game.PlayerList, IsSimulated, &LemurGamePlayer::PlayerId);
        if (IsFull(game) || simulated >= mostSimulated) break;
        bool isIn = bool(Find(game.PlayerList, &LemurGamePlayer::PlayerId, neighbour));
        if (!isIn && FindStored<AvatarBag>(neighbour)) Enter(game, neighbour);
    }
    return game.PlayerList.size() > before;
}

static Ref<LemurGame> NewGame() {
    auto game = Make<LemurGame>(Now() + Seconds(Constant(LemurJoinSec)));
    Enter(*game, TownId());
    AddNeighbours(*game);
    return game;
}

// The gems of each kind are spread evenly over the game, and have all disappeared by its end.
static void ScatterGems(LemurGame& game) {
    for (auto [id, kind] : Table<Blueprint::LemurGem>()) {
        int count = RandomBetween(kind->MinCount, kind->MaxCount);
        int latest = Constant(LemurPlaySec) - kind->DurationSec;
        for (int gem = 0; gem < count; ++gem) {
            int offset = RandomBetween(latest * gem / count, latest * (gem + 1) / count);
            Add(game.GemList, Make<LemurGem>(NextNo(game.GemList, &LemurGem::GemNo), kind->ID, offset));
        }
    }
}

static void Start(Ref<LemurGame> game) {
    if (AddNeighbours(*game)) TellTown(Make<LemurGameChangeAdd>(game)); // neighbours return to places that stayed free
    game->PlayStartAt = Now() + Seconds(Constant(LemurPrepareSec));
    game->PlayEndAt = game->PlayStartAt + Seconds(Constant(LemurPlaySec));
    game->RewardStartAt = game->PlayEndAt + Seconds(Constant(LemurResultWaitSec));
    game->RewardEndAt = game->RewardStartAt + TimeToCollect;
    ScatterGems(*game);
    TellTown(From<LemurGameChangeStart>(game));
}

static bool HasLevelForLemurGame(int64_t player) {
    auto permit = RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::LemurGame);
    return FindStored<AvatarBag>(player)->AvatarLevel->Level >= permit->Level;
}

// Returns true if a guest who has joined is still in the town, and waits for the start.
static bool IsAwaited(const LemurGame& game) {
    auto isWaiting = [](auto& player) {
        return !IsSimulated(player->PlayerId) && CurrentTownOf(player->PlayerId) == TownId();
    };
    return !HasStarted(game) && std::ranges::any_of(game.PlayerList, isWaiting);
}

// Returns true if a guest who hasn't joined is in the town, and has the level for it.
static bool CouldAnotherGuestJoin(const LemurGame& game) {
    return std::ranges::any_of(ConnectedPlayers(), [&](int64_t guest) {
        return CurrentTownOf(guest) == TownId() && !IsSimulated(guest) && HasLevelForLemurGame(guest) &&
               !Find(game.PlayerList, &LemurGamePlayer::PlayerId, guest);
    });
}

// In a neighbour's town, the game starts when the first guest has joined, unless others are there who could join.
static void StartForGuests(Ref<LemurGame> game) {
    constexpr TimeSpan untilNextLook = Seconds(10);
    bool isLastCall = Now() + untilNextLook >= game->JoinEndAt;
    if (isLastCall || IsFull(*game) || !CouldAnotherGuestJoin(*game)) Start(game);
}

// If the game is full, and another guest could join, a neighbour leaves it. Otherwise three friends couldn't play together
// in the town of one of them. If the place is still free at the start, a neighbour takes it again.
static void MakeRoomForGuests(Ref<LemurGame> game) {
    if (!IsJoinable(*game) || !IsFull(*game) || !CouldAnotherGuestJoin(*game)) return;
    auto neighbour = std::ranges::find_if(game->PlayerList, IsSimulated, &LemurGamePlayer::PlayerId);
    if (neighbour == game->PlayerList.end()) return;
    game->PlayerList.erase(neighbour);
    TellTown(Make<LemurGameChangeAdd>(game));
}

// ---- during the game

static int ScoreOf(const LemurGem& gem) { return Row<Blueprint::LemurGem>(gem.GemRef)->HitScore; }

static bool IsGemVisibleAt(const LemurGem& gem, double second, int grace = 0) {
    int duration = Row<Blueprint::LemurGem>(gem.GemRef)->DurationSec;
    return gem.CreateOffset - grace <= second && second <= gem.CreateOffset + duration + grace;
}

static bool HasBroken(const LemurGamePlayer& player, const LemurGem& gem) {
    return std::ranges::count(player.GemNoList, gem.GemNo) > 0;
}

static void Break(LemurGame& game, LemurGamePlayer& player, const LemurGem& gem) {
    player.GemNoList.push_back(gem.GemNo);
    player.PlayerScore += ScoreOf(gem);
    // If players have the same score, the one who reached it first stays in front. The clients sort them in the same way.
    std::ranges::stable_sort(game.PlayerList, std::greater(), [](auto& each) { return each->PlayerScore; });
    game.TotalScore += ScoreOf(gem);
    AddScore(player.PlayerId, Blueprint::RankingCategory::LemurScore, ScoreOf(gem));
    if (CanTell<LemurGameChangePlayerHit>())
        TellTown(Make<LemurGameChangePlayerHit>(game.TotalScore, player.PlayerId, player.PlayerScore, gem.GemNo));
}

// Returns null if there is currently no gem that the neighbour could break.
static Ref<LemurGem> BestGemFor(const LemurGame& game, const LemurGamePlayer& rival, Skill skill, int second) {
    Ref<LemurGem> best;
    for (auto& gem : game.GemList) {
        if (!IsGemVisibleAt(*gem, second) || HasBroken(rival, *gem) || ScoreOf(*gem) > skill.bestScore) continue;
        if (!best || ScoreOf(*gem) > ScoreOf(*best)) best = gem;
    }
    return best;
}

static void LetNeighboursCatchUp(LemurGame& game) {
    double played = (std::min(Now(), game.PlayEndAt) - game.PlayStartAt).Seconds();
    for (size_t index = 0; index < std::size(Neighbours); ++index) {
        auto rival = Find(game.PlayerList, &LemurGamePlayer::PlayerId, Neighbours[index]);
        if (!rival) continue;
        Skill skill = SkillOfNeighbour[index];
        int second = skill.secondsPerGem * int(rival->GemNoList.size() + 1);
        for (; second <= played; second += skill.secondsPerGem) {
            auto gem = BestGemFor(game, *rival, skill, second);
            if (!gem) break;
            Break(game, *rival, *gem);
        }
    }
}

// ---- after the game

// Players who have broken a gem get fame for their rank, and hearts for the total score.
static void RankAndReward(LemurGame& game) {
    LetNeighboursCatchUp(game);
    int hearts = 0;
    for (auto [id, step] : Table<Blueprint::LemurScoreReward>())
        if (game.TotalScore >= step->Score) hearts = std::max(hearts, step->Heart);
    for (int16_t rank = 0; auto& player : game.PlayerList) {
        if (player->PlayerScore == 0) break;
        player->Rank = ++rank;
        player->ScoreRewardHeart = hearts;
        auto prize = Row<Blueprint::LemurRankReward>(rank);
        player->RankRewardFame = prize ? prize->RewardFame : 0;
    }
}

static Ref<LemurGamePlayer> MyUnpaidResult(LemurGame& game) {
    auto mine = MyEntry(game);
    Need(!mine->Rewarded, Result::AlreadyRewarded);
    Need(HasStarted(game) && game.RewardStartAt <= Now() && Now() < game.RewardEndAt, Result::BadState);
    RankAndReward(game);
    return mine;
}
}

ON(Arrival) {
    if (TownId() == MyId() && !Town().LemurSchedule) Town().LemurSchedule = Lemurs::NextSchedule();
}

// Gives the guests their turns back if the game hasn't been started in time, even if they have left. Their clients show
// it when they next enter a town.
static void ReturnTurnsOfGuests() {
    auto game = Town().LemurGame;
    if (!game || Lemurs::HasStarted(*game) || Lemurs::IsJoinable(*game)) return;
    auto isGuest = [](auto& player) { return player->PlayerId != TownId() && !IsSimulated(player->PlayerId); };
    for (auto& guest : game->PlayerList | std::views::filter(isGuest)) {
        auto bag = FindStored<AvatarBag>(guest->PlayerId);
        if (!bag) continue; // the guest has deleted their account
        RefillingTokens turns = TokensOf(Blueprint::TokenType::Lemur, *bag);
        if (turns.count < turns.limit) ++turns.count;
    }
    erase_if(game->PlayerList, isGuest); // so that they get their turns back only once
}

static void OpenGame() {
    ReturnTurnsOfGuests();
    Town().LemurGame = Lemurs::NewGame();
    TellTown(Make<LemurGameChangeAdd>(Town().LemurGame));
}

// In a simulated player's town, a new game opens whenever the last one is over, if the owner's level is high enough.
static void OfferGameToGuests() {
    if (IsSimulated(TownId()) && Lemurs::HasLevelForLemurGame(TownId()) && Lemurs::IsOver(Town().LemurGame)) OpenGame();
}

ON(Renewal) { OfferGameToGuests(); }

ON(Meanwhile) {
    auto game = Town().LemurGame;
    if (game && Lemurs::HasStarted(*game) && Now() < game->PlayEndAt) Lemurs::LetNeighboursCatchUp(*game);
    if (game && IsSimulated(TownId()) && Lemurs::IsAwaited(*game)) Lemurs::StartForGuests(game);
    if (game) Lemurs::MakeRoomForGuests(game);
    ReturnTurnsOfGuests();
    OfferGameToGuests(); // last, otherwise it could replace a game that a guest is waiting for
}

RULE(LemurGameAdd) {
    auto& town = MyTown();
    NeedPermit(Blueprint::PermitActionType::LemurGame);
    Need(town.LemurSchedule && town.LemurSchedule->ScheduleAt <= Now(), LemurGameResult::BadState);
    Need(Lemurs::IsOver(town.LemurGame), LemurGameResult::BadState);
    OpenGame();
    ack.LemurSchedule = town.LemurSchedule = Lemurs::NextSchedule();
}

RULE(LemurGameStart) {
    auto game = Need(MyTown().LemurGame, LemurGameResult::BadLemurGame);
    Need(Lemurs::IsJoinable(*game), LemurGameResult::BadState);
    Need(int(game->PlayerList.size()) >= Constant(Lemurs::LemurPlayerMin), LemurGameResult::UnderflowPlayer);
    Lemurs::Start(game);
}

RULE(LemurGamePlayerJoin) {
    auto game = Lemurs::Game();
    NeedPermit(Blueprint::PermitActionType::LemurGame);
    Need(!Find(game->PlayerList, &LemurGamePlayer::PlayerId, MyId()), LemurGameResult::AlreadyJoined);
    Need(!Lemurs::IsFull(*game), LemurGameResult::OverflowPlayer); // checked first: a full game may have started
    Need(Lemurs::IsJoinable(*game), LemurGameResult::BadState);
    UseToken(Blueprint::TokenType::Lemur);
    Lemurs::Enter(*game, MyId());
    TellTown(Make<LemurGameChangePlayerJoin>(MyId()));
    if (IsSimulated(TownId())) Lemurs::StartForGuests(game);
    Lemurs::MakeRoomForGuests(game);
}

RULE(LemurGamePlayerHit) {
    auto game = Lemurs::Game();
    auto mine = Lemurs::MyEntry(*game);
    auto gem = Need(Find(game->GemList, &LemurGem::GemNo, req.GemNo), LemurGameResult::BedGemNo);
    Need(!Lemurs::HasBroken(*mine, *gem), LemurGameResult::AlreadyHit);
    double second = (Now() - game->PlayStartAt).Seconds();
    Need(Lemurs::IsGemVisibleAt(*gem, second, Constant(Lemurs::LemurGemHitWaitSec)), LemurGameResult::BadGemTime);
    Lemurs::LetNeighboursCatchUp(*game);
    Lemurs::Break(*game, *mine, *gem);
}

RULE(LemurGameResultInfo) {
    auto game = Lemurs::Game();
    auto mine = Lemurs::MyUnpaidResult(*game);
    mine->Rewarded = mine->ScoreRewardHeart == 0 && mine->RankRewardFame == 0; // no reward: the result is shown once
    ack.LemurGameResultInfo = Make<LemurGameResultInfo>(game->TotalScore);
    ack.LemurGameResultInfo->PlayerList = game->PlayerList;
}

RULE(LemurGameRewardCollect) {
    auto mine = Lemurs::MyUnpaidResult(*Lemurs::Game());
    mine->Rewarded = true;
    Earn(Heart, mine->ScoreRewardHeart);
    AddFame(mine->RankRewardFame);
}
}

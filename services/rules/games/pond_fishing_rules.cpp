// The fishing contests at the towns' ponds. Rivals take part in each contest. What they have caught so far is
// calculated from the time, at each request and while the player waits.
#include "foundation/math/random.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/fish.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "services/rules/games/fishing.h"
#include "services/rules/people/rankings.h"
#include "services/rules/player.h"
#include <functional>
#include <ranges>

namespace Rules {
namespace Ponds {
using enum Blueprint::ConstantType;
using Result = PondFishingContestResult;

// Also the fixed length of each FishSizeList: Enter fills it to this size, and Record replaces an
// element but never adds one.
constexpr size_t CatchesThatCount = 3;

// A rival lands a fish at every multiple of secondsPerCatch after the start, so with 28 at 28, 56
// and 84 seconds.
struct Rival {
    int64_t id;
    int secondsPerCatch;
};
constexpr int64_t Greta = 90001, Tamsin = 200001, Barnaby = 100001;
// The order matters: NewContest admits rivals from the front until the places run out, so those at
// the end are the first to stay away.
constexpr Rival Rivals[] = {{Neighbours[2], 28}, {Neighbours[1], 42}, {Greta, 35}, {Tamsin, 58}, {Barnaby, 85}};

struct Catch {
    int fishRef, grams;
};

// Draws twice from the dice: first the kind, weighted by Ratio, then a weight between SizeMin and
// SizeMax, both included. With ratios 1 and 3, the second kind comes up three times out of four.
// BestCatches replays these draws, so a change to their number or order, or to the rows of
// PondFish, also changes what rivals have caught in a running contest.
static Catch RandomCatch(std::mt19937& dice) {
    std::vector<Ref<Blueprint::PondFish>> kinds;
    std::vector<int> ratios;
    for (auto [id, kind] : Table<Blueprint::PondFish>()) {
        kinds.push_back(kind);
        ratios.push_back(kind->Ratio);
    }
    auto kind = kinds.at(std::discrete_distribution<size_t>(ratios.begin(), ratios.end())(dice));
    return {kind->ID, std::uniform_int_distribution(kind->SizeMin, kind->SizeMax)(dice)};
}

static bool IsRunning(Ref<PondFishingContest> contest) { return contest && Now() < contest->WillCloseAt; }

static Ref<PondFishingPlayer> EntryOf(Ref<PondFishingContest> contest, int64_t id) { // null: not taking part
    for (auto& player : contest->PlayerList)
        if (player->PlayerId() == id) return player;
    return nullptr;
}

// Callers may use EntryOf for the current player afterwards without checking for null.
static Ref<PondFishingContest> ContestThatIJoined(Result ifNotJoined = Result::NotJoined) {
    auto contest = Town().PondFishingContest;
    Need(IsRunning(contest), Result::NotOpened);
    Need(EntryOf(contest, MyId()), ifNotJoined);
    return contest;
}

// ---- starting a contest

static Ref<PondFishingPlayer> Enter(Ref<PondFishingContest> contest, Ref<AvatarBaseInfo> angler) {
    auto player = Add(contest->PlayerList, Make<PondFishingPlayer>(/*Rank=*/0, /*RewardFame=*/0, angler->Name));
    // The zeros stand for places without a fish. As the smallest values they are replaced first,
    // and they ensure that a search for the smallest fish never meets an empty list.
    for (size_t i = 0; i < CatchesThatCount; ++i) player->FishSizeList.push_back(0);
    player->PlayerInfo = angler;
    return player;
}

// Works for players other than the one who makes the request, but expects that they have a stored
// avatar.
static bool HasLevelForContests(int64_t player) {
    auto permit = RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::PondFishing);
    return FindStored<AvatarBag>(player)->AvatarLevel->Level >= permit->Level;
}

// Returns a new contest. Its rivals leave a place free for each connected player who could come and join.
static Ref<PondFishingContest> NewContest(int64_t owner) {
    const auto guests = std::ranges::count_if(
        ConnectedPlayers(), [=](int64_t id) { return id != owner && !IsSimulated(id) && HasLevelForContests(id); });
    // Both later deadlines count from the close, not from the opening.
    DateTime end = Now() + Minutes(Constant(PondFishingPlayTimeMinute));
    auto contest = Make<PondFishingContest>(end, end + Minutes(Constant(PondFishingWaitTimeMinute)),
        end + Minutes(Constant(PondFishingRewardExpireMinute)));
    Enter(contest, InfoOf(owner));
    for (auto& rival : Rivals) {
        // With a maximum of 5 and one possible guest, rivals enter while the list has fewer than 4
        // entries. The owner and three rivals take part, and one place stays free.
        bool hasRoom = std::ssize(contest->PlayerList) + guests < Constant(PondFishingPlayerCountMax);
        // A neighbour who owns the contest has already been entered above, and must not be listed
        // twice.
        if (hasRoom && rival.id != owner) Enter(contest, InfoOf(rival.id));
    }
    return contest;
}

// ---- the standings

using Telling = void (*)(Ref<Record>);

// Replaces the smallest fish without comparing, so the caller must make sure that the new one
// belongs among the best. For example, 400 turns {300, 500, 200} into {300, 500, 400}. The ranks
// are out of date until RankAnglers runs.
static void Record(PondFishingPlayer& player, Catch fish, Telling tell) {
    *std::ranges::min_element(player.FishSizeList) = fish.grams;
    tell(Make<PondFishingContestChangePlayerRecord>(player.PlayerId(), fish.fishRef, fish.grams));
}

// Anglers without a catch are left out and keep rank 0. On equal weight the stable sort keeps the
// order of PlayerList, so whoever entered earlier is in front.
static void RankAnglers(Ref<PondFishingContest> contest, Telling tell) {
    std::vector<Ref<PondFishingPlayer>> anglers;
    for (auto& player : contest->PlayerList)
        if (player->GetTotalWeight() > 0) anglers.push_back(player);
    std::ranges::stable_sort(anglers, std::greater(), [](auto& player) { return player->GetTotalWeight(); });
    for (int16_t rank = 1; auto& player : anglers) {
        auto prize = Row<Blueprint::PondFishingReward>(rank);
        player->RewardFame = prize ? prize->RewardFame : 0;
        // Stores the new rank and compares the old one in a single step, so that clients hear only
        // of ranks that have changed. RewardFame is set before, because the message carries it.
        if (std::exchange(player->Rank, rank) != rank)
            tell(Make<PondFishingContestChangePlayerRank>(player->PlayerId(), rank, player->RewardFame));
        ++rank;
    }
}

// Returns the rival's best catches so far. The dice depend only on the contest and the rival, so that later calls draw
// the same catches again.
static std::vector<Catch> BestCatches(const Rival& rival, Ref<PondFishingContest> contest) {
    // Reverses the calculation in NewContest, where the close is the start plus the playing time.
    DateTime begunAt = contest->WillCloseAt - Minutes(Constant(PondFishingPlayTimeMinute));
    // The time stops at the close, so calls after the end still give the final result.
    double fished = (std::min(Now(), contest->WillCloseAt) - begunAt).Seconds();
    std::mt19937 dice(uint32_t(begunAt.ticks + rival.id));
    std::vector<Catch> best;
    // Fish that won't be among the best must be drawn too, because each draw moves the dice on.
    // After 100 seconds, a rival with 28 seconds per catch has drawn three times.
    for (int second = rival.secondsPerCatch; second <= fished; second += rival.secondsPerCatch)
        best.push_back(RandomCatch(dice));
    std::ranges::sort(best, std::greater(), &Catch::grams);
    // Early in the contest there are fewer catches than places. The minimum keeps resize from
    // adding empty ones.
    best.resize(std::min(best.size(), CatchesThatCount));
    return best;
}

// Brings the rivals' entries and everybody's ranks up to the present. It has to run before ranks
// or prizes are read, since nothing else moves the rivals on. Repeating it at the same moment
// changes nothing.
static void LetRivalsCatchUp(Ref<PondFishingContest> contest, Telling tell = NotifyTown) {
    for (auto& rival : Rivals) {
        auto player = EntryOf(contest, rival.id);
        if (!player) continue;
        // Goes from the lightest to the heaviest. A weight that is already in the list was
        // recorded by an earlier call and is skipped.
        for (auto& fish : BestCatches(rival, contest) | std::views::reverse)
            if (std::ranges::count(player->FishSizeList, fish.grams) == 0) Record(*player, fish, tell);
    }
    RankAnglers(contest, tell);
}

// ---- the neighbours' own contests

static bool IsRival(int64_t id) { return std::ranges::count(Rivals, id, &Rival::id) > 0; }

// Rivals never collect anything. If they counted here, a neighbour's next contest would have to
// wait until the rewards expire.
static bool AwaitsPrize(Ref<PondFishingPlayer> player) {
    return !player->Rewarded && player->GetTotalWeight() > 0 && !IsRival(player->PlayerId());
}

// Returns the neighbour's contest. Starts a new one once the old one is over, and no guest has a prize left to collect.
static Ref<PondFishingContest> ContestOfNeighbour(int64_t neighbour) { // null: the neighbour's level is too low
    if (!HasLevelForContests(neighbour)) return nullptr;
    // A reference, so that the assignment below replaces the contest in the neighbour's stored
    // town.
    auto& contest = FindStored<TownBag>(neighbour)->PondFishingContest;
    bool isOver = !contest || (!IsRunning(contest) && std::ranges::none_of(contest->PlayerList, AwaitsPrize));
    // If isOver is false, the contest exists, so reading its deadline is possible here. Once that
    // has passed, prizes that are still uncollected no longer hold up the next contest.
    if (isOver || Now() >= contest->WillRewardExpireAt) {
        contest = NewContest(neighbour);
        NotifyTown(neighbour, Make<PondFishingContestChangeAdd>(contest));
    }
    return contest;
}

// ---- ending a contest

static Ref<PondFishingPlayer> MyUnpaidResult() { // null: there is no prize to collect
    auto contest = Need(Town().PondFishingContest, Result::NotOpened);
    auto mine = Need(EntryOf(contest, MyId()), Result::NotJoined);
    Need(!IsRunning(contest), Result::NotClosed);
    // Time may have passed between the last catch-up and the close, so the final ranks are settled
    // before the prize is read.
    LetRivalsCatchUp(contest);
    return AwaitsPrize(mine) && Now() < contest->WillRewardExpireAt ? mine : nullptr;
}

// Expects a rank that has a row in PondFishingReward, so the ranks must be settled first. The
// grade multiplies the experience but not the fame: 50 with a multiple of 2 gives 100. It is the
// current player's grade, which is why stored prizes wait for their winner to arrive.
static Ref<AvatarPondFishingContestReward> PrizeOf(const PondFishingPlayer& me) {
    auto prize = Row<Blueprint::PondFishingReward>(me.Rank);
    int expMultiple = Row<Blueprint::FishingGrade>(Me().AvatarFishingGrade->Grade)->RewardExpMultiple;
    return Make<AvatarPondFishingContestReward>(me.Rank, prize->RewardFame, prize->RewardExp * expMultiple);
}

static void GivePrize(PondFishingPlayer& me) {
    // Calculated before the grade grows below, so that this contest's own fish don't raise its
    // experience multiple.
    auto prize = PrizeOf(me);
    me.Rewarded = true;
    AddExp(prize->RewardExp);
    AddFame(prize->RewardFame);
    // Multiplies before the integer division: a weight of 1234 with a ratio of 10 gives 123.
    AddToFishingGrade(me.GetTotalWeight() * Constant(FishingGradeSizeRatio) / 100);
}

// Stores the prizes that weren't collected, because the town is about to lose the contest. Their winners get them when
// they next enter any town.
static void StoreUncollectedPrizes(Ref<PondFishingContest> contest) {
    // Settles the ranks silently, as the contest is about to be replaced. The type needs the
    // leading colons because the function Record hides it in this namespace.
    LetRivalsCatchUp(contest, [](Ref<::Record>) {});
    auto& past = StoredOrNew<PondFishingContest>(contest->WillCloseAt.ticks);
    past.WillRewardExpireAt = contest->WillRewardExpireAt;
    for (auto& player : contest->PlayerList)
        if (AwaitsPrize(player)) past.PlayerList.push_back(player);
}

static void GiveStoredPrizes() {
    for (int64_t no : StoredNumbers<PondFishingContest>()) {
        auto past = FindStored<PondFishingContest>(no);
        bool isOver = Now() >= past->WillRewardExpireAt;
        // Marks the prize as paid but leaves the record in place, since other winners may still
        // come for theirs until it expires.
        if (auto mine = isOver ? nullptr : EntryOf(past, MyId()); mine && !mine->Rewarded) GivePrize(*mine);
        if (isOver) DeleteStored<PondFishingContest>(no);
    }
}
}

ON(Arrival) {
    Ponds::GiveStoredPrizes();
    auto& contest = Town().PondFishingContest;
    if (IsSimulated(TownId())) Ponds::ContestOfNeighbour(TownId());
    if (contest && Now() >= contest->WillRewardExpireAt) contest = nullptr;
    if (contest) Ponds::LetRivalsCatchUp(contest);
}

ON(Meanwhile) {
    auto& contest = Town().PondFishingContest;
    // ContestOfNeighbour doesn't look at WillNextOpenAt itself, so the wait between contests is
    // kept here.
    if (IsSimulated(TownId()) && contest && contest->WillNextOpenAt <= Now()) Ponds::ContestOfNeighbour(TownId());
    if (Ponds::IsRunning(contest)) Ponds::LetRivalsCatchUp(contest);
}

RULE(PondFishingContestPaper) {
    for (int64_t neighbour : Neighbours) Ponds::ContestOfNeighbour(neighbour); // starts the next contest if it is time
    for (int64_t town : StoredNumbers<TownBag>()) {
        auto contest = FindStored<TownBag>(town)->PondFishingContest;
        // Also skips towns without a contest, such as those of neighbours whose level is too low.
        if (town == MyId() || !Ponds::IsRunning(contest)) continue;
        auto owner = PreviewOf(town);
        Add(ack.PaperItemList,
            Make<PondFishingPaperItem>(town, contest->WillCloseAt, owner->Nickname, owner->LevelPoint, owner->Head));
    }
    ack.PaperExpireAt = Now() + Seconds(Constant(Ponds::PondFishingPaperCoolTimeSec));
}

RULE(PondFishingContestOpen) {
    auto& contest = MyTown().PondFishingContest;
    NeedPermit(Blueprint::PermitActionType::PondFishing);
    Need(!Ponds::IsRunning(contest), PondFishingContestResult::AlreadyOpened);
    Need(!contest || contest->WillNextOpenAt <= Now(), PondFishingContestResult::Waiting);
    // Must come before the assignment, which drops the old contest together with its player list.
    if (contest) Ponds::StoreUncollectedPrizes(contest);
    contest = Ponds::NewContest(MyId());
    TellTown(Make<PondFishingContestChangeAdd>(contest));
    AnnounceDeed(Blueprint::AchievementAction::PondFishingContestOpen);
    // Opening counts as joining as well, because NewContest enters the owner.
    AnnounceDeed(Blueprint::MainQuestActionType::PondFishingJoin);
    AnnounceDeed(Blueprint::DailyMissionAction::PondFishingContestJoin);
}

RULE(PondFishingContestJoin) {
    auto contest = Town().PondFishingContest;
    NeedPermit(Blueprint::PermitActionType::PondFishing);
    Need(Ponds::IsRunning(contest), PondFishingContestResult::NotOpened);
    Need(!Ponds::EntryOf(contest, MyId()), PondFishingContestResult::AlreadyJoined);
    Need(int(contest->PlayerList.size()) < Constant(Ponds::PondFishingPlayerCountMax),
        PondFishingContestResult::OverflowPlayer);
    // The turn is taken after the other checks, so that a refused request doesn't cost one.
    RefillingTokens turns = PondTokens();
    Need(turns.Take(), PondFishingContestResult::UnderflowToken);
    Tell(Make<PondFishingChangeToken>(turns.count, turns.updatedAt));
    Ponds::LetRivalsCatchUp(contest);
    TellTown(Make<PondFishingContestChangePlayerJoin>(Ponds::Enter(contest, InfoOf(MyId()))));
    AnnounceDeed(Blueprint::MainQuestActionType::PondFishingJoin);
    AnnounceDeed(Blueprint::DailyMissionAction::PondFishingContestJoin);
}

RULE(PondFishingPlayBegin) {
    auto contest = Ponds::ContestThatIJoined();
    // Uses the general generator, not the repeatable dice of the rivals. The catch enters the
    // standings only in PondFishingPlayEnd.
    auto fish = Ponds::RandomCatch(Random::generator->bits);
    ack.FishRef = fish.fishRef;
    ack.FishSize = fish.grams;
    Ponds::LetRivalsCatchUp(contest);
}

RULE(PondFishingPlayEnd) {
    // The player's contest may have ended, and the next one begun. Clients show no warning for NotOpened.
    auto contest = Ponds::ContestThatIJoined(/*ifNotJoined=*/PondFishingContestResult::NotOpened);
    auto kind = Need(Row<Blueprint::PondFish>(req.FishRef), PondFishingContestResult::BadPlayFish);
    Need(req.FishSize >= kind->SizeMin && req.FishSize <= kind->SizeMax, PondFishingContestResult::BadPlayFish);
    // Spent before the result is looked at, so a fish that got away costs the ticket too.
    if (req.TicketRef) Spend(Stock::Ticket, req.TicketRef, 1);
    Ponds::LetRivalsCatchUp(contest);
    auto mine = Ponds::EntryOf(contest, MyId());
    if (req.PlayResult != PondFishingPlayResult::Catch) return;
    // Every catch counts for the ranking, even one that is too light for the contest.
    AddScore(MyId(), Blueprint::RankingCategory::PondFishing, req.FishSize);
    // A fish as heavy as the lightest one changes nothing: with {300, 500, 200}, 200 is ignored
    // and 201 replaces it.
    bool isAmongBest = req.FishSize > std::ranges::min(mine->FishSizeList);
    if (!isAmongBest) return;
    Ponds::Record(*mine, {req.FishRef, req.FishSize}, TellTown);
    Ponds::RankAnglers(contest, TellTown);
}

RULE(PondFishingContestRewardInfo) {
    if (auto mine = Ponds::MyUnpaidResult())
        ack.Reward = Ponds::PrizeOf(*mine);
    else
        Ponds::EntryOf(Town().PondFishingContest, MyId())->Rewarded = true; // so that the client won't ask again
}

RULE(PondFishingContestRewardCollect) {
    auto contest = Town().PondFishingContest;
    // Checked first, so that a late player gets this answer instead of BadReward.
    Need(contest && Now() < contest->WillRewardExpireAt, PondFishingContestResult::AlreadyRewardExpired);
    Ponds::GivePrize(*Need(Ponds::MyUnpaidResult(), PondFishingContestResult::BadReward));
    if (IsSimulated(TownId())) Ponds::ContestOfNeighbour(TownId()); // starts the next contest if it is time
}

RULE(PondFishingTokenAddNow) {
    RefillingTokens turns = PondTokens();
    // Credits the turns that have come back by now, so that the limit and the price are judged by
    // the current state.
    turns.Refill();
    Need(turns.count < turns.limit, PondFishingResult::BadTokenCount);
    PayCrystals(
        PriceOfWait(turns.updatedAt + turns.period, &Blueprint::TimeCost::PondFishingTokenTime), req.CostCrystal);
    ++turns.count;
    // The wait for this turn has been paid off, so the next one starts now.
    turns.updatedAt = Now();
    Tell(Make<PondFishingChangeToken>(turns.count, turns.updatedAt));
}
}

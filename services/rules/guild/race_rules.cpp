// The orders of a race, and the members who work on them. Each player's own tasks and tokens are in their bag.
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "services/rules/events/event_records.h"
#include "services/rules/guild/guild_scores.h"
#include "services/rules/guild/race.h"
#include "services/rules/people/friend_entries.h"

namespace Rules {
using enum Blueprint::GuildConstantType;

// ---- turns

RaceTurn RaceTurnOf(int64_t no) { return {no, StartOfDay(no * 2), StartOfDay(no * 2 + 1), StartOfDay(no * 2 + 2)}; }
// Both days of a turn give the same number: days 100 and 101 belong to turn 50, which races on day
// 100 and hands out rewards on day 101. The current race can therefore already have ended.
RaceTurn CurrentRaceTurn() { return RaceTurnOf(DayNo() / 2); }
static bool IsRacing(const RaceTurn& turn) { return turn.startAt <= Now() && Now() < turn.endAt; }

// Someone who joins during a race has to wait for the next turn, and someone who has only applied
// can't take part at all.
bool CanTakePart(const GuildMember& member, const RaceTurn& turn) {
    return member.MemberState == GuildMemberState::Joined && member.JoinAt <= turn.startAt;
}

// ---- a guild's race

constexpr int64_t MostGuilds = 1000000;
// Turn 50 of guild 42 gets 50000042. The same number serves as the RaceId and as the key of the
// members' statistics. GuildOfRace and TurnOfRace can only split it again while guild numbers stay
// below MostGuilds.
static int64_t RaceNo(int64_t guild, int64_t turn) { return turn * MostGuilds + guild; }
static int64_t GuildOfRace(int64_t no) { return no % MostGuilds; }
static int64_t TurnOfRace(int64_t no) { return no / MostGuilds; }
Ref<GuildRace> RaceOf(const Guild& guild, int64_t turn) { return FindStored<GuildRace>(RaceNo(guild.GuildId, turn)); }

// Returns the task as it is in the player's bag, or null for simulated players.
static Ref<AvatarGuildRaceOrderTask> OwnTask(int64_t player, int32_t taskNo) {
    // A real player's task exists twice, in the race and in their bag, and TaskNo links the two.
    // Code that changes one has to change the other as well.
    auto bag = IsSimulated(player) ? nullptr : FindStored<AvatarBag>(player);
    if (!bag || !bag->AvatarGuildRace) return nullptr;
    return Find(bag->AvatarGuildRace->TaskList, &AvatarGuildRaceOrderTask::TaskNo, taskNo);
}

// Adds an empty entry if the player has none yet, so the result can be changed at once.
static Ref<GuildRaceOrderMemberStat> StatOf(const GuildRace& race, int64_t player) {
    auto stats = StoredOrNew<GuildRaceOrderMemberStatAck>(race.RaceId).GuildRaceOrderMemberStatList;
    auto stat = Find(stats, &GuildRaceOrderMemberStat::AvatarId, player);
    return stat ? stat : Add(stats, Make<GuildRaceOrderMemberStat>(player));
}

static bool IsFulfilled(const GuildRaceOrderTask& task) {
    return task.TaskValue >= Row<Blueprint::GuildRaceOrder>(task.OrderRef)->ActionParam2;
}

// Removes the task from the race. If `state` is Close, the guild gets its points. If the race has ended, the changes
// name nobody as their cause; otherwise the client of the task's owner would ignore them.
static void EndTask(Guild& guild, GuildRace& race, Ref<GuildRaceOrderTask> task, GuildRaceOrderTaskState state) {
    // The owner and the time decide who is named as the cause. This is worked out once, because
    // each of the messages below must name the same one.
    const int64_t by = Now() < RaceTurnOf(race.TurnId).endAt ? task->MemberId : 0;
    if (auto own = OwnTask(task->MemberId, task->TaskNo)) own->State = state;
    Remove(race.RaceOrderTaskList, task);
    TellGuildAndMe(
        guild, Make<GuildRaceOrderChangeTaskRemove>(race.TurnId, guild.GuildId, race.RaceId, task->TaskNo, by));
    if (state != GuildRaceOrderTaskState::Close) return;
    auto order = Row<Blueprint::GuildRaceOrder>(task->OrderRef);
    // The member's score and the race's score grow by the same amount. CreditMates relies on this:
    // it takes a difference between the race's score and the sum of the members' scores for points
    // that nobody has been credited with.
    auto stat = StatOf(race, task->MemberId);
    ++stat->CloseCount;
    stat->Score += order->OrderScore;
    race.Score += order->OrderScore;
    // Equal scores are ranked by this time. Callers that settle tasks later than they really ended
    // must set it again after this call, as UpdateRace and FinishTasks do.
    race.ScoreAt = Now();
    AddGuildScore(guild.GuildId, Blueprint::GuildRankingCategory::RacePoint, order->OrderScore);
    TellGuildAndMe(
        guild, Make<GuildRaceChangeScore>(race.TurnId, guild.GuildId, race.RaceId, race.Score, order->OrderScore, by));
    AddGuildExp(guild, order->GuildExp, by);
}

static void LetMatesWork(Guild& guild, GuildRace& race);

Ref<GuildRace> UpdateRace(const Guild& guild, int64_t turnNo) {
    const RaceTurn turn = RaceTurnOf(turnNo);
    auto race = RaceOf(guild, turn.no);
    if (!race) return race;
    auto& racing = *FindStored<Guild>(guild.GuildId);
    // Simulated members come first, so that their tasks are closed with points. The loop below
    // would let them fail, because their TaskValue stays 0.
    LetMatesWork(racing, *race);
    if (Now() < turn.endAt || race->RaceOrderTaskList.empty()) return race;
    // EndTask sets ScoreAt to the present, which may be long after the race. Keeping the earlier
    // time stops a late update from costing the guild its place among equal scores.
    const DateTime scoreAt = std::min(race->ScoreAt, turn.endAt);
    // EndTask removes tasks from the race's own list, so the loop needs a separate one. Once the
    // list is empty, further calls return early and change nothing.
    auto open = New<List<Ref<GuildRaceOrderTask>>>();
    for (auto& task : race->RaceOrderTaskList) open.push_back(task);
    for (auto& task : open)
        EndTask(
            racing, *race, task, IsFulfilled(*task) ? GuildRaceOrderTaskState::Close : GuildRaceOrderTaskState::Fail);
    race->ScoreAt = scoreAt;
    return race;
}

Ref<GuildRace> UpdateCurrentRace(const Guild& guild) { return UpdateRace(guild, CurrentRaceTurn().no); }

// ---- rewards that were not collected in time

// Returns the tickets for a guild that is promoted or stays in its league. There are none for a guild that is
// relegated.
static List<Ref<RewardItem>> TicketsFor(const RaceResult& result) {
    if (!result.promotion || result.move == GuildRaceUpDown::Down) return New<List<Ref<RewardItem>>>();
    // With an UpMax of 3, rank 2 gets the tickets for promotion. Rank 0 means no points, so it
    // must not pass as better than rank 1; such a guild gets the tickets for staying unless it
    // moves down.
    bool isAmongBest = result.rank > 0 && result.rank <= result.promotion->UpMax; // also applies in the highest league
    return isAmongBest ? result.promotion->UpRewardTicket : result.promotion->StayRewardTicket;
}

static bool HasCollectedReward(const AvatarBag& bag, GuildRaceRewardCollectState reward) {
    // The state is a set of bits, one for each step. The bag must have an AvatarGuildRace.
    return int(bag.AvatarGuildRace->RewardCollectState) & int(reward);
}

// Mails the member the rewards of their last race that they haven't collected. Must be called before that race, or the
// member's part in it, is deleted. Members who leave or are dismissed during the race get the boxes reached so far.
static void MailUncollectedRewards(const Guild& guild, const GuildMember& member, bool isLeaving = false) {
    using enum Blueprint::GuildRacePointRewardItemType;
    // This doesn't mark the rewards as collected. Each caller must replace or clear the bag's
    // AvatarGuildRace afterwards, or the next call would mail the same rewards again.
    auto bag = IsSimulated(member.MemberId) ? nullptr : FindStored<AvatarBag>(member.MemberId);
    if (!bag || !bag->AvatarGuildRace) return;
    const RaceTurn turn = RaceTurnOf(bag->AvatarGuildRace->TurnId);
    // The update settles open tasks first, because a task fulfilled but not closed can still lift
    // the score to another box.
    auto race = UpdateRace(guild, turn.no);
    const bool hasEnded = turn.endAt <= Now();
    if (!race || !(hasEnded || isLeaving) || !CanTakePart(member, turn)) return;
    auto rewards = Make<Mail>();
    if (!HasCollectedReward(*bag, GuildRaceRewardCollectState::ResultRewardCollected))
        for (auto& box : RewardBoxesFor(member.MemberId, *race)) {
            // Crystals are summed into one number, while the other rewards are attached to the
            // mail as items.
            if (box->ItemType == Crystal)
                rewards->Crystal += box->RewardItem->Count;
            else
                Add(box->ItemType == Stuff ? rewards->Stuff : rewards->Ticket, box->RewardItem);
        }
    // A rank is final only when the race has ended, so members who leave during the race get no
    // tickets for it.
    if (hasEnded && !HasCollectedReward(*bag, GuildRaceRewardCollectState::RankRewardCollected))
        for (auto& ticket : TicketsFor(ResultOf(guild, *race))) Add(rewards->Ticket, ticket);
    if (rewards->Crystal > 0 || !rewards->Stuff.empty() || !rewards->Ticket.empty())
        MailUncollected(std::vector<Ref<Record>>{rewards}, member.MemberId);
}

// ---- orders

static int LowestLevelIn(const Guild& guild) { // ignores simulated members
    // Also the result if the guild has no real members. RandomOrder uses the same 1000 for boxes
    // that ignore the members' levels.
    int lowest = 1000;
    for (auto& member : JoinedMembers(guild))
        if (!IsSimulated(member->MemberId)) lowest = std::min(lowest, int(PreviewOf(member->MemberId)->LevelPoint));
    return lowest;
}

// The orders in the first three boxes suit the levels of all real members.
static int RandomOrder(const Guild& guild, const GuildRace& race, int boxNo, DateTime at) {
    auto league = Row<Blueprint::GuildRaceLeague>(race.LeagueRef);
    // The ratios are weights and needn't add up to 100. With 50, 30 and 20, a share of 0 to 49
    // gives grade 1, 50 to 79 gives grade 2, and 80 to 99 gives grade 3.
    auto dice = DiceOf(race.RaceId + boxNo, at);
    const int share =
        int(dice() % unsigned(league->OrderEasyRatio + league->OrderMediumRatio + league->OrderHardRatio));
    const int grade = share < league->OrderEasyRatio                              ? 1
                      : share < league->OrderEasyRatio + league->OrderMediumRatio ? 2
                                                                                  : 3;
    const int level = boxNo <= 3 ? LowestLevelIn(guild) : 1000;
    std::vector<int> orders;
    for (auto [id, row] : Table<Blueprint::GuildRaceOrder>()) {
        // A box that is being renewed still holds its old order here, so that order is excluded
        // too and the box gets a different one.
        bool isOnBoard = bool(Find(race.RaceOrderBoxList, &GuildRaceOrderBox::OrderRef, id));
        if (row->Grade == grade && row->LevLimit <= level && !isOnBoard) orders.push_back(id);
    }
    // If no order of the grade fits, order 1 is used, even if it is on the board already.
    return orders.empty() ? 1 : PickOne(orders, dice);
}

static void RenewBox(const Guild& guild, GuildRace& race, GuildRaceOrderBox& box, int64_t by, DateTime at = Now()) {
    // The new order is drawn now, but nobody can take it until CreateAt has passed. CreateAt must
    // be set first, because the dice for the order depend on it. `at` lies in the past when
    // simulated members catch up.
    box.CreateAt = at + Minutes(Constant(GuildRaceOrderCoolTimeMinute));
    box.OrderRef = RandomOrder(guild, race, box.BoxNo, box.CreateAt);
    TellGuildAndMe(guild, Make<GuildRaceOrderChangeBox>(
                              race.TurnId, guild.GuildId, race.RaceId, box.BoxNo, box.OrderRef, box.CreateAt, by));
}

static Ref<GuildRaceOrderTask> TakeOrder(const Guild& guild, GuildRace& race, GuildRaceOrderBox& box, int64_t player,
    int32_t taskNo, DateTime expireAt, DateTime at = Now()) {
    // The task copies OrderRef from the box, so it must be made before RenewBox puts another order
    // there.
    auto task =
        Add(race.RaceOrderTaskList, Make<GuildRaceOrderTask>(race.TurnId, guild.GuildId, race.RaceId, taskNo,
                                        box.OrderRef, player, /*done=*/0, expireAt, GuildRaceOrderTaskState::Accept));
    TellGuildAndMe(guild, Make<GuildRaceOrderChangeTaskAdd>(race.TurnId, guild.GuildId, race.RaceId, taskNo,
                              task->OrderRef, player, task->TaskValue, expireAt, task->State, player));
    RenewBox(guild, race, box, player, at);
    return task;
}

// ---- opening the race

static void GiveTokens(int64_t player, const GuildRace& race) {
    // Replaces everything the player has from an earlier race, including rewards. Whoever calls
    // this for a new turn must have called MailUncollectedRewards before.
    auto bag = FindStored<AvatarBag>(player);
    if (!bag) return;
    int tokens = Row<Blueprint::GuildRaceLeague>(race.LeagueRef)->OrderCount;
    bag->AvatarGuildRaceToken =
        Make<AvatarGuildRaceToken>(race.TurnId, tokens, Constant(GuildRaceExtraOrderTokenCountMax));
    bag->AvatarGuildRace = Make<AvatarGuildRace>(race.TurnId);
    bag->RaceReward = nullptr;
}

static void ForgetRace(int64_t no) {
    DeleteStored<GuildRace>(no);
    DeleteStored<GuildRaceOrderMemberStatAck>(no);
}

// Moves the guild up or down a league, depending on the result of its last race, which may have been long ago.
static void UpdateLeague(Guild& guild, int64_t turn) {
    // Leagues are worked out before the second loop deletes races, since LeagueAfter needs them.
    // When turn 12 is opened, the race of turn 11 stays and those up to turn 10 go.
    for (int64_t no : StoredNumbers<GuildRace>())
        if (GuildOfRace(no) == guild.GuildId && TurnOfRace(no) < turn)
            guild.LeagueRef = LeagueAfter(guild, *FindStored<GuildRace>(no));
    for (int64_t no : StoredNumbers<GuildRace>())
        if (GuildOfRace(no) == guild.GuildId && TurnOfRace(no) < turn - 1) ForgetRace(no);
}

// Every few hours a simulated member takes an order. The time for the next one is first set when the race is opened.
static constexpr TimeSpan PauseOfMates = Hours(4), WorkOfMates = Hours(2);
static DateTime& MatesWorkNextAt(const Guild& guild) { return StoredMoment("GuildRaceOrderOfMates", guild.GuildId); }

// Returns the simulated members who had joined by then.
static std::vector<int64_t> SimulatedMembersAt(const Guild& guild, DateTime at) {
    std::vector<int64_t> members;
    for (auto& member : JoinedMembers(guild))
        if (IsSimulated(member->MemberId) && member->JoinAt <= at) members.push_back(member->MemberId);
    return members;
}

// Distributes the orders that make up the guild's score so far among the simulated members.
static void CreditMates(const Guild& guild, const GuildRace& race, const Standing& seen, int64_t score) {
    const auto members = SimulatedMembersAt(guild, Now());
    // Only the part of the score that no member has been credited with is handed out, so repeated
    // calls don't count anything twice. If 200 points are missing and the orders brought 150 and
    // 120, the first member gets 150 and the second 50.
    int64_t missing = score;
    for (auto& stat : StoredOrNew<GuildRaceOrderMemberStatAck>(race.RaceId).GuildRaceOrderMemberStatList)
        missing -= stat->Score;
    // Members take turns, starting again with the first when there are more orders than members.
    // Without members there is nobody to credit, and the modulo would divide by zero.
    for (size_t i = 0; i < seen.orders.size() && missing > 0 && !members.empty(); ++i) {
        auto stat = StatOf(race, members[i % members.size()]);
        const int points = int(std::min<int64_t>(seen.orders[i], missing));
        ++stat->CloseCount;
        stat->Score += points;
        missing -= points;
    }
}

// Until a real member opens the race, other guilds see the simulated members' score. The race then begins with it.
static void BeginWithVisibleScore(const Guild& guild, GuildRace& race) {
    const Standing seen = StandingAtOpening(FindStored<Guild>(guild.GuildId), race);
    // The score can only rise here. This matters when LetMatesWork calls this for a race that is
    // already under way.
    if (seen.score >= race.Score) race.Score = seen.score, race.ScoreAt = seen.scoreAt;
    CreditMates(guild, race, seen, race.Score);
    // The next multiple of four hours, strictly after now: 9.5 hours after tick 0 gives 12, and
    // exactly 12 gives 16. All guilds thus share the same grid of moments.
    MatesWorkNextAt(guild) = DateTime{(Now().ticks / PauseOfMates.ticks + 1) * PauseOfMates.ticks};
}

// Any member who had joined when the turn began can open the race, once per turn. All checks come
// before the first change.
RULE(GuildRaceOpen) {
    using enum GuildRaceResult;
    auto& guild = MyGuild(req.GuildId);
    const RaceTurn turn = CurrentRaceTurn();
    auto permit = RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::GuildPuzzle);
    Need(MyLevel() >= permit->Level, CannotOpen);
    Need(req.TurnId == turn.no, BadTurnId);
    Need(IsRacing(turn), CannotOpen);
    Need(CanTakePart(*MemberOf(guild, MyId()), turn), BadMemberState);
    Need(!RaceOf(guild, turn.no), AlreadyRaceOpened);
    // Must come before UpdateLeague, which deletes the old races that these rewards are computed
    // from, and before GiveTokens, which replaces the record of what each member has collected.
    for (auto& member : JoinedMembers(guild)) MailUncollectedRewards(guild, *member);
    UpdateLeague(guild, turn.no);
    auto& race = StoredOrNew<GuildRace>(RaceNo(guild.GuildId, turn.no));
    race.TurnId = turn.no;
    race.RaceId = RaceNo(guild.GuildId, turn.no);
    // Read after UpdateLeague, so that the last result counts. A guild without a league starts in
    // league 1.
    race.LeagueRef = std::max(1, int(guild.LeagueRef));
    BeginWithVisibleScore(guild, race);
    // Boxes are added one by one, so RandomOrder sees the earlier ones and avoids their orders.
    // They are created just now and can be opened without waiting.
    for (int no = 1; no <= Constant(GuildRaceOrderListCount); ++no)
        Add(race.RaceOrderBoxList, Make<GuildRaceOrderBox>(turn.no, guild.GuildId, race.RaceId, no,
                                       RandomOrder(guild, race, no, turn.startAt), JustNow()));
    auto change =
        Make<GuildRaceChangeOpen>(turn.no, guild.GuildId, race.RaceId, race.LeagueRef, race.Score, race.ScoreAt);
    change->RaceOrderBoxList = race.RaceOrderBoxList;
    change->RequestAvatarId = MyId();
    // Members who joined after the turn began get tokens as well, but the rules for taking orders
    // and collecting rewards turn them away with CanTakePart.
    for (auto& member : JoinedMembers(guild)) {
        if (IsSimulated(member->MemberId)) continue;
        GiveTokens(member->MemberId, race);
        Notify(member->MemberId, change); // also to MyId(), because the response doesn't contain their tokens
    }
    ack.GuildRace = RaceOf(guild, turn.no);
}

// ---- working on an order

static GuildRace& MyRace(const Guild& guild, int64_t raceId) {
    // Simulated members catch up before the request is checked, so a box may have been renewed
    // since the client last saw it.
    auto race = UpdateCurrentRace(guild);
    Need(race && race->RaceId == raceId, GuildRaceOrderResult::BadRaceId);
    // On the second day of a turn the race is still the current one, but nobody may work on it any
    // more.
    Need(Now() < RaceTurnOf(race->TurnId).endAt, GuildRaceOrderResult::BadGuildRace);
    return *race;
}

static Ref<GuildRaceOrderBox> BoxIn(const GuildRace& race, int16_t boxNo) {
    return Need(Find(race.RaceOrderBoxList, &GuildRaceOrderBox::BoxNo, boxNo), GuildRaceOrderResult::BadBoxNo);
}

static Ref<GuildRaceOrderTask> MyTask(const GuildRace& race, int32_t taskNo) {
    auto task =
        Need(Find(race.RaceOrderTaskList, &GuildRaceOrderTask::TaskNo, taskNo), GuildRaceOrderResult::BadTaskNo);
    Need(task->MemberId == MyId(), GuildRaceOrderResult::BadMemberId);
    return task;
}

RULE(GuildRaceOrderBoxOpen) {
    using enum GuildRaceOrderResult;
    auto& guild = MyGuild(req.GuildId);
    auto& race = MyRace(guild, req.RaceId);
    const RaceTurn turn = RaceTurnOf(race.TurnId);
    auto box = BoxIn(race, req.BoxNo);
    Need(CanTakePart(*MemberOf(guild, MyId()), turn), CannotJoin);
    // A member works on one order at a time. A task that has expired still blocks the next one
    // until its owner closes it.
    Need(!Find(race.RaceOrderTaskList, &GuildRaceOrderTask::MemberId, MyId()), RaceInProgress);
    Need(box->CreateAt <= Now(), BadOrderBoxCreateAt);
    auto order = Row<Blueprint::GuildRaceOrder>(box->OrderRef);
    NeedLevel(order->LevLimit);
    auto& tokens = *Need(Me().AvatarGuildRaceToken, BadTokenCount);
    // The token is taken only after the checks on the box, the level and the running task. Neither
    // dropping nor failing the task returns it.
    Need(tokens.RaceTokenCount > 0, UnderflowTokenCount);
    Tell(Make<AvatarGuildRaceChangeToken>(--tokens.RaceTokenCount));
    auto own = Me().AvatarGuildRace->TaskList;
    // Ended tasks leave the race's list but stay in the player's own. A number from the race's
    // list alone could repeat one of those, and OwnTask might then find the old task instead of
    // the new one.
    int32_t taskNo = std::max(
        NextNo(race.RaceOrderTaskList, &GuildRaceOrderTask::TaskNo), NextNo(own, &AvatarGuildRaceOrderTask::TaskNo));
    // A TimeLimitMinute of 0 means until the end of the race. Other limits are cut off there too:
    // an order of 180 minutes, taken two hours before the end, has only 120.
    DateTime expireAt = order->TimeLimitMinute ? Now() + Minutes(order->TimeLimitMinute) : turn.endAt;
    auto task = TakeOrder(guild, race, *box, MyId(), taskNo, std::min(expireAt, turn.endAt));
    Tell(Make<AvatarGuildRaceChangeTaskAdd>(Add(own, From<AvatarGuildRaceOrderTask>(task))));
}

// Throws an order away unused. The box must be open, so an order that is still waiting can't be
// exchanged again and again.
RULE(GuildRaceOrderBoxClose) {
    auto& guild = MyGuild(req.GuildId);
    NeedGrade(guild, GuildMemberGrade::Elder);
    auto& race = MyRace(guild, req.RaceId);
    auto box = BoxIn(race, req.BoxNo);
    Need(box->CreateAt <= Now(), GuildRaceOrderResult::BadOrderBoxCreateAt);
    RenewBox(guild, race, *box, MyId());
}

RULE(GuildRaceOrderBoxCoolTimeSkip) {
    auto& guild = MyGuild(req.GuildId);
    auto& race = MyRace(guild, req.RaceId);
    auto box = BoxIn(race, req.BoxNo);
    Need(box->CreateAt > Now(), GuildRaceOrderResult::BadOrderBoxCreateAt);
    PayCrystals(PriceOfWait(box->CreateAt, &Blueprint::TimeCost::GuildRaceOrderTime), req.CostCrystal);
    // Only the wait ends. The order in the box was already drawn by RenewBox and stays the same.
    box->CreateAt = JustNow();
    TellGuild(guild, Make<GuildRaceOrderChangeBoxCreateAt>(
                         race.TurnId, guild.GuildId, race.RaceId, box->BoxNo, box->CreateAt, MyId()));
}

// EndTask has already changed the state in the player's bag. Their client still has to be told
// about its own task, because the messages of EndTask are about the race.
static void EndOwnTask(Guild& guild, GuildRace& race, Ref<GuildRaceOrderTask> task, GuildRaceOrderTaskState state) {
    EndTask(guild, race, task, state);
    Tell(Make<AvatarGuildRaceChangeTaskState>(task->TaskNo, state));
}

RULE(GuildRaceOrderTaskDrop) {
    auto& guild = MyGuild(req.GuildId);
    auto& race = MyRace(guild, req.RaceId);
    auto task = MyTask(race, req.TaskNo);
    // A fulfilled task has to be closed instead, otherwise the guild would lose its points.
    Need(!IsFulfilled(*task), GuildRaceOrderResult::CannotDropTask);
    EndOwnTask(guild, race, task, GuildRaceOrderTaskState::Drop);
}

RULE(GuildRaceOrderTaskClose) {
    using enum GuildRaceOrderTaskState;
    auto& guild = MyGuild(req.GuildId);
    auto& race = MyRace(guild, req.RaceId);
    auto task = MyTask(race, req.TaskNo);
    // A fulfilled task earns its points even when it is closed after ExpireAt, because progress
    // already stopped at that time. An unfulfilled one can be closed only once it has expired, and
    // then it fails.
    Need(IsFulfilled(*task) || task->ExpireAt <= Now(), GuildRaceOrderResult::BadGuildRaceOrderTaskState);
    EndOwnTask(guild, race, task, IsFulfilled(*task) ? Close : Fail);
}

RULE(AvatarGuildRaceOrderTokenAdd) {
    using enum AvatarGuildRaceResult;
    auto& tokens = *Need(Me().AvatarGuildRaceToken, BadAvatarGuildInfo);
    Need(tokens.TurnId == CurrentRaceTurn().no, BadAvatarRaceTurnId);
    // An extra token can be bought only when the normal ones are used up. Buying moves one from
    // the extra count to the normal count, so the extra count limits the purchases per turn.
    Need(tokens.RaceTokenCount < 1 && tokens.RaceExtraTokenCount > 0, BadTokenCount);
    Pay(Crystal, Constant(GuildRaceExtraOrderTokenCostCrystal));
    Tell(Make<AvatarGuildRaceChangeExtraToken>(++tokens.RaceTokenCount, --tokens.RaceExtraTokenCount));
}

RULE(GuildRaceOrderMemberStat) {
    auto& guild = MyGuild(req.GuildId);
    auto race = Need(UpdateCurrentRace(guild), GuildRaceOrderResult::BadGuildRace);
    ack.GuildRaceOrderMemberStatList =
        StoredOrNew<GuildRaceOrderMemberStatAck>(race->RaceId).GuildRaceOrderMemberStatList;
}

// Counts what the player does towards their accepted tasks. Conditions that need only the bag are
// checked first, because updating the race is more work and most deeds don't concern it.
ON(Deed) {
    if (IsSimulated(MyId()) || !Me().AvatarGuildRace) return;
    for (auto& own : Me().AvatarGuildRace->TaskList) {
        auto order = Row<Blueprint::GuildRaceOrder>(own->OrderRef);
        bool counts = own->State == GuildRaceOrderTaskState::Accept && Now() < own->ExpireAt &&
                      event.Is(order->Action) && (!order->ActionParam1 || order->ActionParam1 == event.ref);
        if (!counts || own->TaskValue >= order->ActionParam2) continue;
        auto guild = JoinedOrAppliedGuildOf(MyId());
        // The update can end the race and its tasks, so the task is looked up afterwards. If it is
        // gone, the deed no longer counts.
        auto race = guild ? UpdateCurrentRace(*guild) : nullptr;
        auto task = race ? Find(race->RaceOrderTaskList, &GuildRaceOrderTask::TaskNo, own->TaskNo) : nullptr;
        if (!task || task->MemberId != MyId()) continue;
        // Both copies of the task get the same value, which never exceeds the goal: 8 done plus 5
        // more, with a goal of 10, gives 10.
        own->TaskValue = task->TaskValue = int16_t(std::min(own->TaskValue + event.count, int(order->ActionParam2)));
        auto change = Make<GuildRaceOrderChangeTaskAction>(race->TurnId, guild->GuildId, own->TaskNo, own->TaskValue);
        CanTell<GuildRaceOrderChangeTaskAction>() ? Tell(change) : Notify(MyId(), change);
    }
}

// ---- the other guilds, and the rewards

RULE(GuildRaceInfo) {
    auto& guild = MyGuild(req.GuildId);
    auto race = Need(UpdateCurrentRace(guild), GuildRaceResult::BadGuildRace);
    ack.LeagueRef = race->LeagueRef;
    ack.RaceInfoExpireAt = Now() + Minutes(Constant(GuildRaceInfoUpdateCoolTimeMinute));
    // After the race, the standings are taken at its end, so they stop changing while rewards are
    // collected.
    for (auto& standing : StandingsOf(guild, *race, std::min(Now(), RaceTurnOf(race->TurnId).endAt)))
        Add(ack.RaceInfoList, Make<GuildRaceInfo>(standing.guild->GuildId, standing.score, standing.guild->Emblem,
                                  NameOf(*standing.guild)));
}

static Ref<GuildRace> FinishedRace(const Guild& guild, int64_t raceId) {
    using enum GuildRaceResult;
    // The update settles unfinished tasks, so the result is final from here on. As only the
    // current turn's race is found, rewards can't be collected this way after the turn's second
    // day; MailUncollectedRewards handles those.
    auto race = UpdateCurrentRace(guild);
    Need(race && race->RaceId == raceId, BadRaceId);
    const RaceTurn turn = RaceTurnOf(race->TurnId);
    Need(turn.endAt <= Now(), RaceInProgress);
    Need(Me().AvatarGuildRace && CanTakePart(*MemberOf(guild, MyId()), turn), CannotRewardCollect);
    return race;
}

static void AddRewardState(GuildRaceRewardCollectState state) {
    auto& mine = *Me().AvatarGuildRace;
    // Adds a bit and keeps the earlier ones. The message has just the new bit, not the whole
    // state.
    mine.RewardCollectState = GuildRaceRewardCollectState(int(mine.RewardCollectState) | int(state));
    Tell(Make<AvatarGuildRaceChangeRewardState>(state));
}

RULE(GuildRaceResultRecord) {
    auto& guild = MyGuild(req.GuildId);
    auto race = FinishedRace(guild, req.RaceId);
    auto result = ResultOf(guild, *race);
    // Standings are sorted from best to worst, and only guilds with points take up a rank: scores
    // of 300, 120 and 0 get the ranks 1, 2 and 0.
    for (int rank = 1; auto& standing : result.standings)
        Add(ack.ResultRecordList,
            Make<GuildRaceResultRecord>(standing.guild->GuildId, standing.score > 0 ? rank++ : 0, standing.score));
    ack.RaceLeaguePromotionRef = result.promotion ? result.promotion->ID : 0;
    ack.RaceResultCacheExpireAt = RaceTurnOf(race->TurnId).rewardExpireAt;
    // CollectOnce refuses while this is null, so the client has to ask for the result before it
    // can collect. Asking again replaces the list of boxes but leaves the collected bits set, so
    // nothing can be collected twice.
    Me().RaceReward = Make<GuildRaceReward>();
    Me().RaceReward->AvatarRewardList = RewardBoxesFor(MyId(), *race);
    Me().RaceReward->RaceUpDown = result.move;
    ack.RaceReward = Me().RaceReward;
    AddRewardState(GuildRaceRewardCollectState::RewardAdded);
}

static void CollectOnce(GuildRaceRewardCollectState reward) {
    using enum GuildRaceResult;
    Need(Me().RaceReward && Me().AvatarGuildRace, BadReward);
    Need(!HasCollectedReward(Me(), reward), AlreadyRewardCollected);
    AddRewardState(reward);
}

RULE(GuildRaceResultRewardCollect) {
    using enum Blueprint::GuildRacePointRewardItemType;
    auto& guild = MyGuild(req.GuildId);
    FinishedRace(guild, req.RaceId);
    CollectOnce(GuildRaceRewardCollectState::ResultRewardCollected);
    // Whatever is neither Stuff nor Ticket is paid as crystals. The enum used above has its own
    // Crystal, so the currency has to be written as Rules::Crystal.
    for (auto& box : Me().RaceReward->AvatarRewardList)
        if (box->ItemType == Stuff)
            GainEvenIfFull(box->RewardItem->ItemRef, box->RewardItem->Count);
        else if (box->ItemType == Ticket)
            Gain(box->RewardItem, Stock::Ticket);
        else
            Earn(Rules::Crystal, box->RewardItem->Count);
}

RULE(GuildRaceRankRewardCollect) {
    auto& guild = MyGuild(req.GuildId);
    auto race = FinishedRace(guild, req.RaceId);
    CollectOnce(GuildRaceRewardCollectState::RankRewardCollected);
    auto result = ResultOf(guild, *race);
    // A relegated guild gets a refusal here rather than an empty reward.
    Need(result.promotion && result.move != GuildRaceUpDown::Down, GuildRaceResult::BadReward);
    for (auto& ticket : TicketsFor(result)) Gain(ticket, Stock::Ticket);
}

// ---- what simulated members do

static void FinishTasks(Guild& guild, GuildRace& race, DateTime until) {
    // Collected first, because EndTask changes the race's list. Simulated members always succeed:
    // their tasks are closed when the time is up, whatever their TaskValue is.
    auto tasks = New<List<Ref<GuildRaceOrderTask>>>();
    for (auto& task : race.RaceOrderTaskList)
        if (IsSimulated(task->MemberId) && task->ExpireAt <= until) tasks.push_back(task);
    for (auto& task : tasks) {
        EndTask(guild, race, task, GuildRaceOrderTaskState::Close);
        // The points count from the moment the work was done, not from when the guild caught up.
        race.ScoreAt = task->ExpireAt;
    }
}

// Simulated members take the easiest orders, and leave some for the players.
static void TakeEasiestOrder(Guild& guild, GuildRace& race, int64_t member, DateTime at) {
    constexpr int leftForPlayers = 3;
    Ref<GuildRaceOrderBox> easiest;
    int open = 0, grade = 0;
    for (auto& box : race.RaceOrderBoxList) {
        // Judged at the time of the simulated work, which may be hours ago, and not by the
        // present. Among boxes of the same grade the first one wins.
        if (box->CreateAt > at) continue;
        ++open;
        int itsGrade = Row<Blueprint::GuildRaceOrder>(box->OrderRef)->Grade;
        if (!easiest || itsGrade < grade) easiest = box, grade = itsGrade;
    }
    // With four open boxes one is taken, and with three none. This also covers the case that no
    // box is open, where `easiest` is null.
    if (open <= leftForPlayers || Find(race.RaceOrderTaskList, &GuildRaceOrderTask::MemberId, member)) return;
    // The numbers stay between 1000 and 1999: a next number of 3 gives 1003, and 1004 stays 1004.
    int32_t taskNo = 1000 + NextNo(race.RaceOrderTaskList, &GuildRaceOrderTask::TaskNo) % 1000;
    UpdateLastSeen(member, at);
    TakeOrder(guild, race, *easiest, member, taskNo, at + WorkOfMates, at);
}

// Does the work that simulated members have had time for since the last call, even if the race has ended by now.
static void LetMatesWork(Guild& guild, GuildRace& race) {
    const RaceTurn turn = RaceTurnOf(race.TurnId);
    // A reference to the stored moment, so each step of the loop below is remembered and no later
    // call does the same work again.
    DateTime& next = MatesWorkNextAt(guild);
    // `next` isn't set if an earlier version of the game opened the race.
    if (next == DateTime()) BeginWithVisibleScore(guild, race);
    // Fills gaps between the race's score and the members' statistics. If they already agree, this
    // changes nothing.
    CreditMates(guild, race, StandingAtOpening(FindStored<Guild>(guild.GuildId), race), race.Score);
    // Work starts only if it can be finished within the race. In a race from hour 0 to 24 that was
    // opened at 9.5, simulated members start at 12, 16 and 20. The moment belongs to the guild and
    // not to one race, so it is also checked against the beginning of the turn.
    for (; turn.startAt <= next && next <= Now() && next + WorkOfMates <= turn.endAt; next += PauseOfMates) {
        // Earlier tasks are finished before a new one is taken, because TakeEasiestOrder turns
        // away members who are still busy.
        FinishTasks(guild, race, next);
        const auto members = SimulatedMembersAt(guild, next);
        auto dice = DiceOf(guild.GuildId, next);
        if (!members.empty()) TakeEasiestOrder(guild, race, PickOne(members, dice), next);
    }
    // Finishes the tasks that ran out after the last step of the loop.
    FinishTasks(guild, race, Now());
}

// Also finishes a race that ended while no player was there. The next player to arrive then sees the guild's result.
ON(MembersCatchUp) {
    int64_t latest = 0;
    for (int64_t no : StoredNumbers<GuildRace>())
        if (GuildOfRace(no) == event.guild.GuildId) latest = std::max(latest, TurnOfRace(no));
    // Without any stored race the turn is 0, for which UpdateRace finds nothing and returns.
    UpdateRace(event.guild, latest);
}

// ---- what each player has

ON(GuildEntered) {
    // The record names only a turn and no guild, so one left from another guild would be taken for
    // the new guild's race of that turn.
    if (auto bag = FindStored<AvatarBag>(event.player)) bag->AvatarGuildRace = nullptr;
}

ON(GuildLeft) {
    using enum GuildRaceOrderTaskState;
    // The order matters: the open task is ended first so that its points count for the boxes, then
    // the rewards are mailed, and only then is the bag cleared, because the mail depends on what
    // it says.
    auto race = UpdateCurrentRace(event.guild);
    auto task = race ? Find(race->RaceOrderTaskList, &GuildRaceOrderTask::MemberId, event.player) : nullptr;
    if (task) EndTask(event.guild, *race, task, IsFulfilled(*task) ? Close : Drop);
    MailUncollectedRewards(event.guild, event.member, /*isLeaving=*/true);
    auto bag = FindStored<AvatarBag>(event.player);
    if (!bag) return;
    bag->AvatarGuildRace = nullptr;
    bag->AvatarGuildRaceToken = nullptr;
    bag->RaceReward = nullptr;
}

ON(GuildDissolved) {
    for (int64_t no : StoredNumbers<GuildRace>())
        if (GuildOfRace(no) == event.guild) ForgetRace(no);
}

ON(Arrival) {
    if (IsSimulated(MyId())) return;
    const RaceTurn turn = CurrentRaceTurn();
    auto guild = JoinedOrAppliedGuildOf(MyId());
    auto me = guild ? MemberOf(*guild, MyId()) : nullptr;
    // Applicants have no race, although the lookup also finds the guild they applied to.
    Me().GuildRace = me && me->MemberState == GuildMemberState::Joined ? UpdateCurrentRace(*guild) : nullptr;
    // What is left of an earlier turn is mailed while the bag still names that turn, and then
    // cleared. This has to happen before the next step, which gives tokens only to a player
    // without an AvatarGuildRace.
    if (Me().AvatarGuildRace && Me().AvatarGuildRace->TurnId != turn.no) {
        if (me) MailUncollectedRewards(*guild, *me);
        Me().AvatarGuildRace = nullptr;
        Me().AvatarGuildRaceToken = nullptr;
        Me().RaceReward = nullptr;
    }
    if (Me().GuildRace && !Me().AvatarGuildRace && CanTakePart(*me, turn)) // the race was opened without this player
        GiveTokens(MyId(), *Me().GuildRace);
    // The schedule is part of the town, so it is set only when the player arrives in their own.
    if (TownId() != MyId()) return;
    constexpr int turnsToTell = 8; // enough for a player who stays in the town for days
    auto schedule = New<List<Ref<GuildRaceSchedule>>>();
    // Turns last two days, so eight of them cover 16 days: in turn 50, the list has the turns 50
    // to 57.
    for (int64_t no = turn.no; no < turn.no + turnsToTell; ++no) {
        const RaceTurn next = RaceTurnOf(no);
        schedule.push_back(Make<GuildRaceSchedule>(no, next.startAt, next.endAt, next.rewardExpireAt));
    }
    Town().GuildRaceScheduleList = schedule;
}
}

/*
 * Keeps the guild race, its orders and the player's own part in it up to date. Shared data lives
 * in GuildRace, the player's own orders in AvatarGuildRaceOrder and their tokens in a separate
 * record that MyRaceTokens creates on demand. The three change routines do nothing unless the
 * player is in their own town. They write the data first, and those for the race and its orders
 * refresh the race screen afterwards, while a newly opened race resets the player's data from the
 * previous one.
 */
#include "jobs/guild/guild_race_jobs.h"
#include "core/game/server_clock.h"
#include "features/guild/race/guild_race_widget.h"
#include "jobs/changes/town_notice.h"
#include "jobs/guild/guild_echo.h"
#include "jobs/guild/guild_jobs.h"
#include "protocol/guild_race.h"
#include "protocol/table.h"
#include "requests/social/mail_requests.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_race_data.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
static MyAvatarData& MeInRace() { return *DataManager::Instance().MyAvatar; }

static void WithRaceScreen(Action<Ptr<GuildRaceWidget>> action) {
    WidgetManager::Instance().TryWith<GuildRaceWidget>(std::move(action));
}

Routine ApplySetGuildRace(Ref<Orvo::GuildRace> guildRace) {
    MeInRace().GuildRace->SetGuildRace(guildRace);
    co_return;
}

Routine ApplySetGuildRaceOrderMemberStat(List<Ref<Orvo::GuildRaceOrderMemberStat>> statList) {
    MeInRace().GuildRace->SetGuildRaceOrderMemberStatList(statList);
    co_return;
}

// ---- the race

static int16_t MaxExtraTokens() {
    // The constant is read as an int, but the token record counts in int16_t.
    return int16_t(GuildData::GetGuildConstantInt(Blueprint::GuildConstantType::GuildRaceExtraOrderTokenCountMax));
}

// Returns the player's token record and creates it if it doesn't exist yet, so callers needn't
// test for null. RaceTokenCount isn't set here and is left to the caller.
static Ref<Orvo::AvatarGuildRaceToken> MyRaceTokens() {
    // Must be a reference, so that the new record is stored with the avatar and found by the next
    // call.
    auto& tokens = MeInRace().AvatarGuildRaceToken;
    if (tokens) return tokens;
    auto turn = MeInRace().GuildRace->GetCurrentGuildRaceSchedule();
    tokens = New<Orvo::AvatarGuildRaceToken>();
    // Without a current schedule the turn is 0. BeginRace overwrites it with the turn of the race
    // that was opened.
    tokens->TurnId = turn ? turn->TurnId : 0;
    tokens->RaceExtraTokenCount = MaxExtraTokens();
    return tokens;
}

// Starts a new race, and ends the player's part in the previous one. Call this even if the player has opened the race.
static void BeginRace(const Orvo::GuildRaceChangeOpen& change) {
    auto race = New<Orvo::GuildRace>();
    race->TurnId = change.TurnId;
    race->RaceId = change.RaceId;
    race->LeagueRef = change.LeagueRef;
    race->Score = change.Score;
    race->ScoreAt = change.ScoreAt;
    race->RaceOrderBoxList = change.RaceOrderBoxList;
    race->RaceOrderTaskList = change.RaceOrderTaskList;
    // The new race is in place before the orders and rewards of the old one are cleared.
    MeInRace().GuildRace->SetGuildRace(race);
    MeInRace().AvatarGuildRaceOrder->ResetOrderTask();
    MeInRace().GuildRaceReward->ClearRewardData();
    JobHelper::Push(NetworkHelper::SendMail); // the previous race's uncollected rewards arrive by mail
    // The row for the league may be missing, in which case the player gets 0 tokens.
    auto league = Row<Blueprint::GuildRaceLeague>(change.LeagueRef);
    auto tokens = MyRaceTokens();
    // The record may come from the previous race, so all three values are set anew. If 2 tokens
    // were left and the league's OrderCount is 6, the player starts with 6, not 8.
    tokens->TurnId = change.TurnId;
    tokens->RaceTokenCount = league ? league->OrderCount : int16_t(0);
    tokens->RaceExtraTokenCount = MaxExtraTokens();
    WithRaceScreen([](auto screen) { screen->ResetLayout(); });
    GuildData::Mine()->UpdateLastLogin(change.RequestAvatarId, ServerClock->Now());
    // A line in the chat tells the player that somebody else has opened the race. If they did it
    // themselves, they don't need it.
    if (!IsMe(change.RequestAvatarId)) AddGuildChatLine(change.RequestAvatarId, "Guild_Chat_RaceOpened");
}

Routine ApplyGuildRaceChanges(List<Ref<Orvo::GuildRaceChangeBase>> changes, bool isNoti) {
    // Changes that arrive elsewhere are dropped, not stored for later.
    if (!DataManager::Instance().IsInMyTown()) co_return;
    // An opened race is applied without the check for repeats, and a score in the same change is
    // then ignored. A score does go through that check.
    for (auto& change : changes)
        if (change->GuildRaceChangeOpen)
            BeginRace(*change->GuildRaceChangeOpen);
        else if (auto score = change->GuildRaceChangeScore; score && !HasAlreadyArrived(*score, isNoti)) {
            // The new score is a total and replaces the old one. There may be no race at the
            // moment, and then it has nowhere to go.
            if (auto race = MeInRace().GuildRace->RaceData) race->Score = score->NewScore;
            if (isNoti) WithRaceScreen([](auto screen) { screen->UpdateGuildRaceScore(); });
        }
}

// ---- the orders, and the members who work on them

static void ApplyToOrders(const Orvo::GuildRaceOrderChangeBox& change) {
    auto box = MeInRace().GuildRace->GetRaceOrderBox(change.BoxNo);
    // Boxes are updated in place and not created here, so a change for an unknown box number has
    // no effect.
    if (!box) return;
    box->TurnId = change.TurnId;
    box->GuildId = change.GuildId;
    box->RaceId = change.RaceId;
    box->OrderRef = change.OrderRef;
    box->CreateAt = change.CreateAt;
}

static void ApplyToOrders(const Orvo::GuildRaceOrderChangeTaskAction& change) {
    // Looks in the player's own orders, not in the guild's list of tasks. A task that isn't theirs
    // is therefore skipped.
    auto mine = MeInRace().AvatarGuildRaceOrder;
    auto task = mine->GetTaskOrder(change.TaskNo);
    if (!task) return;
    task->TaskValue = change.TaskValue;
    // The value is kept in two places, which must be changed together.
    mine->ActiveTaskValue = change.TaskValue;
}

static void ApplyToOrders(const Orvo::GuildRaceOrderChangeTaskAdd& change) {
    // Taking on an order shows that the member is active, so it counts as their last login.
    GuildData::Mine()->UpdateLastLogin(change.MemberId, ServerClock->Now());
    auto task = New<Orvo::GuildRaceOrderTask>();
    task->TurnId = change.TurnId;
    task->GuildId = change.GuildId;
    task->RaceId = change.RaceId;
    task->TaskNo = change.TaskNo;
    task->OrderRef = change.OrderRef;
    task->MemberId = change.MemberId;
    task->TaskValue = change.TaskValue;
    task->ExpireAt = change.ExpireAt;
    task->State = change.State;
    MeInRace().GuildRace->AddRaceOrderTaskList(task);
}

static void ApplyToOrders(const Orvo::GuildRaceOrderChangeTaskRemove& change) {
    MeInRace().GuildRace->RemoveRaceOrderTaskList(change.TaskNo);
}

static void ApplyToOrders(const Orvo::GuildRaceOrderChangeBoxCreateAt& change) {
    // Changes only the time and leaves the order in the box as it is, unlike the change for a
    // whole box.
    if (auto box = MeInRace().GuildRace->GetRaceOrderBox(change.BoxNo)) box->CreateAt = change.CreateAt;
}

Routine ApplyGuildRaceOrderChanges(List<Ref<Orvo::GuildRaceOrderChangeBase>> changes, bool isNoti) {
    if (!DataManager::Instance().IsInMyTown()) co_return;
    for (auto& change : changes) {
        // Returns true if the change has this part. In that case, the rest of the change is ignored.
        auto apply = [&](auto part) {
            // A part that has already arrived isn't applied, but still counts as found. The ||
            // chain below therefore ends there, and later parts of the same change aren't tried.
            if (part && !HasAlreadyArrived(*part, isNoti)) ApplyToOrders(*part);
            return bool(part);
        };
        (void)(apply(change->GuildRaceOrderChangeBox) || apply(change->GuildRaceOrderChangeTaskAction) ||
               apply(change->GuildRaceOrderChangeTaskAdd) || apply(change->GuildRaceOrderChangeTaskRemove) ||
               apply(change->GuildRaceOrderChangeBoxCreateAt));
    }
    // Refreshes once after the whole list, and only for notices.
    if (isNoti) WithRaceScreen([](auto screen) { screen->UpdateGuildMission(); });
}

// ---- the player's own part

static bool ApplyTokens(const Orvo::AvatarGuildRaceChangeBase& change) {
    // The change for extra tokens carries both counts, so it wins if both parts are present. An
    // extra part with 4 and 1 sets both values, while a plain part with 3 sets only the first and
    // leaves the extra count at 1.
    auto extra = change.AvatarGuildRaceChangeExtraToken;
    auto plain = change.AvatarGuildRaceChangeToken;
    if (!extra && !plain) return false;
    auto tokens = MyRaceTokens();
    tokens->RaceTokenCount = extra ? extra->TokenCount : plain->TokenCount;
    if (extra) tokens->RaceExtraTokenCount = extra->ExtraTokenCount;
    return true;
}

// Has no isNoti, because these changes concern only the player and are registered below without a
// notice.
Routine ApplyAvatarGuildRaceChanges(List<Ref<Orvo::AvatarGuildRaceChangeBase>> changes) {
    if (!DataManager::Instance().IsInMyTown()) co_return;
    auto mine = MeInRace().AvatarGuildRaceOrder;
    for (auto& change : changes) {
        // A change with tokens is finished here, and its other parts aren't looked at. Of those
        // parts, at most one is applied for each change, in the order below.
        if (ApplyTokens(*change)) continue;
        if (auto reward = change->AvatarGuildRaceChangeRewardState)
            mine->SetRewardCollectState(reward->RewardCollectState);
        else if (auto added = change->AvatarGuildRaceChangeTaskAdd)
            mine->NewOrderTask(New<AvatarGuildRaceOrderTaskData>(added->NewRaceOrderTask));
        else if (auto state = change->AvatarGuildRaceChangeTaskState)
            if (auto task = mine->GetTaskOrder(state->TaskNo)) task->SetState(state->State);
    }
}

// ---- registration

CHANGE_JOB(GuildRaceChangeBase, [](auto changes) { return ApplyGuildRaceChanges(changes, /*isNoti=*/false); })
CHANGE_JOB(GuildRaceOrderChangeBase, [](auto changes) { return ApplyGuildRaceOrderChanges(changes, /*isNoti=*/false); })
CHANGE_JOB(AvatarGuildRaceChangeBase, ApplyAvatarGuildRaceChanges)
NOTICE(GuildRaceChangeNoti) {
    // The list is optional in a notice, and the routine itself doesn't test for null.
    if (noti->GuildRaceChangeList) JobHelper::PushTown(ApplyGuildRaceChanges(noti->GuildRaceChangeList, true));
}
NOTICE(GuildRaceOrderChangeNoti) {
    auto changes = noti->GuildRaceOrderChangeList;
    if (changes) JobHelper::PushTown(ApplyGuildRaceOrderChanges(changes, /*isNoti=*/true));
}
}

// Which town players are in, what happens without a request, and simulated visitors.
#include "engine/object/guard.h"
#include "services/game_service.h"
#include "services/rules/people/visits.h"
#include "services/rules/player.h"
#include "services/visitor.h"
#include <algorithm>

// The work gets its own Turn. Finish runs only after the work has returned, so if it throws, its
// notices aren't sent and its tasks aren't scheduled.
void GameService::ActWithoutRequest(int64_t player, int64_t town, Action<> work) {
    Guard("the service", [&] {
        Turn turn = NewTurn(player, town);
        turn.hasNoRequest = true;
        try {
            turn.Run(work);
        } catch (const Rules::Refusal& refusal) {
            // No client waits for an answer here, so a refusal is turned into an ordinary error,
            // which Guard handles like the others.
            throw std::logic_error("a rule refused the service's own action: " + refusal.names.at(0));
        }
        Finish(turn);
    });
}

// Runs each listener in a turn of its own. One that throws doesn't keep the rest from running, and
// its predecessors' notices are already out.
template<class Event>
static void AnnounceOneByOne(GameService& service, int64_t player, int64_t town, const Event& event) {
    for (auto listener : Rules::detail::Listeners<Event>())
        service.ActWithoutRequest(player, town, [&] { listener(event); });
}

// ---- entering and leaving towns

int64_t GameService::CurrentTownOf(int64_t player) const {
    auto found = players_.find(player);
    return found == players_.end() ? 0 : found->second.town;
}

void GameService::EnterTown(Player& player, int64_t town) {
    constexpr TimeSpan settlingDown = Minutes(4); // before the first visitor arrives
    // Must come before the assignment, because LeaveTown reads the old town from the player and
    // sets it to 0. Entering the same town again announces no departure.
    if (player.town != town) LeaveTown(player);
    player.town = town;
    // The later time wins. If the next visitor is due in 13 minutes, coming home doesn't shorten
    // that to 4.
    if (town == player.id) visitorComesAt_ = std::max(visitorComesAt_, Now() + settlingDown);
}

void GameService::LeaveTown(Player& player) {
    // The town is cleared before the listeners run, so CurrentTownOf already returns 0 for them,
    // and a second call does nothing.
    if (int64_t town = std::exchange(player.town, 0)) AnnounceOneByOne(*this, player.id, town, Rules::Departure{town});
}

void GameService::PutIntoTown(int64_t player, int64_t town, Action<Ref<Record>> hear) {
    if (town) {
        EnterTown(FindOrAddPlayer(player), town);
        listeners_[player] = std::move(hear);
    } else {
        LeaveTown(FindOrAddPlayer(player));
        listeners_.erase(player);
    }
}

bool GameService::AreAllMessagesConfirmed() const { return town_.net.AreAllMessagesConfirmed(); }

// ---- time

void GameService::AnnounceMeanwhile() {
    if (Now() < nextMeanwhileAt_) return;
    // Counted from now and not from the previous due time, so a long gap leads to one
    // announcement, not to several in a row.
    nextMeanwhileAt_ = Now() + Seconds(10);
    // Iterates over a copy, because listeners may add players while the loop runs.
    for (auto& [id, player] : Turn::Players(players_))
        if (player.town && !Rules::IsSimulated(id)) AnnounceOneByOne(*this, id, player.town, Rules::Meanwhile{});
}

void GameService::RunDueTasks() {
    auto isDue = [this](auto& task) { return task.dueAt <= Now(); };
    auto later = std::ranges::stable_partition(scheduled_, isDue);
    // Due tasks are taken out before any of them runs, because Finish appends new tasks to
    // scheduled_. A new task that is due at once waits for the next call.
    std::vector<ScheduledTask> due(scheduled_.begin(), later.begin());
    scheduled_.erase(scheduled_.begin(), later.begin());
    std::ranges::stable_sort(due, {}, &ScheduledTask::dueAt);
    for (auto& task : due) {
        int64_t town = CurrentTownOf(task.player);
        // The town is looked up for each task, since an earlier one may have moved the player. For
        // a task from town 5 with the player now in 7, onlyHere drops it; otherwise it runs in 7.
        // Without a current town it is dropped, too.
        if (task.onlyHere ? town == task.town : town != 0) ActWithoutRequest(task.player, town, task.work);
    }
}

// ---- visitors

void GameService::Invite(int64_t person, int64_t town) {
    ActAs(person, person, Rules::CreatePlayer);
    Player& visitor = FindOrAddPlayer(person);
    visitor.sessionKey = ++lastSessionKey_;
    // The new visitor is constructed before the assignment destroys the previous one.
    visitor_ = std::make_unique<Visitor>(*this, visitor, town_.net.Port(), town);
}

int64_t GameService::PlayerAloneAtHome() const {
    for (auto& [id, player] : players_)
        if (player.town == id && !Rules::IsSimulated(id) && !IsAnybodyIn(id, /*except=*/id)) return id;
    return 0;
}

// Keeps visits rare, so that they stay special. The first visitor comes a few minutes after the player arrives home.
// After a visitor leaves, there is a longer pause before the next one.
void GameService::UpdateVisitor() {
    constexpr TimeSpan pause = Minutes(15), patience = Minutes(1);
    if (visitor_) {
        visitor_->Pump();
        if (!visitor_->HasLeft()) return;
        visitor_ = nullptr;
        visitorComesAt_ = Now() + pause;
    }
    int64_t host = options_.company && Now() >= visitorComesAt_ ? PlayerAloneAtHome() : 0, person = 0;
    if (!host) return;
    // Set before picking, so that if nobody is picked or Invite throws, the next attempt comes
    // after a minute and not in the next frame.
    visitorComesAt_ = Now() + patience; // when to try again if nobody comes now
    ActWithoutRequest(host, host, [&] { person = Rules::PickVisitor(); });
    if (person) Guard("a visitor's coming", [&] { Invite(person, host); });
}

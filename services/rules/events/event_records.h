// For the rules of events: the rows of the tables as the records that clients get.
#pragma once
#include "services/rules/calendar.h"
#include "services/rules/player.h"
#include <stdexcept>

namespace Rules {
namespace detail {
void CopyFields(const Record& from, Record& to);
}

// In the language that the player reads now: since the event has begun he may have chosen another.
inline void RenewTexts(const Record& row, Record& event) {
    if (auto texts = TextsOfRow(row)) detail::CopyFields(*texts, event);
}

// With all that the row and its texts have under the same names.
template<class R> Ref<R> RecordOf(const Record& row) {
    auto record = Make<R>();
    detail::CopyFields(row, *record);
    RenewTexts(row, *record);
    return record;
}

// The rows that belong to an event: the steps of a ladder, the days of a calendar.
template<class R, class Row> List<Ref<R>> PartsOfEvent(int32_t Row::* event, int32_t id) {
    auto parts = New<List<Ref<R>>>();
    for (auto [no, row] : Table<Row>())
        if ((*row).*event == id) Add(parts, RecordOf<R>(*row));
    return parts;
}

// Of the rows that take turns, the one whose turn it is.
template<class Row> struct Turning {
    Ref<Row> row; // null: none runs now
    Round round;
};
template<class Row> Turning<Row> RunningOf() {
    for (auto [id, row] : Table<Row>())
        if (auto round = NextTimeOf(*row); IsRunning(round)) return {row, round};
    return {};
}

// Of rows that follow each other without a pause. Throws when there is one, and names the row that begins too late.
template<class Row> Turning<Row> AlwaysRunningOf() {
    if (auto running = RunningOf<Row>(); running.row) return running;
    Ref<Row> next;
    for (auto [id, row] : Table<Row>())
        if (!next || NextTimeOf(*row).startAt < NextTimeOf(*next).startAt) next = row;
    throw std::logic_error(std::string(next->type().ShortName()) + " " + std::to_string(next->ID) +
                           " begins after a pause: its StartAt must be the EndAt of another row");
}

// Whether the player has the level that opens what the ticket is for. True for null, as where an offer has no ticket.
bool CanUse(Ref<RewardItem> ticket);

// What had been earned and wasn't collected in time comes by mail. Each record is a row or an event with its rewards.
// To simulated players nothing is sent.
void SendLeftBehind(const std::vector<Ref<Record>>& earned, int64_t player = MyId());
void SendLeftBehind(Ref<Mail> gift, int64_t player = MyId());
}

// Helpers for the rules of events. They turn table rows into records for clients, and mail uncollected rewards.
#pragma once
#include "services/rules/calendar.h"
#include "services/rules/player.h"
#include <stdexcept>

namespace Rules {
namespace detail {
void CopyFields(const Record& from, Record& to);
}

// Updates the event's texts to the player's language, which may have changed since the event began.
inline void RenewTexts(const Record& row, Record& event) {
    if (auto texts = TextsOfRow(row)) detail::CopyFields(*texts, event);
}

// Creates a record and fills it from the fields of the row and its texts that have the same names.
template<class R> Ref<R> RecordFromRow(const Record& row) {
    auto record = Make<R>();
    detail::CopyFields(row, *record);
    RenewTexts(row, *record);
    return record;
}

// Creates records from the rows that belong to an event, such as the steps of a ladder.
template<class R, class Row> List<Ref<R>> PartsOfEvent(int32_t Row::* event, int32_t id) {
    auto parts = New<List<Ref<R>>>();
    for (auto [no, row] : Table<Row>())
        if ((*row).*event == id) Add(parts, RecordFromRow<R>(*row));
    return parts;
}

// The row that is running now, among rows that take turns.
template<class Row> struct RunningRow {
    Ref<Row> row; // null: none is running
    Round round;
};
template<class Row> RunningRow<Row> FindRunningRow() {
    for (auto [id, row] : Table<Row>())
        if (auto round = CurrentOrNextRound(*row); IsRunning(round)) return {row, round};
    return {};
}

// Like FindRunningRow, but for rows that follow each other without a pause. During a pause it throws an error that
// names the row that begins too late.
template<class Row> RunningRow<Row> RunningRowOrThrow() {
    if (auto running = FindRunningRow<Row>(); running.row) return running;
    Ref<Row> next;
    for (auto [id, row] : Table<Row>())
        if (!next || CurrentOrNextRound(*row).startAt < CurrentOrNextRound(*next).startAt) next = row;
    throw std::logic_error(std::string(next->type().ShortName()) + " " + std::to_string(next->ID) +
                           " begins after a pause: its StartAt must be the EndAt of another row");
}

// Returns true if the player's level is high enough to use the ticket. Also returns true for null, because some offers
// have no ticket.
bool CanUse(Ref<RewardItem> ticket);

// Mails the player rewards that they earned but didn't collect in time: those of the rows or events in `earned`, or
// those in `gift`. Does nothing for simulated players.
void MailUncollected(const std::vector<Ref<Record>>& earned, int64_t player = MyId());
void MailUncollected(Ref<Mail> gift, int64_t player = MyId());
}

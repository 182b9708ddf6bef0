// Analytics events for changes that several actions can cause. Most of them take the action as `source`.
#pragma once
#include "platform/eventlog/action_log.h"

namespace Analytics {
// The level is recorded first; the same log then handles the arguments, so both belong to one
// action.
inline void OnLevelChanged(int32_t level, Ref<EventLogArgs> args) {
    ActionLog(Source::LevelChanged).Record({{Key::Level, level}}).OnEventLogArgs(args);
}
inline void OnMoneyChanged(Source source, MoneyChanges money) { ActionLog(source).OnMoneyChanged(money); }
// Lets the caller supply its own source data for the action. The record is taken by value and
// moved into the log.
inline void OnMoneyChanged(Source source, EventLog sourceData, MoneyChanges money) {
    ActionLog(source, std::move(sourceData)).OnMoneyChanged(money);
}
inline void OnTicketChanged(Source source, List<Ref<Orvo::TicketChangeBase>> tickets) {
    ActionLog(source).OnTicketChanged(tickets);
}

// Two sources are involved here and in the functions below: the parameter names the action that
// caused the removal, while the constant names the record itself.
inline void OnEventQuestRemoved(Source source, int32_t questRef) {
    ActionLog(source).RecordWithoutSourceData(Source::EventQuestRemoved, {{Key::QuestRef, questRef}});
}
inline void OnTimeOrderRemoved(Source source, int32_t timeOrderRef) {
    ActionLog(source).RecordWithoutSourceData(Source::TimeOrderRemoved, {{Key::TimeOrderRef, timeOrderRef}});
}
inline void OnWillowOrderRemoved(Source source, int32_t willowOrderRef) {
    ActionLog(source).RecordWithoutSourceData(Source::WillowOrderRemoved, {{Key::WillowOrderRef, willowOrderRef}});
}
inline void OnTermQuestRemoved(Source source, int32_t termQuestRef) {
    ActionLog(source).RecordWithoutSourceData(Source::TermQuestRemoved, {{Key::TermQuestRef, termQuestRef}});
}
// The attraction is identified by its facility's number, the same key that OnOrdersChanged uses
// for a changed attraction.
inline void OnFacilityAttractionRemoved(Source source, int32_t facilityNo) {
    ActionLog(source).RecordWithoutSourceData(Source::FacilityAttractionRemoved, {{Key::FacilityNo, facilityNo}});
}
}

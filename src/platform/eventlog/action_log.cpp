/*
 * Builds the records of one action and commits them. The constructor takes one number, which all
 * these records carry. Tag only collects values, and RecordChange copies them into its record, so
 * tags must be set before the changes are logged. Record, RecordOutcome and
 * RecordWithoutSourceData leave the tags out.
 */
#include "platform/eventlog/action_log.h"
#include "platform/eventlog/event_log_manager.h"

namespace Analytics {
static void Commit(EventLog record, const std::vector<EventPairs>& sets = {}) {
    for (auto& set : sets) record.AddSet(set);
    EventLogManager::Instance().Commit(record);
}

ActionLog::ActionLog(Source source, EventLog sourceData)
    : seqID(EventLogManager::Instance().NewSeqID()), source(source), sourceData(std::move(sourceData)) {}

ActionLog& ActionLog::Tag(Key key, EventValue value) {
    sourceData.AddData(key, std::move(value));
    return *this;
}

ActionLog& ActionLog::Record(const EventPairs& pairs, const Sets& sets) {
    Commit(EventLog(seqID, source).AddData(pairs), sets);
    return *this;
}

ActionLog& ActionLog::RecordOutcome(Source outcome, const EventPairs& pairs) {
    Commit(EventLog(seqID, outcome).AddData(pairs));
    return *this;
}

ActionLog& ActionLog::RecordWithoutSourceData(Source change, const EventPairs& pairs) {
    Commit(EventLog(seqID, change).AddData(Key::SourceRef, source).AddData(pairs));
    return *this;
}

// The order of these additions is the order in the record: the action's name, the pairs, the tags
// and then the sets.
void ActionLog::RecordChange(Source change, const EventPairs& pairs, const Sets& sets) {
    Commit(EventLog(seqID, change).AddData(Key::SourceRef, source).AddData(pairs).AddFrom(sourceData), sets);
}

// All items share a single record, with one set for each.
void ActionLog::RecordItems(Source change, const Sets& sets) {
    if (!sets.empty()) RecordChange(change, {}, sets);
}

ActionLog& ActionLog::OnEventLogArgs(Ref<EventLogArgs> logArgs) {
    return logArgs ? OnAssetChanged(logArgs->Asset).OnNonAssetChanged(logArgs->NonAsset) : *this;
}

ActionLog& ActionLog::OnNonAssetChanged(Ref<EventLogArgs> logArgs) {
    return logArgs ? OnNonAssetChanged(logArgs->NonAsset) : *this;
}
}

/*
 * Logs order events that also report materials to the publisher or read current state from
 * DataManager. Completed orders write an ActionLog first and then report to ZentroAdapter under
 * the same source, so both records can be matched. Raft box events instead hand their log to a
 * shared check, which adds a second outcome when a whole line is closed.
 */
#include "platform/eventlog/order_events.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/boat.h"
#include "protocol/list_search.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "state/town/resident_data.h"

namespace Analytics {
void OnBoardOrderItemSupply(int32_t slotNo, Materials materials, Ref<EventLogArgs> args) {
    ActionLog(Source::BoardOrderItemSupply).Record({{Key::SlotNo, slotNo}}).OnEventLogArgs(args);
    ZentroAdapter::TraceOrderCompletion("board", Name(Source::BoardOrderItemSupply), materials, nullptr);
}

// Both lists are null until the boat is full, so this test keeps a single box from being reported
// as a finished order. One non-empty list is enough: a boat filled without helpers is still
// reported.
static void TraceFullBoat(Source source, Materials supplied, Materials helped) {
    if (Count(supplied) || Count(helped))
        ZentroAdapter::TraceOrderCompletion("waterdragon", Name(source), supplied, helped);
}

void OnBoatBoxSupply(int32_t boatRef, int32_t boxNo, Materials supplied, Materials helped, Ref<EventLogArgs> args) {
    ActionLog(Source::BoatBoxSupply).Tag(Key::BoatRef, boatRef).Tag(Key::BoxNo, boxNo).OnEventLogArgs(args);
    TraceFullBoat(Source::BoatBoxSupply, supplied, helped);
}

void OnBoatBoxHelpClose(int32_t boatRef, int32_t boxNo, Materials supplied, Materials helped, Ref<EventLogArgs> args) {
    ActionLog(Source::BoatBoxHelpClose).Record({{Key::BoatRef, boatRef}, {Key::BoxNo, boxNo}}).OnEventLogArgs(args);
    TraceFullBoat(Source::BoatBoxHelpClose, supplied, helped);
}

void OnTimeOrderClose(int32_t timeOrderRef, Materials supplied, Ref<EventLogArgs> args) {
    ActionLog(Source::TimeOrderClose).Tag(Key::TimeOrderRef, timeOrderRef).OnEventLogArgs(args);
    ZentroAdapter::TraceOrderCompletion("timeorder", Name(Source::TimeOrderClose), supplied, nullptr);
}

void OnWillowOrderClose(int32_t willowOrderRef, Materials supplied, Ref<EventLogArgs> args) {
    ActionLog(Source::WillowOrderClose).Tag(Key::WillowOrderRef, willowOrderRef).OnEventLogArgs(args);
    ZentroAdapter::TraceOrderCompletion("willoworder", Name(Source::WillowOrderClose), supplied, nullptr);
}

// The raft in DataManager must already show the new box as closed, or its line is not logged.
// Callers pass a temporary ActionLog that dies when their statement ends, so do not keep the
// reference.
static void OnRaftBoxClosed(ActionLog& log, int32_t boxNo) {
    auto raft = DataManager::Instance().Raft.Get();
    if (!raft) return; // the player has left for another town
    int32_t line = boxNo / RaftData::NumbersPerLine;
    for (int32_t column = 1; column <= int32_t(Count(raft->Columns)); ++column) {
        auto box = FindBy(raft->Boxes, &Orvo::RaftBox::BoxNo, line * RaftData::NumbersPerLine + column);
        // A number with no box does not hold the line back.
        if (box && box->BoxState != Orvo::RaftBoxState::Closed) return;
    }
    log.RecordOutcome(Source::RaftBoxLineClosed, {{Key::LineNo, line}});
}

void OnRaftBoxHelpClose(int32_t boxNo, int64_t helperID) {
    OnRaftBoxClosed(
        ActionLog(Source::RaftBoxHelpClose).Record({{Key::HelperID, helperID}, {Key::BoxNo, boxNo}}), boxNo);
}

void OnRaftBoxSupply(int32_t boxNo, Ref<EventLogArgs> args) {
    OnRaftBoxClosed(ActionLog(Source::RaftBoxSupply).Tag(Key::BoxNo, boxNo).OnEventLogArgs(args), boxNo);
}

void OnRaftClose(bool autoClose, Materials supplied, Materials helped, Ref<EventLogArgs> args) {
    ActionLog(Source::RaftClose).Tag(Key::Auto, autoClose ? 1 : 0).OnEventLogArgs(args);
    ZentroAdapter::TraceOrderCompletion("raft", Name(Source::RaftClose), supplied, helped);
}

void OnFacilityAttractionHelperPlay(int32_t facilityNo, Ref<EventLogArgs> args) {
    ActionLog(Source::FacilityAttractionHelperPlay)
        .Record({{Key::FacilityNo, facilityNo}, {Key::ResidentID, DataManager::Instance().Resident->ID}})
        .OnEventLogArgs(args);
}
}

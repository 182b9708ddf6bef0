#include "platform/eventlog/order_events.h"
#include "platform/publisher/zentro_adapter.h"

namespace Analytics {
void OnBoardOrderItemSupply(int32_t slotNo, Materials materials, Ref<EventLogArgs> args) {
    ActionLog(Source::BoardOrderItemSupply).Record({{Key::SlotNo, slotNo}}).OnEventLogArgs(args);
    ZentroAdapter::TraceOrderCompletion("board", Name(Source::BoardOrderItemSupply), materials, nullptr);
}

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
}

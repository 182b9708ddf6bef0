/*
 * Gets a bingo card and collects its boxes and lines. The responses contain the changes to the
 * card. When something is collected, its rewards are queued before these changes, and the log
 * entry comes last.
 */
#include "requests/events/bingo_requests.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/event.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendBingoOpen() {
    return Send<BingoOpenAck>(
        New<BingoOpenReq>(), [](auto ack, auto& jobs) { jobs.ApplyChanges(ack->BingoChangeList); });
}

// The server gets just `boxNo`. `action` and `goalValue` serve the log, so a wrong value there
// wouldn't change the reward.
Ref<NetMessageContext> SendBingoBoxCollect(int16_t boxNo, Blueprint::BingoAction action, int goalValue, Vec2 from) {
    auto req = New<BingoBoxCollectReq>();
    req->BoxNo = boxNo;
    return Send<BingoBoxCollectAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(from), ack->LevelChangeList, ack->MoneyChangeList);
        jobs.ApplyChanges(ack->BingoChangeList);
        jobs.Log(Analytics::OnBingoBoxCollect, boxNo, action, goalValue);
    });
}

Ref<NetMessageContext> SendBingoLineCollect(int16_t lineNo, Vec2 from) {
    auto req = New<BingoLineCollectReq>();
    req->LineNo = lineNo;
    return Send<BingoLineCollectAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(
            FromScreen(from), ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList, ack->TicketChangeList);
        // Unlike a box, a line can also move daily missions and other events forward, so more
        // lists are applied here.
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.ApplyChanges(ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList,
            ack->WorldActionEventChangeList, ack->BingoChangeList);
        jobs.Log(Analytics::OnBingoLineCollect, lineNo);
    });
}
}

/*
 * Fills in a request, sends it, and turns a successful response into jobs that bring the game's
 * state up to date and log the event. The server's change lists are the source of the new state;
 * nothing is computed from the arguments. Assets that should be seen arriving go through
 * AcquireAssets with a starting point, and the rest through ApplyAssets. Handlers capture by
 * value, because they run after the function has returned. Results meaning that the wanted state
 * was already reached are ignored, so a repeated tap does no harm.
 */
#include "requests/town/dweller_requests.h"
#include "platform/eventlog/action_log.h"
#include "platform/eventlog/order_events.h"
#include "protocol/dweller.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

// Works for request types that have a DwellerGroupRef field. Requests that name a mission, a
// ticket or a table row instead are created with New directly.
template<class Req> static Ref<Req> NewDwellerRequest(int32_t groupID) {
    auto req = New<Req>();
    req->DwellerGroupRef = groupID;
    return req;
}

// ---- moving in, and grades

Ref<NetMessageContext> SendDwellerAdd(int32_t dwellerRefID) {
    auto req = New<DwellerAddReq>();
    req->DwellerRef = dwellerRefID;
    return Send<DwellerAddAck>(req, [=](auto ack, auto& jobs) {
        // Applied without a starting point, unlike the tickets of an upgrade, which come from the
        // centre.
        jobs.ApplyAssets(ack->TicketChangeList);
        jobs.ApplyChanges(ack->DwellerChangeList, ack->DwellerMissionChangeList);
        jobs.Log(Analytics::OnDwellerAdd, dwellerRefID);
    }).Ignore(DwellerResult::AlreadyHave); // the dweller has just moved in
}

Ref<NetMessageContext> SendDwellerUpgrade(int32_t groupID, int32_t dwellerRefID) {
    // The group says which dweller is promoted and DwellerRef to which grade, so passing the
    // dweller's current row here would ask for the grade it already has.
    auto req = NewDwellerRequest<DwellerUpgradeReq>(groupID);
    req->DwellerRef = dwellerRefID;
    return Send<DwellerUpgradeAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->TicketChangeList);
        jobs.ApplyChanges(ack->DwellerChangeList, ack->DwellerMissionChangeList);
        jobs.Log(Analytics::OnDwellerUpgrade, dwellerRefID);
    }).Ignore(DwellerResult::BadNewDwellerRef); // the dweller has just been promoted
}

// Passed to Log without arguments of its own: Log supplies the assets, and the ticket changes are
// read from them.
static void LogExchange(Ref<AssetArgs> assets) {
    Analytics::ActionLog(Analytics::Source::DwellerTicketExchange).OnTicketChanged(assets->Tickets);
}

Ref<NetMessageContext> SendDwellerTicketExchange(
    Vec2 position, int32_t sourceTicketRef, int32_t targetTicketRef, int32_t sourceTicketCount) {
    auto req = New<DwellerTicketExchangeReq>();
    req->SourceTicketRef = sourceTicketRef;
    req->TargetTicketRef = targetTicketRef;
    // The number of target tickets is not sent. A player who pays 10 source tickets sends 10 here,
    // and learns from TicketChangeList what came of it.
    req->SourceTicketCount = sourceTicketCount;
    return Send<DwellerTicketExchangeAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(position), ack->TicketChangeList);
        jobs.Log(LogExchange);
    });
}

// ---- work

Ref<NetMessageContext> SendDwellerActionRun(int32_t groupID, int32_t dwellerRefID) {
    // The server finds the dweller by its group; dwellerRefID is captured for the log event and is
    // not part of the request.
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->DwellerActionChangeList);
        jobs.Log(Analytics::OnDwellerAction, dwellerRefID, /*result=*/0, Analytics::MoneyChanges());
    };
    // The `.` calls belong to what Send returns, and the caller's `->Unlock` to the context, so
    // reactions to a result have to be chained here. BadDwellerOrderState is told to the player,
    // while the two ignored results pass without a message.
    return Send<DwellerActionRunAck>(NewDwellerRequest<DwellerActionRunReq>(groupID), onSuccess)
        .AlertInfo(DwellerActionResult::BadDwellerOrderState, "Dweller_Order_CannotRun")
        .Ignore(DwellerActionResult::BadActionState)         // the dweller has just started working
        .Ignore(DwellerActionResult::OverflowDwellerAction); // the same, and has taken the last place
}

Ref<NetMessageContext> SendDwellerActionStop(int32_t groupID) {
    auto req = NewDwellerRequest<DwellerActionStopReq>(groupID);
    // The member pointer gives SendForChanges both the type of the response and the list to apply.
    // It suits requests with one change list and no event to log.
    return SendForChanges(req, &DwellerActionStopAck::DwellerActionChangeList)
        .Ignore(DwellerActionResult::BadActionState); // the dweller has just stopped working
}

Ref<NetMessageContext> SendDwellerActionCapacityIncrease() {
    // Neither a dweller nor a price is filled in; the outcome comes back in the list that running
    // and stopping use too.
    auto req = New<DwellerActionCapacityIncreaseReq>();
    return SendForChanges(req, &DwellerActionCapacityIncreaseAck::DwellerActionChangeList);
}

// ---- missions

Ref<NetMessageContext> SendDwellerMissionBoxSupply(Vec2 position, int32_t missionNo, int16_t boxNo, int16_t count) {
    auto req = New<DwellerMissionBoxSupplyReq>();
    req->MissionNo = missionNo;
    req->BoxNo = boxNo;
    req->Count = count;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // One call for the three lists, so they share the starting point.
        jobs.AcquireAssets(FromScreen(position), ack->LevelChangeList, ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->DwellerMissionChangeList);
        // Both casts widen or keep the value, so no number is lost on its way to the event.
        jobs.Log(Analytics::OnDwellerMissionBoxSupply, int64_t(missionNo), int32_t(boxNo));
    };
    return Send<DwellerMissionBoxSupplyAck>(req, onSuccess)
        .AlertInfo(DwellerMissionResult::UnderflowStuff, "Alert_TryAgain")
        .Ignore(DwellerMissionResult::BadBoxState); // the box has just been filled
}

Ref<NetMessageContext> SendDwellerMissionClose(int32_t dwellerRefID, int32_t missionNo) {
    auto req = New<DwellerMissionCloseReq>();
    req->MissionNo = missionNo;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->ClothBagChangeList);
        // The starting point is set on the object that ApplyNonAssets returns, after the call.
        // This relies on the work being queued and not yet done.
        jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = Vec2{0, 0};
        jobs.ApplyChanges(ack->DwellerMissionChangeList);
        jobs.Log(Analytics::OnDwellerMissionClose, dwellerRefID, int64_t(missionNo));
    };
    return Send<DwellerMissionCloseAck>(req, onSuccess)
        .AlertProhibition(DwellerMissionResult::OverflowClothBag, "Alert_OverflowClothBag")
        .Ignore(DwellerMissionResult::AlreadyClosed); // the reward has just been collected
}

// ---- orders

Ref<NetMessageContext> SendDwellerOrderSupply(int32_t groupID, List<int32_t> stuffRefs) {
    auto req = NewDwellerRequest<DwellerOrderSupplyReq>(groupID);
    // There is no field for counts: the references alone say what is supplied.
    req->ItemList = stuffRefs;
    return Send<DwellerOrderSupplyAck>(req, [=](auto ack, auto& jobs) {
        // The order changes are queued before the storage changes here; the other handlers above
        // and below queue their assets first.
        jobs.ApplyChanges(ack->DwellerOrderChangeList);
        jobs.AcquireAssets(FromCentre(), ack->SiloChangeList, ack->BarnChangeList);
        // The event takes the barn list before the silo list, the reverse of the call above. Keep
        // the positions when editing either call.
        jobs.Log(Analytics::OnDwellerOrderSupply, groupID, ack->BarnChangeList, ack->SiloChangeList);
    }).Ignore(DwellerOrderResult::AlreadySupplied); // the dweller has just set out
}

Ref<NetMessageContext> SendDwellerOrderCollect(int32_t groupID) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->SiloChangeList, ack->BarnChangeList, ack->ClothBagChangeList,
            ack->FurnitureChangeList, ack->TicketChangeList, ack->ArtifactChangeList);
        jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = Vec2{0, 0};
        jobs.ApplyChanges(ack->DwellerOrderChangeList);
        jobs.Log(Analytics::OnDwellerOrderCollect, groupID);
    };
    // The two overflows have separate messages, so that the player knows which storage needs room.
    return Send<DwellerOrderCollectAck>(NewDwellerRequest<DwellerOrderCollectReq>(groupID), onSuccess)
        .AlertProhibition(DwellerOrderResult::OverflowStuff, "Alert_StorageFull")
        .AlertProhibition(DwellerOrderResult::OverflowClothBag, "Alert_OverflowClothBag")
        .Ignore(DwellerOrderResult::BadDwellerOrder); // the reward has just been collected
}

Ref<NetMessageContext> SendDwellerOrderTimeSkip(int32_t groupID, int32_t costCrystal) {
    auto req = NewDwellerRequest<DwellerOrderTimeSkipReq>(groupID);
    // The caller's price goes along with the request, but the player's crystals are not reduced
    // here: the new balance comes from MoneyChangeList.
    req->CostCrystal = costCrystal;
    return Send<DwellerOrderTimeSkipAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->DwellerOrderChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnDwellerOrderTimeSkip, groupID);
    });
}
}

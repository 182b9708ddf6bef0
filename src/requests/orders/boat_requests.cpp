/*
 * Sends the requests about boats and their boxes, and applies the responses. A boat is named by
 * its reference ID, and a box by the boat and a box number. Supplying boxes and confirming help
 * can both complete a boat, so these two log its whole cargo, which CargoIfFull reads from the
 * stored boat. That reading has to wait until the changes are applied, so it takes place in a job
 * pushed after them.
 */
#include "requests/orders/boat_requests.h"
#include "platform/eventlog/order_events.h"
#include "protocol/boat.h"
#include "protocol/lookup.h"
#include "requests/orders/cargo.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/orders/boat_data.h"
#include "state/town/resident_data.h"

namespace NetworkHelper {
using namespace Orvo;

template<class Req> static Ref<Req> NewBoatRequest(int boatRefID) {
    auto req = New<Req>();
    req->BoatRef = boatRefID;
    return req;
}

template<class Req> static Ref<Req> NewBoxRequest(int boatRefID, int16_t boxNo) {
    auto req = NewBoatRequest<Req>(boatRefID);
    req->BoxNo = boxNo;
    return req;
}

// Returns the boat's goods, or null lists if it is still waiting for some. Call this after applying the changes.
static Cargo CargoIfFull(int boatRefID) {
    // An unknown boat is treated like one that isn't full yet, so callers need no check of their
    // own.
    auto boat = At(DataManager::Instance().Boats, boatRefID);
    if (!boat || boat->BoatState.Get() != BoatState::SupplyDone) return {nullptr, nullptr};
    auto cargo = Cargo::Empty();
    // Only closed boxes count. If two of three boxes are closed, two are loaded. The helper's ID
    // goes along so that the cargo can keep the player's own goods apart from those of helpers.
    for (auto& box : boat->BoxList)
        if (box->BoxState == BoatBoxState::Closed) cargo.Load(box->ItemRef, box->ItemCount, box->HelperId);
    return cargo;
}

Ref<NetMessageContext> SendBoatAdd(int boatRefID) {
    return Send<BoatAddAck>(NewBoatRequest<BoatAddReq>(boatRefID), [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->BoatChangeList);
        jobs.Log(Analytics::OnBoatAdd, boatRefID);
    });
}

Ref<NetMessageContext> SendBoatSwitch(int boatRefID) {
    return Send<BoatSwitchAck>(NewBoatRequest<BoatSwitchReq>(boatRefID), [=](auto ack, auto& jobs) {
        // Unlike in SendBoatAdd, the money goes through AcquireAssets and starts from the centre
        // of the screen.
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList, ack->BoatChangeList);
        jobs.Log(Analytics::OnBoatSwitch, boatRefID);
    });
}

Ref<NetMessageContext> SendBoatBoxSupply(int boatRefID, List<int16_t> boxNoList) {
    auto req = NewBoatRequest<BoatBoxSupplyReq>(boatRefID);
    // All boxes go out in one request and get one response, so their rewards arrive together.
    req->BoxNoList = boxNoList;
    return Send<BoatBoxSupplyAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->BarnChangeList, ack->SiloChangeList, ack->LevelChangeList,
            ack->FameChangeList, ack->TicketChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->SideQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->AchievementChangeList, ack->BoatChangeList, ack->GoalItemEventChangeList,
            ack->GoalAchieveEventChangeList, ack->BingoChangeList, ack->GuildRaceOrderChangeList,
            ack->WorldActionEventChangeList);
        // `applied` is taken while the response is being handled, but the cargo is read when the
        // job runs. Read any earlier, the boat would still have its old state, and the cargo would
        // be missing even though these boxes completed it. The event is logged once per box: for
        // boxes 1, 2 and 3 there are three entries with the same cargo, and for an empty list
        // none.
        Push([=, applied = jobs.Applied()] {
            auto cargo = CargoIfFull(boatRefID);
            for (int16_t boxNo : boxNoList)
                Analytics::OnBoatBoxSupply(boatRefID, boxNo, cargo.supplied, cargo.helped, applied);
        });
    });
}

Ref<NetMessageContext> SendBoatBoxSupplyItem(int boatRefID, int16_t boxNo) {
    // Read before sending, because the player may be with another resident by the time the
    // response arrives. Resident must be set, as it is dereferenced without a check.
    const int64_t residentID = DataManager::Instance().Resident->ID;
    auto req = NewBoxRequest<BoatBoxSupplyHelpReq>(boatRefID, boxNo);
    return Send<BoatBoxSupplyHelpAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList,
            ack->LevelChangeList, ack->TicketChangeList, ack->FameChangeList);
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.ApplyChanges(
            ack->PenaltyChangeList, ack->BoatChangeList, ack->BingoChangeList, ack->GuildRaceOrderChangeList);
        jobs.Log(Analytics::OnBoatBoxSupplyHelp, residentID, boatRefID, boxNo);
    });
}

Ref<NetMessageContext> SendBoatHelp(int boatRefID, int16_t boxNo) {
    auto req = NewBoxRequest<BoatBoxNeedHelpReq>(boatRefID, boxNo);
    return Send<BoatBoxNeedHelpAck>(req, [=](auto ack, auto& jobs) {
        // Asking for help moves no goods and earns nothing, so only the boat changes.
        jobs.ApplyChanges(ack->BoatChangeList);
        jobs.Log(Analytics::OnBoatBoxNeedHelp, boatRefID, boxNo);
    });
}

Ref<NetMessageContext> SendBoatHelpConfirm(int boatRefID, int16_t boxNo) {
    auto req = NewBoxRequest<BoatBoxHelpCloseReq>(boatRefID, boxNo);
    return Send<BoatBoxHelpCloseAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->FameChangeList, ack->TicketChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->SideQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->AchievementChangeList, ack->BoatChangeList, ack->GoalItemEventChangeList,
            ack->GoalAchieveEventChangeList, ack->GuildRaceOrderChangeList, ack->BingoChangeList,
            ack->WorldActionEventChangeList);
        // Confirming the help can be what completes the boat, so the cargo is logged as in
        // SendBoatBoxSupply, and again only after the changes are applied. There is just one box,
        // so there is one entry.
        Push([=, applied = jobs.Applied()] {
            auto cargo = CargoIfFull(boatRefID);
            Analytics::OnBoatBoxHelpClose(boatRefID, boxNo, cargo.supplied, cargo.helped, applied);
        });
    });
}

Ref<NetMessageContext> SendBoatRewardCollectItem(int boatRefID) {
    auto req = NewBoatRequest<BoatRewardCollectReq>(boatRefID);
    return Send<BoatRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->BarnChangeList, ack->SiloChangeList);
        // The goods are acquired before the boat changes. The guild's race orders are updated too,
        // because collecting can count towards them.
        jobs.ApplyChanges(ack->BoatChangeList, ack->GuildRaceOrderChangeList);
        jobs.Log(Analytics::OnBoatRewardCollect, boatRefID);
    });
}

Ref<NetMessageContext> SendBoatRewardCoolTimeSkip(int boatRefID, int crystal) {
    auto req = NewBoatRequest<BoatRewardCoolTimeSkipReq>(boatRefID);
    // The price as the caller knows it. The money that is actually deducted comes from the
    // response.
    req->CostCrystal = crystal;
    return Send<BoatRewardCoolTimeSkipAck>(req, [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->BoatChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnBoatRewardCoolTimeSkip);
    });
}
}

/*
 * Sends the player's actions on a raft to the server and turns the answers into jobs that update
 * the local state. Each function fills a request and passes Send or SendForChanges the change
 * lists to take from the response. RaftChangeList is in every one of these responses, and it is
 * how the local raft moves on. Closing needs one more step: its log describes the goods on board,
 * so they are gathered from the local raft before the request leaves.
 */
#include "requests/orders/raft_requests.h"
#include "jobs/changes/asset_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/order_events.h"
#include "protocol/boat.h"
#include "protocol/list_search.h"
#include "requests/orders/cargo.h"
#include "requests/request_helper.h"
#include "requests/social/mail_requests.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "state/town/resident_data.h"

namespace NetworkHelper {
using namespace Orvo;

template<class Req> static Ref<Req> NewRaftBoxRequest(int16_t boxNo) {
    auto req = New<Req>();
    req->BoxNo = boxNo;
    return req;
}

// The member pointer tells SendForChanges both the type of the response and the list to apply, so
// no callback is needed.
Ref<NetMessageContext> SendRaftOpen() { return SendForChanges(New<RaftOpenReq>(), &RaftOpenAck::RaftChangeList); }

Ref<NetMessageContext> SendRaftOpenNow(int crystal) {
    auto req = New<RaftOpenNowReq>();
    req->CostCrystal = crystal;
    return Send<RaftOpenNowAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RaftChangeList);
        PushIf(ack->MoneyChangeList, Jobs::ApplyAvatarMoneyChange(ack->MoneyChangeList));
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        Push([money = ack->MoneyChangeList] { Analytics::OnMoneyChanged(EventSources::RaftOpenNow, money); });
    });
}

Ref<NetMessageContext> SendRaftBoxSupply(List<int16_t> boxNoList, Vec2 from) {
    auto req = New<RaftBoxSupplyReq>();
    req->BoxNoList = boxNoList;
    return Send<RaftBoxSupplyAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(
            FromScreen(from), ack->LevelChangeList, ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList);
        jobs.ApplyChanges(ack->RaftChangeList);
        // Logs once for each box, so a request that fills three boxes makes three log entries.
        for (int16_t boxNo : boxNoList) jobs.Log(Analytics::OnRaftBoxSupply, boxNo);
    });
}

Ref<NetMessageContext> SendRaftBoxSupplyHelp(int16_t boxNo, Vec2 from) {
    // Read now and captured as a plain number, because another resident may be current by the time
    // the callback runs.
    const int64_t residentID = DataManager::Instance().Resident->ID;
    return Send<RaftBoxSupplyHelpAck>(NewRaftBoxRequest<RaftBoxSupplyHelpReq>(boxNo), [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(from), ack->LevelChangeList, ack->MoneyChangeList, ack->BarnChangeList,
            ack->SiloChangeList, ack->TicketChangeList, ack->FameChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList);
        jobs.ApplyChanges(
            ack->PenaltyChangeList, ack->BingoChangeList, ack->RaftChangeList, ack->GuildRaceOrderChangeList);
        jobs.Log(Analytics::OnRaftBoxSupplyHelp, residentID, boxNo);
    });
}

Ref<NetMessageContext> SendRaftBoxNeedHelp(int16_t boxNo, int stuffRefID, int count) {
    return Send<RaftBoxNeedHelpAck>(NewRaftBoxRequest<RaftBoxNeedHelpReq>(boxNo), [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RaftChangeList);
        jobs.Log(Analytics::OnRaftBoxNeedHelp, stuffRefID, count, boxNo);
    });
}

Ref<NetMessageContext> SendRaftBoxHelpClose(int16_t boxNo, int64_t helperID) {
    return Send<RaftBoxHelpCloseAck>(NewRaftBoxRequest<RaftBoxHelpCloseReq>(boxNo), [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RaftChangeList);
        jobs.Log(Analytics::OnRaftBoxHelpClose, boxNo, helperID);
    });
}

// Call this before sending, because the response already contains the next raft.
static Cargo CargoOfRaft() {
    auto cargo = Cargo::Empty();
    auto raft = DataManager::Instance().Raft.Get();
    // Without a raft the loop never starts, so the result is two empty lists and the caller can go
    // on.
    for (int line = 1; raft && line <= RaftData::Lines; ++line) {
        int column = 0;
        for (auto& goods : raft->Columns) {
            auto box = FindBy(raft->Boxes, &RaftBox::BoxNo, line * RaftData::NumbersPerLine + ++column);
            if (box && box->BoxState == RaftBoxState::Closed)
                cargo.Load(goods->ItemRef, goods->ItemCount, box->HelperId());
        }
    }
    return cargo;
}

Ref<NetMessageContext> SendRaftClose(int rewardCoin, int rewardPoint, bool autoClose) {
    auto req = New<RaftCloseReq>();
    req->RewardCoin = rewardCoin;
    req->RewardRaftPoint = rewardPoint;
    // The capture calls CargoOfRaft while the callback is being built, thus before Send runs. A
    // call inside the body would run only after the response.
    return Send<RaftCloseAck>(req, [=, cargo = CargoOfRaft()](auto ack, auto& jobs) {
        jobs.AcquireAssets(
            FromCentre(), ack->LevelChangeList, ack->MoneyChangeList, ack->TicketChangeList, ack->FameChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->BingoChangeList, ack->RaftChangeList, ack->AchievementChangeList,
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->GuildRaceOrderChangeList,
            ack->WorldActionEventChangeList);
        if (autoClose) Push(SendMail); // its payment arrives by mail
        jobs.Log(Analytics::OnRaftClose, autoClose, cargo.supplied, cargo.helped);
    });
}
}

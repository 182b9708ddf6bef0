/*
 * Sends the player's actions on trees to the server and turns the answers into jobs that update
 * the game. A success handler runs only when the response arrives, long after the function has
 * returned, so it captures its values by copy. Jobs run in the order in which they are pushed, so
 * a handler pushes the changes first and the analytics event after them.
 */
#include "requests/production/tree_requests.h"
#include "characters/players/player_helper.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/production_events.h"
#include "protocol/farm.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendTreeAdd(int treeRef, Ref<GrPos> pos) {
    auto req = New<TreeAddReq>();
    req->TreeRef = treeRef;
    req->Pos = pos;
    req->TownRef = DataManager::Instance().Town->TownRefID;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->TreeChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        // ApplyChanges leaves no trace in what Log can hand to an event, so the money list is
        // passed as an argument of its own.
        jobs.Log(Analytics::OnTreeAdd, treeRef, ack->MoneyChangeList);
    };
    return Send<TreeAddAck>(req, onSuccess);
}

Ref<NetMessageContext> SendTreeMove(int treeNo, Ref<GrPos> pos) {
    auto req = New<TreeMoveReq>();
    req->TreeNo = treeNo;
    req->Pos = pos;
    // Only the tree list is applied and nothing is logged, so naming that list takes the place of
    // a handler.
    return SendForChanges(req, &TreeMoveAck::TreeChangeList);
}

// `treeRef` isn't sent: the server gets only `treeNo`, and `treeRef` just tells the analytics
// event which tree it was.
Ref<NetMessageContext> SendTreeRevive(int treeNo, int treeRef) {
    auto req = New<TreeReviveReq>();
    req->TreeNo = treeNo;
    return Send<TreeReviveAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->MoneyChangeList, ack->MoneyAchieveEventChangeList, ack->TreeChangeList);
        jobs.Log(Analytics::OnTreeRevive, treeRef, ack->MoneyChangeList);
    });
}

Ref<NetMessageContext> SendTreeFruitWater(int treeNo, Vec3 position) {
    auto req = New<TreeFruitWaterReq>();
    req->TreeNo = treeNo;
    // The resident's ID is read at sending, so the event keeps it even if DataManager has another
    // resident when the response comes.
    auto onSuccess = [position, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->TokenChangeList, ack->TreeChangeList, ack->BingoChangeList, ack->PenaltyChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList);
        jobs.AcquireAssets(FromField(position), ack->MoneyChangeList, ack->TicketChangeList);
        jobs.Log(Analytics::OnTreeFruitWater, residentID);
    };
    // This refusal gets its own message, and ResponseHandler then turns off the automatic warning.
    auto onWatered = [](auto ack, auto&) { Push(Jobs::WarningMessage("AlreadyTreeWatering", ack)); };
    return Send<TreeFruitWaterAck>(req, onSuccess).OnResult(TreeResult::AlreadyWatering, onWatered);
}

Ref<NetMessageContext> SendTreeFruitBearNow(int treeNo, int crystalSum) {
    auto req = New<TreeFruitBearNowReq>();
    req->TreeNo = treeNo;
    req->CostCrystalSum = crystalSum;
    return Send<TreeFruitBearNowAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->TreeChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        // Calling the event directly would run it before the changes pushed above.
        Push([=] { Analytics::OnMoneyChanged(EventSources::TreeFruitBearNow, ack->MoneyChangeList); });
    });
}

Ref<NetMessageContext> SendTreeRemove(List<int32_t> treeNoList) {
    auto req = New<TreeRemoveReq>();
    req->TreeNoList = treeNoList;
    // Success pushes no jobs, so the caller has to work with the returned context.
    return Send<TreeRemoveAck>(req, [](auto, auto&) {});
}

Ref<NetMessageContext> SendTreePickFruit(List<int32_t> targetList) {
    auto req = New<TreeFruitCollectReq>();
    req->TreeNoList = targetList;
    auto onSuccess = [](auto ack, auto& jobs) {
        // The player is looked up when the response arrives and may be gone by then. The fruit
        // then flies from the centre of the screen, without the glitter of a rare reward.
        auto player = PlayerHelper::GetPlayer();
        jobs.ApplyChanges(ack->BingoChangeList, ack->AchievementChangeList);
        jobs.AcquireAssets(player ? FromField(player->object->WorldPosition()).Rare() : FromCentre(),
            ack->LevelChangeList, ack->SiloChangeList, ack->BarnChangeList, ack->SkillChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->WorldActionEventChangeList);
        jobs.Log(Analytics::OnTreeFruitCollect);
    };
    return Send<TreeFruitCollectAck>(req, onSuccess)
        .OnResult(TreeResult::OverflowStorage, StorageFullHandler(Blueprint::StuffType::Silo));
}
}

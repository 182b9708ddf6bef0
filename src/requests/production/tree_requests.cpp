#include "requests/production/tree_requests.h"
#include "characters/players/player_helper.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/production_events.h"
#include "protocol/farm.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/production/tree_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "world/production/trees/tree_controller.h"

namespace NetworkHelper {
using namespace Orvo;

void SendTreeAdd(int treeRef, Ref<GrPos> pos, Ref<GOAction<>> nextFun) {
    auto req = New<TreeAddReq>();
    req->TreeRef = treeRef;
    req->Pos = pos;
    req->TownRef = DataManager::Instance().Town->TownRefID;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->TreeChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnTreeAdd, treeRef, ack->MoneyChangeList);
    };
    Send<TreeAddAck>(req, onSuccess).Finally(nextFun);
}

void SendTreeMove(int treeNo, Ref<GrPos> pos, Ref<GOAction<>> nextFun) {
    auto req = New<TreeMoveReq>();
    req->TreeNo = treeNo;
    req->Pos = pos;
    SendForChanges(req, &TreeMoveAck::TreeChangeList).Finally(nextFun);
}

Ref<NetMessageContext> SendTreeRevive(int treeNo, int treeRef) {
    auto req = New<TreeReviveReq>();
    req->TreeNo = treeNo;
    return Send<TreeReviveAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->MoneyChangeList, ack->MoneyAchieveEventChangeList, ack->TreeChangeList);
        jobs.Log(Analytics::OnTreeRevive, treeRef, ack->MoneyChangeList);
    });
}

void SendTreeFruitWater(int treeNo, Vec3 position, Action<TreeResult> ackHandler) {
    auto req = New<TreeFruitWaterReq>();
    req->TreeNo = treeNo;
    auto onSuccess = [position, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->TokenChangeList, ack->TreeChangeList, ack->BingoChangeList, ack->PenaltyChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList);
        jobs.AcquireAssets(FromField(position), ack->MoneyChangeList, ack->TicketChangeList);
        jobs.Log(Analytics::OnTreeFruitWater, residentID);
    };
    auto onWatered = [](auto ack, auto&) { Push(Jobs::WarningMessage("AlreadyTreeWatering", ack)); };
    Send<TreeFruitWaterAck>(req, onSuccess).Except(TreeResult::AlreadyWatering, onWatered).Finally(ackHandler);
}

void SendTreeFruitBearNow(Ref<TreeController> tree, int crystalSum, Ref<GOAction<>> underflowCrystalHandler) {
    if (!tree->TryLock()) return;
    auto req = New<TreeFruitBearNowReq>();
    req->TreeNo = tree->Data->ID;
    req->CostCrystalSum = crystalSum;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->TreeChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        Push([=] { Analytics::OnMoneyChanged(EventSources::TreeFruitBearNow, ack->MoneyChangeList); });
    };
    Send<TreeFruitBearNowAck>(req, onSuccess)
        .Except(TreeResult::UnderflowCrystal, underflowCrystalHandler)
        ->Unlock(tree);
}

void SendTreeRemove(List<int32_t> treeNoList, Action<Ref<TreeRemoveAck>> ackHandler) {
    auto req = New<TreeRemoveReq>();
    req->TreeNoList = treeNoList;
    Send<TreeRemoveAck>(req, [](auto, auto&) {}).Finally(ackHandler);
}

void SendTreePickFruit(List<int32_t> targetList, Action<Ref<TreeFruitCollectAck>> ackHandler) {
    auto req = New<TreeFruitCollectReq>();
    req->TreeNoList = targetList;
    auto onSuccess = [](auto ack, auto& jobs) {
        auto player = PlayerHelper::GetPlayer();
        jobs.ApplyChanges(ack->BingoChangeList, ack->AchievementChangeList);
        jobs.AcquireAssets(player ? FromField(player->object->WorldPosition()).Rare() : FromCentre(),
            ack->LevelChangeList, ack->SiloChangeList, ack->BarnChangeList, ack->SkillChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->WorldActionEventChangeList);
        jobs.Log(Analytics::OnTreeFruitCollect);
    };
    Send<TreeFruitCollectAck>(req, onSuccess)
        .Except(TreeResult::OverflowStorage, StorageFull(Blueprint::StuffType::Silo))
        .Finally(ackHandler);
}
}

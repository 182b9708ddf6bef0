/*
 * Carries main, side and event quests through their steps: accepting, talking, supplying, skipping
 * and closing. A typical function locks the quest, fills the request and sends it with a success
 * handler, and finally gives the lock to the context with Unlock. The handler queues rewards,
 * quest changes, the publisher's trace and the analytics event, and the order of these calls is
 * the order in which the player and QuestManager experience them. Event quests can also run out of
 * time, which has its own path through DropExpiredEventQuest.
 */
#include "requests/quests/quest_requests.h"
#include "features/quests/quest_manager.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/order_events.h"
#include "platform/eventlog/quest_events.h"
#include "protocol/quest.h"
#include "requests/quests/quest_request_steps.h"

namespace NetworkHelper {
using namespace Orvo;

// ---- main quests

void SendMainQuestAccept(int32_t questRefID) {
    // The lock is taken before sending, so it already holds while the request is under way. Unlock
    // hangs on the context and not on the success handler, so that a refusal doesn't leave the
    // quest locked.
    auto quest = LockQuest(QuestManager::Instance().MainQuestData);
    auto req = New<MainQuestAcceptReq>();
    req->MainQuestRef = questRefID;
    Send<MainQuestAcceptAck>(req, [=](auto ack, auto& jobs) {
        // The option is set on the same args object that the pushed job has received, so it needs
        // no second job.
        jobs.ApplyNonAssets(ack->MainQuestChangeList)->SetCallByDialog();
        TraceQuestBegun(questRefID, "main");
        jobs.Log(Analytics::OnMainQuestAccept, questRefID);
    })->Unlock(quest);
}

void SendMainQuestClose(int32_t refID) {
    auto quest = LockQuest(QuestManager::Instance().MainQuestData);
    auto req = New<MainQuestCloseReq>();
    req->MainQuestRef = refID;
    Send<MainQuestCloseAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre().Rare(), ack->LevelChangeList, ack->MoneyChangeList, ack->SiloChangeList,
            ack->BarnChangeList, ack->ClothBagChangeList, ack->FurnitureChangeList, ack->TicketChangeList,
            ack->ArtifactChangeList);
        // This runs after the rewards but before the quest changes, so OnMainQuestClosed still
        // finds the quest data from before this response's changes. Moving it below ApplyNonAssets
        // would show it the new state.
        Push([=] { QuestManager::Instance().OnMainQuestClosed(refID); });
        // All lists go into one call because ResponseJobs keeps only the args of the latest one.
        // With two calls, Log could hand an event only the second set.
        auto changes = jobs.ApplyNonAssets(
            ack->MainQuestChangeList, ack->MailChangeList, ack->DailyMissionChangeList, ack->TermQuestChangeList);
        changes->MailFxStartAt = Vec2{0, 0};
        TraceQuestEnded(refID, "main");
        jobs.Log(Analytics::OnMainQuestClose, refID);
    })->Unlock(quest);
}

Ref<NetMessageContext> SendMainQuestSkip(int32_t refID, int32_t costCrystal) {
    auto quest = LockQuest(QuestManager::Instance().MainQuestData);
    auto req = New<MainQuestSkipReq>();
    req->MainQuestRef = refID;
    // The price comes from the caller and travels with the request. The money that really changes
    // is taken from the ack.
    req->CostCrystalSum = costCrystal;
    return Send<MainQuestSkipAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre().Rare(), ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnMainQuestSkip, refID);
    })->Unlock(quest);
}

void SendMainQuestNpcOrderSupply(int32_t npcRef, int32_t questRef) {
    auto quest = LockQuest(QuestManager::Instance().MainQuestData);
    auto req = New<MainQuestFixedNpcOrderSupplyReq>();
    req->CloseNpcRef = npcRef;
    req->MainQuestRef = questRef;
    Send<MainQuestFixedNpcOrderSupplyAck>(req, [=](auto ack, auto& jobs) {
        // The supplied goods leave the silo and the barn, so the changes are applied without an
        // origin and nothing flies to the HUD.
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList)->SetCallByDialog();
        jobs.Log(Analytics::OnMainQuestFixedNpcOrderSupply, questRef);
    })->Unlock(quest);
}

void MainQuestSendNpcTalk(int32_t npcRef, int32_t questRef) {
    auto quest = LockQuest(QuestManager::Instance().MainQuestData);
    auto req = New<MainQuestNpcTalkReq>();
    req->MainQuestRef = questRef;
    req->NpcRef = npcRef;
    Send<MainQuestNpcTalkAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->MainQuestChangeList)->SetCallByDialog();
        jobs.Log(Analytics::OnMainQuestNpcTalk, questRef);
    })->Unlock(quest);
}

void SendMainQuestFacilityAction(int32_t facilityNo, int32_t mainQuestRef) {
    // No lock is taken here, so the player can do further actions before the first response is
    // back. This is why a late one can find the quest already completed.
    auto req = New<MainQuestFacilityActionReq>();
    req->FacilityNo = facilityNo;
    req->MainQuestRef = mainQuestRef;
    Send<MainQuestFacilityActionAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->MainQuestChangeList);
        jobs.Log(Analytics::OnMainQuestFacilityAction, mainQuestRef);
    }).Ignore(MainQuestResult::BadMainQuestState); // an earlier action has already completed the quest
}

// ---- side quests

void SendSideQuestAccept(int32_t questRefID) {
    auto quest = LockQuest(QuestManager::Instance().SideQuestData);
    auto req = New<SideQuestAcceptReq>();
    req->SideQuestRef = questRefID;
    Send<SideQuestAcceptAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->SideQuestChangeList)->SetCallByDialog();
        TraceQuestBegun(questRefID, "side");
        jobs.Log(Analytics::OnSideQuestAccept, questRefID);
    })->Unlock(quest);
}

void SendSideQuestClose(int32_t questRefID) {
    auto quest = LockQuest(QuestManager::Instance().SideQuestData);
    auto req = New<SideQuestCloseReq>();
    req->SideQuestRef = questRefID;
    Send<SideQuestCloseAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre().Rare(), ack->LevelChangeList, ack->MoneyChangeList);
        // As with main quests, QuestManager hears of the closing before the side quest's changes
        // are applied.
        Push([=] { QuestManager::Instance().OnSideQuestClosed(questRefID); });
        jobs.ApplyNonAssets(ack->SideQuestChangeList, ack->DailyMissionChangeList);
        TraceQuestEnded(questRefID, "side");
        jobs.Log(Analytics::OnSideQuestClose, questRefID);
    })->Unlock(quest);
}

// ---- event quests

static constexpr char EventTask[] = "event";

// Clears away an event quest that the server has refused as expired. No change list is applied on
// this path, so the quest is removed by its ID. It is shared by accepting and closing, which each
// send their failed trace first, so the trace is queued before the removal.
static void DropExpiredEventQuest(int32_t questId, ResponseJobs& jobs) {
    Push([=] { QuestManager::Instance().ForceRemoveEventQuest(questId); });
    jobs.Log(Analytics::OnEventQuestRemoved, Analytics::Source::EventQuestClose, questId);
}

void SendEventQuestSync() {
    Send<EventQuestSyncAck>(New<EventQuestSyncReq>(), [](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->EventQuestChangeList);
        // The next allowed time for a sync is stored after the quest changes, from a copy of the
        // ack's value.
        Push([next = ack->CanEventQuestSyncAt] { QuestManager::Instance().canEventQuestSyncAt = next; });
        jobs.Log(Analytics::OnEventQuestSync);
    });
}

void SendEventQuestAccept(int32_t questId) {
    // FindQuestById may have nothing for this ID. LockQuest then returns a fresh lockable object,
    // so the Unlock below needs no null check and the request is still sent.
    auto quest = LockQuest(QuestManager::Instance().FindQuestById(questId));
    auto req = New<EventQuestAcceptReq>();
    req->EventQuestRef = questId;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->EventQuestChangeList);
        TraceQuestBegun(questId, EventTask);
        jobs.Log(Analytics::OnEventQuestAccept, questId);
    };
    auto onTimeUp = [=](auto, auto& jobs) {
        // The publisher gets a failed start instead of none, so an attempt that came too late
        // still shows in its reports.
        TraceQuestBegun(questId, EventTask, /*success=*/false);
        DropExpiredEventQuest(questId, jobs);
    };
    // OnResult belongs to the response handler and Unlock to the context behind `->`, so Unlock
    // comes last in the chain. It covers both outcomes: after a success as well as after
    // EventQuestTimeUp, the quest is unlocked.
    Send<EventQuestAcceptAck>(req, onSuccess).OnResult(EventQuestResult::EventQuestTimeUp, onTimeUp)->Unlock(quest);
}

void SendEventQuestClose(int32_t questRefId) {
    auto quest = LockQuest(QuestManager::Instance().FindQuestById(questRefId));
    auto req = New<EventQuestCloseReq>();
    req->EventQuestRef = questRefId;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre().Rare(), ack->LevelChangeList, ack->MoneyChangeList, ack->SiloChangeList,
            ack->BarnChangeList, ack->ClothBagChangeList, ack->FurnitureChangeList, ack->TicketChangeList,
            ack->ArtifactChangeList, ack->FameChangeList);
        // Unlike the main and side versions, this applies no quest list. MailFxStartAt is set on
        // the args that ApplyNonAssets returns.
        jobs.ApplyNonAssets(ack->MailChangeList, ack->DailyMissionChangeList)->MailFxStartAt = Vec2{0, 0};
        TraceQuestEnded(questRefId, EventTask);
        // In this handler, this call alone tells QuestManager that the quest is over. Without it,
        // the rewards would arrive but the quest would stay as it was.
        Push([=] { QuestManager::Instance().OnEventQuestClosed(questRefId); });
        jobs.Log(Analytics::OnEventQuestClose, questRefId);
    };
    auto onTimeUp = [=](auto, auto& jobs) {
        TraceQuestEnded(questRefId, EventTask, /*success=*/false);
        DropExpiredEventQuest(questRefId, jobs);
    };
    Send<EventQuestCloseAck>(req, onSuccess).OnResult(EventQuestResult::EventQuestTimeUp, onTimeUp)->Unlock(quest);
}

void SendEventQuestNpcOrderSupply(int32_t npcRef, int32_t questId) {
    auto quest = LockQuest(QuestManager::Instance().FindQuestById(questId));
    auto req = New<EventQuestNpcOrderSupplyReq>();
    req->CloseNpcRef = npcRef;
    req->EventQuestRef = questId;
    Send<EventQuestNpcOrderSupplyAck>(req, [=](auto ack, auto& jobs) {
        // Goods are handed over here too, so there is no origin for flying rewards.
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->EventQuestChangeList);
        jobs.Log(Analytics::OnEventQuestNpcOrderSupply, questId);
    })->Unlock(quest);
}

void SendEventQuestRemove(int32_t questId) {
    auto quest = LockQuest(QuestManager::Instance().FindQuestById(questId));
    auto req = New<EventQuestRemoveReq>();
    req->EventQuestRef = questId;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->EventQuestChangeList);
        // Giving up a quest is reported as an end without success, unlike the trace in
        // SendEventQuestClose's success handler.
        TraceQuestEnded(questId, EventTask, /*success=*/false);
        jobs.Log(Analytics::OnEventQuestRemoved, Analytics::Source::EventQuestRemove, questId);
    };
    // If the quest has expired, is unknown or is in another state, there is nothing left to give
    // up, so these results pass without a warning. None of them runs the success handler, so no
    // trace or event is sent either.
    Send<EventQuestRemoveAck>(req, onSuccess)
        .Ignore(EventQuestResult::EventQuestTimeUp)
        .Ignore(EventQuestResult::BadEventQuestRef)
        .Ignore(EventQuestResult::BadEventQuestState)
        ->Unlock(quest);
}
}

/*
 * Carries the term quest through accepting, its stages, extending and closing. There is a single
 * TermQuestData, so the functions that lock all share one lock, whichever stage they are about.
 * Small templates fill in the references that the requests have in common, and ApplyPaidTermStep
 * does the shared work for the two steps that cost money. The handlers queue their jobs in the
 * order of the calls, with the analytics event last.
 */
#include "requests/quests/term_quest_requests.h"
#include "features/quests/quest_manager.h"
#include "platform/eventlog/quest_events.h"
#include "protocol/quest.h"
#include "requests/quests/quest_request_steps.h"

namespace NetworkHelper {
using namespace Orvo;

// The publisher receives this text as the quest's kind, capital letter included. Start and end
// must use the same text to be recognised as one kind.
static constexpr char TermTask[] = "Term";

// Works for any request type with a TermQuestRef field. The request type can't be deduced from the
// arguments, so the caller has to name it.
template<class Request> static Ref<Request> NewTermQuestRequest(int32_t termQuestRef) {
    auto req = New<Request>();
    req->TermQuestRef = termQuestRef;
    return req;
}

// Adds the stage to the request from NewTermQuestRequest. Both references are plain int32_t, so
// the compiler won't notice if they are swapped: the quest comes first, then the stage.
template<class Request> static Ref<Request> NewStageRequest(int32_t termQuestRef, int32_t termQuestStageRef) {
    auto req = NewTermQuestRequest<Request>(termQuestRef);
    req->TermQuestStageRef = termQuestStageRef;
    return req;
}

void SendTermQuestAccept(int32_t questRefID) {
    auto quest = LockQuest(QuestManager::Instance().TermQuestData);
    Send<TermQuestAcceptAck>(NewTermQuestRequest<TermQuestAcceptReq>(questRefID), [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->TermQuestChangeList)->SetCallByDialog();
        TraceQuestBegun(questRefID, TermTask);
        jobs.Log(Analytics::OnTermQuestAccept, questRefID);
    })->Unlock(quest);
}

void SendTermQuestClose(int32_t refID) {
    auto quest = LockQuest(QuestManager::Instance().TermQuestData);
    Send<TermQuestCloseAck>(NewTermQuestRequest<TermQuestCloseReq>(refID), [=](auto ack, auto& jobs) {
        // This is the first job, so QuestManager handles the closing before the rewards fly and
        // before the quest changes are applied. For main quests, the rewards come first.
        Push([=] { QuestManager::Instance().OnTermQuestClosed(refID); });
        jobs.AcquireAssets(
            FromCentre().Rare(), ack->ClothBagChangeList, ack->FurnitureChangeList, ack->ArtifactChangeList);
        // Quest and mail changes share one call, so that both are in the args that Log can hand to
        // the event. The start point for the mail effect is set on those same args.
        jobs.ApplyNonAssets(ack->TermQuestChangeList, ack->MailChangeList)->MailFxStartAt = Vec2{0, 0};
        TraceQuestEnded(refID, TermTask);
        jobs.Log(Analytics::OnTermQuestClose, refID);
    })->Unlock(quest);
}

// The acks for extending and for skipping a stage are separate types with the same three lists,
// hence the template. `jobs` must be passed by reference: AcquireAssets and ApplyNonAssets store
// their args in it, and the caller's Log reads them afterwards. A copy would queue the same jobs
// but leave Log with nothing applied.
template<class Ack> static void ApplyPaidTermStep(Ref<Ack> ack, ResponseJobs& jobs) {
    jobs.AcquireAssets(FromCentre().Rare(), ack->MoneyChangeList);
    jobs.ApplyNonAssets(ack->TermQuestChangeList);
    jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
}

void SendTermQuestExtend(int32_t termQuestRef) {
    auto quest = LockQuest(QuestManager::Instance().TermQuestData);
    Send<TermQuestExtendAck>(NewTermQuestRequest<TermQuestExtendReq>(termQuestRef), [=](auto ack, auto& jobs) {
        ApplyPaidTermStep(ack, jobs);
        // Must follow ApplyPaidTermStep, because Log takes its snapshot of the applied changes at
        // the moment of this call.
        jobs.Log(Analytics::OnTermQuestExtend, termQuestRef);
    })->Unlock(quest);
}

void SendTermQuestStageSkip(int32_t termQuestRef, int32_t termQuestStageRef) {
    auto quest = LockQuest(QuestManager::Instance().TermQuestData);
    auto req = NewStageRequest<TermQuestStageSkipReq>(termQuestRef, termQuestStageRef);
    Send<TermQuestStageSkipAck>(req, [=](auto ack, auto& jobs) {
        ApplyPaidTermStep(ack, jobs);
        jobs.Log(Analytics::OnTermQuestStageSkip, termQuestRef, termQuestStageRef);
    })->Unlock(quest);
}

void SendTermQuestStageRewardCollect(int32_t termQuestRef, int32_t termQuestStageRef) {
    auto quest = LockQuest(QuestManager::Instance().TermQuestData);
    auto req = NewStageRequest<TermQuestStageRewardCollectReq>(termQuestRef, termQuestStageRef);
    Send<TermQuestStageRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        // Money, levels and tickets are paid out stage by stage here, while SendTermQuestClose
        // brings clothes, furniture and artifacts.
        jobs.AcquireAssets(FromCentre().Rare(), ack->MoneyChangeList, ack->LevelChangeList, ack->TicketChangeList);
        jobs.ApplyNonAssets(ack->TermQuestChangeList);
        jobs.Log(Analytics::OnTermQuestStageRewardCollect, termQuestRef, termQuestStageRef);
    })->Unlock(quest);
}

void SendTermQuestStageFixedNpcOrderSupply(int32_t termQuestRef, int32_t termQuestStageRef, int32_t closeNpcRef) {
    auto quest = LockQuest(QuestManager::Instance().TermQuestData);
    auto req = NewStageRequest<TermQuestStageFixedNpcOrderSupplyReq>(termQuestRef, termQuestStageRef);
    req->CloseNpcRef = closeNpcRef;
    Send<TermQuestStageFixedNpcOrderSupplyAck>(req, [=](auto ack, auto& jobs) {
        // Unlike the main quest's version, this passes an origin, so any gains in these lists
        // would fly from the centre of the screen.
        jobs.AcquireAssets(FromCentre().Rare(), ack->BarnChangeList, ack->SiloChangeList);
        jobs.ApplyNonAssets(ack->TermQuestChangeList);
        jobs.Log(Analytics::OnTermQuestStageFixedNpcOrderSupply, termQuestRef, termQuestStageRef);
    })->Unlock(quest);
}

void SendTermQuestStageNpcTalk(int32_t termQuestRef, int32_t termQuestStageRef, int32_t npcRef) {
    auto quest = LockQuest(QuestManager::Instance().TermQuestData);
    auto req = NewStageRequest<TermQuestStageNpcTalkReq>(termQuestRef, termQuestStageRef);
    req->NpcRef = npcRef;
    Send<TermQuestStageNpcTalkAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->TermQuestChangeList);
        jobs.Log(Analytics::OnTermQuestStageNpcTalk, termQuestRef, termQuestStageRef);
    })->Unlock(quest);
}

void SendTermQuestStageFacilityAction(int32_t termQuestRef, int32_t termQuestStageRef, int32_t facilityNo) {
    // No lock is taken, so several facility actions can be under way at once, and a later one may
    // reach the server when the stage is already done.
    auto req = NewStageRequest<TermQuestStageFacilityActionReq>(termQuestRef, termQuestStageRef);
    req->FacilityNo = facilityNo;
    Send<TermQuestStageFacilityActionAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->TermQuestChangeList);
        jobs.Log(Analytics::OnTermQuestStageFacilityAction, termQuestRef, termQuestStageRef);
    }).Ignore(TermQuestResult::BadStageState); // an earlier action has already completed the step
}
}

// Requests for the steps of the term quest. All but SendTermQuestStageFacilityAction lock it until the response's jobs
// have run, without checking the lock first. The server calculates the prices.
#pragma once
#include <cstdint>

namespace NetworkHelper {
void SendTermQuestAccept(int32_t questRefID);
void SendTermQuestClose(int32_t refID);
void SendTermQuestExtend(int32_t termQuestRef);
void SendTermQuestStageSkip(int32_t termQuestRef, int32_t termQuestStageRef);
void SendTermQuestStageRewardCollect(int32_t termQuestRef, int32_t termQuestStageRef);
void SendTermQuestStageFixedNpcOrderSupply(int32_t termQuestRef, int32_t termQuestStageRef, int32_t closeNpcRef);
void SendTermQuestStageNpcTalk(int32_t termQuestRef, int32_t termQuestStageRef, int32_t npcRef);
void SendTermQuestStageFacilityAction(int32_t termQuestRef, int32_t termQuestStageRef, int32_t facilityNo);
}

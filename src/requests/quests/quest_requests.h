// Requests for the steps of main, side and event quests. All but SendMainQuestFacilityAction and SendEventQuestSync
// lock their quest until the response's jobs have run, without checking the lock first.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
void SendMainQuestAccept(int32_t questRefID);
void SendMainQuestClose(int32_t refID);
Ref<NetMessageContext> SendMainQuestSkip(int32_t refID, int32_t costCrystal); // skips the quest's current action
void SendMainQuestNpcOrderSupply(int32_t npcRef, int32_t questRef);
void MainQuestSendNpcTalk(int32_t npcRef, int32_t questRef);
void SendMainQuestFacilityAction(int32_t facilityNo, int32_t mainQuestRef);

void SendSideQuestAccept(int32_t questRefID);
void SendSideQuestClose(int32_t questRefID);

// If a quest has expired when it is accepted or closed, it is removed without a warning.
void SendEventQuestSync();
void SendEventQuestAccept(int32_t questId);
void SendEventQuestClose(int32_t questRefId);
void SendEventQuestNpcOrderSupply(int32_t npcRef, int32_t questId);
void SendEventQuestRemove(int32_t questId);
}

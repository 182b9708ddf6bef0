// The steps of main, side and event quests. All but the facility's action and the sync lock their quest until the jobs of
// the answer have run; none tests that lock.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
// The quest manager must hold a main quest.
void SendMainQuestAccept(int32_t questRefID);
void SendMainQuestClose(int32_t refID);
Ref<NetMessageContext> SendMainQuestSkip(int32_t refID, int32_t costCrystal); // its current action
void SendMainQuestNpcOrderSupply(int32_t npcRef, int32_t questRef);
void MainQuestSendNpcTalk(int32_t npcRef, int32_t questRef);
void SendMainQuestFacilityAction(int32_t facilityNo, int32_t mainQuestRef);

// The quest manager must hold a side quest.
void SendSideQuestAccept(int32_t questRefID);
void SendSideQuestClose(int32_t questRefID);

// One whose time is up when it is accepted or closed is dropped without a warning.
void SendEventQuestSync();
void SendEventQuestAccept(int32_t questId);
void SendEventQuestClose(int32_t questRefId);
void SendEventQuestNpcOrderSupply(int32_t npcRef, int32_t questId);
void SendEventQuestRemove(int32_t questId);
}

// Common steps of the requests about all kinds of quests.
#pragma once
#include "platform/publisher/zentro_adapter.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
// Locks the quest that a request is about. The request's context must unlock it:
//   auto quest = LockQuest(QuestManager::Instance().MainQuestData);
inline Ref<LockableBase> LockQuest(Ref<LockableBase> quest) {
    if (!quest) return New<LockableBase>(); // the quest no longer exists
    quest->TryLock();
    return quest;
}

// These report a quest's start and end to the publisher.
inline void TraceQuestBegun(int32_t questRef, std::string kind, bool success = true) {
    Push([=] { ZentroAdapter::TraceGetTask(questRef, kind, success); });
}
inline void TraceQuestEnded(int32_t questRef, std::string kind, bool success = true) {
    Push([=] { ZentroAdapter::TraceFinishTask(questRef, kind, success); });
}
}

// What the requests of all kinds of quests share.
#pragma once
#include "platform/publisher/zentro_adapter.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
// Locks what a request is about, for its context to unlock:
//   auto quest = LockQuest(QuestManager::Instance().MainQuestData);
inline Ref<LockableBase> LockQuest(Ref<LockableBase> quest) {
    if (!quest) return New<LockableBase>(); // it has gone meanwhile
    quest->TryLock();
    return quest;
}

// For the publisher.
inline void TraceQuestBegun(int32_t questRef, std::string kind, bool success = true) {
    Push([=] { ZentroAdapter::TraceGetTask(questRef, kind, success); });
}
inline void TraceQuestEnded(int32_t questRef, std::string kind, bool success = true) {
    Push([=] { ZentroAdapter::TraceFinishTask(questRef, kind, success); });
}
}

// What the requests of all kinds of quests share.
#pragma once
#include "platform/publisher/zentro_adapter.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
// Locks the quest manager's quest of one kind, and gives the job that releases the one it holds then, before `next`.
//   auto release = LockQuest(&QuestManager::MainQuestData);
template<class Holder, class Quest> Action<> LockQuest(Ref<Quest> Holder::*kind, Action<> next = nullptr) {
    (Holder::Instance().*kind)->isLock = true;
    return [kind, next] {
        auto& quests = Holder::Instance();
        if (auto quest = quests.*kind) quest->isLock = false;
        quests.isUpdated = true;
        Call(next);
    };
}

// For the publisher.
inline void TraceQuestBegun(int32_t questRef, std::string kind, bool success = true) {
    Push([=] { ZentroAdapter::TraceGetTask(questRef, kind, success); });
}
inline void TraceQuestEnded(int32_t questRef, std::string kind, bool success = true) {
    Push([=] { ZentroAdapter::TraceFinishTask(questRef, kind, success); });
}
}

#pragma once
#include "engine/object/fn.h"
#include "protocol/record.h"
#include "services/store.h"
#include <vector>

// One action of one player. It works on copies of what the store holds, and they go back only when it succeeds.
// Rules never see it: they speak through services/rules/rule.h.
struct Turn {
    struct Notice {
        int64_t player, town; // one of them: to that player, or to all others who are in that town
        Ref<Record> message;
    };

    Store& store;
    DateTime now;
    int64_t player, town; // who acts, and where
    Ref<Record> answer = {};
    std::map<Store::Key, Ref<Record>> copies = {}; // null: forgotten
    std::vector<Notice> notices = {};

    void Run(Action<> work);                   // whatever it throws leaves the store as it was
    Ref<Record> Answer(const Record& request); // by its rule; an ErrorAck when there is none, or it is at fault
};

std::vector<const RecordType*> RequestsWithRule();
Ref<Record> FailureOf(const Record& request, const std::exception& fault); // an ErrorAck, and an error in the log
void SetResult(Record& answer, const std::string& name);

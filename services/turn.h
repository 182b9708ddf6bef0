#pragma once
#include "engine/object/fn.h"
#include "protocol/record.h"
#include "services/store.h"
#include <vector>

// One action of one player. It works on copies of what the store holds, and they go back only when it succeeds.
// Rules never see it: they speak through services/rules/rule.h and its kin.
struct Turn {
    struct Player {                              // who has come to the service since it began
        int64_t id = 0;                          // of the avatar and of the town
        int32_t sessionKey = 0;                  // of the latest login
        std::vector<int32_t> overtakenKeys = {}; // of those before
        int64_t town = 0;                        // where he is; 0: not connected
        std::string language = {};               // of his game
    };
    using Players = std::map<int64_t, Player>;
    struct Notice {
        int64_t player, town; // one of them: to that player, or to all others who are in that town
        Ref<Record> message;
    };
    struct Promise { // a turn that is to follow: of the same player
        DateTime dueAt;
        bool onlyHere; // and only while he is still in this town
        Action<> work;
    };

    Store& store;
    const Players& players;
    std::string site; // where the service answers browsers
    DateTime now;
    int64_t player, town;   // who acts, and where
    bool isUnasked = false; // nobody awaits an answer: what it would tell the player goes to him as a notification
    Ref<Record> answer = {};
    std::map<Store::Key, Ref<Record>> copies = {}; // null: forgotten
    std::map<Store::Key, DateTime> moments = {};
    std::vector<Notice> notices = {};
    std::vector<Promise> promises = {};

    static Turn& Current();
    void Run(Action<> work);                   // whatever it throws leaves the store as it was
    Ref<Record> Answer(const Record& request); // by its rule; an ErrorAck when there is none, or it is at fault
};

std::vector<const RecordType*> RequestsWithRule();
Ref<Record> FailureOf(const Record& request, const std::exception& fault); // an ErrorAck, and an error in the log
void SetResult(Record& answer, const std::string& name);

#pragma once
#include "engine/object/fn.h"
#include "protocol/record.h"
#include "services/store.h"
#include <vector>

// One action of one player. It works on copies of the store's records, which are saved only if it succeeds. Rules don't
// use this class directly: they use services/rules/rule.h and the headers beside it.
struct Turn {
    struct Player {                             // a player who has connected since the service started
        int64_t id = 0;                         // the ID of both the avatar and the town
        int32_t sessionKey = 0;                 // the key of the latest login
        std::vector<int32_t> replacedKeys = {}; // the keys of earlier logins
        int64_t town = 0;                       // the town that the player is in; 0: none
        std::string language = {};              // the language of the player's client
        std::string languageInTown = {};        // the client's language when the player last entered a town
        bool knowsOfDamage = false;             // has seen the notice that the saved town couldn't be read
    };
    using Players = std::map<int64_t, Player>;
    struct Notice {
        int64_t player, town; // one is 0; sent to this player, or to everyone in this town but the acting player
        Ref<Record> message;
    };
    struct Task { // a later turn of the same player
        DateTime dueAt;
        bool onlyHere; // does nothing if the player has left this town
        Action<> work;
    };

    Store& store;
    const Players& players;
    std::string serviceUrl; // the service's HTTP address
    DateTime now;
    int64_t player, town;      // the acting player, and the town they are in
    bool hasNoRequest = false; // no request is being handled, so the player gets the changes as notifications
    Ref<Record> response = {};
    std::map<Store::Key, Ref<Record>> copies = {}; // null: the record doesn't exist, or was deleted
    std::map<Store::Key, DateTime> moments = {};
    std::vector<Notice> notices = {};
    std::vector<Task> tasks = {};

    static Turn& Current();
    void Run(Action<> work); // if `work` throws, the store doesn't change
    // Handles the request with its rule. Returns an ErrorAck if there is none, or if the rule fails.
    Ref<Record> Respond(const Record& request);
};

std::vector<const RecordType*> RequestsWithRule();
// Returns an ErrorAck and logs the error.
Ref<Record> FailureResponse(const Record& request, const std::exception& fault);
void SetResult(Record& response, const std::string& name);

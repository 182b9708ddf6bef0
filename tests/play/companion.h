#pragma once
#include "protocol/field_value.h"
#include "protocol/login.h"
#include <map>
#include <random>

class GameService;

// Another player, who does things in the town on screen: as its owner, or as a guest. He needs neither a figure nor a
// connection (that is a Guest), so the game hears of him only what the service notifies. He is rich, and tries any request
// that has a rule, with whatever he finds in the town and in his bags.
//   Companion owner(*service, host, /*town=*/host);
//   for (auto* request : Companion::Requests()) owner.Do(*request);
class Companion {
public:
    Companion(GameService& service, int64_t id, int64_t town, int seed);

    static std::vector<const RecordType*> Requests(); // but those whose effect nobody else is told of
    bool Do(const RecordType& request);               // false: the service has refused all that he could think of
    std::string DoWith(int64_t player);               // he talks alone with him, or comes into his guild. What he did
    Ref<Orvo::GrPos> FreePlace();                     // with room for whatever there is; null: none

private:
    struct Clue { // to what a field of a request may hold
        FieldValue value;
        Ref<Record> thing; // that has it; null: none has
    };
    void LookAround();
    void Learn(Ref<Record> thing);
    void Learn(const std::string& name, const FieldValue& value, Ref<Record> thing = nullptr) {
        clues[name].emplace_back(value, thing);
    }
    Clue Guess(const Field& field, Ref<Record> thing);
    Ref<Record> Guess(const RecordType& type);
    Ref<Record> DrawDeedWith(int64_t player);
    int64_t Guess(const EnumType& type);
    size_t Below(size_t limit) { return size_t(dice() % limit); }

    GameService& service;
    const int64_t id, town;
    std::mt19937 dice;
    std::map<std::string, std::vector<Clue>> clues; // by the name of a field, or of a kind of record
};

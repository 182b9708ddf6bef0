#pragma once
#include "protocol/field_value.h"
#include "protocol/login.h"
#include <map>
#include <random>

class GameService;

// Another player, who acts in the town on screen, as its owner or as a guest. Unlike a Guest, a Companion has neither a
// character nor a connection, so the game only learns what the service notifies it of. They are rich, and try any
// request that has a rule, with whatever they find in the town and in their bags.
//   Companion owner(*service, host, /*town=*/host);
//   for (auto* request : Companion::Requests()) owner.Do(*request);
class Companion {
public:
    Companion(GameService& service, int64_t id, int64_t town, int seed);

    static std::vector<const RecordType*> Requests(); // except those that no other player is notified of
    bool Do(const RecordType& request);               // false: the service refused every attempt
    // Starts or continues a private chat with the player, or does something in their guild. Returns the name of the
    // request, or "" if the service refused every attempt.
    std::string InteractWith(int64_t player);
    Ref<Orvo::GrPos> FindFreePlace(); // where even the largest thing has room; null: there is none

private:
    struct Clue { // a possible value for a field of a request
        FieldValue value;
        Ref<Record> thing; // the record that it comes from; null: none
    };
    void CollectClues();
    void AddClues(Ref<Record> thing);
    void AddClues(const std::string& name, const FieldValue& value, Ref<Record> thing = nullptr) {
        clues[name].emplace_back(value, thing);
    }
    Clue Guess(const Field& field, Ref<Record> thing);
    Ref<Record> Guess(const RecordType& type);
    Ref<Record> PickRequestFor(int64_t player);
    int64_t Guess(const EnumType& type);
    size_t RandomBelow(size_t limit) { return size_t(dice() % limit); }

    GameService& service;
    const int64_t id, town;
    std::mt19937 dice;
    std::map<std::string, std::vector<Clue>> clues; // keyed by the name of the field or record type
};

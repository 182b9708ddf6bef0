#pragma once
#include "core/game/instance_id.h"
#include "protocol/names.h"
#include <optional>
#include <vector>

// A row of a building that has grades (a house, a shop, an aquarium, a beauty shop), in the same words for all of them.
//   if (auto next = BuildingGrade::After(IdentifierType::Shop, row->ID)) price->Set(TItem::Coins(next->price));
struct BuildingGrade {
    static std::optional<BuildingGrade> Of(IdentifierType kind, int32_t refID);    // none: no such kind or row
    static std::optional<BuildingGrade> After(IdentifierType kind, int32_t refID); // the next higher, if there is one

    int32_t id = 0;
    int grade = 0;
    std::string name; // this and the next in the player's language
    std::string description;
    std::string icon;
    int bundleNumber = -1;
    bool isBroken = false; // it has to be opened first

    // What it takes to reach it.
    int levLimit = 0;
    int32_t questLimit = 0; // the main quest that must be over; below 1: none
    int32_t price = 0;      // in coins
    List<Ref<Orvo::MaterialItem>> materials = New<List<Ref<Orvo::MaterialItem>>>();

    // What it has room for; each is empty where the kind has no such thing.
    std::string roomSize;
    std::string stands;
    std::string riverFish;
    std::string seaFish;

    bool IsLevelReached() const;                  // by the player
    bool IsQuestOver(int32_t mainQuestRef) const; // with the player at that quest; 0: at none
};

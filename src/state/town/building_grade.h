#pragma once
#include "core/game/instance_id.h"
#include "protocol/names.h"
#include <optional>
#include <vector>

// A grade of a building (a house, a shop, an aquarium or a beauty shop), with the same fields for all of them.
//   if (auto next = BuildingGrade::NextOf(IdentifierType::Shop, row->ID)) price->Set(TItem::Coins(next->price));
struct BuildingGrade {
    static std::optional<BuildingGrade> Of(IdentifierType kind, int32_t refID);     // nullopt: no such kind or row
    static std::optional<BuildingGrade> NextOf(IdentifierType kind, int32_t refID); // the next grade, if there is one

    int32_t id = 0;
    int grade = 0;
    std::string name; // this and the next are in the player's language
    std::string description;
    std::string icon;
    int bundleNumber = -1;
    bool isBroken = false; // true: the building must be opened first

    // What the player needs to reach this grade.
    int levLimit = 0;
    int32_t questLimit = 0; // the main quest that must be completed; below 1: none
    int32_t price = 0;      // in coins
    List<Ref<Orvo::MaterialItem>> materials = New<List<Ref<Orvo::MaterialItem>>>();

    // What the building has room for. Empty if it doesn't apply to this kind of building.
    std::string roomSize;
    std::string stands;
    std::string riverFish;
    std::string seaFish;

    bool IsLevelReached() const;                          // the player's level is high enough
    bool IsRequiredQuestDone(int32_t mainQuestRef) const; // `mainQuestRef`: the player's current main quest; 0: none
};

// The game's data: the tables (protocol/table.h), the constants and the texts of the player's language.
#pragma once
#include "protocol/table.h"

struct BlueprintConstants final : Obj { // TODO the other constants
    TimeSpan WaterCoolTimeMin;
    int MaxWaterCount = 0, MaxWaterTownCount = 0;
};

struct BlueprintStorage { // TODO filling the tables from the downloaded data
    static inline PerGame<BlueprintConstants> Const;
    static std::string GetUIString(const std::string& id); // in the player's language; the id itself when there is none
    static bool HasUIString(std::string_view id);
};

// The game's data tables: Row<Blueprint::Stuff>(ref) is a row, or null; Table<Blueprint::Stuff>() has all, in the file's order.
#pragma once
#include "engine/object/per_game.h"
#include "protocol/names.h"

struct BlueprintConstants final : Obj { // TODO the other constants
    TimeSpan WaterCoolTimeMin;
    int MaxWaterCount = 0, MaxWaterTownCount = 0;
};

struct BlueprintStorage { // TODO filling the tables from the downloaded data
    static inline PerGame<BlueprintConstants> Const;
    static std::string GetUIString(const std::string& id); // in the player's language; the id itself when there is none
    static bool HasUIString(std::string_view id);
};

namespace detail {
template<class R> struct BlueprintTable final : Obj { Map<int32_t, Ref<R>> rows = New<Map<int32_t, Ref<R>>>(); };
template<class R> inline PerGame<BlueprintTable<R>> blueprintTable;
}
template<class R> Map<int32_t, Ref<R>>& Table() { return detail::blueprintTable<R>->rows; }
template<class R> Ref<R> Row(int32_t id) { return At(Table<R>(), id); }

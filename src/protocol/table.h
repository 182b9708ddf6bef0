// The rows of the game's data tables, and their texts in the player's language:
//   auto crop = Row<Blueprint::Crop>(ref);              // null: no such row
//   for (auto [id, crop] : Table<Blueprint::Crop>()) ... // in the order of the file
//   title->text = L10N(crop)->ExtName;                  // never null: without a row or its texts, the texts are empty
#pragma once
#include "engine/object/per_game.h"
#include "protocol/names.h"

namespace detail {
template<class R> using Rows = Map<typename KeyOf<R>::type, Ref<R>>;
struct LoadedTable final : Obj { // one class for all types of rows, because hundreds would compile slowly
    Shared<MapBody> rows;
};
template<class R> inline PerGame<LoadedTable> table;
}

template<class R> detail::Rows<R> Table() {
    auto& rows = detail::table<R>->rows;
    if (!rows) rows = New<detail::Rows<R>>();
    return detail::Rows<R>(rows);
}
template<class R> Ref<R> Row(const typename KeyOf<R>::type& key) { return At(Table<R>(), key); }

// Replaces a table's rows when it is loaded. If `records` is null, the table is empty.
template<class K, class R> void SetTable(const Map<K, Ref<R>>& records) {
    static_assert(std::is_same_v<K, typename KeyOf<R>::type>);
    detail::table<R>->rows = records;
}

template<class R> auto L10N(const Ref<R>& row) {
    using Texts = typename TextsOf<R>::type;
    auto texts = row ? Row<Texts>(TextsOf<R>::Key(*row)) : nullptr;
    return texts ? texts : New<Texts>();
}

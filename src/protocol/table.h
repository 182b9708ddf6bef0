// The rows of the game's data tables, and their texts in the player's language:
//   auto crop = Row<Blueprint::Crop>(ref);              // null when there is none
//   for (auto [id, crop] : Table<Blueprint::Crop>()) ... // in the order of the file
//   title->text = L10N(crop)->ExtName;                  // never null: without a row or its texts there are empty ones
#pragma once
#include "engine/object/per_game.h"
#include "protocol/names.h"

namespace detail {
template<class R> using Rows = Map<typename KeyOf<R>::type, Ref<R>>;
template<class R> struct LoadedTable final : Obj { Rows<R> rows = New<Rows<R>>(); };
template<class R> inline PerGame<LoadedTable<R>> table;
}

template<class R> detail::Rows<R> Table() { return detail::table<R>->rows; }
template<class R> Ref<R> Row(const typename KeyOf<R>::type& key) { return At(Table<R>(), key); }

// For who loads a table: its Records take the place of the rows; absent ones are none.
template<class K, class R> void SetTable(Map<K, Ref<R>> records) {
    detail::table<R>->rows = records ? std::move(records) : New<detail::Rows<R>>();
}

template<class R> auto L10N(const Ref<R>& row) {
    using Texts = typename TextsOf<R>::type;
    auto texts = row ? Row<Texts>(TextsOf<R>::Key(*row)) : nullptr;
    return texts ? texts : New<Texts>();
}

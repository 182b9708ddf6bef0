// Records for tests, from their fields as JSON (protocol/json.h) with ' for ":
//   auto order = MakeRecord<Orvo::NpcOrder>("'ItemRef':7,'Count':3");
//   AddRow<Blueprint::Stuff>(7, "'Exp':10");
#pragma once
#include "protocol/json.h"
#include "protocol/table.h"
#include <algorithm>
#include <vector>

template<class T> Ref<T> MakeRecord(const std::string& members) {
    std::string json = "{'" + std::string(New<T>()->type().name) + "':{" + members + "}}";
    std::ranges::replace(json, '\'', '"');
    return As<T>(FromJson(json));
}

template<class T> List<Ref<T>> MakeRecords(const std::vector<std::string>& records) {
    auto list = New<List<Ref<T>>>();
    for (auto& members : records) list.push_back(MakeRecord<T>(members));
    return list;
}

// Adds a row to the game's tables. If the row has a field ID, it is the key.
template<class R> Ref<R> AddRow(typename KeyOf<R>::type key, const std::string& members = "") {
    auto row = MakeRecord<R>(members);
    if constexpr (requires { row->ID = key; }) row->ID = key;
    Table<R>().insert_or_assign(key, row);
    return row;
}

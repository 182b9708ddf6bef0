// Helpers for lists of records, which may be null, because empty lists aren't sent.
#pragma once
#include "protocol/list.h"

// Returns the list, or a new, empty one if it is null:   for (auto& farm : OrEmpty(bag->FarmList)) ...
template<class T> List<T> OrEmpty(List<T> list) { return list ? list : New<List<T>>(); }

// The first record that matches, or null:   FindFirst(surveys, [now](auto& survey) { return now < survey.EndAt; })
template<class R, class F> Ref<R> FindFirst(const List<Ref<R>>& records, F matches) {
    if (!records) return nullptr;
    for (auto& record : records)
        if (record && matches(*record)) return record;
    return nullptr;
}

// The first record whose field has the value, or null:   FindBy(seeds, &Orvo::FlowerSeed::FlowerRef, 30201)
template<class R, class Field, class V> Ref<R> FindBy(const List<Ref<R>>& list, Field R::* field, const V& value) {
    return FindFirst(list, [&](const R& record) { return record.*field == value; });
}

// Removes the first record whose field has the value.
template<class R, class Field, class V> void RemoveFirstBy(const List<Ref<R>>& list, Field R::* field, const V& value) {
    for (size_t i = 0; i < Count(list); ++i)
        if ((*list[i]).*field == value) return void(list.erase(&list[i]));
}

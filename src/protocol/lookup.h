// Reading records of which any part may be absent, and searching lists and tables.
//   for (auto& bag : OrEmpty(me->ClothBagList)) ...
//   auto member = FindFirst(guild->MemberList, [=](auto& member) { return member.MemberId == id; });
#pragma once
#include "protocol/list_search.h"
#include "protocol/table.h"

// The record itself, or a new one that holds nothing when it is absent.
template<class R> Ref<R> OrNew(Ref<R> record) { return record ? record : New<R>(); }

// The first record that matches. Null when none does, or the list is absent.
template<class R, class F> Ref<R> FindFirst(const List<Ref<R>>& records, F matches) {
    if (!records) return nullptr;
    for (auto& record : records)
        if (record && matches(*record)) return record;
    return nullptr;
}

// The first row, in the order of its table's file, that matches. Null when none does.
template<class R, class F> Ref<R> FindRow(F matches) {
    for (auto [id, row] : Table<R>())
        if (matches(*row)) return row;
    return nullptr;
}

// Records that may be absent, and rows that are not looked up by their id. With it come the searches of lists.
#pragma once
#include "protocol/list_search.h"
#include "protocol/table.h"

// The record itself, or a new one that holds nothing when it is absent.
template<class R> Ref<R> OrNew(Ref<R> record) { return record ? record : New<R>(); }

// The first row, in the order of its table's file, that matches. Null when none does.
template<class R, class F> Ref<R> FindRow(F matches) {
    for (auto [id, row] : Table<R>())
        if (matches(*row)) return row;
    return nullptr;
}

// Helpers for records that may be null, and for finding table rows without their ID. Includes list_search.h.
#pragma once
#include "protocol/list_search.h"
#include "protocol/table.h"

// Returns the record, or a new, empty one if it is null.
template<class R> Ref<R> OrNew(Ref<R> record) { return record ? record : New<R>(); }

// Returns the first row that matches, in the order of the table's file, or null if there is none.
template<class R, class F> Ref<R> FindRow(F matches) {
    for (auto [id, row] : Table<R>())
        if (matches(*row)) return row;
    return nullptr;
}

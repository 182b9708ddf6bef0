// How full the barn or the silo is.
#pragma once
#include "state/avatar/storage_data.h"

// For gauges: 0 when the store is empty, 1 when it is full or has no room at all.
inline float FillOf(int count, int capacity) { return count >= capacity ? 1 : float(count) / float(capacity); }
inline float FillOf(const StorageStuffData& store) { return FillOf(store.TotalCount(), store.Capacity()); }

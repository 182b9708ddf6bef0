// How full the barn or the silo is, and what can be done about it.
#pragma once
#include "state/avatar/storage_data.h"

class TItems;

Ref<StorageStuffData> SiloOrBarn(bool isSeed);
Blueprint::StuffType StoreWithoutRoomFor(const TItems& things); // Undefined: all goods among them fit

// For gauges: 0 when the store is empty, 1 when it is full or has no room at all.
float FillOf(int count, int capacity);
float FillOf(const StorageStuffData& store);
std::string CountOf(int count, int limit, bool isRed); // "3 / 5"

Ref<Blueprint::WareHouse> NextGradeOf(bool isSeed);      // null: it is as large as it gets
bool HasMaterialsFor(const Blueprint::WareHouse& grade); // in the barn, also those for the silo

// How full the barn and the silo are, and what is needed to enlarge them.
#pragma once
#include "state/avatar/storage_data.h"

class TItems;

Ref<StorageStuffData> SiloOrBarn(bool isSeed);
Blueprint::StuffType StoreWithoutRoomFor(const TItems& things); // Undefined: all goods fit

// Returns how full the store is, from 0 to 1. A store with a capacity of 0 is full.
float FillRatio(int count, int capacity);
float FillRatio(const StorageStuffData& store);
std::string CountText(int count, int limit, bool isRed); // "3 / 5"

Ref<Blueprint::WareHouse> NextStoreGrade(bool isSeed);   // null: the store is already the largest
bool HasMaterialsFor(const Blueprint::WareHouse& grade); // checks the barn, which holds the materials for both stores

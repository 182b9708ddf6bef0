// The products that can be collected in one go, as data for the screen's rows and cells.
#pragma once
#include "protocol/names.h"
#include <vector>

class LockableBase;
class StorageStuffData;

struct ProductCellData final : Obj {
    int64_t ID = 0;    // the product's number in its factory, or the plot's number
    int32_t RefID = 0; // the table row of the goods
    int32_t Count = 0;
    bool IsSelected = false;
};

// A factory, or all plots with one crop.
struct ProducerCellData final : Obj {
    int32_t ID = 0;    // the factory's number, or the ID of the crop's table row
    int32_t RefID = 0; // the ID of the factory's or the crop's table row
    Blueprint::MultiCollectType ProducerType = {};
    std::vector<Ref<ProductCellData>> ProductList; // never empty

    int32_t TotalCount() const;
    int32_t SelectedCount() const;
};

// Returns the current area's ripe crops or factories with finished goods, except those that are being collected.
std::vector<Ref<ProducerCellData>> ReadyProducers(Blueprint::MultiCollectType type);
// Returns the plot or the factory with that number, which is locked while its products are being collected. Returns
// null for a plot that isn't shown.
Ref<LockableBase> LockOfProducer(Blueprint::MultiCollectType type, int64_t number);
Ref<StorageStuffData> StorageFor(Blueprint::MultiCollectType type); // the silo for crops, otherwise the barn

/*
 * Gathers what can be collected now and turns it into producers with products, the form that the
 * screen shows and selects from. Crops are grouped by kind, with one product for each plot, while
 * each factory is a producer of its own with its finished goods as products. Plots and factories
 * in other areas, or locked by a running request, are left out. Each call builds new objects with
 * nothing selected, so a selection doesn't outlast the list it was made in.
 */
#include "features/multi_collect/ready_products.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "state/production/farm_data.h"
#include "state/town/town_data.h"
#include "world/production/farms/farm_controller.h"
#include "world/production/farms/farm_manager.h"

using Producers = std::vector<Ref<ProducerCellData>>;

// Adds up goods, not entries: three plots that yield 2 each give 6. The storage limit is measured
// in the same unit.
int32_t ProducerCellData::TotalCount() const {
    int32_t sum = 0;
    for (auto& product : ProductList) sum += product->Count;
    return sum;
}

int32_t ProducerCellData::SelectedCount() const {
    int32_t sum = 0;
    for (auto& product : ProductList) sum += product->IsSelected ? product->Count : 0;
    return sum;
}

// Returns the producer with that ID, and adds it if it is new.
static ProducerCellData& ProducerOf(Producers& producers, int32_t id, int32_t refID, Blueprint::MultiCollectType type) {
    // The ID alone is enough as a key, because one list holds either crops or factories and the
    // two are never mixed.
    for (auto& producer : producers)
        if (producer->ID == id) return *producer;
    // The reference points to the object itself, not to its place in the vector, so it stays valid
    // when the vector grows.
    auto& producer = *producers.emplace_back(New<ProducerCellData>());
    producer.ID = id;
    producer.RefID = refID;
    producer.ProducerType = type;
    return producer;
}

static void AddProduct(ProducerCellData& producer, int64_t id, int32_t refID, int32_t count) {
    auto& product = *producer.ProductList.emplace_back(New<ProductCellData>());
    product.ID = id;
    product.RefID = refID;
    product.Count = count;
}

Ref<LockableBase> LockOfProducer(Blueprint::MultiCollectType type, int64_t number) {
    // A plot is locked through its controller in the world, a factory through its data. Each type
    // other than FarmCrop is looked up among the factories.
    if (type == Blueprint::MultiCollectType::FarmCrop) return FarmManager::Instance().Ctrls.GetOrNull(number);
    return At(DataManager::Instance().Factories, number);
}

static bool IsBeingCollected(Blueprint::MultiCollectType type, int64_t number) {
    auto lock = LockOfProducer(type, number);
    // A plot without a controller has no lock and counts as free, so it is still listed.
    return lock && lock->IsLocked();
}

static Producers RipeCrops() {
    auto& data = DataManager::Instance();
    Producers crops;
    for (auto& [number, farm] : data.Farms) {
        if (farm->TownRefID != data.Town->TownRefID || !farm->HasCrop() || !farm->CanHarvest()) continue;
        if (IsBeingCollected(Blueprint::MultiCollectType::FarmCrop, number)) continue;
        auto crop = farm->CropRef;
        // The crop's ID serves as both the key and the table row. If the plots 3 and 7 both grow
        // wheat, they become two products, with the IDs 3 and 7, of one wheat producer.
        auto& plots = ProducerOf(crops, crop->ID, crop->ID, Blueprint::MultiCollectType::FarmCrop);
        AddProduct(plots, number, crop->ID, crop->FruitQty);
    }
    return crops;
}

static Producers FactoriesWithGoods() {
    auto& data = DataManager::Instance();
    Producers factories;
    for (auto& [number, factory] : data.Factories) {
        if (factory->TownRefID != data.Town->TownRefID || !factory->HasCompleteProduct()) continue;
        if (IsBeingCollected(Blueprint::MultiCollectType::FactoryProduct, number)) continue;
        auto& producer = ProducerOf(
            factories, int32_t(number), factory->FactoryRef->ID, Blueprint::MultiCollectType::FactoryProduct);
        // One finished product can stand for several goods: the count is the quantity that its
        // recipe yields, not 1.
        for (auto& product : factory->GetCompleteProductList())
            AddProduct(producer, product->ProductNo, product->ItemRef,
                Row<Blueprint::FactoryRecipe>(product->ItemRef)->Quantity);
    }
    return factories;
}

Producers ReadyProducers(Blueprint::MultiCollectType type) {
    switch (type) {
    case Blueprint::MultiCollectType::FarmCrop: return RipeCrops();
    case Blueprint::MultiCollectType::FactoryProduct: return FactoriesWithGoods();
    // For another type the list is empty, and the screen then has no rows.
    default: return {};
    }
}

Ref<StorageStuffData> StorageFor(Blueprint::MultiCollectType type) {
    auto me = DataManager::Instance().MyAvatar;
    return type == Blueprint::MultiCollectType::FarmCrop ? me->Seed : me->Stuff;
}

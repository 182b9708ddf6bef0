// DataManager's queries about the town as a whole.
#include "protocol/craft.h"
#include "protocol/dweller.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "state/data_manager.h"
#include "state/production/artifact_mixer_data.h"
#include "state/production/facility_data.h"
#include "state/production/factory_data.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/production/specialty_maker_data.h"
#include "state/production/tree_data.h"
#include "state/production/wildlife_data.h"
#include "state/town/aquarium_data.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "state/town/town_data.h"
#include "state/town/town_flower_data.h"
#include <algorithm>

// Returns true if a building of class T passes the test. Buildings holds all kinds, so the cast
// does the filtering, and the test only ever sees a T. Callers name T; the other template
// parameters are deduced.
template<class T, class Map, class Test> static bool HasBuilding(const Map& buildings, Test test) {
    for (auto& [id, building] : buildings)
        if (auto ofThatKind = As<T>(building); ofThatKind && test(*ofThatKind)) return true;
    return false;
}

// Passes the model itself to the test, not the map entry. There is no null check, so the maps must
// not contain null models.
template<class Map, class Test> static int CountModels(const Map& models, Test test) {
    return int(std::ranges::count_if(models, [&](auto& entry) { return test(*entry.second); }));
}

// Returns the latest of the times that timeOf gives for the models. It starts from DateTime(),
// which is therefore the result for an empty map. A model that should not count can return
// DateTime() as well, and several callers below rely on this.
template<class Map, class TimeOf> static DateTime LatestOfModels(const Map& models, TimeOf timeOf) {
    DateTime latest;
    // std::invoke lets timeOf be either a lambda or a pointer to a member. Naming DateTime in
    // std::max converts both arguments, so the member may have another type that converts to it.
    for (auto& [no, model] : models) latest = std::max<DateTime>(latest, std::invoke(timeOf, *model));
    return latest;
}

// The same for a list of records, where `time` points to the field to compare. An empty list gives
// DateTime().
template<class R> static DateTime LatestOfRecords(const List<Ref<R>>& records, DateTime R::* time) {
    DateTime latest;
    for (auto& record : records) latest = std::max(latest, (*record).*time);
    return latest;
}

// Compares the IDs first, so that only the matching building is asked for its room. GetInterior
// then casts the result to the wanted type.
Ref<InteriorData> DataManager::FindInterior(InstanceID interiorID) const {
    for (auto& [id, building] : Buildings)
        if (building->InteriorId == interiorID) return building->Interior();
    return nullptr;
}

// Returns the first house found, whoever owns the town, whereas MyHouse is set only in the
// player's own.
Ref<HouseData> DataManager::GetHouse() const { return GetBuilding<HouseData>(); }

// ShopRef is read without a null check, so a shop created by AddShop must have its row before this
// is called. The same goes for the three queries below and their rows.
bool DataManager::ExistShop(Blueprint::ShopType shopType) const {
    return HasBuilding<ShopData>(Buildings, [=](auto& shop) { return shop.ShopRef->ShopType == shopType; });
}

// Compares the group and not the row's ID, so any aquarium of that group counts.
bool DataManager::ExistAquarium(int32_t groupId) const {
    return HasBuilding<AquariumData>(
        Buildings, [=](auto& aquarium) { return aquarium.AquariumRef->GroupID == groupId; });
}

bool DataManager::ExistLaboratory(int32_t id) const {
    return HasBuilding<LaboratoryData>(Buildings, [=](auto& laboratory) { return laboratory.LaboratoryRef->ID == id; });
}

bool DataManager::ExistCraftShop(int32_t id) const {
    return HasBuilding<CraftShopData>(Buildings, [=](auto& shop) { return shop.CraftShopRef->ID == id; });
}

// Like the other counts, this covers the current town only, even if it belongs to another player.
int DataManager::GetFarmCount(int32_t farmRefID) const {
    return CountModels(Farms, [=](auto& farm) { return farm.FarmRef->ID == farmRefID; });
}

int DataManager::GetFarmHelpedCount(int64_t helperId) const {
    return CountModels(Farms, [=](auto& farm) { return farm.HelperId() == helperId; });
}

// Counts ranches in every state; the overload below narrows this to one. With two ranches of this
// row, one of them Normal, the results are 2 here and 1 there for Normal.
int DataManager::GetRanchCount(int32_t ranchRefID) const {
    return CountModels(Ranches, [=](auto& ranch) { return ranch.RanchRef->ID == ranchRefID; });
}

int DataManager::GetRanchCount(int32_t ranchRefID, Orvo::RanchState state) const {
    return CountModels(
        Ranches, [=](auto& ranch) { return ranch.RanchRef->ID == ranchRefID && ranch.RanchState == state; });
}

// Counts the numbers that GetFactoryIDFromRefID collects, so the two can't disagree.
int DataManager::GetFactoryCount(int32_t factoryRefID) const { return int(GetFactoryIDFromRefID(factoryRefID).size()); }

int DataManager::GetFactoryCount(int32_t factoryRefID, Orvo::FactoryState state) const {
    return CountModels(Factories,
        [=](auto& factory) { return factory.FactoryRef->ID == factoryRefID && factory.FactoryState == state; });
}

int DataManager::GetFacilityCount(int32_t facilityRefID) const {
    return CountModels(Facilities, [=](auto& facility) { return facility.FacilityRef->ID == facilityRefID; });
}

int DataManager::GetFacilityCount(int32_t facilityRefID, Orvo::FacilityState state) const {
    return CountModels(Facilities,
        [=](auto& facility) { return facility.FacilityRef->ID == facilityRefID && facility.FacilityState == state; });
}

// Counts one kind of animal by its row. CalcCurrentLivestockPrice bases the price on this number.
int DataManager::GetLivestockCount(int32_t livestockRefID) const {
    return CountModels(Livestocks, [=](auto& animal) { return animal.LivestockRef->ID == livestockRefID; });
}

// Counts all kinds that share a ranch type, so it can be larger than the count for a single row.
int DataManager::GetLivestockCount(Blueprint::RanchType type) const {
    return CountModels(Livestocks, [=](auto& animal) { return animal.LivestockRef->Type == type; });
}

// Adds up the total capacity and doesn't subtract the animals already there. Two Normal ranches
// for 6 animals each give 12, and a third in another state adds nothing.
int DataManager::GetLivestockLimitCount(Blueprint::RanchType type) const {
    int room = 0;
    for (auto& [no, ranch] : Ranches)
        if (ranch->RanchRef->Type == type && ranch->RanchState == Orvo::RanchState::Normal)
            room += ranch->RanchRef->MaxLivestockQty;
    return room;
}

int DataManager::GetTreeCount(int32_t treeRefID) const {
    return CountModels(Trees, [=](auto& tree) { return tree.TreeRef->ID == treeRefID && !tree.IsWilted(); });
}

// The numbers come in the order of Factories; the result is empty if there are none.
std::vector<int64_t> DataManager::GetFactoryIDFromRefID(int32_t refID) const {
    std::vector<int64_t> numbers;
    for (auto& [no, factory] : Factories)
        if (factory->FactoryRef->ID == refID) numbers.push_back(factory->FactoryID);
    return numbers;
}

DateTime DataManager::GetLastTreeFruitAt() const { return LatestOfModels(Trees, &TreeData::FruitAt); }

DateTime DataManager::GetLastCropGrowAt() const { return LatestOfModels(Farms, &FarmData::GrowAt); }

// Takes the maximum twice: within each factory's queue, then across the factories. Queues ending
// at 10:30 and 10:20 give 10:30. An empty queue yields DateTime() and so doesn't affect the
// result.
DateTime DataManager::GetLastFactoryProductAt() const {
    return LatestOfModels(
        FactoryProducts, [](auto& queue) { return LatestOfRecords(queue.Products, &Orvo::FactoryProduct::FinishAt); });
}

// Town is null between two towns, so it is checked before its orders are read.
DateTime DataManager::GetLastDwellerOrderAt() const {
    return Town ? LatestOfRecords(Town->DwellerOrders, &Orvo::DwellerOrder::RewardAt) : DateTime();
}

DateTime DataManager::GetLastShellfishCreateAt() const {
    return LatestOfModels(Shellfishes, &ShellfishData::CreatedAt);
}

DateTime DataManager::GetLastSpecialtyMakerAt() const {
    return LatestOfModels(SpecialtyMakers, &SpecialtyMakerData::FinishAt);
}

// Goes through all buildings, and those that aren't a shop of this type yield DateTime(). If
// several shops match, the latest expiry wins.
DateTime DataManager::GetShopItemsExpireAt(Blueprint::ShopType shopType) const {
    return LatestOfModels(Buildings, [=](auto& building) {
        // The cast is on a pointer because it then gives null for other buildings; on a reference
        // it would throw.
        auto shop = dynamic_cast<ShopData*>(&building);
        return shop && shop->ShopRef->ShopType == shopType ? shop->DpExpireAt : DateTime();
    });
}

// The type to look for is EquipmentShop; the row's ShopType has to match it.
DateTime DataManager::GetClothShopItemsExpireAt() const {
    return GetShopItemsExpireAt(Blueprint::ShopType::EquipmentShop);
}

DateTime DataManager::GetFurnitureShopItemsExpireAt() const {
    return GetShopItemsExpireAt(Blueprint::ShopType::FurnitureShop);
}

// Animals of other types yield DateTime(), so they can't win over a real time, and the result is
// DateTime() if none of this type exists.
DateTime DataManager::GetLastLivestockProductAt(Blueprint::RanchType ranchType) const {
    return LatestOfModels(Livestocks,
        [=](auto& animal) { return animal.LivestockRef->Type == ranchType ? animal.ProduceAt : DateTime(); });
}

// Matches a single row ID, unlike the livestock query above, which covers a whole type.
DateTime DataManager::GetLastWildAnimalAt(int32_t animalRef) const {
    return LatestOfModels(
        Animals, [=](auto& animal) { return animal.AnimalRef->ID == animalRef ? animal.CreatedAt : DateTime(); });
}

// TownFlower can be null even while a town is loaded, so this check is needed in addition to any
// check of Town.
DateTime DataManager::GetLastTownFlowerAt() const {
    return TownFlower ? LatestOfRecords(TownFlower->FlowerSlots, &Orvo::FlowerSlot::GrowAt) : DateTime();
}

DateTime DataManager::GetLastArtifactMixerAt() const {
    return LatestOfModels(ArtifactMixers, &ArtifactMixerData::FinishAt);
}

/*
 * Tracks ranches and their animals. A ranch holds only animal numbers, and its searches fetch the
 * models from DataManager by ranch and number. An animal's whole cycle is encoded in ProduceAt:
 * the default time is hungry, a future time is producing, and a past one means a product is ready.
 */
#include "state/production/ranch_data.h"
#include "core/game/server_clock.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/lookup.h"
#include "protocol/ranch.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include <algorithm>

void LivestockData::Set(int16_t animalNo, int32_t livestockRef, int32_t ranchNo, DateTime produceAt) {
    IsOutdoor = true;
    AnimalNo = animalNo;
    LivestockRef = Row<Blueprint::Livestock>(livestockRef);
    RanchNo = ranchNo;
    ProduceAt = produceAt;
}

void LivestockData::SetPos(Ref<Orvo::GrPos> pos) { GridPos = ToGridPos(pos); }

void LivestockData::SetProduceAt(DateTime produceAt) {
    bool willBeHungry = produceAt == DateTime();
    // Both flags compare the old ProduceAt with the new one, so it must be assigned last. From
    // DateTime() to 14:00 sets JustFed; from 14:00 back to DateTime() at 15:00 sets JustGathered.
    // Sending the same time again clears both.
    JustFed = IsHungry() && !willBeHungry;
    JustGathered = HasProduct() && willBeHungry;
    ProduceAt = produceAt;
}

// The hunger test is needed because DateTime() also lies before now.
bool LivestockData::HasProduct() const { return !IsHungry() && ProduceAt < ServerClock->Now(); }

void RanchData::Set(int64_t ranchID, int32_t ranchRefID, int32_t townRefID) {
    RanchID = ranchID;
    RanchRef = Row<Blueprint::Ranch>(ranchRefID);
    TownRefID = townRefID;
}

void RanchData::SetState(Orvo::RanchState state, DateTime buildAt) {
    RanchState = state;
    BuildAt = buildAt;
}

void RanchData::RemoveLivestock(int16_t animalNo) {
    // Erasing end() would be undefined, so an unknown number is ignored. AddLivestock doesn't
    // reject duplicates, and only the first match is removed.
    if (auto at = std::ranges::find(Livestocks, animalNo); at != Livestocks.end()) Livestocks.erase(at);
}

bool RanchData::HasLivestock(int16_t animalNo) const { return std::ranges::count(Livestocks, animalNo) > 0; }

bool RanchData::IsFull() const { return std::ssize(Livestocks) >= RanchRef->MaxLivestockQty; }

Ref<Blueprint::Livestock> RanchData::AnimalRef() const {
    // The first row of the ranch's type is taken. RanchRef must already be set.
    return FindRow<Blueprint::Livestock>([type = RanchRef->Type](auto& row) { return row.Type == type; });
}

int32_t RanchData::FeedRefID() const {
    auto animal = AnimalRef();
    return animal ? animal->Feed : 0;
}

std::vector<Ref<LivestockData>> RanchData::FindLivestocks(Condition predicate) const {
    std::vector<Ref<LivestockData>> found;
    for (int16_t animalNo : Livestocks) {
        auto animal = DataManager::Instance().GetLivestock(RanchID, animalNo);
        if (animal && predicate(animal)) found.push_back(animal);
    }
    return found;
}

Ref<LivestockData> RanchData::FindLivestock(Condition predicate) const {
    // The predicate runs on every animal that has a model, even after a match.
    auto found = FindLivestocks(predicate);
    return found.empty() ? nullptr : found.front();
}

int RanchData::CalcHungryLivestockCount() const {
    return int(FindLivestocks([](auto animal) { return animal->IsHungry(); }).size());
}

int RanchData::CalcLivestockCountHasProduct() const {
    return int(FindLivestocks([](auto animal) { return animal->HasProduct(); }).size());
}

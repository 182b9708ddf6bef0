#pragma once
#include "engine/object/fn.h"
#include "state/lockable_base.h"
#include "state/town/construction.h"
#include "state/town/town_place.h"
#include <vector>

// An animal on a ranch. It is hungry until it is fed, then produces, and is hungry again when its product has been
// gathered.
class LivestockData final : public Obj {
public:
    bool IsOutdoor = false;
    int32_t RanchNo = 0;
    int16_t AnimalNo = 0;
    Ref<Blueprint::Livestock> LivestockRef;
    ::GridPos GridPos;
    DateTime ProduceAt;                         // DateTime(): the animal is hungry
    bool JustFed = false, JustGathered = false; // whether the last SetProduceAt fed the animal or gathered its product

    void Set(int16_t animalNo, int32_t livestockRef, int32_t ranchNo, DateTime produceAt);
    void SetPos(Ref<Orvo::GrPos> pos);
    void SetProduceAt(DateTime produceAt);

    bool IsHungry() const { return ProduceAt == DateTime(); }
    bool HasProduct() const;
};

class RanchData final : public LockableBase, public TownPlace, public Construction {
public:
    using Condition = Fn<bool(Ref<LivestockData>)>;

    int64_t RanchID = 0;
    Ref<Blueprint::Ranch> RanchRef;
    Orvo::RanchState RanchState = {};
    RanchBuildState BuildState = RanchBuildState::NONE;
    std::vector<int16_t> Livestocks; // the animals' numbers; DataManager has their models

    void Set(int64_t ranchID, int32_t ranchRefID, int32_t townRefID);
    void SetState(Orvo::RanchState state, DateTime buildAt);
    bool IsUnfinished() const override { return RanchState == Orvo::RanchState::WaitForBuild; }

    void AddLivestock(int16_t animalNo) { Livestocks.push_back(animalNo); }
    void RemoveLivestock(int16_t animalNo);
    bool HasLivestock(int16_t animalNo) const;
    bool IsFull() const;
    // The kind of animal that the ranch keeps. Null if the tables have none for its type.
    Ref<Blueprint::Livestock> AnimalRef() const;
    int32_t FeedRefID() const; // what the animals eat; 0 if AnimalRef is null

    // These return the animals in the order they were added. Numbers in Livestocks that have no model are skipped.
    std::vector<Ref<LivestockData>> FindLivestocks(Condition predicate) const;
    Ref<LivestockData> FindLivestock(Condition predicate) const; // null: there is none
    int CalcHungryLivestockCount() const;
    int CalcLivestockCountHasProduct() const;
};

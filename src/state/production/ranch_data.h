#pragma once
#include "engine/object/fn.h"
#include "state/lockable_base.h"
#include "state/town/construction.h"
#include "state/town/town_place.h"
#include <vector>

// An animal of a ranch: hungry, then fed and producing, then with a product, and hungry again when that is gathered.
class LivestockData final : public Obj {
public:
    bool IsOutdoor = false;
    int32_t RanchNo = 0;
    int16_t AnimalNo = 0;
    Ref<Blueprint::Livestock> LivestockRef;
    ::GridPos GridPos;
    DateTime ProduceAt;                         // the first of all times: it is hungry
    bool JustFed = false, JustGathered = false; // what the last SetProduceAt meant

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
    std::vector<int16_t> Livestocks; // their numbers; DataManager has the models

    void Set(int64_t ranchID, int32_t ranchRefID, int32_t townRefID);
    void SetState(Orvo::RanchState state, DateTime buildAt);
    bool IsUnfinished() const override { return RanchState == Orvo::RanchState::WaitForBuild; }

    void AddLivestock(int16_t animalNo) { Livestocks.push_back(animalNo); }
    void RemoveLivestock(int16_t animalNo);
    bool HasLivestock(int16_t animalNo) const;
    bool IsFull() const;
    Ref<Blueprint::Livestock> AnimalRef() const; // the kind that it keeps; null: the tables have none of its type
    int32_t FeedRefID() const;                   // the goods that they eat; 0 without such a kind

    // In the order in which they came. A number without a model is passed over.
    std::vector<Ref<LivestockData>> FindLivestocks(Condition predicate) const;
    Ref<LivestockData> FindLivestock(Condition predicate) const; // null: none
    int CalcHungryLivestockCount() const;
    int CalcLivestockCountHasProduct() const;
};

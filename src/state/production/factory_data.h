#pragma once
#include "state/lockable_base.h"
#include "state/town/construction.h"
#include "state/town/town_place.h"
#include <vector>

// The queue of one factory. DataManager keeps it, under the factory's number.
class FactoryProductData final : public Obj {
public:
    List<Ref<Orvo::FactoryProduct>> Products = New<List<Ref<Orvo::FactoryProduct>>>();
    std::vector<int64_t> Locks; // the numbers of the products with a request in flight

    void Add(Ref<Orvo::FactoryProduct> product) { Products.push_back(std::move(product)); }
    // Both do nothing when the queue has no such product.
    void Remove(int64_t productNo);
    void ChangeProductState(int64_t productNo, DateTime finishAt, Orvo::FactoryProductState state);
};

// A skill of the player that works on one kind of factory, for a time.
class FactorySkillData final : public Obj {
public:
    explicit FactorySkillData(Ref<Orvo::FactorySkill> skill);
    void SetSkillTime(DateTime endAt) { EndAt = endAt; }
    bool IsRunning() const;

    int32_t FactorySkillRefID;
    Value<DateTime> EndAt;
    Ref<Blueprint::FactorySkill> FactorySkillRef; // null: the tables lack it
};

// A look that the town's owner has for one kind of factory.
class FactorySkinData final : public Obj {
public:
    int32_t FactorySkinID = 0;
    bool Apply = false;                         // it is switched on
    Ref<Blueprint::FactorySkin> FactorySkinRef; // null: the tables lack it

    void SetSkinData(int32_t skinRef, bool apply);
};

class FactoryData final : public LockableBase, public TownPlace, public Construction {
public:
    int64_t FactoryID = 0;
    Ref<Blueprint::Factory> FactoryRef;
    Ref<Blueprint::FactorySkin> ActiveSkinRef; // as FindActiveSkin has found it; null: there is none
    int16_t Capacity = 0;                      // of its queue
    Orvo::FactoryState FactoryState = {};
    FactoryBuildState BuildState = FactoryBuildState::NONE;
    std::vector<Ref<FactorySkillData>> ActiveSkills; // as FindActiveSkill has found them; they may have ended since

    void Set(int64_t factoryID, int32_t factoryRefID, int32_t townRefID);
    void SetState(Orvo::FactoryState state, DateTime buildAt);
    bool IsUnfinished() const override { return FactoryState == Orvo::FactoryState::WaitForBuild; }
    void SetCapacity(int16_t capacity) { Capacity = capacity; }

    // Its queue. A product on hold is neither in progress nor complete.
    void SetProductList(List<Ref<Orvo::FactoryProduct>> products); // an absent list changes nothing
    void AddProductItem(int64_t productNo, int32_t productRef, DateTime finishAt, Orvo::FactoryProductState state);
    void ProductFinishNow(int64_t productNo, TimeSpan delta); // the other unfinished products move by delta
    bool IsProcessing() const;
    bool HasCompleteProduct() const { return !GetCompleteProductList().empty(); }
    std::vector<Ref<Orvo::FactoryProduct>> GetCompleteProductList() const;
    struct QueueNow {
        std::vector<Ref<Orvo::FactoryProduct>> waiting; // the working one first; also those on hold
        std::vector<Ref<Orvo::FactoryProduct>> complete;
    };
    QueueNow ReadQueue() const; // without the products that are being collected

    // The one that is switched on, else the kind's default; null when there is neither.
    static Ref<Blueprint::FactorySkin> SkinOfKind(int32_t factoryRefID);
    void FindActiveSkin();
    void FindActiveSkill();
    Ref<FactorySkillData> GetActiveSkill(int32_t skillRefID) const; // null: it is not running
    Ref<FactorySkillData> GetActiveSkillByType(Blueprint::FactorySkillType type) const;

private:
    List<Ref<Orvo::FactoryProduct>> Products() const;
    FactoryProductData& Queue(); // made when there is none
};

#pragma once
#include "state/lockable_base.h"
#include "state/town/construction.h"
#include "state/town/town_place.h"
#include <deque>
#include <vector>

// The production queue of one factory. DataManager holds it under the factory's number.
class FactoryProductData final : public Obj {
public:
    List<Ref<Orvo::FactoryProduct>> Products = New<List<Ref<Orvo::FactoryProduct>>>();
    std::vector<int64_t> Locks; // the numbers of the products that have a pending request

    void Add(Ref<Orvo::FactoryProduct> product) { Products.push_back(std::move(product)); }
    // Both do nothing if the queue has no such product.
    void Remove(int64_t productNo);
    void ChangeProductState(int64_t productNo, DateTime finishAt, Orvo::FactoryProductState state);
};

// A player's skill that improves one kind of factory for a limited time.
class FactorySkillData final : public Obj {
public:
    explicit FactorySkillData(Ref<Orvo::FactorySkill> skill);
    void SetSkillTime(DateTime endAt) { EndAt = endAt; }
    bool IsRunning() const;

    int32_t FactorySkillRefID;
    Value<DateTime> EndAt;
    Ref<Blueprint::FactorySkill> FactorySkillRef; // null: the table row is missing
};

// A skin that the town's owner has for one kind of factory.
class FactorySkinData final : public Obj {
public:
    int32_t FactorySkinID = 0;
    bool Apply = false;                         // the skin is enabled
    Ref<Blueprint::FactorySkin> FactorySkinRef; // null: the table row is missing

    void SetSkinData(int32_t skinRef, bool apply);
};

class FactoryData final : public LockableBase, public TownPlace, public Construction {
public:
    int64_t FactoryID = 0;
    Ref<Blueprint::Factory> FactoryRef;
    Ref<Blueprint::FactorySkin> ActiveSkinRef; // the result of FindActiveSkin; null: there is none
    int16_t Capacity = 0;                      // how many products its queue can hold
    Orvo::FactoryState FactoryState = {};
    FactoryBuildState BuildState = FactoryBuildState::NONE;
    // The recipes that the player has dropped on the queue, and whose products haven't been requested yet.
    std::deque<Ref<Blueprint::FactoryRecipe>> DroppedRecipes;
    std::vector<Ref<FactorySkillData>> ActiveSkills; // the results of FindActiveSkill; they may have ended since

    void Set(int64_t factoryID, int32_t factoryRefID, int32_t townRefID);
    void SetState(Orvo::FactoryState state, DateTime buildAt);
    bool IsUnfinished() const override { return FactoryState == Orvo::FactoryState::WaitForBuild; }
    void SetCapacity(int16_t capacity) { Capacity = capacity; }

    // The production queue. A product on hold is neither in progress nor complete.
    void SetProductList(List<Ref<Orvo::FactoryProduct>> products); // null changes nothing
    void AddProductItem(int64_t productNo, int32_t productRef, DateTime finishAt, Orvo::FactoryProductState state);
    // Marks the product as finished, and shifts the end times of the other unfinished products by `delta`.
    void ProductFinishNow(int64_t productNo, TimeSpan delta);
    bool IsProcessing() const;
    bool HasCompleteProduct() const { return !GetCompleteProductList().empty(); }
    std::vector<Ref<Orvo::FactoryProduct>> GetCompleteProductList() const;
    struct QueueNow {
        std::vector<Ref<Orvo::FactoryProduct>> waiting; // the product in progress first; includes those on hold
        std::vector<Ref<Orvo::FactoryProduct>> complete;
    };
    QueueNow ReadQueue() const; // the current queue, without products that are being collected

    // Returns the enabled skin for this kind of factory, otherwise its default skin. Null if there is neither.
    static Ref<Blueprint::FactorySkin> SkinOfKind(int32_t factoryRefID);
    void FindActiveSkin();
    void FindActiveSkill();
    Ref<FactorySkillData> GetActiveSkill(int32_t skillRefID) const; // null: the skill isn't running
    Ref<FactorySkillData> GetActiveSkillByType(Blueprint::FactorySkillType type) const;

private:
    List<Ref<Orvo::FactoryProduct>> Products() const;
    FactoryProductData& Queue(); // creates the queue if there is none
};

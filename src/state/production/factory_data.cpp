/*
 * Keeps the production queues, skills and skins of factories. FactoryData doesn't own its queue
 * but looks it up in DataManager by FactoryID, so Set must run before the queue methods, and
 * before FindActiveSkin and FindActiveSkill, which read FactoryRef. Progress is judged by
 * comparing end times with the server clock, so a product or skill can finish without a call to a
 * setter.
 */
#include "state/production/factory_data.h"
#include "core/game/server_clock.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include <algorithm>

void FactoryProductData::Remove(int64_t productNo) {
    RemoveFirstBy(Products, &Orvo::FactoryProduct::ProductNo, productNo);
}

void FactoryProductData::ChangeProductState(int64_t productNo, DateTime finishAt, Orvo::FactoryProductState state) {
    auto product = FindBy(Products, &Orvo::FactoryProduct::ProductNo, productNo);
    if (!product) return;
    product->FinishAt = finishAt;
    product->State = state;
}

FactorySkillData::FactorySkillData(Ref<Orvo::FactorySkill> skill)
    : FactorySkillRefID(skill->SkillRef), EndAt(skill->EndAt),
      FactorySkillRef(Row<Blueprint::FactorySkill>(skill->SkillRef)) {}

bool FactorySkillData::IsRunning() const { return EndAt.Get() > ServerClock->Now(); }

void FactorySkinData::SetSkinData(int32_t skinRef, bool apply) {
    FactorySkinID = skinRef;
    Apply = apply;
    FactorySkinRef = Row<Blueprint::FactorySkin>(skinRef);
}

void FactoryData::Set(int64_t factoryID, int32_t factoryRefID, int32_t townRefID) {
    FactoryID = factoryID;
    FactoryRef = Row<Blueprint::Factory>(factoryRefID);
    TownRefID = townRefID;
}

void FactoryData::SetState(Orvo::FactoryState state, DateTime buildAt) {
    FactoryState = state;
    BuildAt = buildAt;
}

// Unlike Queue, this creates nothing: a factory without a queue gives an empty list. The elements
// are references, so ProductFinishNow can change the queued products through it.
List<Ref<Orvo::FactoryProduct>> FactoryData::Products() const {
    auto queue = At(DataManager::Instance().FactoryProducts, FactoryID);
    return OrEmpty(queue ? queue->Products : nullptr);
}

FactoryProductData& FactoryData::Queue() {
    // This must be a reference to the map's entry, or the new queue would not be stored in
    // DataManager.
    auto& queue = DataManager::Instance().FactoryProducts[FactoryID];
    if (!queue) queue = New<FactoryProductData>();
    return *queue;
}

void FactoryData::SetProductList(List<Ref<Orvo::FactoryProduct>> products) {
    if (products) Queue().Products = products;
}

void FactoryData::AddProductItem(
    int64_t productNo, int32_t productRef, DateTime finishAt, Orvo::FactoryProductState state) {
    auto product = New<Orvo::FactoryProduct>();
    product->ProductNo = productNo;
    product->ItemRef = productRef;
    product->FinishAt = finishAt;
    product->State = state;
    Queue().Add(product);
}

void FactoryData::ProductFinishNow(int64_t productNo, TimeSpan delta) {
    DateTime now = ServerClock->Now();
    // Products that ended before now keep their times. DateTime() lies in the past, so the chosen
    // product counts as ended at once. `delta` is added, so it must be negative to bring the
    // others forward: at 100 with a delta of -30, an end time of 190 becomes 160.
    for (auto& product : Products())
        if (product->FinishAt >= now)
            product->FinishAt = product->ProductNo == productNo ? DateTime() : product->FinishAt + delta;
}

// One state covers both a product still being made and a finished one, so callers must also
// compare FinishAt with the clock.
static bool IsWaitingOrComplete(const Orvo::FactoryProduct& product) {
    return product.State == Orvo::FactoryProductState::WaitOrComplete;
}

bool FactoryData::IsProcessing() const {
    DateTime now = ServerClock->Now();
    return std::ranges::any_of(
        Products(), [=](auto& product) { return IsWaitingOrComplete(*product) && product->FinishAt > now; });
}

std::vector<Ref<Orvo::FactoryProduct>> FactoryData::GetCompleteProductList() const {
    DateTime now = ServerClock->Now();
    std::vector<Ref<Orvo::FactoryProduct>> complete;
    for (auto& product : Products())
        if (IsWaitingOrComplete(*product) && product->FinishAt < now) complete.push_back(product);
    return complete;
}

FactoryData::QueueNow FactoryData::ReadQueue() const {
    QueueNow now;
    auto queue = At(DataManager::Instance().FactoryProducts, FactoryID);
    for (auto& product : Products()) {
        // `queue` can be null, but then Products() is empty and the loop body doesn't run. Locked
        // products go in neither list, so one with a pending request isn't offered again.
        if (std::ranges::count(queue->Locks, product->ProductNo)) continue;
        // A product on hold fails the state test and goes to `waiting`, even if its end time has
        // passed.
        bool isComplete = IsWaitingOrComplete(*product) && product->FinishAt <= ServerClock->Now();
        (isComplete ? now.complete : now.waiting).push_back(product);
    }
    // Only the waiting products are sorted, by ascending number; the complete ones keep the order
    // of the queue.
    std::ranges::sort(now.waiting, {}, [](auto& product) { return product->ProductNo; });
    return now;
}

Ref<Blueprint::FactorySkin> FactoryData::SkinOfKind(int32_t factoryRefID) {
    Ref<Blueprint::FactorySkin> applied, standard;
    for (auto& [id, skin] : DataManager::Instance().FactorySkins) {
        auto row = skin->FactorySkinRef;
        if (!row || row->Factory != factoryRefID) continue;
        // The loop goes on after a match: the last enabled skin visited wins, while the first
        // default one is kept. Skins without a table row are skipped above.
        if (skin->Apply) applied = row;
        if (row->Default && !standard) standard = row;
    }
    return applied ? applied : standard;
}

void FactoryData::FindActiveSkin() { ActiveSkinRef = SkinOfKind(FactoryRef->ID); }

void FactoryData::FindActiveSkill() {
    for (auto& skill : DataManager::Instance().MyAvatar->FactorySkills) {
        bool isForThisKind = skill->FactorySkillRef && skill->FactorySkillRef->Factory == FactoryRef->ID;
        // Repeated calls are fine, because a skill that is already listed and running isn't added
        // again. Entries that have ended are not removed, so the getters below test IsRunning
        // themselves.
        if (isForThisKind && skill->IsRunning() && !GetActiveSkill(skill->FactorySkillRefID))
            ActiveSkills.push_back(skill);
    }
}

Ref<FactorySkillData> FactoryData::GetActiveSkill(int32_t skillRefID) const {
    for (auto& skill : ActiveSkills)
        if (skill->FactorySkillRefID == skillRefID && skill->IsRunning()) return skill;
    return nullptr;
}

Ref<FactorySkillData> FactoryData::GetActiveSkillByType(Blueprint::FactorySkillType type) const {
    for (auto& skill : ActiveSkills)
        if (skill->FactorySkillRef->Type == type && skill->IsRunning()) return skill;
    return nullptr;
}

/*
 * Applies server changes to the factories in two passes: first the whole list goes into
 * DataManager, then the same list is shown in the scene. The scene pass looks the data up by
 * factory number, so it sees the result of the full list, not the state after each single change.
 * Skins and skills have jobs of their own, which store the change and then let the factories work
 * out again which skin or skill is active.
 */
#include "jobs/production/factory_jobs.h"
#include "features/factory/factory_widget.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/change_list.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/widget_manager.h"
#include "world/production/factories/factory_manager.h"

namespace Jobs {
void ApplyFactory() { FactoryManager::Instance().ShowAll(DataManager::Instance().Factories); }

// ---- the factories' data

static Ref<FactoryData> FactoryNumbered(int32_t no) { return At(DataManager::Instance().Factories, no); }

// A factory that is already known is left alone, so a repeated add can't reset its state or its
// queue. The new one is looked up again after SetFactoryData, because the record itself is not the
// object that the table holds.
static void AddFactoryModel(Ref<Orvo::Factory> record) {
    if (FactoryNumbered(record->FactoryNo)) return;
    SetFactoryData({record});
    if (auto factory = FactoryNumbered(record->FactoryNo)) factory->BuildState = FactoryBuildState::CONSTRUCTSTART;
}

static void RemoveFactoryModel(int32_t no) {
    auto& data = DataManager::Instance();
    auto factory = FactoryNumbered(no);
    if (!factory) return;
    // The factory and its queue share the number and must go together. Otherwise a later factory
    // with this number would find the old products.
    data.Factories.erase(no);
    data.FactoryProducts.erase(no);
}

// Removes the products from the factory's queue. Returns the queue, or null if there is none.
static Ref<FactoryProductData> RemoveFromQueue(int32_t factoryNo, List<int64_t> productNumbers) {
    auto queue = At(DataManager::Instance().FactoryProducts, factoryNo);
    if (queue)
        for (int64_t no : OrEmpty(productNumbers)) queue->Remove(no);
    return queue;
}

// Handles the changes to a queue; a change of another kind passes through without effect.
// `skipProductID` matters only for a time skip.
static void UpdateFactoryQueue(const Orvo::FactoryChangeBase& change, int64_t skipProductID) {
    if (auto add = change.FactoryProductChangeAdd) {
        auto product = add->Product;
        if (auto factory = product ? FactoryNumbered(add->FactoryNo) : nullptr)
            factory->AddProductItem(product->ProductNo, product->ItemRef, product->FinishAt, product->State);
    } else if (auto update = change.FactoryProductChangeUpdate) {
        // Finished or taken products leave the queue before the remaining ones get their new times
        // and states.
        if (auto queue = RemoveFromQueue(update->FactoryNo, update->RemoveNoList))
            for (auto& product : OrEmpty(update->UpdateList))
                queue->ChangeProductState(product->ProductNo, product->FinishAt, product->State);
    } else if (auto skip = change.FactoryProductChangeTimeSkip) {
        if (auto factory = FactoryNumbered(skip->FactoryNo)) factory->ProductFinishNow(skipProductID, skip->Delta);
    } else if (auto reorder = change.FactoryProductChangeReorder) {
        // Products are moved by taking them out and adding them again in the order of
        // AddProductList. To swap products 2 and 3, the server lists both for removal and then 3,
        // 2 for adding: Remove(2), Remove(3), Add(3), Add(2).
        if (auto queue = RemoveFromQueue(reorder->FactoryNo, reorder->RemoveNoList))
            for (auto& product : OrEmpty(reorder->AddProductList)) queue->Add(product);
    }
}

// Changes to the factory itself are tested first, and whatever is left goes to the queue. The
// tests form a chain, so a change takes effect only for the first part that is set.
static void UpdateFactoryData(const Orvo::FactoryChangeBase& change, int64_t skipProductID) {
    if (auto add = change.FactoryChangeAdd) {
        AddFactoryModel(add->NewFactory);
    } else if (auto move = change.FactoryChangeMove) {
        MoveModel(FactoryNumbered(move->FactoryNo), *move);
    } else if (auto remove = change.FactoryChangeRemove) {
        RemoveFactoryModel(remove->FactoryNo);
    } else if (auto state = change.FactoryChangeState) {
        if (auto factory = FactoryNumbered(state->FactoryNo)) factory->SetState(state->State, state->BuildAt);
    } else if (auto capacity = change.FactoryChangeCapacity) {
        if (auto factory = FactoryNumbered(capacity->FactoryNo)) factory->SetCapacity(capacity->Capacity);
    } else
        UpdateFactoryQueue(change, skipProductID);
}

// ---- the scene

static void ShowFactoryQueue(int32_t no) {
    // A factory in another area has no controller, so nothing happens here. Its data has been
    // updated all the same.
    if (auto ctrl = FactoryManager::Instance().Ctrls.GetOrNull(no)) ctrl->ResetProductState();
}

static void ShowNewProduct(const Orvo::FactoryProductChangeAdd& add) {
    // The same conditions as in UpdateFactoryQueue, so a product that was not stored is not shown
    // either. A factory that was removed later in the same list also stops here.
    if (!add.Product || !FactoryNumbered(add.FactoryNo)) return;
    if (auto ctrl = FactoryManager::Instance().Ctrls.GetOrNull(add.FactoryNo))
        ctrl->SetProductAdd(add.Product->FinishAt);
    WidgetManager::Instance().TryWith<FactoryWidget>(
        [no = add.Product->ProductNo](auto screen) { screen->SetEfftTargetID(no); });
}

// Tests the kinds in the same order as the data pass, so both passes treat a change as the same
// kind. By now a removed factory is gone from the data, which is why Despawn works with the number
// alone.
static void ShowFactoryChange(const Orvo::FactoryChangeBase& change) {
    auto& manager = FactoryManager::Instance();
    if (auto add = change.FactoryChangeAdd)
        ShowNewConstruction(manager, FactoryNumbered(add->NewFactory->FactoryNo));
    else if (auto move = change.FactoryChangeMove)
        ShowMovedConstruction(manager, FactoryNumbered(move->FactoryNo));
    else if (auto remove = change.FactoryChangeRemove)
        manager.Despawn(remove->FactoryNo);
    else if (auto state = change.FactoryChangeState)
        ReloadConstruction(manager.Ctrls.GetOrNull(state->FactoryNo));
    else if (auto product = change.FactoryProductChangeAdd)
        ShowNewProduct(*product);
    else if (auto update = change.FactoryProductChangeUpdate)
        ShowFactoryQueue(update->FactoryNo);
    else if (auto skip = change.FactoryProductChangeTimeSkip)
        ShowFactoryQueue(skip->FactoryNo);
    else if (auto reorder = change.FactoryProductChangeReorder)
        ShowFactoryQueue(reorder->FactoryNo);
}

Routine ApplyFactoryChange(List<Ref<Orvo::FactoryChangeBase>> changes, int64_t skipProductID) {
    for (auto& change : changes) UpdateFactoryData(*change, skipProductID);
    for (auto& change : changes) ShowFactoryChange(*change);
    HUDChanges->badges = true;
    co_return;
}

// Has the list as its only parameter, like the other functions given to CHANGE_JOB. It hands back
// the routine of the overload above and is no coroutine itself.
Routine ApplyFactoryChange(List<Ref<Orvo::FactoryChangeBase>> changes) {
    return ApplyFactoryChange(changes, /*skipProductID=*/0);
}
CHANGE_JOB(FactoryChangeBase, ApplyFactoryChange)
TOWN_NOTICE(FactoryChangeNoti, FactoryChangeList)

// ---- skins and skills

static void UpdateFactorySkinData(const Orvo::FactorySkinChangeBase& change) {
    auto& skins = DataManager::Instance().FactorySkins;
    if (auto add = change.FactorySkinChangeAdd) {
        // An add for a known skin reuses its entry and just sets the values again. Only an add
        // creates entries; a state change never does.
        if (!At(skins, add->SkinRef)) skins[add->SkinRef] = New<FactorySkinData>();
        skins[add->SkinRef]->SetSkinData(add->SkinRef, add->Apply);
    } else if (auto state = change.FactorySkinChangeState) {
        if (auto skin = At(skins, state->SkinRef)) skin->SetSkinData(state->SkinRef, state->Apply);
    }
}

Routine ApplyFactorySkinChange(List<Ref<Orvo::FactorySkinChangeBase>> changes) {
    for (auto& change : changes) UpdateFactorySkinData(*change);
    for (auto& [no, factory] : DataManager::Instance().Factories) {
        // A skin change can affect several factories or none, so each one is checked. Only those
        // whose active skin differs are redrawn: from skin 3 to skin 5 changes the building, from
        // 3 to 3 doesn't. A factory that isn't in the Normal state gets the new ActiveSkinRef but
        // no redraw here.
        auto before = factory->ActiveSkinRef;
        factory->FindActiveSkin();
        auto ctrl = FactoryManager::Instance().Ctrls.GetOrNull(no);
        if (ctrl && factory->ActiveSkinRef != before && factory->FactoryState == Orvo::FactoryState::Normal)
            ctrl->ChangeFactorySkin();
    }
    co_return;
}
CHANGE_JOB(FactorySkinChangeBase, ApplyFactorySkinChange)
TOWN_NOTICE(FactorySkinChangeNoti, FactorySkinChangeList)

static void UpdateFactorySkillData(const Orvo::FactorySkillChangeEndAt& change) {
    auto& skills = DataManager::Instance().MyAvatar->FactorySkills;
    for (auto& known : skills)
        if (known->FactorySkillRefID == change.SkillRef) return known->SetSkillTime(change.EndAt);
    // Reached only if the player doesn't have the skill yet. FactorySkillData is built from a
    // server record, so one is made from the two values in the change.
    auto skill = New<Orvo::FactorySkill>();
    skill->SkillRef = change.SkillRef;
    skill->EndAt = change.EndAt;
    skills.push_back(New<FactorySkillData>(skill));
}

Routine ApplyFactorySkillChange(List<Ref<Orvo::FactorySkillChangeBase>> changes) {
    for (auto& change : ChangesOfKind(changes, &Orvo::FactorySkillChangeBase::FactorySkillChangeEndAt))
        UpdateFactorySkillData(*change);
    // Runs after the whole list, so that each factory chooses among the final end times.
    for (auto& [no, factory] : DataManager::Instance().Factories) factory->FindActiveSkill();
    co_return;
}
CHANGE_JOB(FactorySkillChangeBase, ApplyFactorySkillChange)
}

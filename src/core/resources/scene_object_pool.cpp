/*
 * Sorts freed objects into one slot per kind and hands them out again, the oldest first. Free also
 * notes the kind in a ring buffer, from which CompactPool learns which slots may keep objects.
 * Slots stay in the list when they become empty, and objectCount has to change together with their
 * contents.
 */
#include "core/resources/scene_object_pool.h"
#include "core/resources/poolable_component.h"
#include "core/resources/trait_ignore_pooling.h"
#include <algorithm>

// A negative total limit is replaced by a derived one: a buffer of 10 and 4 objects per slot give
// 5 * 4 = 20. The buffer needs at least one entry, because Free reads the current one.
SceneObjectPool::SceneObjectPool(std::string name, Ptr<SceneObject> parent, int recentAddedSlotBufferSize,
    int perSlotObjectLimit, int totalObjectLimit)
    : container(SceneObject::Create(std::move(name), parent)), rasBuffer(size_t(recentAddedSlotBufferSize)),
      perSlotObjectLimit(perSlotObjectLimit),
      totalObjectLimit(
          totalObjectLimit < 0 ? std::max(recentAddedSlotBufferSize / 2, 1) * perSlotObjectLimit : totalObjectLimit) {}

SceneObjectPool::Slot* SceneObjectPool::Find(uint32_t refID) {
    auto slot = std::ranges::find(freeObjects, refID, &Slot::refID);
    return slot == freeObjects.end() ? nullptr : &*slot;
}

bool SceneObjectPool::Contains(uint32_t refID) const {
    auto slot = std::ranges::find(freeObjects, refID, &Slot::refID);
    return slot != freeObjects.end() && !slot->objects.empty();
}

// Remembers that an object of this kind was freed. Several in a row share one entry.
void SceneObjectPool::SetRecentAddedSlot(uint32_t refID) {
    // With 3 entries, freeing the kinds 7, 7, 9, 7 and 4 leaves 4, 9, 7: the last one overwrites
    // the oldest entry.
    uint32_t now = rasBuffer[rasIndex];
    if (now == refID) return;
    if (now != 0) rasIndex = (rasIndex + 1) % rasBuffer.size();
    rasBuffer[rasIndex] = refID;
}

static void SendToPoolables(SceneObject& obj, void (PoolableComponent::*event)()) {
    for (auto& component : obj.GetAll<PoolableComponent>()) (component.get()->*event)();
}

bool SceneObjectPool::Free(uint32_t refID, Ptr<SceneObject> obj) {
    if (!Find(refID)) freeObjects.push_back({refID, {}});
    SetRecentAddedSlot(refID);
    if (int(Find(refID)->objects.size()) >= perSlotObjectLimit || obj->Get<TraitIgnorePooling>()) {
        Destroy(obj);
        return false;
    }
    // The components get this event while the object is still active and under its old parent.
    SendToPoolables(*obj, &PoolableComponent::SendResourceFreeEvent);
    obj->SetActive(false);
    obj->SetParent(container);
    Find(refID)->objects.push_back(obj);
    ++objectCount;
    return true;
}

Ptr<SceneObject> SceneObjectPool::Load(uint32_t refID) {
    ++loadCount;
    Slot* slot = Find(refID);
    if (!slot || slot->objects.empty()) return nullptr;
    ++hitCount;
    --objectCount;
    auto obj = slot->objects.front();
    slot->objects.pop_front();
    if (!obj) return nullptr; // the object was destroyed in the meantime
    obj->SetActive(true);
    SendToPoolables(*obj, &PoolableComponent::SendResourceLoadEvent);
    return obj;
}

void SceneObjectPool::CompactPool(bool trashAll) {
    objectCount = 0;
    for (auto& [refID, objects] : freeObjects) {
        bool isRecent = !trashAll && std::ranges::count(rasBuffer, refID);
        // Slots share the total limit in their order: with a limit of 20, recent kinds holding 12,
        // 6 and 5 objects keep 12, 6 and 2.
        size_t kept = isRecent ? std::min(objects.size(), size_t(totalObjectLimit - objectCount)) : 0;
        for (; objects.size() > kept; objects.pop_front()) Destroy(objects.front());
        objectCount += int(kept);
    }
}

void SceneObjectPool::ScheduledCompactPool() {
    // With a limit of 20 the integer division gives 13, so compacting starts at 14 objects.
    if (objectCount > 2 * totalObjectLimit / 3) CompactPool(false);
}

#pragma once
#include "engine/object/scene_object.h"
#include <deque>

// Keeps unused scene objects until another object of the same kind is needed. Objects are of the same kind if they have
// the same `refID`. When the pool is compacted, it keeps only objects of kinds that were freed recently.
class SceneObjectPool {
public:
    // The last two parameters limit how many objects of one kind the pool keeps, and how many it keeps in total when it
    // is compacted.
    SceneObjectPool(std::string name, Ptr<SceneObject> parent, int recentAddedSlotBufferSize, int perSlotObjectLimit,
        int totalObjectLimit = -1);
    bool Contains(uint32_t refID) const;
    Ptr<SceneObject> Load(uint32_t refID);           // null: the pool has no such object
    bool Free(uint32_t refID, Ptr<SceneObject> obj); // false: it was destroyed instead
    void CompactPool(bool trashAll);
    void ScheduledCompactPool(); // compacts the pool if it holds many objects
    int ObjectCount() const { return objectCount; }
    int LoadCount() const { return loadCount; }
    int HitCount() const { return hitCount; } // how many of the loads found an object

private:
    struct Slot {
        uint32_t refID;
        std::deque<Ptr<SceneObject>> objects; // oldest first
    };
    Slot* Find(uint32_t refID);
    void SetRecentAddedSlot(uint32_t refID);

    Ptr<SceneObject> container;
    std::vector<Slot> freeObjects;   // in the order in which each kind was first freed
    std::vector<uint32_t> rasBuffer; // a ring buffer of the kinds that were freed recently; 0: empty
    size_t rasIndex = 0;
    int perSlotObjectLimit, totalObjectLimit;
    int objectCount = 0, loadCount = 0, hitCount = 0;
};

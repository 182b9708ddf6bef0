#pragma once
#include "core/resources/scene_object_pool.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include <map>

NAMED_ENUM(E_POOL_TYPE, World, CharacterPart, Creature, Animal, Fish, Tree, Flower, Site, Farm, Crop, Ranch, WildObject,
    Prop, Factory, FloorTile, Building, Interior, Max)

// One pool for each kind of thing in the town. Created and used by ResourceHelper.
class ObjectPoolManager final : public Component {
public:
    void Awake() override;
    bool Contains(E_POOL_TYPE poolType, uint32_t refID) const;
    Ptr<SceneObject> Load(E_POOL_TYPE poolType, uint32_t refID); // null: the pool has no such object
    void Free(E_POOL_TYPE poolType, uint32_t refID, Ptr<SceneObject> obj);
    void Compact(bool trashAll = false);
    void ScheduledCompact();
    void Stop(); // stops pooling permanently
    bool IsPoolingActive() const { return !stop; }
    void PrintStats() const;

private:
    std::map<E_POOL_TYPE, SceneObjectPool> poolDic;
    bool stop = false;
};

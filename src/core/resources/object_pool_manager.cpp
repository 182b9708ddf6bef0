/*
 * Keeps one SceneObjectPool per kind of thing and forwards each request to the pool of that kind.
 * Awake fills the map, so before it, and again after Stop, Load finds nothing and Free does
 * nothing. Within a pool, objects are told apart by refID, so an object has to be freed with the
 * refID it is to be loaded by.
 */
#include "core/resources/object_pool_manager.h"
#include "engine/object/scene.h"
#include "foundation/log/log_channels.h"
#include <ranges>

void ObjectPoolManager::Awake() {
    Component::Awake();
    Scene::KeepThroughLoads(object);
    using enum E_POOL_TYPE;
    struct {
        E_POOL_TYPE type;
        const char* name;
        int recentAddedSlotBufferSize, perSlotObjectLimit;
    } const kinds[] = {{World, "World Pool", 4, 1}, {CharacterPart, "Character Part Pool", 16, 1},
        {Creature, "Creature Pool", 8, 1}, {Animal, "Animal Pool", 8, 1}, {Fish, "Fish Pool", 4, 1},
        {Tree, "Tree Pool", 32, 1}, {Site, "Site Pool", 64, 4}, {Farm, "Farm Pool", 32, 16}, {Crop, "Crop Pool", 32, 8},
        {Ranch, "Ranch Pool", 4, 4}, {WildObject, "WildObject Pool", 16, 8}, {Prop, "Prop Pool", 64, 4},
        {Factory, "Factory Pool", 16, 1}, {FloorTile, "Floor Tile Pool", 64, 8}, {Building, "Building Pool", 8, 1},
        {Interior, "Interior Pool", 4, 1}};
    // Flower and Max aren't in the table and so have no pool: Contains returns false for them and
    // Load null.
    for (auto& kind : kinds)
        poolDic.try_emplace(kind.type, kind.name, object, kind.recentAddedSlotBufferSize, kind.perSlotObjectLimit);
}

bool ObjectPoolManager::Contains(E_POOL_TYPE poolType, uint32_t refID) const {
    auto pool = poolDic.find(poolType);
    return pool != poolDic.end() && pool->second.Contains(refID);
}

Ptr<SceneObject> ObjectPoolManager::Load(E_POOL_TYPE poolType, uint32_t refID) {
    auto pool = poolDic.find(poolType);
    return pool == poolDic.end() ? nullptr : pool->second.Load(refID);
}

void ObjectPoolManager::Free(E_POOL_TYPE poolType, uint32_t refID, Ptr<SceneObject> obj) {
    if (auto pool = poolDic.find(poolType); pool != poolDic.end() && obj) pool->second.Free(refID, obj);
}

void ObjectPoolManager::Compact(bool trashAll) {
    for (auto& pool : poolDic | std::views::values) pool.CompactPool(trashAll);
}

void ObjectPoolManager::ScheduledCompact() {
    for (auto& pool : poolDic | std::views::values) pool.ScheduledCompactPool();
}

void ObjectPoolManager::Stop() {
    // Set before the pools go, so that a PoolableComponent destroyed from here on finds pooling
    // inactive and skips OnFreePool.
    stop = true;
    poolDic.clear();
}

void ObjectPoolManager::PrintStats() const {
    for (auto& [type, pool] : poolDic)
        DevCon::Log("{0} {1} of {2} ({3:F2}%)", Name(type), pool.HitCount(), pool.LoadCount(),
            pool.LoadCount() ? pool.HitCount() * 100.f / float(pool.LoadCount()) : 0);
}

/*
 * Decides whether the bird is shown, and checks again whenever the model or the player's items
 * change.
 */
#include "world/buildings/barn.h"
#include "protocol/factory.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "world/buildings/building_object.h"

void StoreEnlargementMark::Watch() {
    RefreshOn(Get<BuildingObject>()->ModelObject);
    // The silo watches Stuff too, because its materials are also taken from there, not from Seed.
    RefreshOn(DataManager::Instance().MyAvatar->Stuff->ChangedAt);
}

void StoreEnlargementMark::CheckActionMark() { Get<BuildingObject>()->SetBirdVisible(CanEnlargeStore()); }

bool StoreEnlargementMark::CanEnlargeStore() const {
    if (!DataManager::Instance().IsInMyTown()) return false;
    auto& me = *DataManager::Instance().MyAvatar;
    auto present = Row<Blueprint::WareHouse>((isSilo ? me.Seed : me.Stuff)->WareHouseRef());
    // There is no next row after the highest grade, so the bird stays away.
    auto next = present ? BlueprintStorage::GetNextWarehouse(isSilo, present->Grade) : nullptr;
    // An empty material slot counts as fulfilled.
    auto has = [&](auto& material) { return !material || me.Stuff->HasItem(material->ItemRef, material->Count); };
    return next && has(next->Material1) && has(next->Material2) && has(next->Material3);
}

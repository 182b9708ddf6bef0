/*
 * Tells whether goods fit into the player's silo and barn, how full a store is, and whether it can
 * be enlarged. SiloOrBarn selects the store for the functions that look at the player's own stock.
 */
#include "ui/framework/items/storage_fill.h"
#include "foundation/text/format.h"
#include "protocol/factory.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/items/t_item.h"
#include <algorithm>

Ref<StorageStuffData> SiloOrBarn(bool isSeed) {
    auto me = DataManager::Instance().MyAvatar;
    return isSeed ? me->Seed : me->Stuff;
}

Blueprint::StuffType StoreWithoutRoomFor(const TItems& things) {
    using enum Blueprint::StuffType;
    // The amounts are added up per store first, because goods that fit one by one may not fit
    // together: 6 and 6 don't fit into room for 10.
    int forSilo = 0, forBarn = 0;
    for (auto& item : things)
        if (item.type == TItemType::Stuff)
            (Row<Blueprint::Stuff>(item.itemRef)->Type == Silo ? forSilo : forBarn) += item.count;
    // If both stores lack room, the silo is reported.
    if (!SiloOrBarn(/*isSeed=*/true)->CanInsertToStorage(forSilo)) return Silo;
    return SiloOrBarn(/*isSeed=*/false)->CanInsertToStorage(forBarn) ? Undefined : Barn;
}

// The comparison also prevents a division by 0 and limits an overfull store to 1.
float FillRatio(int count, int capacity) { return count >= capacity ? 1 : float(count) / float(capacity); }

float FillRatio(const StorageStuffData& store) { return FillRatio(store.TotalCount(), store.Capacity()); }

std::string CountText(int count, int limit, bool isRed) {
    return Format(isRed ? "[FC321D]{0}[-] / {1}" : "{0} / {1}", count, limit);
}

Ref<Blueprint::WareHouse> NextStoreGrade(bool isSeed) {
    auto current = Row<Blueprint::WareHouse>(SiloOrBarn(isSeed)->WareHouseRef());
    // The result is also null if the current grade has no row.
    return current ? BlueprintStorage::GetNextWarehouse(isSeed, current->Grade) : nullptr;
}

bool HasMaterialsFor(const Blueprint::WareHouse& grade) {
    auto barn = SiloOrBarn(/*isSeed=*/false);
    // A grade without materials passes.
    return std::ranges::all_of(MaterialsOf(grade),
        [&](auto& material) { return barn->FindItemByRefID(material->ItemRef) >= material->Count; });
}

// Analytics events for the town: its buildings, storages, decorations and facilities.
#pragma once
#include "platform/eventlog/action_log.h"

// A declaration is enough for the Ref parameter below; the source file includes the full class to
// read its fields.
class FacilityData;

namespace Analytics {
inline void OnTownAdd(int32_t townRef, Ref<AssetArgs> assets) {
    ActionLog(Source::TownAdd).Tag(Key::TownRef, townRef).OnAssetChanged(assets);
}
// WarehouseRef serves for the barn and, in OnSiloCapacityIncrease, for the silo; Source tells the
// two apart.
inline void OnBarnCapacityIncrease(int32_t warehouseRef, Ref<AssetArgs> assets) {
    ActionLog(Source::BarnCapacityIncrease).Tag(Key::WarehouseRef, warehouseRef).OnAssetChanged(assets);
}
inline void OnBarnItemBuyNow(Ref<AssetArgs> assets) { ActionLog(Source::BarnItemBuyNow).OnAssetChanged(assets); }
// The reference is searched for in changes and left out of the event if no beauty shop there waits
// to be built.
void OnBeautyShopConstruct(List<Ref<Orvo::BeautyShopChangeBase>> changes, Ref<AssetArgs> assets);
inline void OnDecoItemAdd(Ref<EventLogArgs> args) { ActionLog(Source::DecoItemAdd).OnEventLogArgs(args); }
// Removal takes AssetArgs while OnDecoItemAdd takes EventLogArgs, so the two chains end in
// different calls.
inline void OnDecoItemRemove(Ref<AssetArgs> assets) { ActionLog(Source::DecoItemRemove).OnAssetChanged(assets); }

// ---- the aquarium
void OnAquariumConstruct(List<Ref<Orvo::AquariumChangeBase>> changes, Ref<AssetArgs> assets);
inline void OnAquariumFishAdd(int32_t fishRef, Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::AquariumFishAdd).Record({{Key::FishRef, fishRef}}).OnNonAssetChanged(nonAssets);
}
// The enumerator AquariumfishSell has a small f, so a case-sensitive search for the function's
// spelling misses it. No change arguments are taken here.
inline void OnAquariumFishSell(int32_t fishRef) {
    ActionLog(Source::AquariumfishSell).Record({{Key::FishRef, fishRef}});
}
inline void OnAquariumFishRewardCollect(MoneyChanges money) {
    ActionLog(Source::AquariumFishRewardCollect).OnMoneyChanged(money);
}
// The cast logs the habitat as a number, so renumbering FishHabitat would change what the logged
// values mean.
inline void OnAquariumFishFeed(int64_t residentID, Blueprint::FishHabitat habitat, Ref<AssetArgs> assets) {
    ActionLog(Source::AquariumFishFeed)
        .Tag(Key::ResidentID, residentID)
        .Tag(Key::FishHabitat, int32_t(habitat))
        .OnAssetChanged(assets);
}

// ---- facilities
inline void OnFacilityAdd(int32_t facilityRef, MoneyChanges money) {
    ActionLog(Source::FacilityAdd).Record({{Key::FacilityRef, facilityRef}}).OnMoneyChanged(money);
}
// No facility is named here, so its identity has to come from nonAssets.
inline void OnFacilityMove(Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::FacilityMove).OnNonAssetChanged(nonAssets);
}
// The three material quantities are read from facility during the call, so pass it while they hold
// the values to be logged. It must not be null.
void OnFacilityMaterialAddAndComplete(Ref<FacilityData> facility, Ref<EventLogArgs> args);
inline void OnFacilityInvenAdd(int32_t facilityRef) {
    ActionLog(Source::FacilityInvenAdd).Record({{Key::FacilityRef, facilityRef}});
}
// Removal hands over non-asset changes as well, whereas OnFacilityInvenAdd records the reference
// alone.
inline void OnFacilityInvenRemove(int32_t facilityRef, Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::FacilityInvenRemove).Record({{Key::FacilityRef, facilityRef}}).OnNonAssetChanged(nonAssets);
}
// The money comes first and the capacity second, the reverse of OnRoadShopCapacityIncrease.
inline void OnFacilityStorageCapacityIncrease(MoneyChanges money, int32_t capacity) {
    ActionLog(Source::FacilityStorageCapacityIncrease).Tag(Key::Capacity, capacity).OnMoneyChanged(money);
}

// ---- buildings, land and decorations
inline void OnFieldDecoAdd(Ref<EventLogArgs> args) { ActionLog(Source::FieldDecoAdd).OnEventLogArgs(args); }
inline void OnFieldDecoRemove(Ref<AssetArgs> assets) { ActionLog(Source::FieldDecoRemove).OnAssetChanged(assets); }
// There are no arguments, so the event carries no list of what was removed.
inline void OnFieldDecoRemoveAll() { ActionLog(Source::FieldDecoRemoveAll).Record(); }
// The reference in the name is not a parameter; the event is built from assets alone.
inline void OnFieldDecoRemoveByRef(Ref<AssetArgs> assets) {
    ActionLog(Source::FieldDecoRemoveByRef).OnAssetChanged(assets);
}
// The caller knows the reference, so no change list is searched as in OnShopConstruct.
inline void OnHouseConstruct(int32_t houseRef, Ref<AssetArgs> assets) {
    ActionLog(Source::HouseConstruct)
        .Record({{Key::HouseRef, houseRef}})
        .Tag(Key::HouseRef, houseRef)
        .OnAssetChanged(assets);
}
// Keep the recorded and the tagged reference equal, or one event would name two laboratories.
inline void OnLaboratoryConstruct(int32_t laboratoryRef, Ref<AssetArgs> assets) {
    ActionLog(Source::LaboratoryConstruct)
        .Record({{Key::LaboratoryRef, laboratoryRef}})
        .Tag(Key::LaboratoryRef, laboratoryRef)
        .OnAssetChanged(assets);
}
// If changes holds no shop, the reference is logged as 0 and not left out as in
// OnBeautyShopConstruct.
void OnShopConstruct(List<Ref<Orvo::ShopChangeBase>> changes, Ref<AssetArgs> assets);
inline void OnSiloCapacityIncrease(int32_t warehouseRef, Ref<AssetArgs> assets) {
    ActionLog(Source::SiloCapacityIncrease).Tag(Key::WarehouseRef, warehouseRef).OnAssetChanged(assets);
}
inline void OnSiloItemBuyNow(Ref<AssetArgs> assets) { ActionLog(Source::SiloItemBuyNow).OnAssetChanged(assets); }
inline void OnSiteOpen(int32_t slotNo, Ref<AssetArgs> assets) {
    ActionLog(Source::SiteOpen).Tag(Key::SlotNo, slotNo).OnAssetChanged(assets);
}
// Any state change counts here, not just WaitForBuild as for the aquarium.
void OnSlotBuildingConstruct(List<Ref<Orvo::SlotBuildingChangeBase>> changes, Ref<AssetArgs> assets);
}

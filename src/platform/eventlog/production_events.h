// What the analytics log is told of farms, factories and crafts.
#pragma once
#include "platform/eventlog/action_log.h"

namespace Analytics {
// TODO ranches, trees, flowers, specialties and fishing
inline void OnFarmAdd(Ref<EventLogArgs> args) { ActionLog(Source::FarmAdd).Record().OnEventLogArgs(args); }
inline void OnFarmRemove() { ActionLog(Source::FarmRemove).Record(); }
inline void OnFarmCropAdd(Ref<EventLogArgs> args) { ActionLog(Source::FarmCropAdd).OnNonAssetChanged(args); }
inline void OnFarmCropAddNow(Ref<EventLogArgs> args) { ActionLog(Source::FarmCropAddNow).OnEventLogArgs(args); }
inline void OnFarmCropCollect(Ref<EventLogArgs> args) { ActionLog(Source::FarmCropCollect).OnNonAssetChanged(args); }
inline void OnFarmCropWater(int64_t residentID, Ref<EventLogArgs> args) {
    ActionLog(Source::FarmCropWater).Tag(Key::ResidentID, residentID).OnEventLogArgs(args);
}

// ---- factories
inline void OnFactoryAdd(int32_t factoryRef, MoneyChanges money) {
    ActionLog(Source::FactoryAdd).Record({{Key::FactoryRef, factoryRef}}).OnMoneyChanged(money);
}
inline void OnFactoryRemove(int32_t factoryRef) {
    ActionLog(Source::FactoryRemove).Record({{Key::FactoryRef, factoryRef}});
}
void OnFactoryComplete(int32_t factoryRef, Ref<NonAssetArgs> nonAssets);
void OnFactoryCompleteNow(int32_t factoryRef, Ref<EventLogArgs> args);
inline void OnFactoryCapacityUpgrade(int32_t factoryRef, MoneyChanges money) {
    ActionLog(Source::FactoryCapacityUpgrade).Tag(Key::FactoryRef, factoryRef).OnMoneyChanged(money);
}
inline void OnFactoryProductAdd(Ref<EventLogArgs> args) {
    ActionLog(Source::FactoryProductAdd).OnNonAssetChanged(args);
}
inline void OnFactoryProductCollect(Ref<EventLogArgs> args) {
    ActionLog(Source::FactoryProductCollect).OnNonAssetChanged(args);
}
inline void OnFactoryProductTimeSkip(int32_t factoryRef, Ref<AssetArgs> assets) {
    ActionLog(Source::FactoryProductTimeSkip).Tag(Key::FactoryRef, factoryRef).OnAssetChanged(assets);
}
inline void OnFactoryProductFinishNowByTicket(int32_t factoryRef, Ref<AssetArgs> assets) {
    ActionLog(Source::FactoryProductFinishNowByTicket).Tag(Key::FactoryRef, factoryRef).OnAssetChanged(assets);
}
inline void OnFactoryProductRemove(int32_t stuffRef, Ref<AssetArgs> /*unlogged*/) {
    ActionLog(Source::FactoryProductRemove).Record({{Key::StuffRef, stuffRef}});
}
inline void OnFactorySkinBuy(int32_t skinRef, Ref<AssetArgs> assets) {
    ActionLog(Source::FactorySkinBuy).Tag(Key::FactorySkinRef, skinRef).OnAssetChanged(assets);
}
inline void OnFactorySkinApply(int32_t skinRef) {
    ActionLog(Source::FactorySkinApply).Record({{Key::FactorySkinRef, skinRef}});
}
inline void OnFactorySkillAdd(int32_t skillRef, Ref<AssetArgs> assets) {
    ActionLog(Source::FactorySkillAdd).Tag(Key::FactorySkillRef, skillRef).OnAssetChanged(assets);
}

// ---- the craft shop and artifacts
inline void OnCraftShopConstruct(int32_t craftShopRef, Ref<AssetArgs> assets) {
    ActionLog(Source::CraftShopConstruct).Record({{Key::CraftShopRef, craftShopRef}}).OnAssetChanged(assets);
}
inline void OnCraftShopCompleteNow(Ref<AssetArgs> assets) {
    ActionLog(Source::CraftShopCompleteNow).OnAssetChanged(assets);
}
inline void OnCraftShopItemBuy(int32_t craftDesignRef, Ref<AssetArgs> assets) {
    ActionLog(Source::CraftShopItemBuy).Tag(Key::CraftDesignRef, craftDesignRef).OnAssetChanged(assets);
}
inline void OnCraftShopDesignBuy(int32_t craftDesignRef, Ref<AssetArgs> assets) {
    ActionLog(Source::CraftShopDesignBuy).Tag(Key::CraftDesignRef, craftDesignRef).OnAssetChanged(assets);
}
inline void OnArtifactItemBuy(Ref<AssetArgs> assets) { ActionLog(Source::ArtifactItemBuy).OnAssetChanged(assets); }
inline void OnArtifactMixerItemAdd(Ref<AssetArgs> assets) {
    ActionLog(Source::ArtifactMixerItemAdd).OnAssetChanged(assets);
}
inline void OnArtifactMixerItemRewardCollect(Ref<AssetArgs> assets) {
    ActionLog(Source::ArtifactMixerItemRewardCollect).OnAssetChanged(assets);
}
inline void OnArtifactMixerFinishNow(Ref<AssetArgs> assets) {
    ActionLog(Source::ArtifactMixerFinishNow).OnAssetChanged(assets);
}
inline void OnArtifactMixerSlotAdd(Ref<AssetArgs> assets) {
    ActionLog(Source::ArtifactMixerSlotAdd).OnAssetChanged(assets);
}
}

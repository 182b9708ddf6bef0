// Analytics events for farms, ranches, trees, factories and crafts.
#pragma once
#include "platform/eventlog/action_log.h"
#include <map>

namespace Analytics {
// Record is called with no pairs before the args are passed, while the crop adding and collecting
// events go straight to their On... call.
inline void OnFarmAdd(Ref<EventLogArgs> args) { ActionLog(Source::FarmAdd).Record().OnEventLogArgs(args); }
// With no args to pass, the bare Record call is the whole event; without it the ActionLog would be
// built and given nothing.
inline void OnFarmRemove() { ActionLog(Source::FarmRemove).Record(); }
// Adding and collecting crops pass EventLogArgs to OnNonAssetChanged, while OnFarmCropAddNow and
// OnFarmCropWater use OnEventLogArgs. Both methods accept the same parameter type, so the compiler
// will not catch a mix-up.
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
// No money or assets come with a removal, so the pair goes through Record, not Tag. In this header
// Tag is used just where an On... call follows.
inline void OnFactoryRemove(int32_t factoryRef) {
    ActionLog(Source::FactoryRemove).Record({{Key::FactoryRef, factoryRef}});
}
// Besides logging, reports the construction to the publisher under this source's name.
// OnFactoryCompleteNow does the same under its own source, so the two ways of finishing stay
// distinct in both places.
void OnFactoryComplete(int32_t factoryRef, Ref<NonAssetArgs> nonAssets);
void OnFactoryCompleteNow(int32_t factoryRef, Ref<EventLogArgs> args);
inline void OnFactoryCapacityUpgrade(int32_t factoryRef, MoneyChanges money) {
    ActionLog(Source::FactoryCapacityUpgrade).Tag(Key::FactoryRef, factoryRef).OnMoneyChanged(money);
}
// Takes no factoryRef, so the event has no factory key of its own; collecting a product works the
// same way.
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
// Logs only the stuff reference. The assets are accepted but left out, so the event does not show
// any change they hold.
inline void OnFactoryProductRemove(int32_t stuffRef, Ref<AssetArgs> /*unlogged*/) {
    ActionLog(Source::FactoryProductRemove).Record({{Key::StuffRef, stuffRef}});
}
// Buying and applying share the FactorySkinRef key, so a skin can be followed from one event to
// the other.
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
// Item and design purchases both log their reference under CraftDesignRef, so a query on that key
// needs the Source as well to tell them apart.
inline void OnCraftShopItemBuy(int32_t craftDesignRef, Ref<AssetArgs> assets) {
    ActionLog(Source::CraftShopItemBuy).Tag(Key::CraftDesignRef, craftDesignRef).OnAssetChanged(assets);
}
inline void OnCraftShopDesignBuy(int32_t craftDesignRef, Ref<AssetArgs> assets) {
    ActionLog(Source::CraftShopDesignBuy).Tag(Key::CraftDesignRef, craftDesignRef).OnAssetChanged(assets);
}
inline void OnArtifactItemBuy(Ref<AssetArgs> assets) { ActionLog(Source::ArtifactItemBuy).OnAssetChanged(assets); }
// The mixer events have no keys of their own: what was added, collected, finished or bought has to
// be read from the assets.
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

// ---- ranches
inline void OnLivestockBuy(int32_t livestockRef, Ref<EventLogArgs> args) {
    ActionLog(Source::LivestockBuy).Tag(Key::LivestockRef, livestockRef).OnEventLogArgs(args);
}
inline void OnLivestockFeed(Ref<EventLogArgs> args) { ActionLog(Source::LivestockFeed).OnNonAssetChanged(args); }
// The livestock quantities are accepted but not logged, so changing what goes into the map has no
// effect on the event.
inline void OnLivestockProductCollect(const std::map<int32_t, int32_t>& /*livestockQtys*/, Ref<EventLogArgs> args) {
    ActionLog(Source::LivestockProductCollect).OnNonAssetChanged(args);
}
inline void OnLivestockProductFinishNow(int32_t livestockRef, Ref<AssetArgs> assets) {
    ActionLog(Source::LivestockProductFinishNow).Tag(Key::LivestockRef, livestockRef).OnAssetChanged(assets);
}
inline void OnRanchAdd(int32_t ranchRef, MoneyChanges money) {
    ActionLog(Source::RanchAdd).Tag(Key::RanchRef, ranchRef).OnMoneyChanged(money);
}
// Takes no ranchRef, whereas OnRanchCompleteNow tags one. Neither is reported to the publisher,
// unlike a factory's completion.
inline void OnRanchComplete(Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::RanchComplete).OnNonAssetChanged(nonAssets);
}
inline void OnRanchCompleteNow(int32_t ranchRef, Ref<EventLogArgs> args) {
    ActionLog(Source::RanchCompleteNow).Tag(Key::RanchRef, ranchRef).OnEventLogArgs(args);
}
inline void OnRanchRemove(int32_t ranchRef) { ActionLog(Source::RanchRemove).Record({{Key::RanchRef, ranchRef}}); }

// ---- trees, flowers and shellfish
inline void OnFlowerInfoSlotPointAdd(Ref<AssetArgs> assets) {
    ActionLog(Source::FlowerInfoSlotPointAdd).OnAssetChanged(assets);
}
// Slot and time upgrades log under separate keys, FlowerSlotRef and FlowerTimeRef, so the two
// kinds of reference do not mix. The matching point events carry no reference at all.
inline void OnFlowerInfoSlotUpgrade(int32_t flowerSlotRef, Ref<AssetArgs> assets) {
    ActionLog(Source::FlowerInfoSlotUpgrade).Record({{Key::FlowerSlotRef, flowerSlotRef}}).OnAssetChanged(assets);
}
inline void OnFlowerInfoTimePointAdd(Ref<AssetArgs> assets) {
    ActionLog(Source::FlowerInfoTimePointAdd).OnAssetChanged(assets);
}
inline void OnFlowerInfoTimeUpgrade(int32_t flowerTimeRef, Ref<AssetArgs> assets) {
    ActionLog(Source::FlowerInfoTimeUpgrade).Record({{Key::FlowerTimeRef, flowerTimeRef}}).OnAssetChanged(assets);
}
inline void OnFlowerSeedOpen(int32_t flowerRef) {
    ActionLog(Source::FlowerSeedOpen).Record({{Key::FlowerRef, flowerRef}});
}
inline void OnFlowerSeedSupply(Ref<AssetArgs> assets) { ActionLog(Source::FlowerSeedSupply).OnAssetChanged(assets); }
inline void OnFlowerSlotCollect(Ref<AssetArgs> assets) { ActionLog(Source::FlowerSlotCollect).OnAssetChanged(assets); }
inline void OnShellfishCollect(Ref<EventLogArgs> args) { ActionLog(Source::ShellfishCollect).OnEventLogArgs(args); }
inline void OnTreeAdd(int32_t treeRef, MoneyChanges money) {
    ActionLog(Source::TreeAdd).Tag(Key::TreeRef, treeRef).OnMoneyChanged(money);
}
inline void OnTreeFruitCollect(Ref<EventLogArgs> args) { ActionLog(Source::TreeFruitCollect).OnEventLogArgs(args); }
inline void OnTreeFruitWater(int64_t residentID, Ref<EventLogArgs> args) {
    ActionLog(Source::TreeFruitWater).Tag(Key::ResidentID, residentID).OnEventLogArgs(args);
}
// One call may cover many trees, where OnTreeAdd and OnTreeRevive take a single one. Pass trees
// removed together in one call, so that their barn changes are logged once.
void OnTreeRemove(List<int32_t> treeRefs, List<Ref<Orvo::BarnChangeBase>> barn);
inline void OnTreeRevive(int32_t treeRef, MoneyChanges money) {
    ActionLog(Source::TreeRevive).Tag(Key::TreeRef, treeRef).OnMoneyChanged(money);
}

// ---- specialties and skills
inline void OnMultiCollectBuy(int32_t multiCollectRef, Ref<AssetArgs> assets) {
    ActionLog(Source::MultiCollectBuy).Tag(Key::MultiCollectRef, multiCollectRef).OnAssetChanged(assets);
}
// The enum value goes to Tag as it is, under the general key Type. The new level is not a
// parameter, so the event has no key for it.
inline void OnSkillLevelUpgrade(Blueprint::SkillType skillType, Ref<AssetArgs> assets) {
    ActionLog(Source::SkillLevelUpgrade).Tag(Key::Type, skillType).OnAssetChanged(assets);
}
inline void OnSkillTicketBuy(Ref<AssetArgs> assets) { ActionLog(Source::SkillTicketBuy).OnAssetChanged(assets); }
// The maker's reference is logged under SpecialtyRef in all the maker events that take one;
// OnSpecialtyMakerHandCoolTimeSkip takes none.
inline void OnSpecialtyMakerAdd(int32_t specialtyMakerRef, Ref<AssetArgs> assets) {
    ActionLog(Source::SpecialtyMakerAdd).Tag(Key::SpecialtyRef, specialtyMakerRef).OnAssetChanged(assets);
}
inline void OnSpecialtyMakerCollect(int32_t specialtyMakerRef, Ref<AssetArgs> assets) {
    ActionLog(Source::SpecialtyMakerCollect).Tag(Key::SpecialtyRef, specialtyMakerRef).OnAssetChanged(assets);
}
// The ID is logged under ResidentID here but under HanderID in OnSpecialtyMakerHanderConfirm, so
// matching the two events means reading different keys.
inline void OnSpecialtyMakerHand(int32_t specialtyMakerRef, int64_t residentID, Ref<EventLogArgs> args) {
    ActionLog(Source::SpecialtyMakerHand)
        .Record({{Key::SpecialtyRef, specialtyMakerRef}, {Key::ResidentID, residentID}})
        .OnEventLogArgs(args);
}
inline void OnSpecialtyMakerHandCoolTimeSkip(MoneyChanges money) {
    ActionLog(Source::SpecialtyMakerHandCoolTimeSkip).OnMoneyChanged(money);
}
// accept is logged as a word: true gives "Accept" and false gives "Reject". OnDwellerAction puts a
// number under the same Result key, so a reader of Result must handle both text and numbers.
inline void OnSpecialtyMakerHanderConfirm(
    int32_t specialtyMakerRef, int64_t handerID, bool accept, Ref<AssetArgs> assets) {
    ActionLog(Source::SpecialtyMakerHanderConfirm)
        .Record({{Key::SpecialtyRef, specialtyMakerRef}, {Key::HanderID, handerID},
            {Key::Result, accept ? "Accept" : "Reject"}})
        .OnAssetChanged(assets);
}
// Level-up and upgrade are separate events with the same key and parameters. Calling the wrong one
// still compiles and only shows as a wrong Source in the log.
inline void OnSpecialtyMakerLevelUp(int32_t specialtyMakerRef, Ref<AssetArgs> assets) {
    ActionLog(Source::SpecialtyMakerLevelUp).Tag(Key::SpecialtyRef, specialtyMakerRef).OnAssetChanged(assets);
}
inline void OnSpecialtyMakerRemove(int32_t specialtyMakerRef, Ref<AssetArgs> assets) {
    ActionLog(Source::SpecialtyMakerRemove).Tag(Key::SpecialtyRef, specialtyMakerRef).OnAssetChanged(assets);
}
inline void OnSpecialtyMakerUpgrade(int32_t specialtyMakerRef, Ref<AssetArgs> assets) {
    ActionLog(Source::SpecialtyMakerUpgrade).Tag(Key::SpecialtyRef, specialtyMakerRef).OnAssetChanged(assets);
}
}

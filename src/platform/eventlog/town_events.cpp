/*
 * Logs construction and facility events for the town. The construction functions walk a list of
 * changes to find the reference of the building concerned, then log it with the asset change.
 * Beauty shop and aquarium go through OnConstruct and look for the state WaitForBuild; shop and
 * slot building accept any state change. If several entries match, the last one wins.
 */
#include "platform/eventlog/town_events.h"
#include "protocol/change_list.h"
#include "protocol/craft.h"
#include "protocol/facility.h"
#include "protocol/fish.h"
#include "protocol/list_search.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "state/production/facility_data.h"

namespace Analytics {
// `ref` is the building whose construction has begun; 0: none.
static void OnConstruct(Source source, Key key, int32_t ref, Ref<AssetArgs> assets) {
    // The log needs a name because Record is conditional: with ref 0 the event still gets its
    // assets, but no pair.
    ActionLog log(source);
    if (ref != 0) log.Record({{key, ref}});
    log.OnAssetChanged(assets);
}

void OnBeautyShopConstruct(List<Ref<Orvo::BeautyShopChangeBase>> changes, Ref<AssetArgs> assets) {
    int32_t ref = 0;
    // Changes to other states are passed over: WaitForBuild for 3, then another state for 5, gives
    // 3.
    for (auto& state : ChangesOfKind(changes, &Orvo::BeautyShopChangeBase::BeautyShopChangeState))
        if (state->State == Orvo::BeautyShopState::WaitForBuild) ref = state->BeautyShopRef;
    OnConstruct(Source::BeautyShopConstruct, Key::BeautyShopRef, ref, assets);
}

void OnAquariumConstruct(List<Ref<Orvo::AquariumChangeBase>> changes, Ref<AssetArgs> assets) {
    int32_t ref = 0;
    for (size_t i = 0; i < Count(changes); ++i) {
        auto state = changes[i]->AquariumChangeState;
        // An addition counts whatever its state and comes before a state change in the same entry.
        // An addition of 2, followed by an entry with WaitForBuild for 6, gives 6.
        if (auto add = changes[i]->AquariumChangeAdd)
            ref = add->NewAquarium->AquariumRef;
        else if (state && state->State == Orvo::AquariumState::WaitForBuild)
            ref = state->AquariumRef;
    }
    OnConstruct(Source::AquariumConstruct, Key::AquariumRef, ref, assets);
}

void OnFacilityMaterialAddAndComplete(Ref<FacilityData> facility, Ref<EventLogArgs> args) {
    int32_t ref = facility->FacilityRef->ID;
    std::vector<EventPairs> sets;
    // Each material gets its own set in the order 1, 2, 3, and zero is kept: 4, 0 and 2 make three
    // sets, so the position still tells the material.
    for (int32_t quantity : {facility->Material1Qty.Get(), facility->Material2Qty.Get(), facility->Material3Qty.Get()})
        sets.push_back({{Key::Count, quantity}});
    ActionLog(Source::FacilityMaterialAddAndComplete)
        .Record({{Key::FacilityRef, ref}}, sets)
        .Tag(Key::FacilityRef, ref)
        .OnEventLogArgs(args);
}

void OnShopConstruct(List<Ref<Orvo::ShopChangeBase>> changes, Ref<AssetArgs> assets) {
    int32_t ref = 0; // the shop's ID in its table, from the last change that contains it
    // Within one entry an addition comes before a state change; across entries the later one wins.
    // An addition of 4 and then a state for 9 gives 9.
    for (auto& change : OrEmpty(changes)) {
        if (change->ShopChangeAdd)
            ref = change->ShopChangeAdd->ShopRef;
        else if (change->ShopChangeState)
            ref = change->ShopChangeState->ShopRef;
    }
    // Unlike OnConstruct, this logs ref even when it is 0, both as a pair and as a tag.
    ActionLog(Source::ShopConstruct).Record({{Key::ShopRef, ref}}).Tag(Key::ShopRef, ref).OnAssetChanged(assets);
}

void OnSlotBuildingConstruct(List<Ref<Orvo::SlotBuildingChangeBase>> changes, Ref<AssetArgs> assets) {
    int32_t ref = 0; // the building's ID in its table, from the last change that contains it
    // The precedence is that of OnShopConstruct, and 0 likewise remains if no entry matches.
    for (auto& change : OrEmpty(changes)) {
        if (change->SlotBuildingChangeAdd)
            ref = change->SlotBuildingChangeAdd->SlotBuildingRef;
        else if (change->SlotBuildingChangeState)
            ref = change->SlotBuildingChangeState->SlotBuildingRef;
    }
    ActionLog(Source::SlotBuildingConstruct)
        .Record({{Key::SlotBuildingRef, ref}})
        .Tag(Key::SlotBuildingRef, ref)
        .OnAssetChanged(assets);
}
}

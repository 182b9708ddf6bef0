/*
 * Feeds animals or gathers their products with one request for the whole selection. Both states
 * find the animal through the shared base, and each decides which animals qualify. OnAddTarget
 * queues the visible change of stock for an animal when it joins the selection, and BeginWork
 * sends the list built by TargetAnimals and ends the state on the response.
 */
#include "ui/states/working/livestock_work_states.h"
#include "core/audio/sound_manager.h"
#include "features/rewards/asset_changeset_manager.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "protocol/ranch.h"
#include "protocol/table.h"
#include "requests/production/ranch_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "world/production/ranches/livestock_manager.h"

static Ref<LivestockController> LivestockOf(Ptr<SceneObject> thing) { return LivestockManager::Instance().Find(thing); }

Ref<ObjectController> LivestockWorkState::FindController(Ptr<SceneObject> thing) const { return LivestockOf(thing); }

// Builds new message objects that carry only the animal's and the ranch's numbers, in the order of
// the targets.
List<Ref<Orvo::RanchLiveStock>> LivestockWorkState::TargetAnimals() const {
    auto animals = New<List<Ref<Orvo::RanchLiveStock>>>();
    for (auto& target : Targets()) {
        auto data = As<LivestockController>(target.controller)->Data;
        auto animal = New<Orvo::RanchLiveStock>();
        animal->LivestockNo = data->AnimalNo;
        animal->RanchNo = data->RanchNo;
        animals.push_back(animal);
    }
    return animals;
}

// ---- feeding

bool UIStateLivestockFeed::OnCheckTarget(Ptr<SceneObject> thing) const {
    auto animal = LivestockOf(thing)->Data;
    // The animal must eat exactly this feed and be hungry, so a drag across mixed kinds passes
    // over the others.
    return animal->LivestockRef->Feed == stuffRefID && animal->IsHungry();
}

bool UIStateLivestockFeed::OnCheckStuff(Ptr<SceneObject> thing) {
    return HasStuffOrAsk(thing, stuffRefID, [&](Action<> onOkay, Action<> onCancel) {
        auto helping = New<Orvo::MaterialItem>();
        helping->ItemRef = stuffRefID;
        helping->Count = 1;
        WidgetManager::Instance().CrystalPayment(helping, onOkay, onCancel);
    });
}

void UIStateLivestockFeed::OnAddTarget(Ptr<SceneObject> thing) {
    // Each animal takes one unit of feed, which matches the single unit offered for crystals in
    // OnCheckStuff.
    AssetChangesetManager::Instance().EnqueueConsumeEffectStuffInField(
        GetAssetBasket(), thing, Row<Blueprint::Stuff>(stuffRefID), /*stuffQtyDelta=*/-1, /*coinDelta=*/0);
}

void UIStateLivestockFeed::BeginWork() {
    NetworkHelper::SendLivestockFeedPut(GetAssetBasket(), TargetAnimals())->Then(EndOnResponse());
}

// ---- gathering

bool UIStateLivestockGather::OnCheckTarget(Ptr<SceneObject> thing) const {
    return LivestockOf(thing)->Data->HasProduct();
}

WorkStateBase::Yield UIStateLivestockGather::OnCheckStorage(Ptr<SceneObject> thing) const {
    // The products go to the barn, so the room needed there is the product count of this animal's
    // kind.
    return {Blueprint::StuffType::Barn, LivestockOf(thing)->Data->LivestockRef->Product->Count};
}

void UIStateLivestockGather::OnAddTarget(Ptr<SceneObject> thing) {
    auto animal = LivestockOf(thing);
    auto& product = *animal->Data->LivestockRef->Product;
    int expBoost = DataManager::Instance().MyAvatar->GetSkillExpBoost(Blueprint::SkillType::Ranch);
    // Unlike for crops, the multiplier is the full count: 3 products give 3.
    AssetChangesetManager::Instance().EnqueueRewardEffectStuffInField(GetAssetBasket(), thing,
        Row<Blueprint::Stuff>(product.ItemRef), product.Count, /*expMultiplier=*/product.Count, expBoost);
    std::string sound = animal->Object->Species().harvestSound;
    SoundManager::Instance().PlayOnTarget(-1, sound, 0.5f, /*loop=*/false, thing);
}

void UIStateLivestockGather::BeginWork() {
    std::map<int32_t, int32_t> countOfRows;
    // Counts the animals per kind, starting from 0 for a new ID. Two animals with ID 7 and one
    // with ID 9 give {7: 2, 9: 1}.
    for (auto& target : Targets()) ++countOfRows[As<LivestockController>(target.controller)->Data->LivestockRef->ID];
    NetworkHelper::SendLivestockProductCollect(GetAssetBasket(), TargetAnimals(), countOfRows)
        ->OnFailure([] { AssetChangesetManager::Instance().Flush(); })
        ->Then(EndOnResponse());
}

/*
 * Turns the plots that the player picks into requests for sowing, harvesting and watering. When
 * sowing or harvesting, the callbacks check a plot, OnAddTarget shows the result on it at once,
 * and BeginWork sends one request whose response ends the state. Watering goes plot by plot:
 * TryToNextTarget brings the player there, Water starts the animation, and SendWatering sends the
 * request and then finishes the plot or ends the state.
 */
#include "ui/states/working/crop_work_states.h"
#include "characters/base/character_base.h"
#include "characters/states/work/character_state_farm_work.h"
#include "core/audio/sound_manager.h"
#include "features/rewards/asset_changeset_manager.h"
#include "foundation/log/log_channels.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "requests/production/farm_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/production/watering.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "ui/states/working/work_steps.h"
#include "world/production/farms/farm_manager.h"

// Gives null for a null thing. The sowing and harvesting callbacks use the result unchecked, so
// they need a thing for which FindController has found a farm.
static Ref<FarmController> FarmOf(Ptr<SceneObject> thing) {
    return thing ? FarmManager::Instance().Find(InputTarget::Of(thing).ID()) : nullptr;
}

// ---- sowing

Ref<ObjectController> UIStateCropSeed::FindController(Ptr<SceneObject> thing) const { return FarmOf(thing); }

bool UIStateCropSeed::OnCheckTarget(Ptr<SceneObject> thing) const { return !FarmOf(thing)->Data->HasCrop(); }

bool UIStateCropSeed::OnCheckStuff(Ptr<SceneObject> thing) {
    return HasStuffOrAsk(thing, stuffRefID, [&](Action<> onOkay, Action<> onCancel) {
        // Set as soon as the payment is offered. From then on OnAddTarget shows no seed being used
        // up, and BeginWork sends the crystal request.
        useDia = true;
        auto seed = New<Orvo::MaterialItem>();
        seed->ItemRef = stuffRefID;
        seed->Count = 1;
        WidgetManager::Instance().CrystalPaymentForCrop(
            seed, Row<Blueprint::Crop>(stuffRefID)->Crystal, onOkay, onCancel);
    });
}

void UIStateCropSeed::OnAddTarget(Ptr<SceneObject> thing) {
    if (!useDia)
        AssetChangesetManager::Instance().EnqueueConsumeEffectStuffInField(
            GetAssetBasket(), thing, Row<Blueprint::Stuff>(stuffRefID), /*stuffQtyDelta=*/-1, /*coinDelta=*/0);
    SoundManager::Instance().PlayOnTarget(-1, "3D-Crop-Seed", 0.6f, /*loop=*/false, thing);
    FarmOf(thing)->ShowSownGround(); // doesn't wait for the response
}

// OnAddTarget has shown the plot as sown before the server answered, so the crop is refreshed once
// the plot is released.
void UIStateCropSeed::OnRelease(Ref<ObjectController> target) { As<FarmController>(target)->RefreshCrop(); }

void UIStateCropSeed::BeginWork() {
    // The crystals pay for a single seed, so that request carries only the first plot. The other
    // request carries the numbers of all the targets.
    auto request = useDia ? NetworkHelper::SendFarmCropAddByDia(stuffRefID, TargetNumbers()[0])
                          : NetworkHelper::SendFarmCropAdd(GetAssetBasket(), stuffRefID, TargetNumbers());
    request->Then(EndOnResponse());
}

void UIStateCropSeed::Leave() {
    StateSteps::PlayPopSound();
    WorkStateBase::Leave();
}

// ---- harvesting

Ref<ObjectController> UIStateCropHarvest::FindController(Ptr<SceneObject> thing) const { return FarmOf(thing); }

bool UIStateCropHarvest::OnCheckTarget(Ptr<SceneObject> thing) const {
    auto plot = FarmOf(thing)->Data;
    return plot->HasCrop() && plot->CanHarvest();
}

WorkStateBase::Yield UIStateCropHarvest::OnCheckStorage(Ptr<SceneObject> thing) const {
    return {Blueprint::StuffType::Silo, FarmOf(thing)->Data->CropRef->FruitQty};
}

void UIStateCropHarvest::OnAddTarget(Ptr<SceneObject> thing) {
    auto farm = FarmOf(thing);
    auto& crop = *farm->Data->CropRef;
    int expBoost = DataManager::Instance().MyAvatar->GetSkillExpBoost(Blueprint::SkillType::Farm);
    // The multiplier is an integer division, so 4 fruits give 2, and 5 fruits also give 2.
    AssetChangesetManager::Instance().EnqueueRewardEffectStuffInField(GetAssetBasket(), thing,
        Row<Blueprint::Stuff>(crop.ID), crop.FruitQty, /*expMultiplier=*/crop.FruitQty / 2, expBoost);
    SoundManager::Instance().PlayOnTarget(-1, "3D-Plant-Shake", 0.8f, /*loop=*/false, thing);
    farm->HarvestCrop(); // doesn't wait for the response
}

void UIStateCropHarvest::OnRelease(Ref<ObjectController> target) { As<FarmController>(target)->RefreshCrop(); }

void UIStateCropHarvest::BeginWork() {
    // Needs at least one target, because back() on an empty list is undefined.
    Vec3 lastPlot = Targets().back().gameObject->WorldPosition();
    // The gains were queued in OnAddTarget, ahead of the response, so a failure has to flush them.
    NetworkHelper::SendFarmCropCollect(GetAssetBasket(), TargetNumbers(), lastPlot)
        ->OnFailure([] { AssetChangesetManager::Instance().Flush(); })
        ->Then(EndOnResponse());
}

// ---- watering

Ref<ObjectController> UIStateFarmWater::FindController(Ptr<SceneObject> thing) const { return FarmOf(thing); }

void UIStateFarmWater::Enter() {
    constexpr int MostPlots = 4;
    LCon::Log("UIStateFarmWater.Enter");
    UndoOnLeave([] { LCon::Log("UIStateFarmWater.Leave"); });
    SequentialWorkState::Enter();
    StateSteps::HideHud();
    UIManager::Instance().DeselectObject();
    UIManager::Instance().SetIsMultiTouchMode(true);
    UndoOnLeave([] { UIManager::Instance().SetIsMultiTouchMode(false); });

    // With 6 waterings left this gives 4, with 2 it gives 2. It has to be set before the first
    // plot is added, because at 0 the selection refuses every plot. The first plot uses up one of
    // them too.
    plotsLeft = std::min(Watering::PlotsLeft(), MostPlots);
    TryToUpdateMultiFarmWaterSelection(firstPlot);
    TryAllTargets();
}

void UIStateFarmWater::TryToUpdateMultiFarmWaterSelection(Ptr<SceneObject> target) {
    auto farm = FarmOf(target);
    if (plotsLeft < 1 || !farm || farm->IsLocked()) return;
    auto& plot = *farm->Data;
    // Only a growing crop that isn't ripe and has no helper qualifies. The count goes down only if
    // the selection accepts the plot, so a refused tap costs nothing.
    bool wantsWater = plot.HasCrop() && !plot.CanHarvest() && plot.HelperId() == 0;
    if (wantsWater && TryToUpdateMultiTargetSelection(target)) --plotsLeft;
}

void UIStateFarmWater::TryToNextTarget(TargetSelection target) {
    constexpr float Reach = 1;
    // Asks for the current number again before each walk. The member plotsLeft can't serve here,
    // because it limits what can be selected, not what has been watered: after four plots are
    // selected it is 0, although none may be watered yet.
    if (Watering::PlotsLeft() < 1) return UIManager::Instance().ChangeToBasicState();
    WorkSteps::WalkOrWarpTo(target.gameObject, Reach, GetUIStateHostage(),
        [self = Ptr(this), farm = As<FarmController>(target.controller)] { self->Water(farm); });
}

// The FarmManager counts locked plots as watered. It has to count again when one is unlocked, otherwise the marks that
// ask for water could stay hidden.
void UIStateFarmWater::OnRelease(Ref<ObjectController>) { FarmManager::Instance().InitWaterObject(); }

void UIStateFarmWater::Water(Ref<FarmController> farm) {
    // A farm that isn't loaded is skipped without a request, and the work goes on with the next
    // target.
    if (!farm->Loaded) return FinishTarget(farm);
    Vec3 place = farm->GetSceneObject()->WorldPosition();
    // The animation state receives this callback, so the request isn't sent from here.
    // WhileCurrent ties it to this state: if the player leaves before the callback runs, nothing
    // is sent.
    auto send = WhileCurrent([=, self = Ptr(this)] { self->SendWatering(farm, place); });
    StateSteps::PlayersCharacter()->ChangeState(New<CharacterStateWateringCrop>(farm, send), /*reset=*/true);
}

void UIStateFarmWater::SendWatering(Ref<FarmController> farm, Vec3 place) {
    auto goOn = WhileCurrent([self = Ptr(this), farm] { self->FinishTarget(farm); });
    // A timeout is treated like "Success" and moves on to the next plot, so a lost response
    // doesn't hold up the rest. Any other result ends the state.
    auto goOnOrEnd = [goOn, end = End()](std::string result) { result == "Success" ? goOn() : end(); };
    Action<std::string> onResponse = WithTimeout(/*onTimeout=*/goOn, goOnOrEnd);
    NetworkHelper::SendFarmCropWater(int(farm->ID().No), place)->Then(onResponse);
}

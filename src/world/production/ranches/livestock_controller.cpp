/*
 * Connects the data of one animal with its object in the scene. Loading creates the object, gives
 * it its species and due time, and freeing drops it again, so the other methods first check
 * whether there is one. Placing asks the animal's ranch for a free position, while feeding and
 * gathering copy the due time from the shared data to the object and then queue the visible
 * change.
 */
#include "world/production/ranches/livestock_controller.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "foundation/math/random.h"
#include "protocol/ranch.h"
#include "state/data_manager.h"
#include "world/cached_scene_objects.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/ranches/livestock_species.h"
#include "world/production/ranches/ranch_manager.h"

LivestockController::LivestockController(Ref<LivestockData> data)
    : OutdoorGridObjectController({IdentifierType::Livestock, data->AnimalNo}), Data(data) {
    Placement = PlacementData(/*isOutdoor=*/true, data->GridPos, Blueprint::Direction::Undefined);
    Placement.SetSizeOffset(OneCellFootprint::Area(), OneCellFootprint::PivotOffset());
}

// ---- the scene object

void LivestockController::OnLoad() {
    auto& row = *Data->LivestockRef;
    auto holder = ResourceHelper::CreateAnimal(-1, 0, "+Animal", GameManager->Scene->AnimalGroup);
    holder->GetOrAdd<Identity>()->Set(ControllerID, 0);
    Object = holder->GetOrAdd<LivestockObject>();
    Object->SetResourceInfo(row, LivestockSpecies::Of(row), Data->RanchNo);
    Object->SetLivestockState(Data->ProduceAt);
    Loaded = true;
}

void LivestockController::OnFree() { // doesn't call the base function, because an animal has no moving sign
    // Object is cleared before Free runs, so nothing that is called meanwhile can reach the animal
    // through this controller.
    if (Object) std::exchange(Object, nullptr)->Free();
    Loaded = false;
}

void LivestockController::OnChangeOverlayRenderMode(bool enabled) {
    if (Object) Object->SetOverlayRenderMode(enabled);
}

void LivestockController::ApplyQualitySetting() {
    if (Object) Object->InitShadow();
}

// ---- the position

void LivestockController::OnPlace() {
    // The animal is moved first and shown afterwards, so that it doesn't appear at its old
    // position.
    UpdatePhysics(/*floatingInPlaceMode=*/false);
    if (Object) Object->SetActive(true);
}

void LivestockController::OnUnplace() {
    if (Object) Object->SetActive(false);
}

void LivestockController::SetPlace() {
    OnPlace();
    UpdateState(/*forced=*/true);
}

Vec2 LivestockController::ChoosePlace() const {
    auto ranch = RanchManager::Instance().Ctrls.GetOrNull(Data->RanchNo);
    // Without a ranch, the animal stands where its own Placement says.
    if (!ranch) return Placement.GetLogicPos();
    if (!ranch->Loaded) ranch->ResetPhysics();
    // No starting position is passed, because the animal is put there directly and needs no free
    // way to it.
    return ranch->GetEmptyGridPos(ID());
}

void LivestockController::UpdatePhysics(bool floatingInPlaceMode) {
    if (!Object || !ShouldBeInScene()) return;
    Vec2 place = ChoosePlace();
    float ground =
        MathFunctions::GetRaycastHeightByLogicPos(Data->IsOutdoor, place, LayerDef::maskForMountableCollision);
    Object->isOutdoor = Data->IsOutdoor;
    Object->SetPosition(place);
    // MinimumHeight is the lower limit, whatever height the raycast returns.
    Object->SetHeight(std::max(ground, MinimumHeight));
    // Each placement gives a random heading, except while the player is moving the animal about,
    // when it would spin with every update.
    if (!floatingInPlaceMode) Object->SetAngle(float(Random::Range(0, 360)));
    Object->ForceUpdatePhysics();
}

// ---- feeding and gathering

void LivestockController::UpdateState(bool forced) {
    if (!Object) return;
    Object->SetLivestockState(Data->ProduceAt);
    Object->EnqueueUpdateState(forced);
}

void LivestockController::Gather() {
    if (!Object) return;
    // The new due time must be there before the harvest is queued, because the harvest ends with
    // an update that chooses the next state from it.
    Object->SetLivestockState(Data->ProduceAt);
    Object->OnGather();
}

void LivestockController::Sell() { LivestockManager::Instance().Despawn(Data->RanchNo, Data->AnimalNo); }

/*
 * Ties the data of a plot to two separate holders, the ground and the crop. What the base class
 * does for the ground when loading, freeing, moving or changing the render mode is therefore
 * repeated here for the crop. After a change of data, RefreshCrop sows, updates or harvests, while
 * CropObject handles the stages and fades. A harvested crop is released from the Crop field at
 * once and fades out on its own, so a new one can take its place meanwhile.
 */
#include "world/production/farms/farm_controller.h"
#include "protocol/farm.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "world/objects/identity.h"
#include "world/objects/thing_marks.h"
#include "world/production/farms/crop_object.h"
#include "world/production/farms/farm_object.h"

InstanceID IdOf(const FarmData& data) { return {IdentifierType::Farm, data.FarmID}; }

FarmController::FarmController(Ref<FarmData> data) : ProductionController(data, data->FarmRef, GridOccupants::Farm) {}

int32_t FarmController::RefId() const { return Data->FarmRef->ID; }

Ptr<ModelHolder> FarmController::CreateHolder() {
    NewObject(ModelKinds::farm, "+Farm")->SetFarmState(Data->HasCrop());
    Object->identity()->refID = 0; // a plot is identified by its number alone
    return Object;
}

ModelRef FarmController::Model() const {
    return {.kind = ModelKinds::farm, .name = Data->FarmRef->Exterior, .id = RefId()};
}

// ---- loading and moving the plot with its crop

void FarmController::OnLoad() {
    ThingController::OnLoad();
    if (Data->HasCrop()) LoadCrop();
}

void FarmController::LoadCrop() {
    Crop = NewHolder<CropObject>(ModelKinds::crop, "+Crop");
    Crop->identity()->refID = 0;
    Crop->SetResourceInfo(Data->CropRef->ID, Data->CropRef->Name);
    Crop->SetCropState(Data->GrowAt, Data->CropRef->CoolTime);
}

void FarmController::OnFree() {
    // The field is cleared before Free runs, so nothing can reach the freed crop through it.
    if (Crop) std::exchange(Crop, nullptr)->Free();
    RemoveMark(helperWidget);
    ThingController::OnFree();
}

void FarmController::OnPlace() {
    ThingController::OnPlace();
    SetNeedHelp();
    SetHelpedUser();
}

void FarmController::UpdatePhysics(bool floatingInPlaceMode) {
    ThingController::UpdatePhysics(floatingInPlaceMode);
    if (Crop && ShouldBeInScene()) MoveToPlacement(*Crop, floatingInPlaceMode);
}

void FarmController::OnChangeOverlayRenderMode(bool enabled) {
    ThingController::OnChangeOverlayRenderMode(enabled);
    if (Crop) Crop->SetOverlayRenderMode(enabled);
}

// ---- sowing, watering, harvesting

void FarmController::RefreshCrop() {
    if (Data->HasCrop())
        SeedCrop();
    else
        HarvestCrop();
}

void FarmController::SeedCrop() {
    if (!Object) return;
    // HarvestCrop clears Crop, so the code below goes on to load the new one instead of updating
    // the old.
    if (Crop && Crop->ResourceInfo().id != Data->CropRef->ID) HarvestCrop(); // harvested and resown within one change
    // The same crop is kept, but its time may have changed.
    if (Crop) return UpdateCrop();
    if (!ShouldBeInScene()) return Despawn();
    LoadCrop();
    // The crop was created after the plot had been placed, so it has to be moved to the plot here.
    UpdatePhysics(/*floatingInPlaceMode=*/false);
    ShowSownGround();
}

void FarmController::ShowSownGround() { Object->SetFarmState(true); }

void FarmController::UpdateCrop() {
    // The order matters: the new state must be queued before the growth that shows it.
    Crop->EnqueueCropState(Data->GrowAt, Data->CropRef->CoolTime);
    Crop->EnqueueGrow();
}

void FarmController::HarvestCrop() {
    if (Crop) std::exchange(Crop, nullptr)->OnDisappear();
    if (Object) Object->SetFarmState(false);
}

void FarmController::WateringCrop(float animTime) {
    if (Crop) Crop->PlayWateringAnim(animTime);
}

void FarmController::SetHelpVisiable(bool mayHelp) {
    // The answer is kept because SetNeedHelp runs again in OnPlace, without a new answer from the
    // manager.
    isUseHelp = mayHelp;
    SetNeedHelp();
}

void FarmController::SetNeedHelp() {
    if (!Crop || !DataManager::Instance().IsInAnotherPlayersTown()) return;
    // The mark needs all three: the visitor has water left, something is planted, and nobody has
    // watered it yet.
    if (isUseHelp && Data->HasCrop() && Data->HelperId() == 0)
        Crop->ShowNeedHelp();
    else
        Crop->HideNeedHelp();
}

void FarmController::SetHelpedUser() {
    if (!Object) return;
    if (Data->HelperId() == 0) {
        RemoveMark(helperWidget);
    } else if (!helperWidget) {
        // A portrait that exists is left alone, so repeated calls don't create a second one.
        constexpr float signHeight = 1.5f;
        ShowProfileSign(helperWidget, Data->Helper, Object->object, {.height = signHeight});
    }
}

#include "world/production/farms/farm_controller.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "protocol/farm.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/town/prop_manage_data.h"
#include "state/town/town_data.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/objects/identity.h"
#include "world/objects/ui_prop_profile.h"
#include "world/production/farms/crop_object.h"
#include "world/production/farms/farm_object.h"

FarmController::FarmController(Ref<FarmData> data) {
    SetData(data);
    Placement = PlacementData(true, data->GridPos, data->Direction);
    Placement.SetSizeOffset(data->FarmRef->Area, data->FarmRef->PivotOffset);
    if (data->FarmID != 0) DataManager::Instance().PropInfo->AddFarm(data->FarmRef);
}

void FarmController::SetData(Ref<FarmData> data) {
    ControllerID = InstanceID{IdentifierType::Farm, data->FarmID};
    Data = data;
}

Ptr<SceneObject> FarmController::GetSceneObject() const { return Object ? Object->object : nullptr; }

void FarmController::OnLoad() {
    auto holder = ResourceHelper::CreateFarm(0, "+Farm", GameManager->Scene->OutdoorPropGroup);
    Object = holder->Add<FarmObject>([&](auto& farm) {
        farm.SetResourceInfo(Data->FarmRef->ID, Data->FarmRef->Exterior);
        farm.SetFarmState(Data->HasCrop());
    });
    holder->Add<Identity>()->Set(ID(), 0);
    if (Data->HasCrop()) LoadCrop();
    Loaded = true;
}

void FarmController::LoadCrop() {
    auto holder = ResourceHelper::CreateCrop(0, 0, "+Crop", GameManager->Scene->OutdoorPropGroup);
    Crop = holder->Add<CropObject>();
    Crop->SetResourceInfo(Data->CropRef->ID, Data->CropRef->Name);
    Crop->SetCropState(Data->GrowAt, Data->CropRef->CoolTime);
    holder->Add<Identity>()->Set(ID(), 0);
}

void FarmController::OnFree() {
    if (Crop) {
        Crop->OnFreeResource();
        Destroy(Crop->object);
    }
    if (Object) {
        Object->OnFreeResource();
        Destroy(Object->object);
    }
    Destroy(helperWidget);
    Crop = nullptr;
    Object = nullptr;
    helperWidget = nullptr;
    Loaded = false;
}

void FarmController::OnPlace() {
    UpdatePhysics(false);
    if (Object) {
        Object->object->SetActive(true);
        SetTargetObject(Object->object);
    }
    if (Data->FarmID > 0 && !Placed) {
        OnSetGridOccupant();
        Placed = true;
    }
    SetNeedHelp();
    SetHelpedUser();
}

void FarmController::OnUnplace() {
    if (Object) Object->object->SetActive(false);
    if (Placed) {
        OnUnsetGridOccupant();
        Placed = false;
    }
}

void FarmController::OnSetGridOccupant() { GridSystem::Instance().SetOccupied(Placement, GridOccupants::Farm); }

void FarmController::OnUnsetGridOccupant() { GridSystem::Instance().UnsetOccupied(Placement, GridOccupants::Farm); }

void FarmController::UpdatePhysics(bool floatingInPlaceMode) {
    if (!IsOnScene() || !Object) return;
    Vec2 at = floatingInPlaceMode ? Placement.PlacePos : Placement.GetLogicPos();
    float height = std::max(0.f, MinimumHeight) + (floatingInPlaceMode ? FloatingHeight : 0); // TODO that of the ground
    for (Ptr<OverlayObject> thing : {Ptr<OverlayObject>(Object), Ptr<OverlayObject>(Crop)}) {
        if (!thing) continue;
        thing->isOutdoor = Placement.IsOutdoor;
        thing->useGravity = false;
        thing->SetPosition(at);
        thing->SetHeight(height);
        thing->SetDirection(Placement.Direction);
        thing->ForceUpdatePhysics();
    }
}

void FarmController::OnChangeOverlayRenderMode(bool enabled) {
    if (Object) Object->SetOverlayRenderMode(enabled);
    if (Crop) Crop->SetOverlayRenderMode(enabled);
}

void FarmController::SeedCrop() {
    if (!Object) return;
    if (Crop) return UpdateCrop();
    if (!IsOnScene()) return Despawn();
    LoadCrop();
    UpdatePhysics(false);
    Object->SetFarmState(true);
    Object->UpdateView();
}

void FarmController::UpdateCrop() {
    if (!Data->HasCrop()) return;
    Crop->EnqueueCropState(Data->GrowAt, Data->CropRef->CoolTime);
    Crop->EnqueueGrow();
}

void FarmController::HarvestCrop() {
    if (!Crop) return;
    Crop->OnDisappear(); // fades, then destroys itself
    Crop = nullptr;
    Object->SetFarmState(false);
    Object->UpdateView();
}

void FarmController::WateringCrop(float animTime) {
    if (Crop) Crop->PlayWateringAnim(animTime);
}

bool FarmController::ShowsHelp() const {
    return Crop && !DataManager::Instance().IsInMyTown() && DataManager::Instance().Town->ID != -1;
}

void FarmController::SetNeedHelp() {
    if (!ShowsHelp()) return;
    if (Data->HasCrop() && Data->HelperId() == 0)
        Crop->ShowNeedHelp();
    else
        Crop->HideNeedHelp();
}

void FarmController::SetHelpVisiable(bool isShow) {
    if (!ShowsHelp() || !Data->HasCrop() || Data->HelperId() != 0) return;
    if (isShow)
        Crop->ShowNeedHelp();
    else
        Crop->HideNeedHelp();
}

void FarmController::SetHelpedUser() {
    if (!Object) return;
    if (Data->HelperId() == 0) {
        Destroy(helperWidget);
        helperWidget = nullptr;
    } else if (!helperWidget) {
        helperWidget = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "ICON_3D_Profile", GameManager->Scene->FXGroup);
        helperWidget->Get<UIPropProfile>()->Show(Data->Helper, Object->object, 1.5f);
    }
}

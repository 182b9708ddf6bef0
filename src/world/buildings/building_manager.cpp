/*
 * Maps building data to controllers and keeps them in line with changes. Show is the usual way in:
 * it checks the area, gets a controller from Spawn and removes the building again if it can't be
 * shown. ShowConstructionStart and Move prepare the data or the controller and then go through
 * Show, while Rebuild works only on a controller that exists already. The searches go through the
 * same registered controllers, so they don't find buildings that have none.
 */
#include "world/buildings/building_manager.h"
#include "core/game/world_scene_data.h"
#include "core/jobs/job_helper.h"
#include "jobs/session/scene_helper.h"
#include "protocol/craft.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/town/shop_data.h"
#include "world/buildings/aquarium_controller.h"
#include "world/buildings/house_controller.h"
#include "world/buildings/shop_controller.h"
#include "world/buildings/slot_building_controller.h"
#include "world/buildings/ware_house_controller.h"
#include "world/buildings/workshop_controllers.h"
#include "world/construction/construction_sounds.h"

// The type in the ID must match the class of the data, because each controller works with its own
// data class.
static Ref<BuildingController> NewBuildingController(Ref<BuildingData> data) {
    switch (data->BuildingId.Type) {
    case IdentifierType::House: return New<HouseController>(data);
    case IdentifierType::Shop: return New<ShopController>(data);
    case IdentifierType::WareHouse: return New<WareHouseController>(data);
    case IdentifierType::SlotBuilding: return New<SlotBuildingController>(data);
    case IdentifierType::Aquarium: return New<AquariumController>(data);
    case IdentifierType::BeautyShop: return New<BeautyShopController>(data);
    case IdentifierType::Laboratory: return New<LaboratoryController>(data);
    case IdentifierType::CraftShop: return New<CraftShopController>(data);
    default: throw std::invalid_argument(data->BuildingId.ToString() + " isn't a building");
    }
}

Ref<BuildingController> BuildingManager::Spawn(Ref<BuildingData> data) {
    const InstanceID id = data->BuildingId, placeholder{id.Type, 0};
    // The placeholder's own ID is left out of this lookup. Otherwise, a new preview would get the
    // old controller back without its new data.
    if (auto known = id != placeholder ? Ctrls.GetOrNull(id) : nullptr) return known;
    auto ctrl = Ctrls.GetOrNull(placeholder);
    // With ID 0, the placeholder takes the new preview's data. With a real ID, such as 7, it
    // becomes building 7, unless the player still holds it. In that case, it stays registered and
    // building 7 gets a controller of its own.
    if (ctrl && (id == placeholder || !ctrl->IsHeld())) {
        ctrl->SetData(data);
        // Needs the new data from SetData, because it compares the new row's size with the old
        // placement.
        ctrl->ChangeBuildingObject();
        // Removed before Add, so that the controller isn't registered under two IDs. If the ID is
        // the placeholder's, Add puts it back under the same key.
        Ctrls.Remove(placeholder);
    } else
        ctrl = NewBuildingController(data);
    Ctrls.Add(id, ctrl);
    return ctrl;
}

Ref<BuildingController> BuildingManager::Show(Ref<BuildingData> data) {
    if (!IsAreaOnScreen(data->TownRefID)) return nullptr;
    // After a failure, the building is despawned, so the lookup below finds nothing and returns
    // null.
    if (!TryToShow(data->BuildingId, data->LocalGridPos, [&] { return Spawn(data); })) Despawn(data->BuildingId);
    return Ctrls.GetOrNull(data->BuildingId);
}

void BuildingManager::ShowAll(IdentifierType kind) {
    for (auto& [id, data] : DataManager::Instance().Buildings)
        if (id.Type == kind) Show(data);
}

// ---- changes

Ref<BuildingController> BuildingManager::ShowConstructionStart(Ref<BuildingData> data) {
    // Set before Show, because loading reads the state: with CONSTRUCTSTART, OnLoad doesn't call
    // OnBuildingShown.
    if (IsAreaOnScreen(data->TownRefID)) data->BuildState = BuildingBuildState::CONSTRUCTSTART;
    auto ctrl = Show(data);
    if (auto site = ctrl ? ctrl->GetSceneObject() : nullptr) ConstructionSounds::PlaySite(site);
    return ctrl;
}

// A building that leaves the area is despawned, and Show then returns null. One that is already
// here is relocated. One that arrives from another area has no controller yet, so only its mark
// for moving is cleared before Show creates it.
Ref<BuildingController> BuildingManager::Move(Ref<BuildingData> data) {
    if (!IsAreaOnScreen(data->TownRefID)) {
        Despawn(data->BuildingId);
    } else if (auto ctrl = Ctrls.GetOrNull(data->BuildingId)) {
        ctrl->Relocate(data->LocalGridPos, data->Direction);
        ctrl->RespawnWorkers();
    } else
        UnmarkForMoving(data->BuildingId);
    return Show(data);
}

// If the player is in a building that has been upgraded, moves them to its new room. In the old room, they wouldn't see
// players who enter later.
static void MovePlayerToNewRoom(InstanceID buildingID) {
    auto& data = DataManager::Instance();
    auto building = At(data.Buildings, buildingID);
    auto& here = *data.GetWorldScene();
    // This runs later than Rebuild, so everything is looked up again: the player may have left by
    // now. An equal InteriorID means that they are already in the right room.
    if (!building || here.BuildingID != buildingID || here.InteriorID == building->InteriorId) return;
    // While the work is unfinished, the player stays where they are.
    if (auto progress = dynamic_cast<const Construction*>(building.get()); progress && progress->IsUnfinished()) return;
    buildingID.Type == IdentifierType::House ? SceneHelper::VisitHouse(nullptr)
                                             : SceneHelper::VisitBuilding(buildingID, nullptr);
}

Ref<BuildingController> BuildingManager::Rebuild(Ref<BuildingData> data) {
    // Checked even if the building has no controller, because the player can be inside while the
    // town isn't shown.
    if (DataManager::Instance().GetWorldScene()->BuildingID == data->BuildingId)
        JobHelper::PushUI(/*viaJob=*/false, Action<>([id = data->BuildingId] { MovePlayerToNewRoom(id); }));
    auto ctrl = Ctrls.GetOrNull(data->BuildingId);
    if (ctrl) ctrl->ChangeBuildingObject();
    return ctrl;
}

// ---- searches

template<class Row, class Field> static bool HaveEqualField(Field Row::* field, int32_t oneID, int32_t otherID) {
    // An ID without a table row matches nothing.
    auto one = ::Row<Row>(oneID), other = ::Row<Row>(otherID);
    return one && other && (*one).*field == (*other).*field;
}

Ref<BuildingController> BuildingManager::FindByRefID(IdentifierType type, int32_t refID) const {
    return Find([=](auto& ctrl) {
        if (ctrl->ID().Type != type || !ctrl->Object) return false;
        // Grades of one shop have different row IDs but the same ShopType, so rows 101 and 102
        // match if their types are equal. Comparing IDs would miss the shop after an upgrade.
        if (type == IdentifierType::Shop) return HaveEqualField(&Blueprint::Shop::ShopType, ctrl->RefId(), refID);
        if (type == IdentifierType::BeautyShop)
            return HaveEqualField(&Blueprint::BeautyShop::GroupID, ctrl->RefId(), refID);
        return ctrl->RefId() == refID;
    });
}

template<class Kind> Ref<Kind> BuildingManager::FindOfKind(Fn<bool(const Kind&)> fits) const {
    // As gives null for controllers of other kinds, which are skipped. Without a condition, the
    // first of the kind is returned.
    for (auto& [id, ctrl] : Ctrls)
        if (auto found = As<Kind>(ctrl); found && (!fits || fits(*found))) return found;
    return nullptr;
}

Ref<SlotBuildingController> BuildingManager::FindByType(Blueprint::SlotBuildingType buildingType) const {
    return FindOfKind<SlotBuildingController>([=](auto& slot) { return slot.Data->BuildingRef->Type == buildingType; });
}

Ref<WareHouseController> BuildingManager::FindWarehouse(Blueprint::StuffType stuffType) const {
    return FindOfKind<WareHouseController>([=](auto& store) { return store.Data->WareHouseRef->Type == stuffType; });
}

Ref<ShopController> BuildingManager::FindFurnitureShop() const {
    return FindOfKind<ShopController>(
        [](auto& shop) { return shop.Data->ShopRef->ShopType == Blueprint::ShopType::FurnitureShop; });
}

Ref<ShopController> BuildingManager::FindEquipmentShop() const {
    return FindOfKind<ShopController>(
        [](auto& shop) { return shop.Data->ShopRef->ShopType == Blueprint::ShopType::EquipmentShop; });
}

Ref<AquariumController> BuildingManager::FindAquarium() const { return FindOfKind<AquariumController>(); }
Ref<LaboratoryController> BuildingManager::FindLaboratory() const { return FindOfKind<LaboratoryController>(); }
Ref<BeautyShopController> BuildingManager::FindBeautyShop() const { return FindOfKind<BeautyShopController>(); }
Ref<HouseController> BuildingManager::FindHouse() const { return FindOfKind<HouseController>(); }
Ref<CraftShopController> BuildingManager::FindCraftShop() const { return FindOfKind<CraftShopController>(); }

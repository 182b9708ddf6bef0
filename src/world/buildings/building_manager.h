#pragma once
#include "world/buildings/building_controller.h"
#include "world/objects/controller_registry.h"

class AquariumController;
class BeautyShopController;
class CraftShopController;
class HouseController;
class LaboratoryController;
class ShopController;
class SlotBuildingController;
class WareHouseController;

// All kinds of buildings in the town on screen. The placeholder is a building that the player is still placing. Its ID
// has the number 0.
class BuildingManager final : public ManagerBase<BuildingManager, ControllerRegistry<InstanceID, BuildingController>> {
public:
    // Registers a controller for the building. If the ID is already known, returns the existing controller. If there is
    // a placeholder of the same kind that the player is no longer holding, reuses it and loads its new model.
    // Otherwise, creates a controller, but doesn't load it.
    Ref<BuildingController> Spawn(Ref<BuildingData> data);
    // Shows the building. Returns null if it is in another area of the town, or can't be loaded.
    Ref<BuildingController> Show(Ref<BuildingData> data);
    void ShowAll(IdentifierType kind); // shows all buildings of that kind in DataManager

    // Each shows a change of the building's data. Returns the controller, or null if the building isn't on screen.
    Ref<BuildingController> ShowConstructionStart(Ref<BuildingData> data); // raises its scaffold, with a sound
    Ref<BuildingController> Move(Ref<BuildingData> data);    // moves the building within, into or out of the area
    Ref<BuildingController> Rebuild(Ref<BuildingData> data); // shows the building's new table row, state or size

    // Each function returns the first match, or null.
    template<class Kind> Ref<Kind> FindAs(InstanceID id) const { return As<Kind>(Ctrls.GetOrNull(id)); }
    // Searches only buildings that have an Object. For shops and beauty shops, refID can be the ID of any grade.
    Ref<BuildingController> FindByRefID(IdentifierType type, int32_t refID) const;
    Ref<SlotBuildingController> FindByType(Blueprint::SlotBuildingType buildingType) const;
    Ref<WareHouseController> FindWarehouse(Blueprint::StuffType stuffType) const;
    Ref<ShopController> FindFurnitureShop() const;
    Ref<ShopController> FindEquipmentShop() const;
    Ref<AquariumController> FindAquarium() const;
    Ref<LaboratoryController> FindLaboratory() const;
    Ref<BeautyShopController> FindBeautyShop() const;
    Ref<HouseController> FindHouse() const;
    Ref<CraftShopController> FindCraftShop() const;

private:
    template<class Kind> Ref<Kind> FindOfKind(Fn<bool(const Kind&)> fits = nullptr) const;
};

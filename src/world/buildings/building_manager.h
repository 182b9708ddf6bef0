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

// The buildings of the town on screen, of all kinds. Number 0 of a kind is the one that the player is placing.
class BuildingManager final : public ManagerBase<BuildingManager, ControllerRegistry<InstanceID, BuildingController>> {
public:
    // Registers a controller of the data's kind, which is not loaded yet. The kind's placeholder, if there is one, becomes
    // it and is loaded anew. An id that is known already keeps its controller.
    Ref<BuildingController> Spawn(Ref<BuildingData> data);
    // Brings it on screen. Null for one of another area of the town, and for one that can't be built.
    Ref<BuildingController> Show(Ref<BuildingData> data);
    void ShowAll(IdentifierType kind); // that DataManager has

    // What the change jobs do once the model has changed. Each gives its controller, or null as Show does.
    Ref<BuildingController> BeginToBuild(Ref<BuildingData> data); // a new one: its scaffold rises, with a sound
    Ref<BuildingController> Move(Ref<BuildingData> data);         // within the area, into it or out of it
    Ref<BuildingController> Rebuild(Ref<BuildingData> data);      // it has another row or state, and maybe another size

    // Each gives the first that fits, or null.
    template<class Kind> Ref<Kind> FindAs(InstanceID id) const { return As<Kind>(Ctrls.GetOrNull(id)); }
    // Among those that have a holder. Any grade of a shop or beauty shop stands for all its grades.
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
    template<class Kind> Ref<Kind> FindKind(Fn<bool(const Kind&)> fits = nullptr) const;
};

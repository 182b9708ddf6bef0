/*
 * Turns a tap on a warehouse into its storage screen, showing the silo or the barn depending on
 * the warehouse's table row. Decide takes the tap in any town, and Run checks whose town it is.
 */
#include "actions/buildings/building_actions.h"
#include "features/storage/storage_widget.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "world/objects/identity.h"

// Opens the player's own barn or silo.
class WarehouseActionSelect final : public TargetActionBaseWithNew<WarehouseActionSelect> {
public:
    WarehouseActionSelect() : TargetActionBaseWithNew(ActionButtonID::WarehouseSelect) {}

    void Run() override {
        auto row = Row<Blueprint::WareHouse>(Context()->identity()->refID);
        // Plays for visitors too, so their tap gets a response although no screen opens.
        BuildingActions::PlayTouchVFX(*Context());
        if (row && DataManager::Instance().IsInMyTown())
            StorageWidget::OpenSiloOrBarn(row->Type == Blueprint::StuffType::Silo, /*startAsExpandView=*/false);
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::WareHouse) SetActionRunAsDefault();
    }
};
TARGET_ACTION(WarehouseActionSelect, 50)

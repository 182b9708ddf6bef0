#pragma once
#include "engine/ui/controls.h"
#include "features/storage/upgrade_materials.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows the capacity and the materials for the next grade of the silo or the barn, in front of the storage screen.
// Don't open it if there is no next grade. Missing materials can be bought with crystals, which also starts the
// upgrade. The barn is locked while a request is pending.
class StorageUpgradeWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Storage Upgrade Widget";
    bool isSeed = false; // true: the silo; false: the barn

    void OnClickCrystal();
    void OnClickUpgradeConfirm();
    void OnClickClose() override;

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnEndExpand() override { UpdateAvailability(); }

private:
    void UpdateAllMaterialItems();
    void UpdateAvailability();
    void OnMaterialsBought();

    Child<TWidgetTitle> title{"Child/Title"};
    Child<SpriteView> emblem{"Child/Emblem/Icon"}, picture{"Child/Capacity/Icon"};
    Child<TextLabel> from{"Child/Capacity/From"}, to{"Child/Capacity/To"};
    Child<UpgradeMaterials> materials{"Child/Req"};
    Child<SceneObject> upgradeButton{"Child/UpgradeBtn"};
    Child<PriceView> crystalButton{"Child/Crystal"};
    Ref<Blueprint::WareHouse> nextStorageRef;
};

/*
 * Registers samples that open the collection screens with fixed data. The two category samples
 * fill the clothing record first, because the screens read it when they open.
 */
#include "features/collections/all_category_widget.h"
#include "features/collections/equipment_category_widget.h"
#include "features/collections/equipment_preview_widget.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

// Records that the player has owned all clothes of the first set, and one of the second.
static void RecordSampleClothes() {
    // Replaces the entire clothing record, so whatever it held before is gone from the local data.
    auto record = DataManager::Instance().MyAvatar->ClothRecord = New<Orvo::ClothRecord>();
    record->ClothList = {10004, 10320, 10323, 10400, 10402, 10407, 10500, 10501};
}

SAMPLE("All Category Widget") {
    RecordSampleClothes();
    UIManager::Instance().ChangeToGUIView<AllCategoryWidget>(GUIViewOption::Default);
}

SAMPLE("Equipment Category Widget") {
    RecordSampleClothes();
    UIManager::Instance().ChangeToGUIView<EquipmentCategoryWidget>(GUIViewOption::Default);
}

SAMPLE("Equipment Preview Widget") {
    // The set must be assigned before the view updates, because the preview dereferences it to
    // find its outfits.
    WidgetManager::Instance().Show<EquipmentPreviewWidget>(
        [](auto screen) { screen->equipmentCategoryRef = Row<Blueprint::ClothCollection>(2); });
}

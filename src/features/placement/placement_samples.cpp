/*
 * Samples for the placing bars, the prop catalogue and the name plate editor. The helpers follow
 * the order the widgets need: a bar gets its target before its OK button is set, and the
 * catalogue's player data and tab are in place before it is shown. That data goes into the shared
 * DataManager.
 */
#include "features/placement/move_bars.h"
#include "features/placement/name_plate_widget.h"
#include "features/placement/prop_select_widget.h"
#include "protocol/artifact.h"
#include "protocol/lookup.h"
#include "state/avatar/avatar_money_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/name_plate_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static void ShowOutdoorBar(InstanceID target, MoveOutdoorOptions options) {
    auto bar = WidgetManager::Instance().Show<MoveOutdoorWidget>();
    bar->SetPlaceModeTarget(target, options);
    // Comes last because it sizes the background by the buttons that SetPlaceModeTarget has made
    // visible. If the object isn't placeable, the disabled OK button shows instead.
    bar->EnableOKButton(options.isPlaceable);
}

static void ShowIndoorBar(int64_t target, MoveIndoorOptions options) {
    auto bar = WidgetManager::Instance().Show<MoveIndoorWidget>();
    bar->SetPlaceModeTarget(target, options);
    bar->EnableOKButton(options.isPlaceable);
}

SAMPLE("MoveOutdoor Widget") {
    // A number other than 0 makes the target count as an object that already stands, so its store,
    // remove and move buttons can appear.
    ShowOutdoorBar({IdentifierType::FieldDeco, 1}, {.rotate = true, .isPlaceable = true, .isRemoveAll = true});
}

SAMPLE("MoveOutdoor Widget: no room") { ShowOutdoorBar({IdentifierType::Farm, 1}, {}); }

SAMPLE("MoveIndoor Widget") { ShowIndoorBar(1, {.hangalbe = true, .isPlaceable = true}); }

// Target 0 stands for a new object, so the button that stores a single object is hidden.
SAMPLE("MoveIndoor Widget: a new floor") { ShowIndoorBar(0, {.rotate = true, .isLinoleum = true}); }

// ---- the catalogue

static void ShowCatalogue(CatalogueTab tab) {
    auto& data = DataManager::Instance();
    data.MyAvatar->Level = 9;
    data.MyAvatar->Money->SetCoin(150);
    // At the default capacity no extra room has been bought, so an expansion costs just the first
    // price.
    data.MyAvatar->Facility->Capacity =
        BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FacilityStorageCapacityDefault);
    data.PropInfo->RefreshDataList();
    UIManager::Instance().SetTabIndex(UITabs::Props, int(tab));
    WidgetManager::Instance().Show<PropSelectWidget>();
}

static void AddSampleDecorations() {
    // Uses each row's sorting order as its count, which gives the cards differing numbers. Only
    // decorations with a level limit of 1 are added.
    for (auto [id, row] : Table<Blueprint::Artifact>())
        if (row->LevLimit == 1) DataManager::Instance().MyAvatar->Artifact->SetCount(id, row->SortingOrder);
}

SAMPLE("PropSelect Widget") { ShowCatalogue(CatalogueTab::ArtifactShop); }

SAMPLE("PropSelect Widget: animals") { ShowCatalogue(CatalogueTab::Ranch); }

SAMPLE("PropSelect Widget: empty storage") { ShowCatalogue(CatalogueTab::Deco); }

SAMPLE("PropSelect Widget: categories") {
    // The decorations must be in the storage before ShowCatalogue refreshes the list.
    AddSampleDecorations();
    ShowCatalogue(CatalogueTab::Deco);
    auto catalogue = WidgetManager::Instance().Get<PropSelectWidget>();
    // Opens the category choice by a simulated click, 0.1 seconds after the catalogue has been
    // shown.
    catalogue->After(
        0.1f, [catalogue] { catalogue->object->GetInChildren<CatalogueChooser>()->OnClickCategorySelect(); });
}

SAMPLE("NamePlate Widget") {
    auto plate = DataManager::Instance().NamePlates[1] = New<NamePlateData>();
    plate->ArtifactRef =
        FindRow<Blueprint::Artifact>([](auto& row) { return row.Type == Blueprint::ArtifactType::NamePlate; });
    // The widget reads `plate` as soon as it fills its view, so it is handed over in the callback
    // given to Show.
    WidgetManager::Instance().Show<NamePlateWidget>([plate](auto screen) { screen->plate = plate; });
}

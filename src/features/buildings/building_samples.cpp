/*
 * Registers samples that open the building popups and screens with prepared data. Each sets up
 * what its screen depends on, such as the player's level, the items owned or a building in the
 * shared data, and then opens the screen with a matching target. The helpers add the building and
 * return it, so that the number and row given to the screen agree with the stored data. Two
 * upgrade samples also press OK by themselves, to show what follows a confirmation.
 */
#include "core/game/server_clock.h"
#include "features/buildings/building_popups.h"
#include "features/buildings/building_upgrade_widget.h"
#include "features/buildings/house_locator_widget.h"
#include "features/buildings/underconstruction_widget.h"
#include "protocol/craft.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/identity.h"

namespace {
// The values are row IDs in the building tables. FurnitureShop has no value of its own and so
// becomes 601, the row after the broken shop.
enum SampleRow { Cottage = 101, BrokenFurnitureShop = 600, FurnitureShop, LaboratoryRow = 901, BrokenDock = 2009 };
constexpr int SampleBuildingNo = 1;

void ReachSampleLevel(int16_t level) { DataManager::Instance().MyAvatar->Level = level; }

Ref<ShopData> SampleShop(SampleRow row) {
    return DataManager::Instance()
        .AddShop(SampleBuildingNo)
        ->Set(SampleBuildingNo, row, /*townRefID=*/1, New<Orvo::GrPos>(), Blueprint::Direction::South);
}

Ptr<BuildingUpgradeWidget> ShowSampleUpgrade(Ref<BuildingData> building, SampleRow row) {
    // The callback gives the new screen its target: the type and number identify the stored
    // building, and `row` is its present grade.
    UIManager::Instance().ChangeToGUIView<BuildingUpgradeWidget>(GUIViewOption::Default,
        [=](auto screen) { screen->SetTargetInfo(building->BuildingId.Type, building->BuildingId.No, row); });
    // The screen is fetched from the manager after opening, so that a caller can go on to act on
    // it.
    return WidgetManager::Instance().Get<BuildingUpgradeWidget>();
}

Ref<HouseData> SampleHouse() {
    auto house = DataManager::Instance().AddHouse(SampleBuildingNo);
    return house->Set(SampleBuildingNo, Cottage, /*townRefID=*/1, New<Orvo::GrPos>(), Blueprint::Direction::South);
}

void ConfirmWhenOpen(Ptr<BuildingUpgradeWidget> screen) {
    // OK is pressed 0.05 seconds later instead of at once, which gives the screen time to open.
    screen->After(0.05f, [screen] { screen->OnClickOK(); });
}
}

SAMPLE("Building Upgrade Widget") {
    ReachSampleLevel(6);
    ShowSampleUpgrade(SampleHouse(), Cottage);
}

// This sample doesn't set a level, so what it shows depends on the level the player data already
// has.
SAMPLE("Building Upgrade Widget: too early") { ShowSampleUpgrade(SampleShop(FurnitureShop), FurnitureShop); }

SAMPLE("Building Upgrade Widget: materials") {
    ReachSampleLevel(6);
    SampleThings::SetOwnedCount(SampleThings::GoodsOf(SampleThings::Plank, 5));
    ConfirmWhenOpen(ShowSampleUpgrade(SampleHouse(), Cottage));
}

SAMPLE("Building Upgrade Widget: coins") {
    ReachSampleLevel(20);
    SampleThings::SetOwnedCount(TItem::Coins(9000));
    ConfirmWhenOpen(ShowSampleUpgrade(SampleShop(FurnitureShop), FurnitureShop));
}

SAMPLE("Building Open Widget") {
    ReachSampleLevel(7);
    // The result isn't needed, but the call is: OnClickOK looks the shop up in the shared data by
    // its type and number. The widget gets the broken row, 600, and finds the next grade itself.
    SampleShop(BrokenFurnitureShop);
    UIManager::Instance().ChangeToGUIView<BuildingOpenWidget>(GUIViewOption::HUD,
        [](auto screen) { screen->SetTargetInfo(SampleBuildingNo, BrokenFurnitureShop, IdentifierType::Shop); });
}

SAMPLE("Building Terms Widget") {
    // Unlike the open popup, this one expects the ID of the next grade, so it gets 601 and not the
    // broken shop's 600. It needs no stored building.
    UIManager::Instance().ChangeToGUIView<BuildingTermsWidget>(
        GUIViewOption::HUD, [](auto screen) { screen->SetTargetRef(FurnitureShop); });
}

SAMPLE("Building Repair Widget") {
    SampleThings::SetOwnedCount(TItem::Coins(9000));
    // The dock must be stored under the same number that the popup receives, because OnClickRepair
    // uses that number to find and lock it.
    DataManager::Instance().AddSlotBuilding(SampleBuildingNo)->Set(SampleBuildingNo, BrokenDock);
    UIManager::Instance().ChangeToGUIView<BuildingRepairWidget>(
        GUIViewOption::Default, [](auto screen) { screen->SetTargetInfo(SampleBuildingNo, BrokenDock); });
}

SAMPLE("UnderConstruction Widget") {
    ReachSampleLevel(12);
    SampleThings::SetOwnedCount(TItem::Crystals(20));
    auto laboratory = DataManager::Instance().AddLaboratory(LaboratoryRow);
    // The row ID serves as the building's number as well, matching the number it was added under.
    laboratory->Set(LaboratoryRow, LaboratoryRow, /*townRefID=*/1, New<Orvo::GrPos>(), Blueprint::Direction::South);
    // Construction ends 1 hour, 15 minutes and 30 seconds from now by the server's clock, so the
    // countdown has hours, minutes and seconds to show.
    laboratory->BuildAt = ServerClock->Now() + Minutes(75) + Seconds(30);
    auto identity = SampleThings::SpawnTargetInTown()->Add<Identity>();
    // The identity ties the spawned object to the stored laboratory. It's set before the widget
    // opens, because the widget receives it together with the finishing time.
    identity->Set(laboratory->BuildingId, LaboratoryRow);
    WidgetManager::Instance().Show<UnderconstructionWidget>(
        identity->object, [=](auto screen) { screen->SetBuildTimeData(identity, laboratory->BuildAt); });
}

SAMPLE("House Locator Widget") {
    // Called only to put a house into the shared data; the returned reference isn't needed.
    SampleHouse();
    WidgetManager::Instance().Show<HouseLocatorWidget>()->PointAt(nullptr, /*seconds=*/5);
}

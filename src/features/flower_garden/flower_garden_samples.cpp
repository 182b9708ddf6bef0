/*
 * Registers samples that open the flower screens with made-up data. Each one calls
 * PlantSampleGarden before it opens its screen, because the garden is passed on through the shared
 * DataManager and not as an argument.
 */
#include "core/game/server_clock.h"
#include "features/flower_garden/flower_open_widget.h"
#include "features/flower_garden/flower_upgrade_widget.h"
#include "features/flower_garden/flower_widget.h"
#include "protocol/farm.h"
#include "state/data_manager.h"
#include "state/town/town_flower_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
// The values run on from Daisy to Bluebell at 30204. The loop over the open seeds counts through
// them, so they must stay consecutive.
enum SampleFlower { Daisy = 30201, Tulip, Sunflower, Bluebell };

struct SampleGarden {
    int slots = 4, timeLevel = 1, inBloom = 2;
    SampleFlower lastOpen = Tulip;
};

void PlantSampleGarden(SampleGarden sample) {
    auto info = New<Orvo::FlowerInfo>();
    info->FlowerSlotRef = sample.slots;
    info->FlowerTimeRef = sample.timeLevel;
    auto garden = DataManager::Instance().NewTownflower(New<TownFlowerData>(info, nullptr, nullptr));
    for (int flower = Daisy; flower <= sample.lastOpen; ++flower) {
        garden->GetFlowerSeed(flower)->SeedOpen = true;
        // Tulip is left inactive, so that a garden shows an open seed in either state.
        garden->GetFlowerSeed(flower)->SeedActive = flower != Tulip;
    }
    // A partial delivery, to give the progress bar of a closed seed something to show.
    garden->GetFlowerSeed(Sunflower)->SupplyCount = 3;
    for (int no = 1; no <= sample.slots; ++no) {
        garden->FlowerSlots.push_back(New<Orvo::FlowerSlot>());
        // The first slots finished growing a minute ago, and the others need 12 more minutes. By
        // default, that makes two of each.
        garden->FlowerSlots.back()->GrowAt = ServerClock->Now() + Minutes(no <= sample.inBloom ? -1 : 12);
    }
    SampleThings::SetOwnedCount({TItemType::Stuff, Daisy, 14});
    SampleThings::SetOwnedCount({TItemType::Stuff, Sunflower, 6});
    SampleThings::SetOwnedCount(TItem::Crystals(25));
}
}

SAMPLE("Flower Widget") {
    PlantSampleGarden({});
    UIManager::Instance().ChangeToGUIView<FlowerWidget>(GUIViewOption::Default);
}

SAMPLE("Flower Widget: in full bloom") {
    // Matches the default of four slots, so none is still growing.
    PlantSampleGarden({.inBloom = 4, .lastOpen = Bluebell});
    UIManager::Instance().ChangeToGUIView<FlowerWidget>(GUIViewOption::Default);
}

SAMPLE("Flower Open Widget") {
    // Opens as few seeds as possible, since this screen lists only closed ones.
    PlantSampleGarden({.lastOpen = Daisy});
    WidgetManager::Instance().Show<FlowerOpenWidget>();
}

SAMPLE("Flower Upgrade Widget") {
    PlantSampleGarden({});
    WidgetManager::Instance().Show<FlowerUpgradeWidget>();
}

SAMPLE("Flower Upgrade Widget: at the top") {
    PlantSampleGarden({.slots = 8, .timeLevel = 4});
    WidgetManager::Instance().Show<FlowerUpgradeWidget>();
}

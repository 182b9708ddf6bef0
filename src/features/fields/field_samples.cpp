/*
 * Registers samples that open the field popups with made-up game data. Each one prepares the state
 * that its popup reads, if any, and then shows the popup through WidgetManager. The level and the
 * owned counts are written to the shared game data, not to a copy.
 */
#include "core/game/server_clock.h"
#include "features/fields/crop_info_widget.h"
#include "features/fields/crop_seed_confirm_widget.h"
#include "features/fields/crop_seed_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "world/objects/identity.h"
#include "world/production/farms/farm_manager.h"

static void ShowSampleSeeds(int level) {
    using namespace SampleThings;
    // OfferedSeeds compares this level with the limits of the seeds, so it must be set before the
    // bar is shown.
    DataManager::Instance().MyAvatar->Level = level;
    SetOwnedCount(GoodsOf(Wheat, 24));
    SetOwnedCount(GoodsOf(Carrot, 3));
    WidgetManager::Instance().Show<CropSeedWidget>(SpawnTargetInTown());
}

SAMPLE("Crop Seed Widget") { ShowSampleSeeds(/*level=*/9); }

SAMPLE("Crop Seed Widget: a new player") { ShowSampleSeeds(/*level=*/1); }

SAMPLE("Crop Info Widget") {
    constexpr int32_t PlotRef = 1009;
    auto data = New<FarmData>();
    data->Set(/*farmID=*/0, PlotRef, /*townRef=*/1);
    // The end time is 12 minutes and 34 seconds from now.
    data->SetCrop(SampleThings::Strawberry, ServerClock->Now() + Seconds(754));
    auto plot = SampleThings::SpawnTargetInTown();
    // Gives the target the ID of the spawned farm, which links the plot to the crop data above.
    plot->GetOrAdd<Identity>()->Set(FarmManager::Instance().Spawn(data)->ID(), 0);
    SampleThings::SetOwnedCount(TItem::Crystals(20));
    WidgetManager::Instance().Show<CropInfoWidget>(plot);
}

SAMPLE("Crop Seed Confirm Widget") {
    WidgetManager::Instance().Show<CropSeedConfirmWidget>(
        [](auto question) { question->items = {SampleThings::Wheat, SampleThings::Corn}; });
}

/*
 * Registers two samples of the collecting screen, one with a running booster and one with tickets
 * to start it. Each prepares the player's data first and opens the screen last, because the screen
 * reads that data while it sets itself up. Both use the same silo and the same eighteen plots.
 */
#include "core/game/server_clock.h"
#include "features/multi_collect/multi_collect_widget.h"
#include "protocol/craft.h"
#include "protocol/farm.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/events/multi_collect_data.h"
#include "state/production/farm_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

static constexpr auto SampleKind = Blueprint::MultiCollectType::FarmCrop;

// Opens the screen with more ripe crops than the silo has room for.
static void OpenSampleHarvest() {
    using namespace SampleThings;
    auto& data = DataManager::Instance();
    data.MyAvatar->Seed->SetCapacity(100);
    // This leaves room for 30, so the screen can't select everything and the alert for a full silo
    // can be tried.
    data.MyAvatar->Seed->SetTotalCount(70);
    for (int number = 1; number <= 18; ++number) {
        auto farm = data.Farms[number] = New<FarmData>();
        farm->FarmID = number;
        // Plots 1 to 11 get wheat, 12 to 16 corn, and 17 and 18 carrots. Eleven products don't fit
        // in the 8 cells of a row, so wheat takes two rows.
        farm->SetCrop(number <= 11 ? Wheat : number <= 16 ? Corn : Carrot, ServerClock->Now() - Minutes(1));
    }
    UIManager::Instance().ChangeToGUIView<MultiCollectWidget>(
        GUIViewOption::Default, [](auto screen) { screen->collectType = SampleKind; });
}

SAMPLE("MultiCollect Widget") {
    DataManager::Instance().MyAvatar->MultiCollects->Set(SampleKind, ServerClock->Now() + Minutes(42));
    OpenSampleHarvest();
}

SAMPLE("MultiCollect Widget: before a ticket") {
    auto booster = FindRow<Blueprint::MultiCollect>([](auto& row) { return row.Type == SampleKind; });
    SampleThings::SetOwnedCount({TItemType::Ticket, booster->Ticket, 2});
    OpenSampleHarvest();
}

/*
 * Opens the widgets for reeling in a fish, with fixed values in the gauges.
 */
#include "features/fishing/pond_contest/pond_fishing_hp_widget.h"
#include "features/fishing/pond_contest/pond_fishing_reel_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Pond Fishing Reel Widget") { WidgetManager::Instance().Show<PondFishingReelWidget>(); }

SAMPLE("Pond Fishing HP Widget") {
    auto gauges = WidgetManager::Instance().Show<PondFishingHPWidget>();
    // The bar shows 1 - 0.4 = 0.6, as it fills while the fish tires.
    gauges->FillHP(0.4f);
    gauges->FillTension(55);
    gauges->SetFishResist(true);
}

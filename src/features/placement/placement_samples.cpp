#include "features/placement/move_bars.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

static void ShowOutdoorBar(InstanceID target, MoveOutdoorOptions options) {
    auto bar = WidgetManager::Instance().Show<MoveOutdoorWidget>();
    bar->SetPlaceModeTarget(target, options);
    bar->EnableOKButton(options.isPlaceable);
}

static void ShowIndoorBar(int64_t target, MoveIndoorOptions options) {
    auto bar = WidgetManager::Instance().Show<MoveIndoorWidget>();
    bar->SetPlaceModeTarget(target, options);
    bar->EnableOKButton(options.isPlaceable);
}

SAMPLE("MoveOutdoor Widget") {
    ShowOutdoorBar({IdentifierType::FieldDeco, 1}, {.rotate = true, .isPlaceable = true, .isRemoveAll = true});
}

SAMPLE("MoveOutdoor Widget: no room") { ShowOutdoorBar({IdentifierType::Farm, 1}, {}); }

SAMPLE("MoveIndoor Widget") { ShowIndoorBar(1, {.hangalbe = true, .isPlaceable = true}); }

SAMPLE("MoveIndoor Widget: a new floor") { ShowIndoorBar(0, {.rotate = true, .isLinoleum = true}); }

/*
 * Opens the achievement poster with sample data, and the screenshot viewfinder. Both take pictures
 * through GameManager->Tools, so each sample first makes sure that the tools exist.
 */
#include "core/game/game_manager.h"
#include "engine/object/template.h"
#include "features/screenshot/exciting_shot_widget.h"
#include "features/screenshot/screen_shot_widget.h"
#include "platform/in_game_tools.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static void EnsureSampleCamera() {
    // Existing tools are kept, so opening several samples creates them once.
    if (!GameManager->Tools) GameManager->Tools = Instantiate(LoadTemplate("In-Game Tools"))->Get<InGameTools>();
}

static void ShowSamplePoster(ExcitingShotType type) {
    constexpr int Farmhouse = 102;
    EnsureSampleCamera();
    // The poster reads the name and the house from the shared avatar, so they are set there and
    // not in the callback below. The house matters only for HouseUpgrade, the size only for the
    // barn and the silo.
    DataManager::Instance().MyAvatar->Nickname = "Maple";
    DataManager::Instance().MyAvatar->HouseInteriorRef = Farmhouse;
    UIManager::Instance().ChangeToGUIView<ExcitingShotWidget>(GUIViewOption::Default, [type](auto poster) {
        poster->excitingType = type;
        poster->upgradeSize = 200;
    });
}

SAMPLE("Exciting Shot Widget") { ShowSamplePoster(ExcitingShotType::BarnUpgrade); }
SAMPLE("Exciting Shot Widget: silo") { ShowSamplePoster(ExcitingShotType::GranaryUpgrade); }
SAMPLE("Exciting Shot Widget: house") { ShowSamplePoster(ExcitingShotType::HouseUpgrade); }
SAMPLE("Exciting Shot Widget: pond") { ShowSamplePoster(ExcitingShotType::PondFishing); }

SAMPLE("Screen Shot Widget") {
    EnsureSampleCamera();
    WidgetManager::Instance().Show<ScreenShotWidget>();
}

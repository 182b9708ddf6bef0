#include "core/game/game_manager.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/main_hud/welcome_widget.h"
#include "state/session/connection_info.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Main HUD") { WidgetManager::Instance().Show<MainHUDWidget>(); }

SAMPLE("Welcome Widget") {
    GameManager->Connection->ShardName = "Meadow";
    WidgetManager::Instance().Show<WelcomeWidget>();
}

#include "features/main_hud/main_hud_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Main HUD Widget") { WidgetManager::Instance().Show<MainHUDWidget>(); }

#include "features/rankings/fame_info_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Fame Info Widget") { WidgetManager::Instance().Show<FameInfoWidget>(); }

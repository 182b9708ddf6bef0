#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Gallery") { WidgetManager::Instance().Show("Gallery"); }

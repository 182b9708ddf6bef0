#include "ui/framework/samples/sample.h"
#include "ui/framework/tooltips/tooltips.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Tooltip Storage Item") { WidgetManager::Instance().Show<TooltipStorageItem>(); }

SAMPLE("Tooltip Prop Action") { WidgetManager::Instance().Show<TooltipPropAction>(); }

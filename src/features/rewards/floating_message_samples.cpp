/*
 * Registers a sample that raises an Info alert through WidgetManager.
 */
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Floating Message") { WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_StorageFull"); }

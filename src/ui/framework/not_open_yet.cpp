/*
 * Treats a screen as lacking when its template doesn't load. Refuses builds on Lacks, so a lacking
 * screen is logged first and then the player gets the alert.
 */
#include "ui/framework/not_open_yet.h"
#include "engine/object/template.h"
#include "foundation/log/not_built.h"
#include "ui/framework/widget_manager.h"

namespace NotOpenYet {
void Alert() { WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NotOpenYet"); }

bool Lacks(const std::string& widgetID) {
    if (LoadTemplate(widgetID)) return false;
    NotBuilt("the screen " + widgetID);
    return true;
}

bool Refuses(const std::string& widgetID) {
    if (!Lacks(widgetID)) return false;
    Alert();
    return true;
}
}

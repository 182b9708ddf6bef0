/*
 * Looks up a screen by its ID and sends it a method by name.
 */
#include "ui/framework/screen_messages.h"
#include "ui/framework/widget_manager.h"

bool TellScreen(const std::string& id, std::string_view method, const Arg& argument) {
    auto screen = WidgetManager::Instance().Find(id);
    if (!screen) return false;
    // The result only tells that the screen was found, not that the method worked.
    screen->SendRequired(method, argument);
    return true;
}

void RefreshScreen(const std::string& id, std::string_view method) {
    WidgetManager::Instance().TryWith<WidgetBaseEx>(id, [=](auto screen) { screen->object->SendRequired(method, {}); });
}

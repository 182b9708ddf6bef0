/*
 * Writes one text to two labels, a title and its shadow, either directly or through a
 * TLocalizedString on each, which is added if there is none.
 */
#include "ui/framework/labels/widget_title.h"
#include "engine/object/component_type.h"
#include "ui/framework/labels/t_localized_string.h"

COMPONENT(WidgetTitle, Component)

void WidgetTitle::Start() {
    Component::Start();
    widgetTitle->effectDistance = {1.5f, 1.5f};
    widgetTitle->spacing.x = 1;
    shadowTitle->spacing.x = 1;
}

void WidgetTitle::SetLocalizedString(const std::string& stringID) {
    for (auto& label : {widgetTitle, shadowTitle}) {
        auto localized = label->GetOrAdd<TLocalizedString>();
        // Must come before UpdateString, which looks up the ID stored here.
        localized->stringID = stringID;
        localized->UpdateString();
    }
}

void WidgetTitle::SetString(const std::string& stringValue) {
    widgetTitle->text = stringValue;
    shadowTitle->text = stringValue;
}

/*
 * A press opens the tooltip widget for this object; the release hides that widget by its Id,
 * whichever object had opened it.
 */
#include "features/guild/race/race_hint.h"
#include "engine/object/component_type.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"

COMPONENT(RaceHint, Component, (textID), (OnPress))

void RaceHint::OnPress(bool down) {
    constexpr float seconds = 2;
    if (down)
        WidgetManager::Instance().Show<TooltipMessage>()->UpdateView(textID, object, seconds);
    else
        WidgetManager::Instance().Hide(TooltipMessage::Id);
}

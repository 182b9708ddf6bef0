/*
 * Shows either the On or the Off part of a tab. The button is the Off part, so the current tab
 * hides its own button.
 */
#include "ui/framework/buttons/tab_button.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"

COMPONENT(TabButton, Component)

void TabButton::SetCurrent(bool current) {
    on->SetActive(current);
    off->SetActive(!current);
}

void TabButton::SetText(const std::string& text) { onText->text = offText->text = text; }

void TabButton::SetBadge(int number) {
    badge->SetActive(number > 0);
    count->text = ToNumberString(number);
}

/*
 * Shows a tab as current or not, with a badge only while something is unread.
 */
#include "ui/framework/components/tab_button.h"
#include "engine/object/component_type.h"
#include "foundation/number_extensions.h"

COMPONENT(TabButton, Component)

void TabButton::Show(bool current, int unread) {
    on->SetActive(current);
    off->SetActive(!current);
    badge->SetActive(unread > 0);
    count->text = ToNumberString(unread);
}

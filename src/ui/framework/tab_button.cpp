/*
 * Switches a tab between its two looks and shows the unread count on a badge, which is hidden at
 * zero.
 */
#include "ui/framework/tab_button.h"
#include "engine/object/component_type.h"
#include "foundation/string_util.h"

COMPONENT(TabButton, Component)

void TabButton::Show(bool current, int unread) {
    on->SetActive(current);
    off->SetActive(!current);
    badge->SetActive(unread > 0);
    count->text = StringUtil::ToNumberString(unread);
}

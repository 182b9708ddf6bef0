#include "ui/framework/buttons/tab_button.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"

COMPONENT(TabButton, Component)

void TabButton::Show(bool current, int unread) {
    on->SetActive(current);
    off->SetActive(!current);
    badge->SetActive(unread > 0);
    count->text = ToNumberString(unread);
}

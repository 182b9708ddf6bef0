/*
 * Finds and closes the small windows around the HUD. A tip is recognised by its object name, so an
 * active widget counts as one if its name starts with "Hudtip".
 */
#include "ui/states/screens/hud_tips.h"
#include "ui/framework/widget_manager.h"

namespace Screens {
static constexpr char OneToOneNotice[] = "OneToOneNoti Widget";

static std::vector<Ptr<SceneObject>> ActiveHudTips() {
    auto widgets = WidgetManager::Instance().ToEnumerable();
    std::erase_if(widgets, [](auto& widget) { return !widget->ActiveSelf() || !widget->name.starts_with("Hudtip"); });
    return widgets;
}

bool IsActiveHudTips() { return !ActiveHudTips().empty(); }

void HideHudTips() {
    // The tips are in a list of their own, so hiding them can't disturb this loop.
    for (auto& tip : ActiveHudTips()) WidgetManager::Instance().Hide(tip->Get<WidgetBase>()->ID);
}

bool IsActiveModelessPopup() { return WidgetManager::Instance().IsActive(OneToOneNotice); }

void HideAllModelessPopups() { WidgetManager::Instance().Hide(OneToOneNotice); }
}

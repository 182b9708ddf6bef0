#include "ui/framework/popups/t_quick_popup.h"
#include "engine/object/component_type.h"
#include "engine/ui/layer_panel.h"
#include "foundation/go_action.h"
#include "foundation/transform_extensions.h"
#include "ui/framework/popups/popup_base_tooltip.h"
#include "ui/framework/popups/popup_base_type0.h"
#include "ui/framework/popups/popup_base_type1.h"
#include "ui/framework/widget_manager.h"

COMPONENT(
    TQuickPopup, Component, (popupBase, viewTransform, useBackscreen, hideOnTouchBackscreen, transparentBackscreen))

Ptr<WidgetBaseEx> TQuickPopup::MakePopup() {
    switch (popupBase) {
    case PopupBaseType::Type0: return GetOrAdd<PopupBaseType0>();
    case PopupBaseType::Type1: return GetOrAdd<PopupBaseType1>();
    default: return GetOrAdd<PopupBaseTooltip>();
    }
}

// Returns the path of the popup's view. The view can't be the popup's own object, because the popup deactivates it. If
// it is, or if there is no view, the children move into a new object.
std::string TQuickPopup::GetOrCreateViewPath() {
    if (!viewTransform || viewTransform == object) {
        auto parts = ToEnumerable(object);
        viewTransform = SceneObject::Create("View", object);
        for (auto& part : parts) part->SetParent(viewTransform);
    }
    return viewTransform->Path().substr(object->Path().size() + 1);
}

void TQuickPopup::Awake() {
    Component::Awake();
    popup = MakePopup();
    popup->view = GetOrCreateViewPath();
}

void TQuickPopup::OnEnable() {
    Component::OnEnable();
    popup->Show();
    auto panel = Get<LayerPanel>();
    if (!useBackscreen || !panel) return;
    Action<> onTouch;
    if (hideOnTouchBackscreen) onTouch = GOAction<>::New(object)->OnLive([SELF] { SetActive(false); })->ToAction();
    WidgetManager::Instance().ShowBackscreen(panel, onTouch, !transparentBackscreen);
}

void TQuickPopup::OnDisable() {
    Component::OnDisable();
    if (popup) popup->ForceHide();
    if (auto panel = Get<LayerPanel>(); useBackscreen && panel) WidgetManager::Instance().HideBackscreen(panel);
}

#include "ui/framework/overlays/backscreen.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/touch_box.h"
#include <algorithm>

COMPONENT(Backscreen, WidgetBase, (), (OnClick))

void Backscreen::ShowFor(Ptr<LayerPanel> widgetPanel, Action<> onTouch, bool dimBackground) {
    popups.push_back({widgetPanel, std::move(onTouch), dimBackground});
    panel->depth = widgetPanel->depth - 1;
    Apply();
    Show();
}

void Backscreen::ShowAlone(int depth, Action<> onTouch, bool dimBackground) {
    ShowFor(panel, std::move(onTouch), dimBackground);
    panel->depth = depth;
}

void Backscreen::HideFor(Ptr<LayerPanel> widgetPanel) {
    if (!std::erase_if(popups, [&](auto& user) { return user.panel == widgetPanel; })) return;
    if (!popups.empty()) return Apply();
    touchBox->SetEnabled(false); // so that the next tap needn't wait until the backscreen has faded
    Hide();
}

void Backscreen::Apply() {
    bool dims = std::ranges::any_of(popups, &Popup::dims);
    backscreen->SetEnabled(dims);
    touchBox->SetEnabled(dims || popups.back().onTouch);
    touchBox->backdrop = dims ? TouchBox::Backdrop::Dim : TouchBox::Backdrop::Clear;
}

// Fades in from the current alpha: the backscreen may still be fading out, or one popup may have replaced another.
void Backscreen::OnShow() {
    WidgetBase::OnShow();
    Tween::Cancel(tweenID);
    tweenID = Tween::Alpha(object, 1, 0.7f, TweenType::easeOutQuad);
}

bool Backscreen::OnHide() {
    if (!backscreen->Enabled()) return true;
    Tween::Cancel(tweenID);
    tweenID = Tween::Alpha(object, 0, 0.5f, TweenType::easeOutQuad, [SELF] {
        if (popups.empty()) ForceHide(); // a popup may have opened in the same frame
    });
    return false;
}

void Backscreen::OnClick() {
    if (!popups.empty()) Call(popups.back().onTouch);
}

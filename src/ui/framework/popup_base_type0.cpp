/*
 * Fades the panel in while the view scales to expandScale, and only fades it out on closing. The
 * scale tween reports the end of opening, the fade-out the end of closing.
 */
#include "ui/framework/popup_base_type0.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"

COMPONENT(PopupBaseType0, WidgetBaseEx, (shrinkScale, expandScale, shrinkDuration, expandDuration))

void PopupBaseType0::OnSetupViewTransform() {
    PoseForExpand();
    panel = Get<LayerPanel>();
    // Keeps the view invisible until PlayExpand raises the alpha. Both fades use `panel`, so it
    // must be set here first.
    panel->alpha = 0;
}

void PopupBaseType0::PlayExpand() {
    Tween::Value(object, 0, 1, expandDuration, TweenType::easeOutExpo, [SELF](float v) { panel->alpha = v; });
    Tween::Scale(viewTransform, expandScale, expandDuration, TweenType::easeOutCubic, [SELF] { OnExpanded(); });
}

int PopupBaseType0::PlayShrink() {
    return Tween::Value(
        object, 1, 0, shrinkDuration, TweenType::easeInCubic, [SELF](float v) { panel->alpha = v; },
        [SELF] { OnShrinked(); });
}

/*
 * Grows the view to its full size along a loaded animation curve; closing has no animation and
 * finishes within the call.
 */
#include "ui/framework/popups/popup_base_tooltip.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "ui/framework/effects/t_animation_curve.h"

COMPONENT(PopupBaseTooltip, WidgetBaseEx, (expandDuration))

void PopupBaseTooltip::OnSetupViewTransform() {
    expandCurve = TAnimationCurve::Load("TooltipExpandScale");
    // Sampled at 0 so that the first pose matches the start of the curve. PoseForExpand has to
    // come after initialScale is set.
    float first = expandCurve->Evaluate(0);
    initialScale = {first, first, first};
    PoseForExpand();
}

void PopupBaseTooltip::PlayExpand() {
    Tween::Scale(viewTransform, {1, 1, 1}, expandDuration, expandCurve, [SELF] { OnExpanded(); });
}

int PopupBaseTooltip::PlayShrink() {
    // Called directly, because there is no tween whose end could report it.
    OnShrinked();
    return 0;
}

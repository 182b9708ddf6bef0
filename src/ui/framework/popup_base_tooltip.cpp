/*
 * Opens the view by scaling it to full size along a curve, and closes it at once without an
 * animation.
 */
#include "ui/framework/popup_base_tooltip.h"
#include "engine/animation/curve.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"

COMPONENT(PopupBaseTooltip, WidgetBaseEx, (expandDuration))

void PopupBaseTooltip::OnSetupViewTransform() {
    expandCurve = Curve::Load("TooltipExpandScale");
    // The starting scale is the curve's value at 0, and is set before PoseForExpand poses the
    // view.
    float first = expandCurve->Evaluate(0);
    initialScale = {first, first, first};
    PoseForExpand();
}

void PopupBaseTooltip::PlayExpand() {
    Tween::Scale(viewTransform, {1, 1, 1}, expandDuration, expandCurve, [SELF] { OnExpanded(); });
}

int PopupBaseTooltip::PlayShrink() {
    // No tween runs here, so the end of shrinking is reported directly.
    OnShrinked();
    return 0;
}

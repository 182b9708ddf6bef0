/*
 * Scales the view along one curve for opening and another for closing, both loaded by name.
 */
#include "ui/framework/popups/popup_base_type1.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "ui/framework/effects/t_animation_curve.h"

COMPONENT(PopupBaseType1, WidgetBaseEx, (expandDuration, shrinkDuration))

void PopupBaseType1::OnSetupViewTransform() {
    expandCurve = TAnimationCurve::Load("PopupExpandScale");
    shrinkCurve = TAnimationCurve::Load("PopupShrinkScale");
    // The curve's start becomes the waiting scale, so the curve must be loaded before
    // PoseForExpand runs.
    float first = expandCurve->Evaluate(0);
    initialScale = {first, first, first};
    PoseForExpand();
}

void PopupBaseType1::PoseForExpand() { viewTransform->scale = initialScale; }

void PopupBaseType1::PlayExpand() {
    Tween::Scale(viewTransform, {1, 1, 1}, expandDuration, expandCurve, [SELF] { OnExpanded(); });
}

int PopupBaseType1::PlayShrink() {
    // Each value is used directly as the scale: 0.5 halves the view on all axes.
    return Tween::Value(
        object, 0, 1, shrinkDuration, shrinkCurve, [SELF](float v) { viewTransform->scale = {v, v, v}; },
        [SELF] { OnShrinked(); });
}

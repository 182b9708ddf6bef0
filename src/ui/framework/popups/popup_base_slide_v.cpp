/*
 * Slides the view vertically by tweening a part of the way, where 0 is hidden and 1 is in place.
 * PlaceAtPart turns that part into a position for the pose and for both tweens.
 */
#include "ui/framework/popups/popup_base_slide_v.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "ui/framework/effects/t_animation_curve.h"
#include "ui/framework/widget_manager.h"

COMPONENT(PopupBaseSlideV, WidgetBaseEx, (expandDuration, shrinkDuration))

void PopupBaseSlideV::OnSetupViewTransform() {
    expandCurve = TAnimationCurve::Load("PopupExpandSlideV");
    shrinkCurve = TAnimationCurve::Load("PopupShrinkSlideV");
    heightRange = float(WidgetManager::Instance().GetWidth()); // enough to hide the view on every screen
    // Uses heightRange, so a subclass that changes the range afterwards must pose the view again.
    PoseForExpand();
}

// With a range of 380, part 0 gives y = -380, below the final place, and part 1 gives 0.
void PopupBaseSlideV::PlaceAtPart(float part) { viewTransform->position = {0, heightRange * (part - 1), 0}; }

void PopupBaseSlideV::PlayExpand() {
    Tween::Value(
        object, 0, 1, expandDuration, expandCurve, [SELF](float part) { PlaceAtPart(part); }, [SELF] { OnExpanded(); });
}

int PopupBaseSlideV::PlayShrink() {
    // Also runs from 0 to 1: the way back comes from shrinkCurve, which has to end at 0 to hide
    // the view.
    return Tween::Value(
        object, 0, 1, shrinkDuration, shrinkCurve, [SELF](float part) { PlaceAtPart(part); }, [SELF] { OnShrinked(); });
}

/*
 * Moves the view sideways between its hidden position and slideToX, and reports the end of each
 * tween to the base class.
 */
#include "ui/framework/popups/popup_base_slide_h.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "ui/framework/gui_util.h"

COMPONENT(PopupBaseSlideH, WidgetBaseEx, (expandDuration, shrinkDuration, slideFromX, slideToX))

float PopupBaseSlideH::HiddenX() const {
    auto inset = [&](Pivot side) { return int(GUIUtil::GetPixelOffsetOfSafeArea(object, side).x); };
    // The sign of slideFromX chooses the side, and 0 counts as right. With an offset of 40, -800
    // becomes -760 and 800 becomes 760.
    return float(slideFromX < 0 ? slideFromX + inset(Pivot::Left) : slideFromX - inset(Pivot::Right));
}

void PopupBaseSlideH::OnSetupViewTransform() { viewTransform->position = {HiddenX(), 0, 0}; }

void PopupBaseSlideH::PlayExpand() {
    Tween::MoveX(viewTransform, float(slideToX), expandDuration, {}, [SELF] { OnExpanded(); });
}

int PopupBaseSlideH::PlayShrink() {
    // Calculates the hidden position again, so a safe area that changed while the panel was open
    // is respected.
    return Tween::MoveX(viewTransform, HiddenX(), shrinkDuration, {}, [SELF] { OnShrinked(); });
}

/*
 * Slides a notice in from above, and starts the countdown to hiding it when the view is updated.
 */
#include "ui/framework/popups/notice2_widget.h"
#include "engine/object/component_type.h"

COMPONENT(Notice2Widget, PopupBaseSlideV)

void Notice2Widget::SetNoticeString(const std::string& text) { info->text = text; }

void Notice2Widget::OnSetupViewTransform() {
    PopupBaseSlideV::OnSetupViewTransform();
    // The base has posed the view with its own range, so it is posed again: y = -200 * (0 - 1) =
    // 200, above its final place.
    heightRange = -200;
    PoseForExpand();
}

void Notice2Widget::OnUpdateView() {
    PopupBaseSlideV::OnUpdateView();
    After(5, [SELF] { Hide(); }); // a later notice doesn't restart this countdown
}

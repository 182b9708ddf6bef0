/*
 * Keeps the direction of the first horizontal overscroll as Left or Right until the overscroll
 * shrinks to one unit or less, or the spring is disabled.
 */
#include "ui/framework/lists/ui_reuse_scroll_view.h"
#include "engine/object/component_type.h"
#include <cmath>

COMPONENT(UIReuseScrollView, ScrollView)
COMPONENT(UIReuseDragScrollView, DragRelay)

void UIReuseScrollView::DisableSpring() {
    ScrollView::DisableSpring();
    mSpringDirection = None;
}

void UIReuseScrollView::OnOverscroll(Vec3 outside) {
    if (!CanMove(true)) return;
    if (std::abs(outside.x) <= 1)
        mSpringDirection = None;
    else if (mSpringDirection == None)
        mSpringDirection = outside.x >= 0 ? Right : Left;
}

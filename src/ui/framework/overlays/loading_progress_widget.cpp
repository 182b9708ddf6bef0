/*
 * Steps through numbered sprites in a cycle, driven by a real-time routine or by outside calls to
 * Next.
 */
#include "ui/framework/overlays/loading_progress_widget.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"

COMPONENT(LoadingProgressWidget, WidgetBase, (framesPerSecond), (Next))

void LoadingProgressWidget::Start() {
    WidgetBase::Start();
    sprite = object->GetInChildren<SpriteView>();
    if (framesPerSecond > 0) StartRoutine(Spin());
}

Routine LoadingProgressWidget::Spin() {
    while (true) {
        YIELD(WaitForRealSeconds(1 / framesPerSecond));
        Next();
    }
}

void LoadingProgressWidget::Next() {
    constexpr int Frames = 12;
    if (!sprite) return;
    count = (count + 1) % Frames;
    // The count runs from 0 to 11 but the names from 01 to 12: after loadingIcon_12 the count
    // wraps to 0, which gives loadingIcon_01.
    sprite->spriteName = Format("loadingIcon_{0:00}", count + 1);
}

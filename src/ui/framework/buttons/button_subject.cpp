/*
 * Makes buttons ignore a second tap after their subject has changed from one nonzero ID to
 * another.
 */
#include "ui/framework/buttons/button_subject.h"
#include "engine/ui/ui_touches.h"

namespace ButtonSubject {
void IgnoreTapsIfChanged(int64_t last, int64_t next, std::initializer_list<Ptr<SceneObject>> buttons) {
    if (last == 0 || next == 0 || last == next) return;
    for (auto& button : buttons) UITouches->IgnoreSecondTap(button);
}
}

/*
 * Counts Show and Hide calls so that overlapping users share one cover, which fades in on the
 * first Show and fades out when the count is back at zero.
 */
#include "ui/framework/overlays/backscreen_empty.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(BackscreenEmpty, WidgetBase, (), (OnClickEmpty, OnNavigateBack))

void BackscreenEmpty::Show() {
    if (showCount++ == 0) WidgetBase::Show();
}

void BackscreenEmpty::Hide() {
    // An extra Hide leaves the count at 0. At -1, the next Show wouldn't open the cover.
    showCount = std::max(showCount - 1, 0);
    if (showCount == 0) WidgetBase::Hide();
}

void BackscreenEmpty::OnShow() {
    WidgetBase::OnShow();
    Tween::Cancel(tweenID);
    tweenID = Tween::Alpha(object, 1, 1, TweenType::easeOutQuad);
}

bool BackscreenEmpty::OnHide() {
    Tween::Cancel(tweenID);
    tweenID = Tween::Alpha(object, 0, 0.3f, TweenType::easeOutQuad, [SELF] {
        if (showCount == 0) ForceHide(); // a popup may have opened in the same frame
    });
    return false;
}

void BackscreenEmpty::OnClickEmpty() {
    auto& ui = UIManager::Instance();
    if (showCount > 0 && !ui.IsCinematicMode() && !ui.IsTutorialMode()) ui.DeselectObject();
}

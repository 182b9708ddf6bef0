/*
 * Pops a badge in and out by scaling its object. Both directions share tweenID and cancel the
 * running tween first, and isShrinking tells a badge on its way out from one that stays.
 */
#include "features/main_hud/hud_badge.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"

COMPONENT(HUDBadge, Component)

static constexpr float BadgePopSeconds = 0.3f;

void HUDBadge::ExpandNewIcon(int count) {
    // The comparison is with the last positive count, even across a shrink: after 5, a 3 doesn't
    // pulse but is stored, so a later 4 does.
    if (count > shownCount) StartNewAnimation();
    if (count > 0) {
        shownCount = count;
        text->text = ToNumberString(count);
    }
    if (object->ActiveSelf() && !isShrinking) return;
    // A badge caught while shrinking grows on from its current scale; a hidden one starts from
    // zero.
    if (!std::exchange(isShrinking, false)) object->scale = {};
    SetActive(true);
    Tween::Cancel(tweenID);
    tweenID = Tween::Scale(object, {1, 1, 1}, BadgePopSeconds, TweenType::easeOutBack);
}

void HUDBadge::ShrinkNewIcon() {
    if (!object->ActiveSelf() || isShrinking) return;
    isShrinking = true;
    Tween::Cancel(tweenID);
    tweenID = Tween::Scale(object, {}, BadgePopSeconds, TweenType::easeInBack, [SELF] {
        isShrinking = false;
        SetActive(false);
    });
}

void HUDBadge::StopNewAnimation() {
    throb->SetEnabled(false);
    throb->ResetToBeginning();
}

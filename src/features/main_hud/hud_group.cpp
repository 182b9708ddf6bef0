/*
 * Pins a parent object to a side of the safe area and slides groups between their place at 0,0 and
 * a point off the screen. A group's position is the only record of how far it has slid, so each
 * new slide derives its duration from it and can take over halfway.
 */
#include "features/main_hud/hud_group.h"
#include "engine/object/component_type.h"
#include "engine/render/screen.h"
#include "engine/tween/tween.h"
#include "ui/framework/gui_util.h"

COMPONENT(HUDEdge, Component, (side))
COMPONENT(HUDGroup, Component, (side, shrinkPosition, expandTime, shrinkTime))

void HUDEdge::AfterUpdate() {
    Vec2 screen{float(Screen->width), float(Screen->height)};
    if (std::exchange(placedFor, screen) == screen) return;
    Vec3 share = PivotOffset(side);
    // Turns a share from 0 to 1 into an offset from the center: 0 gives minus half the screen, 0.5
    // gives 0 and 1 gives plus half.
    Vec2 edge{
        (2 * share.x - 1) * GUIUtil::GetUIScreenHalfWidth(), (2 * share.y - 1) * GUIUtil::GetUIScreenHalfHeight()};
    Vec2 place = edge + GUIUtil::GetPixelOffsetOfSafeArea(object, side);
    object->position = {std::round(place.x), std::round(place.y), 0};
}

Vec3 HUDGroup::AdjustShrinkPosition() const {
    Vec2 out = shrinkPosition - GUIUtil::GetPixelOffsetOfSafeArea(object, side);
    return {out.x, out.y, 0};
}

float HUDGroup::ExpandedFraction() const {
    Vec3 out = AdjustShrinkPosition();
    // With the hidden place 200 units away and the group 50 units from it, this is 0.25: Expand
    // then takes 0.75 of expandTime, and Shrink 0.25 of shrinkTime.
    return std::min(Length(object->position - out) / Length(out), 1.f);
}

void HUDGroup::Expand(Action<> onComplete) {
    Tween::Cancel(tweenID);
    SetActive(true);
    tweenID = Tween::Move(object, {}, expandTime * (1 - ExpandedFraction()), TweenType::linear, std::move(onComplete));
}

void HUDGroup::Shrink(bool noTween, Action<> onComplete) {
    Tween::Cancel(tweenID);
    if (noTween) {
        object->position = AdjustShrinkPosition();
        SetActive(false);
        return Call(onComplete);
    }
    if (!onComplete) onComplete = [SELF] { SetActive(false); };
    tweenID =
        Tween::Move(object, AdjustShrinkPosition(), shrinkTime * ExpandedFraction(), TweenType::linear, onComplete);
}

/*
 * Shows a value as a filled bar or thumb and lets the finger change it; a second kind of bar shows
 * which part of some content is in view. Touches lead to FollowFinger, and a SlideBar then passes
 * the value through Set, which redraws before it reports the change. A ScrollBar only reports the
 * wanted position through onDrag and leaves it to its listener to move the content and call Show
 * with the result.
 */
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include <cmath>

COMPONENT(SlideBar, Component, (value, steps, slides, vertical, inverted, foreground, thumb, onChange, onDragFinished),
    (OnPress, OnDrag))
COMPONENT(ScrollBar, SlideBar)

void SlideBar::Awake() {
    if (foreground) {
        // The full track has to be recorded before the first Show, which shrinks the foreground.
        // It is in the coordinates of the foreground's parent, while ValueAtFinger uses those of
        // this object, so the two must agree.
        full_ = foreground->Box();
        full_.x += foreground->object->position.x;
        full_.y += foreground->object->position.y;
    }
    if (slides) object->GetOrAdd<TouchBox>()->keepsDrags = true;
    AfterUpdate();
}

void SlideBar::AfterUpdate() {
    // Also catches a value that was assigned directly. That redraws the bar but doesn't call
    // onChange.
    if (shown_ == value) return;
    shown_ = value;
    Show();
}

void SlideBar::Set(float v) {
    v = std::clamp(v, 0.f, 1.f);
    // Steps include both ends: with 5 steps, 0.6 becomes round(2.4) / 4 = 0.5.
    if (steps > 1) v = std::round(v * float(steps - 1)) / float(steps - 1);
    if (v == value) return;
    value = v;
    AfterUpdate();
    Call(onChange);
}

gfx::Rect SlideBar::TrackBox() const {
    if (foreground) return full_;
    auto widget = Get<Element>();
    return widget ? widget->Box() : gfx::Rect{};
}

static void FitInto(Element& widget, gfx::Rect to) { // to: in the parent's coordinates
    Vec3 at = PivotOffset(widget.pivot);
    widget.size = {to.w, to.h, 0};
    // The position is that of the pivot: a box 100 wide from x = 20 puts a centred widget at 70.
    widget.object->position = {to.x + at.x * to.w, to.y + at.y * to.h, widget.object->position.z};
}

void SlideBar::Show() {
    float v = std::clamp(value, 0.f, 1.f);
    gfx::Rect track = TrackBox(), part = track;
    (vertical ? part.h : part.w) *= v;
    // Grows from the far end: on a track 200 long, 0.25 gives a part of 50 that begins at 150.
    if (inverted) (vertical ? part.y : part.x) += (vertical ? track.h : track.w) * (1 - v);
    auto sprite = As<SpriteView>(foreground);
    if (sprite && sprite->kind == gfx::SpriteKind::Filled)
        sprite->fillAmount = v;
    else if (foreground) {
        FitInto(*foreground, part);
        foreground->SetEnabled(v > 0);
    }
    if (!thumb) return;
    float along = inverted ? 1 - v : v;
    if (vertical)
        thumb->position.y = track.y + track.h * along;
    else
        thumb->position.x = track.x + track.w * along;
}

// Needs a current touch and a UIRoot above the object. The result can lie outside 0 to 1, so
// callers clamp it.
float SlideBar::ValueAtFinger() const {
    auto root = object->GetInParents<UIRoot>();
    Vec3 at = object->ToLocal(root->ToWorld(UITouches->current->position));
    gfx::Rect track = TrackBox();
    float part = vertical ? (at.y - track.y) / track.h : (at.x - track.x) / track.w;
    return inverted ? 1 - part : part;
}

void SlideBar::FollowFinger() { Set(ValueAtFinger()); }

void SlideBar::OnPress(bool down) {
    if (!slides || !Enabled()) return;
    if (down)
        FollowFinger();
    else
        Call(onDragFinished);
}

void SlideBar::OnDrag(Vec2) {
    if (slides && Enabled()) FollowFinger();
}

// ---- ScrollBar
void ScrollBar::Show(float before, float after, float view) {
    // Content pulled past an end gives a negative length here. The other length grows meanwhile,
    // so the bar shrinks.
    before = std::max(before, 0.f);
    after = std::max(after, 0.f);
    float hidden = before + after;
    size = view / std::max(1.f, view + hidden);
    value = hidden > 0.5f ? before / hidden : 0;
    // AfterUpdate compares only the value, so a change of size has to redraw here.
    if (std::exchange(shownSize_, size) != size) Show();
}

// Shows the part in view as a bar. Unlike the bar of a SlideBar, it can begin anywhere on the track.
void ScrollBar::Show() {
    gfx::Rect track = TrackBox(), part = track;
    if (vertical) {
        part.h = track.h * size;
        // y points up, but value 0 means the top.
        part.y = track.y + (track.h - part.h) * (1 - value);
    } else {
        part.w = track.w * size;
        part.x = track.x + (track.w - part.w) * value;
    }
    if (foreground) FitInto(*foreground, part);
}

void ScrollBar::FollowFinger() {
    float room = 1 - size, at = vertical ? 1 - ValueAtFinger() : ValueAtFinger();
    auto& touch = *UITouches->current;
    // The distance from the bar's start to the finger, fixed until dragging begins. With size 0.4
    // and value 0.25 the bar starts at 0.15; a press at 0.35 grabs it at 0.2, and moving to 0.5
    // reports (0.5 - 0.2) / 0.6 = 0.5. A press beside the bar is clamped to its nearer end.
    if (!touch.dragging) grabbed_ = std::clamp(at - value * room, 0.f, size); // the bar stays under the finger
    if (room > 0) Call(onDrag, std::clamp((at - grabbed_) / room, 0.f, 1.f));
}

float ScrollBar::Alpha() const {
    auto widget = Get<Element>();
    return widget ? widget->color.a : 1;
}

void ScrollBar::SetAlpha(float alpha) {
    if (auto widget = Get<Element>()) widget->color.a = alpha;
}

/*
 * Turns mouse and finger input into messages to the touched objects. Run passes each touch to
 * Follow, which finds its lasting UITouch, updates it and calls Press, Drag and Release as needed;
 * Hover then handles the mouse pointer and the wheel. Press decides on the object, the list and
 * whether a click is allowed, and the later steps rely on that. Hooks and messages can run
 * arbitrary code that removes objects, so pointers are checked again after them.
 */
#include "engine/ui/ui_touches.h"
#include "engine/object/component_type.h"
#include "engine/render/screen.h"
#include "engine/time/time.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"

// How far a touch may move and still be a click, and how far it must move to become a drag. In units of the UIRoot.
static constexpr float ClickReach = 40, FingerDragStart = 14, MouseDragStart = 5;
static constexpr double DoubleClickTime = 0.35;

// Uses the scale of the first enabled root for all touches. Without a root, pixels count as units.
static Vec2 PixelsToUnits(Vec2 pixels) {
    return UIRoot::All().empty() ? pixels : pixels / UIRoot::All().front()->PixelsPerUnit();
}

static bool HasMovedFartherThan(const UITouch& t, float reach) { return Length(PixelsToUnits(t.TotalDelta())) > reach; }

static Ptr<SceneObject> TopmostAt(Vec2 p, bool seesThroughClearBackdrops) {
    UIWalk walk;
    // Touches measure y from the bottom, but the walk from the top: on a screen 1080 high, 80
    // becomes 1000.
    auto* box = walk.TopmostBoxAt({p.x, float(Screen->height) - p.y}, seesThroughClearBackdrops);
    return box ? box->box->Receiver() : nullptr;
}

Ptr<SceneObject> TouchRouter::At(Vec2 p) const { return TopmostAt(p, /*seesThroughClearBackdrops=*/false); }

// Expects an object with a TouchBox, which holds for what Receiver returns if it isn't null.
bool TouchRouter::BelongsToScreen(Ptr<SceneObject> touched) {
    return touched && touched->Get<TouchBox>()->backdrop != TouchBox::Backdrop::Clear;
}

void TouchRouter::Select(Ptr<SceneObject> o) {
    if (o == selected_) return;
    // The new selection is stored before any message is sent, so handlers that ask for it get the
    // new state. The old object hears of its loss first.
    auto before = std::exchange(selected_, o);
    if (before) before->Send("OnSelect", false);
    if (o) o->Send("OnSelect", true);
}

Ref<UITouch> TouchRouter::FindTouchOn(Ptr<SceneObject> pressed) const {
    for (auto& t : touches_)
        if (pressed && t->pressed == pressed) return t;
    return nullptr;
}

Ref<UITouch> TouchRouter::FindTouch(int id) const {
    for (auto& t : touches_)
        if (t->id == id) return t;
    return nullptr;
}

Ref<UITouch> TouchRouter::FindOrAdd(int id) {
    if (auto known = FindTouch(id)) return known;
    touches_.push_back(New<UITouch>());
    touches_.back()->id = id;
    return touches_.back();
}

void TouchRouter::Run() {
    if (auto* button = Input->Find(Touch::Mouse)) Follow(*button);
    for (size_t i = 0; i < Input->Fingers().size(); ++i) Follow(Input->Fingers()[i]);
    // Comes last, so it sees what the clicks have left under the mouse.
    if (Input->HasMouse()) Hover();
}

void TouchRouter::Follow(const Touch& from) {
    auto t = FindOrAdd(from.id);
    t->position = from.position;
    t->delta = from.delta;
    t->under = At(from.position);
    // Handlers read the touch from current, as TextInput does. The previous one is put back at the
    // end.
    auto before = std::exchange(current, t);
    if (from.phase == Touch::Began) Press(*t);
    if (from.delta != Vec2()) Drag(*t);
    // Comes before Release, so a cancelled touch still ends with OnPress(false) but doesn't click.
    if (from.isCancelled) t->clicks = UITouch::Never;
    if (from.phase == Touch::Ended) {
        Release(*t);
        std::erase(touches_, t);
    }
    current = before;
}

// One panel that isn't interactable blocks everything inside it. Null gives true, so Press simply
// stores the null.
bool TouchRouter::IsInteractable(Ptr<SceneObject> widget) {
    for (; widget; widget = widget->Parent())
        if (auto panel = widget->Get<LayerPanel>(); panel && !panel->interactable) return false;
    return true;
}

static void BeginToScroll(UITouch& t, Ptr<ScrollView> list) {
    t.scrolls = list;
    // A list caught during a spring movement counts from the spring's target, not from the place
    // it is passing.
    t.scrollsFrom = list->IsInSpringMovement() ? list->Get<PanelSpring>()->target : list->object->position;
    list->Press(true);
}

Ptr<ScrollView> TouchRouter::ListMovedBy(Ptr<SceneObject> touched) const {
    return mayScroll && !mayScroll(touched) ? nullptr : ScrollView::Of(touched);
}

// ---- taps that were meant for something else

// Ignores clicks even if the press has already begun, because it was meant for what the button did before.
void TouchRouter::IgnoreClicks(Ptr<SceneObject> button, double seconds) {
    intent_.Ignore(button, Time::unscaled + seconds);
    if (auto finger = FindTouchOn(button)) finger->clicks = UITouch::Never;
}

void TouchRouter::IgnoreClicksUntilCalm(Ptr<SceneObject> button, double pause) {
    intent_.IgnoreUntilCalm(button, pause);
    // Only a recent press loses its click. With a pause of 0.5, one that began 0.2 seconds ago
    // does, but one held for 0.8 seconds doesn't.
    if (auto finger = FindTouchOn(button); finger && Time::unscaled - finger->pressedAt < pause)
        finger->clicks = UITouch::Never;
}

// Returns the names of the widget and of all panels around it, because many lists contain a "View" and a "0".
static std::string NameOf(Ptr<SceneObject> widget) {
    std::string name = widget->name;
    // A widget "0" in a panel "View" within a panel "Shop" gives "0/View/Shop".
    for (auto around = widget; around; around = around->Parent())
        if (around->Get<LayerPanel>()) name += "/" + around->name;
    return name;
}

// The backdrop is checked first, so one that handles OnClick still counts as a backdrop and not as
// a button.
static TapTarget::Kind KindOf(Ptr<SceneObject> widget) {
    const auto backdrop = widget->Get<TouchBox>()->backdrop;
    if (backdrop == TouchBox::Backdrop::Clear) return TapTarget::ClearBackdrop;
    if (backdrop == TouchBox::Backdrop::Dim) return TapTarget::DimBackdrop;
    auto hearsClicks = [](auto& component) { return component->Type().FindMethod("OnClick"); };
    return std::ranges::any_of(widget->Components(), hearsClicks) ? TapTarget::Button : TapTarget::Cover;
}

TapTarget TouchRouter::TargetAt(Vec2 pixel) const {
    TapTarget target;
    if (auto widget = At(pixel)) {
        // Only a clear backdrop lets the player aim at something behind it, so only then is a
        // second search needed.
        auto behind = BelongsToScreen(widget) ? nullptr : TopmostAt(pixel, /*seesThroughClearBackdrops=*/true);
        target = {.kind = KindOf(widget), .name = NameOf(widget), .widget = widget};
        if (behind) target.behind = NameOf(behind);
    } else if (worldAt)
        Guard("world hook", [&] { target = worldAt(pixel); });
    return target;
}

void TouchRouter::Press(UITouch& t) {
    t.start = t.position;
    t.pressed = IsInteractable(t.under) ? t.under : nullptr;
    t.pressedAt = Time::unscaled;
    // The old place is needed below, to find out what now lies where the player pressed before.
    const Vec2 last = std::exchange(lastPress_, t.start);
    // A longer frame, in which a large screen may have opened, doesn't count as a pause by the player.
    constexpr float longFrame = 0.1f; // seconds
    const auto meaning = intent_.Interpret({.way = Length(PixelsToUnits(t.start - last)),
        .earliest = t.pressedAt - (Time::unscaledDelta > longFrame ? Time::unscaledDelta : 0),
        .at = t.pressedAt,
        .on = TargetAt(t.start),
        .leftBehind = TargetAt(last)});
    // The object still gets OnPress and can be dragged; only the click is withheld.
    if (meaning == TapIntent::Nothing) t.clicks = UITouch::Never;
    t.isMeantForGround = meaning == TapIntent::Ground;
    if (t.pressed && onPress) Guard("press hook", [&] { onPress(t.pressed, true); });
    // A press anywhere else takes the selection away, so a text field loses the focus. A press on
    // the selected object keeps it.
    if (t.pressed != selected_) Select(nullptr);
    if (!t.pressed) return;
    if (auto list = ListMovedBy(t.pressed)) BeginToScroll(t, list);
    t.pressed->Send("OnPress", true);
}

// ---- lists

static bool HasRoomToMove(ScrollView& view, bool sideways) {
    using enum ScrollView::Movement;
    // The content may have changed since its bounds were last calculated.
    view.InvalidateContentBounds();
    Vec3 content = view.ContentBounds().Size();
    gfx::Rect window = view.Panel()->Region();
    bool isAllowed = view.movement == Unrestricted || view.movement == (sideways ? Horizontal : Vertical);
    // Content that is larger by no more than 1 unit doesn't count as movable.
    return isAllowed && (sideways ? content.x > window.w + 1 : content.y > window.h + 1);
}

// Returns the innermost view, unless only a view around it can move in that direction. So a list can be scrolled
// vertically even by dragging a row of cells that itself scrolls sideways.
static Ptr<ScrollView> ViewThatCanMove(Ptr<ScrollView> innermost, Vec2 way) {
    bool sideways = std::abs(way.x) > std::abs(way.y);
    for (auto view = innermost; view;) {
        if (HasRoomToMove(*view, sideways)) return view;
        auto around = view->object->Parent();
        view = around ? ScrollView::Of(around) : nullptr;
    }
    // Nothing can move that way, so the caller gets the innermost view, or null if it passed null.
    return innermost;
}

void TouchRouter::Drag(UITouch& t) {
    if (t.start == lastPress_ && HasMovedFartherThan(t, ClickReach)) intent_.OnTapBecameDrag();
    if (!t.pressed) return;
    if (!t.dragging) {
        // Until this distance is covered, neither the list nor the object hears of any movement.
        if (!HasMovedFartherThan(t, t.id == Touch::Mouse ? MouseDragStart : FingerDragStart)) return;
        t.dragging = true;
        // The list is chosen once, by the direction in which the drag begins. The first list was
        // already pressed, so it must be released before another takes over.
        if (auto list = t.scrolls ? ViewThatCanMove(t.scrolls, t.TotalDelta()) : nullptr; list != t.scrolls) {
            t.scrolls->Press(false);
            BeginToScroll(t, list);
        }
        t.pressed->Send("OnDragStart");
        // Starting with the pressed object means that it gets OnDragOut when the finger leaves it.
        t.dragOver = t.pressed;
    }
    if (t.dragOver != t.under) {
        auto left = std::exchange(t.dragOver, t.under);
        if (left) left->Send("OnDragOut", t.pressed);
        if (t.under) t.under->Send("OnDragOver", t.pressed);
    }
    if (t.scrolls) t.scrolls->Drag(t.delta);
    auto dragged = t.pressed;
    if (dragged) dragged->Send("OnDrag", t.delta);
    // If OnDrag has just pulled out a copy of the object, the finger now holds the copy, which must move as well.
    bool isPulledOut = t.pressed && t.pressed != dragged;
    if (isPulledOut) t.pressed->Send("OnDrag", t.delta);
}

void TouchRouter::Release(UITouch& t) {
    if (t.scrolls) t.scrolls->Press(false);
    // Kept separately, because handlers may clear or replace t.pressed during the steps below.
    auto pressed = t.pressed;
    if (!pressed) return;
    if (onPress) Guard("press hook", [&] { onPress(pressed, false); });
    const bool mayClick = bool(t.pressed); // false: the hook has cleared it
    if (pressed) pressed->Send("OnPress", false);
    if (!mayClick) return;
    if (t.dragging) {
        if (pressed) pressed->Send("OnDragEnd");
        if (t.under && t.under != pressed) t.under->Send("OnDrop", pressed);
    }
    bool clicks =
        t.clicks == UITouch::Always || (t.clicks == UITouch::WhenStill && !HasMovedFartherThan(t, ClickReach));
    // A click needs the finger to end on the object where it began, and the object may have been
    // hidden or blocked since then.
    if (!pressed || !pressed->Active() || !IsInteractable(pressed) || !clicks || t.under != pressed) return;
    bool again = pressed == lastClicked_ && Time::unscaled - lastClickAt_ < DoubleClickTime;
    // Forgetting the object after a double click makes a third quick tap a single click again.
    lastClicked_ = again ? nullptr : pressed;
    lastClickAt_ = Time::unscaled;
    if (onClick) Guard("click hook", [&] { onClick(pressed); });
    if (pressed) pressed->Send("OnClick");
    if (again && pressed) pressed->Send("OnDoubleClick");
}

void TouchRouter::Hover() {
    auto under = At(Input->MousePosition());
    if (under != hovered_) {
        auto left = std::exchange(hovered_, under);
        if (left) left->Send("OnHover", false);
        if (under) under->Send("OnHover", true);
    }
    const float steps = Input->WheelSteps(), sideways = Input->SidewaysSteps();
    if (std::abs(sideways) > std::abs(steps)) { // sideways scrolling only moves rows, but the wheel also moves lists
        auto row = under ? ViewThatCanMove(ListMovedBy(under), /*way=*/{sideways, 0}) : nullptr;
        // ViewThatCanMove may return a view without room, so this check keeps sideways steps from
        // moving a vertical list.
        if (row && HasRoomToMove(*row, /*sideways=*/true)) row->Scroll(-sideways);
    } else if (steps && under) {
        under->Send("OnScroll", steps);
        if (auto view = ListMovedBy(under)) ViewThatCanMove(view, /*way=*/{0, steps})->Scroll(steps);
    }
}

/*
 * Filters touches through two callbacks in UITouches, which compare each widget with one shared
 * gate. The setters fill the gate and install the callbacks. Emptying the gate leaves the
 * callbacks in place, so everything outside the overlay stays blocked; only ClearTrigger removes
 * them and lifts the restriction.
 */
#include "ui/framework/cutscene_ui_trigger.h"
#include "core/resources/layer_def.h"
#include "engine/ui/drag_item.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"

namespace {
struct TouchGate final : Obj {
    Ptr<SceneObject> exclusiveTouchTarget; // the one allowed widget; null: none, except those in `window`
    Ptr<SceneObject> window;               // all widgets in it are allowed
    Action<> onClickTouchTarget;
    bool touchHoldLock = false;
};

PerGame<TouchGate> touchGate;
}

namespace CutsceneUITrigger {
static bool IsOnOverlay(Ptr<SceneObject> widget) {
    auto root = widget->GetInParents<UIRoot>();
    return root && root->object->layer == LayerDef::guiOverlay;
}

// Returns true for the copy that follows the finger while the player is dragging the target.
static bool IsDragged(Ptr<SceneObject> obj) {
    auto item = obj->Get<DragItem>();
    return item && item->IsDragged();
}

// Climbs from the widget towards the root. Reaching the window, or starting at it, gives true;
// running out of parents gives false.
static bool IsInOpenWindow(Ptr<SceneObject> obj) {
    if (!touchGate->window) return false;
    while (obj && obj != touchGate->window) obj = obj->Parent();
    return bool(obj);
}

// Handles presses and releases. The overlay, a dragged copy and the open window pass untouched,
// and so does a target without an action. For any other widget the finger loses its pressed
// object, and a target's action is called in its place.
static void OnPress(Ptr<SceneObject> obj, bool press) {
    if (IsOnOverlay(obj) || IsDragged(obj) || IsInOpenWindow(obj)) return;
    bool isTarget = obj == touchGate->exclusiveTouchTarget;
    if (isTarget && !touchGate->onClickTouchTarget) {
        // Waits for the release, so that the widget still gets its whole tap. The callbacks
        // remain, so after this the widget is blocked like the others.
        if (!press && !touchGate->touchHoldLock) ClearExclusiveTouchTarget(/*hideArrow=*/true);
        return;
    }
    UITouches->current->pressed = nullptr;
    if (isTarget) touchGate->onClickTouchTarget();
}

// Lists don't scroll during a tutorial, so that whatever the tutorial points at stays in view.
static bool MayScroll(Ptr<SceneObject> obj) { return IsOnOverlay(obj) || IsInOpenWindow(obj); }

static void RestrictTouches() {
    UITouches->onPress = &OnPress;
    UITouches->mayScroll = &MayScroll;
}

void SetDummyExclusiveTouchTarget() {
    ClearExclusiveTouchTarget(/*hideArrow=*/false);
    RestrictTouches();
}

static bool IsArrowOn(Ptr<SceneObject> obj) { // true even while the arrow is still appearing
    auto arrow = WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::OnWidget);
    bool isShown = arrow && (arrow->IsExpanded() || arrow->State() == WidgetBaseEx::ExpandProgress);
    return isShown && arrow->Target() == obj;
}

void SetExclusiveTouchTarget(Ptr<SceneObject> obj, bool showArrow, int rotate, bool holdLock, Action<> onClick) {
    auto box = obj->GetInChildren<TouchBox>();
    // OnPress compares the touched object with this one, so the target must be the object that
    // stands for the touch box: its `partOf` if set, otherwise the box's own object. Without a
    // box, `obj` itself is used.
    touchGate->exclusiveTouchTarget = !box ? obj : box->partOf ? box->partOf : box->object;
    // Otherwise the widgets of an earlier window would stay allowed beside the target.
    touchGate->window = nullptr;
    RestrictTouches();
    if (showArrow) {
        if (IsArrowOn(obj)) return;
        WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::OnWidget)->SetTarget(obj)->RotateTo(rotate);
    }
    touchGate->touchHoldLock = holdLock;
    touchGate->onClickTouchTarget = std::move(onClick);
}

void SetExclusiveTouchWindow(Ptr<SceneObject> window, bool hideArrow) {
    // Must come before the assignment, because it sets `window` to null too.
    ClearExclusiveTouchTarget(hideArrow);
    touchGate->window = window;
    RestrictTouches();
}

void ClearExclusiveTouchTarget(bool hideArrow) {
    touchGate->exclusiveTouchTarget = touchGate->window = nullptr;
    touchGate->onClickTouchTarget = nullptr;
    if (hideArrow) WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
}

Ptr<SceneObject> ExclusiveTouchTarget() { return touchGate->exclusiveTouchTarget; }

void ClearTrigger(bool hideArrow) {
    ClearExclusiveTouchTarget(hideArrow);
    UITouches->onPress = nullptr;
    UITouches->mayScroll = nullptr;
}

// The callback decides this, not the gate: an empty gate with the callback installed blocks
// widgets.
bool AllowsAllWidgets() { return !UITouches->onPress; }
}

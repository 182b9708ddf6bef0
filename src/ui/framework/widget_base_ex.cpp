/*
 * Drives popups through a small state machine. Expand and Shrink put a request into reqState, and
 * UpdateWidgetState starts it when currentState allows. The derived class plays the animation and
 * reports its end through OnExpanded or OnShrinked, which run UpdateWidgetState again, so a
 * request made in the meantime isn't lost. Hooks are guarded, so a failing one doesn't leave the
 * popup stuck halfway.
 */
#include "ui/framework/widget_base_ex.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/layer_panel.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/manager/ui_state_base.h"

COMPONENT(WidgetBaseEx, WidgetBase, (view), (OnClickClose, OnNavigateBack))

// A closing popup takes no touches, otherwise a second tap on its button would run the action again.
static void SetTouchable(WidgetBaseEx& popup, bool on) {
    if (auto panel = popup.Get<LayerPanel>()) panel->interactable = on;
}

// Runs the hook, then the script's function of the same name, even if the hook has failed. Where the caller also raises
// the WidgetMoment, that function is called twice.
template<class F> void WidgetBaseEx::RunHook(const std::string& name, F hook) {
    RunGuarded(name, hook);
    CallScript(name);
}

void WidgetBaseEx::Start() {
    WidgetBase::Start();
    // OnStart runs before the child is looked up, so a derived widget can still change `view`
    // there.
    RunGuarded("OnStart", [&] { OnStart(); });
    SetupViewTransform(Find(view));
}

void WidgetBaseEx::Update() { // doesn't call the base
    // Until SetupViewTransform has run there is no viewTransform to show or hide, so earlier
    // requests wait in reqState.
    if (currentState != Undefined) UpdateWidgetState();
    OnFrame();
}

void WidgetBaseEx::OnDisable() {
    WidgetBase::OnDisable();
    // A popup that is switched off while open doesn't get to OnBeginShrink, so its backscreen has
    // to be removed here.
    HideBackscreen();
    OnSwitchedOff();
}

// Leaves reqState alone, so an Expand that came before Start is carried out by the next update.
void WidgetBaseEx::SetupViewTransform(Ptr<SceneObject> view) {
    CallScript("Start");
    currentState = Shrinked;
    viewTransform = view;
    Tween::CancelAll(view);
    view->SetActive(false);
    viewIsDirty = true;
    RunHook("OnSetupViewTransform", [&] { OnSetupViewTransform(); });
}

void WidgetBaseEx::Expand(Ptr<SceneObject> target) {
    RequestExpansion(target);
    if (currentState != Undefined) UpdateWidgetState();
}

void WidgetBaseEx::RequestExpansion(Ptr<SceneObject> target) {
    bool destructs = std::exchange(autoDestruct, false); // so that Shrink doesn't destroy the widget
    // An open popup is closed and opened again: Shrink starts the closing and OnShrinked ends it
    // without waiting for the tween. If the popup is still opening, neither finishes anything; the
    // new request below waits until OnExpanded and then runs the expansion again.
    if (currentState == Expanded || currentState == ExpandProgress) Shrink();
    OnShrinked();
    autoDestruct = destructs;
    attachTarget = target;
    reqState = Expanded;
    viewIsDirty = true;
}

void WidgetBaseEx::Shrink() {
    // An inactive object gets no updates, so the view is hidden directly, without an animation or
    // the shrink hooks.
    if (!object->ActiveSelf()) {
        currentState = Shrinked;
        if (viewTransform) viewTransform->SetActive(false);
        if (!autoDestruct) return;
        ReleaseID();
        DestroyNow(object);
    } else if (currentState == Shrinked || currentState == ShrinkProgress) {
        // The popup is already closed or closing, so only a waiting request is dropped.
        reqState = Undefined;
    } else {
        reqState = Shrinked;
        SetTouchable(*this, false);
        if (currentState != Undefined) UpdateWidgetState();
    }
}

void WidgetBaseEx::OnClickClose() {
    // IsExpanded is already true during the opening animation, but false once a close has been
    // requested, so repeated clicks do nothing.
    if (!IsExpanded()) return;
    auto state = UIManager::Instance().GetUIStateBase();
    if (state && state->ShowsScreen(ID))
        UIManager::Instance().ChangeToBasicState();
    else
        Hide();
}

void WidgetBaseEx::ForceHide() {
    // Shrink starts the closing and OnShrinked completes it at once, cancelling the tween. A popup
    // that is still opening closes only after its opening animation.
    Shrink();
    OnShrinked();
}

void WidgetBaseEx::UpdateWidgetState() {
    // Requests wait here until the opening animation ends; OnExpanded then calls this method
    // again.
    if (currentState == ExpandProgress) return;
    if (reqState == Expanded)
        BeginExpansion();
    else if (reqState == Shrinked)
        BeginShrinking();
    else if (currentState == Expanded)
        ShouldClose() ? OnClickClose() : OnUpdateState();
    // Comes after the requests, so a popup that has just been asked to expand has left Shrinked
    // and survives. One with autoDestruct and no request is destroyed here, even if it was never
    // shown.
    if (currentState == Shrinked && autoDestruct) {
        ReleaseID();
        Destroy(object);
    }
}

void WidgetBaseEx::BeginExpansion() {
    currentState = ExpandProgress;
    // Cleared before the hooks run, so a Hide called from a hook counts as a new request and is
    // carried out after the opening.
    reqState = Undefined;
    SetTouchable(*this, true);
    object->SetActive(true);
    if (attachTarget)
        if (auto follower = Get<TFollowObject>()) follower->Target = attachTarget;
    viewTransform->SetActive(true);
    if (!viewInitialized) {
        RunHook("OnSetupView", [&] { OnSetupView(); });
        viewInitialized = true;
    }
    // A popup that is opened again without SetDirtyView or a new expansion request keeps its old
    // content.
    if (viewIsDirty) {
        FillView();
        RaiseUpdateView();
    }
    PoseForExpand();
    RunHook("OnBeginExpand", [&] { OnBeginExpand(); });
    RaiseBeginExpand();
    PlayExpand();
}

void WidgetBaseEx::OnExpanded() {
    // Ignores a second or late report from the animation, so the end hooks run once per opening.
    if (currentState != ExpandProgress) return;
    viewTransform->scale = {1, 1, 1};
    currentState = Expanded;
    RunGuarded("OnExpanded", [&] { OnEndExpand(); });
    RaiseEndExpand();
    CallScript("OnExpanded");
    RaiseShow();
    // Carries out a request that came during the opening, for example a Hide, without waiting for
    // the next frame.
    RunHook("OnExpanded", [&] { UpdateWidgetState(); });
}

void WidgetBaseEx::BeginShrinking() {
    currentState = ShrinkProgress;
    reqState = Undefined;
    RunHook("OnBeginShrink", [&] { OnBeginShrink(); });
    RaiseBeginShrink();
    if (currentState == ShrinkProgress) shrinkTweenID = PlayShrink(); // unless a hook has shown the widget again
}

void WidgetBaseEx::OnShrinked() {
    // Both the tween and ForceHide can end the closing; whichever comes second finds another state
    // and does nothing.
    if (currentState != ShrinkProgress) return;
    Tween::Cancel(std::exchange(shrinkTweenID, 0)); // otherwise the tween would shrink a view that is shown again
    currentState = Shrinked;
    SetTouchable(*this, true); // its widgets outside the view take touches even while the view is hidden
    viewTransform->SetActive(false);
    RunGuarded("OnShrinked", [&] { OnEndShrink(); });
    RaiseEndShrink();
    CallScript("OnShrinked");
    RaiseHide();
    RunHook("OnShrinked", [&] { UpdateWidgetState(); });
}

void WidgetBaseEx::FillView() {
    // Cleared before the hook, so that a SetDirtyView call inside it still holds for the next
    // expansion.
    viewIsDirty = false;
    RunHook("OnUpdateView", [&] { OnUpdateView(); });
}

void WidgetBaseEx::ForceUpdateView() {
    viewIsDirty = false;
    // RaiseUpdateView already calls the script's OnUpdateView, so the hook is only guarded here
    // and not run through RunHook.
    RunGuarded("OnUpdateView", [&] { OnUpdateView(); });
    RaiseUpdateView();
}

// ---- the backscreen
void WidgetBaseEx::UseBackscreen(Action<> touchHandler, bool dimBackground) {
    UseBackscreen(object->GetInParents<LayerPanel>(), std::move(touchHandler), dimBackground);
}

void WidgetBaseEx::UseBackscreen(Ptr<LayerPanel> panel, Action<> touchHandler, bool dimBackground) {
    // The subscription stays for later openings, so one call per widget is enough; a second call
    // would add another pair of listeners.
    On(WidgetMoment::OnBeginExpand).Subscribe(this, [=, this](auto) {
        WidgetManager::Instance().ShowBackscreen(panel, touchHandler, dimBackground);
        // Remembers the panel, so the backscreen is removed from the same panel that it was shown
        // for.
        hideBackscreen = [panel] { WidgetManager::Instance().HideBackscreen(panel); };
    });
    On(WidgetMoment::OnBeginShrink).Subscribe(this, [this](auto) { HideBackscreen(); });
}

// The action is emptied before it runs, so closing the popup and then disabling it removes the
// backscreen only once.
void WidgetBaseEx::HideBackscreen() { Call(std::exchange(hideBackscreen, nullptr)); }

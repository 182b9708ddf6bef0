#include "ui/framework/widget_base_ex.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/layer_panel.h"
#include "ui/framework/components/t_follow_object.h"
#include "ui/framework/widget_manager.h"

COMPONENT(WidgetBaseEx, WidgetBase, (view), (OnClickClose, OnNavigateBack))

void WidgetBaseEx::Start() {
    WidgetBase::Start();
    Guard("OnStart error", [&] { OnStart(); });
    SetupViewTransform(Find(view));
}

void WidgetBaseEx::Update() { // instead of the base
    UpdateWidgetState();
    OnFrame();
}

void WidgetBaseEx::OnDisable() {
    WidgetBase::OnDisable();
    HideBackscreen();
    OnSwitchedOff();
}

void WidgetBaseEx::SetupViewTransform(Ptr<SceneObject> view) {
    CallScript("Start");
    currentState = Shrinked;
    viewTransform = view;
    Tween::CancelAll(view);
    view->SetActive(false);
    viewIsDirty = true;
    Guard("OnSetupViewTransform error", [&] { OnSetupViewTransform(); });
    CallScript("OnSetupViewTransform");
}

void WidgetBaseEx::Expand(Ptr<SceneObject> target) {
    bool destructs = std::exchange(autoDestruct, false); // it is hidden only to be shown again
    if (currentState == Expanded || currentState == ExpandProgress) Shrink();
    OnShrinked();
    autoDestruct = destructs;
    attachTarget = target;
    reqState = Expanded;
    viewIsDirty = true;
    UpdateWidgetState();
}

void WidgetBaseEx::Shrink() {
    if (!object->ActiveSelf()) {
        currentState = Shrinked;
        if (viewTransform) viewTransform->SetActive(false);
        if (!autoDestruct) return;
        ReleaseID();
        DestroyNow(object);
    } else if (currentState == Shrinked || currentState == ShrinkProgress) {
        reqState = Undefined;
    } else {
        reqState = Shrinked;
        UpdateWidgetState();
    }
}

void WidgetBaseEx::OnClickClose() {
    if (IsExpanded()) Hide();
}

void WidgetBaseEx::ForceHide() {
    Shrink();
    OnShrinked();
}

void WidgetBaseEx::UpdateWidgetState() {
    if (currentState == Undefined || currentState == ExpandProgress) return;
    if (reqState == Expanded)
        BeginExpansion();
    else if (reqState == Shrinked)
        BeginShrinking();
    else if (currentState == Expanded)
        OnUpdateState();
    if (currentState == Shrinked && autoDestruct) {
        ReleaseID();
        Destroy(object);
    }
}

void WidgetBaseEx::BeginExpansion() {
    currentState = ExpandProgress;
    reqState = Undefined;
    object->SetActive(true);
    if (attachTarget)
        if (auto follower = Get<TFollowObject>()) follower->target = attachTarget;
    viewTransform->SetActive(true);
    if (!viewInitialized) {
        Guard("OnSetupView error", [&] { OnSetupView(); });
        CallScript("OnSetupView");
        viewInitialized = true;
    }
    if (viewIsDirty) ForceUpdateView();
    PoseForExpand();
    Guard("OnBeginExpand error", [&] { OnBeginExpand(); });
    Raise(WidgetMoment::OnBeginExpand);
    PlayExpand();
}

void WidgetBaseEx::OnExpanded() {
    if (currentState != ExpandProgress) return;
    viewTransform->scale = {1, 1, 1};
    currentState = Expanded;
    Guard("OnExpanded error", [&] { OnEndExpand(); });
    Raise(WidgetMoment::OnEndExpand);
    CallScript("OnExpanded");
    Raise(WidgetMoment::OnShow);
    UpdateWidgetState();
}

void WidgetBaseEx::BeginShrinking() {
    currentState = ShrinkProgress;
    reqState = Undefined;
    Guard("OnBeginShrink error", [&] { OnBeginShrink(); });
    Raise(WidgetMoment::OnBeginShrink);
    if (currentState == ShrinkProgress) shrinkTweenID = PlayShrink(); // unless a hook has shown it again
}

void WidgetBaseEx::OnShrinked() {
    if (currentState != ShrinkProgress) return;
    Tween::Cancel(std::exchange(shrinkTweenID, 0)); // else it would shrink the view that is shown again meanwhile
    currentState = Shrinked;
    viewTransform->SetActive(false);
    Guard("OnShrinked error", [&] { OnEndShrink(); });
    Raise(WidgetMoment::OnEndShrink);
    CallScript("OnShrinked");
    Raise(WidgetMoment::OnHide);
    UpdateWidgetState();
}

void WidgetBaseEx::FillView() {
    viewIsDirty = false;
    Guard("OnUpdateView error", [&] { OnUpdateView(); });
}

void WidgetBaseEx::ForceUpdateView() {
    FillView();
    Raise(WidgetMoment::OnUpdateView);
}

// ---- the screen behind it
void WidgetBaseEx::UseBackscreen(Action<> onTouch, bool dimBackground) {
    On(WidgetMoment::OnBeginExpand).Subscribe(this, [=, this](auto) {
        auto panel = object->GetInParents<LayerPanel>();
        WidgetManager::Instance().ShowBackscreen(panel, onTouch, dimBackground);
        hideBackscreen = [panel] { WidgetManager::Instance().HideBackscreen(panel); };
    });
    On(WidgetMoment::OnBeginShrink).Subscribe(this, [this](auto) { HideBackscreen(); });
}

void WidgetBaseEx::HideBackscreen() { Call(std::exchange(hideBackscreen, nullptr)); }

#include "ui/framework/widget_base_ex.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"
#include "scripting/script_component.h"
#include "ui/framework/t_follow_object.h"
#include "ui/framework/widget_manager.h"

COMPONENT(WidgetBaseEx, WidgetBase, (view))

void WidgetBaseEx::Start() {
    Run("OnStart error", &WidgetBaseEx::OnStart);
    SetupViewTransform(Find(view));
}

void WidgetBaseEx::Update() { // instead of the base
    if (currentState != Undefined) UpdateWidgetState();
    OnFrame();
}

void WidgetBaseEx::OnDisable() {
    HideBackscreen();
    OnSwitchedOff();
}

void WidgetBaseEx::Run(const char* error, void (WidgetBaseEx::*hook)()) {
    Guard(error, [&] { (this->*hook)(); });
}

void WidgetBaseEx::SetupViewTransform(Ptr<SceneObject> view) {
    CallScript("Start");
    currentState = Shrinked;
    viewTransform = view;
    view->SetActive(false);
    viewIsDirty = true;
    Run("OnSetupViewTransform error", &WidgetBaseEx::OnSetupViewTransform);
    CallScript("OnSetupViewTransform");
}

void WidgetBaseEx::Expand(Ptr<SceneObject> target) {
    if (currentState == Expanded || currentState == ExpandProgress) Shrink();
    if (shrinkTweenID) {
        Tween::Cancel(shrinkTweenID);
        bool destructs = std::exchange(autoDestruct, false);
        OnShrinked();
        autoDestruct = destructs;
    }
    attachTarget = target;
    reqState = Expanded;
    viewIsDirty = true;
    if (currentState != Undefined) UpdateWidgetState();
}

void WidgetBaseEx::Shrink() {
    if (!object->ActiveSelf()) {
        currentState = Shrinked;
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
        Run("OnSetupView error", &WidgetBaseEx::OnSetupView);
        CallScript("OnSetupView");
        viewInitialized = true;
    }
    if (viewIsDirty) UpdateView(true);
    PoseForExpand();
    Run("OnBeginExpand error", &WidgetBaseEx::OnBeginExpand);
    Raise(WidgetMoment::OnBeginExpand);
    PlayExpand();
}

void WidgetBaseEx::OnExpanded() {
    if (currentState != ExpandProgress) return;
    viewTransform->scale = {1, 1, 1};
    currentState = Expanded;
    Run("OnExpanded error", &WidgetBaseEx::OnEndExpand);
    Raise(WidgetMoment::OnEndExpand);
    CallScript("OnExpanded");
    Raise(WidgetMoment::OnShow);
    UpdateWidgetState();
}

void WidgetBaseEx::BeginShrinking() {
    currentState = ShrinkProgress;
    reqState = Undefined;
    Run("OnBeginShrink error", &WidgetBaseEx::OnBeginShrink);
    Raise(WidgetMoment::OnBeginShrink);
    shrinkTweenID = PlayShrink();
}

void WidgetBaseEx::OnShrinked() {
    if (currentState != ShrinkProgress) return;
    shrinkTweenID = 0;
    currentState = Shrinked;
    viewTransform->SetActive(false);
    Run("OnShrinked error", &WidgetBaseEx::OnEndShrink);
    Raise(WidgetMoment::OnEndShrink);
    CallScript("OnShrinked");
    Raise(WidgetMoment::OnHide);
    UpdateWidgetState();
}

void WidgetBaseEx::UpdateView(bool tellsOthers) {
    Guard("OnUpdateView error", [&] { OnUpdateView(); });
    if (tellsOthers)
        Raise(WidgetMoment::OnUpdateView);
    else
        CallScript("OnUpdateView");
    viewIsDirty = false;
}

void WidgetBaseEx::UseBackscreen(Ptr<LayerPanel> panel, Action<> onTouch, bool dimBackground, bool overlay) {
    backscreenPanel = panel;
    backscreenOverlay = overlay;
    On(WidgetMoment::OnBeginExpand).Subscribe(this, [=, this](auto) {
        backscreenActive = true;
        WidgetManager::Instance().ShowBackscreen(
            panel, GOAction<>::New(object)->OnLive(onTouch), dimBackground, overlay);
    });
    On(WidgetMoment::OnBeginShrink).Subscribe(this, [this](auto) { HideBackscreen(); });
}

void WidgetBaseEx::HideBackscreen() {
    if (std::exchange(backscreenActive, false))
        WidgetManager::Instance().HideBackscreen(backscreenPanel, backscreenOverlay);
}

#pragma once
#include "ui/framework/widget_base.h"

class LayerPanel;

// Base of the popups that come and go with an animation. The object stays active while hidden; only its view is switched.
// A popup's own hooks may fail: the failure is logged and the popup goes on.
class WidgetBaseEx : public WidgetBase {
public:
    enum WidgetState { Undefined, Shrinked, Expanded, ShrinkProgress, ExpandProgress };

    void Expand(Ptr<SceneObject> target = nullptr); // shows the widget; it follows `target`
    void Shrink();
    void Show() override { Expand(); }
    void Hide() override { Shrink(); }
    void ForceHide() override;
    bool IsExpanded() const {
        return reqState == Undefined && (currentState == Expanded || currentState == ExpandProgress);
    }
    bool IsViewReady() const { return viewInitialized && viewTransform; }
    void SetDirtyView() { viewIsDirty = true; }  // refilled at the next expansion
    void ForceUpdateView() { UpdateView(true); } // refilled now
    WidgetState State() const { return currentState; }

    std::string view = "Child"; // the child that is animated and switched

    void Start() final; // a widget's own work: OnStart, OnFrame, OnSwitchedOff
    void Update() final;
    void OnDisable() final;

protected:
    void SetupViewTransform(Ptr<SceneObject> view);
    // From OnSetupView: a screen behind the widget that dims, or closes the widget on a touch outside it.
    void UseBackscreen(Ptr<LayerPanel> panel, Action<> onTouch, bool dimBackground) {
        UseBackscreen(panel, std::move(onTouch), dimBackground, false);
    }
    void UseOverlayBackscreen(Ptr<LayerPanel> panel, Action<> onTouch, bool dimBackground) {
        UseBackscreen(panel, std::move(onTouch), dimBackground, true);
    }

    virtual void OnStart() {} // before the widget shows for the first time
    virtual void OnFrame() {} // every frame, shown or not
    virtual void OnSwitchedOff() {}
    virtual void OnSetupView() {} // once, at the first expansion
    virtual void OnBeginExpand() {}
    virtual void OnEndExpand() {}
    virtual void OnBeginShrink() {}
    virtual void OnEndShrink() {}
    virtual void OnUpdateState() {} // every frame while shown

    virtual void OnSetupViewTransform() {} // the animations of a popup base
    virtual void PoseForExpand() {}
    virtual void PlayExpand() { OnExpanded(); } // ends with OnExpanded
    virtual int PlayShrink() {
        OnShrinked();
        return 0;
    } // ends with OnShrinked; gives the tween's id
    void OnExpanded();
    void OnShrinked();
    void UpdateView(bool tellsOthers);

    Ptr<SceneObject> viewTransform;

private:
    void UpdateWidgetState();
    void BeginExpansion();
    void BeginShrinking();
    void Run(const char* error, void (WidgetBaseEx::*hook)());
    void UseBackscreen(Ptr<LayerPanel> panel, Action<> onTouch, bool dimBackground, bool overlay);

    bool viewInitialized = false, viewIsDirty = true;
    WidgetState currentState = Undefined, reqState = Undefined;
    int shrinkTweenID = 0;
    Ptr<SceneObject> attachTarget;
    void HideBackscreen();
    Ptr<LayerPanel> backscreenPanel; // whose backscreen this widget shows
    bool backscreenActive = false, backscreenOverlay = false;
};

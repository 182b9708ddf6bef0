#pragma once
#include "ui/framework/widget_base.h"

class LayerPanel;

// Base of the popups that come and go with an animation. The object stays active while hidden; only its view is switched.
// A popup fills its view in OnUpdateView, and sets itself up once in OnSetupView.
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
    WidgetState State() const { return currentState; }
    void SetDirtyView() { viewIsDirty = true; }                     // refilled at the next expansion
    void ForceUpdateView();                                         // refilled now
    template<class T> void SafeCall(const Action<Ptr<T>>& action) { // not before its view has been set up
        if (viewInitialized && viewTransform) Call(action, As<T>(Ptr(this)));
    }

    std::string view = "Child";                       // the child that is animated and switched
    virtual void OnClickClose();                      // hides it; the screen of a UI state by ending that state
    virtual void OnNavigateBack() { OnClickClose(); } // the back key, when the template has a TBackNavigation

    void Start() final; // a widget's own work: OnStart, OnFrame, OnSwitchedOff
    void Update() final;
    void OnDisable() final;

protected:
    virtual void OnStart() {} // before the widget shows for the first time
    virtual void OnFrame() {} // every frame, shown or not
    virtual void OnSwitchedOff() {}
    virtual void OnSetupView() {} // once, at the first expansion
    virtual void OnBeginExpand() {}
    virtual void OnEndExpand() {}
    virtual void OnBeginShrink() {}
    virtual void OnEndShrink() {}
    virtual bool HasEnded() const { return false; } // what it is about, as an offer: then it closes by itself
    virtual void OnUpdateState() {}                 // every frame while shown
    virtual void UpdateWidgetState(); // serves what was asked for: every frame, and at once when it is asked

    // From OnSetupView: dims what lies behind the widget, and keeps touches from it. For a widget that a touch beside it
    // closes: UseBackscreen([SELF] { Hide(); }, false);
    void UseBackscreen(Action<> touchHandler = nullptr, bool dimBackground = true);
    void UseBackscreen(Ptr<LayerPanel> panel, Action<> touchHandler, bool dimBackground); // behind another panel
    void UseOverlayBackscreen(Action<> touchHandler = nullptr, bool dimBackground = true) {
        UseBackscreen(std::move(touchHandler), dimBackground); // the panel's layer tells the root
    }
    void RequestExpansion(Ptr<SceneObject> target); // as Expand, but the view is filled at the next frame

    // ---- for the bases that animate
    void SetupViewTransform(Ptr<SceneObject> view); // hidden at once, and ready to expand
    virtual void OnSetupViewTransform() {}          // the view takes its hidden pose
    virtual void PoseForExpand() {}
    virtual void PlayExpand() = 0; // ends with OnExpanded
    virtual int PlayShrink() = 0;  // ends with OnShrinked; gives the tween's id
    void OnExpanded();
    void OnShrinked();
    void FillView();
    Ptr<SceneObject> viewTransform;

private:
    template<class F> void RunHook(const std::string& name, F hook);
    void RaiseBeginExpand() { Raise(WidgetMoment::OnBeginExpand); }
    void RaiseEndExpand() { Raise(WidgetMoment::OnEndExpand); }
    void RaiseBeginShrink() { Raise(WidgetMoment::OnBeginShrink); }
    void RaiseEndShrink() { Raise(WidgetMoment::OnEndShrink); }
    void BeginExpansion();
    void BeginShrinking();
    void HideBackscreen();

    bool viewInitialized = false, viewIsDirty = true;
    WidgetState currentState = Undefined, reqState = Undefined;
    int shrinkTweenID = 0;
    Ptr<SceneObject> attachTarget;
    Action<> hideBackscreen; // set while its backscreen is shown
};

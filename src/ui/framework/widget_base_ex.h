#pragma once
#include "ui/framework/widget_base.h"

class LayerPanel;

// Base of the popups that open and close with an animation. The object stays active while the popup is hidden; only its
// view is deactivated. A popup fills its view in OnUpdateView and sets itself up once in OnSetupView. After Start,
// Show and Hide take effect immediately, unless the popup is still opening.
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
    void SetDirtyView() { viewIsDirty = true; }                     // refills the view when it is next expanded
    void ForceUpdateView();                                         // refills the view immediately
    template<class T> void SafeCall(const Action<Ptr<T>>& action) { // calls `action` if the view has been set up
        if (viewInitialized && viewTransform) Call(action, As<T>(Ptr(this)));
    }

    std::string view = "Child"; // the child that is animated and hidden
    // Hides the widget. If it is the screen of the current UI state, it does so by leaving that state.
    virtual void OnClickClose();
    virtual void OnNavigateBack() { OnClickClose(); } // called by the back key, if the template has a TBackNavigation

    void Start() final; // derived widgets override OnStart, OnFrame and OnSwitchedOff instead
    void Update() final;
    void OnDisable() final;

protected:
    virtual void OnStart() {} // called before the widget is shown for the first time
    virtual void OnFrame() {} // called every frame, even while the widget is hidden
    virtual void OnSwitchedOff() {}
    virtual void OnSetupView() {} // called once, at the first expansion
    virtual void OnBeginExpand() {}
    virtual void OnEndExpand() {}
    virtual void OnBeginShrink() {}
    virtual void OnEndShrink() {}
    // Returns true once the widget's subject, such as a limited offer, has ended. The widget then closes automatically.
    virtual bool ShouldClose() const { return false; }
    virtual void OnUpdateState() {} // called every frame while the widget is fully open
    // Carries out a requested Expand or Shrink. Runs every frame, and right after each request.
    virtual void UpdateWidgetState();

    // Call this in OnSetupView. Dims everything behind the widget and blocks touches there. To close the widget when
    // the player taps outside it: UseBackscreen([SELF] { Hide(); }, false);
    void UseBackscreen(Action<> touchHandler = nullptr, bool dimBackground = true);
    // Puts the backscreen behind `panel`.
    void UseBackscreen(Ptr<LayerPanel> panel, Action<> touchHandler, bool dimBackground);
    void UseOverlayBackscreen(Action<> touchHandler = nullptr, bool dimBackground = true) {
        // This uses the overlay's backscreen if the widget's panel is in the overlay's layer.
        UseBackscreen(std::move(touchHandler), dimBackground);
    }
    void RequestExpansion(Ptr<SceneObject> target); // like Expand, but fills the view in the next frame

    // ---- for base classes that animate
    void SetupViewTransform(Ptr<SceneObject> view); // hides the view immediately, so that it can be expanded
    virtual void OnSetupViewTransform() {}          // puts the view into its hidden pose
    virtual void PoseForExpand() {}
    virtual void PlayExpand() = 0; // calls OnExpanded at the end
    virtual int PlayShrink() = 0;  // calls OnShrinked at the end; returns the tween's ID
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
    Action<> hideBackscreen; // null unless the widget's backscreen is shown
};

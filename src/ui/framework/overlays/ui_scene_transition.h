#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "ui/framework/overlays/scene_transition_engine.h"
#include "ui/framework/overlays/scene_transition_widget_kit.h"

NAMED_ENUM(SceneTransitionMode, None, Wait_Load, Wait_EnterBuilding, Wait_LeaveBuilding, Wait_VisitTown)

// The cover over the whole screen while one place gives way to another: a curtain at doors, else a picture with a tip.
// It outlives the scene, and goes when it has risen again.
class UISceneTransition final : public Component {
public:
    static bool IsVisible();       // it covers the screen, and does not rise yet
    static bool WaitsToBeRaised(); // it covers the screen, or is on its way down

    void Show(); // at once
    void FadeOut(SceneTransitionMode mode);
    void FadeIn(Action<> onFinishedFadeIn); // with the cover that has fallen last
    void DestroyAll() { DestroyNow(object); }
    SceneTransitionMode Mode() const { return currentTransition; }

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    bool IsCurtain() const;
    Child<SceneTransitionWidgetKit> widgetKitTransition{"Picture"};
    Child<SceneTransitionEngine> engineTransition{"Curtain"};
    SceneTransitionMode currentTransition = SceneTransitionMode::None;
    bool covers = false;
    bool waitsToBeRaised = false;
};

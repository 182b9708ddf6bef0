#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "ui/framework/overlays/scene_transition_engine.h"
#include "ui/framework/overlays/scene_transition_widget_kit.h"

NAMED_ENUM(SceneTransitionMode, None, Wait_Load, Wait_EnterBuilding, Wait_LeaveBuilding, Wait_VisitTown)

// Covers the whole screen while the player is moving from one place to another: with a curtain at doors, otherwise with
// an image and a tip. It survives the change of scene, and is destroyed once it has opened again.
class UISceneTransition final : public Component {
public:
    static bool IsVisible();   // true: the screen is covered, and the cover isn't opening yet
    static bool NeedsFadeIn(); // true: the screen is covered or being covered, and nothing has uncovered it yet

    void Show(); // covers the screen immediately
    void FadeOut(SceneTransitionMode mode);
    void FadeIn(Action<> onFinishedFadeIn); // opens the most recent cover
    void DestroyAll() { DestroyNow(object); }
    SceneTransitionMode Mode() const { return currentTransition; }

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    bool UsesCurtain() const;
    Child<SceneTransitionWidgetKit> widgetKitTransition{"Picture"};
    Child<SceneTransitionEngine> engineTransition{"Curtain"};
    SceneTransitionMode currentTransition = SceneTransitionMode::None;
    bool covers = false;
    bool needsFadeIn = false;
};

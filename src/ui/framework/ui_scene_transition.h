#pragma once
#include "engine/object/component.h"

NAMED_ENUM(SceneTransitionMode, None, Wait_Load, Wait_EnterBuilding, Wait_LeaveBuilding, Wait_VisitTown)

// The curtain before a change of scene. It outlives the scene, and goes when it has risen again.
class UISceneTransition final : public Component { // TODO its pictures
public:
    void Awake() override;
    void Show(); // at once
    void FadeOut(SceneTransitionMode mode, bool destroyOnFinish);
    void FadeIn(Action<> onFinishedFadeIn);
    void DestroyAll() { DestroyNow(object); }
};

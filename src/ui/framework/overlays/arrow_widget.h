#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/touch_box.h"
#include "ui/framework/popups/popup_base_type0.h"

// Shows the player where to touch: an arrow that bounces on a widget or on a thing of the town, and goes with it. A touch
// on an arrow is one on the widget at its tip.
//   WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::OnWidget)->SetTarget(button)->SetDestroyAfter(3);
class ArrowWidget final : public PopupBaseType0 {
public:
    static constexpr char OnWidget[] = "Touch Arrow Surface Widget", InTown[] = "Touch Arrow Back Widget";

    Ptr<SceneObject> Target() const;
    Ptr<ArrowWidget> SetTarget(Ptr<SceneObject> target);
    Ptr<ArrowWidget> SetTarget(Ptr<SceneObject> target, float offsetY) {
        return SetTarget(target)->SetOffsetY(offsetY);
    }
    Ptr<ArrowWidget> SetOffsetY(float offsetY);   // above a thing of the town
    Ptr<ArrowWidget> SetDestroyAfter(float secs); // it then hides; 0, as whenever it is shown again: never
    Ptr<ArrowWidget> RotateTo(int degree);        // until it is shown again
    Ptr<ArrowWidget> TurnAtTheTop();              // from below where the screen's upper edge would cut it off; likewise
    Ptr<ArrowWidget> KeepOff(float distance); // from the target's middle, in units of the UI; until it is shown again

    void onArrowFinished();
    void onEffectEnd(Ptr<SceneObject> effect) { effect->SetActive(false); }

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnFrame() override;
    void OnBeginExpand() override;

private:
    void GoToTarget();
    void PassTouchesOn();
    Routine PlayTouch();
    Child<SceneObject> bounce{"Child/Anim"};
    Child<TweenPlayer> arrow{"Child/Anim/Arrow"};
    Child<TouchBox> picture{"Child/Anim/Arrow", optional}; // of an arrow on a widget
    Child<SceneObject> touch{"Child/Touch"}, touch2{"Child/Touch2"};
    float timer = 0;
    bool wasShown = false, turnsAtTheTop = false, hasTarget = false;
};

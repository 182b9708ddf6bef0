#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/touch_box.h"
#include "ui/framework/popups/popup_base_type0.h"

// An arrow that shows the player where to touch. It bounces on a widget or on an object in the town, follows it, and
// disappears with it. A touch on the arrow counts as a touch on the widget at its tip.
//   WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::OnWidget)->SetTarget(button)->SetDestroyAfter(3);
class ArrowWidget final : public PopupBaseType0 {
public:
    static constexpr char OnWidget[] = "Touch Arrow Surface Widget", InTown[] = "Touch Arrow Back Widget";

    void Show() override;
    Ptr<SceneObject> Target() const;
    Ptr<ArrowWidget> SetTarget(Ptr<SceneObject> target);
    Ptr<ArrowWidget> SetTarget(Ptr<SceneObject> target, float offsetY) {
        return SetTarget(target)->SetOffsetY(offsetY);
    }
    // These settings are reset whenever the arrow is shown again.
    Ptr<ArrowWidget> SetOffsetY(float offsetY);   // sets the arrow's height above an object in the town
    Ptr<ArrowWidget> SetDestroyAfter(float secs); // hides the arrow after `secs` seconds; 0: never
    Ptr<ArrowWidget> RotateTo(int degree);
    Ptr<ArrowWidget> SetFlipsNearTop();           // makes the arrow point from below if it doesn't fit above
    Ptr<ArrowWidget> SetDistance(float distance); // sets the distance from the target's middle, in UI units

    void onArrowFinished();
    void onEffectEnd(Ptr<SceneObject> effect) { effect->SetActive(false); }

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnFrame() override;
    void OnBeginExpand() override;

private:
    void GoToTarget();
    void PassTouchesToTarget();
    Routine PlayTouch();
    Child<SceneObject> bounce{"Child/Anim"};
    Child<TweenPlayer> arrow{"Child/Anim/Arrow"};
    Child<TouchBox> picture{"Child/Anim/Arrow", optional}; // only exists for an arrow on a widget
    Child<SceneObject> touch{"Child/Touch"}, touch2{"Child/Touch2"};
    float timer = 0;
    bool flipsNearTop = false, hasTarget = false;
};

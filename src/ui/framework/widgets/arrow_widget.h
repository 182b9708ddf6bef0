#pragma once
#include "engine/tween/tween_player.h"
#include "ui/framework/popup_base_type0.h"

// Shows the player where to touch: an arrow that bounces on a widget or on a thing of the town.
//   WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::OnWidget, [=](auto arrow) { arrow->SetTarget(button); });
class ArrowWidget final : public PopupBaseType0 {
public:
    static constexpr char OnWidget[] = "Touch Arrow Surface Widget", InTown[] = "Touch Arrow Back Widget";

    void SetTarget(Ptr<SceneObject> target);
    void SetTarget(Ptr<SceneObject> target, float offsetY);
    void SetOffsetY(float offsetY);                    // above a thing of the town
    void SetDestroyAfter(float secs) { timer = secs; } // it then hides, as often as it is shown; 0: never
    void RotateTo(float degrees) { object->SetAngles({0, 0, degrees}); } // until it is shown again
    void OnArrowFinished();

protected:
    void OnUpdateView() override;
    void OnBeginExpand() override;

private:
    Routine PlayTouch();
    Child<TweenPlayer> arrow{"Child/Anim/Arrow"};
    Child<SceneObject> touch{"Child/Touch"}, touch2{"Child/Touch2"};
    float timer = 0;
};

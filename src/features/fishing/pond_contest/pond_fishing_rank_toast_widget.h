#pragma once
#include "engine/object/scene_object.h"
#include "ui/framework/widget_base.h"

// Slides in when the player's rank in the top three changes, and hides after a moment. If shown again, it starts over.
class PondFishingRankToastWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Pond Fishing Rank Toast Widget";
    int rank = 0;
    bool rankUp = false; // the new rank is better

    void Show() override;

protected:
    void OnUpdateView() override;
    void OnShow() override;
    bool OnHide() override;

private:
    static constexpr float OffsetY = 130, TweenMoveTime = 0.3f;

    Child<SceneObject> viewTransform{"Child"}, up{"Child/Up"}, down{"Child/Down"}, deco{"Child/Deco"};
};

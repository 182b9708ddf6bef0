#pragma once
#include "engine/object/scene_object.h"
#include "ui/framework/widget_base.h"

// Slides in when the player's place in the contest has changed, and goes by itself. Shown again, it begins anew.
class PondFishingRankToastWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Pond Fishing Rank Toast Widget";
    int rank = 0;        // the new place
    bool rankUp = false; // it is a better one

    void Show() override;

protected:
    void OnUpdateView() override;
    void OnShow() override;
    bool OnHide() override;

private:
    static constexpr float OffsetY = 130, TweenMoveTime = 0.3f;

    Child<SceneObject> viewTransform{"Child"}, up{"Child/Up"}, down{"Child/Down"}, deco{"Child/Deco"};
};

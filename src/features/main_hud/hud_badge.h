#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/element.h"

// The badge on a menu button that shows that something is new. It pulses when its number grows.
class HUDBadge final : public Component {
public:
    void ExpandNewIcon(int count); // `count`: the number to show; 0: keeps the previous number
    void ShrinkNewIcon();
    void StartNewAnimation() { throb->SetEnabled(true); }
    void StopNewAnimation();

private:
    Child<TextLabel> text{"Anim/Text"};
    Child<ScaleTween> throb{"Anim"};
    int shownCount = 0;
    int tweenID = 0;
    bool isShrinking = false;
};

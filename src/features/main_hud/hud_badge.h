#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/element.h"

// The mark on a menu's button that says that something new waits there. It pops up, and throbs when its number grows.
class HUDBadge final : public Component {
public:
    void ExpandNewIcon(int count); // 0 leaves its text as it is
    void ShrinkNewIcon();
    void StartNewAnimation() { throb->SetEnabled(true); }
    void StopNewAnimation();

private:
    Child<TextLabel> text{"Anim/Text"};
    Child<ScaleTween> throb{"Anim"};
    int shownCount = 0;
    int tweenID = 0;
    bool isGoing = false;
};

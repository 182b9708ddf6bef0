#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/element.h"

// An amount on the main HUD. It counts up to a larger amount and shows a smaller one immediately.
class HUDCounter : public Component {
public:
    void ShowAmount(int amount, bool progress);
    Child<SceneObject> icon{"Icon"}, add{"Add"};
    Child<TextLabel> number{"Number"};
    Child<SpriteLoop> flash{"FX"};

private:
    static double UpdateQty(double target, double current, bool progress, Ptr<TextLabel> label);
    double shown = 0;
};

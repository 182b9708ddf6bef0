#pragma once
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

// A ring that fills while the player holds a finger on an object in the town. The code that opens it sets the target of
// its TFollowObject.
class LongPressWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "LongPress Widget";

    void Update() override;

private:
    Child<SpriteView> foreground{"Child/ForeGounnd"};
    float heldFor = 0; // seconds; never reset, because each press has a new ring
};

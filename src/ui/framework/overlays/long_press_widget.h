#pragma once
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

// The ring that fills while a finger rests on a thing of the town. Its opener sets the target of its TFollowObject.
class LongPressWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "LongPress Widget";

    void Update() override;

private:
    Child<SpriteView> foreground{"Child/ForeGounnd"};
    float heldFor = 0; // seconds: each press has a ring of its own
};

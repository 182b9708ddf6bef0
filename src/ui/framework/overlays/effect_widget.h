#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/widget_base.h"

// Plays its animation once, then hides.
class EffectWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Effect Widget";
    void Update() override;

private:
    Child<SpriteLoop> anim{"Child"};
};

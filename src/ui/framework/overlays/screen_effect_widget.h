#pragma once
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

// Tints the whole town in the colour of the current weather.
class ScreenEffectWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Screen Effect Widget";

    void Update() override;

private:
    Child<Element> layer{"Layer"};
};

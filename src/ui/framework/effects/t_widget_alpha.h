#pragma once
#include "engine/ui/element.h"

// Holds the alpha of a widget, whatever else changes its colour.
class TWidgetAlpha final : public Component {
public:
    float alpha = 1;
    Ptr<Element> widget;

    void Update() override;
};

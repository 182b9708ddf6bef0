#pragma once
#include "engine/ui/element.h"

// Keeps the alpha of `widget` at `alpha`, whatever else changes its colour.
class TWidgetAlpha final : public Component {
public:
    float alpha = 1;
    Ptr<Element> widget;

    void Update() override;
};

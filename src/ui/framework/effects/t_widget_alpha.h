#pragma once
#include "engine/ui/element.h"

// Keeps the alpha of `widget` at `alpha`, even if other code changes its colour.
class TWidgetAlpha final : public Component {
public:
    float alpha = 1;
    Ptr<Element> widget;

    void Update() override;
};

#pragma once
#include "engine/object/component.h"

// Keeps the panel beside it above the one on which it stands, whatever depth its screen has or is given.
class PanelAbove final : public Component {
public:
    int by = 1;

    void OnEnable() override;
};

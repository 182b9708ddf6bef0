#pragma once
#include "engine/object/component.h"

// Puts the panel on its object in front of the parent panel, regardless of the parent's depth.
class PanelAbove final : public Component {
public:
    int by = 1;

    void OnEnable() override;
};

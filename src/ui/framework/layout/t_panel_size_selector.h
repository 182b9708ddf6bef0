#pragma once
#include "engine/math/vec4.h"
#include "engine/object/component.h"
#include "engine/ui/layer_panel.h"

// Gives a panel one of several places and sizes.
class TPanelSizeSelector : public Component {
public:
    Ptr<LayerPanel> target;       // none: the one beside it
    std::vector<Vec4> panelSizes; // x, y, width, height
    int selectedIndex = 0;

    void UpdatePanel(int index);
    void Awake() override;
};

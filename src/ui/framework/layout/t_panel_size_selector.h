#pragma once
#include "engine/math/vec4.h"
#include "engine/object/component.h"
#include "engine/ui/layer_panel.h"

// Switches a panel between several positions and sizes.
class TPanelSizeSelector : public Component {
public:
    Ptr<LayerPanel> target;       // null: the one on this object
    std::vector<Vec4> panelSizes; // x, y, width, height
    int selectedIndex = 0;

    void UpdatePanel(int index);
    void Awake() override;
};

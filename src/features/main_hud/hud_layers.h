#pragma once
#include "engine/ui/layer_panel.h"
#include <algorithm>

// While a reward flies to a part of the HUD, that part is shown in front of all open screens. It needs a panel of its
// own.
namespace HUDLayers {
inline void LiftOverScreens(Ptr<SceneObject> part) {
    constexpr int OverScreens = 299;
    part->Get<LayerPanel>()->depth = OverScreens;
}

inline void KeepBelow(Ptr<SceneObject> part, int depth) {
    auto panel = part->Get<LayerPanel>();
    panel->depth = std::min(panel->depth, depth - 1);
}

inline void PutBack(Ptr<SceneObject> part) {
    part->Get<LayerPanel>()->depth = part->Parent()->GetInParents<LayerPanel>()->depth;
}
}

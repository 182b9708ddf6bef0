#pragma once
#include "engine/ui/layer_panel.h"
#include <algorithm>

// While a reward is flying to a part of the HUD, that part is in front of all open screens. It needs its own panel.
namespace HUDLayers {
inline void LiftOverScreens(Ptr<SceneObject> part) {
    constexpr int OverScreens = 299;
    part->Get<LayerPanel>()->depth = OverScreens;
}

inline void LowerBelow(Ptr<SceneObject> part, int depth) {
    auto panel = part->Get<LayerPanel>();
    panel->depth = std::min(panel->depth, depth - 1);
}

inline void ResetDepth(Ptr<SceneObject> part) {
    part->Get<LayerPanel>()->depth = part->Parent()->GetInParents<LayerPanel>()->depth;
}
}

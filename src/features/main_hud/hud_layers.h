#pragma once
#include "engine/ui/layer_panel.h"
#include <algorithm>

// Shows a part of the HUD in front of all open screens while a reward is flying to it. The part needs its own panel.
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

#pragma once
#include "engine/ui/layer_panel.h"
#include <algorithm>

// A part of the HUD to which a reward flies is seen meanwhile, whatever screen was open before. It has a panel of its own.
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

// The steps that the change jobs of the town's things share. Each passes over a null model or controller.
#pragma once
#include "engine/object/scene_object.h"

class ConstructionController;

namespace Jobs {
template<class Model, class Move> void MoveModel(Ref<Model> model, const Move& move) {
    if (!model) return;
    if constexpr (requires { move.TownRef; }) model->SetTownRefID(move.TownRef); // else it can't leave its area
    if constexpr (requires { model->LocalGridPos; })
        model->SetLocalGridPos(move.Pos, move.Direction); // a building
    else
        model->SetPos(move.Pos, move.Direction);
}

// ---- of those that take time to build

void PlaySiteSound(Ref<ConstructionController> ctrl);

template<class Manager, class Model> void ShowNewConstruction(Manager& manager, Ref<Model> model) {
    PlaySiteSound(manager.Show(model));
}

// The workers, whom picking it up has sent away, come back.
template<class Manager, class Model> void ShowMovedConstruction(Manager& manager, Ref<Model> model) {
    if (auto ctrl = model ? manager.Move(model) : nullptr) ctrl->RecallWorkers();
}

void ShowConstructionState(Ref<ConstructionController> ctrl); // loads it anew, and closes the screen of its wait
}

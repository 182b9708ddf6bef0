// Common steps of the jobs that apply changes to the town's objects. They ignore null models and controllers.
#pragma once
#include "engine/object/scene_object.h"

class ConstructionController;

namespace Jobs {
template<class Model, class Move> void MoveModel(Ref<Model> model, const Move& move) {
    if (!model) return;
    // An object without TownRef can't leave its area.
    if constexpr (requires { move.TownRef; }) model->SetTownRefID(move.TownRef);
    if constexpr (requires { model->LocalGridPos; })
        model->SetLocalGridPos(move.Pos, move.Direction); // a building
    else
        model->SetPos(move.Pos, move.Direction);
}

// ---- objects that take time to build

void PlaySiteSound(Ref<ConstructionController> ctrl);

template<class Manager, class Model> void ShowNewConstruction(Manager& manager, Ref<Model> model) {
    PlaySiteSound(manager.Show(model));
}

// Moves the object in the scene, together with its workers.
template<class Manager, class Model> void ShowMovedConstruction(Manager& manager, Ref<Model> model) {
    if (auto ctrl = model ? manager.Move(model) : nullptr) ctrl->RespawnWorkers();
}

void ReloadConstruction(Ref<ConstructionController> ctrl); // reloads it and closes its construction screen
}

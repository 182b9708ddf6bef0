// The steps that the change jobs of all kinds share which take time to build. Each passes over a null model or controller.
#pragma once
#include "engine/object/scene_object.h"

class ConstructionController;

namespace Jobs {
template<class Model, class Move> void MoveModel(Ref<Model> model, const Move& move) {
    if (!model) return;
    model->SetTownRefID(move.TownRef);
    model->SetPos(move.Pos, move.Direction);
}

void PlayConstructionSound(Ref<ConstructionController> ctrl);
void SettleAfterMove(Ref<ConstructionController> ctrl, bool needsWorkers);

template<class Manager, class Model> void ShowNewConstruction(Manager& manager, Ref<Model> model) {
    PlayConstructionSound(manager.Show(model));
}

// Its workers, whom picking it up has sent away, come back.
template<class Manager, class Model> void ShowMovedConstruction(Manager& manager, Ref<Model> model) {
    if (model) SettleAfterMove(manager.Move(model), model->IsWaitForBuild());
}

void ShowConstructionState(Ref<ConstructionController> ctrl); // loads it anew, and closes the screen of its wait
}

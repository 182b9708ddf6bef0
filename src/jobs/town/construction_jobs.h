// The steps that the change jobs of the town's things share. Each passes over a null model or controller.
#pragma once
#include "core/game/instance_id.h"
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

void ForgetMovingMark(InstanceID id); // it has come to another area, or is gone: it is no longer on its way

// ---- of those that take time to build

void PlaySiteSound(Ref<ConstructionController> ctrl);
void SettleAfterMove(Ref<ConstructionController> ctrl); // its workers, whom picking it up has sent away, come back

template<class Manager, class Model> void ShowNewConstruction(Manager& manager, Ref<Model> model) {
    PlaySiteSound(manager.Show(model));
}

template<class Manager, class Model> void ShowMovedConstruction(Manager& manager, Ref<Model> model) {
    if (model) SettleAfterMove(manager.Move(model));
}

void ShowConstructionState(Ref<ConstructionController> ctrl); // loads it anew, and closes the screen of its wait
}

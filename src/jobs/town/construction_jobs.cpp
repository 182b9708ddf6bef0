#include "jobs/town/construction_jobs.h"
#include "core/audio/sound_manager.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/town/moving_prop_data.h"
#include "ui/framework/widget_manager.h"
#include "world/construction/construction_controller.h"

namespace Jobs {
void PlayConstructionSound(Ref<ConstructionController> ctrl) {
    if (auto site = ctrl ? ctrl->GetSceneObject() : nullptr)
        SoundManager::Instance().PlayOnTarget(-1, "3D-Construction-Select", /*volume=*/0.8f, /*loop=*/false, site);
}

void SettleAfterMove(Ref<ConstructionController> ctrl, bool needsWorkers) {
    if (!ctrl) return;
    if (needsWorkers) ctrl->CreateCreatureCtrl(/*forceSpawn=*/true);
    DataManager::Instance().GameSession->MovingProps->RemoveMovingData(ctrl->ID()); // it may be from another area
}

void ShowConstructionState(Ref<ConstructionController> ctrl) {
    if (!ctrl) return;
    ctrl->Rebuild();
    WidgetManager::Instance().Hide("UnderConstruction Widget");
}
}

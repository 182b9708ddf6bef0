#include "jobs/town/construction_jobs.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/town/moving_prop_data.h"
#include "ui/framework/widget_manager.h"
#include "world/construction/construction_controller.h"
#include "world/construction/construction_sounds.h"

namespace Jobs {
void ForgetMovingMark(InstanceID id) { DataManager::Instance().GameSession->MovingProps->RemoveMovingData(id); }

void PlaySiteSound(Ref<ConstructionController> ctrl) {
    if (auto site = ctrl ? ctrl->GetSceneObject() : nullptr) ConstructionSounds::PlaySite(site);
}

void SettleAfterMove(Ref<ConstructionController> ctrl) {
    if (!ctrl) return;
    ctrl->RecallWorkers();
    ForgetMovingMark(ctrl->ID());
}

void ShowConstructionState(Ref<ConstructionController> ctrl) {
    if (!ctrl) return;
    ctrl->Rebuild();
    WidgetManager::Instance().Hide("UnderConstruction Widget");
}
}

#include "world/production/factories/specialty_maker_manager.h"
#include "foundation/math/random.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "world/effects/tip_icon_manager.h"

void SpecialtyMakerManager::ChangeCtrlState() {
    constexpr auto Tip = Blueprint::TipIconType::SpecialtyMaker;
    if (DataManager::Instance().IsInMyTown()) return;
    const bool mayHelp = DataManager::Instance().MyAvatar->Level >=
                         BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::Chinese_Help_Specialty);
    std::vector<Ptr<SceneObject>> waiting;
    for (auto& [no, ctrl] : Ctrls)
        if (mayHelp && ctrl->GetSceneObject() && ctrl->CheckSpecialtyData()) waiting.push_back(ctrl->GetSceneObject());
    if (waiting.empty())
        TipIconManager::Instance().Hide(Tip);
    else
        TipIconManager::Instance().Show(Tip, waiting.at(size_t(Random::Range(0, int(waiting.size())))));
}

void SpecialtyMakerManager::ShowCompleteWidget(bool active) {
    for (auto& [no, ctrl] : Ctrls) ctrl->ShowCompleteWidget(active);
}

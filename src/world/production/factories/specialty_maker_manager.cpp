#include "world/production/factories/specialty_maker_manager.h"
#include "foundation/math/random.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "world/effects/tip_icon_manager.h"

void SpecialtyMakerManager::ChangeCtrlState() {
    constexpr auto Tip = Blueprint::TipIconType::SpecialtyMaker;
    auto& data = DataManager::Instance();
    if (data.IsInMyTown()) return;
    const int levelToHelp = BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::Chinese_Help_Specialty);
    const bool mayHelp = !data.Town->IsNpcTown() && data.MyAvatar->Level >= levelToHelp;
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

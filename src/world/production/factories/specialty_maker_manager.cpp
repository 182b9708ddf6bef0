/*
 * Applies changes to all specialty makers of the town and picks one to point out to a visitor. A
 * level-up refreshes the marks and the tip icon, since the right to help depends on a permit
 * level.
 */
#include "world/production/factories/specialty_maker_manager.h"
#include "core/events/world_event_manager.h"
#include "foundation/math/random.h"
#include "state/data_manager.h"
#include "world/effects/tip_icon_manager.h"

SpecialtyMakerManager::SpecialtyMakerManager() {
    WorldEventManager::Instance().OnLevelUpAsObservable().Subscribe(this, [this](int32_t) {
        for (auto& [no, ctrl] : Ctrls) ctrl->UpdateHelperMarks();
        ChangeCtrlState();
    });
}

void SpecialtyMakerManager::ChangeCtrlState() {
    constexpr auto Tip = Blueprint::TipIconType::SpecialtyMaker;
    auto& data = DataManager::Instance();
    // In the player's own town, the icon is neither shown nor hidden here.
    if (data.IsInMyTown()) return;
    std::vector<Ptr<SceneObject>> waiting;
    for (auto& [no, ctrl] : Ctrls)
        if (ctrl->GetSceneObject() && ctrl->CheckSpecialtyData()) waiting.push_back(ctrl->GetSceneObject());
    // The list isn't empty in the second branch. With three makers the index must be 0 to 2, since
    // at() throws beyond that.
    if (waiting.empty())
        TipIconManager::Instance().Hide(Tip);
    else
        TipIconManager::Instance().Show(Tip, waiting.at(size_t(Random::Range(0, int(waiting.size())))));
}

void SpecialtyMakerManager::ShowCompleteWidget(bool active) {
    for (auto& [no, ctrl] : Ctrls) ctrl->ShowCompleteWidget(active);
}

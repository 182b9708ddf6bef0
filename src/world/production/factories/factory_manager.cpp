/*
 * Refreshes the products of all registered factories on a level-up, and passes the showing or
 * hiding of bubbles on to them.
 */
#include "world/production/factories/factory_manager.h"
#include "core/events/world_event_manager.h"

FactoryManager::FactoryManager() {
    WorldEventManager::Instance().OnLevelUpAsObservable().Subscribe(this, [this](int32_t) {
        for (auto& [no, ctrl] : Ctrls) ctrl->ResetProductState();
    });
}

void FactoryManager::ShowCompleteWidget(bool active) {
    for (auto& [no, ctrl] : Ctrls) ctrl->ShowCompleteWidget(active);
}

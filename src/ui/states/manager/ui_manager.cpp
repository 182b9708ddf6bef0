#include "ui/states/manager/ui_manager.h"
#include "core/config/system_result.h"
#include "foundation/log/not_built.h"
#include "platform/eventlog/event_log_manager.h"
#include "ui/states/views/ui_state_idle.h"

void UIManager::ChangeState(Ref<UIStateBase> state) {
    EventLogManager::Instance().SetSceneData(EventKeys::UIState, ClassName(*state));
    states->ChangeState(std::move(state), true);
}

void UIManager::ChangeToBasicState() { ChangeState(New<UIStateIdle>()); } // TODO what the player's scene asks for

void UIManager::AddEventPopup() { NotBuilt("AddEventPopup"); }

UIState UIManager::GetCurrentState() const { return UIState(states->StateID.Get()); }

Ref<UIStateBase> UIManager::GetUIStateBase() const { return As<UIStateBase>(states->GetCurrentState()); }

bool UIManager::IsMultiTargetSelectionMode() const {
    switch (GetCurrentState()) {
    case UIState::TreeHarvest:
    case UIState::TreeCut:
    case UIState::CropSeed:
    case UIState::CropHarvest:
    case UIState::LivestockFeed:
    case UIState::LivestockGather:
    case UIState::WildGather: return true;
    default: return false;
    }
}

bool UIManager::IsAllowNetMoveSync() const {
    using enum UIState;
    for (auto allowed : {Normal, Cinematic, Tutorial, TownLeave, BirdsEyeView, SelectMultiTarget, BeautyShop,
             PondFishing, LemurGameReady, LemurGame})
        if (GetCurrentState() == allowed) return true;
    return false;
}

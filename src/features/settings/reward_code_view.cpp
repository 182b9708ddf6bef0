#include "features/settings/reward_code_view.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "requests/social/gift_requests.h"
#include "state/session/account_info.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(RewardCodeView, Component, (), (OnClickRewardCode))

void RewardCodeView::UpdateView() {
    constexpr int OpensAtLevel = 15;
    isAsking = false; // an answer that got lost is not waited for
    bool isOpen = GameManager->Account->Level >= OpensAtLevel;
    okay->SetActive(isOpen);
    locked->SetActive(!isOpen);
}

void RewardCodeView::OnClickRewardCode() {
    if (rewardCodeInput->value.empty() || std::exchange(isAsking, true)) return;
    auto onAnswer = GOAction<Orvo::NotificationGiftResult>::New(object);
    NetworkHelper::SendRewardCode(rewardCodeInput->value, onAnswer->OnLive([SELF](auto result) { OnAnswer(result); }));
}

void RewardCodeView::OnAnswer(Orvo::NotificationGiftResult result) {
    using enum Orvo::NotificationGiftResult;
    isAsking = false;
    const char* text = result == Success           ? "RewardCode_Gift_Success"
                       : result == AlreadyRewarded ? "RewardCode_Gift_AlreadyRewarded"
                                                   : "RewardCode_Gift_BadId";
    WidgetManager::Instance().Alert(AlertMessageType::Info, text);
    if (result == Success) UIManager::Instance().ChangeToBasicState();
}

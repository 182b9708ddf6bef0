/*
 * Sends a typed gift code to the server and tells the player the result, provided that the
 * account's level is high enough. UpdateView shows either the button or a label with the required
 * level. While a code is being checked, the request lock keeps a second one from being sent.
 */
#include "features/settings/reward_code_view.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/chat.h"
#include "requests/social/gift_requests.h"
#include "state/session/account_info.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(RewardCodeView, Component, (), (OnClickRewardCode))

void RewardCodeView::UpdateView() {
    constexpr int OpensAtLevel = 15;
    // The limit itself is enough: level 15 can redeem codes, level 14 can't.
    bool isOpen = GameManager->Account->Level >= OpensAtLevel;
    okay->SetActive(isOpen);
    locked->SetActive(!isOpen);
    locked->text = StringUtil::GetUIString("RewardCode_Locked", std::to_string(OpensAtLevel));
}

void RewardCodeView::OnClickRewardCode() {
    auto requests = WidgetBase::RequestLockOf(object);
    // The text is checked before the lock is taken, because only a request that is really sent
    // releases the lock again.
    if (rewardCodeInput->value.empty() || !requests->TryLock()) return;
    auto onResponse = [SELF](Ref<Orvo::NotificationGiftCollectAck> ack) { OnResponse(ack->Result); };
    NetworkHelper::SendRewardCode(rewardCodeInput->value)->Unlock(requests)->Then(object, onResponse);
}

void RewardCodeView::OnResponse(Orvo::NotificationGiftResult result) {
    using enum Orvo::NotificationGiftResult;
    // Every result other than these two is reported as a wrong code.
    const char* text = result == Success           ? "RewardCode_Gift_Success"
                       : result == AlreadyRewarded ? "RewardCode_Gift_AlreadyRewarded"
                                                   : "RewardCode_Gift_BadId";
    WidgetManager::Instance().Alert(AlertMessageType::Info, text);
    // After a failure the page stays open, so the player can correct the code.
    if (result == Success) UIManager::Instance().ChangeToBasicState();
}

/*
 * Offers the link to the messenger bot or the reward for a visit, depending on whether a messenger
 * ID is known.
 */
#include "features/events/facebook_messenger_bot_view.h"
#include "core/config/entry_meta_info.h"
#include "core/game/game_manager.h"
#include "engine/app/application.h"
#include "engine/object/component_type.h"
#include "platform/native/t_native_calls.h"
#include "protocol/constant.h"
#include "requests/social/facebook_requests.h"
#include "state/tables/blueprint_storage.h"

COMPONENT(FacebookMessengerBotView, Component, (), (OnClickOpen, OnClickGetReward))

static std::string BotUrl() { return GameManager->EntryMeta ? GameManager->EntryMeta->MessengerBotUrl : ""; }

void FacebookMessengerBotView::Update() {
    // The URL comes from EntryMeta, which can be missing at first. The comparison with lastUrl
    // refreshes the view once per new URL instead of on each update.
    if (auto url = BotUrl(); !url.empty() && url != lastUrl) {
        lastUrl = url;
        UpdateView();
    }
}

void FacebookMessengerBotView::UpdateView() {
    // An empty ID counts as no visit, so the link is shown instead of the reward.
    bool hasBeenThere = !TNativeCalls::GetMessengerPSID().empty();
    open->SetActive(!hasBeenThere);
    reward->SetActive(hasBeenThere);
    crystals->text =
        std::to_string(BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FacebookMessengerBotRewardCrystal));
}

void FacebookMessengerBotView::OnClickOpen() { Application::OpenURL(BotUrl()); }

void FacebookMessengerBotView::OnClickGetReward() { NetworkHelper::FacebookMessengerBotRewardCollect(); }

#include "ui/states/views/ui_state_gui_view.h"
#include "characters/base/character_base.h"
#include "characters/presence/character_net_sync.h"
#include "core/game/game_manager.h"
#include "features/chat/chat_widget.h"
#include "features/rewards/floating_message.h"
#include "features/rewards/floating_notices.h"
#include "platform/eventlog/event_log_manager.h"
#include "requests/social/peer_routes.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"

std::string UIStateGUIView::CurrentWidgetID() {
    auto view = As<UIStateGUIView>(UIManager::Instance().GetUIStateBase());
    return view ? view->widgetID : "";
}

static void TellOtherPlayers(UIState state) {
    auto player = StateSteps::PlayersCharacter();
    if (player && GameManager->NetSync.Get() == NetSyncMode::Multi)
        NetworkHelper::P2P::SendUpdateUIState(player->Get<CharacterNetSync>()->NextSyncID(), state);
}

void UIStateGUIView::ArrangeHud() const {
    if (!Has(GUIViewOption::TopHUD))
        StateSteps::ShrinkHud();
    else if (Has(GUIViewOption::BottomHUD))
        StateSteps::ExpandHud();
    else
        StateSteps::ShrinkHudBottom(/*expandOthers=*/true);
    StateSteps::HideSideWidgets(Has(GUIViewOption::Quest), /*chatView=*/false);
    for (auto* notice : {FloatingFollower::Id, FloatingVisitor::Id}) WidgetManager::Instance().Hide(notice);
    FloatingMessage::RemoveRead();
    StateSteps::HideDialog();
}

void UIStateGUIView::Enter() {
    UIStateBase::Enter();
    EventLogManager::Instance().SetSceneData(EventKeys::GUIView, widgetID);
    ArrangeHud();
    Action<> close = WhileCurrent([] { UIManager::Instance().ChangeToBasicState(); });
    ShowBackscreenUntilLeft(Has(GUIViewOption::CloseOnTouchBG) ? close : nullptr, !Has(GUIViewOption::NoDim));

    if (WidgetManager::Instance().IsActive(widgetID)) WidgetManager::Instance().Destroy(widgetID);
    auto screen = ShowUntilLeft(widgetID);
    Call(std::exchange(initializer, nullptr), screen);
    if (Invalid) return; // the initializer has gone on to another state

    UIManager::Instance().DeselectObject();
    StateSteps::PlayPopSound();
    StateSteps::ResetRangeEvents();
    TellOtherPlayers(UIState::GUIView);
}

void UIStateGUIView::Leave() {
    UIStateBase::Leave();
    StateSteps::PlayPopSound();
    TellOtherPlayers(UIState::Idle);
    if (Has(GUIViewOption::Chat)) WidgetManager::Instance().Show<ChatWidget>();
}

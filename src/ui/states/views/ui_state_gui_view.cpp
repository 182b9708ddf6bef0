/*
 * Opens one widget as the player's sole focus and puts the HUD in the matching shape. Enter
 * arranges the HUD by the option flags, lays a backscreen under the widget, shows the widget and
 * passes it to the initializer. The initializer may change the state itself, so the steps after it
 * run only if this state is still valid.
 */
#include "ui/states/views/ui_state_gui_view.h"
#include "features/chat/chat_widget.h"
#include "features/rewards/floating_message.h"
#include "features/rewards/floating_notices.h"
#include "platform/eventlog/event_log_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"

std::string UIStateGUIView::CurrentWidgetID() {
    auto view = As<UIStateGUIView>(UIManager::Instance().GetUIStateBase());
    return view ? view->widgetID : "";
}

void UIStateGUIView::ArrangeHud() const {
    // BottomHUD counts only together with TopHUD: without TopHUD the whole HUD is hidden, even if
    // BottomHUD is set.
    if (!Has(GUIViewOption::TopHUD))
        StateSteps::HideHud();
    else if (Has(GUIViewOption::BottomHUD))
        StateSteps::ShowHud();
    else
        StateSteps::HideHudBottom(/*showOthers=*/true);
    StateSteps::HideSideWidgets(Has(GUIViewOption::Quest), /*chatView=*/false);
    for (auto* notice : {FloatingFollower::Id, FloatingVisitor::Id}) WidgetManager::Instance().Hide(notice);
    FloatingMessage::RemoveReadMessages();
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
    // The member is emptied before the call, so the initializer can't run a second time.
    Call(std::exchange(initializer, nullptr), screen);
    if (Invalid) return; // the initializer has changed the state

    UIManager::Instance().DeselectObject();
    StateSteps::PlayPopSound();
    StateSteps::ResetRangeEvents();
    SendStateToOthersUntilLeft();
}

void UIStateGUIView::Leave() {
    UIStateBase::Leave();
    StateSteps::PlayPopSound();
    if (Has(GUIViewOption::Chat)) WidgetManager::Instance().Show<ChatWidget>();
}

#include "ui/framework/buttons/t_back_navigation.h"
#include "app/game_main.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(TBackNavigation, Component, (target, overrideKey, sendMessage))

namespace {
struct SwitchedOn final : Obj {
    std::vector<Ptr<TBackNavigation>> list; // the last one responds to the back key
};

PerGame<SwitchedOn> switchedOn;
}

void TBackNavigation::OnEnable() {
    Component::OnEnable();
    auto popup = Get<WidgetBaseEx>();
    bool shown = !popup || (popup->State() != WidgetBaseEx::Undefined && popup->State() != WidgetBaseEx::Shrinked);
    if (shown) Register();
    if (!popup) return;
    popup->On(WidgetMoment::OnBeginExpand).Subscribe(WhileOn(), [this](auto) { Register(); });
    popup->On(WidgetMoment::OnEndShrink).Subscribe(WhileOn(), [this](auto) { Unregister(); });
}

void TBackNavigation::OnDisable() {
    Component::OnDisable();
    Unregister();
}

void TBackNavigation::Register() {
    Unregister();
    switchedOn->list.push_back(this);
}

void TBackNavigation::Unregister() { std::erase(switchedOn->list, Ptr(this)); }

// Normally, the most recently enabled component responds. In tutorials, the game itself (the first in the list)
// responds, unless the player is being asked whether to quit.
static Ptr<TBackNavigation> BackKeyReceiver() {
    auto& list = switchedOn->list;
    if (!UIManager::Instance().IsTutorialMode()) return list.back();
    auto question = list.back()->Get<QuestionWidget>();
    return question && question->applicationQuit ? list.back() : list.front();
}

static bool IsPlacing() {
    UIState state = UIManager::Instance().GetCurrentState();
    return state == UIState::PlaceOutdoorReady || state == UIState::PlaceOutdoor ||
           state == UIState::PlaceOutdoorSelect;
}

void TBackNavigation::OnPressBackKey() {
    if (TDoubleClickButton::CloseOpenQuestion() || switchedOn->list.empty()) return;
    auto navigation = BackKeyReceiver();
    auto receiver = navigation->target ? navigation->target : navigation->object;
    if (navigation->overrideKey || !receiver->Active()) return;
    if (receiver->Get<GameMain>() && IsPlacing()) return; // otherwise the key would ask whether to quit the game
    receiver->Send(navigation->sendMessage.empty() ? "OnNavigateBack" : navigation->sendMessage);
}

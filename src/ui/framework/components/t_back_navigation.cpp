/*
 * Sends the back key to one receiver: the component that was enabled last. The enabled ones form a
 * list that is shared across the game.
 */
#include "ui/framework/components/t_back_navigation.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"

COMPONENT(TBackNavigation, Component, (overrideKey, sendMessage))

namespace {
struct SwitchedOn final : Obj {
    std::vector<Ptr<TBackNavigation>> list; // the last one answers
};

PerGame<SwitchedOn> switchedOn;
}

void TBackNavigation::OnEnable() {
    Component::OnEnable();
    switchedOn->list.push_back(this);
}

void TBackNavigation::OnDisable() {
    Component::OnDisable();
    // Components may be disabled in any order, so this one can be anywhere in the list.
    std::erase(switchedOn->list, Ptr(this));
}

void TBackNavigation::OnPressBackKey() {
    if (switchedOn->list.empty()) return;
    auto last = switchedOn->list.back();
    auto receiver = last->target ? last->target : last->object;
    // If the last one doesn't answer, the key press is dropped and not passed to an earlier one.
    if (!last->overrideKey && receiver->Active()) receiver->Send(last->sendMessage);
}

/*
 * Applies a calendar slot's caption, state mark and tap action.
 */
#include "features/events/attendance/login_event_slot.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "ui/framework/gui_util.h"

COMPONENT(LoginEventSlot, Component)

void LoginEventSlot::SetSlotView(std::string caption, State state, Action<Vec2> onCollect) {
    day->text = std::move(caption);
    marks->Set(state);
    // The handler keeps the state given here, so a changed state needs another call.
    icon->Get<PushButton>()->onClick = [SELF, state, onCollect] {
        if (state == State::Ready) onCollect(GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition()));
    };
}

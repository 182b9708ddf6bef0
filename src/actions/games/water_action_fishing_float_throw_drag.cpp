/*
 * Throws a fishing float by drag and drop. DragStart enters the throw state, DragMove tries the
 * throw once the handle is over the fishing spot, and DragRelease leaves the state if the spot
 * wasn't reached. The action counts as ended whenever that state isn't the current one.
 */
#include "actions/games/water_action_fishing_float_throw_drag.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "ui/states/games/float_fishing_states.h"
#include "ui/states/manager/ui_manager.h"

WaterActionFishingFloatThrowDrag::WaterActionFishingFloatThrowDrag(InputTarget spot, int32_t itemRefID)
    : TargetActionBase(ActionButtonID::FloatThrow), itemRefID(itemRefID) {
    UpdateTarget(spot);
}

void WaterActionFishingFloatThrowDrag::Decide(const InputTarget&) {
    SetActionActiveFromLevel(Row<Blueprint::Stuff>(itemRefID)->LevLimit);
}

Ref<UIContextActionButton> WaterActionFishingFloatThrowDrag::NewContext(const InputTarget& tap) {
    auto chosen = New<UIContextItemChooseButton>(tap);
    chosen->itemRefID = itemRefID;
    return chosen;
}

static Ref<UIStateFishingFloatThrow> ThrowUnderWay() {
    return As<UIStateFishingFloatThrow>(UIManager::Instance().GetUIStateBase());
}

void WaterActionFishingFloatThrowDrag::DragStart() {
    UIManager::Instance().ChangeState(New<UIStateFishingFloatThrow>(itemRefID));
    UIManager::Instance().ItemDragStart();
}

void WaterActionFishingFloatThrowDrag::DragMove(Ptr<SceneObject> handle) {
    auto below = UIManager::Instance().ItemDragMove(handle);
    // `dragged` lets only the first arrival through, so moving off the spot and back doesn't try a
    // second throw.
    if (dragged || !below || below != Context()->target()) return;
    dragged = true;
    if (auto state = ThrowUnderWay()) state->TryFishing(below);
}

void WaterActionFishingFloatThrowDrag::DragRelease(Ptr<SceneObject>) {
    UIManager::Instance().ItemDragRelease();
    // ThrowUnderWay is asked so that a state that has already replaced the throw isn't closed.
    if (!dragged && ThrowUnderWay()) UIManager::Instance().ChangeToBasicState();
}

bool WaterActionFishingFloatThrowDrag::HasEnded() const { return !ThrowUnderWay(); }

/*
 * Turns a tap into the state of an action and keeps the table of registered actions. UpdateTarget
 * clears the state, lets the subclass pick a new one through the setters, and makes a context only
 * if the action applies. TARGET_ACTION fills the table before main, and GetDefaultTargetActions
 * builds new instances from it in order of place.
 */
#include "ui/states/target_actions/target_action.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/app/log.h"
#include "foundation/text/format.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/target_actions/storage_item_choose_button.h"
#include "world/objects/identity.h"
#include <map>

InputTarget InputTarget::Of(Ptr<SceneObject> thing) { return {Ray(), Vec3(), thing, thing->Get<Identity>()}; }

InstanceID InputTarget::ID() const { return identity ? identity->ID() : InstanceID::InvalidID; }

bool InputTarget::IsOfKindInOwnTown(IdentifierType kind) const {
    return idType() == kind && DataManager::Instance().IsInMyTown();
}

void UIContextItemChooseButton::UpdateItemQty() {
    mineQty = StorageItemChooseButton::StoredCount(itemRefID, stuffType);
}

ActionState TargetActionBase::UpdateTarget(InputTarget tap) {
    // Without this reset, a Decide that calls no setter would keep the state of the previous tap.
    SetActionUnavailable();
    Decide(tap);
    if (state != ActionState::Unavailable) context = NewContext(tap);
    return state;
}

// Replaces all three fields together, so that a reason or text from an earlier state can't linger.
void TargetActionBase::Set(ActionState newState, ActionInactiveReason reason, const std::string& textID) {
    state = newState;
    inactiveReason = reason;
    inactiveTextID = textID;
}

std::string TargetActionBase::InactiveReasonText() const {
    if (inactiveReason == ActionInactiveReason::NotEnoughLevel)
        return StringUtil::GetUIString("LevLockAvailable", std::to_string(levLimit));
    return inactiveTextID.empty() ? "" : StringUtil::GetUIString(inactiveTextID);
}

// The limit itself is enough: with 5, a player at level 5 gets an active button and one at level 4
// a locked one.
void TargetActionBase::SetActionActiveFromLevel(int32_t level) {
    levLimit = level;
    if (DataManager::Instance().MyAvatar->Level >= level)
        SetActionActive();
    else
        SetActionInactive(ActionInactiveReason::NotEnoughLevel);
}

// The state is fixed at the time of the call and doesn't change by itself when the time comes.
void TargetActionBase::SetActionActiveFrom(DateTime time) {
    expireTime = time;
    if (ServerClock->Now() >= time)
        SetActionActive();
    else
        SetActionInactive(ActionInactiveReason::NotYet);
}

static std::multimap<int, RegisteredTargetAction::Maker>& ActionsByPlace() {
    // Being local, the map is created by the first registration, whichever file's static objects
    // are initialized first.
    static std::multimap<int, RegisteredTargetAction::Maker> actions; // filled before main
    return actions;
}

RegisteredTargetAction::RegisteredTargetAction(int place, Maker make) { ActionsByPlace().emplace(place, make); }

std::vector<Ref<ITargetAction>> GetDefaultTargetActions() {
    std::vector<Ref<ITargetAction>> actions;
    for (auto& [place, make] : ActionsByPlace()) {
        actions.push_back(make());
        // Both actions stay in the list, and the error is logged once for each.
        if (ActionsByPlace().count(place) > 1)
            Log::Error(
                Format("{0} has the same position as another target action: {1}", ClassName(*actions.back()), place));
    }
    return actions;
}

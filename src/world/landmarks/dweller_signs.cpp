/*
 * Decides when the two dweller signposts show their tip and bird. In both classes, Start sets the
 * identity and adds a padlock, Watch registers the data that matters, and Refresh passes the
 * result of IsNewSign on to the tip and bird. IsOpenAtHome comes first in both IsNewSign methods,
 * so there is no sign in other towns or below the required level. CallDweller also puts a marker
 * on the screen and reports its position.
 */
#include "world/landmarks/dweller_signs.h"
#include "engine/object/component_type.h"
#include "features/dwellers/call_dweller_locator_widget.h"
#include "protocol/dweller.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "world/effects/cue_bird_nest.h"
#include "world/effects/level_lock.h"
#include "world/landmarks/field_props.h"

COMPONENT(CallDweller, WatchfulProp)
COMPONENT(CallDwellerOrder, WatchfulProp)

using Blueprint::PermitActionType;

static bool IsOpenAtHome(PermitActionType permit) {
    return DataManager::Instance().IsInMyTown() && BlueprintStorage::CheckActionPermitLevel(permit);
}

static void LockSign(Component& sign, PermitActionType permit) {
    sign.GetOrAdd<LevelLock>()->ShowUntil(permit, {.height = 4.5f, .big = true});
}

// ---- invitations

void CallDweller::Start() {
    WatchfulProp::Start();
    if (SetFixedPropIdentity(*object, IdentifierType::CallDweller))
        LockSign(*this, PermitActionType::DwellerInvitation);
}

void CallDweller::Watch() {
    RefreshOn(DataManager::Instance().MyAvatar->Ticket->FxChangedAt);
    RefreshOn(DataManager::Instance().Town->DwellerUpdatedAt);
}

void CallDweller::Refresh() { SetTipAndBirdVisible(Blueprint::TipIconType::CallDweller, IsNewSign()); }

bool CallDweller::IsNewSign() const {
    using enum PlayerLocalData::Key;
    if (!IsOpenAtHome(PermitActionType::DwellerInvitation)) return false;
    auto& data = DataManager::Instance();
    const DateTime latest = data.Local->GetTime(Timestamp_NewDweller);
    // One reason is enough. If the newest dweller came at 10:00, the missions were seen at 9:00
    // and the work at 11:00, the sign still shows because 10:00 is after 9:00. Without enough
    // tickets, it goes away once neither time is before 10:00.
    return data.Town->HasEnoughTicketToAddDweller(data.MyAvatar->Ticket) ||
           latest > data.Local->GetTime(Timestamp_DwellerMission) ||
           latest > data.Local->GetTime(Timestamp_DwellerAction);
}

void CallDweller::UpdateActionMark() {
    WidgetManager::Instance().Show<CallDwellerLocatorWidget>()->PointAt(object, /*seconds=*/5);
}

Vec3 CallDweller::GetHolderPos() const {
    // The marker is looked up by its id on each call, so no pointer is kept here to a widget that
    // is shown for only a few seconds.
    auto marker = WidgetManager::Instance().Find(CallDwellerLocatorWidget::Id);
    return marker ? marker->WorldPosition() : Vec3();
}

// ---- errands

void CallDwellerOrder::Start() {
    WatchfulProp::Start();
    // The errands open with the LuckyShop permit. IsNewSign tests the same permit, so change both
    // together or the padlock and the bird will disagree.
    if (SetFixedPropIdentity(*object, IdentifierType::CallDwellerOrder)) LockSign(*this, PermitActionType::LuckyShop);
}

void CallDwellerOrder::Watch() {
    // The sign also depends on the player's goods, because an idle dweller's errand may become
    // possible when they change.
    RefreshOn(DataManager::Instance().MyAvatar->Stuff->ChangedAt);
    RefreshOn(DataManager::Instance().Town->DwellerUpdatedAt);
}

void CallDwellerOrder::Refresh() {
    SetTipAndBirdVisible(Blueprint::TipIconType::CallDwellerOrder, IsNewSign());
    // An errand ends by the clock, without any change to the watched data, so a refresh is
    // scheduled for each one. The extra second puts it past the reward time: for RewardAt
    // 12:00:00, it is set for 12:00:01.
    for (auto& errand : DataManager::Instance().Town->DwellerOrders) RefreshAt(errand->RewardAt + Seconds(1));
}

bool CallDwellerOrder::IsNewSign() const {
    if (!IsOpenAtHome(PermitActionType::LuckyShop)) return false;
    auto& data = DataManager::Instance();
    return data.Town->HasNewDwellerOrderReward() || data.Town->IsNewDwellerOrderSign(data.MyAvatar->Stuff);
}

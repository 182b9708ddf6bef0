/*
 * Keeps a boat's boxes and answers what the owner or a guest can do with them. A box is open until
 * it has a helper or leaves the Opened state, and the questions about loading and help build on
 * that test. UpdateBoatBoxItem applies a change to a single box and then notifies through
 * BoxUpdatedAt. Once the state is SupplyDone, the server clock and RewardAt decide between away
 * and returned.
 */
#include "state/orders/boat_data.h"
#include "core/game/server_clock.h"
#include "engine/time/local_clock.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "state/avatar/my_avatar_data.h"
#include "state/tables/blueprint_storage.h"
#include <algorithm>

// Missing lists become empty ones, so the searches below need no null checks.
BoatData::BoatData(Ref<Orvo::Boat> boat)
    : BoatState(boat->BoatState), RewardAt(boat->RewardAt),
      BoxList(boat->BoxList ? boat->BoxList : New<List<Ref<Orvo::BoatBox>>>()),
      RewardList(boat->RewardList ? boat->RewardList : New<List<Ref<Orvo::RewardItem>>>()),
      TradingTimeMinute(boat->RewardCoolTime) {}

void BoatData::UpdateBoatBoxItem(Ref<Orvo::BoatChangeBoxState> change) {
    auto box = std::ranges::find_if(BoxList, [&](auto& b) { return b->BoxNo == change->BoxNo; });
    if (box != BoxList.end()) {
        (*box)->BoxState = change->BoxState;
        (*box)->HelpState = change->HelpState;
        auto& helper = change->HelperInfo; // null: nobody has helped
        (*box)->HelperId = helper ? helper->AvatarID : 0;
        (*box)->HelperHead = helper ? helper->Head : nullptr;
    }
    // Notifies even if no box has the number BoxNo.
    BoxUpdatedAt.SetAndNotify(LocalClock::Now());
}

bool BoatData::IsOpen(const Orvo::BoatBox& box) {
    return box.BoxState == Orvo::BoatBoxState::Opened && box.HelperId == 0;
}

bool BoatData::AsksForHelp(const Orvo::BoatBox& box) {
    return IsOpen(box) && box.HelpState == Orvo::BoatBoxHelpState::NeedHelp;
}

bool BoatData::CanFill(const Orvo::BoatBox& box, const MyAvatarData& player) {
    return IsOpen(box) && player.GetStuffCount(box.ItemRef) >= box.ItemCount;
}

int BoatData::RequiredLevel() { return BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::BoatOrder); }

bool BoatData::CanBeLoadedBy(const MyAvatarData& player, bool isOwner) const {
    const bool mayLoad = BoatState.Get() == Orvo::BoatState::Supplying && player.Level >= RequiredLevel();
    // Both conditions must hold for the same box: a guest with goods for box 1 can't load the boat
    // if only box 2 asks for help.
    return mayLoad && std::ranges::any_of(
                          BoxList, [&](auto& box) { return CanFill(*box, player) && (isOwner || AsksForHelp(*box)); });
}

bool BoatData::WantsHelpOf(const MyAvatarData& guest) const {
    return guest.Level >= RequiredLevel() && std::ranges::any_of(BoxList, [](auto& box) { return AsksForHelp(*box); });
}

bool BoatData::HasUnacceptedHelp() const {
    return std::ranges::any_of(
        BoxList, [](auto& box) { return box->BoxState == Orvo::BoatBoxState::Opened && box->HelperId != 0; });
}

static bool IsFull(const BoatData& boat) { return boat.BoatState.Get() == Orvo::BoatState::SupplyDone; }

// At RewardAt itself the boat counts as returned, not away.
bool BoatData::IsAway() const { return IsFull(*this) && ServerClock->Now() < RewardAt; }
bool BoatData::HasReturned() const { return IsFull(*this) && RewardAt <= ServerClock->Now(); }

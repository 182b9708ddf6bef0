#include "state/orders/boat_data.h"
#include "engine/time/local_clock.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include <algorithm>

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
        auto& helper = change->HelperInfo; // none: nobody helped
        (*box)->HelperId = helper ? helper->AvatarID : 0;
        (*box)->HelperHead = helper ? helper->Head : nullptr;
    }
    BoxUpdatedAt.Renew(LocalClock::Now());
}

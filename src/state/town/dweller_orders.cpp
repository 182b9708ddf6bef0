/*
 * Derives a dweller's whereabouts from the town's dwellers and orders on each call, using the
 * server's clock to tell whether an order is done.
 */
#include "state/town/dweller_orders.h"
#include "core/game/server_clock.h"
#include "protocol/dweller.h"
#include "protocol/list_search.h"
#include "state/data_manager.h"
#include "state/town/dweller_data.h"
#include "state/town/town_data.h"

namespace DwellerOrders {
Whereabouts WhereIs(int32_t groupID) {
    using enum Whereabouts;
    auto dweller = DataManager::Instance().Town->FindDweller(groupID);
    if (!dweller) return Elsewhere;
    // An order takes precedence over work: the action state is consulted only if the group has no
    // order.
    if (auto order = Of(groupID)) return IsReady(*order) ? Back : Out;
    return dweller->IsAtWork() ? AtWork : AtHome;
}

Ref<Orvo::DwellerOrder> Of(int32_t groupID) {
    return FindBy(DataManager::Instance().Town->DwellerOrders, &Orvo::DwellerOrder::DwellerGroupRef, groupID);
}

bool IsReady(const Orvo::DwellerOrder& order) { return order.RewardAt <= ServerClock->Now(); }
}

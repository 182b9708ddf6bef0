/*
 * Counts, per kind of action, how often the player turned away from a price, and asks the server
 * for an offer once the count reaches the table's threshold. The counts live in the player's local
 * data; the offers and the number bought come from the avatar's event data.
 */
#include "features/shops/offers/chance_offer.h"
#include "core/game/server_clock.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/shop.h"
#include "requests/shops/chance_shop_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"

namespace ChanceOffer {
using Blueprint::ChanceShopAction;

static PlayerLocalData::Key CounterOf(ChanceShopAction action) {
    using enum PlayerLocalData::Key;
    switch (action) {
    case ChanceShopAction::BarnCapacityIncrease: return Chance_BarnCount;
    case ChanceShopAction::SiloCapacityIncrease: return Chance_SiloCount;
    case ChanceShopAction::SiteOpen: return Chance_SiteCount;
    case ChanceShopAction::HouseUpgrade: return Chance_HouseCount;
    // Actions without a counter of their own share this one.
    default: return Chance_FacilityCount;
    }
}

void RecordHesitation(ChanceShopAction action) {
    auto& data = DataManager::Instance();
    auto& events = *data.MyAvatar->AvatarEventData;
    auto offers = OrEmpty(events.AvatarChanceShopList);
    if (events.ChanceShopBuyCount >= BlueprintStorage::GetConstantInt(Blueprint::ConstantType::ChanceShopBuyCountMax))
        return;
    // While an offer is running, hesitations aren't even counted.
    if (std::ranges::any_of(offers, [](auto& offer) { return offer->ExpireAt > ServerClock->Now(); })) return;

    int count = data.Local->Get(CounterOf(action), 0) + 1;
    data.Local->Set(CounterOf(action), count);
    auto row = FindRow<Blueprint::ChanceShop>([=](auto& shop) { return shop.Action == action; });
    // With a Value of 3, the first two hesitations end here and the third goes on.
    if (!row || row->Value > count || row->LevLimit > data.MyAvatar->Level) return;
    // An offer already in the list is not requested again, even if it has expired.
    if (!FindBy(offers, &Orvo::AvatarChanceShop::SaleItemRef, row->ChanceShopID))
        NetworkHelper::SendChanceShopOpen(row->ChanceShopID);
}

void ResetHesitations(ChanceShopAction action) { DataManager::Instance().Local->Set(CounterOf(action), 0); }
}

/*
 * Decides what the stall shows: its curtain, the tip icon and the bird. Watch ties Refresh to
 * RoadShopUpdatedAt, and Refresh works out both parts anew from DataManager, so this class keeps
 * no state of its own and CheckActionMark can also be called alone. Permit makes the same level
 * checks serve a player at home and a guest.
 */
#include "world/landmarks/road_shop.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/road_shop.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "world/effects/level_lock.h"
#include "world/landmarks/field_props.h"

COMPONENT(RoadShop, WatchfulProp)

using Blueprint::PermitActionType;

PermitActionType RoadShop::Permit() {
    return DataManager::Instance().IsInMyTown() ? PermitActionType::RoadShopSell : PermitActionType::RoadShopBuy;
}

void RoadShop::Start() {
    WatchfulProp::Start();
    if (SetFixedPropIdentity(*object, IdentifierType::RoadShop))
        GetOrAdd<LevelLock>()->ShowUntil(PermitActionType::RoadShopSell, {.height = 3.5f, .big = true});
}

void RoadShop::OnDisable() {
    WatchfulProp::OnDisable();
    if (GameManager->TownScenePhase.Get() == TownScenePhase::Loaded)
        WidgetManager::Instance().Hide("Touch Arrow Back Widget");
}

void RoadShop::Watch() { RefreshOn(DataManager::Instance().Town->RoadShopUpdatedAt); }

void RoadShop::Refresh() {
    UpdateCurtain();
    CheckActionMark();
}

void RoadShop::UpdateCurtain() {
    auto& data = DataManager::Instance();
    // In an NPC town the curtain stays inactive whatever the level, because the level is only
    // asked for in other towns.
    curtain->SetActive(!data.Town->IsNpcTown() && !IsOwnerLevelHighEnough(Permit()));
}

// Returns whether the guest can buy the first unsold offer for their level, which may be reserved for another player.
static bool HasSomethingForGuest(const Orvo::RoadShop& stall) {
    auto& data = DataManager::Instance();
    for (auto& offer : stall.RoadShopItemList) {
        // For a player at level 10, goods with LevLimit 12 are passed over, as are offers that
        // already have a buyer. A missing row gives null, so it is tested before LevLimit is read.
        auto goods = Row<Blueprint::Stuff>(offer->StuffRef);
        bool isThere = offer->SellingState == Orvo::RoadShopItemState::Selling && offer->BuyerId() == 0;
        if (isThere && goods && goods->LevLimit <= data.MyAvatar->Level)
            return offer->TraderId() <= 0 || offer->TraderId() == data.MyAvatarID;
    }
    return false;
}

void RoadShop::CheckActionMark() {
    auto& data = DataManager::Instance();
    auto stall = data.Town->RoadShop;
    // Without stall data, the icon and the bird stay as they were.
    if (!stall) return;
    bool hasSold =
        FindBy(stall->RoadShopItemList, &Orvo::RoadShopItem::SellingState, Orvo::RoadShopItemState::SoldOut) != nullptr;
    bool isWorthALook = data.IsInMyTown() ? hasSold : HasSomethingForGuest(*stall);
    // Below the permit's level both are hidden, even if an item is sold out.
    SetTipAndBirdVisible(
        Blueprint::TipIconType::RoadShop, isWorthALook && BlueprintStorage::CheckActionPermitLevel(Permit()));
}

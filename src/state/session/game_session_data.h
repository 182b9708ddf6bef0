#pragma once
#include "protocol/names.h"
#include "state/games/pond_fishing_data.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/town/moving_prop_data.h"

// What the servers have told for this session of the game, and what the player has done in it, beyond any one town.
struct GameSessionData final : Obj {
    Ref<Orvo::Maintenance> Maintenance; // announced
    Ref<Orvo::RealTimeNotice> RealTimeNotice;
    Ref<PondFishingPaperData> FishingPaper = New<PondFishingPaperData>();
    const Ref<RoadShopAdvertVisitData> RoadShopAdvertVisit = New<RoadShopAdvertVisitData>();
    const Ref<MovingPropData> MovingProps = New<MovingPropData>();
    bool NoticeOpened = false;
};

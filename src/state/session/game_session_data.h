#pragma once
#include "protocol/names.h"
#include "state/games/pond_fishing_data.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/town/moving_prop_data.h"

// What the servers sent during this game session, and what the player did in it. It is kept when the player changes
// towns.
struct GameSessionData final : Obj {
    Ref<Orvo::Maintenance> Maintenance; // null: none is announced
    Ref<Orvo::RealTimeNotice> RealTimeNotice;
    Ref<PondFishingPaperData> FishingPaper = New<PondFishingPaperData>();
    const Ref<RoadShopAdvertVisitData> RoadShopAdvertVisit = New<RoadShopAdvertVisitData>();
    const Ref<MovingPropData> MovingProps = New<MovingPropData>();
    bool NoticeOpened = false;
};

#pragma once
#include "protocol/names.h"
#include <vector>

// The newspaper with other players' offers, as last fetched.
struct RoadShopAdvertData final : Obj {
    Ref<Orvo::RoadShopAdvertPaper> PaperItems;
    bool IsFirstPaperReq = false;

    bool IsCacheExpired() const; // there is no paper, or it must be fetched again
};

// The sellers whose adverts are grey in the paper, because the player has already been to their towns.
struct RoadShopAdvertVisitData final : Obj {
    std::vector<int64_t> VisitedIDs; // in the order of the first visits

    void AddToHistory(int64_t avatarID);
};

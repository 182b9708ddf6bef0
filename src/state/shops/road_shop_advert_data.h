#pragma once
#include "protocol/names.h"
#include <vector>

// The paper with other players' offers, as fetched last.
struct RoadShopAdvertData final : Obj {
    Ref<Orvo::RoadShopAdvertPaper> PaperItems;
    bool IsFirstPaperReq = false;

    bool IsCacheExpired() const; // there is none, or it is to be fetched again
};

// The sellers whose towns the player has opened from the paper.
struct RoadShopAdvertVisitData final : Obj {
    std::vector<int64_t> VisitedIDs; // in the order of the first visits

    void AddToHistory(int64_t avatarID);
};

// Functions for building ranches, factories, facilities and other sites. Their records all have a State and a BuildAt.
#pragma once
#include "services/rules/prices.h"

namespace Rules {
template<class Site> void BeginToBuild(Site& site, int minutes) {
    site.State = decltype(site.State)::WaitForBuild;
    site.BuildAt = Now() + Minutes(minutes);
}

// Refuses if the site has already been completed.
template<class Site> void NeedUnfinished(const Site& site) {
    if (site.State != decltype(site.State)::WaitForBuild)
        throw Refusal{{"BadBuildingState", "BadRanchState", "BadFactoryState", "BadFacilityState"}};
}

// The player opens the finished site. Refuses if its building time hasn't elapsed yet.
template<class Site> void Complete(Site& site) {
    NeedUnfinished(site);
    if (site.BuildAt > Now()) throw Refusal{{"BadBuildTime"}};
    site.State = decltype(site.State)::Normal;
}

template<class Site> void CompleteNow(Site& site, int shownPrice) {
    PayCrystals(PriceOfBuilding(site.BuildAt), shownPrice);
    site.BuildAt = JustNow();
    Complete(site);
}
}

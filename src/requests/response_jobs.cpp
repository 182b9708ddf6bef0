#include "requests/response_jobs.h"
#include "jobs/changes/asset_jobs.h"
#include "jobs/changes/non_asset_jobs.h"
#include "state/changes/asset_basket_data.h"

namespace NetworkHelper {
void ResponseJobs::PushAssets(std::optional<RewardOrigin> origin) const {
    // If there is a basket, the job must close it even without changes, so that the HUD shows the real values again.
    if (assets->IsEmpty() && !assets->AssetBasket) return;
    if (!origin)
        JobHelper::Push(Jobs::ApplyAssets(assets));
    else if (origin->height)
        JobHelper::Push(Jobs::AcquireAssetsInField(origin->point, *origin->height, assets, origin->rare));
    else
        JobHelper::Push(Jobs::AcquireAssets({origin->point.x, origin->point.y}, assets, origin->rare));
}

void ResponseJobs::PushNonAssets() const { JobHelper::Push(Jobs::ApplyNonAssets(nonAssets)); }
}

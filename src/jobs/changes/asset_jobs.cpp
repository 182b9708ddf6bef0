#include "jobs/changes/asset_jobs.h"
#include "foundation/log/not_built.h"

namespace Jobs { // TODO the changes of the player's money and goods, and the rewards that fly
Routine ApplyAssets(Ref<AssetArgs>) { return NotBuiltJob("ApplyAssets"); }

Routine AcquireAssets(Vec3, Ref<AssetArgs>, bool) { return NotBuiltJob("AcquireAssets"); }

Routine AcquireAssetsInField(Vec3, float, Ref<AssetArgs>, bool rare) {
    return NotBuiltJob(rare ? "AcquireAssetsInField, rare" : "AcquireAssetsInField");
}

Routine ApplyNonAssets(Ref<NonAssetArgs>) { return NotBuiltJob("ApplyNonAssets"); }

Routine ApplyAvatarMoneyChange(List<Ref<Orvo::AvatarMoneyChangeBase>>) { return NotBuiltJob("ApplyAvatarMoneyChange"); }
}

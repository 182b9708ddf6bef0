// Jobs that apply the player's assets, with and without the reward fly-in.
#pragma once
#include "engine/object/vec3.h"
#include "engine/routine/routine.h"
#include "state/changes/asset_args.h"

inline constexpr Vec3 ScreenCentre;

namespace Jobs {
Routine ApplyAssets(Ref<AssetArgs> args);
Routine AcquireAssets(Vec3 screenPoint, Ref<AssetArgs> args, bool rare);
Routine AcquireAssetsInField(Vec3 position, float height, Ref<AssetArgs> args, bool rare);
Routine ApplyNonAssets(Ref<NonAssetArgs> args);
Routine ApplyAvatarMoneyChange(List<Ref<Orvo::AvatarMoneyChangeBase>> changes);
}

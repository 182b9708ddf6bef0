// Jobs that apply changes to what the player owns. The player's data gets the server's values immediately. Gains that
// fly to the HUD as icons are counted there when they land (AssetChangesetManager). None of these jobs wait for that.
#pragma once
#include "engine/math/vec3.h"
#include "engine/routine/routine.h"
#include "state/changes/asset_args.h"

namespace Jobs {
Routine ApplyAssets(Ref<AssetArgs> assetArgs); // null: does nothing

// Applies all changes except those to guilds. Each gain flies to the HUD, except those that the player has already
// seen: the gains in the AssetBasket, and money or experience whose flight the caller has started. The gains start at a
// point on the screen, in UI units from its centre, or above a point in the town.
Routine AcquireAssets(Vec2 targetPosition, Ref<AssetArgs> assetArgs, bool isRareEffect);
Routine AcquireAssetsInField(Vec3 targetPosition, float targetHeight, Ref<AssetArgs> assetArgs, bool isRareEffect);

// Applies gains to the player's data, but not to the HUD. Use this for gains that the player only sees later, such as
// objects that they first have to dig up. The data can't wait, because responses must be applied in the server's order.
// The HUD shows the gains when they are passed to one of the jobs above.
void ApplyWithoutHUD(Ref<AssetArgs> gains);
// Applies changes to money, experience and items, unless ApplyWithoutHUD has already done so.
void ApplyToModels(const AssetArgs& assets);

// Makes clothes, furniture and artifacts fly to the HUD as rare rewards, without applying the changes again.
void FlyRareRewards(Vec2 position, Ref<AssetArgs> applied);

Routine ApplyAvatarMoneyChange(List<Ref<Orvo::AvatarMoneyChangeBase>> changes); // nothing flies to the HUD

// Each function below immediately applies the lists that it gets, and ignores null. The HUD shows a change once the
// icon with the given flight ID has landed there, or immediately if the ID is 0.

// These two functions also collect the rewards for new levels, but only in the player's own town. Use
// ShowAvatarLevelChange for changes that ApplyToModels has already applied.
void ApplyAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID);
void ShowAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID);

void ApplyAvatarMoneyChange(
    List<Ref<Orvo::AvatarMoneyChangeBase>> changes, int64_t coinFxID, int64_t crystalFxID, int64_t heartFxID);
void ApplyFameChange(List<Ref<Orvo::FameChangeBase>> fameChangeList); // also shows a new grade on a separate screen
void ApplyStorageChange(
    List<Ref<Orvo::SiloChangeBase>> silos, List<Ref<Orvo::BarnChangeBase>> barns, int64_t storageFxID);
void ApplyGuildChange(List<Ref<Orvo::GuildChangeBase>> guild, List<Ref<Orvo::GuildRaceChangeBase>> guildRace,
    int64_t guildFxID, int64_t guildRaceFxID); // shows nothing: the HUD has no guild values; other jobs update the data
}

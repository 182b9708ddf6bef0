// Jobs that apply the changes of what the player owns. The models take the server's values at once; what the HUD shows
// follows when the flight that a change waits for has landed (AssetChangesetManager). None of them waits a frame.
#pragma once
#include "engine/math/vec3.h"
#include "engine/routine/routine.h"
#include "state/changes/asset_args.h"

namespace Jobs {
Routine ApplyAssets(Ref<AssetArgs> assetArgs); // null: nothing

// Applies all but the lists of guilds; and each gain that neither the basket nor a flight of the caller has shown flies
// to the HUD. From a point of the screen, in units from its centre; or from above a place in the town.
Routine AcquireAssets(Vec2 targetPosition, Ref<AssetArgs> assetArgs, bool isRareEffect);
Routine AcquireAssetsInField(Vec3 targetPosition, float targetHeight, Ref<AssetArgs> assetArgs, bool isRareEffect);

// For gains that the player sees later than the answer comes: when he has dug them up, or when the light has stopped.
// Answers change the models in the server's order, so this puts them there at once; the HUD shows them only when they are
// given to one of the jobs above.
void HoldAssets(Ref<AssetArgs> gains);
void PutIntoModels(const AssetArgs& assets); // money, experience and things, unless HoldAssets has done so

// Only the flights of clothes, furniture and artifacts, as something rare. For changes that have been applied before.
void FlyThings(Vec2 position, Ref<AssetArgs> applied);

Routine ApplyAvatarMoneyChange(List<Ref<Orvo::AvatarMoneyChangeBase>> changes); // shown without a flight

// Single lists, at once. An absent one does nothing; an id of 0 is no flight.
// In the player's own town a new level asks for its reward. The second is for changes that are in the models.
void ApplyAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID);
void ShowAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID);
void ApplyAvatarMoneyChange(
    List<Ref<Orvo::AvatarMoneyChangeBase>> changes, int64_t coinFxID, int64_t crystalFxID, int64_t heartFxID);
void ApplyFameChange(List<Ref<Orvo::FameChangeBase>> fameChangeList); // a new grade shows its screen
void ApplyStorageChange(
    List<Ref<Orvo::SiloChangeBase>> silos, List<Ref<Orvo::BarnChangeBase>> barns, int64_t storageFxID);
void ApplyGuildChange(List<Ref<Orvo::GuildChangeBase>> guild, List<Ref<Orvo::GuildRaceChangeBase>> guildRace,
    int64_t guildFxID, int64_t guildRaceFxID); // only what is shown: the guild's models have jobs of their own
}

// Jobs that apply changes of what the player owns. The models get the server's values immediately. The HUD shows a
// change when the flight that it waits for has landed (AssetChangesetManager). None of these jobs waits.
#pragma once
#include "engine/math/vec3.h"
#include "engine/routine/routine.h"
#include "state/changes/asset_args.h"

namespace Jobs {
Routine ApplyAssets(Ref<AssetArgs> assetArgs); // null: does nothing

// Applies everything except the lists of guilds. Each gain flies to the HUD, unless the basket or a flight of the
// caller has already shown it. It starts on the screen, in UI units from its centre, or above a point in the town.
Routine AcquireAssets(Vec2 targetPosition, Ref<AssetArgs> assetArgs, bool isRareEffect);
Routine AcquireAssetsInField(Vec3 targetPosition, float targetHeight, Ref<AssetArgs> assetArgs, bool isRareEffect);

// For gains that the player sees some time after the answer, such as when they have dug them up. Puts them into the
// models immediately, because the answers must change these in the server's order. The HUD shows the gains only when
// they are passed to one of the jobs above.
void HoldAssets(Ref<AssetArgs> gains);
void PutIntoModels(const AssetArgs& assets); // money, experience and items, unless HoldAssets has already done it

// Only lets clothes, furniture and artifacts fly, as rare rewards. For changes that have already been applied.
void FlyThings(Vec2 position, Ref<AssetArgs> applied);

Routine ApplyAvatarMoneyChange(List<Ref<Orvo::AvatarMoneyChangeBase>> changes); // shown without a flight

// These apply single lists immediately. A null list does nothing. A flight's ID is 0 if there is no flight.
// At home, a new level also collects its reward. The second function is for changes that the models already have.
void ApplyAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID);
void ShowAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID);
void ApplyAvatarMoneyChange(
    List<Ref<Orvo::AvatarMoneyChangeBase>> changes, int64_t coinFxID, int64_t crystalFxID, int64_t heartFxID);
void ApplyFameChange(List<Ref<Orvo::FameChangeBase>> fameChangeList); // a new grade shows its screen
void ApplyStorageChange(
    List<Ref<Orvo::SiloChangeBase>> silos, List<Ref<Orvo::BarnChangeBase>> barns, int64_t storageFxID);
void ApplyGuildChange(List<Ref<Orvo::GuildChangeBase>> guild, List<Ref<Orvo::GuildRaceChangeBase>> guildRace,
    int64_t guildFxID, int64_t guildRaceFxID); // only what the HUD shows: the guild's models have their own jobs
}

// Jobs that apply changes to what the player owns. The models get the server's values immediately. The HUD shows a
// change when the flight that it waits for has landed (AssetChangesetManager). None of these jobs waits.
#pragma once
#include "engine/math/vec3.h"
#include "engine/routine/routine.h"
#include "state/changes/asset_args.h"

namespace Jobs {
Routine ApplyAssets(Ref<AssetArgs> assetArgs); // null: does nothing

// Applies everything except the lists of guilds. Each gain flies to the HUD, unless the basket or a flight of the
// caller has already shown it. The flight starts at a point on the screen, in UI units from its centre, or above a
// point in the town.
Routine AcquireAssets(Vec2 targetPosition, Ref<AssetArgs> assetArgs, bool isRareEffect);
Routine AcquireAssetsInField(Vec3 targetPosition, float targetHeight, Ref<AssetArgs> assetArgs, bool isRareEffect);

// For gains that the player only sees some time after the answer, such as objects that they first have to dig up. Puts
// the gains into the models immediately, because answers must be applied in the server's order. The HUD shows the gains
// only when they are passed to one of the jobs above.
void ApplyUnseen(Ref<AssetArgs> gains);
void PutIntoModels(const AssetArgs& assets); // money, experience and items, unless ApplyUnseen has already done it

// Lets clothes, furniture and artifacts fly to the HUD as rare rewards, without applying the changes again.
void FlyThings(Vec2 position, Ref<AssetArgs> applied);

Routine ApplyAvatarMoneyChange(List<Ref<Orvo::AvatarMoneyChangeBase>> changes); // shown without a flight

// These apply single lists immediately. A null list does nothing. A flight's ID is 0 if there is no flight.
// The first two also collect the rewards for new levels, but only in the player's own town. The second one is for
// changes that the models already have.
void ApplyAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID);
void ShowAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID);
void ApplyAvatarMoneyChange(
    List<Ref<Orvo::AvatarMoneyChangeBase>> changes, int64_t coinFxID, int64_t crystalFxID, int64_t heartFxID);
void ApplyFameChange(List<Ref<Orvo::FameChangeBase>> fameChangeList); // a new grade opens its screen
void ApplyStorageChange(
    List<Ref<Orvo::SiloChangeBase>> silos, List<Ref<Orvo::BarnChangeBase>> barns, int64_t storageFxID);
void ApplyGuildChange(List<Ref<Orvo::GuildChangeBase>> guild, List<Ref<Orvo::GuildRaceChangeBase>> guildRace,
    int64_t guildFxID, int64_t guildRaceFxID); // only what the HUD shows: the guild's models have their own jobs
}

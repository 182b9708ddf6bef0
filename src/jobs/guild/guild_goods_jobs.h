// Jobs for what the members of a guild ask of each other, and for their common store.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplySetGuildSupport(Ref<Orvo::AvatarGuildSupport> guildSupport);
Routine ApplySetGuildSupportList(List<Ref<Orvo::GuildSupport>> guildSupportList);
Routine ApplySetGuildStorage(Ref<Orvo::AvatarGuildStorage> guildStorage);
Routine ApplySetGuildStorageItemList(List<Ref<Orvo::GuildStorageItem>> guildStorageItemList);

// As notifications they leave out what the player himself has caused.
Routine ApplyGuildSupportChanges(List<Ref<Orvo::GuildSupportChangeBase>> changes, bool isNoti);
Routine ApplyGuildStorageChanges(List<Ref<Orvo::GuildStorageChangeBase>> changes, bool isNoti);
Routine ApplyGuildStorageHistoryChanges(List<Ref<Orvo::GuildStorageHistoryChangeBase>> changes);
}

// Jobs for the goods that members of a guild request from each other, and for the guild's storage.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplySetGuildSupport(Ref<Orvo::AvatarGuildSupport> guildSupport);
Routine ApplySetGuildSupportList(List<Ref<Orvo::GuildSupport>> guildSupportList);
Routine ApplySetGuildStorage(Ref<Orvo::AvatarGuildStorage> guildStorage);
Routine ApplySetGuildStorageItemList(List<Ref<Orvo::GuildStorageItem>> guildStorageItemList);

// If `isNoti` is true, these two ignore changes that the local player has caused, because they were already in a
// response.
Routine ApplyGuildSupportChanges(List<Ref<Orvo::GuildSupportChangeBase>> changes, bool isNoti);
Routine ApplyGuildStorageChanges(List<Ref<Orvo::GuildStorageChangeBase>> changes, bool isNoti);

Routine ApplyGuildStorageHistoryChanges(List<Ref<Orvo::GuildStorageHistoryChangeBase>> changes);
}

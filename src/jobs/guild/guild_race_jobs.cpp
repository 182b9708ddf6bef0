#include "jobs/guild/guild_race_jobs.h"
#include "protocol/guild_race.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_race_data.h"

namespace Jobs {
Routine ApplySetGuildRace(Ref<Orvo::GuildRace> guildRace) {
    DataManager::Instance().MyAvatar->GuildRace->SetGuildRace(guildRace);
    co_return;
}
}

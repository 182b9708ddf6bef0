/*
 * Logs a closed race task, tagged with the highest new score among the changes: 40, 90 and 70 give
 * 90.
 */
#include "platform/eventlog/guild_events.h"
#include "protocol/change_list.h"
#include "protocol/guild_race.h"

namespace Analytics {
void OnGuildRaceOrderTaskClose(int64_t guildID, int64_t turnID, int64_t raceID, int32_t taskNo,
    List<Ref<Orvo::GuildRaceChangeBase>> changes, Ref<AssetArgs> assets) {
    // Starting from 0 means that the score is logged as 0 when no change has one.
    int64_t highest = 0;
    for (auto& score : ChangesOfKind(changes, &Orvo::GuildRaceChangeBase::GuildRaceChangeScore))
        highest = std::max(highest, score->NewScore);
    ActionLog(Source::GuildRaceOrderTaskClose)
        .Tag(Key::GuildID, guildID)
        .Tag(Key::TurnID, turnID)
        .Tag(Key::RaceID, raceID)
        .Tag(Key::TaskNo, taskNo)
        .Tag(Key::Score, highest)
        .OnAssetChanged(assets);
}
}

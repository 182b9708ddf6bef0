/*
 * The current grade is the row that the guild's StorageRef points to, and other grades are found
 * by scanning the table for a Grade at the given distance.
 */
#include "features/guild/storage/guild_storage_grades.h"
#include "protocol/guild.h"
#include "protocol/guild_storage.h"
#include "protocol/lookup.h"
#include "state/guild/guild_data.h"

Ref<Blueprint::GuildStorage> GuildStorageGrade(int gradesAbove) {
    auto guild = GuildData::Mine()->Guild;
    auto present = guild ? Row<Blueprint::GuildStorage>(guild->StorageRef) : nullptr;
    if (!present || gradesAbove == 0) return present;
    return FindRow<Blueprint::GuildStorage>([&](auto& row) { return row.Grade == present->Grade + gradesAbove; });
}

// Analytics events for guilds.
#pragma once
#include "platform/eventlog/action_log.h"

namespace Analytics {
// ---- guilds
inline void OnGuildAdd(int64_t guildID, std::string name, std::string message, Ref<AssetArgs> assets) {
    // Name and message are recorded with the new guild's number before the same log handles the
    // assets.
    ActionLog(Source::GuildAdd)
        .Record({{Key::GuildID, guildID}, {Key::Name, name}, {Key::Message, message}})
        .OnAssetChanged(assets);
}
// The message is logged in full, as a string that EventValue escapes for JSON.
inline void OnGuildChat(int64_t guildID, std::string message) {
    ActionLog(Source::GuildChat).Record({{Key::GuildID, guildID}, {Key::Message, message}});
}
inline void OnGuildJoin(int64_t guildID) { ActionLog(Source::GuildJoin).Record({{Key::GuildID, guildID}}); }
inline void OnGuildJoinCancel(int64_t guildID) { ActionLog(Source::GuildJoinCancel).Record({{Key::GuildID, guildID}}); }
inline void OnGuildJoinReply(int64_t guildID, int64_t memberID, Orvo::GuildJoinReplyType replyType) {
    // The reply goes through EventValue, which stores a named enum as its name, so renaming a
    // reply type changes the logged text.
    ActionLog(Source::GuildJoinReply)
        .Record({{Key::GuildID, guildID}, {Key::MemberID, memberID}, {Key::Result, replyType}});
}
// Both numbers are needed, since the member's alone doesn't tell which guild the kick concerns.
inline void OnGuildKick(int64_t guildID, int64_t memberID) {
    ActionLog(Source::GuildKick).Record({{Key::GuildID, guildID}, {Key::MemberID, memberID}});
}
inline void OnGuildLeave(int64_t guildID) { ActionLog(Source::GuildLeave).Record({{Key::GuildID, guildID}}); }
inline void OnGuildMasterModify(int64_t guildID, int64_t memberID) {
    ActionLog(Source::GuildMasterModify).Record({{Key::GuildID, guildID}, {Key::MemberID, memberID}});
}
// The grade is a string from the caller and is logged as it is given, apart from escaping.
inline void OnGuildMemberGradeModify(int64_t guildID, int64_t memberID, std::string grade) {
    ActionLog(Source::GuildMemberGradeModify)
        .Record({{Key::GuildID, guildID}, {Key::MemberID, memberID}, {Key::Grade, grade}});
}
inline void OnGuildRemove(int64_t guildID) { ActionLog(Source::GuildRemove).Record({{Key::GuildID, guildID}}); }

// ---- puzzles
inline void OnGuildPuzzleBlockAdd(int64_t guildID, int32_t puzzleNo, Ref<AssetArgs> assets) {
    // Events that mainly change assets, like this one, pass their numbers as tags before
    // OnAssetChanged and don't call Record. Events without assets, such as joining a puzzle, use
    // Record.
    ActionLog(Source::GuildPuzzleBlockAdd)
        .Tag(Key::GuildID, guildID)
        .Tag(Key::PuzzleNo, puzzleNo)
        .OnAssetChanged(assets);
}
inline void OnGuildPuzzleJoin(int64_t guildID, int32_t puzzleNo) {
    ActionLog(Source::GuildPuzzleJoin).Record({{Key::GuildID, guildID}, {Key::PuzzleNo, puzzleNo}});
}
inline void OnGuildPuzzleLeave(int64_t guildID, int32_t puzzleNo, Ref<AssetArgs> assets) {
    // Uses both ways: the record logs the leaving itself, and the tags repeat the guild and puzzle
    // for the asset handling that follows.
    ActionLog(Source::GuildPuzzleLeave)
        .Record({{Key::GuildID, guildID}, {Key::PuzzleNo, puzzleNo}})
        .Tag(Key::GuildID, guildID)
        .Tag(Key::PuzzleNo, puzzleNo)
        .OnAssetChanged(assets);
}
// The caller passes no guild or puzzle, so nothing but the assets describes this event.
inline void OnGuildPuzzleTokenAdd(Ref<AssetArgs> assets) {
    ActionLog(Source::GuildPuzzleTokenAdd).OnAssetChanged(assets);
}

// ---- the race
inline void OnAvatarGuildRaceOrderTokenAdd(Ref<AssetArgs> assets) {
    ActionLog(Source::AvatarGuildRaceOrderTokenAdd).OnAssetChanged(assets);
}
// The guild, turn and race together identify a race here and in most of the functions below; keep
// all three, in this order, when adding a call. They share one type, so the compiler won't notice
// if they are swapped.
inline void OnGuildRaceOpen(int64_t guildID, int64_t turnID, int64_t raceID) {
    ActionLog(Source::GuildRaceOpen).Record({{Key::GuildID, guildID}, {Key::TurnID, turnID}, {Key::RaceID, raceID}});
}
// Adds the box number to the race's three numbers. Closing and opening a box use the same pairs
// and differ only in their source.
inline void OnGuildRaceOrderBoxClose(int64_t guildID, int64_t turnID, int64_t raceID, int32_t boxNo) {
    ActionLog(Source::GuildRaceOrderBoxClose)
        .Record({{Key::GuildID, guildID}, {Key::TurnID, turnID}, {Key::RaceID, raceID}, {Key::BoxNo, boxNo}});
}
// Unlike opening or closing a box, skipping the wait takes assets, so the box is described by tags
// instead of a record.
inline void OnGuildRaceOrderBoxCoolTimeSkip(
    int64_t guildID, int64_t turnID, int64_t raceID, int32_t boxNo, Ref<AssetArgs> assets) {
    ActionLog(Source::GuildRaceOrderBoxCoolTimeSkip)
        .Tag(Key::GuildID, guildID)
        .Tag(Key::TurnID, turnID)
        .Tag(Key::RaceID, raceID)
        .Tag(Key::BoxNo, boxNo)
        .OnAssetChanged(assets);
}
inline void OnGuildRaceOrderBoxOpen(int64_t guildID, int64_t turnID, int64_t raceID, int32_t boxNo) {
    ActionLog(Source::GuildRaceOrderBoxOpen)
        .Record({{Key::GuildID, guildID}, {Key::TurnID, turnID}, {Key::RaceID, raceID}, {Key::BoxNo, boxNo}});
}
// The score isn't a parameter: it is found in the changes, and is 0 if they contain none.
void OnGuildRaceOrderTaskClose(int64_t guildID, int64_t turnID, int64_t raceID, int32_t taskNo,
    List<Ref<Orvo::GuildRaceChangeBase>> changes, Ref<AssetArgs> assets);
// Dropping a task takes neither changes nor assets, so its record has no score, unlike that of a
// closed task.
inline void OnGuildRaceOrderTaskDrop(int64_t guildID, int64_t turnID, int64_t raceID, int32_t taskNo) {
    ActionLog(Source::GuildRaceOrderTaskDrop)
        .Record({{Key::GuildID, guildID}, {Key::TurnID, turnID}, {Key::RaceID, raceID}, {Key::TaskNo, taskNo}});
}
// The rank itself isn't passed in or logged; the tags only tell which race the reward belongs to.
inline void OnGuildRaceRankRewardCollect(int64_t guildID, int64_t turnID, int64_t raceID, Ref<AssetArgs> assets) {
    ActionLog(Source::GuildRaceRankRewardCollect)
        .Tag(Key::GuildID, guildID)
        .Tag(Key::TurnID, turnID)
        .Tag(Key::RaceID, raceID)
        .OnAssetChanged(assets);
}
// Logs that a result was recorded, but not the result: the record holds just the three numbers of
// the race.
inline void OnGuildRaceResultRecord(int64_t guildID, int64_t turnID, int64_t raceID) {
    ActionLog(Source::GuildRaceResultRecord)
        .Record({{Key::GuildID, guildID}, {Key::TurnID, turnID}, {Key::RaceID, raceID}});
}
// Takes the same tags as the rank reward, so the source is what separates the two rewards in the
// log.
inline void OnGuildRaceResultRewardCollect(int64_t guildID, int64_t turnID, int64_t raceID, Ref<AssetArgs> assets) {
    ActionLog(Source::GuildRaceResultRewardCollect)
        .Tag(Key::GuildID, guildID)
        .Tag(Key::TurnID, turnID)
        .Tag(Key::RaceID, raceID)
        .OnAssetChanged(assets);
}

// ---- storage and support
inline void OnGuildStorageExpand(int64_t guildID, Ref<AssetArgs> assets) {
    ActionLog(Source::GuildStorageExpand).Tag(Key::GuildID, guildID).OnAssetChanged(assets);
}
// Which item was added isn't a parameter; it can only show in the assets. The same holds for
// removal below.
inline void OnGuildStorageItemAdd(int64_t guildID, Ref<AssetArgs> assets) {
    ActionLog(Source::GuildStorageItemAdd).Tag(Key::GuildID, guildID).OnAssetChanged(assets);
}
inline void OnGuildStorageItemRemove(int64_t guildID, Ref<AssetArgs> assets) {
    ActionLog(Source::GuildStorageItemRemove).Tag(Key::GuildID, guildID).OnAssetChanged(assets);
}
inline void OnGuildSupportCollect(int64_t guildID, Ref<AssetArgs> assets) {
    ActionLog(Source::GuildSupportCollect).Tag(Key::GuildID, guildID).OnAssetChanged(assets);
}
// Has the same form as collecting support, with the guild as the only tag.
inline void OnGuildSupportCoolTimeSkip(int64_t guildID, Ref<AssetArgs> assets) {
    ActionLog(Source::GuildSupportCoolTimeSkip).Tag(Key::GuildID, guildID).OnAssetChanged(assets);
}
// Also tags a member, which the other support events don't have.
inline void OnGuildSupportDonate(int64_t guildID, int64_t memberID, Ref<AssetArgs> assets) {
    ActionLog(Source::GuildSupportDonate)
        .Tag(Key::GuildID, guildID)
        .Tag(Key::MemberID, memberID)
        .OnAssetChanged(assets);
}
}

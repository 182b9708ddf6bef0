/*
 * Applies changes to the player's guild and brings chat, alerts and screens in line with them.
 * ApplyGuildChanges splits each change into its parts, and ApplyParts hands those meant for this
 * client to the ApplyToGuild overload for their type. These write to GuildData first and then call
 * one of the update functions, which read the new state from there. Ways out of the guild, whether
 * by a change, an empty guild from the server or a lost membership, meet in ForgetGuild, which
 * clears the data that depends on it.
 */
#include "jobs/guild/guild_jobs.h"
#include "characters/dialogs/dialog_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "features/chat/chat_widget.h"
#include "features/guild/guild_info_view.h"
#include "features/guild/guild_member_manage_widget.h"
#include "features/guild/guild_widget.h"
#include "features/guild/my_guild_info_widget.h"
#include "features/guild/puzzle/puzzle_widget.h"
#include "features/guild/race/guild_race_widget.h"
#include "features/guild/storage/guild_storage_upgrade_widget.h"
#include "features/guild/storage/guild_storage_widget.h"
#include "features/guild/support/guild_support_view.h"
#include "jobs/changes/town_notice.h"
#include "jobs/guild/guild_chat_jobs.h"
#include "jobs/guild/guild_echo.h"
#include "jobs/guild/guild_puzzle_jobs.h"
#include "jobs/social/peer_jobs.h"
#include "protocol/avatar.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/guild_storage.h"
#include "protocol/lookup.h"
#include "requests/social/mail_requests.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_race_data.h"
#include "state/social/chat_data.h"
#include "state/social/ranking_list_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace Jobs {
using Orvo::GuildMemberState;

// ---- the screens

static void WithInfoViews(Action<Ptr<GuildInfoView>> action) {
    // The same kind of view sits in two different widgets, so the action may run twice, once for
    // each. It must not rely on being called exactly once.
    WidgetManager::Instance().TryWith<GuildWidget>([&](auto hub) { action(hub->InfoView()); });
    WidgetManager::Instance().TryWith<MyGuildInfoWidget>([&](auto screen) { action(screen->InfoView()); });
}

void UpdateMember() {
    WithInfoViews([](auto view) { view->UpdateView(); });
    WidgetManager::Instance().TryWith<GuildMemberManageWidget>([](auto screen) { screen->UpdateRequestsOrClose(); });
    // Support requests belong to members, so a change to the member list can also change what this
    // view shows.
    UpdateGuildSupportItemData();
}

void UpdateGuildData() {
    WithInfoViews([](auto view) { view->UpdateView(); });
}

void UpdateGuildSupportItemData() {
    WidgetManager::Instance().TryWith<GuildWidget>([](auto hub) { hub->SupportView()->UpdateView(); });
}

static bool IsMembersScreenOpen() {
    // These are the screens that make no sense without a guild. A new screen of that kind must be
    // added here, or it stays open after the player has left.
    for (const char* id : {PuzzleWidget::Id, "Guild Notice Widget", GuildStorageWidget::Id, GuildRaceWidget::Id})
        if (WidgetManager::Instance().IsActive(id)) return true;
    return false;
}

// Call this after GuildData has been changed, because HasGuild() decides below whether the views
// are refreshed or closed. The chat and the hub are updated in both cases.
void UpdateJoinState() {
    SendOwnDetails();
    auto& widgets = WidgetManager::Instance();
    widgets.TryWith<ChatWidget>([](auto chat) { chat->UpdateGuildTab(); });
    widgets.TryWith<GuildWidget>([](auto hub) {
        if (hub->IsExpanded()) hub->UpdateTab();
    });
    if (GuildData::Mine()->HasGuild()) {
        WithInfoViews([](auto view) { view->UpdateView(); });
        // GuildWidget isn't part of this condition: it has been updated above, and being open
        // doesn't alone cause a change of state.
        UpdateGuildSupportItemData();
    } else if (widgets.IsActive(MyGuildInfoWidget::Id) || IsMembersScreenOpen())
        UIManager::Instance().ChangeToBasicState();
}

// ---- joining and leaving

// Called whenever the player leaves a guild. Removes everything that belongs to the guild from their data.
static void ForgetGuild(DateTime canJoinAt) {
    auto& data = DataManager::Instance();
    JobHelper::Push(NetworkHelper::SendMail); // goods from the guild and rewards of the race arrive by mail
    // Must come before UpdateJoinState at the end, which would otherwise still find a guild and
    // refresh the views instead of closing them.
    data.MyAvatar->Guild->SetGuild(nullptr, canJoinAt);
    JobHelper::Run(SetGuildPuzzle(nullptr)); // also updates the board in the town
    data.MyAvatar->GuildRace->ClearRaceData();
    data.MyAvatar->AvatarGuildRaceOrder->ResetOrderTask();
    // Replaced by an empty list rather than null, so that code reading the history still has a
    // list.
    data.MyAvatar->GuildStorageHistoryList = New<List<Ref<Orvo::GuildStorageHistory>>>();
    data.Ranking->ClearGuildCachedData();
    UpdateJoinState();
}

Routine ApplySetGuild(Ref<Orvo::Guild> newGuild) {
    auto guild = GuildData::Mine();
    if (!newGuild) {
        // Hands the stored time back unchanged, because a missing guild brings no new time from
        // which the player can join again.
        ForgetGuild(guild->GuildCanJoinAt);
        co_return;
    }
    // When the player moves directly from one guild to another, say from 7 to 9, the old one is
    // first taken out and then the new one set. If the id is the same, the data is just replaced.
    if (guild->HasGuild() && guild->Guild->GuildId != newGuild->GuildId) guild->SetGuild(nullptr);
    guild->SetGuild(newGuild);
    UpdateJoinState();
    // Started last, when the new guild is already in GuildData and the chat's tab has been
    // updated.
    JobHelper::Run(ApplyGuildChat());
}

void RemoveLostGuild() {
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_KickedOutFromGuild");
    // Takes the same path as a null guild from the server, so the cleanup is identical.
    JobHelper::Run(ApplySetGuild(nullptr));
}

// ---- one change

static void AnnounceInGuild(const Orvo::GuildMember& about, std::string text) {
    DialogManager::Instance().ChattingNormal(
        about.MemberId, about.Nickname, about.LevelPoint, text, ChatType::GUILD_SYSTEM, ServerClock->Now());
}

void AddGuildChatLine(int64_t memberID, std::string textKey) {
    if (auto member = GuildData::Mine()->GetMember(memberID))
        AnnounceInGuild(*member, StringUtil::GetUIString(textKey, member->Nickname));
}

static void AnnounceJoined(const Orvo::GuildMember& member) {
    AnnounceInGuild(member, StringUtil::GetUIString("Guild_Chat_MemberJoined", member.Nickname));
}

// Queues the alert as a job instead of showing it in the middle of a change. The lambda copies
// only the pointer to the key, so pass a literal or another string that outlives the job.
static void TellLater(AlertMessageType type, const char* textKey) {
    JobHelper::Push([=] { WidgetManager::Instance().Alert(type, textKey); });
}

void ShowJoinAlert(GuildMemberState state) {
    // Every state other than Joined is reported as a pending application.
    TellLater(
        AlertMessageType::Info, state == GuildMemberState::Joined ? "Alert_GuildJoined" : "Alert_GuildJoinPending");
}

static void ApplyToGuild(const Orvo::GuildChangeMemberAdd& change) {
    // The member may already be known, for example from a full guild record. Adding them again
    // would put them in the list twice and repeat the announcement.
    if (GuildData::Mine()->GetMember(change.MemberId())) return;
    auto member = New<Orvo::GuildMember>();
    member->MemberId = change.MemberId();
    member->MemberState = change.MemberState;
    member->Nickname = change.Nickname;
    member->LevelPoint = change.LevelPoint;
    // The change carries no grade, so a new member begins as Normal. Later grades arrive as a
    // change of their own.
    member->MemberGrade = Orvo::GuildMemberGrade::Normal;
    member->JoinAt = change.JoinAt;
    member->LastLoginAt = change.LastLoginAt;
    member->MemberHead = change.MemberInfo->Head;
    auto guild = GuildData::Mine()->Guild;
    // The list can be null, so it is made usable before the member is added.
    guild->MemberList = OrEmpty(guild->MemberList);
    guild->MemberList.push_back(member);

    // Applicants are added to the list too, but the chat mentions a member only once they have
    // really joined.
    if (member->MemberState == GuildMemberState::Joined) AnnounceJoined(*member);
    // The alert depends on who made the request, while the refresh below depends on who was added.
    // These needn't be the same player.
    if (IsMe(change.RequestAvatarId)) ShowJoinAlert(member->MemberState);
    IsMe(member->MemberId) ? UpdateJoinState() : UpdateMember();
}

// Picks one of three texts. If member 5 is removed by 5, they left. If 8 removed them, they were
// rejected while still an applicant, or else kicked. The last two texts also name 8, or use a
// substitute if 8 isn't in the member list.
static std::string MemberLeftText(const Orvo::GuildMember& member, int64_t sentAwayBy) {
    if (sentAwayBy == member.MemberId) return StringUtil::GetUIString("Guild_Chat_MemberLeave", member.Nickname);
    auto officer = GuildData::Mine()->GetMember(sentAwayBy);
    bool hasOnlyApplied = member.MemberState == GuildMemberState::JoinPending;
    return StringUtil::GetUIString(hasOnlyApplied ? "Guild_Chat_MemberReject" : "Guild_Chat_MemberKick",
        member.Nickname, officer ? officer->Nickname : StringUtil::GetUIString("Guild_NotFindMember"));
}

static void RemoveFromPuzzle(int64_t memberID) {
    auto puzzle = DataManager::Instance().MyAvatar->GuildPuzzle;
    // The guild may have no puzzle at the moment, and then there is nothing to remove.
    if (!puzzle) return;
    puzzle->MemberList = OrEmpty(puzzle->MemberList);
    erase_if(puzzle->MemberList, [=](auto& member) { return member->MemberId == memberID; });
    WidgetManager::Instance().TryWith<PuzzleWidget>(
        [](auto screen) { screen->UpdatePuzzleInfo(/*isMine=*/false, /*isPopupAddToken=*/false); });
}

static void ApplyToGuild(const Orvo::GuildChangeMemberRemove& change) {
    auto guild = GuildData::Mine();
    // The player's own removal ends the whole guild for this client, so the steps for other
    // members are skipped.
    if (IsMe(change.MemberId)) {
        const bool isOwnWish = IsMe(change.RequestAvatarId);
        // The alert has to be chosen before ForgetGuild, which removes the data that tells an
        // applicant from a full member. A member who leaves by their own wish gets no alert,
        // because they know it already.
        if (!guild->HasJoinGuild())
            isOwnWish ? TellLater(AlertMessageType::Info, "Alert_GuildCanceled")
                      : TellLater(AlertMessageType::Prohibition, "Alert_GuildRejected");
        else if (!isOwnWish)
            TellLater(AlertMessageType::Prohibition, "Alert_KickedOutFromGuild");
        return ForgetGuild(change.GuildCanJoinAt);
    }
    // Looked up before the removal, because the chat line below needs the nickname and the state
    // of the member who has gone.
    auto member = guild->GetMember(change.MemberId);
    if (!member) return;
    RemoveFirstBy(guild->Guild->MemberList, &Orvo::GuildMember::MemberId, change.MemberId);
    // Without this, the request of someone who has left would stay in the support view.
    erase_if(guild->GuildSupportList, [&](auto& request) { return request->MemberId == change.MemberId; });
    UpdateMember();
    AnnounceInGuild(*member, MemberLeftText(*member, change.RequestAvatarId));
    RemoveFromPuzzle(change.MemberId);
    WidgetManager::Instance().TryWith<GuildRaceWidget>([](auto screen) { screen->UpdateGuildMission(); });
}

static void ApplyToGuild(const Orvo::GuildChangeMemberState& change) {
    auto member = GuildData::Mine()->GetMember(change.MemberId);
    // A repeated state is ignored, so that nobody is welcomed in the chat twice.
    if (!member || member->MemberState == change.MemberState) return;
    member->MemberState = change.MemberState;
    member->MemberGrade = Orvo::GuildMemberGrade::Normal;
    // A default DateTime means that the change has no join time, and the known one is kept.
    if (change.JoinAt != DateTime()) member->JoinAt = change.JoinAt;
    // The player's own change affects more than the member list, so it takes the wider update and
    // an alert. It returns before the chat line, which is for other members.
    if (IsMe(change.MemberId)) {
        DataManager::Instance().MyAvatar->GuildRace->SetGuildJoinTime();
        UpdateJoinState();
        DataManager::Instance().Ranking->ClearGuildCachedData();
        ShowJoinAlert(change.MemberState);
        return;
    }
    UpdateMember();
    if (change.MemberState == GuildMemberState::Joined) AnnounceJoined(*member);
}

static void ApplyToGuild(const Orvo::GuildChangeMemberGrade& change) {
    auto member = GuildData::Mine()->GetMember(change.MemberId);
    if (!member || member->MemberGrade == change.MemberGrade) return;
    member->MemberGrade = change.MemberGrade;
    // The player's own grade also matters outside the member list, so the wider update runs in
    // addition to the normal one.
    if (IsMe(change.MemberId)) UpdateJoinState();
    UpdateMember();
}

// Nothing is read from the change itself, so the stored time for joining again stays as it is.
static void ApplyToGuild(const Orvo::GuildChangeRemove&) { ForgetGuild(GuildData::Mine()->GuildCanJoinAt); }

static void ApplyToGuild(const Orvo::GuildChangeInfo& change) {
    auto guild = GuildData::Mine()->Guild;
    guild->Promotion = change.Promotion;
    guild->Emblem = change.Emblem;
    guild->ChatLangCode = change.ChatLangCode;
    guild->JoinLevel = change.JoinLevel;
    guild->JoinType = change.JoinType;
    UpdateGuildData();
}

static void ApplyToGuild(const Orvo::GuildChangeLevel& change) {
    auto guild = GuildData::Mine()->Guild;
    // Level and experience are set together. Unlike in the change for experience alone, a lower
    // GuildExp is accepted here.
    guild->GuildLv = change.NewLevel;
    guild->GuildExp = change.NewExp;
    UpdateGuildData();
    // No member speaks this line, so it has speaker 0 and carries the guild's name and new level.
    DialogManager::Instance().ChattingNormal(/*speakerID=*/0, guild->Name, change.NewLevel,
        StringUtil::GetUIString("Guild_Chat_LevelUp", std::to_string(change.NewLevel)), ChatType::GUILD_SYSTEM,
        ServerClock->Now());
}

static void ApplyToGuild(const Orvo::GuildChangeExp& change) {
    auto guild = GuildData::Mine()->Guild;
    // Within a level, experience only goes up, so a smaller value is an outdated one. With 500
    // stored, 450 is ignored and 520 is taken.
    if (guild->GuildExp >= change.NewExp) return;
    guild->GuildExp = change.NewExp;
    UpdateGuildData();
}

static void ApplyToGuild(const Orvo::GuildChangeStorageGrade& change) {
    GuildData::Mine()->Guild->StorageRef = change.StorageRef;
    auto& widgets = WidgetManager::Instance();
    widgets.TryWith<GuildStorageWidget>([](auto screen) { screen->UpdateStorageRef(); });
    if (!IsMe(change.RequestAvatarId)) // the player's own popup closes when the response arrives
        widgets.TryWith<GuildStorageUpgradeWidget>([](auto popup) { popup->ForceUpdateView(); });
}

// ---- all changes

// A change usually has only one part. If a part isn't for this client, the following ones are ignored, too.
static void ApplyParts(int64_t guildID, bool isNoti, auto... parts) {
    // The parts are tried in the order of the arguments. An absent part leaves this flag alone,
    // but once a present part has failed the test, it stays false for the rest of the change.
    bool isForMe = true;
    auto apply = [&](auto& part) {
        if (!part || !isForMe) return;
        isForMe = part->GuildId == guildID && !HasAlreadyArrived(*part, isNoti);
        if (isForMe && GuildData::Mine()->HasGuild()) ApplyToGuild(*part); // an earlier part may have removed the guild
    };
    (apply(parts), ...);
}

Routine ApplyGuildChanges(List<Ref<Orvo::GuildChangeBase>> changes, bool isNoti) {
    // Read once before the loop, because a change in the list may remove the guild. Later changes
    // are then still compared with the guild the list was meant for, and HasGuild() in ApplyParts
    // stops them.
    const int64_t guildID = GuildData::Mine()->Id();
    for (auto& change : changes)
        ApplyParts(guildID, isNoti, change->GuildChangeMemberAdd, change->GuildChangeMemberRemove,
            change->GuildChangeMemberState, change->GuildChangeMemberGrade, change->GuildChangeRemove,
            change->GuildChangeInfo, change->GuildChangeLevel, change->GuildChangeExp, change->GuildChangeStorageGrade);
    co_return;
}

CHANGE_JOB(GuildChangeBase, [](auto changes) { return ApplyGuildChanges(changes, /*isNoti=*/false); })
NOTICE(GuildChangeNoti) {
    // The list in a notice may be missing, so it is checked before the routine loops over it.
    if (noti->GuildChangeList) JobHelper::PushTown(ApplyGuildChanges(noti->GuildChangeList, /*isNoti=*/true));
}
}

/*
 * Sends the requests for a guild's description, search, membership and chat, and pushes jobs that
 * apply the responses. Founding and joining store whole objects, the guild first and then its
 * goods and storage, whereas the officers' requests apply a single list of changes through
 * SendForGuild. Search results go to the guild screen if it is open when the job runs. Requests
 * from members handle KickedOutFromGuild with LostGuildHandler, mostly by way of SendToGuild.
 * Joining, searching and previewing use plain Send, because the player need not belong to the
 * guild in question.
 */
#include "requests/guild/guild_requests.h"
#include "features/guild/guild_list_view.h"
#include "features/guild/guild_widget.h"
#include "jobs/guild/guild_goods_jobs.h"
#include "jobs/guild/guild_jobs.h"
#include "jobs/guild/guild_race_jobs.h"
#include "jobs/social/chat_jobs.h"
#include "platform/eventlog/guild_events.h"
#include "protocol/guild.h"
#include "protocol/lookup.h"
#include "requests/guild/to_guild.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/social/chat_data.h"
#include "ui/framework/widget_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// Returns the job itself and doesn't run it, so the caller can register it for a result. It is
// defined here so that to_guild.h, which declares it, needs no header of the guild jobs.
Action<> LostGuildHandler() { return Jobs::RemoveLostGuild; }

// ---- the guild's description

template<class Req>
static Ref<Req> NewDescriptionRequest(std::string promoteText, Ref<GuildEmblem> emblem, std::string language,
    int16_t levelLimit, GuildJoinType joinType) {
    // Fills the five fields that founding and modifying have in common; the caller adds the name
    // or the guild's ID. Since all five are set each time, a caller who modifies one of them must
    // pass the current values of the others.
    auto req = New<Req>();
    req->Promotion = promoteText;
    req->Emblem = emblem;
    req->ChatLangCode = language;
    req->JoinLevel = levelLimit;
    req->JoinType = joinType;
    return req;
}

Ref<NetMessageContext> SendGuildAdd(std::string guildName, std::string promoteText, Ref<GuildEmblem> emblem,
    std::string language, int16_t levelLimit, GuildJoinType joinType) {
    auto req = NewDescriptionRequest<GuildAddReq>(promoteText, emblem, language, levelLimit, joinType);
    req->Name = guildName;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        // The guild is set first and without a check. The support and the storage are optional in
        // the response, and if they are missing, the stored ones aren't touched.
        Push(Jobs::ApplySetGuild(ack->Guild));
        PushIf(ack->AvatarGuildSupport, Jobs::ApplySetGuildSupport(ack->AvatarGuildSupport));
        PushIf(ack->AvatarGuildStorage, Jobs::ApplySetGuildStorage(ack->AvatarGuildStorage));
        jobs.Log(Analytics::OnGuildAdd, OrNew(ack->Guild)->GuildId, guildName, promoteText);
    };
    return SendToGuild<GuildAddAck>(req, onSuccess)
        .AlertProhibition(GuildResult::DuplicatedName, "Alert_DuplicatedName")
        .AlertProhibition(GuildResult::BadWord, "Alert_Filter_Words");
}

Ref<NetMessageContext> SendGuildModify(int64_t guildId, std::string promoteText, Ref<GuildEmblem> emblem,
    std::string language, int16_t levelLimit, GuildJoinType joinType) {
    auto req = NewDescriptionRequest<GuildModifyReq>(promoteText, emblem, language, levelLimit, joinType);
    req->GuildId = guildId;
    // SendForChanges takes the member that holds the changes instead of a success handler. It
    // isn't SendToGuild, so the handler for a lost membership has to be added by hand.
    return SendForChanges(req, &GuildModifyAck::GuildChangeList)
        .OnResult(GuildResult::KickedOutFromGuild, LostGuildHandler())
        .AlertProhibition(GuildResult::BadWord, "Alert_Filter_Words");
}

// ---- searching

static void ShowInGuildList(Action<Ptr<GuildListView>> show) {
    // The screen is looked up when the job runs, so nothing happens if the player closed it while
    // the request was under way. The outer lambda holds its own copy of `show`, which the inner
    // one uses by reference during the call.
    Push([show] { WidgetManager::Instance().TryWith<GuildWidget>([&](auto hub) { show(hub->ListView()); }); });
}

Ref<NetMessageContext> SendGuildRecommendationList(std::string language) {
    auto req = New<GuildRecomendationReq>();
    req->ChatLangCode = language;
    auto onSuccess = [](auto ack, auto&) {
        // The recommendations are also stored in the guild data, whether or not the screen is
        // open. The searches by name and tag below only pass their result to the screen.
        Push([ack] { DataManager::Instance().MyAvatar->Guild->SetSearchedGuilds(ack->InfoList); });
        ShowInGuildList([ack](auto list) { list->SetSearchedGuilds(ack->InfoList); });
    };
    return Send<GuildRecomendationAck>(req, onSuccess);
}

// Common part of the searches by name and by tag. Their responses differ in type, but both carry a
// single guild in Info.
template<class Ack> static Ref<NetMessageContext> Search(Ref<Record> req) {
    return Send<Ack>(
        req, [](auto ack, auto&) { ShowInGuildList([ack](auto list) { list->SetSearchedGuild(ack->Info); }); });
}

Ref<NetMessageContext> SendGuildSearchByName(std::string name) {
    auto req = New<GuildSearchByNameReq>();
    req->Name = name;
    return Search<GuildSearchByNameAck>(req);
}

Ref<NetMessageContext> SendGuildSearchByTag(std::string tag) {
    auto req = New<GuildSearchByTagReq>();
    req->Tag = tag;
    return Search<GuildSearchByTagAck>(req);
}

Ref<NetMessageContext> SendGuildPreview(int64_t guildId) {
    auto req = New<GuildPreviewReq>();
    req->GuildId = guildId;
    // The handler is empty because the caller uses the response through the returned context.
    // Nothing is stored, so a preview can't replace the data of the player's own guild.
    return Send<GuildPreviewAck>(req, [](auto, auto&) {})->NoAutoWarning();
}

// ---- joining and leaving

Ref<NetMessageContext> SendGuildJoin(int64_t guildId) {
    auto req = New<GuildJoinReq>();
    req->GuildId = guildId;
    auto onSuccess = [guildId](auto ack, auto& jobs) {
        PushIf(ack->Guild, Jobs::ApplySetGuild(ack->Guild)); // first, because GuildRaceData copies JoinAt from it
        // Each of these parts is applied only if the response contains it. An applicant who still
        // has to be accepted may thus receive less than a full member, and needs no branch of
        // their own.
        PushIf(ack->GuildRace, Jobs::ApplySetGuildRace(ack->GuildRace));
        PushIf(ack->AvatarGuildSupport, Jobs::ApplySetGuildSupport(ack->AvatarGuildSupport));
        PushIf(ack->GuildSupportList, Jobs::ApplySetGuildSupportList(ack->GuildSupportList));
        PushIf(ack->AvatarGuildStorage, Jobs::ApplySetGuildStorage(ack->AvatarGuildStorage));
        PushIf(ack->GuildStorageItemList, Jobs::ApplySetGuildStorageItemList(ack->GuildStorageItemList));
        // Runs after the support and its list have been set, because it works on the data that
        // those jobs store.
        Push(Action<>(Jobs::UpdateGuildSupportItemData));
        Push([] {
            // Reads the membership from the guild that the first job has stored, so it must stay
            // behind that job. MemberState selects the alert, and without an entry for the player
            // no alert is shown.
            if (auto me = GuildData::Mine()->MyMember()) Jobs::ShowJoinAlert(me->MemberState);
        });
        jobs.Log(Analytics::OnGuildJoin, guildId);
    };
    // Besides the alert, the stored guild is replaced with null, so nothing is left that would
    // show the player as a member or an applicant.
    auto onRefused = [](auto, auto&) {
        Push([] { WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_CantJoinGuild"); });
        Push(Jobs::ApplySetGuild(nullptr));
    };
    return Send<GuildJoinAck>(req, onSuccess).OnResult(GuildResult::CannotJoinGuild, onRefused);
}

// For requests whose response only contains changes to the guild. `event` is the analytics event. Two officers, or an
// officer and the member, can decide about a membership at the same time. The slower one is informed of that.
// Applicants who cancel too late aren't informed, because they are notified of being accepted anyway.
template<class Ack, class... A>
static Ref<NetMessageContext> SendForGuild(Ref<Record> req, void (*event)(A...), std::type_identity_t<A>... a) {
    // A is deduced from `event` alone, because std::type_identity_t excludes the values from
    // deduction. They are converted to the event's parameter types and copied into the handler,
    // since they are needed only after the response.
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->GuildChangeList);
        jobs.Log(event, a...);
    };
    using enum GuildResult;
    // One list of reactions for all requests sent through this function, so a change here affects
    // leaving, removing, kicking and the officers' decisions alike. A master who tries to leave
    // gets the same message for CannotLeaveMaster and for BadMemberCount.
    return SendToGuild<Ack>(req, onSuccess)
        .AlertInfo(BadMemberId, "Alert_AlreadySoldOut")
        .AlertInfo(BadMemberState, "Alert_AlreadySoldOut")
        .AlertInfo(BadMemberGrade, "Alert_AlreadySoldOut")
        .AlertInfo(CannotAcceptOrRejectMember, "Alert_AlreadySoldOut")
        .AlertInfo(CannotModifyMemberGrade, "Alert_AlreadySoldOut")
        .AlertInfo(CannotLeaveMaster, "Alert_GuildLeave_Master")
        .AlertInfo(BadMemberCount, "Alert_GuildLeave_Master")
        .Ignore(CannotJoinCancelGuild);
}

// For requests about one member. SendGuildAccept and SendGuildKick pass an avatar's ID here: a
// member is identified by the avatar.
template<class Req> static Ref<Req> About(int64_t guildId, int64_t memberId) {
    auto req = NewGuildRequest<Req>(guildId);
    req->MemberId = memberId;
    return req;
}

Ref<NetMessageContext> SendGuildJoinCancel(int64_t guildID) {
    return SendForGuild<GuildJoinCancelAck>(
        NewGuildRequest<GuildJoinCancelReq>(guildID), Analytics::OnGuildJoinCancel, guildID);
}

Ref<NetMessageContext> SendGuildMemberLeave(int64_t guildId) {
    // The guild isn't cleared here. What leaving means for the stored data depends on the
    // GuildChangeList in the response, and the same holds for SendGuildRemove.
    return SendForGuild<GuildMemberLeaveAck>(
        NewGuildRequest<GuildMemberLeaveReq>(guildId), Analytics::OnGuildLeave, guildId);
}

Ref<NetMessageContext> SendGuildRemove(int64_t guildId) {
    return SendForGuild<GuildRemoveAck>(NewGuildRequest<GuildRemoveReq>(guildId), Analytics::OnGuildRemove, guildId);
}

// ---- the members

Ref<NetMessageContext> SendGuildAccept(int64_t guildId, int64_t avatarId, GuildJoinReplyType replyType) {
    auto req = About<GuildJoinReplyReq>(guildId, avatarId);
    // The reply type decides the answer to the applicant, so in spite of its name the function
    // isn't limited to accepting.
    req->ReplyType = replyType;
    return SendForGuild<GuildJoinReplyAck>(req, Analytics::OnGuildJoinReply, guildId, avatarId, replyType);
}

Ref<NetMessageContext> SendGuildKick(int64_t guildID, int64_t avatarId) {
    return SendForGuild<GuildKickAck>(
        About<GuildKickReq>(guildID, avatarId), Analytics::OnGuildKick, guildID, avatarId);
}

Ref<NetMessageContext> SendGuildMasterModify(int64_t guildId, int64_t memberId) {
    return SendForGuild<GuildMasterModifyAck>(
        About<GuildMasterModifyReq>(guildId, memberId), Analytics::OnGuildMasterModify, guildId, memberId);
}

Ref<NetMessageContext> SendGuildMemberGradeModify(int64_t guildId, int64_t memberId, GuildMemberGrade newGrade) {
    auto req = About<GuildMemberGradeModifyReq>(guildId, memberId);
    req->NewGrade = newGrade;
    // The request carries the grade as an enum value, but the event is given its name.
    return SendForGuild<GuildMemberGradeModifyAck>(
        req, Analytics::OnGuildMemberGradeModify, guildId, memberId, Name(newGrade));
}

// ---- the guild chat

Ref<NetMessageContext> SendGuildChatSend(int64_t guildId, std::string message) {
    auto req = NewGuildRequest<GuildChatSendReq>(guildId);
    req->Message = message;
    auto onSuccess = [=](auto, auto& jobs) {
        // The response's content isn't used: the player's own line is added from the text that was
        // sent. This happens only after a success, so a message refused for a bad word doesn't
        // appear in the chat.
        Push([message] { Jobs::AddOwnChatLine(ChatType::GUILD, message); });
        jobs.Log(Analytics::OnGuildChat, guildId, message);
    };
    return SendToGuild<GuildChatSendAck>(req, onSuccess).AlertProhibition(GuildResult::BadWord, "Alert_Filter_Words");
}
}

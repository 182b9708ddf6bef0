// Chats between two players in the same town. Stores each player's chat partner, and their invitation with its expiry.
#include "engine/object/parse.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "services/rules/people/chat_lines.h"
#include "services/rules/people/friends.h"
#include "services/rules/people/refused_words.h"
#include "services/rules/people/visits.h"
#include "services/rules/player.h"

namespace Rules {
// An invitation is stored under the ID of the player who invites. Its ProposerId is the invited player.
using Invitation = OneToOneChatChangePropose;
using Partner = OneToOneChatChangeClose;

static int64_t PartnerOf(int64_t player) { // 0: none
    auto kept = FindStored<Partner>(player);
    return kept ? kept->AvatarId : 0;
}

static bool HasInvited(int64_t player, int64_t other) { // `other` 0: anybody
    auto kept = FindStored<Invitation>(player);
    return kept && kept->ProposeExpireAt > Now() && (other == 0 || kept->ProposerId == other);
}

// Until an invitation is answered or expires, neither player can have another one.
static bool IsInvitingOrInvited(int64_t player) {
    return HasInvited(player, 0) ||
           std::ranges::any_of(ConnectedPlayers(), [=](int64_t id) { return HasInvited(id, player); });
}

static bool AcceptsInvitations(int64_t player) {
    auto bag = FindStored<AvatarBag>(player);
    auto choice = bag ? Find(bag->AvatarPreferenceList, &AvatarPreference::Type,
                            Blueprint::AvatarPreferenceType::OneToOneChatPropose)
                      : nullptr;
    return (!choice || choice->Active) && !HasBlocked(player, MyId()) && !HasBlocked(MyId(), player);
}

static void Reply(int64_t inviter, int64_t replier, OneToOneChatReplyType type) {
    DeleteStored<Invitation>(inviter);
    if (type == OneToOneChatReplyType::Accept) {
        StoredOrNew<Partner>(replier).AvatarId = inviter;
        StoredOrNew<Partner>(inviter).AvatarId = replier;
    }
    Notify(inviter, Make<OneToOneChatChangeProposeReply>(replier, type));
}

// If two players invite each other, the second invitation accepts the first. The second player is notified only after
// the response to their own invitation, because that response opens the screen that waits for the acceptance.
static void AcceptEarlierInvitation(int64_t inviter) {
    RunLater(0, [inviter] {
        if (!HasInvited(inviter, MyId())) return;
        Reply(inviter, MyId(), OneToOneChatReplyType::Accept);
        Notify(MyId(), Make<OneToOneChatChangeProposeReply>(inviter, OneToOneChatReplyType::Accept));
    });
}

RULE(OneToOneChatPropose) {
    using enum OneToOneChatResult;
    int64_t other = req.TargetAvatarId;
    ack.ProposeExpireAt = Now() + Seconds(Constant(Blueprint::ConstantType::OneToOneChatProposeExpireSec));
    if (HasInvited(other, MyId())) return AcceptEarlierInvitation(other);
    Need(other != MyId() && CurrentTownOf(other) == TownId(), TargetNotConnected);
    Need(AcceptsInvitations(other), TargetPreferenceNotActive);
    Need(!PartnerOf(MyId()), SourceAlreadyOnChat);
    Need(!PartnerOf(other), TargetAlreadyOnChat);
    Need(!IsInvitingOrInvited(MyId()), SourceAlreadyProposeOrProposed);
    Need(!IsInvitingOrInvited(other), TargetAlreadyProposeOrProposed);
    auto& kept = StoredOrNew<Invitation>(MyId());
    kept.ProposerId = other;
    kept.ProposeExpireAt = ack.ProposeExpireAt;
    Notify(other, Make<OneToOneChatChangePropose>(MyId(), Me().Nickname, ack.ProposeExpireAt));
}

RULE(OneToOneChatProposeReply) {
    Need(HasInvited(req.ProposerId, MyId()), OneToOneChatResult::NotProposeState);
    Reply(req.ProposerId, MyId(), req.Type);
}

RULE(OneToOneChatSend) {
    Need(!Trimmed(req.SendMessage).empty(), OneToOneChatResult::EmtpyMessage);
    int64_t partner = Need(PartnerOf(MyId()), OneToOneChatResult::TargetNotConnected);
    Need(IsDecent(req.SendMessage), OneToOneChatResult::CannotSendMessage);
    AddPenaltyIf(req.Penalty);
    Notify(partner, Make<OneToOneChatChangeMessage>(Make<OneToOneChatMessage>(InfoOf(MyId()), req.SendMessage)));
}

static void EndPrivateChat() {
    DeleteStored<Invitation>(MyId());
    int64_t partner = PartnerOf(MyId());
    if (!partner) return;
    DeleteStored<Partner>(MyId());
    if (PartnerOf(partner) != MyId()) return;
    DeleteStored<Partner>(partner);
    Notify(partner, Make<OneToOneChatChangeClose>(MyId()));
}

RULE(OneToOneChatClose) { EndPrivateChat(); }
ON(Departure) {
    for (int64_t id : ConnectedPlayers())
        if (HasInvited(id, MyId())) Reply(id, MyId(), OneToOneChatReplyType::Deny); // otherwise they would keep waiting
    EndPrivateChat();
}
ON(Arrival) { EndPrivateChat(); }

// Simulated visitors accept chats.
ON(VisitorNotified) {
    if (auto proposal = As<OneToOneChatChangePropose>(event.change))
        event.reply(3, Make<OneToOneChatProposeReplyReq>(proposal->ProposerId, OneToOneChatReplyType::Accept));
    if (auto heard = As<OneToOneChatChangeMessage>(event.change)) {
        auto dice = DiceOf(event.visitor, Now());
        auto partner = heard->NewOneToOneChatMessage->SenderInfo;
        auto answer = Translated(ChatLines::PickLine(ChatLines::answers, dice), partner->AvatarID);
        event.reply(3, Make<OneToOneChatSendReq>(ChatLines::InsertName(answer, partner->Name)));
    }
}
}

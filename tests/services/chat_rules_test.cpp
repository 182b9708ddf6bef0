// What players say to each other, as the service passes it on.
#include "protocol/chat.h"
#include "protocol/friend.h"
#include "services/rule_test.h"

namespace Rules {
class ChatRules : public RuleTest {
protected:
    static constexpr int64_t guest = player + 10000, third = player + 20000;
    Texts heard; // received by the guest and by the third player

    // Puts all three into the player's town and onto channel 1, where the tests begin. Only the
    // guest and the third get a callback that fills `heard`, so a message to everybody counts as
    // two, not three.
    ChatRules() {
        for (int64_t other : {guest, third}) service->ActAs(other, other, CreatePlayer);
        service->PutIntoTown(player, player);
        service->PutIntoTown(guest, player, [this](auto told) { heard.push_back("guest: " + Text(*told)); });
        service->PutIntoTown(third, player, [this](auto told) { heard.push_back("third: " + Text(*told)); });
        for (int64_t each : {player, guest, third}) Say(each, Make<ChatChannelSwitchReq>(1));
    }
    std::string Say(int64_t who, Ref<Record> request) {
        return ResultName(*service->HandleRequestFrom(who, player, *request));
    }
    // Counts lines, not occurrences, and empties `heard` in the same step. A second call therefore
    // sees only what has arrived since the first.
    int Hearers(const std::string& text) {
        int count = 0;
        for (auto& line : std::exchange(heard, {})) count += line.find(text) != line.npos;
        return count;
    }
};

TEST_F(ChatRules, MessagesReachPlayersOnTheSameChannelAndMegaphonesReachAll) {
    EXPECT_EQ(Say(player, Make<ChatChannelSendReq>("Morning!", false)), "Success");
    EXPECT_EQ(Hearers("Morning!"), 2);
    // With the guest on channel 2, only the third still hears the player on channel 1, so the next
    // count falls from 2 to 1. The megaphone ignores channels and is heard by both again.
    EXPECT_EQ(Say(guest, Make<ChatChannelSwitchReq>(2)), "Success");
    EXPECT_EQ(Say(guest, Make<ChatChannelSwitchReq>(77)), "BadChannelRef");
    Say(player, Make<ChatChannelSendReq>("Anybody?", false));
    EXPECT_EQ(Hearers("Anybody?"), 1);
    EXPECT_EQ(Say(player, Make<ChatMegaphoneSendReq>("Party!", false)), "Success");
    EXPECT_EQ(Hearers("Party!"), 2);
}

TEST_F(ChatRules, NobodyRepeatsOneOfTheLastFewLines) {
    Texts lately;
    service->PutIntoTown(guest, player, [&](auto told) {
        auto line = As<ChatChangeNoti>(told)->ChatChangeList[0]->ChatChangeChannelMessage;
        // The player's own "Hello!" comes back in each round and would count as a repetition.
        if (line->SenderId == player) return;
        EXPECT_EQ(std::ranges::count(lately, line->Message), 0) << line->Message;
        lately.push_back(line->Message);
        // Keeps a window of five: a new line is compared with the five before it, then added, and
        // the oldest of the six leaves.
        if (lately.size() > 5) lately.erase(lately.begin());
    });
    for (int i = 0; i < 20; ++i) {
        Say(player, Make<ChatChannelSendReq>("Hello!", false));
        service->Skip(Seconds(4));
        service->Pump();
    }
    // Guards against silence: without at least five answers in twenty rounds, the comparison above
    // would have proved little.
    EXPECT_EQ(lately.size(), 5u);
}

TEST_F(ChatRules, NobodyInterruptsPlayersWhoTalkWithEachOther) {
    // Clearing `heard` after sending removes the message itself, so whatever is there four seconds
    // later is an answer. The time has to pass before `Pump`, because answers come with a delay.
    auto isAnswered = [&](int64_t who) {
        Say(who, Make<ChatChannelSendReq>("Hello!", false));
        heard.clear();
        service->Skip(Seconds(4));
        service->Pump();
        return !heard.empty();
    };
    EXPECT_TRUE(isAnswered(player));
    // The guest speaks shortly after the player, which makes it a conversation between the two.
    // From then on even the player, who was answered before, gets no reply.
    EXPECT_FALSE(isAnswered(guest));
    EXPECT_FALSE(isAnswered(player));
}

TEST_F(ChatRules, NobodyAnswersAPlayerWhoHasBlockedEverybody) {
    for (auto& person : SimulatedPlayers()) EXPECT_EQ(Say(player, Make<BlockAvatarAddReq>(person.id)), "Success");
    // Drops whatever the blocking requests may have caused, so that the final count covers the one
    // message only.
    heard.clear();
    EXPECT_EQ(Say(player, Make<ChatChannelSendReq>("Anybody?", false)), "Success");
    service->Skip(Seconds(4));
    service->Pump();
    EXPECT_EQ(heard.size(), 2u) << "the guest and the third receive this message, and nothing else";
}

TEST_F(ChatRules, ANeighbourAnswersGuestsUnlessTheyTalkWithEachOther) {
    constexpr int64_t rosa = Neighbours[0];
    // Speaks in Rosa's town instead of the player's, hence no `Say`. Only the guest has a callback
    // there that fills `heard`, so one answer by Rosa counts once.
    auto answersTo = [&](int64_t who) {
        service->HandleRequestFrom(who, rosa, *Make<ChatGroupSendReq>("Hello!", false));
        service->Skip(Seconds(4));
        service->Pump();
        return Hearers("Rosa");
    };
    service->PutIntoTown(guest, rosa, [this](auto told) { heard.push_back(Text(*told)); });
    service->PutIntoTown(third, rosa);
    service->ActAs(guest, rosa, [] { Announce(Arrival{}); });
    EXPECT_EQ(answersTo(guest), 1) << "the third says nothing";
    EXPECT_EQ(answersTo(third), 0);
    EXPECT_EQ(answersTo(guest), 0);
}

TEST_F(ChatRules, APrivateChatNeedsTwoFreePlayersAndEndsWithEither) {
    auto invite = [](int64_t whom) { return Make<OneToOneChatProposeReq>(whom); };
    auto accept = [](int64_t whom) { return Make<OneToOneChatProposeReplyReq>(whom, OneToOneChatReplyType::Accept); };
    EXPECT_EQ(Say(player, invite(guest)), "Success");
    // An open invitation occupies both sides: the guest can neither be invited by the third nor
    // invite the third. Once it is accepted, the same attempt fails with another result,
    // `TargetAlreadyOnChat`.
    EXPECT_EQ(Say(third, invite(guest)), "TargetAlreadyProposeOrProposed");
    EXPECT_EQ(Say(guest, invite(third)), "SourceAlreadyProposeOrProposed");
    EXPECT_EQ(Say(third, accept(player)), "NotProposeState") << "the invitation isn't for the third";
    EXPECT_EQ(Say(guest, accept(player)), "Success");
    EXPECT_EQ(Say(third, invite(guest)), "TargetAlreadyOnChat");
    heard.clear();
    EXPECT_EQ(Say(player, Make<OneToOneChatSendReq>("Psst!")), "Success");
    EXPECT_EQ(heard.size(), 1u) << "nobody else receives it";
    EXPECT_EQ(Hearers("Psst!"), 1);
    auto masked = service->HandleRequestFrom(player, player, *Make<OneToOneChatSendReq>("You ***!", /*penalty=*/true));
    EXPECT_EQ(As<OneToOneChatSendAck>(masked)->PenaltyChangeList.size(), 1u) << "the penalty is the same as in public";
    // Town 0 takes the guest out of the town, which ends the chat. The player is then free to
    // invite the third.
    service->PutIntoTown(guest, 0);
    EXPECT_EQ(Say(player, Make<OneToOneChatSendReq>("Are you there?")), "TargetNotConnected");
    EXPECT_EQ(Say(player, invite(third)), "Success");
    // The crossing invitation serves as the acceptance: neither side sends a reply, yet the
    // message after `Pump` arrives.
    EXPECT_EQ(Say(third, invite(player)), "Success") << "they invite each other";
    service->Pump();
    EXPECT_EQ(Say(player, Make<OneToOneChatSendReq>("You, too?")), "Success");
    EXPECT_EQ(Hearers("You, too?"), 1);
}

TEST_F(ChatRules, LeavingTheTownDeclinesAPrivateChat) {
    EXPECT_EQ(Say(player, Make<OneToOneChatProposeReq>(guest)), "Success");
    // The guest leaves with the invitation still unanswered. If it stayed open, the player's next
    // one would be refused with `SourceAlreadyProposeOrProposed`.
    service->PutIntoTown(guest, 0);
    EXPECT_EQ(Say(player, Make<OneToOneChatProposeReq>(third)), "Success") << "the player is free again";
}
}

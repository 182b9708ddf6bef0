// Guilds as the service keeps them: who may do what, and that goods and grades neither vanish nor double.
#include "protocol/guild_puzzle.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "services/guild_rule_test.h"

namespace guild_rules {
using namespace Orvo;
using Rules::Make;

class GuildRules : public GuildRuleTest {
protected:
    int Masters(int64_t guild) {
        return Of<int>(player, [&] {
            return int(std::ranges::count_if(Rules::Kept<Guild>(guild)->MemberList,
                [](auto& member) { return member->MemberGrade == GuildMemberGrade::Master; }));
        });
    }
};

TEST_F(GuildRules, FoundingTakesCoinsOnceAndWantsANameOfItsOwn) {
    EXPECT_EQ(ResultOf(Founding("A")), "BadNameUnicodeLength");
    EXPECT_EQ(ResultOf(Founding("plum blossom")), "DuplicatedName");
    int64_t guild = Found();
    EXPECT_EQ(Of<int>(player, [] { return Rules::Me().AvatarMoney->Coin; }), 7000);
    EXPECT_EQ(ResultOf(Founding("Another")), "AlreadyJoinedGuild");
    EXPECT_EQ(ResultAs(other, Founding("SUNRISE")), "DuplicatedName");
    EXPECT_EQ(Masters(guild), 1);
}

TEST_F(GuildRules, ItAlwaysHasOneMasterWhoeverComesAndGoes) {
    int64_t guild = Found();
    EXPECT_EQ(ResultAs(other, Make<GuildJoinReq>(guild)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildMemberLeaveReq>(guild)), "CannotLeaveMaster");
    EXPECT_EQ(ResultOf(Make<GuildRemoveReq>(guild)), "BadMemberCount");
    EXPECT_EQ(ResultAs(other, Make<GuildKickReq>(guild, player)), "BadMemberGrade");
    EXPECT_EQ(ResultOf(Make<GuildMemberGradeModifyReq>(guild, other, GuildMemberGrade::Master)), "BadNewMemberGrade");
    EXPECT_EQ(ResultOf(Make<GuildMasterModifyReq>(guild, other)), "Success");
    EXPECT_EQ(Masters(guild), 1);
    EXPECT_EQ(ResultOf(Make<GuildPuzzleJoinReq>(guild)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildMemberLeaveReq>(guild)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildJoinReq>(guild)), "BadGuildCanJoinAt");
    EXPECT_EQ(ResultAs(other, Make<GuildRemoveReq>(guild)), "Success");
    EXPECT_TRUE(Of<bool>(player, [] { return Rules::AllKept<GuildPuzzle>().empty(); })) << "the next would inherit it";
    EXPECT_EQ(Ask<GuildPreviewAck>(Make<GuildPreviewReq>(guild))->Result, GuildResult::GuildNotExist);
    EXPECT_EQ(ResultOf(Make<GuildChatSendReq>(guild, "Hello?")), "KickedOutFromGuild");
}

TEST_F(GuildRules, SimulatedMembersBringItExperienceOnceADay) {
    constexpr int64_t plumBlossom = 1;
    auto expAfter = [&](TimeSpan span) {
        service->Skip(span);
        return Enter()->AvatarBag->Guild->GuildExp;
    };
    ASSERT_EQ(ResultOf(Make<GuildJoinReq>(plumBlossom)), "Success");
    const int before = expAfter(Days(1)), after = expAfter(Days(1));
    EXPECT_GT(after, before);
    EXPECT_EQ(expAfter(Minutes(10)), after);
    auto bag = Enter()->AvatarBag;
    EXPECT_GT(bag->StorageHistoryList.size(), 0u);
    for (auto& deed : bag->StorageHistoryList)
        EXPECT_GE(FindBy(bag->Guild->MemberList, &GuildMember::MemberId, deed->MemberId)->LastLoginAt, deed->ActionAt);
}

TEST_F(GuildRules, ADayAllowsSoManyGiftsAndNoneOfThemIsLost) {
    int64_t guild = Found();
    AskAs(other, Make<GuildJoinReq>(guild));
    ASSERT_EQ(ResultAs(other, Make<GuildSupportAddReq>(guild, egg, 4)), "Success");
    auto give = [&] { return ResultOf(Make<GuildSupportDonateReq>(guild, other, 1)); };
    EXPECT_EQ(give(), "Success");
    service->ActAs(player, player, [] {
        Rules::Me().AvatarGuildSupport->DonateCount =
            int16_t(Rules::Constant(Blueprint::GuildConstantType::GuildSupportDonateCountMax));
    });
    EXPECT_EQ(give(), "BadDonateCount");
    service->Skip(Days(1));
    EXPECT_EQ(give(), "Success");

    EXPECT_EQ(ResultOf(Make<GuildKickReq>(guild, other)), "Success");
    auto letter = Of<Ref<Mail>>(other, [] { return Rules::Me().AvatarMail->MailList.back(); });
    ASSERT_EQ(letter->Stuff.size(), 1u) << "what he hasn't collected";
    EXPECT_EQ(letter->Stuff[0]->ItemRef, egg);
    EXPECT_EQ(letter->Stuff[0]->Count, 2);
}

TEST_F(GuildRules, WhatAMemberWritesHasALongestLength) {
    int64_t guild = Found();
    auto say = [&](const std::string& text) { return ResultOf(Make<GuildChatSendReq>(guild, text)); };
    const int most = Rules::Constant(Blueprint::ConstantType::ChatTextLengthMax);
    std::string longest;
    for (int i = 0; i < most; ++i) longest += "好";
    EXPECT_EQ(say(longest), "Success");
    EXPECT_EQ(say(longest + "!"), "BadChatMessageUnicodeLength");
    EXPECT_EQ(say("!" + std::string(1000, '\x80')), "BadChatMessageUnicodeLength") << "no character begins there";

    auto change = [&](const std::string& promotion, const std::string& language) {
        return ResultOf(Make<GuildModifyReq>(
            guild, promotion, Rules::Make<GuildEmblem>(1, 1, 1, 1), language, 16, GuildJoinType::Auto));
    };
    EXPECT_EQ(change("Hello!" + std::string(1000, ' '), "en"), "Success");
    EXPECT_EQ(Of<std::string>(player, [&] { return std::string(Rules::Kept<Guild>(guild)->Promotion); }), "Hello!");
    EXPECT_EQ(change("Hello!", std::string(1000, 'e')), "BadChatLangCode");
}

TEST_F(GuildRules, GoodsMoveOnceWhoeverGivesAndTakes) {
    int64_t guild = Found();
    AskAs(other, Make<GuildJoinReq>(guild));
    auto eggsOf = [&](int64_t who) { return Of<int>(who, [] { return Rules::Held(Rules::Stock::Stuff, egg); }); };

    EXPECT_EQ(ResultOf(Make<GuildStorageItemAddReq>(guild, egg, 21)), "UnderflowMaterial");
    EXPECT_EQ(ResultOf(Make<GuildStorageItemAddReq>(guild, egg, 12)), "Success");
    EXPECT_EQ(ResultAs(other, Make<GuildStorageItemRemoveReq>(guild, egg, 11)), "OverflowCollectCount");
    EXPECT_EQ(ResultAs(other, Make<GuildStorageItemRemoveReq>(guild, egg, 10)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildStorageItemRemoveReq>(guild, egg, 3)), "UnderflowStorageItem");
    EXPECT_EQ(eggsOf(player) + eggsOf(other) + 2, 40);

    EXPECT_EQ(ResultOf(Make<GuildSupportAddReq>(guild, egg, 2)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildSupportAddReq>(guild, milk, 2)), "BadAddResetAt");
    EXPECT_EQ(ResultAs(other, Make<GuildSupportDonateReq>(guild, player, 1)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildSupportCooltimeSkipReq>(guild, 99)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildSupportAddReq>(guild, milk, 2)), "CannotAdd") << "what was given would be lost";
    EXPECT_EQ(ResultAs(other, Make<GuildSupportDonateReq>(guild, player, 1)), "Success");
    EXPECT_EQ(ResultAs(other, Make<GuildSupportDonateReq>(guild, player, 1)), "OverflowDonate");
    EXPECT_EQ(ResultOf(Make<GuildSupportCollectReq>(guild)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildSupportCollectReq>(guild)), "CannotCollect");
    EXPECT_EQ(Of<int>(player, [&] { return Rules::GuildOf(player)->GuildExp; }), 2) << "one for each gift";
    EXPECT_EQ(eggsOf(player) + eggsOf(other) + 2, 40);
}

TEST_F(GuildRules, APictureTakesEachBlockOnceAndTheNextOneFollows) {
    int64_t guild = Found();
    AskAs(other, Make<GuildJoinReq>(guild));
    auto mine = Ask<GuildPuzzleJoinAck>(Make<GuildPuzzleJoinReq>(guild))->GuildPuzzle;
    AskAs(other, Make<GuildPuzzleJoinReq>(guild));
    auto takingPart = [&] { return Rules::Kept<GuildPuzzle>(Rules::AllKept<GuildPuzzle>().at(0))->MemberList; };
    service->ActAs(bao, bao, Rules::Settle);
    AskAs(bao, Make<GuildJoinReq>(guild));
    service->ActAs(player, player, [&] { Rules::Add(takingPart(), Make<GuildPuzzleMember>(bao)); });
    EXPECT_EQ(ResultOf(Make<GuildKickReq>(guild, bao)), "Success");
    EXPECT_EQ(Of<size_t>(player, [&] { return takingPart().size(); }), 2u) << "also of a simulated one nothing stays";
    std::string cells = Row<Blueprint::GuildPuzzle>(mine->PuzzleRef)->Picture;
    int color = cells[0] - '0', wrongColor = color == 1 ? 2 : 1;
    for (int64_t who : {player, other})
        service->ActAs(who, who, [&] {
            for (auto [id, block] : Table<Blueprint::GuildPuzzleBlock>())
                if (id != 2) Rules::GainEvenIfFull(block->StuffID, 70);
        });
    auto place = [&](int64_t who, int cell, int block) {
        return ResultAs(who, Make<GuildPuzzleBlockAddReq>(guild, mine->PuzzleNo, cell, block));
    };
    auto triesLeft = [&] { return Of<int>(player, [] { return Rules::Me().GuildPuzzleToken->TokenCount; }); };
    EXPECT_EQ(place(player, 1, wrongColor), "BlockMismatched");
    EXPECT_EQ(triesLeft(), 4) << "a wrong colour costs the try";
    EXPECT_EQ(place(player, 1, color), "Success");
    EXPECT_EQ(place(other, 1, color), "AlreadyBlockAdd");

    constexpr int joker = 10;
    for (int cell = 2; cell <= 64; ++cell) {
        service->ActAs(other, other, [] { Rules::Me().GuildPuzzleToken->TokenCount = 5; });
        EXPECT_EQ(place(other, cell, joker), "Success");
    }
    EXPECT_EQ(ResultOf(Make<GuildPuzzleLeaveReq>(guild, mine->PuzzleNo)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildPuzzleLeaveReq>(guild, mine->PuzzleNo)), "BadPuzzleNo");
    auto next = Ask<GuildPuzzleJoinAck>(Make<GuildPuzzleJoinReq>(guild))->GuildPuzzle;
    EXPECT_EQ(next->PuzzleNo, mine->PuzzleNo + 1);
    EXPECT_TRUE(OrEmpty(next->BlockNoList).empty());
}
}

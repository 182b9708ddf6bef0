// The service's rules for guilds: who may do what, and that goods and grades are neither lost nor duplicated.
#include "protocol/guild_puzzle.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "services/guild_rule_test.h"
#include "services/rules/people/cast.h"

namespace guild_rules {
using namespace Orvo;
using Rules::Make;

class GuildRules : public GuildRuleTest {
protected:
    // Counts in the stored guild and finds it by its number, so the result stays valid after
    // `player` has handed over the guild.
    int Masters(int64_t guild) {
        return Of<int>(player, [&] {
            return int(std::ranges::count_if(Rules::FindStored<Guild>(guild)->MemberList,
                [](auto& member) { return member->MemberGrade == GuildMemberGrade::Master; }));
        });
    }
};

TEST_F(GuildRules, FoundingAGuildCostsCoinsOnceAndNeedsAUniqueName) {
    EXPECT_EQ(ResultOf(Founding("A")), "BadNameUnicodeLength");
    // Nobody has founded these two in the test. They exist from the start, which the search
    // confirms.
    for (const char* name : {"plum blossom", "李花树下"}) {
        EXPECT_EQ(ResultOf(Founding(name)), "DuplicatedName");
        EXPECT_TRUE(Ask<GuildSearchByNameAck>(Make<GuildSearchByNameReq>(std::string(name)))->Info);
    }
    int64_t guild = Found();
    // Founding costs 3000 of the 10000 coins. The three refused attempts above must not have cost
    // anything.
    EXPECT_EQ(Of<int>(player, [] { return Rules::Me().AvatarMoney->Coin; }), 7000);
    EXPECT_EQ(ResultOf(Founding("Another")), "AlreadyJoinedGuild");
    // Names that differ only in upper and lower case count as equal, since "Sunrise" is taken.
    EXPECT_EQ(ResultAs(other, Founding("SUNRISE")), "DuplicatedName");
    EXPECT_EQ(Masters(guild), 1);
}

TEST_F(GuildRules, AGuildAlwaysHasExactlyOneMaster) {
    int64_t guild = Found();
    EXPECT_EQ(ResultAs(other, Make<GuildJoinReq>(guild)), "Success");
    // A master can't simply leave while somebody else is in the guild, as it would have no master
    // afterwards. The next line shows that dissolving it is refused as well until the other
    // members are gone.
    EXPECT_EQ(ResultOf(Make<GuildMemberLeaveReq>(guild)), "CannotLeaveMaster");
    EXPECT_EQ(ResultOf(Make<GuildRemoveReq>(guild)), "BadMemberCount");
    EXPECT_EQ(ResultAs(other, Make<GuildKickReq>(guild, player)), "BadMemberGrade");
    // Changing a grade must not create a second master. Only the request on the next line passes
    // the title on, and it changes both members at once.
    EXPECT_EQ(ResultOf(Make<GuildMemberGradeModifyReq>(guild, other, GuildMemberGrade::Master)), "BadNewMemberGrade");
    EXPECT_EQ(ResultOf(Make<GuildMasterModifyReq>(guild, other)), "Success");
    EXPECT_EQ(Masters(guild), 1);
    // Creates a stored puzzle for this guild, so that the check after the removal has something
    // that could be left behind.
    EXPECT_EQ(ResultOf(Make<GuildPuzzleJoinReq>(guild)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildMemberLeaveReq>(guild)), "Success");
    // Whoever has left must wait before joining again, even the same guild with a free place.
    EXPECT_EQ(ResultOf(Make<GuildJoinReq>(guild)), "BadGuildCanJoinAt");
    // `other` is master and the last member by now, so the removal that failed with two members
    // succeeds.
    EXPECT_EQ(ResultAs(other, Make<GuildRemoveReq>(guild)), "Success");
    EXPECT_TRUE(Of<bool>(player, [] { return Rules::StoredNumbers<GuildPuzzle>().empty(); }))
        << "the next guild with this number would inherit it";
    EXPECT_EQ(Ask<GuildPreviewAck>(Make<GuildPreviewReq>(guild))->Result, GuildResult::GuildNotExist);
    EXPECT_EQ(ResultOf(Make<GuildChatSendReq>(guild, "Hello?")), "KickedOutFromGuild");
}

TEST_F(GuildRules, AGuildAcceptsNoMoreMembersThanItHasPlaces) {
    int64_t guild = Found();
    // Replaces everybody except `player` by the first `count` simulated players in the given
    // state. The guild then has count + 1 entries, and there must be at least `count` simulated
    // players for first() to be valid.
    auto fill = [&](GuildMemberState state, int count) { // with simulated players
        service->ActAs(player, player, [&] {
            auto members = Rules::FindStored<Guild>(guild)->MemberList;
            erase_if(members, [](auto& member) { return member->MemberId != player; });
            for (auto& person : Rules::SimulatedPlayers().first(size_t(count)))
                Rules::Add(members, Make<GuildMember>(person.id, state));
        });
    };
    auto join = [&] { return ResultAs(other, Make<GuildJoinReq>(guild)); };
    const int places = Row<Blueprint::Guild>(1)->MemberQty;
    const int applicants = Rules::Constant(Blueprint::GuildConstantType::GuildMemberJoinPendingMax);
    // The master and places - 1 others fill the guild exactly.
    fill(GuildMemberState::Joined, places - 1);
    EXPECT_EQ(join(), "CannotJoinGuild");
    // Only the master has joined now, but the waiting applications have reached their own limit,
    // and that refuses a newcomer too.
    fill(GuildMemberState::JoinPending, applicants);
    EXPECT_EQ(join(), "CannotJoinGuild");
    // The master and places - 2 others leave exactly one place, which `other` takes.
    fill(GuildMemberState::Joined, places - 2);
    EXPECT_EQ(join(), "Success");
    // The first simulated player is a member, because fill() takes them from the front of the
    // list.
    const int64_t mate = Rules::SimulatedPlayers()[0].id;
    auto promote = [&](int64_t who) {
        return ResultOf(Make<GuildMemberGradeModifyReq>(guild, who, GuildMemberGrade::SubMaster));
    };
    EXPECT_EQ(promote(other), "Success");
    EXPECT_EQ(promote(mate), "CannotModifyMemberGrade") << "it has one deputy";
    // The former master needs a new grade. SubMaster is taken by `other`, so the next grade below
    // must be chosen instead of exceeding the limit for deputies.
    EXPECT_EQ(ResultOf(Make<GuildMasterModifyReq>(guild, mate)), "Success");
    auto me = Of<Ref<GuildMember>>(player, [] { return Rules::MemberOf(*Rules::JoinedGuildOf(player), player); });
    EXPECT_EQ(me->MemberGrade, GuildMemberGrade::Elder) << "the highest grade with a free place";
}

TEST_F(GuildRules, SimulatedMembersGiveTheGuildExperienceOncePerDay) {
    constexpr int64_t plumBlossom = 1;
    // Reads the experience from the answer to entering, which is what the client gets to see after
    // the time has passed.
    auto expAfter = [&](TimeSpan span) {
        service->Skip(span);
        return Enter()->AvatarBag->Guild->GuildExp;
    };
    ASSERT_EQ(ResultOf(Make<GuildJoinReq>(plumBlossom)), "Success");
    // The first value is only a baseline after one day. Declarators are evaluated from left to
    // right, so `after` is read a whole day later than `before`.
    const int before = expAfter(Days(1)), after = expAfter(Days(1));
    EXPECT_GT(after, before);
    // Entering again shortly afterwards must not count the same day a second time.
    EXPECT_EQ(expAfter(Minutes(10)), after);
    auto bag = Enter()->AvatarBag;
    EXPECT_GT(bag->StorageHistoryList.size(), 0u);
    // Simulated deeds must be plausible: everybody in the history is still a member and was last
    // seen no earlier than the deed.
    for (auto& deed : bag->StorageHistoryList)
        EXPECT_GE(FindBy(bag->Guild->MemberList, &GuildMember::MemberId, deed->MemberId)->LastLoginAt, deed->ActionAt);
}

TEST_F(GuildRules, ApplicantsWaitNoLongerOnceAnybodyMayJoin) {
    int64_t guild = Found();
    // Repeats the founding values for everything except the way of joining and the least level.
    auto letJoin = [&](GuildJoinType type, int leastLevel) {
        return ResultOf(
            Make<GuildModifyReq>(guild, "Hello!", Make<GuildEmblem>(1, 1, 1, 1), std::string("en"), leastLevel, type));
    };
    auto hasJoined = [&] { return Of<bool>(other, [] { return bool(Rules::JoinedGuildOf(other)); }); };
    EXPECT_EQ(letJoin(GuildJoinType::Manual, 16), "Success");
    // Success means only that the application has been accepted for waiting. With Manual, `other`
    // isn't a member yet.
    EXPECT_EQ(ResultAs(other, Make<GuildJoinReq>(guild)), "Success");
    service->Skip(Minutes(10));
    EXPECT_EQ(letJoin(GuildJoinType::Auto, 21), "Success");
    // The applicant enters before each look, so the test leaves open whether the change of the
    // guild or the entering admits them.
    EnterAs(other);
    EXPECT_FALSE(hasJoined()) << "the level is too low";
    // The least level is inclusive: level 20 is refused at 21 above and admitted at 20.
    EXPECT_EQ(letJoin(GuildJoinType::Auto, 20), "Success");
    EnterAs(other);
    EXPECT_TRUE(hasJoined());
}

TEST_F(GuildRules, GiftsAreLimitedPerDayAndNoneOfThemIsLost) {
    int64_t guild = Found();
    AskAs(other, Make<GuildJoinReq>(guild));
    // `other` asks for four eggs, so the gifts below can't fail because the wish is fulfilled.
    ASSERT_EQ(ResultAs(other, Make<GuildSupportAddReq>(guild, egg, 4)), "Success");
    auto give = [&] { return ResultOf(Make<GuildSupportDonateReq>(guild, other, 1)); };
    service->ActAs(player, player, [&] {
        Rules::FindStored<Guild>(guild)->GuildExp = Row<Blueprint::Guild>(1)->GuildExp - 1;
    }); // one point is missing for the next level
    EXPECT_EQ(give(), "Success");
    // The gift has brought the missing point, and the guild has risen from level 1 to 2.
    EXPECT_EQ(Of<int>(player, [&] { return Rules::JoinedOrAppliedGuildOf(player)->GuildLv; }), 2);
    // Sets the counter of the day to its maximum instead of giving that many times, which would
    // need more eggs and a larger wish.
    service->ActAs(player, player, [] {
        Rules::Me().AvatarGuildSupport->DonateCount =
            int16_t(Rules::Constant(Blueprint::GuildConstantType::GuildSupportDonateCountMax));
    });
    EXPECT_EQ(give(), "BadDonateCount");
    // The counter starts again on the next day, while the wish of `other` is still open.
    service->Skip(Days(1));
    EXPECT_EQ(give(), "Success");

    // A kicked member can no longer collect in the guild, so the gifts must reach them by mail.
    EXPECT_EQ(ResultOf(Make<GuildKickReq>(guild, other)), "Success");
    auto letter = Of<Ref<Mail>>(other, [] { return Rules::Me().AvatarMail->MailList.back(); });
    ASSERT_EQ(letter->Stuff.size(), 1u) << "the uncollected gifts";
    EXPECT_EQ(letter->Stuff[0]->ItemRef, egg);
    // Two of the three attempts succeeded, the first and the last. The refused one must not appear
    // here.
    EXPECT_EQ(letter->Stuff[0]->Count, 2);
}

TEST_F(GuildRules, TheLengthOfGuildTextsIsLimited) {
    int64_t guild = Found();
    auto say = [&](const std::string& text) { return ResultOf(Make<GuildChatSendReq>(guild, text)); };
    const int most = Rules::Constant(Blueprint::ConstantType::ChatTextLengthMax);
    std::string longest;
    // Each of these characters takes three bytes in UTF-8, so a limit that counted bytes would
    // refuse the text far too early.
    for (int i = 0; i < most; ++i) longest += "好";
    EXPECT_EQ(say(longest), "Success");
    EXPECT_EQ(say(longest + "!"), "BadChatMessageUnicodeLength");
    // Removing three bytes drops one character and the new one replaces it, so the number of
    // characters is still `most`. The new one needs two UTF-16 units, however, which makes the
    // length most + 1.
    EXPECT_EQ(say(longest.substr(3) + "𠮷"), "BadChatMessageUnicodeLength") << "fields count it as two";
    // 0x80 is a continuation byte in UTF-8. Counting only the bytes that begin a character would
    // give a length of 1 for 1001 bytes, and the text would pass.
    EXPECT_EQ(say("!" + std::string(1000, '\x80')), "BadChatMessageUnicodeLength") << "no character begins there";
    const int lines = Rules::Constant(Blueprint::GuildConstantType::GuildChatRecordMax);
    // Sends one line more than is kept, numbered from 0 to `lines`, so the newest one must be the
    // text of `lines`.
    for (int line = 0; line <= lines; ++line) say(std::to_string(line));
    auto kept = Of<List<Ref<GuildChat>>>(player, [&] { return Rules::FindStored<Guild>(guild)->ChatList; });
    EXPECT_EQ(kept.size(), size_t(lines));
    EXPECT_EQ(kept.back()->Message, std::to_string(lines)) << "the oldest line has made room";

    auto change = [&](const std::string& promotion, const std::string& language) {
        return ResultOf(Make<GuildModifyReq>(
            guild, promotion, Rules::Make<GuildEmblem>(1, 1, 1, 1), language, 16, GuildJoinType::Auto));
    };
    // The spaces at the end are cut off and don't count towards the length, as the stored text
    // shows.
    EXPECT_EQ(change("Hello!" + std::string(1000, ' '), "en"), "Success");
    EXPECT_EQ(
        Of<std::string>(player, [&] { return std::string(Rules::FindStored<Guild>(guild)->Promotion); }), "Hello!");
    // The language is text from the client too, so it needs a limit of its own.
    EXPECT_EQ(change("Hello!", std::string(1000, 'e')), "BadChatLangCode");
}

TEST_F(GuildRules, SimulatedMembersAnswerOnlyPlayersWhoTalkToNobodyElse) {
    constexpr int64_t guild = 1;
    // Both join a guild that has simulated members from the start, and both are in their own
    // towns, which makes each of them somebody the other could talk to.
    for (int64_t who : {player, other}) {
        service->PutIntoTown(who, who);
        EXPECT_EQ(ResultAs(who, Make<GuildJoinReq>(guild)), "Success");
    }
    // Sends a line and gives the guild four seconds and one Pump() to react. If the last line is
    // then from a simulated member, the speaker has been answered.
    auto isAnswered = [&](int64_t speaker) {
        EXPECT_EQ(ResultAs(speaker, Make<GuildChatSendReq>(guild, "Shall we race?")), "Success");
        service->Skip(Seconds(4));
        service->Pump();
        return Of<bool>(
            player, [=] { return Rules::IsSimulated(Rules::FindStored<Guild>(guild)->ChatList.back()->MemberId); });
    };
    // `other` is present but has said nothing yet. After that each of the two finds a recent line
    // of the other one, so neither is answered.
    EXPECT_TRUE(isAnswered(player));
    EXPECT_FALSE(isAnswered(other));
    EXPECT_FALSE(isAnswered(player));
    // After ten minutes the last line of `other` no longer counts as a conversation. The line of
    // `player` is then recent again, so `other` still gets no answer.
    service->Skip(Minutes(10));
    EXPECT_TRUE(isAnswered(player));
    EXPECT_FALSE(isAnswered(other));
    // `other` has spoken a moment ago, so only the absence can explain the answer that follows.
    service->PutIntoTown(other, 0);
    EXPECT_TRUE(isAnswered(player)) << "the other player has left the game";
}

TEST_F(GuildRules, GoodsAreNeitherLostNorDoubledByGivingAndTaking) {
    int64_t guild = Found();
    AskAs(other, Make<GuildJoinReq>(guild));
    auto eggsOf = [&](int64_t who) { return Of<int>(who, [] { return Rules::OwnedCount(Rules::Stock::Stuff, egg); }); };

    // One more than the 20 eggs that `player` owns.
    EXPECT_EQ(ResultOf(Make<GuildStorageItemAddReq>(guild, egg, 21)), "UnderflowMaterial");
    EXPECT_EQ(ResultOf(Make<GuildStorageItemAddReq>(guild, egg, 12)), "Success");
    // The storage holds 12, so 11 would be there, but one member may take only 10 a day.
    EXPECT_EQ(ResultAs(other, Make<GuildStorageItemRemoveReq>(guild, egg, 11)), "OverflowCollectCount");
    EXPECT_EQ(ResultAs(other, Make<GuildStorageItemRemoveReq>(guild, egg, 10)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildStorageItemRemoveReq>(guild, egg, 3)), "UnderflowStorageItem");
    // 8 eggs with `player`, 30 with `other` and the 2 left in the storage make the original 40.
    // The refused requests have moved nothing.
    EXPECT_EQ(eggsOf(player) + eggsOf(other) + 2, 40);

    EXPECT_EQ(ResultOf(Make<GuildSupportAddReq>(guild, egg, 2)), "Success");
    // A new wish has to wait for some time, which the request to skip the cooldown ends below.
    EXPECT_EQ(ResultOf(Make<GuildSupportAddReq>(guild, milk, 2)), "BadAddResetAt");
    EXPECT_EQ(ResultAs(other, Make<GuildSupportDonateReq>(guild, player, 1)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildSupportCooltimeSkipReq>(guild, 99)), "Success");
    // The wait is over, but one egg has been given and not collected. A new wish would replace the
    // old one together with that egg.
    EXPECT_EQ(ResultOf(Make<GuildSupportAddReq>(guild, milk, 2)), "CannotAdd") << "the given goods would be lost";
    EXPECT_EQ(ResultAs(other, Make<GuildSupportDonateReq>(guild, player, 1)), "Success");
    // Two eggs were wished for and two have been given, so a third has no place.
    EXPECT_EQ(ResultAs(other, Make<GuildSupportDonateReq>(guild, player, 1)), "OverflowDonate");
    EXPECT_EQ(ResultOf(Make<GuildSupportCollectReq>(guild)), "Success");
    // Collecting twice must not hand out the gifts twice.
    EXPECT_EQ(ResultOf(Make<GuildSupportCollectReq>(guild)), "CannotCollect");
    EXPECT_EQ(Of<int>(player, [&] { return Rules::JoinedOrAppliedGuildOf(player)->GuildExp; }), 2)
        << "one for each gift";
    // 10 eggs with `player`, 28 with `other` and 2 in the storage: the gifts have changed hands
    // without changing the sum.
    EXPECT_EQ(eggsOf(player) + eggsOf(other) + 2, 40);

    service->Skip(Days(1));
    // `other` had reached the limit of 10 yesterday. This also empties the storage, so the loop
    // below can fill it from 0.
    EXPECT_EQ(ResultAs(other, Make<GuildStorageItemRemoveReq>(guild, egg, 2)), "Success") << "on another day";
    service->ActAs(player, player, [] { Rules::GainEvenIfFull(egg, 60); });
    const int capacity = Row<Blueprint::GuildStorage>(1)->Capacity;
    // Storing the eggs one at a time also writes one history line for each, enough to push out the
    // oldest ones.
    for (int stored = 0; stored < capacity; ++stored)
        ASSERT_EQ(ResultOf(Make<GuildStorageItemAddReq>(guild, egg, 1)), "Success") << stored;
    EXPECT_EQ(ResultOf(Make<GuildStorageItemAddReq>(guild, egg, 1)), "OverflowGuildStorage");
    auto log = Of<List<Ref<GuildStorageHistory>>>(other, [] { return Rules::Me().StorageHistoryList; });
    // The numbers in the log have no gaps: last minus first plus 1 equals the size. That the first
    // is above 1 proves that older lines were dropped and not renumbered.
    EXPECT_EQ(log.back()->HistoryNo - log[0]->HistoryNo + 1, log.size()) << "the oldest lines make room";
    EXPECT_GT(log[0]->HistoryNo, 1);
    // The storage has grade 1, and grades can't be skipped.
    EXPECT_EQ(ResultOf(Make<GuildStorageExpandReq>(guild, 3)), "BadStorageGradeStep");
}

TEST_F(GuildRules, EachBlockOfAPictureIsPlacedOnceAndTheNextPictureFollows) {
    int64_t guild = Found();
    AskAs(other, Make<GuildJoinReq>(guild));
    auto mine = Ask<GuildPuzzleJoinAck>(Make<GuildPuzzleJoinReq>(guild))->GuildPuzzle;
    AskAs(other, Make<GuildPuzzleJoinReq>(guild));
    // There is a single guild with a puzzle in this test, so the first stored number is the right
    // one.
    auto takingPart = [&] {
        return Rules::FindStored<GuildPuzzle>(Rules::StoredNumbers<GuildPuzzle>().at(0))->MemberList;
    };
    service->ActAs(bao, bao, Rules::CreatePlayer);
    AskAs(bao, Make<GuildJoinReq>(guild));
    // Enters bao directly in the list of the puzzle, without a request, to see whether kicking
    // clears that list as well.
    service->ActAs(player, player, [&] { Rules::Add(takingPart(), Make<GuildPuzzleMember>(bao)); });
    EXPECT_EQ(ResultOf(Make<GuildKickReq>(guild, bao)), "Success");
    EXPECT_EQ(Of<size_t>(player, [&] { return takingPart().size(); }), 2u) << "a simulated member is removed, too";
    // Gives the guild's puzzle the picture of row 3, so the colours don't depend on which puzzle
    // was chosen. The assignment changes the row that the service reads, and `cells` gets a copy.
    std::string cells = Row<Blueprint::GuildPuzzle>(mine->PuzzleRef)->Picture = Row<Blueprint::GuildPuzzle>(3)->Picture;
    // Each cell holds its colour as a digit. The wrong colour is 2 if the right one is 1,
    // otherwise 1, so the two differ in any case.
    int color = cells[0] - '0', wrongColor = color == 1 ? 2 : 1;
    for (int64_t who : {player, other})
        service->ActAs(who, who, [&] {
            // `other` places 63 blocks below, so 70 of each material are enough.
            for (auto [id, block] : Table<Blueprint::GuildPuzzleBlock>())
                if (id != 2) Rules::GainEvenIfFull(block->StuffID, 70);
        });
    auto place = [&](int64_t who, int cell, int block) {
        return ResultAs(who, Make<GuildPuzzleBlockAddReq>(guild, mine->PuzzleNo, cell, block));
    };
    auto triesLeft = [&] { return Of<int>(player, [] { return Rules::Me().GuildPuzzleToken->TokenCount; }); };
    EXPECT_EQ(place(player, 1, wrongColor), "BlockMismatched");
    EXPECT_EQ(triesLeft(), 4) << "a wrong colour uses up the attempt";
    auto coins = [&] { return Of<int>(player, [] { return Rules::Me().AvatarMoney->Coin; }); };
    const int before = coins();
    EXPECT_EQ(place(player, 1, color), "Success");
    // 50 coins and ten per cent of them make 55.
    EXPECT_EQ(coins() - before, 55) << "there are exactly enough cells of this colour for a bonus of ten per cent";
    EXPECT_EQ(place(other, 1, color), "AlreadyBlockAdd");

    constexpr int joker = 10;
    for (int cell = 2; cell <= 64; ++cell) {
        // Every block uses up one attempt, so without refilling the loop would run out long before
        // the picture is complete.
        service->ActAs(other, other, [] { Rules::Me().GuildPuzzleToken->TokenCount = 5; });
        // A joker fits any colour. Cell 1 is filled already, so cells 2 to 64 complete the
        // picture.
        EXPECT_EQ(place(other, cell, joker), "Success");
    }
    EXPECT_EQ(ResultOf(Make<GuildPuzzleLeaveReq>(guild, mine->PuzzleNo)), "Success");
    // The first request has ended the part of `player` in this picture, so it can't be left again.
    EXPECT_EQ(ResultOf(Make<GuildPuzzleLeaveReq>(guild, mine->PuzzleNo)), "BadPuzzleNo");
    auto next = Ask<GuildPuzzleJoinAck>(Make<GuildPuzzleJoinReq>(guild))->GuildPuzzle;
    // Joining after completion leads to the following picture, which must start without the blocks
    // of the old one.
    EXPECT_EQ(next->PuzzleNo, mine->PuzzleNo + 1);
    EXPECT_TRUE(OrEmpty(next->BlockNoList).empty());

    EXPECT_EQ(ResultOf(Make<GuildKickReq>(guild, other)), "Success");
    AskAs(other, Make<GuildJoinReq>(guild));
    AskAs(other, Make<GuildPuzzleJoinReq>(guild));
    // The loop set 5 attempts before the last block and that block used one. Leaving and joining
    // again must not bring back the full number.
    EXPECT_EQ(Of<int>(other, [] { return Rules::Me().GuildPuzzleToken->TokenCount; }), 4) << "tries aren't renewed";
}
}

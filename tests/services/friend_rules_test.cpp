/*
 * Tests what players do with each other: friendship, blocking, mail, help for neighbours,
 * nicknames and chat words. Requests go through the service either as the fixture's player or,
 * with AskAs, as a second real player, and the results are read back from responses, from arrivals
 * or from the stored records. Friendship has one direction, so several tests look at both sides.
 * Simulated townsfolk react on their own, and time is skipped to reach the next day.
 */
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/chat.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/mail.h"
#include "protocol/specialty.h"
#include "services/rule_test.h"
#include "services/rules/people/friends.h"

namespace Rules {
class FriendRules : public RuleTest {
protected:
    static constexpr int64_t lina = 40001, jonas = 50001, other = player + 10000;

    FriendRules() { service->ActAs(other, other, CreatePlayer); }
    // Passes the same ID as the person and as the town, so the request is handled as if that
    // person were at home.
    template<class Ack> Ref<Ack> AskAs(int64_t who, Ref<Record> request) {
        return As<Ack>(service->HandleRequestFrom(who, who, *request));
    }
    // Dividing by 10000 shortens the IDs: Lina's 40001 becomes 4, and with relation 3 her entry
    // reads "4:3 ". Each entry ends with a space, which the expected texts contain too.
    std::string Friends() { // the IDs with their relations: 1 a friend, 2 a follower, 3 both
        std::string all;
        auto page = Ask<FriendPaperAck>(Make<FriendPaperReq>(1))->FriendPaper;
        for (auto& entry : page->ItemList)
            all += std::to_string(entry->AvatarId / 10000) + ":" + std::to_string(int(entry->Relation)) + " ";
        return all;
    }
    int FollowersOfOther() { return Enter(other)->TownBag->Resident->FollowerCount; }
};

TEST_F(FriendRules, AddingAFriendIsOneSidedAndCountsOnce) {
    int before = FollowersOfOther();
    EXPECT_EQ(ResultOf(Make<FriendAddReq>(other)), "Success");
    EXPECT_EQ(ResultOf(Make<FriendAddReq>(other)), "DuplicatedFriend");
    EXPECT_EQ(FollowersOfOther(), before + 1);
    EXPECT_EQ(Enter()->AvatarBag->GameFriendCount, 1);
    EXPECT_EQ(Friends(), "100000000000002:1 ") << "nobody had to accept";
    EXPECT_EQ(Enter(other)->TownBag->AvatarRelation, AvatarRelation::Friend);

    EXPECT_EQ(ResultOf(Make<FriendRemoveReq>(other)), "Success");
    EXPECT_EQ(Enter()->AvatarBag->GameFriendCount, 0);
    EXPECT_EQ(FollowersOfOther(), before);
    for (int64_t nobody : {player, NpcTownId, int64_t(77)})
        EXPECT_EQ(ResultOf(Make<FriendAddReq>(nobody)), "BadFriendId") << nobody;
}

TEST_F(FriendRules, ARealPlayerLearnsOfAFollowerByOneMailWhileTheyFollow) {
    auto mail = [&] { return AskAs<SocialMailAck>(other, Make<SocialMailReq>())->SocialMail->SocialMailList; };
    // Adding, removing and adding again must leave one mail, not two, and blocking the sender
    // takes it away. The earlier count is kept because the mailbox isn't empty at the start.
    const size_t before = mail().size();
    Ask(Make<FriendAddReq>(other));
    Ask(Make<FriendRemoveReq>(other));
    Ask(Make<FriendAddReq>(other));
    ASSERT_EQ(mail().size(), before + 1);
    EXPECT_EQ(mail().back()->SenderId, player);
    AskAs<BlockAvatarAddAck>(other, Make<BlockAvatarAddReq>(player));
    EXPECT_EQ(mail().size(), before) << "and the welcome of the neighbours stays";
}

TEST_F(FriendRules, TheLastLoginTimeIsWhenTheFriendLeft) {
    Ask(Make<FriendAddReq>(other));
    service->PutIntoTown(other, other);
    service->Skip(Hours(3));
    // Town 0 means that the player is nowhere. The hours before and the minutes after keep the
    // time of leaving apart from the time of arrival and from the time of the request.
    service->PutIntoTown(other, 0);
    const DateTime left = service->Now();
    service->Skip(Minutes(15));
    EXPECT_EQ(Ask<FriendPaperAck>(Make<FriendPaperReq>(1))->FriendPaper->ItemList[0]->LoginAt, left);
}

TEST_F(FriendRules, NobodyCanBeAddedToAFullList) {
    AtHome([] {
        // Writes the entries straight into the stored page, so the numbers from 1 upwards needn't
        // belong to players, as a request would demand.
        for (int64_t number = 1; number <= Constant(Blueprint::ConstantType::GameFriendCountMax); ++number)
            Add(StoredOrNew<FriendPaper>(player).ItemList, Make<FriendPaperItem>(number));
    });
    EXPECT_EQ(ResultOf(Make<FriendAddReq>(lina)), "OverflowGameFriendCount");
    EXPECT_EQ(FollowersOfOther(), 3) << "only the neighbours";
}

TEST_F(FriendRules, FollowersBeginANewPageOnceTheLastIsFull) {
    const size_t perPage = size_t(Constant(Blueprint::ConstantType::FriendFollowerPaperItemCount));
    AtHome([=] {
        // The followers are counted anew before each person, so the first page ends exactly full
        // and the next follower has to open page 2.
        for (auto& person : SimulatedPlayers())
            if (FollowersOf(player).size() < perPage) Befriend(person.id, player);
    });
    auto page = [this](int no) { return Ask<FriendFollowerPaperAck>(Make<FriendFollowerPaperReq>(no)); };
    EXPECT_EQ(page(1)->FollowerPaper->ItemList.size(), perPage);
    EXPECT_EQ(page(1)->FollowerLastPageNo, 1);
    AtHome([] { Befriend(other, player); });
    EXPECT_EQ(page(1)->FollowerLastPageNo, 2);
    EXPECT_EQ(page(2)->FollowerPaper->ItemList.size(), 1u);
}

TEST_F(FriendRules, BlockingEndsTheFriendshipOnBothSidesAndPreventsANewOne) {
    AskAs<FriendAddAck>(other, Make<FriendAddReq>(player));
    Ask(Make<FriendAddReq>(other));
    // Each has added the other before, so the block has to clear two lists. Afterwards the blocked
    // player's own attempt to add is refused with BadBannedId.
    auto ack = Ask<BlockAvatarAddAck>(Make<BlockAvatarAddReq>(other));
    EXPECT_EQ(ack->FriendChangeList[0]->FriendChangeRemove->AvatarId, other);
    EXPECT_EQ(Friends(), "");
    EXPECT_EQ(AskAs<FriendPaperAck>(other, Make<FriendPaperReq>(1))->FriendPaper->ItemList.size(), 0u);
    EXPECT_EQ(AskAs<FriendAddAck>(other, Make<FriendAddReq>(player))->Result, FriendResult::BadBannedId);
    EXPECT_EQ(Enter()->TownBag->BlockAvatarIdList[0], other) << "even after a new login";

    EXPECT_EQ(ResultOf(Make<BlockAvatarRemoveReq>(other)), "Success");
    EXPECT_EQ(ResultOf(Make<BlockAvatarRemoveReq>(other)), "BadAvatarId");
    EXPECT_TRUE(Enter()->TownBag->BlockAvatarIdList.empty());
}

TEST_F(FriendRules, SomeTownsfolkFollowBackAtTheNextArrivalWithALetter) {
    Enter();
    // Counts at a second arrival, so that mail from the first one isn't taken for Lina's letter.
    size_t letters = Enter()->AvatarBag->AvatarSocialMail->SocialMailList.size();
    Ask(Make<FriendAddReq>(lina));
    Ask(Make<FriendAddReq>(60001)); // never follows back
    // Lina follows back at the first of these arrivals, which turns her relation from 1 to 3 and
    // brings one letter. The second arrival must not bring another.
    for (int again : {0, 1}) {
        EXPECT_EQ(Enter()->AvatarBag->AvatarSocialMail->SocialMailList.size(), letters + 1) << again;
        EXPECT_EQ(Friends(), "4:3 6:1 ");
    }
    AtHome([] {
        for (auto& letter : Me().AvatarSocialMail->SocialMailList)
            EXPECT_EQ(letter->SenderHead->HeadImageId, InfoOf(letter->SenderId)->Head->HeadImageId);
    });
}

TEST_F(FriendRules, ASearchFindsPartsOfNamesAndOnlyStrangersAreRecommended) {
    auto found = Ask<FriendSearchNicknameAck>(Make<FriendSearchNicknameReq>("LIN"))->FindFriendList;
    ASSERT_EQ(found.size(), 2u);
    EXPECT_EQ(found[0]->Nickname, "Lina");
    EXPECT_FALSE(Ask<FriendSearchAck>(Make<FriendSearchReq>(77))->FindFriend);
    Ask(Make<FriendAddReq>(lina));
    Ask(Make<BlockAvatarAddReq>(jonas));
    // A list holds ten people and could lack these two by chance, so twenty lists are read.
    for (int again = 0; again < 20; ++again) {
        auto list = Ask<FriendRecommendationListAck>(Make<FriendRecommendationListReq>())->RecommendationList;
        EXPECT_EQ(list.size(), 10u);
        for (auto& stranger : list) EXPECT_TRUE(stranger->AvatarId != lina && stranger->AvatarId != jonas);
    }
}

TEST_F(FriendRules, NeighboursWhoNeedGoodsAreListedBeforeTheFirstVisit) {
    for (int64_t neighbour : Neighbours) Ask(Make<FriendAddReq>(neighbour));
    auto page = Ask<FriendSupplyHelpNeederPaperAck>(Make<FriendSupplyHelpNeederPaperReq>(1))->SupplyHelpNeederPaper;
    ASSERT_EQ(page->ItemList.size(), 2u) << "Rosa has neither raft nor boat";
    for (auto& needer : page->ItemList) {
        auto town = Enter(needer->AvatarId)->TownBag;
        EXPECT_EQ(town->BoatList[0]->BoxList[0]->HelpState, BoatBoxHelpState::NeedHelp) << needer->Nickname;
        EXPECT_EQ(town->Raft->BoxList[0]->HelpState, RaftBoxHelpState::NeedHelp) << needer->Nickname;
    }
}

TEST_F(FriendRules, NeighboursAskForHelpWith24BoxesADay) {
    constexpr int64_t mei = Neighbours[2];
    Ask(Make<FriendAddReq>(mei));
    auto isListed = [&] {
        auto page = Ask<FriendSupplyHelpNeederPaperAck>(Make<FriendSupplyHelpNeederPaperReq>(1));
        return !page->SupplyHelpNeederPaper->ItemList.empty();
    };
    auto helpWith = [&](Ref<Record> request) { return ResultName(*service->HandleRequestFrom(player, mei, *request)); };
    // With 1000 of each kind of goods, help isn't refused for lack of stock.
    AtHome([] {
        for (auto [id, goods] : Table<Blueprint::Stuff>()) GainEvenIfFull(id, 1000);
    });
    for (int day = 0; day < 2; ++day) {
        int boxes = 0;
        for (int visit = 0; visit < 8; ++visit) {
            // The neighbour must be listed as long as fewer than 24 boxes were filled, and be gone
            // from the list from then on. Adding the comparisons below counts a filled box as 1
            // and a refused one as 0.
            EXPECT_EQ(isListed(), boxes < 24) << boxes;
            auto town = Enter(mei)->TownBag;
            boxes += helpWith(Make<RaftBoxSupplyHelpReq>(town->Raft->BoxList[0]->BoxNo)) == "Success";
            for (auto& boat : town->BoatList)
                boxes += helpWith(Make<BoatBoxSupplyHelpReq>(boat->BoatRef, 1)) == "Success";
        }
        EXPECT_EQ(boxes, 24);
        // The other player's arrival must not reopen the first one's 24 boxes, as the limit is
        // kept for each helper.
        service->ActAs(other, mei, [] { Arrive(*New<AvatarTownLoginVisitAck>(), /*isAnybodyThere=*/false); });
        EXPECT_EQ(helpWith(Make<BoatBoxSupplyHelpReq>(1, 1)), "OverflowNeedHelpCount")
            << "only the other player is asked";
        service->Skip(Days(1));
    }
}

TEST_F(FriendRules, NeighboursCanBeHelpedAgainTheNextDay) {
    constexpr int64_t oskar = Neighbours[1], ravi = 150001;
    BeOfLevel(15);
    for (int64_t other : {oskar, /*nobody has been there*/ ravi}) Ask(Make<FriendAddReq>(other));
    auto needers = [this] {
        auto ack = Ask<FriendHandHelpNeederPaperAck>(Make<FriendHandHelpNeederPaperReq>(1));
        return ack->HandHelpNeederPaper->ItemList.size();
    };
    auto help = [this](Ref<Record> request) { service->HandleRequestFrom(player, oskar, *request); };
    auto town = Enter(oskar)->TownBag;
    for (auto& maker : town->SpecialtyMakerList) help(Make<SpecialtyMakerHandReq>(maker->SpecialtyMakerNo));
    for (auto& farm : town->FarmList) help(Make<FarmCropWaterReq>(farm->FarmNo));
    EXPECT_EQ(needers(), 1u);
    service->Skip(Days(1));
    // Oskar's town needs a hand again after a day, and Ravi's still does, which makes two. The
    // town is fetched again, since the old record describes the day before.
    EXPECT_EQ(needers(), 2u);
    town = Enter(oskar)->TownBag;
    for (auto& farm : town->FarmList) EXPECT_FALSE(farm->HelperInfo) << farm->FarmNo;
}

TEST_F(FriendRules, APlayerWhoIsAskedForANameCanKeepTheOldOne) {
    Enter();
    AtHome([] { Me().AvatarMoney->Crystal = 1000; });
    auto crystals = [&] {
        int owned = 0;
        AtHome([&] { owned = Me().AvatarMoney->Crystal; });
        return owned;
    };
    for (const char* name : {"Farmer", "Dawn", "Dawn"}) {
        EXPECT_EQ(ResultOf(Make<AvatarNicknameChangeReq>(name)), "Success") << name;
        EXPECT_EQ(crystals(), 1000) << "two new names are free, and the third isn't new";
    }
    // Names are compared without regard to case, so ROSA collides with Rosa. Farmer was given up
    // earlier, so returning to it counts as a new name, and with the two free changes spent it
    // costs crystals.
    EXPECT_EQ(ResultOf(Make<AvatarNicknameChangeReq>("ROSA")), "DuplicatedNickname");
    EXPECT_EQ(ResultOf(Make<AvatarNicknameChangeReq>("Farmer")), "Success");
    EXPECT_LT(crystals(), 1000);
}

TEST_F(FriendRules, ForbiddenWordsAreRejectedEverywhere) {
    Enter();
    // The word is found in capitals, inside a sentence and before Chinese punctuation. A nickname
    // gets its own result, BadNickname, where chat gets BadWord.
    EXPECT_EQ(ResultOf(Make<ChatChannelSendReq>("You IDIOT", false)), "BadWord");
    EXPECT_EQ(ResultOf(Make<ChatGroupSendReq>("笨蛋！", false)), "BadWord");
    EXPECT_EQ(ResultOf(Make<AvatarNicknameChangeReq>("moron")), "BadNickname");
    EXPECT_EQ(ResultOf(Make<ChatMegaphoneSendReq>("idiot", false)), "BadWord") << "and no megaphone is used up";
    EXPECT_EQ(ResultOf(Make<ChatChannelSendReq>("Hello", false)), "Success");
}
}

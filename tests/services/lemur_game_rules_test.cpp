#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/login.h"
#include "services/rule_test.h"

namespace Rules {
class LemurGameRulesTest : public RuleTest {
protected:
    static constexpr int64_t mei = Neighbours[2];

    LemurGameRulesTest() {
        AtHome([] {
            Me().AvatarLevel->Level = 13;
            Town().LemurSchedule = Make<LemurSchedule>(Now());
        });
    }
    void ExpectRefusal(int64_t town, Ref<Record> request, const std::string& result) {
        auto before = State();
        EXPECT_EQ(ResultName(*service->Play(player, town, *request)), result) << request->type().name;
        EXPECT_EQ(State(), before) << result;
    }
    void Open() { ASSERT_EQ(ResultOf(Make<LemurGameAddReq>()), "Success"); }
    int EmeraldNo() { // of the first, which has not come yet
        int16_t no = 0;
        AtHome([&] { no = Town().LemurGame->GemList.front()->GemNo; });
        return no;
    }
};

TEST_F(LemurGameRulesTest, RefusalsCostNothing) {
    ExpectRefusal(player, Make<LemurGameStartReq>(), "BadLemurGame");
    ExpectRefusal(player, Make<LemurGamePlayerHitReq>(1), "BadLemurGame");
    Open();
    ExpectRefusal(player, Make<LemurGameAddReq>(), "BadState");
    ExpectRefusal(player, Make<LemurGamePlayerJoinReq>(), "AlreadyJoined");
    ASSERT_EQ(ResultOf(Make<LemurGameStartReq>()), "Success");
    ExpectRefusal(player, Make<LemurGameStartReq>(), "BadState");
    ExpectRefusal(player, Make<LemurGamePlayerHitReq>(EmeraldNo()), "BadGemTime");
    ExpectRefusal(player, Make<LemurGamePlayerHitReq>(999), "BedGemNo");
    ExpectRefusal(player, Make<LemurGameResultInfoReq>(), "BadState");

    Enter(mei);
    ExpectRefusal(mei, Make<LemurGameStartReq>(), "BadTownPermit");
    AtHome([] {
        while (TokensOf(Blueprint::TokenType::Lemur).Take()) {}
    });
    ExpectRefusal(mei, Make<LemurGamePlayerJoinReq>(), "UnderflowToken");
    AtHome([] { Me().AvatarLevel->Level = 12; });
    ExpectRefusal(mei, Make<LemurGamePlayerJoinReq>(), "BadAvatarLevel");
}

TEST_F(LemurGameRulesTest, AGemCountsOnceAndTheRewardIsPaidOnceInItsTime) {
    Open();
    ASSERT_EQ(ResultOf(Make<LemurGameStartReq>()), "Success");
    service->Skip(Seconds(6));
    int gem = EmeraldNo();
    ASSERT_EQ(ResultOf(Make<LemurGamePlayerHitReq>(gem)), "Success");
    ExpectRefusal(player, Make<LemurGamePlayerHitReq>(gem), "AlreadyHit");
    service->Skip(Seconds(62));
    ASSERT_EQ(ResultOf(Make<LemurGameRewardCollectReq>()), "Success");
    ExpectRefusal(player, Make<LemurGameRewardCollectReq>(), "AlreadyRewarded");
    service->Skip(Minutes(11));
    ExpectRefusal(player, Make<LemurGameRewardCollectReq>(), "AlreadyRewarded");
}
}

// The ways in which the publisher's session can end while the player is in the town, tested with the whole game
// running.
#include "full_game_test.h"
#include "platform/native/device_answers.h"
#include "platform/publisher/zentro_adapter.h"

namespace {
struct SessionEnd {
    const char* name;
    // An empty text sets no duration, so only the third case ends by time.
    const char* sessionSeconds;
    void (*happen)();
    const char* nextAccount;
};

// The other account is chosen beforehand, because the user centre switches to it as soon as it
// opens.
void SwitchInUserCenter() {
    DeviceAnswers->Set("account", "switchTo", "8");
    ZentroAdapter::ShowUserCenter();
}

// One frame of 3600 seconds is enough to use up a session of that length.
const SessionEnd sessionEnds[] = {{"LogsOut", "", [] { ZentroAdapter::Logout(false); }, "7"},
    {"SwitchesAccount", "", SwitchInUserCenter, "8"}, {"LosesTheSession", "3600", [] { Scene::RunFrame(3600); }, "7"}};

struct SessionTest : FullGameTest, testing::WithParamInterface<SessionEnd> {};
}

TEST_P(SessionTest, ThePlayerRestartsWithANewSession) {
    DeviceAnswers->Set("account", "ztid", "7");
    DeviceAnswers->Set("account", "sessionSeconds", GetParam().sessionSeconds);
    Launch();
    ASSERT_TRUE(ReachesTown());
    std::string oldKey = ZentroAdapter::GetLoginResult("sessionKey");
    GetParam().happen();
    ASSERT_TRUE(ReachesScene("FrontendMenu"));
    // The next account may have no avatar yet, so the avatar's scene counts as an arrival too.
    ASSERT_TRUE(Until([] { return GameManager->IsTownActive() || Scene::Name() == "AvatarScene"; }));
    EXPECT_EQ(ZentroAdapter::GetLoginResult("ztid"), GetParam().nextAccount);
    // The account can be the same as before, so only a different key proves that the session is
    // new.
    EXPECT_NE(ZentroAdapter::GetLoginResult("sessionKey"), oldKey);
}

INSTANTIATE_TEST_SUITE_P(Ends, SessionTest, testing::ValuesIn(sessionEnds), [](auto& info) { return info.param.name; });

// Failures on the way into the town: which message the player gets, and what its button does.
#include "core/config/system_result.h"
#include "features/avatar/avatar_maker.h"
#include "full_game_test.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/native/device_answers.h"
#include "state/session/account_info.h"

namespace startup_failures {
// OpensPage: opens the store's page for a newer client, or the page of a notice. Then the game quits.
enum WayOut { TriesAgain, Quits, OpensPage };

// One row of the table. The failure comes from a fault in the service's answer to the request,
// from arrange, or from both, as in the Blueprints.json rows, which also turn patching on.
struct Failure {
    int result;
    WayOut wayOut;
    const char *request = "", *fault = "";
    GameService::Options options = {};
    void (*arrange)() = nullptr; // called before each frame
};

static void BreakTheSdk() { DeviceAnswers->Set("failures", "init", "broken"); }

static void PatchTables() { GameConfig::CurrentSetting->BlueprintsPatchEnabled = true; }

static void LoseTheTables() { GameConfig::Build->AssetBundleSrcInPlayer = GameConfig::AssetBundleSource::None; }

// Makes a step fail that the hub handles on the device. The service can't do that.
static void FailInHub(QuillonAPIStep step, SystemResultCode code) {
    if (QuillonHubMain::IsStepInProgress(step))
        QuillonHubMain::SetResult(step, QuillonAPIResult::FAILED, New<SystemResultOnQuillonHub>(code, 0, ""));
}

static void BreakTheHub() { FailInHub(QuillonAPIStep::Init, SystemResultCode::QuillonHub_InitFailed); }

static void LoseCountryAndShard() {
    // The ID is replaced before the step gets its failed result, so whatever handles the failure
    // finds the new ID.
    if (QuillonHubMain::IsStepInProgress(QuillonAPIStep::GetCountry))
        GameManager->Account->SetUserID(1000000000000010000);
    FailInHub(QuillonAPIStep::GetCountry, SystemResultCode::QuillonHub_GetCountryInfoFailed);
}

// Starts the game with the avatar as it is offered. As this runs before each frame, it has to cope
// with a start that has no main scene yet, with scenes without an AvatarMaker and with a
// transition that is still running. In those frames it does nothing.
static void MoveIn() {
    auto maker = GameManager->SceneMain ? GameManager->SceneMain->object->GetInChildren<AvatarMaker>() : nullptr;
    if (maker && !SceneHelper::FindSceneTransition()) maker->OnClickGameStart();
}

static void LoseTheEntryMeta() { // a bug that no step has a result code for
    if (QuillonHubMain::IsStepInProgress(QuillonAPIStep::Login)) GameManager->EntryMeta = nullptr;
}

// The result has to be unique in each row because it becomes the name of the test case. The same
// kind of fault can have a different way out for another request: after a 503 the list of bundles
// can be tried again, but for Blueprints.json the game quits.
const Failure failures[] = {
    {1401, TriesAgain, "EntryP3.json", "cut"},
    {1402, TriesAgain, "EntryP3.json", "503"},
    {1403, TriesAgain, "EntryP3.json", "garbage"},
    {.result = 500, .wayOut = Quits, .arrange = BreakTheSdk},
    {.result = 1000, .wayOut = TriesAgain, .arrange = BreakTheHub},
    {1001, TriesAgain, "loginEx", "cut"},
    {1002, TriesAgain, "loginEx", "5106"},
    {1100, Quits, "loginEx", "5103"},
    {1101, Quits, "loginEx", "5104"},
    {1102, Quits, "loginEx", "6006"},
    {3401, TriesAgain, "loginEx", "3401"},
    {1004, OpensPage, "version", "popup:8"},
    {1005, OpensPage, "login", "popup:6"},
    {.result = 1006, .wayOut = Quits, .arrange = LoseCountryAndShard},
    {2004, Quits, "Blueprints.json", "cut", {}, PatchTables},
    {2005, Quits, "Blueprints.json", "503", {}, PatchTables},
    {2006, Quits, "Blueprints.json", "404", {}, PatchTables},
    {2007, Quits, "Blueprints.json", "garbage", {}, PatchTables},
    {2000, TriesAgain, "MetaV0003.json", "cut"},
    {2001, TriesAgain, "MetaV0003.json", "503"},
    {2002, Quits, "MetaV0003.json", "404"},
    {2003, Quits, "MetaV0003.json", "garbage"},
    {2500, TriesAgain, "game_data.fwrs", "cut", {.update = true}},
    {2501, TriesAgain, "game_data.fwrs", "503", {.update = true}},
    {2502, Quits, "game_data.fwrs", "404", {.update = true}},
    {.result = 3000, .wayOut = Quits, .arrange = LoseTheTables},
    {1500, TriesAgain, "entry", "cut"},
    {1501, TriesAgain, "entry", "503"},
    {1502, Quits, "entry", "garbage"},
    {1503, Quits, "entry", "UnderMaintenance"},
    {1509, OpensPage, "entry", "BadRevision"},
    {1007, Quits, "nickname", "cut", {.shard = 2}},
    {4501, TriesAgain, "DSAccountAuthReq", "cut"},
    {6011, Quits, "DSAccountAuthReq", "BannedAccount"},
    {6101, Quits, "DSTownBookingReq", "CannotFindTownServer"},
    {4007, TriesAgain, "TSAccountAuthReq", "never"},
    {6509, Quits, "TSAccountAuthReq", "DuplicatedSession"},
    {6606, Quits, "AvatarTownLoginVisitReq", "BadTownPermit"},
    {6804, Quits, "AvatarRegisterReq", "BadOutfit", {.newPlayers = true}, MoveIn},
    {.result = 9999, .wayOut = Quits, .arrange = LoseTheEntryMeta},
};

struct StartupFailureTest : FullGameTest, testing::WithParamInterface<Failure> {};

// Goes through one failure from the launch to the button. The message must carry the row's result,
// the caption must fit the way out, and after the tap the game either quits or, once the cause is
// gone, starts again and reaches the town.
TEST_P(StartupFailureTest, ShowsAMessageWithTheRightButton) {
    const Failure& failure = GetParam();
    // Serve comes first so that the store's address and the fault belong to the service with this
    // row's options.
    Serve(failure.options);
    GameConfig::Build->GooglePlayUrl = service->Url() + "/store";
    service->Fail(failure.request, Fault::Parse(failure.fault));
    Texts reports;
    DeviceAnswers->onCall = [&](std::string, std::string text) {
        if (text.starts_with("clienterror")) reports.push_back(text);
    };
    Launch();
    // Arrange runs inside the condition, hence once per check, and no longer after the message has
    // appeared. A step that it made fail can therefore succeed when the player tries again, as in
    // row 1000.
    ASSERT_TRUE(Until([&] {
        if (failure.arrange) failure.arrange();
        return bool(Message());
    }));
    ASSERT_EQ(WaitForResultCode(), failure.result);
    EXPECT_NE(Message()->text.find(". "), std::string::npos) << "it doesn't consist of sentences: " << Message()->text;
    DeviceAnswers->onCall = nullptr;
    // Connection failures are reported to analytics, but a ban isn't.
    if (failure.result == 2001 || failure.result == 6011) {
        EXPECT_EQ(reports.size(), failure.result == 2001 ? 1u : 0u);
    }

    // The fault must be gone before Confirm, or the new attempt would fail like the first.
    service->Fail(failure.request, {});
    std::string caption = Message()->Find("Child/B1/Yes/Label")->Get<TLocalizedString>()->stringID;
    EXPECT_EQ(caption == "SystemMessage_Retry", failure.wayOut == TriesAgain) << caption;
    EXPECT_EQ(caption == "SystemMessage_Quit" || caption == "SystemMessage_Update", failure.wayOut != TriesAgain);
    Confirm();
    TakeErrors(); // the failure itself was logged
    EXPECT_EQ(Application::Quitting(), failure.wayOut != TriesAgain);
    EXPECT_EQ(openedUrls.size(), failure.wayOut == OpensPage ? 1u : 0u);
    if (failure.wayOut != TriesAgain) return;
    // Rows 2500 and 2501 get here. The repeated download leads into the minigame, which stays
    // until the player ends it.
    if (failure.options.update) {
        ASSERT_TRUE(Until([] { return bool(FindInScene("FinishGame")); }));
        Play(1);
        Tap(FindInScene("FinishGame"));
    }
    EXPECT_TRUE(ReachesTown());
}

INSTANTIATE_TEST_SUITE_P(Startup, StartupFailureTest, testing::ValuesIn(failures),
    [](auto& info) { return std::to_string(info.param.result); });
}

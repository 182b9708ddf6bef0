/*
 * Plays whole starts of the game against a local service and checks the ways into the town:
 * returning and new players, updates, visits, other accounts and starts that are interrupted.
 * Tests shape the surroundings through service->Fail, DeviceAnswers, UseNetwork and GameConfig,
 * mostly before Launch, since a later change affects just the requests still to come. Until and
 * the Reaches helpers then run frames until something has happened, and the outcome is read from
 * the scene, DataManager and GameManager. Several tests go back to the title to start again with
 * what the first start has left behind.
 */
#include "app/scenes/frontend_scene_main.h"
#include "app/startup/flow_step.h"
#include "app/startup/game_flow.h"
#include "app/startup/game_info.h"
#include "app/startup/game_observable.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/config/entry_meta_info.h"
#include "core/config/http_util.h"
#include "core/locale/string_util.h"
#include "core/log/logger_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "features/account/account_widget.h"
#include "features/avatar/avatar_maker.h"
#include "folder_server.h"
#include "full_game_test.h"
#include "jobs/session/login_contexts.h"
#include "platform/hub/quillon_api_callback_mgr.h"
#include "platform/native/device_answers.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/session/account_info.h"
#include "state/session/game_session_data.h"
#include "state/session/player_local_data.h"
#include "state/social/chat_filter.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "temporary_folder.h"
#include "ui/framework/popups/question_widget.h"
#include <nlohmann/json.hpp>

namespace {
using StartupTest = FullGameTest;

TEST_F(StartupTest, AReturningPlayerSeesTheBarFillUpAndArrivesInTheTown) {
    Texts told;
    DeviceAnswers->onCall = [&](std::string call, std::string) { told.push_back(call); };
    Launch();
    std::vector<float> bar;
    ASSERT_TRUE(Until([&] {
        // The download scene has a bar called Progress too, so the scene's name is checked before
        // a value is noted.
        if (auto progress = FindInScene("Progress"); progress && Scene::Name() == "FrontendMenu")
            bar.push_back(progress->Get<SlideBar>()->value);
        return Scene::Name() == "TownScene";
    }));
    EXPECT_TRUE(std::ranges::is_sorted(bar));
    // Equal neighbours count as sorted, so a bar that stands still or jumps from 0 to 1 would pass
    // the line above. More than eight different values show that it moves in steps.
    EXPECT_GT(std::set(bar.begin(), bar.end()).size(), 8u);
    EXPECT_FLOAT_EQ(bar.back(), 1);

    ASSERT_TRUE(ReachesTown());
    EXPECT_EQ(DataManager::Instance().MyAvatar->Nickname.Get(), "Farmer");
    EXPECT_TRUE(DataManager::Instance().IsInMyTown());
    auto money = DataManager::Instance().MyAvatar->Money;
    EXPECT_EQ((std::vector{money->Coin(), money->FxCoin.Get(), money->Heart(), money->Crystal()}),
        (std::vector{1000, 1000, 10, 25}));
    EXPECT_TRUE(FindInScene("ground01"));
    std::string townLine = "\nTownID=1000000000000010001 (" + DataHelper::ChangeLongToBase32(player) + ")\n";
    EXPECT_NE(GameInfo::GetGameInfo().find(townLine), std::string::npos);
    EXPECT_EQ(std::ranges::count(told, "koruOpenSDKGameServerIn"), 1);
    DeviceAnswers->onCall = nullptr;
    LoggerManager::Instance().Shutdown(); // flushes the log
    EXPECT_NE(ReadFile(Application::DataFolder() + "/Log/console.log")->find("Start @TownIdle"), std::string::npos);
}

TEST_F(StartupTest, ANewPlayerCreatesAnAvatarFirst) {
    constexpr auto OfWhoPlayedBefore = PlayerLocalData::Key::List_NewHeadAcc;
    Serve({.newPlayers = true});
    // Leaves a trace of an earlier player on this device. The last check shows that it's gone once
    // the new player has arrived.
    DataManager::Instance().Local->SetList(OfWhoPlayedBefore, List<int32_t>{10400});
    Launch();
    ASSERT_TRUE(ReachesScene("AvatarScene"));
    GameManager->applicationFocusedAt = LocalClock::Now();
    service->DropConnections();
    ASSERT_EQ(WaitForResultCode(), 4501) << "lost while the player was away";
    Confirm();
    ASSERT_TRUE(ReachesScene("AvatarScene"));
    auto maker = FindInScene("Start")->Parent();
    // The grid counts from 0 and the colours from 1, so cell 6 is colour 7 in the check below.
    for (auto* choice : {"Gender/Tab/1/Off", "Chooser/Item/View/Grid/0", "Chooser/Color/View/Grid/6"}) {
        Tap(maker->Find(choice));
        RunFrames(2);
    }
    maker->Get<AvatarMaker>()->OnClickConnect();
    Play(1);
    EXPECT_TRUE(FindInScene("Google"));
    WidgetManager::Instance().Hide(AccountWidget::Id);
    auto greets = [] {
        return AvatarManager::Instance().GetPlayerCharacter()->GetCurrentCharacterState() == E_CHARACTER_STATE::WELCOME;
    };
    // With the second played above this makes about 14 since the last choice, just short of the 15
    // after which the character greets.
    Play(13);
    EXPECT_FALSE(greets());
    EXPECT_TRUE(Until(greets)) << "after a quarter of a minute without a change";
    Tap(FindInScene("Start"));
    ASSERT_TRUE(ReachesTown());
    auto looks = DataManager::Instance().MyAvatar->Appearence;
    EXPECT_EQ(looks->Gender, Blueprint::Gender::Male);
    EXPECT_EQ(looks->GetAvatarOutfit()->HairRef, 10000) << "short";
    EXPECT_EQ(looks->HairColorRefID, 7) << "pink";
    EXPECT_FALSE(DataManager::Instance().Local->GetList<int32_t>(OfWhoPlayedBefore));
}

TEST_F(StartupTest, TheMinigameDuringAnUpdateContinuesUntilThePlayerLeavesIt) {
    Serve({.update = true});
    service->Fail("game_data.fwrs", Fault::Parse("slow:60"));
    Launch();
    ASSERT_TRUE(ReachesScene("Download"));
    ASSERT_TRUE(Until([] { return bool(FindInScene("Pig")); }));
    float earlier = FindInScene("Progress")->Get<SlideBar>()->value;
    auto pig = FindInScene("Pig");
    Play(1); // until the pig has appeared completely
    Tap(pig);
    EXPECT_EQ(FindInScene("ScoreBox")->Find("Score")->Get<TextLabel>()->text, "20");
    EXPECT_GT(FindInScene("Progress")->Get<SlideBar>()->value, earlier);

    ASSERT_TRUE(Until([] { return bool(FindInScene("FinishGame")); }));
    // The button means that the game could go on. The scene must still be there five seconds
    // later, because it's the tap that ends it.
    Play(5);
    ASSERT_EQ(Scene::Name(), "Download");
    Tap(FindInScene("FinishGame"));
    ASSERT_TRUE(ReachesTown());

    // Loading this bundle again would now end with result 2502, so reaching the town shows that
    // the copy on the device is used.
    service->Fail("game_data.fwrs", Fault::Parse("404"));
    SceneHelper::BackToFrontendMenu();
    EXPECT_TRUE(ReachesTown()) << "it isn't downloaded again";
}

TEST_F(StartupTest, ADownloadOverMobileDataNeedsConfirmation) {
    Serve({.update = true});
    UseNetwork(Reachability::CarrierData);
    auto answer = [this](const char* button) {
        ASSERT_TRUE(Until([] { return bool(WidgetManager::Instance().Get<QuestionWidget>()); }));
        Play(1);
        // The test's bundle is smaller than a megabyte and is shown as 0MB. Over mobile data even
        // that needs an answer.
        EXPECT_EQ(TextOf("Text"), "The game needs new data (0MB). Download it now?");
        Tap(FindInScene(button));
        Play(1);
    };
    Launch();
    answer("Yes");
    EXPECT_EQ(Scene::Name(), "Download");

    // Without the downloaded files the next start has to ask again.
    std::filesystem::remove_all(Application::DataFolder());
    SceneHelper::BackToFrontendMenu();
    answer("No");
    EXPECT_TRUE(Application::Quitting());
}

TEST_F(StartupTest, OverWifiADownloadNeedsConfirmationFromFiftyMegabytes) {
    TemporaryFolder files;
    FolderServer server(files.path);
    // Puts a list with a single bundle of the given size on the test's own server and points the
    // game to it. The bundle itself is never written, since the test ends before its content
    // matters.
    auto offer = [&](int64_t bytes) { // on the title screen, before the list of bundles is downloaded
        ASSERT_TRUE(Until([] { return bool(FindInScene("Title")); }));
        nlohmann::json bundle = {{"hash", std::string(32, '9')}, {"crc", 0}, {"size", bytes}};
        nlohmann::json list = {{"Path", "v9"}, {"AssetBundles", {{"game_data.fwrs", bundle}}}};
        files.Write("A3/MetaV0003.json", list.dump());
        ResourceHelper::SetAssetBundleUrls({server.Url()});
    };
    auto asks = [] { return bool(WidgetManager::Instance().Get<QuestionWidget>()); };
    Launch();
    // 50 << 20 is 52,428,800 bytes, the smallest size that needs a confirmation. One byte less,
    // 52,428,799, is downloaded without one.
    offer(50 << 20);
    ASSERT_TRUE(Until(asks));
    Play(1);
    EXPECT_NE(TextOf("Text").find("(50MB)"), std::string::npos);

    SceneHelper::BackToFrontendMenu();
    // One frame for the change of scene, so that offer waits for the new title and doesn't find
    // the old one.
    Step();
    offer((50 << 20) - 1);
    ASSERT_TRUE(Until([&] { return asks() || Scene::Name() == "Download"; }));
    EXPECT_FALSE(asks());
}

TEST_F(StartupTest, AMissingBundleIsReported) {
    TemporaryFolder package;
    // The bundle is removed from a copy, so the package folder itself stays whole. A file missing
    // there gives the same result as a 404 from the server.
    std::filesystem::copy(GameConfig::Build->PackageFolder, package.path, std::filesystem::copy_options::recursive);
    ASSERT_TRUE(std::filesystem::remove(package / "A3/v1/game_data.fwrs"));
    GameConfig::Build->PackageFolder = package.path;
    GameConfig::Build->AssetBundleSrcInPlayer = GameConfig::AssetBundleSource::StreamingAssets;
    Launch();
    EXPECT_EQ(WaitForResultCode(), 2502);
    TakeErrors(); // the failure itself was logged
}

TEST_F(StartupTest, NewAssetsAreDownloadedWhileCharactersTellAStory) {
    // Turns the minigame off in the scene's template. It has to happen before the update, because
    // the scene is built from the template then.
    for (auto& field : LoadTemplate("Download")->root.comps[0].fields)
        if (field.key == "isMinigameMode") field.value = "0";
    Launch();
    ASSERT_TRUE(ReachesTown());
    service->OfferUpdate();
    service->Fail("game_data.fwrs", Fault::Parse("slow:10"));
    // The answer for the visit is held back, so the update check overtakes the journey that is
    // already under way.
    service->Fail("entry", Fault::Parse("late:20*1"));
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(Rules::Neighbours[0], 1, false));
    GameFlow::CheckAssetUpdates();
    ASSERT_TRUE(Until([] { return bool(FindInScene("Okay")); }));
    Play(1);
    Tap(FindInScene("Okay"));
    ASSERT_TRUE(ReachesScene("Download"));
    EXPECT_TRUE(Until([] { return bool(FindInScene("Dialog")); })) << "a character is talking";
    EXPECT_TRUE(ReachesTown()) << "without a tap";
    // Time for the held answer to arrive. It belongs to a journey that was given up and must
    // neither show a message nor move the player.
    Play(20);
    EXPECT_FALSE(Message()) << "the update has ended the journey";
    EXPECT_TRUE(DataManager::Instance().IsInMyTown());
}

TEST_F(StartupTest, TheNpcsTownIsLoadedFromTheGameData) {
    Launch();
    ASSERT_TRUE(ReachesTown());
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(GameConfig::Contents::NpcTownID, 1, false));
    ASSERT_TRUE(ReachesTown());
    auto& data = DataManager::Instance();
    EXPECT_EQ(data.Resident->Level, GameConfig::Contents::NpcTownOwnerLevel);
    EXPECT_EQ(data.Farms.size(), 26u);
    EXPECT_FALSE(DataHelper::CanUseName("Idiot", DataHelper::LoadChatFilter()));
}

TEST_F(StartupTest, AFailedVisitLeavesThePlayerInTheSameTown) {
    constexpr int64_t friendsTown = Rules::Neighbours[0];
    // Returns the ID of the town in which the player ends up, which after a failure isn't the
    // requested one, or 0 if no town opens.
    auto visit = [this](int64_t town) {
        GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(town, 1, false));
        return ReachesTown() ? DataManager::Instance().Town->ID : 0;
    };
    Launch();
    ASSERT_TRUE(ReachesTown());
    ASSERT_EQ(visit(friendsTown), friendsTown);
    EXPECT_EQ(DataManager::Instance().MyAvatar->HomeTownID, player);
    EXPECT_EQ(DataManager::Instance().Resident->ID, friendsTown);

    // Cuts one answer. The attempt to go home fails, and the player is back with the friend.
    service->Fail("entry", Fault::Parse("cut*1"));
    EXPECT_EQ(visit(player), friendsTown);
    TakeErrors(); // the failure itself was logged

    service->Fail("AvatarTownLoginPrepareReq", Fault::Parse("never")); // going home needs no preparation
    EXPECT_EQ(visit(player), player);
}

TEST_F(StartupTest, AClosedAreaIsReplacedByAnOpenOne) {
    Launch();
    ASSERT_TRUE(ReachesTown());
    auto town = DataManager::Instance().Town;
    SceneHelper::SwitchTown(3, nullptr);
    ASSERT_TRUE(ReachesTown());
    // Compares the objects, not the IDs: ending up in area 1 instead of 3 must not load the town's
    // data anew.
    EXPECT_EQ(DataManager::Instance().Town, town) << "its data is kept";
    EXPECT_EQ(town->TownRefID, 1);
    EXPECT_TRUE(FindInScene("ground01"));
}

TEST_F(StartupTest, MaintenanceReportedAtLoginIsAnnouncedInTheTown) {
    Launch();
    ASSERT_TRUE(ReachesScene("TownScene")); // the town server has responded, but the town isn't built yet
    auto maintenance = DataManager::Instance().GameSession->Maintenance = New<Orvo::Maintenance>();
    maintenance->CloseAt = service->Now();
    ASSERT_TRUE(Until([] { return bool(Message()); }));
    EXPECT_EQ(Message()->text, StringUtil::GetUIString("Alert_Maintenance"));
}

// Removes one obstacle at a time. Without a network not even the entry meta is there after ten
// seconds. With a network the title appears, but the cancelled login leaves the user ID at 0. Once
// logging in works, the start goes on without a tap.
TEST_F(StartupTest, TheStartWaitsForANetworkAndForThePublishersLogin) {
    UseNetwork(Reachability::None);
    DeviceAnswers->Set("failures", "login", "cancel");
    Launch();
    Play(10);
    EXPECT_FALSE(GameManager->EntryMeta);
    UseNetwork(Reachability::CarrierData);
    ASSERT_TRUE(Until([] { return bool(FindInScene("Title")); }));
    Play(10);
    EXPECT_EQ(GameManager->Account->UserID(), 0);
    DeviceAnswers->Set("failures", "login", "");
    EXPECT_TRUE(ReachesTown());
}

TEST_F(StartupTest, OneStoreLetsThePlayerChooseHowToLogIn) {
    DeviceAnswers->Set("account", "channel", "4");
    DeviceAnswers->Set("failures", "login", "cancel");
    Launch();
    ASSERT_TRUE(Until([] { return bool(FindInScene("Wechat")); }));
    EXPECT_FALSE(FindInScene("Progress"));
    Tap(FindInScene("Wechat"));
    // The first attempt has been cancelled by now. If the game tried again by itself, these three
    // seconds would let it in and the Guest button would be gone.
    DeviceAnswers->Set("failures", "login", "");
    Play(3);
    Tap(FindInScene("Guest")); // the game hasn't tried again by itself
    EXPECT_TRUE(ReachesTown());
}

TEST_F(StartupTest, AnUpdateOfTheClientCanBePostponed) {
    service->Fail("version", Fault::Parse("popup:9"));
    Launch();
    ASSERT_EQ(WaitForResultCode(), 1004);
    Play(5);
    EXPECT_EQ(Scene::Name(), "FrontendMenu");
    Tap(FindInScene("No"));
    EXPECT_TRUE(ReachesTown());
    EXPECT_EQ(openedUrls, Texts());
}

TEST_F(StartupTest, FallbackAddressesAreUsedAndTheEntryMetaIsKeptForTenMinutes) {
    GameConfig::Build->EntryMetaFallbackUrl = service->Url();
    GameConfig::Build->EntryMetaUrl = service->Url() + "/gone";
    Launch();
    ASSERT_TRUE(ReachesTown());

    auto meta = GameManager->EntryMeta;
    // Swaps the addresses: the proxy gets the working one and the entry address leads nowhere, so
    // this start depends on the proxy.
    meta->ProxyEntryUrl = std::exchange(meta->EntryUrl, service->Url() + "/gone");
    service->Fail("timecheck", Fault::Parse("503"));
    SceneHelper::BackToFrontendMenu();
    ASSERT_TRUE(ReachesTown());
    // Compares the objects: the meta that was changed by hand is still in use, so it wasn't
    // fetched again.
    EXPECT_EQ(GameManager->EntryMeta, meta);

    // Makes the meta ten minutes old, which is already too old to be kept.
    GameManager->EntryMetaUpdatedAt = LocalClock::Now() + Minutes(-10);
    SceneHelper::BackToFrontendMenu();
    ASSERT_TRUE(ReachesTown());
    EXPECT_NE(GameManager->EntryMeta, meta);

    GameManager->EntryMetaUpdatedAt = {};
    // An unanswered request ends through the timeout, which is cut to a second here. The result is
    // the same 1401 as for a broken connection.
    GameConfig::Network->EngineWebRequestTimeOuInSec = 1;
    service->Fail("EntryP3.json", Fault::Parse("never*2"));
    SceneHelper::BackToFrontendMenu();
    ASSERT_EQ(WaitForResultCode(), 1401) << "the title doesn't wait forever";
    Confirm();
    EXPECT_TRUE(ReachesTown());
    TakeErrors(); // the failure itself was logged
}

TEST_F(StartupTest, AnAccountThatWasMovedIsFoundOnItsNewShard) {
    Serve({.shard = 2});
    Launch();
    ASSERT_TRUE(ReachesTown());
    EXPECT_EQ(DataManager::Instance().MyAvatar->ID, player + 1);
    EXPECT_FALSE(GameManager->Account->NewShardID) << "the hub already knows it";
}

TEST_F(StartupTest, AnAccountThatIsSwitchedDuringTheStartGetsItsOwnSession) {
    constexpr int64_t other = player + 10000;
    Bag watching;
    // Changes the account at the moment when the start has stored the old ID. Should the step end
    // again in a new start, the same ID is set once more, which changes nothing.
    EndedSteps().Subscribe(&watching, [&](const StepReport& step) {
        if (step.name == "SaveStartUserID") GameManager->Account->SetUserID(other);
    });
    Launch();
    ASSERT_TRUE(ReachesTown());
    EXPECT_EQ(DataManager::Instance().Town->ID, other);
}

TEST_F(StartupTest, LinkedAccountsAreCheckedUnlessThePlayerHasDeclined) {
    using namespace GameObservable;
    using QuillonAPICallbackMgr::Receive;
    Launch();
    ASSERT_TRUE(ReachesTown());
    Bag watching;
    std::string outcome;
    auto begin = [&](FlowStep check) {
        // Set before Subscribe, because a check may pass at once and its outcome must not be
        // overwritten.
        outcome = "waits";
        check.Subscribe(&watching, nullptr, [&](rx::Error) { outcome = "fails"; }, [&] { outcome = "passes"; });
    };
    auto after = [&](float seconds) {
        Play(seconds);
        return outcome;
    };
    begin(GetObservable_CheckFacebookExternalAccount());
    EXPECT_EQ(after(0.1f), "passes") << "no Facebook account is logged in";

    begin(GetObservable_CheckNativePlatformAccount());
    // A successful external login isn't the end of the step: it waits for the account's status,
    // and the code in that answer decides.
    Receive(QuillonCallback::onSuccessExternalLogin, "somebody");
    EXPECT_EQ(after(5), "waits") << "for the result of the account's check";
    Receive(QuillonCallback::onCheckExternalAccountStatus, R"({"statusCode":5000})");
    EXPECT_EQ(after(0.2f), "fails");

    begin(GetObservable_CheckNativePlatformAccount());
    EXPECT_EQ(after(5), "waits");
    Receive(QuillonCallback::onFailedExternalLogin, R"({"statusCode":4})"); // the player has declined
    EXPECT_EQ(after(0.2f), "passes");
    // The refusal above is remembered, so the step passes without an event from the platform.
    begin(GetObservable_CheckNativePlatformAccount());
    EXPECT_EQ(after(0.1f), "passes") << "without asking the player again";
}

TEST_F(StartupTest, WithoutTheHubTheDeviceIdentifiesThePlayer) {
    GameConfig::Build->UseQuillonHub = false;
    // Leaves the hub's login without an answer. Arriving all the same shows that the start doesn't
    // wait for it.
    service->Fail("loginEx", Fault::Parse("never"));
    Launch();
    ASSERT_TRUE(ReachesTown());
    EXPECT_NE(GameManager->Account->UserID(), 0);
}

TEST_F(StartupTest, TheArchivedLogIsKeptUntilTheHubHasReceivedIt) {
    auto& logger = LoggerManager::Instance();
    Launch();
    ASSERT_TRUE(ReachesTown());
    service->Fail("s3", Fault::Parse("503*1"));
    GameFlow::ArchiveAndUploadLog();
    // TakeErrors empties the list as it reads it, so the error of the failed upload isn't counted
    // again below.
    ASSERT_TRUE(Until([this] { return !TakeErrors().empty(); }));
    EXPECT_TRUE(logger.GetArchiveData());

    GameFlow::ArchiveAndUploadLog();
    GameFlow::ArchiveAndUploadLog(); // while the first upload is running
    // Exactly one error: the first call uploads, and the second is refused while it runs.
    EXPECT_EQ(TakeErrors(), Texts{"Failed to archive log files Code=0"});
    EXPECT_TRUE(Until([&] { return !logger.GetArchiveData(); }));
    Play(1);
}

TEST_F(StartupTest, HttpUtilReturnsAPageOrReportsAnError) {
    Texts heard;
    HttpUtil::Handlers handlers{[&](std::string body) { heard.push_back(body.substr(0, 10)); },
        [&](rx::Error) { heard.push_back("failed"); }, [&] { heard.push_back("done"); }};
    HttpUtil::Get(service->EntryMetaUrl(), handlers);
    // The second request starts after the first has ended, which fixes the order of the entries. A
    // page adds two of them, its text and "done", a failure just one.
    ASSERT_TRUE(Until([&] { return heard.size() == 2; }));
    HttpUtil::Post(service->Url() + "/gone", "", handlers);
    ASSERT_TRUE(Until([&] { return heard.size() == 3; }));
    EXPECT_EQ(heard, (Texts{R"({"Default")", "done", "failed"}));
}

TEST_F(StartupTest, ThePauseStepWaitsWhileItsFlagIsSet) {
    UseNetwork(Reachability::None); // so that the title screen stays
    Launch();
    ASSERT_TRUE(ReachesScene("FrontendMenu"));
    auto title = As<FrontendSceneMain>(GameManager->SceneMain);
    title->pause = true;
    Bag watching;
    bool hasPassed = false;
    title->GetObservable_WaitForPauseFlag().Subscribe(&watching, [&](Ref<SystemResult>) { hasPassed = true; });
    Play(1);
    EXPECT_FALSE(hasPassed);
    title->pause = false;
    Play(0.2f);
    EXPECT_TRUE(hasPassed);
}

TEST_F(StartupTest, RequestsSentBeforeTheTownIsEnteredAreDropped) {
    int askedTooEarly = 0;
    Launch();
    ASSERT_TRUE(Until([&] {
        auto& net = NetworkManager::Instance();
        // The gap in question: the connection to the town server stands, but the town isn't active
        // yet. A request goes out in each such frame.
        if (net.GetAuthContext() && net.GetConnectionState(TSocketType::TS) == ConnectionState::Connected) {
            net.SendToTS(New<Orvo::TownLoadFinishedReq>());
            ++askedTooEarly;
        }
        return GameManager->IsTownActive() || Message();
    }));
    // Without a request in the gap the test would prove nothing.
    EXPECT_GT(askedTooEarly, 0);
    EXPECT_FALSE(Message());
    EXPECT_TRUE(ReachesTown());
}

TEST_F(StartupTest, ReturningToTheTitleCancelsTheRunningSteps) {
    service->Fail("entry", Fault::Parse("late:5*1"));
    Texts ended;
    Bag watching;
    EndedSteps().Subscribe(&watching, [&](const StepReport& step) { ended.push_back(step.name); });
    Launch();
    ASSERT_TRUE(Until([&] { return std::ranges::count(ended, "LoadGameData"); }));
    // At this point the game data is loaded and the entry server's answer is still held back, so
    // the return interrupts ConnectEntryServer.
    SceneHelper::BackToFrontendMenu();
    ASSERT_TRUE(ReachesTown());
    Play(10);
    // The one end belongs to the second start. The ten seconds played before let the first start's
    // late answer arrive, and it must not end the cancelled step.
    EXPECT_EQ(std::ranges::count(ended, "ConnectEntryServer"), 1);
}
}

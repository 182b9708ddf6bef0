// Corrupt data, full disks and other failures that the local service has no fault for.
#include "app/startup/game_flow.h"
#include "core/config/entry_meta_info.h"
#include "core/jobs/job_helper.h"
#include "core/resources/resource_helper.h"
#include "engine/assets/new_file.h"
#include "folder_server.h"
#include "full_disk.h"
#include "full_game_test.h"
#include "jobs/session/login_contexts.h"
#include "protocol/login.h"
#include "protocol/town.h"
#include "recording_server.h"
#include "services/rules/player.h"
#include "state/town/town_data.h"
#include "state/town_test.h"
#include "temporary_folder.h"
#include "ui/framework/popups/notice_widget.h"

namespace damaged_data {
// Runs the whole game against a local service and breaks something at a chosen moment. The tests
// then wait for the message and its result code, and usually confirm it to see whether the game
// recovers or quits.
class DamagedDataTest : public FullGameTest {
protected:
    void TearDown() override {
        FullGameTest::TearDown();
        TakeErrors(); // the failures themselves were logged
    }
    // Calls `arrange` in each frame until the message appears, because the start itself also sets the addresses.
    template<class F> int ResultWith(F arrange) {
        // `arrange` isn't called before EntryMeta exists, so it may use it without a check. If no
        // message appears in time, the result is 0.
        bool isShown = Until([&] {
            if (GameManager->EntryMeta) arrange();
            return bool(Message());
        });
        return isShown ? WaitForResultCode() : 0;
    }
    static std::string NestedIn(const std::string& before, const std::string& after) {
        // The brackets are balanced, so the JSON is well-formed and only its depth of 50,000
        // arrays can be the problem.
        return before + std::string(50'000, '[') + std::string(50'000, ']') + after;
    }
    static void PushFailingJob() {
        // The exception is meant to be thrown where the job runs, not in the test itself.
        JobHelper::Push([] { throw std::runtime_error("broken"); });
    }
};

TEST_F(DamagedDataTest, EndlesslyNestedJsonCausesOnlyAnErrorMessage) {
    RecordingServer server;
    server.SetOkResponse(NestedIn(R"({"error":1000,"Default":{"a":)", "}}"));
    GameConfig::Build->EntryMetaUrl = server.Url();
    Launch();
    EXPECT_EQ(WaitForResultCode(), 1403);

    // The address has to be valid again before Confirm, because confirming makes the game try once
    // more.
    GameConfig::Build->EntryMetaUrl = service->Url();
    Confirm();
    ASSERT_TRUE(ReachesTown());
    // The same kind of data again, now as the list of asset bundles and with the town already
    // open.
    server.SetOkResponse(NestedIn(R"({"AssetBundles":{"a":)", "}}"));
    ResourceHelper::SetAssetBundleUrls({server.Url()});
    GameFlow::CheckAssetUpdates();
    EXPECT_EQ(WaitForResultCode(), 2003);
}

TEST_F(DamagedDataTest, ACorruptPatchOfTheTablesIsDownloadedAgain) {
    GameConfig::CurrentSetting->BlueprintsPatchEnabled = true;
    TemporaryFolder files;
    FolderServer server(files.path);
    files.Write("Blueprints/Blueprints.json", R"({"Path":"v2","Files":{"Advert.bytes":{"md5":"2"}}})");
    files.Write("Blueprints/v2/Advert.bytes", "\xff\xff\xff");
    Launch();
    ASSERT_EQ(ResultWith([&] {
        GameManager->EntryMeta->BlueprintsUrl = server.Url();
        ResourceHelper::SetBlueprintsUrls({server.Url()});
    }),
        3000);

    // The list still names the same path and md5, so it doesn't show that the file has changed.
    // The good table arrives only if the corrupt copy isn't used again.
    files.Write("Blueprints/v2/Advert.bytes", std::string(1, '\0')); // a table without rows
    // The message is removed without confirming it, so the new start comes from the next line
    // alone.
    DestroyNow(Message()->object);
    SceneHelper::BackToFrontendMenu(); // keeps the settings, like the next start of the program
    EXPECT_TRUE(ReachesTown());
}

// The parameter chooses the stage at which the disk is full: true while an update is downloaded
// (2500), false while the game's own bundles are unpacked (2502).
struct FullDiskTest : DamagedDataTest, testing::WithParamInterface<bool> {};

TEST_P(FullDiskTest, IsReportedAndThePlayerCanTryAgain) {
    bool whileDownloading = GetParam();
    Serve({.update = whileDownloading});
    Texts terminal;
    // Declared after `terminal`, so it is destroyed first and the subscription doesn't outlive the
    // list that it fills.
    Bag watching;
    Log::Lines().Subscribe(&watching, [&](const LogLine& line) {
        if (line.type != LogType::Log) terminal.push_back(line.text);
    });
    Launch();
    if (whileDownloading) { // otherwise, the disk is full while the bundles that come with the game are unpacked
        // The late file keeps the download going long enough for the disk to become full in the
        // middle of it.
        service->Fail("game_data.fwrs", Fault::Parse("late:1"));
        ASSERT_TRUE(ReachesScene("Download"));
    }
    {
        // The disk is full only within this block. When the message is confirmed, there is space
        // again.
        FullDisk disk(1000);
        ASSERT_TRUE(Until([] { return bool(Message()); }));
    }
    EXPECT_EQ(WaitForResultCode(), whileDownloading ? 2500 : 2502);
    EXPECT_TRUE(Message()->text.starts_with("There is no space left")) << Message()->text;
    // The player's message speaks only of the missing space, so the log has to name the bundle
    // that couldn't be written.
    auto namesBundle = [](auto& text) { return text.starts_with("cannot write") && text.find(".fwrs") != text.npos; };
    EXPECT_TRUE(std::ranges::any_of(terminal, namesBundle));
    Confirm();
    EXPECT_FALSE(Application::Quitting());
}

INSTANTIATE_TEST_SUITE_P(WhileDownloading, FullDiskTest, testing::Bool());

TEST_F(DamagedDataTest, AFolderThatCannotBeWrittenIsReportedWithTheReason) {
    const std::string folder = Application::DataFolder() + "/AssetBundles";
    // A plain file with the folder's name blocks it, which leads to the reason "Not a directory"
    // in the message.
    WriteFile(folder, "in the way");
    Launch();
    EXPECT_EQ(WaitForResultCode(), 2502);
    EXPECT_EQ(Message()->text,
        "The game cannot write to the folder " + folder + ": Not a directory. Please fix that, and try again. (2502)");
    // The obstacle has to go before Confirm, or the next attempt would fail in the same way.
    std::filesystem::remove(folder);
    Confirm();
    EXPECT_TRUE(ReachesTown());
}

TEST_F(DamagedDataTest, ThePlayerIsNotifiedIfTheServicesDiskIsFull) {
    TemporaryFolder files;
    Serve({.save = files / "my.town"});
    Launch();
    ASSERT_TRUE(ReachesTown()); // its data is already unpacked
    {
        // With the bundles unpacked, what still has to be written on the way back to the town is
        // the service's save, which is on the same disk.
        FullDisk disk(1000);
        SceneHelper::BackToFrontendMenu();
        ASSERT_TRUE(Until([] { return bool(Message()); }));
    }
    EXPECT_TRUE(Message()->text.starts_with("There is no space left")) << Message()->text;
    Confirm();
    EXPECT_TRUE(ReachesTown());
}

TEST_F(DamagedDataTest, ThePlayerIsToldToRestartIfTheSavedTownHasBeenReplaced) {
    TemporaryFolder files;
    Serve({.save = files / "my.town"});
    Launch();
    ASSERT_TRUE(ReachesTown());
    // Builds a second, readable save with a town of its own. This is a case of a wrong file, not
    // of a damaged one.
    Store(files / "other.town").Apply({{{"Orvo.TownBag", 1}, Encode(*New<Orvo::TownBag>())}});
    // Renaming puts the other file in the place of the save while the service is still running.
    std::filesystem::rename(files / "other.town", files / "my.town");
    SceneHelper::BackToFrontendMenu();
    ASSERT_TRUE(Until([] { return bool(Message()); }));
    EXPECT_TRUE(Message()->text.starts_with("Your saved town has been replaced")) << Message()->text;
    Confirm();
    // Unlike with a full disk, trying again isn't offered here: Confirm ends the game.
    EXPECT_TRUE(Application::Quitting());
}

TEST_F(DamagedDataTest, ThePlayerIsNotifiedOnceWhenTheTownIsLostToADamagedFile) {
    TemporaryFolder files;
    // The file is damaged before the service opens it, so the game begins with a new town.
    files.Write("my.town", "damaged");
    Serve({.save = files / "my.town"});
    Launch();
    ASSERT_TRUE(ReachesTown());
    // The notice is still due when the connection breaks, so it has to be shown after the next
    // login instead.
    service->DropConnections(); // before the notice appears
    ASSERT_EQ(WaitForResultCode(), 4501);
    Confirm();
    ASSERT_TRUE(ReachesTown());
    // Looks for the name my.town.damaged1 in the text, so that a different notice doesn't count.
    auto isNotified = [] {
        auto notice = WidgetManager::Instance().Get<NoticeWidget>();
        return notice &&
               notice->Find("Child/Info")->Get<TextLabel>()->text.find("my.town.damaged1") != std::string::npos;
    };
    EXPECT_TRUE(Until(isNotified));
    Play(60);
    // The first notice has to be gone by now, or the last check couldn't tell it from a second
    // one.
    ASSERT_FALSE(isNotified());
    constexpr int64_t neighbour = Rules::Neighbours[0];
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(neighbour, Rules::MainTownRef, /*tryVisitHouse=*/false));
    auto& data = DataManager::Instance();
    ASSERT_TRUE(Until([&] { return data.Town && data.Town->ID == neighbour; }) && ReachesTown());
    Play(20);
    EXPECT_FALSE(isNotified()) << "nothing has been lost on this journey";
}

TEST_F(DamagedDataTest, AFailureOnTheTitleScreenIsReportedEvenWithoutAConnection) {
    Launch();
    ASSERT_TRUE(Until([] { return bool(GameManager->EntryMeta); }));
    // Makes sure of the situation under test: the start has its EntryMeta, but nobody has logged
    // in yet.
    ASSERT_FALSE(NetworkManager::Instance().GetAuthContext());
    PushFailingJob();
    EXPECT_EQ(WaitForResultCode(), 9999);
}

// ---- during a scene transition

TEST_F(DamagedDataTest, IfThePlayersTownCannotBeLoadedTheGameReportsItAndQuits) {
    Launch();
    ASSERT_TRUE(ReachesScene("TownScene"));
    // The scene is open, but the town isn't built yet, so the building runs into the empty table.
    SetRows<Blueprint::Town>({});
    ASSERT_EQ(WaitForResultCode(), 9999);
    Confirm();
    // The player's own town is where other failures lead back to. If it cannot be loaded itself,
    // quitting is what remains.
    EXPECT_TRUE(Application::Quitting());
}

TEST_F(DamagedDataTest, IfAnotherTownCannotBeLoadedThePlayerReturnsHome) {
    constexpr int64_t neighbour = Rules::Neighbours[0];
    Launch();
    ASSERT_TRUE(ReachesTown());
    // First the opposite case: the same failing job outside a transition shows no message.
    PushFailingJob();
    Play(1);
    ASSERT_FALSE(Message()) << "once the town is open, the game goes on";

    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(neighbour, 1, /*tryVisitHouse=*/true));
    auto& data = DataManager::Instance();
    // Returns as soon as the neighbour's data is there, which is early enough to change it before
    // the town is complete.
    ASSERT_TRUE(Until([&] { return data.Town && data.Town->ID == neighbour; }));
    data.Town->TownRefID = 77; // while the town is being built
    ASSERT_EQ(WaitForResultCode(), 9999);
    Play(3);
    EXPECT_TRUE(SceneHelper::FindSceneTransition()) << "no later job may show the incomplete town";
    Confirm();
    ASSERT_TRUE(ReachesTown());
    EXPECT_TRUE(data.IsInMyTown());

    // A second journey, on which the job fails right at the beginning, without waiting for the
    // neighbour's data. It also shows that the first failure doesn't prevent another visit.
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(neighbour, 1, /*tryVisitHouse=*/false));
    PushFailingJob();
    ASSERT_EQ(WaitForResultCode(), 9999) << "even while the curtain is closing";
    Confirm();
    EXPECT_TRUE(ReachesTown());
}

TEST_F(DamagedDataTest, ARegistrationWithoutATownIsAFailure) {
    Serve({.newPlayers = true});
    // The handler leaves the answer as it is, so the registration is answered, but without a town.
    service->OnRequest<Orvo::AvatarRegisterReq, Orvo::AvatarRegisterAck>([](auto&, auto&, auto&) {});
    Launch();
    ASSERT_TRUE(ReachesScene("AvatarScene"));
    Tap(FindInScene("Start"));
    ASSERT_EQ(WaitForResultCode(), 6008);
    Confirm();
    // Without a town there is nothing to return to, so confirming ends the game.
    EXPECT_TRUE(Application::Quitting());
}
}

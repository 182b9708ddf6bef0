// Uploads to the hub: statistics, logs and reports.
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/log/logger_manager.h"
#include "engine/assets/files.h"
#include "engine/render/image.h"
#include "engine/time/local_clock.h"
#include "foundation/time/time_util.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/hub/quillon_hub_web_api.h"
#include "platform/hub/quillon_user_log.h"
#include "platform/platform_test.h"
#include "recording_server.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/town/town_data.h"
#include <nlohmann/json.hpp>

namespace {
using nlohmann::json;

// Fixture that points the plugin's statistics at a local recording server. Tests log records while
// the server gives a chosen answer, then compare the numbered requests and the cache file in which
// unsent records wait.
class HubUploadsTest : public PlatformTest {
protected:
    // Optional, so that a test can destroy the server midway and break its open connections.
    std::optional<RecordingServer> server{std::in_place};

    HubUploadsTest() { QuillonHubPlugin::SetHubStatUrl(server->Url()); }
    size_t Count() { return server->Requests().size(); }
    // Requests count from 0, so request 1 is there once Count() is at least 2.
    std::string BodyOf(size_t request) { // waits for it
        EXPECT_TRUE(RunFramesUntil([&] { return Count() > request; }));
        return RecordingServer::BodyOf(server->Requests().at(request));
    }
    Texts ValuesOf(size_t request) { // of the records in the request
        Texts values;
        auto body = json::parse(BodyOf(request));
        for (auto& record : body.at("logs")) values.push_back(record.at("event_value"));
        return values;
    }
    // A missing file and an empty one both read as "", so a test can only tell whether records are
    // waiting.
    static std::string Kept() { return ReadFile(Application::DataFolder() + "/QuillonLogCache").value_or(""); }
    void TearDown() override {
        TakeErrors(); // of failed uploads
        GameTest::TearDown();
    }
};
}

TEST_F(HubUploadsTest, RecordsAreSentInOrderAndOneRequestAtATime) {
    // The first record leaves alone at once. The other two are logged while its request is under
    // way, so they wait and share the second one.
    for (auto value : {"1", "2", "3"}) QuillonHubPlugin::UserLog("All", value, "M", R"({"a":1})");
    EXPECT_EQ(ValuesOf(0), Texts{"1"});
    EXPECT_EQ(ValuesOf(1), (Texts{"2", "3"}));
    auto record = json::parse(BodyOf(1))["logs"][0];
    EXPECT_EQ(record["event_payload"], json({{"a", 1}}));
    EXPECT_TRUE(record["timestamp"].is_string());
    Run(0.5f);
    EXPECT_EQ(Count(), 2u);
}

TEST_F(HubUploadsTest, FailedRecordsWaitInAFileForTheNextOnes) {
    server->SetStatusResponse(503);
    QuillonHubPlugin::UserLog("All", "lost?");
    // Records in the file show that the 503 has been handled. Changing the server's answer earlier
    // could let the first request succeed.
    ASSERT_TRUE(RunFramesUntil([] { return !Kept().empty(); }));
    server->SetOkResponse("{}");
    QuillonHubPlugin::UserLog("All", "new");
    EXPECT_EQ(ValuesOf(1), (Texts{"new", "lost?"}));
    EXPECT_EQ(Kept(), "");
}

TEST_F(HubUploadsTest, ManyFailuresAreTriedAgainOnceEveryHalfMinute) {
    GameManager->applicationFocusedAt = {};
    DataManager::Instance().Town = New<TownData>();
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
    // A due retry takes the records out of the file during Update(), so an empty file right
    // afterwards means that they were sent. The 503 then brings them back, and waiting for that
    // lets every step begin with a filled file.
    auto wait = [](double seconds) { // returns true if the records have been sent
        ServerClock->Set(ServerClock->Now() + Seconds(seconds));
        TimerManager::Instance().Update();
        bool hasSent = Kept().empty();
        EXPECT_TRUE(RunFramesUntil([] { return !Kept().empty(); }));
        return hasSent;
    };
    server->SetStatusResponse(503);
    for (auto value : {"1", "2"}) {
        QuillonHubPlugin::UserLog("All", value);
        wait(0);
        EXPECT_FALSE(wait(12));
    }
    // The clock has moved 12 + 12 + 7 = 31 seconds since the first failure, which is past the half
    // minute. Requests 0 and 1 were the direct attempts, so the retry is request 2.
    EXPECT_TRUE(wait(7));
    EXPECT_EQ(ValuesOf(2), (Texts{"2", "1"}));
    // The second failure came at second 12, so a timer of its own would have fired by now, at
    // second 46. The next retry counts from the one at second 31 and is due by second 62.
    EXPECT_FALSE(wait(15)) << "the second failure has no timer of its own";
    EXPECT_TRUE(wait(16));
}

TEST_F(HubUploadsTest, OnlyTheLatestRecordsAreKept) {
    server->SetResponse(""); // the first request stays pending
    // This logs maxKept + 2 records: number 0 goes into the pending request and the others queue
    // up behind it, more than may be kept.
    for (size_t i = 0; i <= QuillonUserLog::maxKept + 1; ++i) QuillonHubPlugin::UserLog("All", std::to_string(i));
    // The request must have arrived before the server goes, so that an open connection breaks.
    ASSERT_TRUE(RunFramesUntil([this] { return Count() == 1; }));
    server.reset(); // breaks the connection
    ASSERT_TRUE(RunFramesUntil([] { return !Kept().empty(); }));
    // With no server this record fails too. It must enter the full file at the cost of another
    // one.
    QuillonHubPlugin::UserLog("All", "last");
    ASSERT_TRUE(RunFramesUntil([] { return Kept().find("last") != std::string::npos; }));
    EXPECT_EQ(json::parse(Kept()).size(), QuillonUserLog::maxKept);
}

TEST_F(HubUploadsTest, AHubWithoutStatisticsGetsNoMoreRecords) {
    server->SetStatusResponse(404);
    QuillonHubPlugin::UserLog("All", "1");
    // Unlike a 503, which leads to another attempt, a 404 switches the setting off, and the second
    // record then causes no request.
    ASSERT_TRUE(RunFramesUntil([] { return !GameConfig::Logging->UserLogToHub; }));
    QuillonHubPlugin::UserLog("All", "2");
    Run(0.5f);
    EXPECT_EQ(Count(), 1u);
}

TEST_F(HubUploadsTest, TheLogsArchiveIsKeptAfterAFailedUpload) {
    QuillonHubMain::Initialize(server->Url(), server->Url());
    GameManager->Account->SetUserID(1000000000000010001);
    // Subtracting the offset makes the local time 14:05:09 in every time zone, as the file name
    // expected below needs.
    LocalClock::Set(Calendar{2024, 3, 3, 14, 5, 9, 0, 0}.ToDateTime() - LocalClock::UtcOffset());
    auto& logs = LoggerManager::Instance();
    logs.log(LoggerLevel::Error, "no wind");
    ASSERT_GT(logs.MakeArchive(), 0);
    int failure = 0;
    server->SetStatusResponse(503);
    QuillonHubWebAPI::UploadLogFile(nullptr, [&](auto result) { failure = int(result->ResultCode); });
    ASSERT_TRUE(RunFramesUntil([&] { return failure == 1009; }));
    EXPECT_NE(BodyOf(0).find("filename=\"1000000000000010001_20240303-140509.zip\""), std::string::npos);
    // The archive can still be read after the failure, and its bytes are the ones that were sent.
    EXPECT_NE(BodyOf(0).find(logs.GetArchiveData().value()), std::string::npos);
    EXPECT_FALSE(logs.IsArchiveBusy()) << "the next upload may start";
}

TEST_F(HubUploadsTest, AReportsPictureIsUploadedFirst) {
    QuillonHubMain::Initialize(server->Url(), server->Url());
    std::string outcome;
    // Joins result code, status code and message, so an error 1005 with the text "too large" reads
    // "1011 1005 too large".
    auto onError = [&](Ref<SystemResult> result) {
        auto hub = As<SystemResultOnQuillonHub>(result);
        outcome = std::to_string(int(hub->ResultCode)) + " " + std::to_string(hub->StatusCode) + " " + hub->Message;
    };
    // Clearing the outcome first keeps the wait from ending on the previous upload's result.
    auto upload = [&](const std::string& body) {
        outcome.clear();
        server->SetOkResponse(body);
        QuillonHubWebAPI::UploadReportFile(
            New<gfx::Image>(2, 2), "7_2024.png", [&](std::string link) { outcome = "link " + link; }, onError);
        RunFramesUntil([&] { return !outcome.empty(); });
        return outcome;
    };
    EXPECT_EQ(upload(R"({"error":1000,"result":{"link":"http://a/b"}})"), "link http://a/b");
    EXPECT_NE(BodyOf(0).find("filename=\"7_2024.png\""), std::string::npos);
    // Without a result the upload still counts as successful, but its link is empty.
    EXPECT_EQ(upload(R"({"error":1000})"), "link ");
    EXPECT_EQ(upload(R"({"error":1005,"result":"too large"})"), "1011 1005 too large");
    // A body that isn't JSON leaves status 0 and an empty message, hence the space at the end.
    EXPECT_EQ(upload("what"), "1011 0 ");
    server->SetOkResponse(R"({"error":1000})");
    QuillonHubWebAPI::SubmitNewReport("5", 2, "rude", "", [&] { outcome = "done"; }, onError);
    ASSERT_TRUE(RunFramesUntil([&] { return outcome == "done"; }));
    // The four uploads above were requests 0 to 3, so the report is request 4.
    auto report = json::parse(BodyOf(4));
    EXPECT_EQ(report["reason_id"], 2);
    EXPECT_FALSE(report.contains("report_data")) << "there is no picture";
}

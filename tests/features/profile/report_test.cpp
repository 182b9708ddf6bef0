/*
 * Reports a player's words or picture through the report screen and checks what arrives at the
 * hub, which a recording server plays here. The hub requests go over HTTP to that server, while
 * the player's profile comes from the sample responses. Tests open the screen with a static
 * OpenFor function, call Open to let the profile arrive, submit, and then run frames until a
 * request is recorded or the screen has closed.
 */
#include "core/config/game_config.h"
#include "engine/render/image.h"
#include "features/profile/report_widget.h"
#include "foundation/files/file_util.h"
#include "platform/hub/quillon_hub_main.h"
#include "protocol/avatar.h"
#include "recording_server.h"
#include "screen_test.h"
#include "step_until.h"
#include <nlohmann/json.hpp>

namespace {
struct ReportTest : ScreenTest {
    RecordingServer hub;

    ReportTest() {
        QuillonHubMain::Initialize(hub.Url(), hub.Url());
        Sample::RespondTo<Orvo::AvatarPreviewReq>([](auto& request) {
            auto ack = New<Orvo::AvatarPreviewAck>();
            ack->Result = request.AvatarId == 7 ? Orvo::PreviewResult::Success : Orvo::PreviewResult::BadAvatarId;
            // The preview is filled in even for unknown players, so the screen has to go by the
            // result and not by whether a preview is there.
            ack->Preview = New<Orvo::AvatarPreview>();
            ack->Preview->Nickname = "Bo";
            return ack;
        });
    }
    static Ptr<ReportWidget> Screen() { return WidgetManager::Instance().Get<ReportWidget>(); }
    // Doesn't create the screen: it lets one that was just requested appear and then delivers the
    // profile.
    static void Open() {
        Run(0.6f);
        DeliverResponses();
    }
    nlohmann::json Sent(size_t request) {
        // `request` counts from zero. If it doesn't arrive in time, the expectation fails and at()
        // throws instead of reading past the end.
        EXPECT_TRUE(RunFramesUntil([&] { return hub.Requests().size() > request; }));
        return nlohmann::json::parse(RecordingServer::BodyOf(hub.Requests().at(request)));
    }
};
}

TEST_F(ReportTest, WordsAreReportedOnceAndUnchanged) {
    hub.SetOkResponse(R"({"error":1000})");
    ReportWidget::OpenForText(7, "rude");
    Open();
    EXPECT_EQ(TextOf(Screen()->Find("Child/Who")), "Bo");
    EXPECT_FALSE(Screen()->Find("Child/Buttons/Attach")->ActiveSelf());
    Screen()->OnClickSubmit();
    // The second click comes while the first report is under way and must not send another, as the
    // count of requests below confirms.
    Screen()->OnClickSubmit();
    auto report = Sent(0);
    EXPECT_EQ(report["reason_id"], 3);
    EXPECT_EQ(report["reported_user_id"], "7");
    EXPECT_EQ(report["report_data"], "rude");
    ASSERT_TRUE(RunFramesUntil([] { return !Screen(); })) << "it closes with the hub's response";
    EXPECT_EQ(hub.Requests().size(), 1u);

    hub.SetResponse(""); // stays pending
    // Keeps the wait for the missing response down to one second, after which the screen must
    // close by itself.
    GameConfig::Network->EngineWebRequestTimeOuInSec = 1;
    ReportWidget::OpenForText(7, "rude");
    Open();
    Screen()->OnClickSubmit();
    EXPECT_TRUE(RunFramesUntil([] { return !Screen(); })) << "its close button is covered while it waits";
    TakeErrors();
}

TEST_F(ReportTest, APictureIsUploadedFirst) {
    // One response serves both requests: the upload takes the link from it, and the report that
    // follows sends that link as its data.
    hub.SetOkResponse(R"({"error":1000,"result":{"link":"http://a/b"}})");
    ReportWidget::OpenForPicture(7, New<gfx::Image>(2, 2));
    Open();
    Screen()->OnClickSubmit();
    ASSERT_TRUE(RunFramesUntil([&] { return hub.Requests().size() == 2; }));
    EXPECT_NE(RecordingServer::BodyOf(hub.Requests()[0]).find("filename=\"7_"), std::string::npos);
    EXPECT_EQ(Sent(1)["report_data"], "http://a/b");
}

TEST_F(ReportTest, OnlyPicturesCanBeAttached) {
    ReportWidget::OpenForPicture(7, /*picture=*/nullptr);
    Open();
    const std::string file = Application::DataFolder() + "/chosen.png";
    // The text is refused, so Attach must still be there when the second round begins. The real
    // picture is then accepted, which hides the button.
    for (auto& bytes : {std::string("a letter"), gfx::EncodePng(*New<gfx::Image>(2, 2))}) {
        EXPECT_TRUE(Screen()->Find("Child/Buttons/Attach")->ActiveSelf());
        FileUtil::CreateFile(file, bytes);
        Screen()->OnSuccess(file);
    }
    EXPECT_FALSE(Screen()->Find("Child/Buttons/Attach")->ActiveSelf());
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_BadPicture");
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(ReportTest, OnlyTheReportedPlayersProfileCounts) {
    ReportWidget::OpenForText(8, "rude");
    Run(0.6f);
    // The screen is about player 8, so news of player 7 must neither fill nor close it.
    Screen()->FetchData(7); // requested by another screen
    EXPECT_TRUE(Screen()->IsExpanded());
    DeliverResponses(); // there is no player 8
    Run(0.6f);
    EXPECT_FALSE(Screen());
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_UnknownUser");
}

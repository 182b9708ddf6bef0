// The phone's answers, and the connection to the notice server.
#include "core/game/game_manager.h"
#include "engine/app/restart.h"
#include "engine/device/device_info.h"
#include "engine/object/component_type.h"
#include "engine/time/local_clock.h"
#include "foundation/files/file_util.h"
#include "foundation/socket/net_socket.h"
#include "platform/native/device_info_util.h"
#include "platform/native/google_play_service_helper.h"
#include "platform/native/notice_net_client.h"
#include "platform/native/t_native_calls.h"
#include "platform/platform_test.h"
#include "platform/publisher/publisher_settings.h"
#include "state/session/account_info.h"
#include "state/session/connection_info.h"
#include "ui/framework/widget_manager.h"
#include <sys/wait.h>
#include <unistd.h>

namespace native {
using namespace std::string_literals;

// Stands in for the game's objects that receive a chosen photo. SelectPhoto gets just the object,
// and the answer comes through the two methods listed in COMPONENT below.
struct PhotoReceiver final : Component {
    std::string outcome;
    // Keeps the content, not the path, so a test sees that the file was readable when the answer
    // came; "?" means that it wasn't.
    void OnSuccess(std::string file) { outcome = FileUtil::GetFileBuffer(file).value_or("?"); }
    void OnError(std::string reason) { outcome = "error " + reason; }
};
COMPONENT(PhotoReceiver, Component, (), (OnSuccess, OnError))

using NativeTest = PlatformTest;

// Fixture with a notice server inside the test. The client finds it through deployment.ini, and
// the tests exchange raw frames with it.
class NoticeTest : public PlatformTest {
protected:
    Ref<ServerSocket> server = New<ServerSocket>();
    Ref<AcceptSocket> client;
    Texts frames; // received by the server

    NoticeTest() {
        server->OnAccepted = [this](Ref<AcceptSocket> socket) {
            client = socket;
            // Set while the connection is being accepted, so the first frame is caught. A
            // reconnection replaces client and gets the same handler.
            client->OnReceived = [this](std::string frame) { frames.push_back(frame); };
        };
        // Port 0 lets the system choose a free port. It is known only after this call, so the file
        // has to be written later.
        server->Listen(0);
        FileUtil::CreateFile(Application::DataFolder() + "/deployment.ini",
            "NoticeServerIp=localhost\nNoticeServerPort=" + std::to_string(server->Port()));
        LocalClock::Set(DateTime() + Minutes(1000));
    }
    // Returns the first waiting frame and drops any others, or gives "" if none arrives in time.
    std::string NextFrame() {
        return RunFramesUntil([this] { return !frames.empty(); }) ? std::exchange(frames, {}).at(0) : "";
    }
    // Needs an accepted connection, so tests wait for a first frame before they call this.
    std::string ResponseTo(const std::string& frame) {
        client->Send(frame);
        return NextFrame();
    }
};

TEST_F(NativeTest, ThePlayerCanRefuseThePermissionsThatTheGameNeeds) {
    DeviceAnswers->Set("permissions", "storage", "0");
    DeviceAnswers->Set("failures", "permission", "refused");
    TNativeCalls::RequestStoragePermission();
    RunFrames(2);
    EXPECT_FALSE(TNativeCalls::CheckStoragePermission());
    DeviceAnswers->Set("failures", "permission", "");
    TNativeCalls::RequestStoragePermission();
    EXPECT_FALSE(TNativeCalls::CheckStoragePermission()) << "the player hasn't answered yet";
    RunFrames(2);
    EXPECT_TRUE(TNativeCalls::CheckStoragePermission());
}

TEST_F(NativeTest, FilesInTheDataFolderSetTheDeviceAndTheDeployment) {
    FileUtil::CreateFile(
        Application::DataFolder() + "/device.ini", "[account]\ngoogle=g\n[device]\nmodel=X\nnotch=vivo");
    FileUtil::CreateFile(Application::DataFolder() + "/deployment.ini", "[ZentroSettings]\nwechatEnabled=1");
    // Without this, settings read earlier would stay in force and the two new files would have no
    // effect.
    EndGame(); // the files are read once per game
    EXPECT_EQ(GooglePlayServiceHelper::GetGoogleAccountId(), "g");
    EXPECT_EQ(DeviceInfoUtil::GetModel(), "X");
    EXPECT_EQ(DeviceInfoUtil::GetDeviceID(), ThisDevice->id) << "the file has none";
    EXPECT_TRUE(ZentroAdapter::hasNotchInVivo() && !ZentroAdapter::hasNotchInOppo());
    // A section of the file reaches only the settings it names, and keys it leaves out, such as
    // environment, keep their value.
    EXPECT_TRUE(ZentroSettings->IsOn("wechatEnabled") && !SettingsMenu->IsOn("wechatEnabled"));
    EXPECT_EQ(ZentroSettings->Get("environment"), "sandbox");
}

TEST_F(NativeTest, APhotoArrivesInALaterFrame) {
    auto receiver = SceneObject::Create("Selector")->Add<PhotoReceiver>();
    std::string album = Application::DataFolder() + "/album.png";
    // The outcome must still be empty when SelectPhoto returns, since a caller may not be ready
    // for an answer during the call.
    auto select = [&] {
        receiver->outcome.clear();
        TNativeCalls::SelectPhoto(receiver->object, Application::DataFolder() + "/chosen.png");
        EXPECT_EQ(receiver->outcome, "");
        RunFrames(2);
        return receiver->outcome;
    };
    DeviceAnswers->Set("device", "photo", album);
    // The album's file doesn't exist yet, which is reported as an error and not as an empty photo.
    EXPECT_EQ(select(), "error no picture");
    FileUtil::CreateFile(album, "a cat");
    EXPECT_EQ(select(), "a cat");
    DeviceAnswers->Set("failures", "photo", "closed");
    EXPECT_EQ(select(), "error closed");
}

TEST_F(NativeTest, TheDesktopsDialogChoosesAPhotoAndIsClosedWithTheGame) {
    auto first = SceneObject::Create("Selector")->Add<PhotoReceiver>();
    auto second = SceneObject::Create("Report")->Add<PhotoReceiver>();
    // Quotes, a line break and a character outside ASCII check that the path comes through from
    // the dialog's output unchanged.
    const std::string programs = Application::DataFolder() + "/", photo = programs + "a 'cat'\n猫.png";
    FileUtil::CreateFile(photo, "a cat");
    auto select = [&](auto receiver, const std::string& program, const std::string& script) {
        FileUtil::CreateFile(programs + program, "#!/bin/sh\n" + script);
        std::filesystem::permissions(programs + program, std::filesystem::perms::owner_all);
        TNativeCalls::SelectPhoto(receiver->object, "");
    };
    const std::string path = std::getenv("PATH");
    // Only programs written by this test can be found now, so the machine's own dialogs never
    // open. The scripts therefore call sleep by its full path.
    setenv("PATH", programs.c_str(), 1);
    ThisDevice->hasWindow = true;
    TNativeCalls::SelectPhoto(first->object, "");
    EXPECT_TRUE(RunFramesUntil([&] { return first->outcome == "error no picture"; }));
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_NoFileChooser");
    EXPECT_EQ(TakeErrors(), Texts{"The screen has no anchor for Floating Message"}) << "there is no screen here";

    first->outcome.clear();
    // With exec, sleep takes the shell's place, so ending the dialog's process leaves no sleeping
    // child behind.
    select(first, "kdialog", "exec /bin/sleep 600");
    RunFrames(2);
    EXPECT_EQ(first->outcome, "");
    // The line break that echo adds must be removed from the answer, while the one inside the name
    // has to stay.
    select(second, "zenity", "echo \"" + photo + "\"");
    EXPECT_TRUE(RunFramesUntil([&] { return !first->outcome.empty() && !second->outcome.empty(); }));
    EXPECT_EQ(first->outcome, "error no picture") << "another dialog has replaced it";
    EXPECT_EQ(second->outcome, "a cat");

    select(first, "zenity", "exec /bin/sleep 600");
    setenv("PATH", path.c_str(), 1);
    EndGame();
    // -1 means that there is no child at all; 0 would be one still running, and a process number
    // one that nobody had waited for.
    EXPECT_EQ(waitpid(-1, nullptr, WNOHANG), -1) << "the dialog's program must have ended";
}

TEST_F(NoticeTest, NoticesAreAcknowledgedAndCountedAgainInANewSession) {
    GameManager->Account->SetUserID(1000000000000010001);
    GameManager->Connection->GlobalSessionKey = 5;
    NoticeNetClient::Start();
    NoticeNetClient::Connect();
    // The s suffix keeps the zero bytes, at which a plain C string would end.
    ASSERT_EQ(NextFrame(), "\2\0\0\0\0"s);
    const std::string login = "\x7b\xaf\xf6\x54\x2c\0"s + R"({"playerId":1000000000000010001,"token":"5"})";
    EXPECT_EQ(ResponseTo("\3\1\0s\1\0t"s), "\0\xff\xff\xff\xff\0\0\0\0"s + login);
    // The 7 in the server's message comes back in the acknowledgement. Nothing handles the message
    // itself, which gives the error below.
    EXPECT_EQ(ResponseTo("\0\0\0\0\0\7\0\0\0\1\0\0\0\2\0{}"s), "\1\7\0\0\0"s);
    EXPECT_EQ(TakeErrors(), Texts{"通知服务器找不到对应消息 : 1"});

    client->Close();
    // Lets enough time pass for the client to connect again by itself.
    Run(6);
    ASSERT_EQ(NextFrame(), "\2\1\0s\1\0t"s) << "it reconnects with its session";
    // In the same session the login now carries the 7 and 1 of the last message. The new session n
    // below starts again with the values of the first login.
    EXPECT_EQ(ResponseTo("\3\1\0s\1\0t"s), "\0\7\0\0\0\1\0\0\0"s + login);
    EXPECT_EQ(ResponseTo("\3\1\0n\1\0t"s), "\0\xff\xff\xff\xff\0\0\0\0"s + login);
}

TEST_F(NoticeTest, ARejectedLoginEndsTheConnection) {
    NoticeNetClient::Start();
    NoticeNetClient::Connect();
    ASSERT_NE(NextFrame(), "");
    // This frame must neither end the connection nor spoil the next one, which is still
    // acknowledged.
    client->Send("\0\0"s); // an incomplete frame
    EXPECT_EQ(ResponseTo("\0\0\0\0\0\0\0\0\0\xa9\x33\xf2\x54\x0b\0{\"error\":3}"s), "\1\0\0\0\0"s);
    EXPECT_TRUE(RunFramesUntil([this] { return client->State() == SocketState::None; }));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(NativeTest, ARestartEndsTheProgramAndRunsItAgain) {
    constexpr int notRunAgain = 7;
    pid_t child = fork();
    if (child == 0) {
        // The program only lists its tests, and the filter matches none, so the second run ends
        // quickly with 0.
        std::string name = "tests", list = "--gtest_list_tests", none = "--gtest_filter=none";
        char* words[] = {name.data(), list.data(), none.data(), nullptr};
        CurrentActivity::RestartApp();
        if (Application::Quitting()) Restart::IfRequested(words);
        // Reached only if the program was not run again. _exit skips the exit handlers that the
        // child shares with the test's own process.
        _exit(notRunAgain);
    }
    // Starts at a value other than 0, so a failed waitpid can't look like success.
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
}
}

#include "platform/native/current_activity.h"
#include "engine/app/application.h"
#include "engine/app/restart.h"
#include "engine/device/device_info.h"
#include "engine/input/input.h"
#include "engine/rx/main_thread.h"
#include "foundation/files/file_util.h"
#include "platform/native/device_answers.h"
#include "platform/native/file_chooser.h"
#include "ui/framework/widget_manager.h"
#include <unistd.h>

// Copies the photo to `path`. Returns the error, or an empty string on success.
static std::string StorePhoto(const std::string& path) {
    std::string failure = DeviceAnswers->Failure("photo"), photo = DeviceAnswers->Get("device", "photo");
    if (!failure.empty()) return failure;
    if (!FileUtil::GetFileBuffer(photo)) return "no picture";
    try {
        FileUtil::CopyFile(photo, path, /*overwrite=*/true);
        return "";
    } catch (const std::exception& e) {
        return e.what();
    }
}

// Responds in a later frame, because a phone would first show its own page over the game.
static void AnswerWithPhoto(const char* page, Ptr<SceneObject> receiver, const std::string& path) {
    DeviceAnswers->ReportCall(page, path);
    MainThread::Post([=] {
        std::string problem = StorePhoto(path);
        if (!receiver) return;
        if (problem.empty())
            receiver->Send("OnSuccess", path);
        else
            receiver->Send("OnError", problem);
    });
}

// Returns true for a computer, which has neither a camera nor a gallery, unless its settings define a photo.
static bool IsComputer() {
    return ThisDevice->hasWindow && DeviceAnswers->Get("device", "photo").empty() &&
           DeviceAnswers->Failure("photo").empty();
}

namespace CurrentActivity {
void SharePhoto(const std::string& path, const std::string& message) {
    DeviceAnswers->ReportCall("SharePhoto", path, message);
    // Opens the photo instead, because a computer has no page for sharing. If possible, this is the copy in the player's
    // pictures, because the other file is deleted when the game starts again.
    std::string kept = GetScreenshotsPath() + "/" + FileUtil::GetFileName(path);
    Application::OpenFile(FileUtil::FileExist(kept) ? kept : path);
}

void ShareText(const std::string& message) { DeviceAnswers->ReportCall("ShareText", message); }

void CopyToClipboard(const std::string& text) { Input->clipboard = text; }

void TakePhoto(Ptr<SceneObject> receiver, const std::string& path) {
    if (IsComputer()) WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NoCamera");
    AnswerWithPhoto("TakePhoto", receiver, path);
}

void SelectPhoto(Ptr<SceneObject> receiver, const std::string& path) {
    IsComputer() ? FileChooser::Open(receiver) : AnswerWithPhoto("SelectPhoto", receiver, path);
}

bool CheckStoragePermission() { return DeviceAnswers->Allows("storage"); }

void RequestStoragePermission() {
    MainThread::Post([] {
        if (DeviceAnswers->Failure("permission").empty()) DeviceAnswers->Set("permissions", "storage", "1");
    });
}

bool HasFileAccessError(const std::string& path) { return ::access(path.c_str(), R_OK) != 0; }

std::string GetScreenshotsPath() {
    return DeviceAnswers->Get("device", "screenshots", Application::PicturesFolder() + "/Hollowmere");
}

void ScannerScanFile(const std::string& path) { DeviceAnswers->ReportCall("ScannerScanFile", path); }

bool EnablePushNotification() { return DeviceAnswers->Allows("notifications"); }

void OpenSettingUI() { DeviceAnswers->ReportCall("OpenSettingUI"); }

std::string GetMessengerPSID() { return DeviceAnswers->Get("account", "messenger"); }

bool hasNotchInOppo() { return DeviceAnswers->Get("device", "notch") == "oppo"; }

bool hasNotchInVivo() { return DeviceAnswers->Get("device", "notch") == "vivo"; }

void RestartApp() { Restart::Request(); }
}

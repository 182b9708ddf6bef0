#include "platform/native/t_native_calls.h"
#include "engine/app/application.h"
#include "engine/device/device_info.h"
#include "engine/input/input.h"
#include "engine/rx/main_thread.h"
#include "foundation/file_util.h"
#include "platform/native/device_answers.h"
#include <unistd.h>

// The phone shows a page of its own over the game, and answers when the player has left it.
static void BringPhoto(const char* page, Ptr<SceneObject> receiver, const std::string& path) {
    DeviceAnswers->Hear(page, path);
    MainThread::Post([=] {
        std::string problem = DeviceAnswers->Failure("photo"), photo = DeviceAnswers->Get("device", "photo");
        if (problem.empty() && photo.empty()) problem = "no picture";
        try {
            if (problem.empty()) FileUtil::CopyFile(photo, path, true);
        } catch (const std::exception& e) {
            problem = e.what();
        }
        if (receiver) problem.empty() ? receiver->Send("OnSuccess", path) : receiver->Send("OnError", problem);
    });
}

namespace TNativeCalls {
int CheckNetworkAvailable() {
    switch (ThisDevice->network()) {
    case Reachability::LocalNetwork: return 1;
    case Reachability::CarrierData: return 2;
    default: return 0;
    }
}

void SharePhoto(const std::string& path, const std::string& message) {
    DeviceAnswers->Hear("SharePhoto", path + " " + message);
}

void ShareMessage(const std::string& message) { DeviceAnswers->Hear("ShareText", message); }

void CopyToClipboard(const std::string& text) { Input->clipboard = text; }

void TakePhoto(Ptr<SceneObject> receiver, const std::string& path) { BringPhoto("TakePhoto", receiver, path); }

void SelectPhoto(Ptr<SceneObject> receiver, const std::string& path) { BringPhoto("SelectPhoto", receiver, path); }

bool CheckStoragePermission() { return DeviceAnswers->Allows("storage"); }

void RequestStoragePermission() {
    if (DeviceAnswers->Failure("permission").empty()) DeviceAnswers->Set("permissions", "storage", "1");
}

bool HasFileAccessError(const std::string& path) { return ::access(path.c_str(), R_OK) != 0; }

bool EnablePushNotification() { return DeviceAnswers->Allows("notifications"); }

void OpenDeviceSettingUI() { DeviceAnswers->Hear("OpenSettingUI"); }

std::string GetMessengerPSID() { return DeviceAnswers->Get("account", "messenger"); }

void RestartApp() { Application::Quit(); } // a desktop's player starts it again
}

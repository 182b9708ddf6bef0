#pragma once
#include "engine/object/scene_object.h"
#include <string>

// The game's own program on the phone, by its own names. On a desktop assets/device.ini says what it answers, and
// DeviceAnswers->heard tells of the pages that it would show.
namespace CurrentActivity {
void SharePhoto(const std::string& path, const std::string& message);
void ShareText(const std::string& message);
void CopyToClipboard(const std::string& text);

// A picture of the camera or of the gallery. In a later frame the object gets the message OnSuccess with the file, or
// OnError with a reason.
void TakePhoto(Ptr<SceneObject> receiver, const std::string& path);
void SelectPhoto(Ptr<SceneObject> receiver, const std::string& path);

bool CheckStoragePermission();
inline bool CheckPermission() { return CheckStoragePermission(); }
void RequestStoragePermission(); // the player takes his time, and may refuse: check again
bool HasFileAccessError(const std::string& path);
std::string GetScreenshotsPath();
void ScannerScanFile(const std::string& path); // the gallery shows it from now on

bool EnablePushNotification(); // the phone lets the game notify
void OpenSettingUI();
std::string GetMessengerPSID(); // the player's page in the messenger
bool hasNotchInOppo();
bool hasNotchInVivo();
void RestartApp();
}

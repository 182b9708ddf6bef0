#pragma once
#include "engine/object/scene_object.h"
#include <string>

// The functions of the Android activity that the game runs in. On a desktop, assets/device.ini defines what they
// return, and DeviceAnswers->onCall is notified of what a phone would show.
namespace CurrentActivity {
void SharePhoto(const std::string& path, const std::string& message);
void ShareText(const std::string& message);
void CopyToClipboard(const std::string& text);

// These get an image from the camera or from the gallery. In a later frame, the receiver is sent OnSuccess with the
// file, or OnError with a reason.
void TakePhoto(Ptr<SceneObject> receiver, const std::string& path);
void SelectPhoto(Ptr<SceneObject> receiver, const std::string& path);

bool CheckStoragePermission();
inline bool CheckPermission() { return CheckStoragePermission(); }
void RequestStoragePermission(); // the player may refuse or take a while, so check again later
bool HasFileAccessError(const std::string& path);
std::string GetScreenshotsPath();
void ScannerScanFile(const std::string& path); // makes the gallery show the file

bool EnablePushNotification(); // true if the phone allows notifications
void OpenSettingUI();
std::string GetMessengerPSID(); // the player's ID in the messenger
bool hasNotchInOppo();
bool hasNotchInVivo();
void RestartApp();
}

#pragma once
#include "engine/object/scene_object.h"
#include <string>

// What the game asks of the phone that it runs on. On a desktop assets/device.ini answers.
namespace TNativeCalls {
int CheckNetworkAvailable(); // 0 there is none, 1 a local network, 2 the carrier's

void SharePhoto(const std::string& path, const std::string& message);
void ShareMessage(const std::string& message);
void CopyToClipboard(const std::string& text);

// A picture of the camera or of the gallery. The object gets the message OnSuccess with the file, or OnError with a reason.
void TakePhoto(Ptr<SceneObject> receiver, const std::string& path);
void SelectPhoto(Ptr<SceneObject> receiver, const std::string& path);
inline bool CheckCameraPermission() { return true; } // the phone asks when it comes to it
inline bool CheckPhotoLibraryPermission() { return true; }

bool CheckStoragePermission();
void RequestStoragePermission(); // the player may refuse: check again
bool HasFileAccessError(const std::string& path);
bool EnablePushNotification(); // the phone lets the game notify
void OpenDeviceSettingUI();
std::string GetMessengerPSID(); // the player's page in the messenger
inline bool CanOpenUrl(const std::string& /*url*/) { return false; }
void RestartApp();
}

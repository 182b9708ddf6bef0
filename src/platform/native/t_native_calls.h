#pragma once
#include "platform/native/current_activity.h"

// The functions of the phone that the game uses.
namespace TNativeCalls {
int CheckNetworkAvailable(); // 0: none, 1: a local network, 2: the carrier's network

using CurrentActivity::CheckStoragePermission;
using CurrentActivity::CopyToClipboard;
using CurrentActivity::EnablePushNotification;
using CurrentActivity::GetMessengerPSID;
using CurrentActivity::HasFileAccessError;
using CurrentActivity::RequestStoragePermission;
using CurrentActivity::RestartApp;
using CurrentActivity::SelectPhoto;
using CurrentActivity::SharePhoto;
using CurrentActivity::TakePhoto;
inline void ShareMessage(const std::string& message) { CurrentActivity::ShareText(message); }
inline void OpenDeviceSettingUI() { CurrentActivity::OpenSettingUI(); }

// These two return true, because this platform requests the permissions when they are needed.
inline bool CheckCameraPermission(const std::string& /*messageForDenial*/, const std::string& /*okay*/) { return true; }
inline bool CheckPhotoLibraryPermission(const std::string& /*messageForDenial*/, const std::string& /*okay*/) {
    return true;
}
inline bool CanOpenUrl(const std::string& /*url*/) { return false; }
}

#pragma once
#include "engine/device/device_info.h"
#include "platform/native/device_answers.h"

// Information about the phone: from assets/device.ini or, if it isn't there, from this machine.
namespace DeviceInfoUtil {
inline std::string GetDeviceID() { return DeviceAnswers->Get("device", "id", ThisDevice->id); }
inline std::string GetManufacturer() { return DeviceAnswers->Get("device", "manufacturer", ThisDevice->maker); }
inline std::string GetModel() { return DeviceAnswers->Get("device", "model", ThisDevice->model); }
inline std::string GetSystemOS() { return "android"; } // even on a desktop, so that the hub takes it for a phone
inline std::string GetSystemVersion() {
    return DeviceAnswers->Get("device", "systemVersion", ThisDevice->systemVersion);
}
inline std::string GetLineNumber() { return DeviceAnswers->Get("device", "lineNumber"); }

// This platform keeps no settings for the game.
inline std::string GetUserSettingString(const std::string& /*key*/, std::string def) { return def; }
inline bool GetUserSettingBool(const std::string& /*key*/, bool def) { return def; }
inline int GetUserSettingInt(const std::string& /*key*/, int def) { return def; }
inline void SetUserSettingString(const std::string& /*key*/, const std::string& /*value*/) {}
inline void SetUserSettingBool(const std::string& /*key*/, bool /*value*/) {}
inline void SetUserSettingInt(const std::string& /*key*/, int /*value*/) {}
}

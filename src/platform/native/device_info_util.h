#pragma once
#include "engine/device/device_info.h"

// What the hub is told of the device.
namespace DeviceInfoUtil {
inline std::string GetModel() { return ThisDevice->model; }
inline std::string GetSystemOS() { return "android"; } // the hub knows this client by no other
inline std::string GetSystemVersion() { return ThisDevice->systemVersion; }
}

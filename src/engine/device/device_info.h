#pragma once
#include "engine/object/per_game.h"
#include <string>

// What the device says about itself.
struct DeviceInfo final : Obj {
    DeviceInfo();
    std::string operatingSystem, model; // "Linux 6.1.0", "ThinkPad X1"
    std::string graphics;               // the card; as the shader level unknown until there is a window or a target
    int shaderLevel = 0;                // 40: OpenGL 3.3; 50: from 4.3 on
};
inline PerGame<DeviceInfo> ThisDevice;

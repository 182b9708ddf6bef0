#pragma once
#include "engine/object/fn.h"
#include "engine/object/per_game.h"
#include <string>

enum class DeviceType { Unknown, Handheld, Console, Desktop };
enum class Reachability { None, CarrierData, LocalNetwork }; // how servers can be reached

// Information about the device. Tests can change all of it. For the screen, see engine/render/screen.h
struct DeviceInfo final : Obj {
    DeviceInfo();
    std::string id;                             // the same in every run, because it is stored in the data folder
    std::string operatingSystem, systemVersion; // such as "Linux 6.1.0", "12"
    std::string maker, model, processor;        // such as "Lenovo", "ThinkPad X1"
    std::string language;                       // such as "zh-CN", or without a country: "zh"
    DeviceType type = DeviceType::Desktop;
    int memory, processors, processorSpeed; // MB, cores, MHz
    Fn<float()> battery;                    // 0 to 1; -1: no battery
    Fn<Reachability()> network;             // how servers can currently be reached
    // The graphics card and the shader level are unknown until a gfx::Device exists.
    std::string graphics;
    int shaderLevel = 0;    // 50: OpenGL 4.3 or later; 40: an older version, or OpenGL ES
    bool hasWindow = false; // the player can see the game on the desktop
};
inline PerGame<DeviceInfo> ThisDevice;

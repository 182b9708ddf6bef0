#pragma once
#include "engine/object/fn.h"
#include "engine/object/per_game.h"
#include <string>

enum class DeviceType { Unknown, Handheld, Console, Desktop };
enum class Reachability { None, CarrierData, LocalNetwork }; // the way to the servers

// What the device says about itself. Tests set what they like. The screen stands in engine/render/screen.h
struct DeviceInfo final : Obj {
    DeviceInfo();
    std::string id;                             // the same at every start: it lies in the data folder
    std::string operatingSystem, systemVersion; // "Linux 6.1.0", "12"
    std::string maker, model, processor;        // "Lenovo", "ThinkPad X1"
    std::string language;                       // "zh-CN", or without a country: "zh"
    DeviceType type = DeviceType::Desktop;
    int memory, processors, processorSpeed; // MB, cores, MHz
    Fn<float()> battery;                    // 0 to 1; -1: it has none
    Fn<Reachability()> network;             // as it is now
    std::string graphics;                   // the card; as the shader level unknown until there is a window or a target
    int shaderLevel = 0;                    // 40: OpenGL 3.3 or ES; 50: OpenGL from 4.3 on
    bool hasWindow = false;                 // the player sees the game on his desktop
};
inline PerGame<DeviceInfo> ThisDevice;

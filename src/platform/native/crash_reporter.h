#pragma once
#include "engine/object/per_game.h"
#include <map>
#include <string>

// What would go with the report of a crash. A desktop has no service that takes such reports.
struct CrashReport final : Obj {
    void AddSceneData(const std::string& key, std::string value) { sceneData[key] = std::move(value); }
    std::map<std::string, std::string> sceneData;
};
inline PerGame<CrashReport> CrashReporter;

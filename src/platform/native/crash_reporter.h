#pragma once
#include "engine/app/log.h"
#include "engine/object/per_game.h"
#include <map>
#include <optional>
#include <string>

// What would go with the report of a crash. A desktop has no service that takes such reports.
struct CrashReport final : Obj {
    void AddSceneData(const std::string& key, std::string value) { sceneData[key] = std::move(value); }
    std::map<std::string, std::string> sceneData;
    std::string userId;
    bool catchesExceptions = false;
    std::optional<LogType> autoReportLevel; // lines of the log from this kind upward would be reported
};
inline PerGame<CrashReport> CrashReporter;

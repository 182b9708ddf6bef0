#pragma once
#include "engine/app/log.h"
#include "engine/object/per_game.h"
#include <map>
#include <optional>
#include <string>

// What a crash report would contain. A desktop has no service that receives such reports.
struct CrashReport final : Obj {
    void AddSceneData(const std::string& key, std::string value) { sceneData[key] = std::move(value); }
    std::map<std::string, std::string> sceneData;
    std::string userId;
    bool catchesExceptions = false;
    std::optional<LogType> autoReportLevel; // log lines of this type, or more severe ones, would be reported
};
inline PerGame<CrashReport> CrashReporter;

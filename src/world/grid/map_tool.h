// Data of the tool that edits the town's maps: its latest messages, and the paths of its files.
#pragma once
#include "engine/object/date_time.h"
#include "engine/object/per_game.h"
#include "foundation/log/console_buffer.h"
#include <string>

struct LogMessage {
    DateTime when; // local time
    std::string text;
};

struct MapToolLogs final : Obj {
    ConsoleBuffer<LogMessage> Buffer{3};
    void Log(const std::string& message);
    // The colour is stored as part of the text, so whatever shows the message must understand
    // these tags.
    void LogWarning(const std::string& message) { Log("[FFCC33]" + message + "[-]"); }
    void LogError(const std::string& message) { Log("[FF0000]" + message + "[-]"); }
};
inline PerGame<MapToolLogs> MapToolLogger;

namespace MapToolConfig {
// The same as MapFiles::LongestSide, the longest side that a map file may have.
inline constexpr int GridTextureWidth = 256, GridTextureHeight = 256;
inline constexpr int MaxMaterialUndoAction = 100, MaxRegionUndoAction = 100;
inline constexpr char DataPath[] = "ABs/GameData/Maps";
// Map 1 becomes Map01.Mat.bytes. MapFiles::Read builds the same name, so the two must change
// together.
inline constexpr char FilenameMaterial[] = "Map{0:00}.Mat.bytes";
// The layers that MapFiles can do without, in the order of its fields.
inline constexpr const char* FilenameRegions[] = {
    "Map{0:00}.Walkable.bytes", "Map{0:00}.Estate.bytes", "Map{0:00}.Estate2.bytes", "Map{0:00}.Droppable.bytes"};
std::string GetFilePath(const std::string& nameFormat, int mapNumber);
}

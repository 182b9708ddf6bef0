/*
 * Stamps the map tool's messages with local time, and builds the paths of its files from a name
 * pattern and a map number.
 */
#include "world/grid/map_tool.h"
#include "engine/assets/assets.h"
#include "engine/time/local_clock.h"
#include "foundation/text/format.h"

void MapToolLogs::Log(const std::string& message) {
    Buffer.Add({LocalClock::Now() + LocalClock::UtcOffset(), message});
}

std::string MapToolConfig::GetFilePath(const std::string& nameFormat, int mapNumber) {
    return Assets::Path(DataPath + std::string("/") + Format(nameFormat, mapNumber));
}

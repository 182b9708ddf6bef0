/*
 * Loads the layers of one town map and checks each before handing it over. A problem ends the
 * whole read with an exception that names the file, so callers never get half a map. Only the
 * materials must exist; another layer that is absent becomes null.
 */
#include "world/grid/map_files.h"
#include "core/config/system_result.h"
#include "core/resources/resource_helper.h"
#include "foundation/files/thrift_serializer.h"
#include "foundation/text/format.h"
#include "protocol/town.h"

[[noreturn]] static void RefuseMapFile(const std::string& file, const std::string& why) {
    throw SystemResultException(SystemResult::New(SystemResultCode::Data_PreloadException)->SetLog(file + why));
}

static bool HoldsAllCells(const CData::GridByteData& grid) {
    return grid.Data && grid.Data.size() >= size_t(grid.Width * grid.Height);
}

static bool HoldsAllCells(const CData::GridBitData& grid) {
    // Each row starts at a new 32-bit word, so a width of 33 needs (33 + 31) / 32 = 2 words.
    return grid.Data && grid.DataWidth == (grid.Width + 31) / 32 &&
           grid.Data.size() >= size_t(grid.DataWidth * grid.Height);
}

template<class T> static Ref<T> ReadMapFile(int mapType, const char* layer, bool required) {
    std::string name = Format("Maps/Map{0:00}.{1}.bytes", mapType, layer);
    auto file = ResourceHelper::Load<TextAsset>(E_BUNDLE_TYPE::GameData, -1, name);
    if (!file && required) RefuseMapFile(name, " is missing");
    if (!file) return nullptr;

    Ref<T> grid;
    try {
        grid = ProtocolSerializerFactory::Create().Deserialize<T>(file->text);
    } catch (const std::exception& e) {
        // Errors of the deserializer are turned into the same exception as the other failures, so
        // callers have one type to handle.
        RefuseMapFile(name, std::string(" is damaged: ") + e.what());
    }
    auto fits = [](int side) { return side > 0 && side <= MapFiles::LongestSide; };
    // The sides are checked first: with both from 1 to 256, the products in HoldsAllCells can't
    // overflow or be negative.
    if (!fits(grid->Width) || !fits(grid->Height) || !HoldsAllCells(*grid))
        RefuseMapFile(name, " is damaged: its size doesn't match its cells");
    return grid;
}

MapFiles MapFiles::Read(int mapType) {
    auto bits = [=](const char* layer) { return ReadMapFile<CData::GridBitData>(mapType, layer, /*required=*/false); };
    return {ReadMapFile<CData::GridByteData>(mapType, "Mat", /*required=*/true), bits("Walkable"), bits("Estate"),
        bits("Estate2"), bits("Droppable")};
}

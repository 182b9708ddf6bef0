#pragma once
#include "protocol/town.h"
#include "world/grid/grid_system.h"
#include "world/grid/map_files.h"

// Gives the town a small grid around cell 0, 0. The first row has the smallest y.
//   . grass    e estate    2 the upper estate    d grass where letters can be    # an obstacle    ~ river
inline void LoadDrawnMap(const std::vector<std::string>& rows) {
    int width = int(rows[0].size()), height = int(rows.size());
    auto where = [&](std::string_view drawnAs) {
        auto bits = New<CData::GridBitData>();
        bits->Initialize(width, height);
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) bits->Set(x, y, drawnAs.find(rows[size_t(y)][size_t(x)]) != drawnAs.npos);
        return bits;
    };
    MapFiles map{New<CData::GridByteData>(), where(".e2d"), where("e"), where("2"), where("d")};
    map.materials->Initialize(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            map.materials->Set(x, y, rows[size_t(y)][size_t(x)] == '~' ? MapFiles::River : MapFiles::Grass);
    GridSystem::Instance().LoadOutdoor(map);
}

// Gives the town a square of free estate, from -reach to reach.
inline void LoadOpenLand(int reach = 30) {
    LoadDrawnMap(std::vector<std::string>(size_t(2 * reach + 1), std::string(size_t(2 * reach + 1), 'e')));
}

#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

// The cells of a town's map, read from "Maps/Map01.Mat.bytes" and the files beside it in the game's data. The first row
// has the smallest y, and cell 0, 0 is in the middle of the map.
struct MapFiles {
    enum Material : uint8_t { Ground = 1, Sand, Grass, River, Sea, Concrete };
    static constexpr int LongestSide = 256;

    Ref<CData::GridByteData> materials;
    Ref<CData::GridBitData> walkable, estate, estate2, droppable; // null: no such cells

    // Throws a SystemResultException that names the file if the materials are missing or any file is damaged.
    static MapFiles Read(int mapType);
};

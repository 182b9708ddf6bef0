#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

// The cells of a town's map as they are shipped: "Maps/Map01.Mat.bytes" and its siblings in the game's data. The first
// row is that of the smallest y, and the map's middle is cell 0, 0.
struct MapFiles {
    enum Material : uint8_t { Ground = 1, Sand, Grass, River, Sea, Concrete };
    static constexpr int LongestSide = 256;

    Ref<CData::GridByteData> materials;
    Ref<CData::GridBitData> walkable, estate, estate2, droppable; // null: no cell is so

    // Throws a SystemResultException that names the file when the materials are missing, or any file is damaged.
    static MapFiles Read(int mapType);
};

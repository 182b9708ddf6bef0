// Records that have their own files in the game's data.
#pragma once
#include "protocol/names.h"

// Both throw if the file is missing or damaged.
namespace Presets {
Ref<CData::NpcTownData> LoadNpcTown();
Ref<CData::WordFilter> LoadWordFilter();
}

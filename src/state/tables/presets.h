// Records that come with the game's data as files of their own.
#pragma once
#include "protocol/names.h"

// Both throw when the file is missing or damaged.
namespace Presets {
Ref<CData::NpcTownData> LoadNpcTown();
Ref<CData::WordFilter> LoadWordFilter();
}

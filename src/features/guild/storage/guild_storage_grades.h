// The grades of a guild's storage.
#pragma once
#include "protocol/names.h"

Ref<Blueprint::GuildStorage> GuildStorageGrade(int step = 0); // the grade `step` levels above the current one, or null

// The grades of a guild's storage.
#pragma once
#include "protocol/names.h"

Ref<Blueprint::GuildStorage> GuildStorageGrade(int step = 0); // `step` grades above the current one; null: none

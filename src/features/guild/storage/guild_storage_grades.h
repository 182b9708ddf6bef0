// The grades of a guild's storage.
#pragma once
#include "protocol/names.h"

// Returns the grade that is `gradesAbove` levels above the current one, or null if there is none.
Ref<Blueprint::GuildStorage> GuildStorageGrade(int gradesAbove = 0);

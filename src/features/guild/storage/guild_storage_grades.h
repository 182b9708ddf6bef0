// The grades of a guild's storage.
#pragma once
#include "protocol/names.h"

Ref<Blueprint::GuildStorage> GuildStorageGrade(
    int gradesAbove = 0); // the grade `gradesAbove` levels above the current one, or null

// The grades of a guild's store.
#pragma once
#include "protocol/names.h"

Ref<Blueprint::GuildStorage> GuildStorageGrade(int step = 0); // the present one, or so many steps above; null: none

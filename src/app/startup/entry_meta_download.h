// The step that downloads GameManager->EntryMeta from the build's URL or, if that fails, from its fallback URL.
#pragma once
#include "engine/routine/routine.h"

Routine DownloadEntryMeta();

// The step that fills GameManager->EntryMeta, from the build's address or else from its fallback.
#pragma once
#include "engine/routine/routine.h"

Routine DownloadEntryMeta();

#pragma once
#include "engine/routine/routine.h"

class DownloadScreen;

// The scenes of the story that two neighbours tell while new assets arrive: assets/screenplays/Download.txt
namespace DownloadScreenplay {
Routine Scene(Ptr<DownloadScreen> ds, int number); // from 1
}

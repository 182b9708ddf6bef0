// Steps that open the download scene if there are new assets. In that case, their chain doesn't continue.
#pragma once
#include "engine/routine/routine.h"

// At startup: asks the player first, unless the download is small and uses Wi-Fi. If the answer is no, the game quits.
Routine ConfirmDownloadingNewAssets();
// In a town: only informs the player.
Routine NotifyDownloadingNewAssets();

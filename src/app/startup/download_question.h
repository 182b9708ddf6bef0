// Steps that lead into the download scene when there are new assets. The chain that they stand in then goes no further.
#pragma once
#include "engine/routine/routine.h"

// At the start: asks first, unless it costs the player nothing. No quits the game.
Routine ConfirmDownloadingNewAssets();
// In a town: only tells.
Routine NotifyDownloadingNewAssets();

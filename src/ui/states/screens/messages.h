// Messages that can appear anywhere: something has expired, or the barn or the silo is full.
#pragma once
#include "protocol/names.h"

namespace Screens {
// The next four functions say that something has expired, and notify the server when the player presses OK.
void ShowTimeOrderExpireMessage(int32_t timeOrderRef);
void ShowWillowOrderExpireMessage(int32_t willowOrderRef);
void ShowFacilityAttractionExpireMessage();
void ShowTermQuestExpireMessage(int32_t termQuestRef);

// storageType: Undefined means the barn or the silo, whichever is full. In a tutorial, StorageFull only shows an alert.
void StorageFull(Blueprint::StuffType storageType);
void StorageFullOnGUI(Blueprint::StuffType storageType); // opens in front of another screen, without leaving its state
}

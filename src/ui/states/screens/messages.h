// Messages that can appear anywhere: something has expired, or a storage is full.
#pragma once
#include "protocol/names.h"

namespace Screens {
void ShowTimeOrderExpireMessage(int32_t timeOrderRef); // these four notify the server when the player presses OK
void ShowWillowOrderExpireMessage(int32_t willowOrderRef);
void ShowFacilityAttractionExpireMessage();
void ShowTermQuestExpireMessage(int32_t termQuestRef);

// Undefined: whichever storage is full. In a tutorial, StorageFull only shows an alert.
void StorageFull(Blueprint::StuffType storageType);
void StorageFullOnGUI(Blueprint::StuffType storageType); // opens in front of another screen, whose state stays
}

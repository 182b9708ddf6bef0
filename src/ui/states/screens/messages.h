// What the player is told wherever he is: that something has run out of time, and that a store is full.
#pragma once
#include "protocol/names.h"

namespace Screens {
void ShowTimeOrderExpireMessage(int32_t timeOrderRef); // the OK of these four tells the server
void ShowWillowOrderExpireMessage(int32_t willowOrderRef);
void ShowFacilityAttractionExpireMessage();
void ShowTermQuestExpireMessage(int32_t termQuestRef);

void StorageFull(Blueprint::StuffType storageType);      // Undefined: the one that is full. In lessons only an alert
void StorageFullOnGUI(Blueprint::StuffType storageType); // over another screen, whose state stays
}

// Makes a limited-time offer to a player who has often looked at a price without paying.
#pragma once
#include "protocol/names.h"

namespace ChanceOffer {
// Call this when the player closes the screen without paying. Counts these occasions on the device, unless such an
// offer is running, or the player has already bought as many of them as allowed. When the count and the level are high
// enough, requests the offer for `action` from the server.
void RecordHesitation(Blueprint::ChanceShopAction action);
void ResetHesitations(Blueprint::ChanceShopAction action); // call this when the player pays
}

// Makes a limited-time offer to a player who has often looked at a price without paying.
#pragma once
#include "protocol/names.h"

namespace ChanceOffer {
// Call this when the player closes the screen for `action` without paying. If they have often done so, and their level
// is high enough, requests a limited-time offer from the server. Does nothing while such an offer is running, or if the
// player has already bought as many of them as allowed.
void RecordHesitation(Blueprint::ChanceShopAction action);
void ResetHesitations(Blueprint::ChanceShopAction action); // call this when the action succeeds
}

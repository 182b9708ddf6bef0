// A player who often looks at what something costs, and leaves it, is made an offer for a limited time.
#pragma once
#include "protocol/names.h"

namespace ChanceOffer {
// The player has closed the screen without paying. Counts that on this device, unless an offer is running or too many have
// been bought, and asks the server for the action's offer when the count and the level are reached.
void CountHesitation(Blueprint::ChanceShopAction action);
void ForgetHesitations(Blueprint::ChanceShopAction action); // the player has paid
}

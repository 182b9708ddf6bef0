#pragma once
#include "protocol/record.h"

// Turns what servers say into jobs: errors, notifications, and the failed answers on the road into a town.
namespace PayloadJobDispatcher {
void Initialize(); // tells the network manager who handles what

// The alert of a failed login answer; whileVisitAnotherTown: the player then stays, or is brought home.
void ShowLoginFailure(const Record& ack, bool whileVisitAnotherTown);
}

// At the title, or while the curtain is down, the player can only wait, and a failed job would leave them waiting
// forever. So any exception that a job throws in that time is shown to the player, with a button that ends the wait.
// Code that logs in or builds a scene can simply throw.
#pragma once
#include <exception>

namespace CurtainFailure {
// If the player is waiting at the title or behind the curtain, cancels the login and all jobs, and shows the failure.
// Its button leads home, unless the login has just failed to do that. Otherwise the game continues, and only a
// SystemResultException is shown.
void AbortIfPlayerIsWaiting(std::exception_ptr failure);
}

// At the title, or while the curtain is down, the player can only wait, and a failed job would leave them waiting
// forever. So any exception that a job throws during that time is shown to the player, with a button that ends the
// wait. Code that logs in or builds a scene can simply throw.
#pragma once
#include <exception>

namespace CurtainFailure {
// If the player is waiting at the title or behind the curtain, cancels the login and all jobs, and shows the failure.
// The message's button returns the player to their own town, unless no town is loaded or their own has failed to load.
// If the player isn't waiting, the game continues, and the failure is only shown if it is a SystemResultException.
void AbortIfPlayerIsWaiting(std::exception_ptr failure);
}

// Who waits behind the curtain, or at the title, can do nothing else, and a job that has failed will never end that. So
// whatever a job throws there becomes a SystemResult with a way out: code that logs in, or builds a town or a room, just
// throws.
#pragma once
#include <exception>

namespace CurtainFailure {
// There: ends the login and the jobs under way, and shows the failure. Its button leads home, unless the login has just
// failed to. Elsewhere the game goes on, and only a SystemResultException is shown.
void TellWhoWaits(std::exception_ptr failure);
}

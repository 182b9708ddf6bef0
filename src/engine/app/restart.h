// Shuts the program down properly and starts it again in the same process.
#pragma once

namespace Restart {
void Request();                // quits after this frame
void IfRequested(char** argv); // restarts the program if Request was called; throws if that fails. Call this last
}

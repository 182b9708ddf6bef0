// Shuts the program down properly and starts it again in the same process.
#pragma once

namespace Restart {
void Request();                // quits after this frame
void IfRequested(char** argv); // main calls this last. Returns if Request wasn't called; throws if the restart fails
}

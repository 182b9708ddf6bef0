// Shuts the program down properly, and starts it again in the same process.
#pragma once

namespace Restart {
void Ask();                // quits after this frame
void IfAsked(char** argv); // main calls this last. Returns if Ask wasn't called; throws if it fails
}

// Ends the program in order, and starts it again in the same process.
#pragma once

namespace Restart {
void Ask();                // quits after this frame
void IfAsked(char** argv); // the last thing that main does. Returns when nobody has asked; throws when it fails
}

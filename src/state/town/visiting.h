// Whether the player may set off to another player's town. Buttons ask here before they offer it, and taps before he goes.
// Letters, gifts, adverts and comments don't tell their senders' levels: there only the server can refuse.
#pragma once

namespace Visiting {
bool MayTravel();                  // the player's own level lets him
const char* WhyNot(int hostLevel); // the key of an alert; null: towns of that level take visitors
}

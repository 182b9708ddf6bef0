// Decides whether the player may travel to another player's town. Buttons check it before they offer the trip, and taps
// before the trip begins. Letters, gifts, adverts and comments don't contain their sender's level, so only the server
// can refuse a trip to the sender.
#pragma once

namespace Visiting {
bool MayTravel();                        // the player's own level is high enough
const char* WhyNotTravel(int hostLevel); // the key of an alert; null: towns of this level accept visitors
}

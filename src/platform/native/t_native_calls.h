#pragma once
#include "engine/object/scene_object.h"
#include <string>

// What the game asks of the phone that it runs on.
namespace TNativeCalls {
int CheckNetworkAvailable(); // 0 there is none, 1 a local network, 2 the carrier's
}

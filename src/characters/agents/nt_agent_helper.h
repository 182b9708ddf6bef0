#pragma once
#include "engine/object/vec3.h"

// What the routines of agents are made of.
namespace NTAgentHelper {              // TODO the commands and the waits
Vec3 GetPosNearPlayer(float distance); // a free point of the world, about so far from the player's character
}

#pragma once
#include "core/game/instance_id.h"
#include "engine/object/vec3.h"
#include "foundation/log/not_built.h"

// What the routines of agents are made of.
namespace NTAgentHelper {              // TODO the commands and the waits
Vec3 GetPosNearPlayer(float distance); // a free point of the world, about so far from the player's character
inline void ChangeState(InstanceID npc, const std::string& state) { NotBuilt(npc.ToString() + " becomes " + state); }
}

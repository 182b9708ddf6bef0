// The jobs that take the player into a town.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs { // TODO
Routine ApplyMyData(Ref<Orvo::AvatarBag> avatarBag);
Routine ConfigureTownJob(Ref<Orvo::TownBag> townBag);
}

#pragma once
#include "core/game/manager_base.h"
#include "engine/rx/value.h"

// The marks in the town that point the player at something to do.
class TipIconManager final : public ManagerBase<TipIconManager> { // TODO the marks
public:
    Value<bool> DirtySiteOpen; // whether a site can be opened is to be looked at again
};

#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"

// A clock that counts down.
class WallTimer final : public Component { // TODO its digits
public:
    void StartTimer(DateTime /*dueTime*/) {}
};

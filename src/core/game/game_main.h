#pragma once
#include "engine/object/component.h"

// There once, through all scenes: sets up the managers, and answers to the system.
class GameMain final : public Component { // TODO the log file, the back key
public:
    void Awake() override;

private:
    void RegisterManagers(); // manager_table.cpp
};

#pragma once
#include "core/game/manager_base.h"

class UIManager final : public ManagerBase<UIManager> { // TODO the states of the UI
public:
    void ChangeToBasicState() { ++closed; }
    int closed = 0;
};

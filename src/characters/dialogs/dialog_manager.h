#pragma once
#include "core/game/manager_base.h"
#include <string>

// Runs the dialogues between the player and the people of the town.
class DialogManager final : public ManagerBase<DialogManager>, public IUpdatable { // TODO
public:
    void Close() {}
    void ResetRangeEvents() {}
    void SpawnSystemTalk() {}
    void SpeakMessage(std::string /*messageID*/) {}
    void Update() override {}
};

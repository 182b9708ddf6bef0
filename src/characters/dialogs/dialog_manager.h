#pragma once
#include "characters/dialogs/dialog_base.h"
#include "core/game/instance_id.h"
#include "core/game/manager_base.h"
#include <string>

// Runs the dialogues between the player and the people of the town.
class DialogManager final : public ManagerBase<DialogManager>,
                            public IUpdatable { // TODO the dialogues and what sets them off
public:
    Ref<DialogBase> Current;                                            // none: nobody talks
    InstanceID DialogTalkerID() const { return InstanceID::InvalidID; } // of who talks to the player now
    void Close() { Current = nullptr; }
    void ResetRangeEvents() {}
    void SpawnSystemTalk() {}
    void SpeakMessage(std::string /*messageID*/) {}
    void Update() override {}
};

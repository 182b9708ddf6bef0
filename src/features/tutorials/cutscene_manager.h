#pragma once
#include "core/game/manager_base.h"
#include "protocol/names.h"

// Plays tutorials and cutscenes, one at a time.
class CutsceneManager final : public ManagerBase<CutsceneManager>,
                              public IUpdatable { // TODO the tutorials and their scenes
public:
    void CreateTutorialScenes() {}
    void Skip() {}
    void Stop() {}
    void StartNextTutorial() {}
    void OnTutorialChanged(int32_t /*tutorialRef*/, Orvo::TutorialState /*state*/) {}
    bool IsPlaying() const { return false; }
    bool HasTutorial() const { return false; } // one that the player has not finished
    void Update() override {}
};

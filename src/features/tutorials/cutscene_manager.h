#pragma once
#include "core/game/manager_base.h"
#include "protocol/names.h"

class TutorialBase;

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
    bool HasTutorial() const { return false; }                        // one that the player has not finished
    Ptr<TutorialBase> GetHasTutorialScene() const { return nullptr; } // its script
    void Update() override {}
};

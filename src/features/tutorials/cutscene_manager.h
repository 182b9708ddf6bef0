#pragma once
#include "core/game/manager_base.h"
#include "engine/routine/running.h"
#include "foundation/ordered_map.h"
#include "protocol/names.h"
#include <deque>

class JobRunner;
class TutorialBase;

// Plays the tutorials, one at a time. Those in the Tutorial table form a chain. The server saves the player's position
// in it, and each script notifies the server when it finishes. Those in the TriggerTutorial table play once per device.
// If a tutorial of the chain throws, it is restarted. After the third failure, normal play continues until
// StartNextTutorial is called again. That happens when the player reaches a level, leaves a building, or arrives in a
// town.
class CutsceneManager final : public ManagerBase<CutsceneManager> {
public:
    using Script = Ref<TutorialBase>;

    CutsceneManager();
    ~CutsceneManager() override;
    void Awake() override;
    void UnloadTown(bool switchTown) override; // ends the current and queued scripts without calling their Finally
    void UnloadGame() override { UnloadTown(false); }

    // ---- the chain
    void CreateTutorialScenes(); // creates a script for each active row that has a class, in the table's order
    // These functions return null or 0 if nothing is found.
    Script GetTutorialCutscene(int32_t tutorialRef) const;
    Script GetNextTutorialCutscene(int32_t tutorialRef) const; // the next tutorial (by ID) that the player needs
    int32_t GetTutorialIndex(Script script) const;
    Ref<Blueprint::Tutorial> GetTutorialRef(Script script) const;
    bool CheckActivation(int32_t tutorialRef) const;
    bool CheckLevel(int32_t tutorialRef) const; // the player has reached the tutorial's level
    bool CheckLevel(Script script) const;
    Script GetHasTutorialScene() const; // the tutorial that is due: the open one, otherwise the next
    bool HasTutorial() const;           // a tutorial of the chain is playing here, or is about to play
    bool WillOpenRailroad() const; // the player has reached the level of the railroad's tutorial, but not finished it

    // Resumes the open tutorial, asks the server to open the next one, or resumes a trigger tutorial. Returns true in
    // the last two cases.
    bool StartNextTutorial();
    void OnTutorialChanged(int32_t tutorialRef, Orvo::TutorialState state); // called when the server saves `state`
    void OnTutorialRefused(); // normal play continues; the next call of StartNextTutorial tries again

    // ---- playing
    // Returns true if a tutorial is playing or about to play, but not while the current one is waiting.
    bool IsPlaying() const { return isPlaying || (!current && !sceneQueue.empty()); }
    // Calls `open` as a UI job once no tutorial is playing any more, unless the player leaves the town before that.
    void CallAfterTutorials(Action<> open);
    Script GetCurrentTutorial() const;
    bool IsPlayingScene(Script ofItsClass) const; // whether a script of that class is playing or queued
    void AddToPlayList(int32_t tutorialRef);      // does nothing if the tutorial is playing or queued
    void Next(Script script);
    void ChangeToTutorialState(bool playing);
    void Stop(); // lets the player touch everything again; the script continues
    void Skip(); // ends the script, calls its Finally, and continues with the next script
    Ptr<Running> StartRoutine(Routine routine); // ends if the script is skipped or the player leaves the town

    // ---- trigger tutorials
    // Both StartTriggerTutorial functions return false if no tutorial has started.
    bool StartTriggerTutorial(int32_t tutorialRef);
    bool StartTriggerTutorial(const std::string& tutorialType, int32_t buildingRef);
    int32_t GetPlayingTriggerTutorial() const;
    void SetPlayingTriggerTutorial(int32_t id);
    bool IsPlayedTriggerTutorial(int32_t id) const;
    void AddPlayedTriggerTutorial(int32_t id);

private:
    void RequestNext(Script next);
    void Pause();
    Routine Run();
    Routine PlayToTheEnd(Script script);
    void RetryOrContinue(Script last);
    void RestartRun();

    Ptr<JobRunner> runner;
    OrderedMap<int32_t, Script> tutorialCutscenes;
    std::deque<Script> sceneQueue;
    Script current;
    bool isPlaying = false;  // false while `current` is waiting, for example for a screen to close
    bool isOpening = false;  // the server has been asked to open the next tutorial of the chain
    bool isPaused = false;   // tutorials of the chain don't play now, even if they are due
    bool callPrepare = true; // false: the next script continues where the last one ended
    int attempts = 0;        // attempts to play the current script; 0: it has finished
    std::vector<Action<>> afterwards;
};

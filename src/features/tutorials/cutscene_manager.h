#pragma once
#include "core/game/manager_base.h"
#include "engine/routine/running.h"
#include "foundation/ordered_map.h"
#include "protocol/names.h"
#include <deque>

class JobRunner;
class TutorialBase;

// Plays the tutorials, one at a time. Those of the table Tutorial form a chain, and the server keeps the player's place in
// it; each script tells the server itself when it has finished. Those of the table TriggerTutorial play once on a device.
// A tutorial of the chain that throws begins again. After the third time normal play goes on until the next call of
// StartNextTutorial: at the next level, door or start.
class CutsceneManager final : public ManagerBase<CutsceneManager> {
public:
    using Script = Ref<TutorialBase>;

    CutsceneManager();
    ~CutsceneManager() override;
    void Awake() override;
    void UnloadTown(bool switchTown) override; // drops all scripts, without their Finally
    void UnloadGame() override { UnloadTown(false); }

    // ---- the chain. What is not found is null, or 0.
    void CreateTutorialScenes(); // a script for each active row that has a class, in the table's order
    Script GetTutorialCutscene(int32_t tutorialRef) const;
    Script GetNextTutorialCutscene(int32_t tutorialRef) const; // the first with a greater id
    int32_t GetTutorialIndex(Script script) const;
    Ref<Blueprint::Tutorial> GetTutorialRef(Script script) const;
    bool CheckActivation(int32_t tutorialRef) const;
    bool CheckLevel(int32_t tutorialRef) const; // the player has reached it
    bool CheckLevel(Script script) const;
    Script GetHasTutorialScene() const; // that is due: the open one, or else the next
    bool HasTutorial() const;           // one plays here, or is about to
    bool WillOpenRailroad() const; // before the player's eyes: his level has brought that lesson, and it hasn't ended

    // Resumes the open tutorial, or asks the server to open the next, or resumes a trigger tutorial. True: one of the last two.
    bool StartNextTutorial();
    void OnTutorialChanged(int32_t tutorialRef, Orvo::TutorialState state); // the server has accepted it
    void OnTutorialRefused(); // normal play goes on; the next call of StartNextTutorial tries again

    // ---- playing
    // Also when one is about to; not while one waits.
    bool IsPlaying() const { return isPlaying || (!current && !sceneQueue.empty()); }
    void OpenAfterwards(Action<> open); // as the next UI job, once none plays; forgotten when the town is left
    Script GetCurrentTutorial() const;
    bool IsPlayingScene(Script ofItsClass) const; // or queued
    void AddToPlayList(int32_t tutorialRef);      // unless it is
    void Next(Script script);
    void ChangeToTutorialState(bool playing);
    void Stop();                                // gives the player his touches back; the script goes on
    void Skip();                                // ends the script with its Finally; the next one follows
    Ptr<Running> StartRoutine(Routine routine); // the routine ends with a skip and with the town

    // ---- trigger tutorials. False: none has started.
    bool StartTriggerTutorial(int32_t tutorialRef);
    bool StartTriggerTutorial(const std::string& tutorialType, int32_t buildingRef);
    int32_t GetPlayingTriggerTutorial() const;
    void SetPlayingTriggerTutorial(int32_t id);
    bool IsPlayedTriggerTutorial(int32_t id) const;
    void AddPlayedTriggerTutorial(int32_t id);

private:
    void OpenNext(Script next);
    void Pause();
    Routine Run();
    Routine PlayToTheEnd(Script script);
    void GoOnAfter(Script last);
    void RestartRun();

    Ptr<JobRunner> runner;
    OrderedMap<int32_t, Script> tutorialCutscenes;
    std::deque<Script> sceneQueue;
    Script current;
    bool isPlaying = false;  // false while `current` waits until it may play, as for an open screen
    bool isOpening = false;  // the server has been asked for the next of the chain
    bool isPaused = false;   // whatever is due of the chain doesn't play now
    bool callPrepare = true; // of the next script
    int attempts = 0;        // to play the current one; 0: it has come to its end
    std::vector<Action<>> afterwards;
};

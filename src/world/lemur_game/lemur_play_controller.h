#pragma once
#include "engine/routine/routine.h"
#include "engine/rx/value.h"
#include "world/objects/object_controller.h"

class ClipPlayer;
class CreatureController;

// The lemur that jumps out of the clover, dances until the game begins, and cheers for each gem that the player breaks.
class LemurPlayController final : public ObjectController {
public:
    LemurPlayController();
    ~LemurPlayController() override;

    Ref<CreatureController> LemurCtrl; // null unless the lemur is spawned
    Ptr<SceneObject> GetSceneObject() const override;

    void Spawn();
    void Despawn();
    void JumpAndDance();         // keeps dancing until the game begins; does nothing while the player is indoors
    void DisableLemurCollider(); // lets taps reach the gems behind the lemur
    void Disappear();            // the lemur runs away, and is then despawned by the manager

private:
    void SetUpLemur();
    void Perform(Routine performance); // replaces the current performance
    void StopPerforming();
    Routine Jump();
    Routine Dance(size_t motionCount); // performs `motionCount` different dances
    Routine JumpThenKeepDancing();
    void PlayFX(const std::string& fxName) const;

    Bag disposables;
    Ptr<Running> performing;
    Ptr<ClipPlayer> cloverOnHead;
};

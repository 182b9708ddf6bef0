#pragma once
#include "engine/routine/routine.h"
#include "engine/rx/value.h"
#include "world/objects/object_controller.h"

class ClipPlayer;
class CreatureController;

// The lemur that jumps out of the clover, dances until the game begins, and cheers for each gem of the player's.
class LemurPlayController final : public ObjectController {
public:
    LemurPlayController();
    ~LemurPlayController() override;

    Ref<CreatureController> LemurCtrl; // null unless it is spawned
    Ptr<SceneObject> GetSceneObject() const override;

    void Spawn();
    void Despawn();
    void AwaitTheGame();         // jumps and dances, unless nobody is outdoors to see it
    void DisableLemurCollider(); // taps then reach the gems behind it
    void Disappear();            // it runs off, and has the manager despawn it

private:
    void Dress();
    void Perform(Routine performance); // in place of the one under way
    void StopPerforming();
    Routine Jump();
    Routine Dance(size_t motionCount); // so many different ones
    Routine JumpAndDanceOn();
    void PlayFX(const std::string& fxName) const;

    Bag disposables;
    Ptr<Running> performing;
    Ptr<ClipPlayer> cloverOnHead;
};

#pragma once
#include "core/game/instance_id.h"
#include "state/lockable_base.h"
#include "state/town/construction.h"

class NetMessageContext;

// A common interface to everything that can be under construction.
struct BuildingSite {
    static BuildingSite Of(InstanceID thing); // empty if the town has no such thing

    bool IsUnfinished() const; // whether the thing is being built, or is waiting to be completed

    // Calls `send`, which asks the server to end the work, and immediately shows the thing in the state `shown`. The
    // model must already be locked; the response unlocks it. If the server refuses, the scaffold is shown again.
    Ref<NetMessageContext> RequestEnd(BuildingBuildState shown, const Fn<Ref<NetMessageContext>()>& send) const;

    // Locks the model and asks the server to finish the work for that many crystals. If the player has too few, opens
    // the crystal shop. Does nothing if the model is already locked, or if this kind of thing has no such request.
    void FinishNow(int crystals) const;

    std::string name; // in the player's language
    Ref<LockableBase> model;
    Fn<Ref<NetMessageContext>(int crystals)> sendFinishNow;
    BuildingBuildState* buildState = nullptr; // this and `progress` point into the model
    const Construction* progress = nullptr;
    BuildingBuildState stateAfterwards = BuildingBuildState::COMPLETENOW;
};

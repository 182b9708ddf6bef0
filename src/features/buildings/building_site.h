#pragma once
#include "core/game/instance_id.h"
#include "state/lockable_base.h"
#include "state/town/construction.h"

class NetMessageContext;

// Whatever can stand in a scaffold, in the same words for all kinds.
struct BuildingSite {
    static BuildingSite Of(InstanceID thing); // empty when the town has no such thing

    bool IsUnfinished() const; // its time runs, or it waits to be completed

    // Asks the server to end the work on it, which it shows at once. It has been locked, and is unlocked with the answer;
    // a refusal brings the scaffold back.
    Ref<NetMessageContext> End(BuildingBuildState shown, const Fn<Ref<NetMessageContext>()>& send) const;

    // Locks it and asks the server to end the work for that price; too few crystals open their shop. Does nothing while it
    // is locked, or when its kind has no such request.
    void FinishNow(int crystals) const;

    std::string name; // in the player's language
    Ref<LockableBase> model;
    Fn<Ref<NetMessageContext>(int crystals)> sendFinishNow;
    BuildingBuildState* buildState = nullptr; // these two lie within the model
    const Construction* progress = nullptr;
    BuildingBuildState stateAfterwards = BuildingBuildState::COMPLETENOW;
};

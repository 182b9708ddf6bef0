#pragma once
#include "engine/object/per_game.h"
#include "state/lockable_base.h"

// The locks of what has no model of its own:   if (LockStorage->Boat->TryLock()) ...
struct Locks final : Obj {
    Ref<LockableBase> Boat; // all requests about the dragon boat

    Locks() { Reset(); }
    void Reset() { Boat = New<LockableBase>(); } // back in the front end: nobody waits for an answer any more
};
inline PerGame<Locks> LockStorage;

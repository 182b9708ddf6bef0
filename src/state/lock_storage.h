#pragma once
#include "engine/object/per_game.h"
#include "state/lockable_base.h"

// The locks of what has no model of its own:   if (LockStorage->Boat->TryLock()) ...
struct Locks final : Obj {
    Ref<LockableBase> Boat;     // all requests about the dragon boat
    Ref<LockableBase> Keepnet;  // what brings a fish, or decides what becomes of it
    Ref<LockableBase> Makeover; // an order of hair and face, which names both: the next would take back what it brings

    Locks() { Reset(); }
    void Reset() { // in the front end and at each login: nobody waits for an answer any more
        Boat = New<LockableBase>();
        Keepnet = New<LockableBase>();
        Makeover = New<LockableBase>();
    }
};
inline PerGame<Locks> LockStorage;

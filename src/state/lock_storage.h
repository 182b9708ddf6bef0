#pragma once
#include "engine/object/per_game.h"
#include "state/lockable_base.h"

// Locks for things without their own model:  if (LockStorage->Boat->TryLock()) ...
struct Locks final : Obj {
    Ref<LockableBase> Boat;    // all requests about the dragon boat
    Ref<LockableBase> Keepnet; // requests that fill or empty the keepnet
    // Requests that change hair or face. Each request sends both, so a second one would undo the first one's change.
    Ref<LockableBase> Makeover;
    Ref<LockableBase> PieceExchange; // exchanges of pieces, which are shown in storage until the response arrives
    Ref<LockableBase> MysteryBoxes;  // all requests about mystery boxes
    Ref<LockableBase> Stall;         // purchases and collections at all stalls
    Ref<LockableBase> StallOffer;    // while it is locked, the player can't put goods into an empty slot of their stall
    Ref<LockableBase> Refill;        // purchases of helping hands, letter paper, pond turns and puzzle tries
    Ref<LockableBase> FactoryExtras; // all requests about factories' skills and looks
    Ref<LockableBase> Offer;         // purchases of limited offers for the game's own money
    Ref<LockableBase> FacilityPlace; // purchases of another place in the storage for facilities
    // Changes of the parental lock. A new PIN isn't checked before its response arrives, so a second change has to wait.
    Ref<LockableBase> ParentControl;

    Locks() { Reset(); }
    // Called in the front-end scene and at each login, because earlier requests may never release their locks.
    void Reset() {
        Boat = New<LockableBase>();
        Keepnet = New<LockableBase>();
        Makeover = New<LockableBase>();
        PieceExchange = New<LockableBase>();
        MysteryBoxes = New<LockableBase>();
        Stall = New<LockableBase>();
        StallOffer = New<LockableBase>();
        Refill = New<LockableBase>();
        FactoryExtras = New<LockableBase>();
        Offer = New<LockableBase>();
        FacilityPlace = New<LockableBase>();
        ParentControl = New<LockableBase>();
    }
};
inline PerGame<Locks> LockStorage;

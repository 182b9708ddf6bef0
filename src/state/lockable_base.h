#pragma once
#include "engine/rx/value.h"

// What the player can't act on twice: whoever sends a request about it locks it until the answer has come.
class LockableBase : public Obj {
public:
    Value<bool> Lock;
    bool IsLocked() const { return Lock; }
    bool TryLock() { return Turn(true); } // false: somebody else has locked it
    bool Unlock() { return Turn(false); } // false: it was not locked

private:
    bool Turn(bool locked) {
        if (IsLocked() == locked) return false;
        Lock = locked;
        return true;
    }
};
using ILockable = LockableBase; // nothing else can be locked

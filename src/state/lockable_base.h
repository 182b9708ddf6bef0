#pragma once
#include "engine/rx/value.h"

// Something that two requests must not change at the same time. The sender locks it until the response has arrived.
class LockableBase : public Obj {
public:
    Value<bool> Lock;
    bool IsLocked() const { return Lock; }
    bool TryLock() { return TrySetLocked(true); } // false: it is already locked
    bool Unlock() { return TrySetLocked(false); } // false: it wasn't locked

private:
    bool TrySetLocked(bool locked) {
        if (IsLocked() == locked) return false;
        Lock = locked;
        return true;
    }
};
using ILockable = LockableBase; // nothing else can be locked

#pragma once
#include "engine/object/component.h"

// Tells the other players what a character does.
class CharacterNetSync : public Component { // TODO the movement
public:
    int64_t NextSyncId() { return ++syncId; }
    void NotifySpawn(int /*groupOrHost*/) {} // tells where the character is
    void ClearDirty() { dirty = false; }

private:
    int64_t syncId = 0;
    bool dirty = false;
};

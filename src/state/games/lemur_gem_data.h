#pragma once
#include "core/game/instance_id.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// A gem of the lemurs' game: where it lies, and from when to when by the server's clock.
class LemurGemData final : public Obj {
public:
    LemurGemData(int16_t gemNo, int32_t gemRefID, ::GridPos pos, int32_t slotIndex, DateTime gameStartAt,
        TimeSpan spawnOffset, bool isBroken); // the tables must have its row
    static ::InstanceID IdOf(int16_t gemNo) { return {IdentifierType::LemurGem, gemNo}; }

    ::InstanceID InstanceID;
    Ref<Blueprint::LemurGem> LemurGemRef;
    ::GridPos GridPos;
    int32_t SlotIndex; // its cell of the field, counted row by row
    DateTime SpawnAt;
    DateTime DespawnAt;
    bool IsBroken; // by the player's own avatar

    Ref<Orvo::GrSize> Area() const;
    Ref<Orvo::Vector2f> PivotOffset() const;
    bool HasEnoughTimeToSpawn() const; // more than a second is left
};

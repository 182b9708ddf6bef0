#pragma once
#include "core/game/instance_id.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// A gem in the lemur game: where it is, and when it appears and disappears, in server time.
class LemurGemData final : public Obj {
public:
    LemurGemData(int16_t gemNo, int32_t gemRefID, ::GridPos pos, int32_t slotIndex, DateTime gameStartAt,
        TimeSpan spawnOffset, bool isBroken); // the gem's table row must exist
    static ::InstanceID IdOf(int16_t gemNo) { return {IdentifierType::LemurGem, gemNo}; }

    ::InstanceID InstanceID;
    Ref<Blueprint::LemurGem> LemurGemRef;
    ::GridPos GridPos;
    int32_t SlotIndex; // its cell in the field, counted row by row
    DateTime SpawnAt;
    DateTime DespawnAt;
    bool IsBroken; // by the local player

    Ref<Orvo::GrSize> Area() const;
    Ref<Orvo::Vector2f> PivotOffset() const;
    bool HasEnoughTimeToSpawn() const; // the gem will stay for more than a second
};

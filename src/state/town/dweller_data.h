#pragma once
#include "protocol/names.h"

// An NPC who has moved into the town. The rows of one group are the grades of one dweller.
class DwellerData final : public Obj {
public:
    explicit DwellerData(Ref<Orvo::Dweller> dweller);
    void SetDweller(int32_t dwellerRefID); // both rows have this id; one that the tables lack is null
    bool IsAtWork() const;

    const int32_t GroupID;
    Ref<Blueprint::Npc> NpcRef;
    Ref<Blueprint::Dweller> DwellerRef;
    Orvo::DwellerActionState ActionState;
    int64_t ActionTimeTick = 0; // the server's time when a change started its action; 0: none has
};

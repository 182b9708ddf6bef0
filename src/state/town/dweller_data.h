#pragma once
#include "protocol/names.h"

// An NPC who has moved into the town. The rows of one group are the grades of one dweller.
class DwellerData final : public Obj {
public:
    explicit DwellerData(Ref<Orvo::Dweller> dweller);
    void SetDweller(int32_t dwellerRefID); // sets NpcRef and DwellerRef to the rows with this ID; null: no such row
    bool IsAtWork() const;

    const int32_t GroupID;
    Ref<Blueprint::Npc> NpcRef;
    Ref<Blueprint::Dweller> DwellerRef;
    Orvo::DwellerActionState ActionState;
    int64_t ActionTimeTick = 0; // when the dweller started to work, in ticks of server time; 0: unknown, or not at work
};

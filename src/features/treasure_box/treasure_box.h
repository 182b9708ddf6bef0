#pragma once
#include "engine/object/component.h"
#include "foundation/log/not_built.h"
#include "protocol/names.h"

// The box that opens over the town and shows what was in it. UIStateTreasureBox spawns it.
class TreasureBox final : public Component { // TODO the opening, and its template
public:
    static constexpr char Id[] = "TreasureBox";
    void SetRewards(Ref<Orvo::TreasureBoxCollectAck>, Ref<Blueprint::TreasureBox>) {
        NotBuilt("TreasureBox::SetRewards");
    }
};

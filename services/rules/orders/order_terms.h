#pragma once
#include "services/rules/orders/goods.h"
#include "services/rules/player.h"

namespace Rules {
// What orders ask for at the player's level: the last row of the kind's table that this level has reached.
template<class Terms> Ref<Terms> TermsForLevel() {
    Ref<Terms> terms;
    for (auto [level, row] : Table<Terms>())
        if (!terms || row->Lv <= MyLevel()) terms = row;
    return terms;
}
}

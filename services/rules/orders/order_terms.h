#pragma once
#include "services/rules/orders/goods.h"
#include "services/rules/player.h"

namespace Rules {
// What orders ask for at the player's level: the row of the highest level that he has reached, else the first.
template<class Terms> Ref<Terms> TermsForLevel() {
    Ref<Terms> terms;
    for (auto [id, row] : Table<Terms>())
        if (!terms || (row->Lv <= MyLevel() && row->Lv >= terms->Lv)) terms = row;
    return terms;
}
}

#pragma once
#include "services/rules/orders/goods.h"
#include "services/rules/player.h"

namespace Rules {
// Returns the terms for the player's level: the row with the highest level that they have reached, otherwise the first.
template<class Terms> Ref<Terms> TermsForLevel() {
    Ref<Terms> terms;
    for (auto [id, row] : Table<Terms>())
        if (!terms || (row->Lv <= MyLevel() && row->Lv >= terms->Lv)) terms = row;
    return terms;
}
}

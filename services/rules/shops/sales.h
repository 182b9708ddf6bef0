// Sale items: what is offered for real money, for the game's own or for tickets. Each subject sells its own categories.
#pragma once
#include "services/rules/player.h"

namespace Rules {
// The player wants it. Whoever sells it refuses what is over, sold out, or not for him; before any money has flowed.
struct SaleWanted {
    const Blueprint::SaleItem& item;
};

// He has paid, if with real money perhaps some time ago: whoever sells it hands it out, also when the offer has ended since.
struct SaleMade {
    const Blueprint::SaleItem& item;
};

void SellInGame(
    int saleItemRef, Blueprint::SaleItemCategory category); // all of it, for what the rules of a request say

// ---- orders for real money
void NotePayment(const std::string& order); // the store has the money of that order, whoever gave it
Ref<GetPendingPaymentAck> PaidOrder();      // the player's first that is paid and not collected yet; null: none
}

// Items for real money, the game's own money or tickets. Each rule file sells its own categories.
#pragma once
#include "services/rules/player.h"

namespace Rules {
// The player wants to buy the item. Its seller refuses if the offer is over, sold out, or not for this player.
// Announced before anything is paid.
struct SaleWanted {
    const Blueprint::SaleItem& item;
};

// The player has paid, perhaps long ago if it was real money. The seller hands out the item, even if the offer is over.
struct SaleMade {
    const Blueprint::SaleItem& item;
};

// Checks the category, takes the price, and hands out the item.
void BuyForGameMoney(int saleItemRef, Blueprint::SaleItemCategory category);

// ---- orders for real money
void MarkPaid(const std::string& transactionId); // call this once the payment provider has the money, whoever paid
Ref<GetPendingPaymentAck> FirstOrderToCollect(); // the player's first paid one; null: none
}

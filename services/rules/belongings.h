// What a player owns. Each operation checks, changes the state and reports the change. If something is missing, it
// refuses the request with the result that the response has for that case.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
enum Money { Coin, Crystal, Heart };
void Pay(Money money, int amount);
void Earn(Money money, int amount);

// The kinds of items that players own. Goods are in the barn or the silo, clothes in the bag for their socket.
enum class Stock { Stuff, Ticket, Furniture, Artifact, Specialty, Equipment };
int OwnedCount(Stock stock, int ref);
void Gain(Stock stock, int ref, int count); // refuses if the store is full, unless the response has no result for that
void Spend(Stock stock, int ref, int count);

// These change the player's goods, unless another stock is given. A null item changes nothing.
void Gain(int stuffRef, int count);
void GainEvenIfFull(int stuffRef, int count);
void Spend(int stuffRef, int count);
void Gain(Ref<RewardItem> item, Stock stock = Stock::Stuff);
void Spend(Ref<MaterialItem> item, Stock stock = Stock::Stuff);

template<class R> void SpendMaterials(Ref<R> row) {
    for (auto& material : {row->Material1, row->Material2, row->Material3}) Spend(material);
}

// Adds the rewards in a table row or a piece of mail: its Coin, Crystal and Heart, and the items in each field that is
// named after a stock (Stuff, TicketReward, RewardTicket), unless the name begins with Cost. Doesn't add its Exp,
// because in some tables that isn't a reward.
void GainRewards(const Record& rewards);
}

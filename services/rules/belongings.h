// What a player owns. Each operation checks, changes and tells; what is lacking is a refusal under the name that the
// answer has for it.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
enum Money { Coin, Crystal, Heart };
void Pay(Money money, int amount);
void Earn(Money money, int amount);

// What is counted by the id of its row. Goods lie in the barn or the silo, clothes in the bag for their socket.
enum class Stock { Stuff, Ticket, Furniture, Artifact, Specialty, Equipment };
int Held(Stock stock, int ref);
void Gain(Stock stock, int ref, int count); // beyond the capacity only when the answer cannot say "full"
void Spend(Stock stock, int ref, int count);

// Goods, unless another stock is named. An absent item is nothing.
void Gain(int stuffRef, int count);
void GainEvenIfFull(int stuffRef, int count);
void Spend(int stuffRef, int count);
void Gain(Ref<RewardItem> item, Stock stock = Stock::Stuff);
void Spend(Ref<MaterialItem> item, Stock stock = Stock::Stuff);

template<class R> void SpendMaterials(Ref<R> row) {
    for (auto& material : {row->Material1, row->Material2, row->Material3}) Spend(material);
}

// Of a row or a mail: its Coin, Crystal and Heart, and the items of each field that is named after a stock (Stuff,
// TicketReward, RewardTicket). Not its Exp, which is no reward in every table.
void GainRewards(const Record& rewards);
}

// The stalls by the road. Players fill their own, and stall_offers.cpp fills those of simulated players.
#pragma once
#include "protocol/factory.h"
#include "protocol/road_shop.h"
#include "services/rules/player.h"

namespace Rules {
RoadShop& Stall(); // the stall of Town(); creates it if there is none

DateTime& OfferedAt(int slotNo); // when the slot of Town()'s stall was last filled; DateTime(): never
// Returns when the slot of Town()'s stall was last emptied. A purchase names only the slot, so one that comes right
// afterwards may be meant for the old goods.
DateTime& ClearedAt(int slotNo);
DateTime StartOfHour(DateTime moment);

// Returns a simulated player who may buy at Town()'s stall. 0: its owner has blocked them all.
int64_t PickStallCustomer(std::mt19937& dice);

// Returns what a simulated player offers everybody during that hour. Empty: the player's level is too low.
List<Ref<RoadShopItem>> OffersOf(const Person& person, DateTime hour);
int PriceAtStalls(const Blueprint::Stuff& goods, int count, std::mt19937& dice); // what simulated players and NPCs ask
bool IsMaterial(const Blueprint::Stuff& goods);                                  // true if the goods can't be produced
int WorthOf(int stuffRef, int count);                                            // in coins; 0: there are no such goods
}

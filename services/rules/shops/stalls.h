// The stalls by the road. Players fill their own, and stall_offers.cpp fills those of simulated players.
#pragma once
#include "protocol/factory.h"
#include "protocol/road_shop.h"
#include "services/rules/player.h"

namespace Rules {
RoadShop& Stall(); // the stall of Town(); creates it if there is none

DateTime& OfferedAt(int slotNo); // in the stall of Town(); DateTime(): the slot has never been used
DateTime StartOfHour(DateTime moment);

// Returns what a simulated player offers during that hour, to everybody alike. Empty: the player's level is too low.
List<Ref<RoadShopItem>> OffersOf(const Person& person, DateTime hour);
int PriceAtStalls(const Blueprint::Stuff& goods, int count, std::mt19937& dice); // of simulated players and NPCs
bool IsMaterial(const Blueprint::Stuff& goods);                                  // can't be produced
int WorthOf(int stuffRef, int count);                                            // in coins; 0: there are no such goods
}

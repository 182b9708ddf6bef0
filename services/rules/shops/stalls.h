// The stalls at the road: of players, who fill theirs themselves, and of simulated ones.
#pragma once
#include "protocol/factory.h"
#include "protocol/road_shop.h"
#include "services/rules/player.h"

namespace Rules {
RoadShop& Stall(); // of Town(). A town of earlier days gets one

DateTime& OfferedAt(int slotNo);  // in Town()'s stall; in the year 1 when it was never used
DateTime HourOf(DateTime moment); // its beginning

// What one of the cast offers during that hour, whoever asks; none while he is too young.
List<Ref<RoadShopItem>> OffersOf(const Person& person, DateTime hour);
int PriceAtStalls(const Blueprint::Stuff& goods, int count, std::mt19937& dice); // of simulated players and NPCs
bool IsMaterial(const Blueprint::Stuff& goods);                                  // nobody makes them
int WorthOf(int stuffRef, int count);                                            // in coins; 0 without goods
}

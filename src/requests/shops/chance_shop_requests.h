// Offers for a limited time. TODO buying them, and their rules
#pragma once

namespace NetworkHelper {
void SendChanceShopOpen(int chanceShopRef); // the player hears nothing of an offer that is over, bought or open
}

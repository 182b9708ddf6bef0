// What it costs to skip a wait, or to buy goods instead of producing them.
#pragma once
#include "engine/object/date_time.h"

namespace DataHelper {
// These return how many crystals it costs to end a timer now, according to the steps in the TimeCost table. They return
// 0 if the timer has ended, or if it runs longer than the table's last step. `endAt` is in server time.
int32_t CalcCrystalOnSkipProductionTime(DateTime endAt); // for the raft and the dragon boat
int32_t CalcCrystalOnSkipBuildTime(DateTime endAt);
int32_t CalcCrystalOnSkipDwellerOrderTime(DateTime endAt);
int32_t CalcCrystalOnSkipBoardOrderWaiting(DateTime endAt);
int32_t CalcCrystalOnSkipLetterWaiting(DateTime endAt);
int32_t CalcCrystalOnSkipRandomBoxWaiting(DateTime endAt);
int32_t CalcCrystalOnSkipPondFishingTokenWaiting(DateTime endAt);
int32_t CalcCrystalOnSkipSpecialtyHand(DateTime endAt);
int32_t CalcCrystalOnSkipFactoryProduct(DateTime endAt);
int32_t CalcCrystalOnSkipFarmProduct(DateTime endAt);
int32_t CalcCrystalOnSkipLivestockProduct(DateTime endAt);
int32_t CalcCrystalOnSkipTreeProduct(DateTime endAt);
int32_t CalcCrystalOnSkipAdvertPaper(DateTime endAt);
int32_t CalcCrystalOnSkipGuildRaceOrder(DateTime endAt);
int32_t CalcCrystalOnSkipGuildSupport(DateTime endAt); // skips the wait before the player may ask for goods again
int32_t CalcCrystalOnSkipArtifactMixer(DateTime endAt);

int32_t CalcCrystalOnItemPrice(int32_t itemRefID, int32_t count); // the price of missing goods; 0: there is no such row
int32_t NeedLightningTicketCount(DateTime endAt);                 // tickets needed to finish a factory's product now
}

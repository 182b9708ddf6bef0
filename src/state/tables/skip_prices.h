// What it costs not to wait, or not to produce.
#pragma once
#include "engine/object/date_time.h"

namespace DataHelper {
// The crystals that end a timer now, by the steps of the table TimeCost; `endAt` is by the server's clock.
// 0 when it has ended, and when it runs longer than the table's last step.
int32_t CalcCrystalOnSkipProductionTime(DateTime endAt); // of the raft and the dragon boat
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
int32_t CalcCrystalOnSkipGuildSupport(DateTime endAt); // until the player may ask his guild for goods again
int32_t CalcCrystalOnSkipArtifactMixer(DateTime endAt);

int32_t CalcCrystalOnItemPrice(int32_t itemRefID, int32_t count); // of goods that are lacking; 0 without such a row
int32_t NeedLightningTicketCount(DateTime endAt);                 // to finish a factory's product
}

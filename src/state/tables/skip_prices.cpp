/*
 * Turns waits and missing goods into prices. The functions for timers differ only in the TimeCost
 * column they hand to SkipPrice, which measures the time left on the server's clock and looks for
 * a step that covers it. Goods are priced from their own table row, and tickets by dividing the
 * time left by what one ticket skips. Nothing is stored, so a result for a timer holds only for
 * the moment of the call.
 */
#include "state/tables/skip_prices.h"
#include "core/game/server_clock.h"
#include "protocol/factory.h"
#include "protocol/order.h"
#include "state/tables/blueprint_storage.h"

namespace DataHelper {
using Blueprint::TimeCost;

// Returns the price of the first step in the TimeCost table that is at least as long as the remaining time.
template<class Limit> static int32_t SkipPrice(DateTime endAt, Limit TimeCost::* minutes) {
    TimeSpan remaining = endAt - ServerClock->Now();
    if (remaining <= TimeSpan()) return 0;
    // The list must run from short to long in this column, or a longer step could match before a
    // closer one. With steps of 5, 10 and 30 minutes, 7 minutes left pass over the first and cost
    // the price of the second, as do exactly 10.
    for (auto& step : BlueprintStorage::GetTimeCostList())
        if (remaining <= Minutes(1) * ((*step).*minutes)) return step->Crystal;
    return 0;
}

int32_t CalcCrystalOnSkipProductionTime(DateTime endAt) { return SkipPrice(endAt, &TimeCost::ProductionTime); }
int32_t CalcCrystalOnSkipBuildTime(DateTime endAt) { return SkipPrice(endAt, &TimeCost::BuildTime); }
int32_t CalcCrystalOnSkipDwellerOrderTime(DateTime endAt) { return SkipPrice(endAt, &TimeCost::DwellerOrderTime); }
int32_t CalcCrystalOnSkipBoardOrderWaiting(DateTime endAt) {
    return SkipPrice(endAt, &TimeCost::BoardOrderWaitingTime);
}
int32_t CalcCrystalOnSkipLetterWaiting(DateTime endAt) { return SkipPrice(endAt, &TimeCost::LetterTime); }
int32_t CalcCrystalOnSkipRandomBoxWaiting(DateTime endAt) { return SkipPrice(endAt, &TimeCost::RandomBoxTime); }
int32_t CalcCrystalOnSkipPondFishingTokenWaiting(DateTime endAt) {
    return SkipPrice(endAt, &TimeCost::PondFishingTokenTime);
}
int32_t CalcCrystalOnSkipSpecialtyHand(DateTime endAt) {
    return SkipPrice(endAt, &TimeCost::SpecialtyMakerHandCoolTime);
}
int32_t CalcCrystalOnSkipFactoryProduct(DateTime endAt) { return SkipPrice(endAt, &TimeCost::FactoryProductionTime); }
int32_t CalcCrystalOnSkipFarmProduct(DateTime endAt) { return SkipPrice(endAt, &TimeCost::FarmProductionTime); }
int32_t CalcCrystalOnSkipLivestockProduct(DateTime endAt) {
    return SkipPrice(endAt, &TimeCost::LivestockProductionTime);
}
int32_t CalcCrystalOnSkipTreeProduct(DateTime endAt) { return SkipPrice(endAt, &TimeCost::TreeProductionTime); }
int32_t CalcCrystalOnSkipAdvertPaper(DateTime endAt) { return SkipPrice(endAt, &TimeCost::AdvertPaperTime); }
int32_t CalcCrystalOnSkipGuildRaceOrder(DateTime endAt) { return SkipPrice(endAt, &TimeCost::GuildRaceOrderTime); }
int32_t CalcCrystalOnSkipGuildSupport(DateTime endAt) { return SkipPrice(endAt, &TimeCost::GuildSupportTime); }
int32_t CalcCrystalOnSkipArtifactMixer(DateTime endAt) { return SkipPrice(endAt, &TimeCost::ArtifactMixerTime); }

int32_t CalcCrystalOnItemPrice(int32_t itemRefID, int32_t count) {
    auto stuff = Row<Blueprint::Stuff>(itemRefID);
    // A count of 0 or less costs nothing, so a negative number can't lower a total.
    return stuff && count > 0 ? count * stuff->CrystalCost : 0;
}

int32_t NeedLightningTicketCount(DateTime endAt) {
    TimeSpan remaining = endAt - ServerClock->Now();
    if (remaining <= TimeSpan()) return 0;
    TimeSpan each =
        Minutes(BlueprintStorage::GetConstantInt(Blueprint::ConstantType::LightningTicketFactorySkipTimeMinute));
    // Rounds up, since a started interval takes a whole ticket: at 10 minutes each, 25 minutes
    // left need 3 tickets and 20 need 2. The check on `each` prevents a division by zero if the
    // constant is 0.
    return each > TimeSpan() ? int32_t((remaining.ticks + each.ticks - 1) / each.ticks) : 0;
}
}

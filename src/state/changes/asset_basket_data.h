#pragma once
#include "protocol/names.h"
#include <map>

// What the player has been shown as gained (positive) or spent (negative) before the server has responded. The basket
// is passed along with the request and comes back in the response's AssetArgs, so that nothing is shown twice:
//   basket->AddSiloItem(wheat, 2);                                   // as the sickle passes
//   auto rest = basket->EliminateSiloItemsFrom(ack->SiloChangeList); // what still has to fly to the HUD
class AssetBasketData final : public Obj {
public:
    void AddSiloItem(int32_t stuffRefID, int32_t qty) { siloItems[stuffRefID] += qty; }
    void AddBarnItem(int32_t stuffRefID, int32_t qty) { barnItems[stuffRefID] += qty; }
    void AddTicket(int32_t ticketRefID, int32_t qty) { tickets[ticketRefID] += qty; }
    void AddCoin(int32_t coinDelta) { coin += coinDelta; }
    void AddCrystal(int32_t crystalDelta) { crystal += crystalDelta; }
    void AddHeart(int32_t heartDelta) { heart += heartDelta; }

    // Both return the experience that they add for `qty` of the goods, or 0 for unknown goods. `boostRatio` is in
    // thousandths.
    int32_t AddExp(int32_t stuffRefID, int32_t qty, int32_t boostRatio);
    int32_t AddSkillExp(int32_t stuffRefID, int32_t qty);

    int32_t GetCoinDelta() const { return coin; }
    int32_t GetCrystalDelta() const { return crystal; }
    int32_t GetHeartDelta() const { return heart; }
    int32_t GetSiloItemCount() const;              // the total of all kinds
    int32_t GetBarnItemCount() const;              // the total of all kinds
    int32_t GetItemCount(int32_t itemRefId) const; // in the barn and the silo together
    int32_t GetTicketCount(int32_t ticketRefID) const { return At(tickets, ticketRefID); }
    int32_t GetExp() const { return exp; }
    int32_t GetSkillExp() const { return skillExp; }

    // These return the changed counts that the player hasn't been shown yet, in a new list for display only: a change
    // that was partly shown has just its ID and the rest of its delta. The basket and `changes` stay the same.
    List<Ref<Orvo::SiloChangeBase>> EliminateSiloItemsFrom(List<Ref<Orvo::SiloChangeBase>> changes) const;
    List<Ref<Orvo::BarnChangeBase>> EliminateBarnItemsFrom(List<Ref<Orvo::BarnChangeBase>> changes) const;
    List<Ref<Orvo::TicketChangeBase>> EliminateTicketsFrom(List<Ref<Orvo::TicketChangeBase>> changes) const;

    void Clear(); // clears everything except the money

private:
    // These three hold counts, keyed by ID.
    std::map<int32_t, int32_t> siloItems;
    std::map<int32_t, int32_t> barnItems;
    std::map<int32_t, int32_t> tickets;

    int32_t exp = 0;
    int32_t skillExp = 0;
    int32_t coin = 0;
    int32_t crystal = 0;
    int32_t heart = 0;
};

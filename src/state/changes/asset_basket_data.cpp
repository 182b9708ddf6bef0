/*
 * Turns goods into experience and works out which changes of a response still have to be shown.
 * The maps filled by the Add methods are the shared state: the count methods total them, and the
 * Eliminate methods hand copies of them to NotYetShown, which uses a copy up change by change.
 * AddExp and AddSkillExp look up the goods in the table and keep separate totals.
 */
#include "state/changes/asset_basket_data.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/storage.h"
#include <algorithm>
#include <cmath>

static int32_t ExpOfGoods(int32_t stuffRefID) {
    auto goods = Row<Blueprint::Stuff>(stuffRefID);
    return goods ? goods->Exp : 0;
}

static int32_t SumOfCounts(const std::map<int32_t, int32_t>& counts) {
    int32_t sum = 0;
    // Spent goods are negative and lower the total: 5 of one kind and -2 of another give 3.
    for (auto [id, count] : counts) sum += count;
    return sum;
}

// Subtracts what was already shown from the changes, and returns the rest. Shown gains are only subtracted from gains,
// and shown costs only from costs.
template<class Change, class ItemCount, class Delta>
static List<Ref<Change>> NotYetShown(List<Ref<Change>> changes, std::map<int32_t, int32_t> shown,
    Ref<ItemCount> Change::* kind, int32_t ItemCount::* id, Delta ItemCount::* delta) {
    auto rest = New<List<Ref<Change>>>();
    for (auto& change : OrEmpty(changes)) {
        auto count = (*change).*kind;
        // Changes without this part are dropped, so the result holds nothing but changed counts.
        if (!count) continue;
        int32_t whole = (*count).*delta;
        // This is a reference into the by-value copy of the map, so the credit left by one change
        // carries over to the next with the same ID, and the basket keeps its counts. An ID that
        // was never shown starts at 0.
        int32_t& credit = shown[(*count).*id];
        // With 3 shown and gains of 2 and 4, the first gain is fully covered and left out; the
        // second is covered by the remaining 1 and is listed as 3.
        int32_t covered = whole > 0 ? std::clamp(credit, 0, whole) : std::clamp(credit, whole, 0);
        credit -= covered;
        if (covered == 0)
            rest.push_back(change);
        else if (covered != whole) {
            // A new object is needed because the original belongs to the response, whose full
            // delta must survive. Uncovered changes are shared with the input, not copied.
            auto remainder = New<ItemCount>();
            (*remainder).*id = (*count).*id;
            (*remainder).*delta = Delta(whole - covered);
            rest.push_back(New<Change>());
            (*rest.back()).*kind = remainder;
        }
    }
    return rest;
}

int32_t AssetBasketData::AddExp(int32_t stuffRefID, int32_t qty, int32_t boostRatio) {
    if (qty < 1) return 0;
    float factor = float(boostRatio) / 1000 + 1;
    // Each unit is rounded up before multiplying: with Exp 2 and a boostRatio of 250, a unit gives
    // 2.5, so 3, and four units give 12 rather than 10.
    int32_t total = qty * int32_t(std::ceil(factor * float(ExpOfGoods(stuffRefID))));
    exp += total;
    return total;
}

int32_t AssetBasketData::AddSkillExp(int32_t stuffRefID, int32_t qty) {
    if (qty < 1) return 0;
    int32_t total = qty * ExpOfGoods(stuffRefID);
    skillExp += total;
    return total;
}

int32_t AssetBasketData::GetSiloItemCount() const { return SumOfCounts(siloItems); }

int32_t AssetBasketData::GetBarnItemCount() const { return SumOfCounts(barnItems); }

int32_t AssetBasketData::GetItemCount(int32_t itemRefId) const {
    return At(barnItems, itemRefId) + At(siloItems, itemRefId);
}

List<Ref<Orvo::SiloChangeBase>> AssetBasketData::EliminateSiloItemsFrom(List<Ref<Orvo::SiloChangeBase>> changes) const {
    using Part = Orvo::SiloItemChangeCount;
    return NotYetShown(
        changes, siloItems, &Orvo::SiloChangeBase::SiloItemChangeCount, &Part::SiloItemRef, &Part::DeltaItemCount);
}

List<Ref<Orvo::BarnChangeBase>> AssetBasketData::EliminateBarnItemsFrom(List<Ref<Orvo::BarnChangeBase>> changes) const {
    using Part = Orvo::BarnItemChangeCount;
    return NotYetShown(
        changes, barnItems, &Orvo::BarnChangeBase::BarnItemChangeCount, &Part::BarnItemRef, &Part::DeltaItemCount);
}

List<Ref<Orvo::TicketChangeBase>> AssetBasketData::EliminateTicketsFrom(
    List<Ref<Orvo::TicketChangeBase>> changes) const {
    using Part = Orvo::TicketItemChangeCount;
    return NotYetShown(
        changes, tickets, &Orvo::TicketChangeBase::TicketItemChangeCount, &Part::TicketRef, &Part::DeltaCount);
}

void AssetBasketData::Clear() {
    siloItems.clear();
    barnItems.clear();
    tickets.clear();
    exp = 0;
    skillExp = 0;
}

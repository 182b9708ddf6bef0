// The newspaper with the adverts of the simulated players' stalls.
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/friend.h"
#include "protocol/order.h"
#include "services/rules/people/friend_entries.h"
#include "services/rules/people/friends.h"
#include "services/rules/shops/stalls.h"

namespace Rules {
using Blueprint::ConstantType;
using Blueprint::PermitActionType;
using Advert = RoadShopAdvertPaperItem;

// Gives each reader a paper of adverts and keeps it, stored under their ID, until it expires.
// AdvertsFor gathers the candidates, and PrintPaper picks some at random and replaces the stored
// paper through the reference that MyPaper returns. Both rules answer with that paper: one prints
// only if there is none or it has expired, the other prints at once, for crystals if the old one
// is still valid.
static auto& MyPaper() { return StoredOrNew<RoadShopAdvertPaperAck>(MyId()).AdvertPaper; } // null: there is none yet

static bool IsIn(const List<Ref<Advert>>& adverts, const RoadShopItem& offer, int64_t seller) {
    return std::ranges::any_of(adverts, [&](auto& advert) {
        return advert->SellerId == seller && advert->StuffRef == offer.StuffRef && advert->Price == offer.Price;
    });
}

// Returns the current adverts for goods that the reader's level allows, except what was in their last paper.
static std::vector<Ref<Advert>> AdvertsFor(const List<Ref<Advert>>& lastOnes) {
    std::vector<Ref<Advert>> adverts;
    for (auto& person : SimulatedPlayers()) {
        if (person.id == MyId() || HasBlocked(MyId(), person.id)) continue;
        for (auto& offer : OffersOf(person, StartOfHour(Now()))) {
            bool isFor = MyLevel() >= Row<Blueprint::Stuff>(offer->StuffRef)->LevLimit;
            if (!isFor || offer->AdvertState != RoadShopItemAdvertState::Advert || IsIn(lastOnes, *offer, person.id))
                continue;
            auto advert = Make<Advert>(offer->StuffRef, offer->Count, offer->Price, person.id, Translated(person.name),
                EntryOf(person.id)->State, HeadOf(person));
            adverts.push_back(advert);
        }
    }
    return adverts;
}

static void PrintPaper() {
    auto& paper = MyPaper();
    // The last paper has to be read before `paper`, which refers to the stored one, is
    // overwritten. A first paper has nothing to leave out.
    auto adverts = AdvertsFor(paper ? paper->ItemList : New<List<Ref<Advert>>>());
    // Shuffled before the cut, so that the sellers who come first in the list don't fill every
    // paper.
    std::ranges::shuffle(adverts, DiceOf(MyId(), Now()));
    // Without the minimum, resize would fill up a short list with null adverts.
    adverts.resize(std::min(adverts.size(), size_t(Constant(ConstantType::RoadShopAdvertPaperItemCount))));
    paper = Make<RoadShopAdvertPaper>();
    for (auto& advert : adverts) Add(paper->ItemList, advert);
    // Every hour, the stalls get new goods, and everything in the previous hour's papers is sold.
    paper->ExpireAt = std::min(
        Now() + Seconds(Constant(ConstantType::RoadShopAdvertPaperCoolTimeSec)), StartOfHour(Now()) + Hours(1));
}

RULE(RoadShopAdvertPaper) {
    NeedPermit(PermitActionType::RoadShopAdvertPaper);
    if (!MyPaper() || MyPaper()->ExpireAt <= Now()) PrintPaper();
    ack.AdvertPaper = MyPaper();
}

RULE(RoadShopAdvertPaperNow) {
    NeedPermit(PermitActionType::RoadShopAdvertRefresh);
    // There must be an earlier paper to replace, even an expired one, which costs nothing to
    // renew.
    auto paper = Need(MyPaper(), RoadShopResult::BadAdvertPaperExpireAt);
    if (paper->ExpireAt > Now())
        PayCrystals(PriceOfWait(paper->ExpireAt, &Blueprint::TimeCost::AdvertPaperTime), req.CostCrystal);
    PrintPaper();
    ack.AdvertPaper = MyPaper();
}
}

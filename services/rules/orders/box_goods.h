// What rafts and dragon boats have in common: boxes that each take some pieces of one good, and that others may fill.
#pragma once
#include "foundation/math/random.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "services/rules/orders/order_terms.h"
#include <set>

namespace Rules {
// Another good for each box, and none that is `known` from elsewhere, as far as the player can have so many. Fewer boxes:
// there is nothing that he can have.
inline List<Ref<MaterialItem>> GoodsForBoxes(int boxes, const Wanted& inEachBox, std::set<int> known) {
    constexpr int tries = 10;
    auto chosen = New<List<Ref<MaterialItem>>>();
    for (int box = 0; box < boxes; ++box) {
        Ref<MaterialItem> goods;
        for (int i = 0; i < tries && (!goods || known.contains(goods->ItemRef)); ++i) {
            auto found = GoodsFor(MyId(), inEachBox, Random::generator->bits);
            if (found.empty()) return chosen;
            goods = found[0];
        }
        known.insert(goods->ItemRef);
        Add(chosen, goods);
    }
    return chosen;
}

template<class Terms> void GainHelperReward(const Terms& terms) {
    Earn(Heart, terms.HelperRewardHeart);
    AddFame(terms.HelperFame);
    Gain(terms.HelperRewardTicket, Stock::Ticket);
}

// Some minutes after a player has asked for help, one of the neighbours comes by. `comesAt` is kept by the caller.
inline void CallNeighbour(DateTime& comesAt) {
    constexpr double minutes = 10;
    if (comesAt == DateTime()) comesAt = Now() + Minutes(minutes);
}
inline int64_t NeighbourWhoHelps(DateTime& comesAt) { // 0: nobody comes now
    if (TownId() != MyId() || comesAt == DateTime() || Now() < comesAt) return 0;
    auto dice = DiceOf(MyId(), std::exchange(comesAt, DateTime()));
    return OneOf(Neighbours, dice);
}

// Simulated players read no mail.
inline void ThankHelper(int64_t helper, Blueprint::SocialMailType kind) {
    if (!IsNeighbour(helper)) SendMail(helper, kind, Make<SocialMail>());
}
}

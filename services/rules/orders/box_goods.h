// What rafts and dragon boats have in common: boxes that each take some pieces of one good, and that others may fill.
#pragma once
#include "foundation/math/random.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "services/rules/orders/order_terms.h"

namespace Rules {
// Another good for each box, as far as the player can have so many. Fewer boxes: there is nothing that he can have.
inline List<Ref<MaterialItem>> GoodsForBoxes(int boxes, const Wanted& inEachBox) {
    constexpr int tries = 10;
    auto chosen = New<List<Ref<MaterialItem>>>();
    for (int box = 0; box < boxes; ++box) {
        Ref<MaterialItem> goods;
        for (int i = 0; i < tries && (!goods || Find(chosen, &MaterialItem::ItemRef, goods->ItemRef)); ++i) {
            auto found = GoodsFor(MyId(), inEachBox, Random::generator->bits);
            if (found.empty()) return chosen;
            goods = found[0];
        }
        Add(chosen, goods);
    }
    return chosen;
}

template<class Terms> void GainHelperReward(const Terms& terms) {
    Earn(Heart, terms.HelperRewardHeart);
    AddFame(terms.HelperFame);
    Gain(terms.HelperRewardTicket, Stock::Ticket);
}

// Some minutes after a player has asked for help, one of the neighbours comes by. `Visit`: any change with a moment, under
// which that is kept.
template<class Visit> void CallNeighbour(DateTime Visit::*comesAt) {
    constexpr double minutes = 10;
    if (!Kept<Visit>(MyId())) Keep<Visit>(MyId()).*comesAt = Now() + Minutes(minutes);
}
template<class Visit> int64_t NeighbourWhoHelps(DateTime Visit::*comesAt) { // 0: nobody comes now
    auto visit = TownId() == MyId() ? Kept<Visit>(MyId()) : nullptr;
    if (!visit || Now() < (*visit).*comesAt) return 0;
    auto dice = DiceOf(MyId(), (*visit).*comesAt);
    Forget<Visit>(MyId());
    return Neighbours[dice() % std::size(Neighbours)];
}

// Simulated players read no mail.
inline void ThankHelper(int64_t helper, Blueprint::SocialMailType kind) {
    if (!IsNeighbour(helper)) SendMail(helper, kind, Make<SocialMail>());
}
}

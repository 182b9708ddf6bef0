// What rafts and dragon boats have in common: each of their boxes takes several goods of one kind, and others can help
// to fill them.
#pragma once
#include "foundation/math/random.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "services/rules/orders/order_terms.h"
#include <set>

namespace Rules {
// Draws the goods for all boxes. If possible, avoids duplicates and the goods in `known`. Returns fewer than `boxes`
// only if there are no goods that the player can have.
inline List<Ref<MaterialItem>> GoodsForBoxes(int boxes, const WantedGoods& inEachBox, std::set<int> known) {
    constexpr int tries = 10;
    auto chosen = New<List<Ref<MaterialItem>>>();
    for (int box = 0; box < boxes; ++box) {
        Ref<MaterialItem> goods;
        for (int i = 0; i < tries && (!goods || known.contains(goods->ItemRef)); ++i) {
            auto found = PickOrderGoods(MyId(), inEachBox, Random::generator->bits);
            if (found.empty()) return chosen;
            goods = found[0];
        }
        known.insert(goods->ItemRef);
        Add(chosen, goods);
    }
    return chosen;
}

// Simulated neighbours have new boxes at each visit. Each box that the player fills there takes one of these tokens,
// otherwise players could earn hearts and tickets without end by leaving and coming back. Clients don't know the tokens.
inline RefillingTokens NeighboursBoxes() {
    constexpr int most = 24;
    auto& tokens = StoredOrNew<AvatarToken>(MyId());
    return {tokens.TokenCount, tokens.TokenLastUpdateAt, most, Hours(1)};
}
// Returns true if the player has enough tokens to fill one box of the raft and one of each boat. Only then do
// neighbours ask for help. A box can still be refused if they have asked another player who is also there.
inline bool DoNeighboursAsk() {
    RefillingTokens tokens = NeighboursBoxes();
    tokens.Refill();
    return tokens.count > int(Table<Blueprint::Boat>().size());
}

template<class Terms> void GainHelperReward(const Terms& terms) {
    Earn(Heart, terms.HelperRewardHeart);
    AddFame(terms.HelperFame);
    Gain(terms.HelperRewardTicket, Stock::Ticket);
}

// Ten minutes after a player has asked for help, one of the neighbours helps. The caller stores `comesAt`.
inline void ScheduleNeighbour(DateTime& comesAt) {
    constexpr double minutes = 10;
    if (comesAt == DateTime()) comesAt = Now() + Minutes(minutes);
}
inline int64_t TakeScheduledNeighbour(DateTime& comesAt) { // 0: nobody comes now
    if (TownId() != MyId() || comesAt == DateTime() || Now() < comesAt) return 0;
    auto dice = DiceOf(MyId(), std::exchange(comesAt, DateTime()));
    return PickOne(Neighbours, dice);
}
}

// What players buy on the HUD's own screens: collecting everything at once, and helping hands.
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "services/rules/player.h"

namespace Rules {
// Sells two conveniences of the HUD. MultiCollectBuy trades one ticket for a stretch of time in
// the player's MultiCollectList, while the other rule sells the wait for the next helping hand for
// crystals and sends back the new hand count.
RULE(MultiCollectBuy) {
    auto booster = Need(Row<Blueprint::MultiCollect>(req.MultiCollectRef), MultiCollectResult::BadMaterial);
    Need(OwnedCount(Stock::Ticket, booster->Ticket) > 0, MultiCollectResult::UnderflowMaterial);
    Spend(Stock::Ticket, booster->Ticket, 1);
    auto running = Find(Me().MultiCollectList, &MultiCollect::MultiCollectType, booster->Type);
    if (!running) running = Add(Me().MultiCollectList, Make<MultiCollect>(booster->Type));
    // Time left is kept: with 10 minutes to go, a booster of 30 ends in 40 minutes. An expired one
    // counts from now.
    running->EndAt = std::max(running->EndAt, Now()) + Minutes(booster->Duration);
    Tell(From<MultiCollectChangeState>(running));
}

RULE(AvatarSpecialtyMakerHandCoolTimeSkip) {
    auto hands = HelpingHands();
    hands.Refill();
    // With all hands there, nothing is paid and the answer just reports them.
    if (hands.count < hands.limit) {
        DateTime nextAt = hands.updatedAt + hands.period;
        PayCrystals(PriceOfWait(nextAt, &Blueprint::TimeCost::SpecialtyMakerHandCoolTime), req.CostCrystal);
        ++hands.count;
        hands.updatedAt = Now();
    }
    ack.HandInfo = Make<AvatarSpecialtyMakerHandInfo>(hands.count, hands.updatedAt);
}
}

/*
 * Buys a skill level, or tickets in exchange for items, and on success applies the asset changes
 * in the answer, so nothing is deducted locally beforehand.
 */
#include "requests/shops/skill_purchases.h"
#include "platform/eventlog/production_events.h"
#include "protocol/avatar.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendSkillLevelUpgrade(Blueprint::SkillType skillType) {
    auto req = New<SkillLevelUpgradeReq>();
    req->SkillType = skillType;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // ApplyAssets takes no starting point, unlike AcquireAssets in the ticket purchase.
        jobs.ApplyAssets(ack->MoneyChangeList, ack->TicketChangeList, ack->SkillChangeList);
        jobs.Log(Analytics::OnSkillLevelUpgrade, skillType);
    };
    return Send<SkillLevelUpgradeAck>(req, onSuccess);
}

Ref<NetMessageContext> SendSkillTicketBuy(int itemRef, int count) {
    auto req = New<SkillTicketBuyReq>();
    req->ItemRef = itemRef;
    // The request holds 16 bits, so count must not exceed 32767; 32768 would be sent as -32768.
    req->ItemCount = int16_t(count);
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->BarnChangeList, ack->TicketChangeList);
        jobs.Log(Analytics::OnSkillTicketBuy);
    };
    return Send<SkillTicketBuyAck>(req, onSuccess);
}
}

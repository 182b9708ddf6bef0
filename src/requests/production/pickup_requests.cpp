/*
 * Sends the requests about the flower garden and about picking flowers and shellfish. The garden
 * requests apply their whole result from the ack, with SendFlowerUpgrade shared by the two
 * upgrades. The picking requests leave the goods to the caller, and deal here with a full barn.
 */
#include "requests/production/pickup_requests.h"
#include "platform/eventlog/production_events.h"
#include "protocol/farm.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

// ---- the garden

template<class Ack>
static Ref<NetMessageContext> SendFlowerUpgrade(Ref<Record> req, int newRef, void (*event)(int32_t, Ref<AssetArgs>)) {
    // The callback copies newRef and event, as it runs after this function has returned.
    return Send<Ack>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->FlowerChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(event, newRef);
    });
}

Ref<NetMessageContext> SendFlowerSlotUpgrade(int newFlowerSlotRef) {
    auto req = New<FlowerInfoSlotUpgradeReq>();
    req->NewFlowerSlotRef = newFlowerSlotRef;
    // The new ref is used twice: a value of 5 goes out in the request and is then passed to the
    // event as 5, without being read back from the ack.
    return SendFlowerUpgrade<FlowerInfoSlotUpgradeAck>(req, newFlowerSlotRef, Analytics::OnFlowerInfoSlotUpgrade);
}

Ref<NetMessageContext> SendFlowerTimeUpgrade(int newFlowerTimeRef) {
    auto req = New<FlowerInfoTimeUpgradeReq>();
    req->NewFlowerTimeRef = newFlowerTimeRef;
    return SendFlowerUpgrade<FlowerInfoTimeUpgradeAck>(req, newFlowerTimeRef, Analytics::OnFlowerInfoTimeUpgrade);
}

Ref<NetMessageContext> SendFlowerSeedSupply(int flowerRef, int16_t supplyCount) {
    auto req = New<FlowerSeedSupplyReq>();
    req->FlowerRef = flowerRef;
    req->SupplyCount = supplyCount;
    return Send<FlowerSeedSupplyAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FlowerChangeList);
        // Supplying seeds changes the stock of the silo and the barn; the new amounts come from
        // the ack and are not worked out from supplyCount.
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList);
        jobs.Log(Analytics::OnFlowerSeedSupply);
    });
}

Ref<NetMessageContext> SendFlowerSeedActive(List<int32_t> activeFlowerRefList) {
    auto req = New<FlowerSeedActiveReq>();
    req->ActiveFlowerRefList = activeFlowerRefList;
    return SendForChanges(req, &FlowerSeedActiveAck::FlowerChangeList);
}

// ---- picking

Ref<NetMessageContext> SendFlowerSlotCollect(List<int16_t> slotList) {
    auto req = New<FlowerSlotCollectReq>();
    req->SlotNoList = slotList;
    // Empty because the caller applies the ack. The callback still has to be given, and OnResult
    // adds the one case handled here, a full barn.
    return Send<FlowerSlotCollectAck>(req, [](auto, auto&) {
    }).OnResult(FlowerResult::OverflowStorage, StorageFullHandler(Blueprint::StuffType::Barn));
}

Ref<NetMessageContext> SendShellfishCollect(List<int32_t> shellfishNoList) {
    auto req = New<ShellfishCollectReq>();
    req->ShellfishNoList = shellfishNoList;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BingoChangeList, ack->AchievementChangeList, ack->GuildRaceOrderChangeList);
        // The result is kept because the event below takes the quests as an argument of its own.
        auto quests = jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        // The goods are not applied here, so Log would have none gathered to pass on. They are
        // read straight from the ack for the event, and the caller must still add them to the
        // storage.
        auto goods = AssetArgs::New(ack->BarnChangeList, ack->SiloChangeList);
        jobs.Log(Analytics::OnShellfishCollect, EventLogArgs::New(goods, quests));
    };
    return Send<ShellfishCollectAck>(req, onSuccess)
        .OnResult(ShellfishResult::OverflowStorage, StorageFullHandler(Blueprint::StuffType::Barn));
}
}

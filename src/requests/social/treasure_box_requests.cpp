/*
 * Opens a treasure box and collects its contents with two separate requests. Opening only applies
 * the change to the box. Collecting puts the found assets into one AssetArgs, which a single job
 * then applies, shows and logs.
 */
#include "requests/social/treasure_box_requests.h"
#include "jobs/changes/asset_jobs.h"
#include "jobs/town/town_change_jobs.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/gacha.h"
#include "requests/request_helper.h"
#include "state/changes/asset_basket_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/moment_states.h"

namespace NetworkHelper {
using namespace Orvo;

void SendTreasureBoxOpen(int32_t treasureBoxRef) {
    auto req = New<TreasureBoxOpenReq>();
    req->TreasureBoxRef = treasureBoxRef;
    Send<TreasureBoxOpenAck>(req, [treasureBoxRef](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->TreasureBoxChangeList);
        jobs.Log(Analytics::OnTreasureBoxOpen, treasureBoxRef);
    });
}

// Applies the find before choosing how to show it, so the player gets it in both cases. The HUD is
// left out because each branch does the showing.
static void ShowFound(Ref<AssetArgs> found, int32_t treasureBoxRef) {
    auto& ui = UIManager::Instance();
    Jobs::ApplyWithoutHUD(found);
    if (ui.IsFreeUIState())
        ui.ChangeState(New<UIStateTreasureBox>(found, treasureBoxRef));
    else // the player is doing something else by now
        Push(Jobs::AcquireAssets(Vec2(), found, /*isRareEffect=*/false));
}

Ref<NetMessageContext> SendTreasureBoxCollect(int32_t treasureBoxRef, Ref<AssetBasketData> paid) {
    auto req = New<TreasureBoxCollectReq>();
    req->TreasureBoxRef = treasureBoxRef;
    return Send<TreasureBoxCollectAck>(req, [=](auto ack, auto& jobs) {
        auto found =
            AssetArgs::New(paid, ack->BarnChangeList, ack->SiloChangeList, ack->TicketChangeList, ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        // One job keeps these steps in order: the box is gone before ShowFound may change the UI
        // state.
        Push([=] {
            Jobs::RemoveTreasureBox(treasureBoxRef);
            ShowFound(found, treasureBoxRef);
            Analytics::OnTreasureBoxCollect(treasureBoxRef, found);
        });
    });
}
}

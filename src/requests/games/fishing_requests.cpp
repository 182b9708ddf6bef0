/*
 * Sends a cast, the filleting of a caught fish and the collection of a guidebook reward, and turns
 * each ack into changes of the local data. SendFishing returns its context and leaves locks and
 * failures to the caller, while the other two deal with their own outcomes. All three capture the
 * resident's ID when they send, so the log names the resident of that moment even if DataManager
 * has changed before the response.
 */
#include "requests/games/fishing_requests.h"
#include "features/fishing/fish_guidebook_widget.h"
#include "platform/eventlog/game_events.h"
#include "protocol/fish.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/town/resident_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendFishing(int fishingFloatRefID, Blueprint::FishHabitat habitat) {
    auto& data = DataManager::Instance();
    // Both flags are cleared before the request goes out, so one that is set after the response
    // can't be left over from an earlier cast.
    data.MyAvatar->FishGuidebookNewFish = false;
    data.MyAvatar->FishGuidebookNewRecord = false;
    auto req = New<FishingReq>();
    req->FishingFloatRef = fishingFloatRefID;
    req->Habitat = habitat;
    auto onSuccess = [=, residentID = data.Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->FishKeepnetChangeList, ack->FishBookChangeList, ack->BingoChangeList,
            ack->AchievementChangeList, ack->AvatarFishingChangeList, ack->GoalItemEventChangeList,
            ack->GoalAchieveEventChangeList, ack->GuildRaceOrderChangeList, ack->WorldActionEventChangeList);
        jobs.Log(Analytics::OnFishingPlay, residentID);
    };
    return Send<FishingAck>(req, onSuccess);
}

void SendFishFillet(int fishRefID, int16_t grade, int size) {
    auto keepnet = LockStorage->Keepnet;
    // The lock is taken before the request is built. A second tap during a pending request ends
    // here, without an alert.
    if (!keepnet->TryLock()) return;
    auto req = New<FishFilletReq>();
    req->FishRef = fishRefID;
    req->FishSize = size;
    req->Grade = grade;
    auto onSuccess = [=, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->FishKeepnetChangeList, ack->AchievementChangeList);
        jobs.Log(Analytics::OnFishingFillet, residentID, fishRefID);
    };
    // Unlock ties the release of the keepnet to this request. Without it, the next fillet would
    // stop at TryLock.
    Send<FishFilletAck>(req, onSuccess)
        ->Unlock(keepnet)
        ->OnOverflowStorage(StorageFullHandler(Blueprint::StuffType::Barn));
}

void SendFishGuideBookRewardCollect(int fishGuideBookID, int16_t grade, Vec2 rewardPos) {
    auto req = New<FishBookItemRewardCollectReq>();
    req->ItemRef = fishGuideBookID;
    req->Grade = grade;
    auto onSuccess = [=, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(rewardPos), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->FishBookChangeList);
        jobs.Log(Analytics::OnFishBookItemRewardCollect, residentID, ack->FishBookChangeList);
    };
    auto sent = Send<FishBookItemRewardCollectAck>(req, onSuccess);
    sent.Ignore(FishBookResult::AlreadyRewarded); // the reward has just been collected
    // Handles the refusals other than AlreadyRewarded, which is ignored above. The closing of the
    // guidebook is pushed before the warning.
    sent.Otherwise([](auto ack, auto&) {
        Push([] {
            // Doesn't close the guidebook if the player has opened it again since then.
            if (UIManager::Instance().HasLeftRequestState()) return;
            WidgetManager::Instance().TryWith<FishGuidebookWidget>([](auto book) { book->OnClickClose(); });
        });
        PushWarning(ack);
    });
}
}

/*
 * Links the player's Facebook account, keeps the friend list in step with the server and collects
 * the rewards for friends, invitations and the messenger bot. State that the answers don't carry
 * as change lists, such as the checksum and the reward counter, is set by jobs on MyAvatar,
 * followed by a refresh of the screens that show it. The friend list is uploaded with a checksum
 * and then read back page by page, under a lock that admits one page request at a time.
 */
#include "requests/social/facebook_requests.h"
#include "features/events/attendance/login_event_widget.h"
#include "features/friends/friend_widget.h"
#include "jobs/social/friend_jobs.h"
#include "platform/eventlog/social_events.h"
#include "platform/publisher/facebook_helper.h"
#include "protocol/friend.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/friend_lists.h"
#include "ui/framework/widget_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// Looked up again at each call, so queued jobs use the avatar data that is current when they run.
// MyAvatar must exist by then, as it isn't checked.
static MyAvatarData& Me() { return *DataManager::Instance().MyAvatar; }

// ---- the account, and the player's friends there

void SendFacebookAccountRegister(int64_t facebookId) {
    auto req = New<FacebookAccountRegisterReq>();
    req->FacebookId = facebookId;
    Send<FacebookAccountRegisterAck>(req, [](auto, auto&) {});
}

void SendFacebookAccountUnregister() {
    Send<FacebookAccountUnregisterAck>(New<FacebookAccountUnregisterReq>(), [](auto, auto&) {
        Push([] {
            // The checksum goes together with the list that it described. The screens are
            // refreshed last, so they show the cleared state.
            Me().FacebookFriendListChecksum = 0;
            DataManager::Instance().FacebookFriend->Clear();
            FacebookHelper::UpdateGUI();
        });
    });
}

void SendFacebookFriendListUpdate(int64_t checksum, List<int64_t> facebookIdList) {
    auto req = New<FacebookFriendListUpdateReq>();
    req->Checksum = checksum;
    req->IdList = facebookIdList;
    Send<FacebookFriendListUpdateAck>(req, [checksum](auto, auto&) {
        Push([checksum] {
            // Stored only once the server has accepted the list. After a failed upload the old
            // checksum remains, so it doesn't claim that the new list has arrived. The first page
            // is then loaded afresh.
            Me().FacebookFriendListChecksum = checksum;
            Jobs::RefreshFriendPage(FriendWidget::TabFacebook, /*pageNo=*/1);
        });
    });
}

void SendFacebookFriendList(int16_t pageNo) {
    auto list = DataManager::Instance().FacebookFriend;
    // The lock covers the whole list, not a page: if page 3 is asked for while page 2 is pending,
    // the call is dropped and not repeated later.
    if (!list->TryLock()) return;
    auto req = New<FacebookFriendPaperReq>();
    req->PageNo = pageNo;
    auto onSuccess = [list](auto ack, auto&) {
        // Queued ahead of the friends themselves, so the number of the last page is up to date
        // when they are applied.
        Push([=] { list->LastPageNo = ack->LastPageNo; });
        Push(Jobs::ApplyFBFriendList(ack->FriendPaper));
    };
    // Neither of these two results shows a warning. Unlock releases the list for the next page.
    Send<FacebookFriendPaperAck>(req, onSuccess)
        .Ignore(FriendResult::BadPageNo)
        .Ignore(FriendResult::BadExipreAt)
        ->Unlock(list);
}

// ---- rewards

void SendFacebookFriendRewardCollect(int32_t rewardRef) {
    auto req = New<FacebookFriendRewardCollectReq>();
    req->RewardRef = rewardRef;
    Send<FacebookFriendRewardCollectAck>(req, [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList, ack->TicketChangeList);
        Push([] {
            // Counts up by one whichever rewardRef was sent: a stored 3 becomes 4. Rewards must
            // therefore be collected in order. The increment comes before UpdateGUI, which would
            // otherwise show the old step.
            ++Me().FacebookFriendRewardRef;
            FacebookHelper::UpdateGUI();
        });
        jobs.Log(Analytics::OnFacebookFriendRewardCollect, ack->MoneyChangeList, ack->TicketChangeList);
    });
}

void SendFacebookInvitationAdd(List<int64_t> facebookIDs) {
    auto req = New<FacebookInvitationV2AddReq>();
    req->FacebookIdList = facebookIDs;
    Send<FacebookInvitationV2AddAck>(req, [facebookIDs](auto ack, auto& jobs) {
        // The invitations bring no goods here, just progress in the daily missions.
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnFacebookInvitationAdd, facebookIDs);
    });
}

// position and stuffType stay on the client: one is where the reward flies from, the other the
// storage named if it is too full.
Ref<NetMessageContext> SendFacebookInvitationRewardCollect(
    int32_t facebookInvitationRewardRef, Vec2 position, Blueprint::StuffType stuffType) {
    auto req = New<FacebookInvitationV2RewardCollectReq>();
    req->FacebookInvitationV2RewardRef = facebookInvitationRewardRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(position), ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList,
            ack->TicketChangeList);
        jobs.ApplyChanges(ack->FacebookInvitationV2ChangeList);
        jobs.Log(Analytics::OnFacebookInvitationRewardCollect, facebookInvitationRewardRef);
    };
    return Send<FacebookInvitationV2RewardCollectAck>(req, onSuccess)
        .OnResult(FacebookInvitationV2Result::OverflowStuff, StorageFullHandler(stuffType));
}

void FacebookMessengerBotRewardCollect() {
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        // The new state is copied out of the answer and stored before both refreshes. The login
        // event screen is updated as well, if there is one.
        Push([state = ack->State] {
            Me().FacebookMessengerBotState = state;
            FacebookHelper::UpdateGUI();
            WidgetManager::Instance().TryWith<LoginEventWidget>([](auto screen) { screen->ChangeState(); });
        });
        jobs.Log(Analytics::OnFacebookMessengerBotRewardCollect);
    };
    Send<FacebookMessengerBotRewardCollectAck>(New<FacebookMessengerBotRewardCollectReq>(), onSuccess);
}
}

/*
 * Sends the requests about friends, followers, player search and blocking, and routes the
 * responses into stored lists, change jobs or widgets. The paged lists share one pattern: lock the
 * list object held by DataManager, send, push a job that applies the page, and let the request's
 * context release the lock. Search results and recommendations go to the widget that shows them
 * and aren't stored here. Adding, removing and blocking first apply the change lists of the
 * response and then log an event, so local data follows the answer and not the player's tap.
 */
#include "requests/social/friend_requests.h"
#include "features/friends/friend_recommend_widget.h"
#include "features/settings/setting_widget.h"
#include "jobs/social/friend_jobs.h"
#include "platform/eventlog/social_events.h"
#include "protocol/constant.h"
#include "protocol/friend.h"
#include "protocol/list_search.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/friend_lists.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// Fits any request type with a `PageNo` field; the caller names the type, as it can't be deduced
// from the argument.
template<class Req> static Ref<Req> NewPageRequest(int16_t pageNo) {
    auto req = New<Req>();
    req->PageNo = pageNo;
    return req;
}

// The same idea for requests whose only input is the `AvatarId` of another player, whether for a
// search, a friendship or a block.
template<class Req> static Ref<Req> NewAvatarRequest(int64_t avatarID) {
    auto req = New<Req>();
    req->AvatarId = avatarID;
    return req;
}

// ---- lists

void SendFriendList(int16_t pageNo) {
    auto list = DataManager::Instance().Friend;
    auto onSuccess = [](auto ack, auto&) { Push(Jobs::ApplyFriendList(ack->FriendPaper)); };
    // The lock is tried before anything is built, so a refused lock means no request object and no
    // call to Send. Unlock hands the lock to the request's context; without it the list would stay
    // locked and later calls would send nothing.
    if (list->TryLock()) Send<FriendPaperAck>(NewPageRequest<FriendPaperReq>(pageNo), onSuccess)->Unlock(list);
}

void SendFriendFollowerList(int16_t pageNo) {
    auto list = DataManager::Instance().Follower;
    // This response also carries the number of the last page. It is pushed ahead of the page job,
    // and goes to the same object that was locked, because the handler captures `list` and doesn't
    // look it up again.
    auto onSuccess = [list](auto ack, auto&) {
        Push([=] { list->LastPageNo = ack->FollowerLastPageNo; });
        Push(Jobs::ApplyFollowerList(ack->FollowerPaper));
    };
    if (list->TryLock())
        Send<FriendFollowerPaperAck>(NewPageRequest<FriendFollowerPaperReq>(pageNo), onSuccess)->Unlock(list);
}

void SendFriendHelperList(int16_t pageNo) {
    auto list = DataManager::Instance().Helper;
    auto onSuccess = [](auto ack, auto&) { Push(Jobs::ApplyHelperList(ack->HelperPaper)); };
    if (list->TryLock())
        Send<FriendHelperPaperAck>(NewPageRequest<FriendHelperPaperReq>(pageNo), onSuccess)->Unlock(list);
}

void SendFriendSupplyHelpNeederPaper(int16_t pageNo) {
    auto list = DataManager::Instance().HelpSupplyNeeder;
    // Both lists of players who need help also ignore BadExipreAt, which the three lists above
    // don't single out. Ignore is chained before `->Unlock`, as it belongs to what Send returns
    // and not to the context.
    auto onSuccess = [](auto ack, auto&) { Push(Jobs::ApplySupplyHelpNeederList(ack->SupplyHelpNeederPaper)); };
    if (list->TryLock())
        Send<FriendSupplyHelpNeederPaperAck>(NewPageRequest<FriendSupplyHelpNeederPaperReq>(pageNo), onSuccess)
            .Ignore(FriendResult::BadExipreAt)
            ->Unlock(list);
}

void SendFriendHandHelpNeederPaper(int16_t pageNo) {
    auto list = DataManager::Instance().HelpHandNeeder;
    auto onSuccess = [](auto ack, auto&) { Push(Jobs::ApplyHandHelpNeederList(ack->HandHelpNeederPaper)); };
    if (list->TryLock())
        Send<FriendHandHelpNeederPaperAck>(NewPageRequest<FriendHandHelpNeederPaperReq>(pageNo), onSuccess)
            .Ignore(FriendResult::BadExipreAt)
            ->Unlock(list);
}

// ---- finding players

static void PushToFinder(Action<Ptr<FriendRecommendWidget>> action) {
    // TryWith skips the action if the widget isn't there, so a late response to a closed screen
    // does no harm. The callers capture `ack` by copy, so the action doesn't depend on the
    // handler's locals.
    Push([action] { WidgetManager::Instance().TryWith<FriendRecommendWidget>(action); });
}

Ref<NetMessageContext> SendFriendRecommendationList() {
    auto onSuccess = [](auto ack, auto&) {
        PushToFinder([ack](auto finder) { finder->SetRecommendFriends(ack->RecommendationList); });
    };
    return Send<FriendRecommendationListAck>(New<FriendRecommendationListReq>(), onSuccess);
}

Ref<NetMessageContext> SendFriendSearch(int64_t avatarId) {
    // A search by ID hands over a single `FindFriend`, while the search by nickname below hands
    // over a list, hence the two setters on the widget.
    auto onSuccess = [](auto ack, auto&) {
        PushToFinder([ack](auto finder) { finder->SetSearchedFriends(ack->FindFriend); });
    };
    return Send<FriendSearchAck>(NewAvatarRequest<FriendSearchReq>(avatarId), onSuccess);
}

Ref<NetMessageContext> SendFriendSearchNickname(std::string nickname) {
    auto req = New<FriendSearchNicknameReq>();
    req->Nickname = nickname;
    auto onSuccess = [](auto ack, auto&) {
        PushToFinder([ack](auto finder) { finder->SetSearchedFriendsByNickName(ack->FindFriendList); });
    };
    return Send<FriendSearchNicknameAck>(req, onSuccess);
}

// ---- friends

bool CanAddFriendOrAlert(int64_t friendId) {
    auto& data = DataManager::Instance();
    const bool isBlocked = data.IsBlockUser(friendId);
    const int mostFriends = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::GameFriendCountMax);
    // The comparison is strict because the new friend needs a free place: with a maximum of 100, a
    // count of 99 passes and a count of 100 gets the alert.
    if (!isBlocked && data.MyAvatar->GameFriendCount < mostFriends) return true;
    // If the player is blocked and the list is full as well, only the message about the block
    // appears.
    WidgetManager::Instance().Alert(
        AlertMessageType::Prohibition, isBlocked ? "BlackList_NotiIadded" : "Alert_FriendCountMax");
    return false;
}

Ref<NetMessageContext> SendFriendAdd(int64_t friendId) {
    // SendFriendAdd doesn't call CanAddFriendOrAlert itself. A full list that is only noticed in
    // the response leads to the same message, through OverflowGameFriendCount below.
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FriendChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList);
        jobs.Log(Analytics::OnFriendAdd, friendId);
    };
    return Send<FriendAddAck>(NewAvatarRequest<FriendAddReq>(friendId), onSuccess)
        .AlertProhibition(FriendResult::OverflowGameFriendCount, "Alert_FriendCountMax")
        .AlertProhibition(FriendResult::BadBannedId, "Alert_FriendBlocked")
        .Ignore(FriendResult::DuplicatedFriend); // the player has requested this from two screens
}

Ref<NetMessageContext> SendFriendRemove(int64_t friendId) {
    return Send<FriendRemoveAck>(NewAvatarRequest<FriendRemoveReq>(friendId), [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FriendChangeList);
        jobs.Log(Analytics::OnFriendRemove, friendId);
    }).Ignore(FriendResult::BadFriendId); // the friendship has just ended
}

// ---- blocked players

Ref<NetMessageContext> SendBlockAvatarAdd(int64_t avatarID) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        // Blocking can change two lists, so both go into one ApplyChanges call; unblocking has
        // only the block list to apply and brings no friendship back.
        jobs.ApplyChanges(ack->BlockAvatarChangeList, ack->FriendChangeList);
        jobs.Log(Analytics::OnBlockAvatarAdd, avatarID);
    };
    return Send<BlockAvatarAddAck>(NewAvatarRequest<BlockAvatarAddReq>(avatarID), onSuccess)
        .AlertProhibition(BlockAvatarResult::OverflowBlockAvatarCount, "BlackList_FullList");
}

Ref<NetMessageContext> SendBlockAvatarRemove(int64_t avatarID) {
    return Send<BlockAvatarRemoveAck>(NewAvatarRequest<BlockAvatarRemoveReq>(avatarID), [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BlockAvatarChangeList);
        jobs.Log(Analytics::OnBlockAvatarRemove, avatarID);
    });
}

Ref<NetMessageContext> SendBlockAvatarList() {
    // The work is done here and not in the success handler, which is empty. `show` checks the
    // result itself: with anything but Success the list stays empty, and the settings still get
    // their call.
    auto show = [](Ref<BlockAvatarListAck> ack) {
        List<Ref<BlockAvatar>> list;
        if (ack->Result == BlockAvatarResult::Success) list = OrEmpty(ack->BlockAvatarList);
        WidgetManager::Instance().TryWith<SettingWidget>([=](auto settings) { settings->OnGetBanAvatarList(list); });
    };
    return Send<BlockAvatarListAck>(New<BlockAvatarListReq>(), [](auto, auto&) {})->Then(show);
}
}

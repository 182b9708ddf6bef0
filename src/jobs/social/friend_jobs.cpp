/*
 * Keeps the friend lists, relations, follower counts and blocked players up to date. Whole pages
 * from the server are stored in the matching list and shown if the friend screen is open; single
 * changes adjust what is already stored. A player's details can be held both in the `SocialInfos`
 * cache and, for the owner of the current town, in `Resident` and `Town`, so the helpers update
 * whichever copies exist. When the relation to a host changes, the main HUD is marked for
 * redrawing.
 */
#include "jobs/social/friend_jobs.h"
#include "features/friends/friend_recommend_widget.h"
#include "features/friends/friend_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rewards/floating_notices.h"
#include "foundation/flags.h"
#include "jobs/changes/town_notice.h"
#include "jobs/social/peer_jobs.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/friend.h"
#include "protocol/list_search.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/chats.h"
#include "state/social/friend_lists.h"
#include "state/social/social_data.h"
#include "state/social/visit_list_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace Jobs {
static bool IsHost(int64_t avatarID) { // true for the owner of the town that the player is visiting
    auto& data = DataManager::Instance();
    return !data.IsInMyTown() && data.Resident && data.Resident->ID == avatarID;
}

// ---- pages

void RefreshFriendPage(int tab, int16_t pageNo) {
    WidgetManager::Instance().TryWith<FriendWidget>([=](auto screen) { screen->UpdateSyncedData(tab, pageNo); });
}

// A missing page leaves the list and the screen as they are. Otherwise the page is stored first,
// since the refresh passes only the tab and the page number.
template<class Pages, class Page> static void AddPage(FriendWidget::Tab tab, Ref<Pages> list, Ref<Page> page) {
    if (!page) return;
    list->AddPaper(page);
    RefreshFriendPage(tab, page->PageNo);
}

static void RefreshProfile(const Orvo::FriendPaperItem& friendItem) {
    // Updates only a profile that is already cached; players without one don't get an entry.
    auto profile = At(DataManager::Instance().SocialInfos, friendItem.AvatarId);
    if (!profile || !profile->AvatarInfo) return;
    profile->AvatarInfo->Relation = friendItem.Relation;
    profile->AvatarInfo->Nickname = friendItem.Nickname;
    profile->AvatarInfo->LevelPoint = friendItem.LevelPoint;
    profile->AvatarInfo->Head = friendItem.Head;
}

// All friends are on one page, so a town's owner who isn't on it is not a friend.
static void RefreshRelationToHost(const Orvo::FriendPaper& page) {
    auto& data = DataManager::Instance();
    if (data.IsInMyTown() || !data.Resident) return;
    auto host = FindBy(page.ItemList, &Orvo::FriendPaperItem::AvatarId, data.Resident->ID);
    // If the host is on the page, their relation is taken over whole. If not, only the `Friend`
    // flag is cleared: a host who was both friend and follower remains a follower.
    auto relation =
        host ? host->Relation : WithFlag(data.Town->AvatarRelation, Orvo::AvatarRelation::Friend, /*on=*/false);
    // `std::exchange` stores the new relation and returns the old one, so the HUD is redrawn only
    // if they differ.
    if (std::exchange(data.Town->AvatarRelation, relation) != relation) MainHUDWidget::SetDirtyView();
}

Routine ApplyFriendList(Ref<Orvo::FriendPaper> page) {
    AddPage(FriendWidget::TabFriend, DataManager::Instance().Friend, page);
    // `AddPage` copes with a missing page, but the steps below read from it.
    if (!page) co_return;
    for (auto& friendItem : OrEmpty(page->ItemList)) RefreshProfile(*friendItem);
    RefreshRelationToHost(*page);
}

// This job and the four after it only store a page and refresh its tab. Unlike `ApplyFriendList`,
// they leave cached profiles and the relation to the host alone.
Routine ApplyFollowerList(Ref<Orvo::FriendPaper> page) {
    AddPage(FriendWidget::TabFollower, DataManager::Instance().Follower, page);
    co_return;
}

Routine ApplyHelperList(Ref<Orvo::FriendPaper> page) {
    AddPage(FriendWidget::TabHelper, DataManager::Instance().Helper, page);
    co_return;
}

Routine ApplySupplyHelpNeederList(Ref<Orvo::FriendNeedHelpPaper> page) {
    AddPage(FriendWidget::TabSupplyHelp, DataManager::Instance().HelpSupplyNeeder, page);
    co_return;
}

Routine ApplyHandHelpNeederList(Ref<Orvo::FriendNeedHelpPaper> page) {
    AddPage(FriendWidget::TabHandHelp, DataManager::Instance().HelpHandNeeder, page);
    co_return;
}

Routine ApplyFBFriendList(Ref<Orvo::FriendPaper> page) {
    AddPage(FriendWidget::TabFacebook, DataManager::Instance().FacebookFriend, page);
    co_return;
}

// ---- changes

static void ChangeFollowerCount(int64_t avatarID, int16_t more) {
    auto& data = DataManager::Instance();
    if (auto profile = At(data.SocialInfos, avatarID)) profile->AvatarInfo->FollowerCount += more;
    if (data.Resident && data.Resident->ID == avatarID) data.Resident->FollowerCount += more;
}

static void ChangeRelation(int64_t avatarID, bool isFriend) {
    auto& data = DataManager::Instance();
    // Befriending somebody makes the local player one of their followers, so it is the other
    // player's count that changes here.
    ChangeFollowerCount(avatarID, isFriend ? 1 : -1);
    data.UpdateSocialRelation(avatarID, isFriend, /*favorRef=*/0, /*favorPoint=*/0);
    if (IsHost(avatarID)) MainHUDWidget::SetDirtyView();
    SendOwnDetails(); // if the other player is visiting, their client then requests the new relation
}

// Tells only what the cache knows: a follower without a cached profile gives false.
static bool IsKnownToFollowMe(int64_t avatarID) {
    auto profile = At(DataManager::Instance().SocialInfos, avatarID);
    return profile && HasAny(profile->AvatarInfo->Relation, Orvo::AvatarRelation::Follower);
}

// Changes just the `Follower` flag, so a friend who stops following stays a friend. The town holds
// a relation only to its owner, hence the early return for others.
static void SetFollowsMe(int64_t avatarID, bool follows) {
    auto change = [=](Orvo::AvatarRelation& relation) {
        relation = WithFlag(relation, Orvo::AvatarRelation::Follower, follows);
    };
    auto& data = DataManager::Instance();
    if (auto profile = At(data.SocialInfos, avatarID)) change(profile->AvatarInfo->Relation);
    if (!IsHost(avatarID)) return;
    change(data.Town->AvatarRelation);
    MainHUDWidget::SetDirtyView();
}

static void TellOfFollower(const std::string& nickname) {
    auto& widgets = WidgetManager::Instance();
    // While one notice is active, another follower isn't announced, but their count and relation
    // have already been updated by the caller.
    if (UIManager::Instance().GetCurrentState() == UIState::Normal && !widgets.IsActive(FloatingFollower::Id))
        widgets.Show<FloatingFollower>()->PlayWithMsg(nickname);
}

// The friend count comes from the server as a total, but follower counts move by one per change.
// Applying the same addition twice would leave the first correct and the second one too high, so
// each change must be applied once.
Routine ApplyFriendChanges(List<Ref<Orvo::FriendChangeBase>> changes) {
    auto& data = DataManager::Instance();
    for (auto& change : changes) {
        if (auto add = change->FriendChangeAdd) {
            data.MyAvatar->GameFriendCount = add->GameFriendCount;
            data.Friend->AddFriend(add->NewFriendPaperItem);
            ChangeRelation(add->NewFriendPaperItem->AvatarId, /*isFriend=*/true);
        } else if (auto remove = change->FriendChangeRemove) {
            data.MyAvatar->GameFriendCount = remove->GameFriendCount;
            data.Friend->RemoveFriend(remove->AvatarId);
            ChangeRelation(remove->AvatarId, /*isFriend=*/false);
        } else if (auto follow = change->FriendChangeNewFollower) {
            data.Follower->AddTempFollower(follow->FollowerPaperItem);
            ChangeFollowerCount(data.MyAvatarID, 1);
            SetFollowsMe(follow->FollowerPaperItem->AvatarId, true);
            TellOfFollower(follow->FollowerPaperItem->Nickname);
        }
    }
    // One refresh after the loop covers the whole list.
    WidgetManager::Instance().TryWith<FriendRecommendWidget>([](auto finder) { finder->ShowPlayers(); });
    co_return;
}
CHANGE_JOB(FriendChangeBase, ApplyFriendChanges)
TOWN_NOTICE(FriendChangeNoti, FriendChangeList)

Routine ApplyFBFriendChanges(List<Ref<Orvo::FriendChangeBase>> changes) {
    // Only additions matter here; other kinds are skipped. Follower counts and relations aren't
    // touched, unlike in `ApplyFriendChanges`.
    for (auto& add : ChangesOfKind(changes, &Orvo::FriendChangeBase::FriendChangeAdd))
        DataManager::Instance().FacebookFriend->AddFriend(add->NewFriendPaperItem);
    co_return;
}

Routine ApplyBlockAvatarChange(List<Ref<Orvo::BlockAvatarChangeBase>> changes) {
    auto blocked = DataManager::Instance().BlockedAvatars;
    for (auto& change : changes) {
        // A player who is already blocked is skipped, so their lines aren't removed again and the
        // list holds no duplicate.
        if (auto add = change->BlockAvatarChangeAdd; add && !std::ranges::count(blocked, add->AddedBlockAvatarId)) {
            blocked.push_back(add->AddedBlockAvatarId);
            Chats::RemoveLinesOf(add->AddedBlockAvatarId);
            // Must come before `SetFollowsMe`, which clears the flag that is tested here. With 12
            // followers, blocking a known one gives 11; in the reverse order, the count would stay
            // at 12.
            if (IsKnownToFollowMe(add->AddedBlockAvatarId)) ChangeFollowerCount(DataManager::Instance().MyAvatarID, -1);
            SetFollowsMe(add->AddedBlockAvatarId, false);
        }
        if (auto remove = change->BlockAvatarChangeRemove) {
            erase_if(blocked, [&](int64_t id) { return id == remove->RemovedBlockAvatarId; });
            // The unblocked player can follow again, so their cached profile may be outdated.
            DataManager::Instance().SocialInfos.erase(remove->RemovedBlockAvatarId);
        }
    }
    co_return;
}
CHANGE_JOB(BlockAvatarChangeBase, ApplyBlockAvatarChange)

void AddVisitData() {
    auto& data = DataManager::Instance();
    // Must be called while the player is still in the visited town, because the entry is filled
    // from its `Resident`. In other places it does nothing.
    if (!data.IsInAnotherPlayersTown()) return;
    auto visited = New<Orvo::FriendPaperItem>();
    visited->AvatarId = data.Resident->ID;
    visited->LevelPoint = int16_t(data.Resident->Level);
    visited->Nickname = data.Resident->Nickname;
    visited->Head = data.Resident->Head;
    data.Visit->AddItemData(visited);
}
}

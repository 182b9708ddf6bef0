/*
 * Caches pages of friends and followers by page number and patches them when someone is added or
 * removed between fetches. New followers who aren't on a fetched page yet wait in
 * TempFollowerList. FollowerListData::AddPaper removes them from there once a page includes them.
 */
#include "state/social/friend_lists.h"
#include "core/game/server_clock.h"
#include "protocol/friend.h"
#include "protocol/list_search.h"
#include <algorithm>

template<class Paper> bool PagedListData<Paper>::IsCacheExpired(int16_t pageNo) const {
    auto page = At(pages, pageNo);
    return !page || page->ExpireAt <= ServerClock->Now();
}

template<class Paper> Ref<Paper> PagedListData<Paper>::GetPaper(int16_t pageNo) const { return At(pages, pageNo); }

template<class Paper> void PagedListData<Paper>::AddPaper(Ref<Paper> paper) {
    pages[paper->PageNo] = paper;
    Unlock();
}

template class PagedListData<Orvo::FriendPaper>;
template class PagedListData<Orvo::FriendNeedHelpPaper>;

static void AppendToPage(Orvo::FriendPaper& page, Ref<Orvo::FriendPaperItem> item) {
    // A null list is replaced by a new one, which must be stored in the page, or the added item
    // would be lost.
    page.ItemList = OrEmpty(page.ItemList);
    if (!std::ranges::count(page.ItemList, item)) page.ItemList.push_back(item);
}

void FriendListData::AddFriend(Ref<Orvo::FriendPaperItem> newFriend) {
    constexpr int16_t firstPageNo = 1;
    // Without any page, one is created to hold the friend. FollowerListData::AddFriend ignores the
    // follower in that case.
    if (pages.empty()) pages[firstPageNo] = New<Orvo::FriendPaper>();
    AppendToPage(*pages.begin()->second, newFriend);
}

void FriendListData::RemoveFriend(int64_t friendId) { // from all pages: several may list the same friend
    for (auto& [pageNo, page] : pages)
        erase_if(OrEmpty(page->ItemList), [=](auto& item) { return item->AvatarId == friendId; });
}

Ref<Orvo::FriendPaperItem> FriendListData::FindFriend(int64_t friendId) const {
    for (auto& [pageNo, page] : pages)
        if (auto item = FindBy(page->ItemList, &Orvo::FriendPaperItem::AvatarId, friendId)) return item;
    return nullptr;
}

void FollowerListData::AddPaper(Ref<Orvo::FriendPaper> paper) {
    PagedListData::AddPaper(paper);
    if (paper->PageNo == LastPageNo) return TempFollowerList.clear(); // all followers are on the pages now
    // If 8 and 9 are waiting and a middle page lists 5 and 8, only 9 goes on waiting.
    for (auto& follower : OrEmpty(paper->ItemList)) RemoveTempFollower(follower);
}

void FollowerListData::AddTempFollower(Ref<Orvo::FriendPaperItem> newFollower) {
    if (!FindBy(TempFollowerList, &Orvo::FriendPaperItem::AvatarId, newFollower->AvatarId))
        TempFollowerList.push_back(newFollower);
}

void FollowerListData::RemoveTempFollower(Ref<Orvo::FriendPaperItem> newFollower) {
    RemoveFirstBy(TempFollowerList, &Orvo::FriendPaperItem::AvatarId, newFollower->AvatarId);
}

void FollowerListData::AddFriend(Ref<Orvo::FriendPaperItem> newFollower) {
    if (!pages.empty()) AppendToPage(*pages.begin()->second, newFollower);
}

void FollowerListData::AddTempFollowersToPage(int16_t pageNo) {
    // IsCacheExpired is also true for a missing page, so GetPaper can't return null below.
    if (pageNo != LastPageNo || IsCacheExpired(pageNo)) return;
    auto page = GetPaper(pageNo);
    for (auto& follower : TempFollowerList)
        if (!FindBy(page->ItemList, &Orvo::FriendPaperItem::AvatarId, follower->AvatarId))
            AppendToPage(*page, follower);
}

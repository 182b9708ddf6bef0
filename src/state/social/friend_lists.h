// The lists of other players that the server sends in pages.
#pragma once
#include "foundation/ordered_map.h"
#include "protocol/names.h"
#include "state/lockable_base.h"

// The pages fetched so far. An expired page is still shown until a new one replaces it. The code that requests a page
// locks the list until the response has arrived.
template<class Paper> class PagedListData : public LockableBase {
public:
    bool IsServerSyncing() const { return IsLocked(); }
    bool IsCacheExpired(int16_t pageNo) const; // also true if the page hasn't been fetched
    Ref<Paper> GetPaper(int16_t pageNo) const; // null: the page hasn't been fetched
    virtual void AddPaper(Ref<Paper> paper);

protected:
    using Pages = OrderedMap<int16_t, Ref<Paper>>; // keyed by page number, in the order of their first arrival
    Pages pages;
};
extern template class PagedListData<Orvo::FriendPaper>;
extern template class PagedListData<Orvo::FriendNeedHelpPaper>;

class FriendListData final : public PagedListData<Orvo::FriendPaper> {
public:
    const Pages& FriendList = pages;
    int32_t LastPageNo = 0; // known only for the friends from the social network

    void Clear() { pages.clear(); }
    // Adds the friend to the first page. If there is no page, creates page 1, which counts as expired.
    void AddFriend(Ref<Orvo::FriendPaperItem> newFriend);
    void RemoveFriend(int64_t friendId);
    Ref<Orvo::FriendPaperItem> FindFriend(int64_t friendId) const; // null: not on any page
};

class FollowerListData final : public PagedListData<Orvo::FriendPaper> {
public:
    const Pages& FollowerList = pages;
    // New followers whom the server hasn't sent on a page yet, without duplicates.
    const List<Ref<Orvo::FriendPaperItem>> TempFollowerList = New<List<Ref<Orvo::FriendPaperItem>>>();
    int32_t LastPageNo = 0;

    void AddPaper(Ref<Orvo::FriendPaper> paper) override;
    void AddTempFollower(Ref<Orvo::FriendPaperItem> newFollower);
    void RemoveTempFollower(Ref<Orvo::FriendPaperItem> newFollower);
    void AddFriend(Ref<Orvo::FriendPaperItem> newFollower); // adds `newFollower` to the first page, if there is one
    void AddTempFollowersToPage(int16_t pageNo); // does nothing unless the page is the last one and hasn't expired
};

// Players who have helped in the player's town.
class HelperListData final : public PagedListData<Orvo::FriendPaper> {
public:
    const Pages& HelperList = pages;
    bool isFirstHelperReq = false; // the friends screen has requested the list once
};

// Friends who need goods.
class HelpSupplyNeederListData final : public PagedListData<Orvo::FriendNeedHelpPaper> {
public:
    const Pages& HelpSupplyNeederList = pages;
    bool isFirstSupplyNeederReq = false; // the friends screen has requested the list once
};

// Friends who need help at a specialty maker.
class HelpHandNeederListData final : public PagedListData<Orvo::FriendNeedHelpPaper> {
public:
    const Pages& HelpHandNeederList = pages;
    bool isFirstHandNeederReq = false; // the friends screen has requested the list once
};

// The lists of other players that the server sends in pages.
#pragma once
#include "foundation/ordered_map.h"
#include "protocol/names.h"
#include "state/lockable_base.h"

// The pages fetched so far. One that has expired is still shown, until a new one takes its place. Whoever asks for a page
// locks the list until the answer has come.
template<class Paper> class PagedListData : public LockableBase {
public:
    bool IsServerSyncing() const { return IsLocked(); }
    bool IsCacheExpired(int16_t pageNo) const; // also when the page is not there
    Ref<Paper> GetPaper(int16_t pageNo) const; // null: it is not there
    virtual void AddPaper(Ref<Paper> paper);

protected:
    using Pages = OrderedMap<int16_t, Ref<Paper>>; // by number, in the order of their first arrival
    Pages pages;
};
extern template class PagedListData<Orvo::FriendPaper>;
extern template class PagedListData<Orvo::FriendNeedHelpPaper>;

class FriendListData final : public PagedListData<Orvo::FriendPaper> {
public:
    const Pages& FriendList = pages;
    int32_t LastPageNo = 0; // known only for the friends from the social network

    void Clear() { pages.clear(); }
    void AddFriend(Ref<Orvo::FriendPaperItem> newFriend); // to the first page; without one, to an expired page 1
    void RemoveFriend(int64_t friendId);
    Ref<Orvo::FriendPaperItem> FindFriend(int64_t friendId) const; // null: on none of the pages
};

class FollowerListData final : public PagedListData<Orvo::FriendPaper> {
public:
    const Pages& FollowerList = pages;
    // New followers whom no page has listed yet, each once.
    const List<Ref<Orvo::FriendPaperItem>> TempFollowerList = New<List<Ref<Orvo::FriendPaperItem>>>();
    int32_t LastPageNo = 0;

    void AddPaper(Ref<Orvo::FriendPaper> paper) override;
    void AddTempFollower(Ref<Orvo::FriendPaperItem> newFollower);
    void RemoveTempFollower(Ref<Orvo::FriendPaperItem> newFollower);
    void AddFriend(Ref<Orvo::FriendPaperItem> newFollower); // to the first page, when there is one
    void ListTempFollowers(int16_t pageNo);                 // on that page, if it is the last one and not expired
};

// Friends who can help the player.
class HelperListData final : public PagedListData<Orvo::FriendPaper> {
public:
    const Pages& HelperList = pages;
    bool isFirstHelperReq = false; // the friends' screen has asked once; likewise below
};

// Friends who need goods.
class HelpSupplyNeederListData final : public PagedListData<Orvo::FriendNeedHelpPaper> {
public:
    const Pages& HelpSupplyNeederList = pages;
    bool isFirstSupplyNeederReq = false;
};

// Friends who need a hand at a specialty maker.
class HelpHandNeederListData final : public PagedListData<Orvo::FriendNeedHelpPaper> {
public:
    const Pages& HelpHandNeederList = pages;
    bool isFirstHandNeederReq = false;
};

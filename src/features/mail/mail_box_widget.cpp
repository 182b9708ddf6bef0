/*
 * Runs the mailbox popup: picks a tab, fills the list with that tab's mail and collects friends'
 * gifts in one go. OnSetupView subscribes to the three mailboxes, and a change in the one behind
 * the current tab leads through OnBoxChanged and UpdateView to UpdateSlots, which rebuilds the
 * list. For friends' mail, UpdateCollectAllButton makes a rough check for room, and GiftsThatFit
 * makes the exact one on the click. Both read the rows of the grid, so the grid must be filled
 * first.
 */
#include "features/mail/mail_box_widget.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/chat.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "requests/social/mail_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>

COMPONENT(MailBoxWidget, PopupBaseType1, (), (OnClickTab, OnClickFriendGiftAll))

void MailBoxWidget::OnStart() {
    // Stuff is the barn and Seed is the silo. Both must be set before the friend tab is first
    // filled, because UpdateCollectAllButton uses them.
    stuffStorage = DataManager::Instance().MyAvatar->Stuff;
    seedStorage = DataManager::Instance().MyAvatar->Seed;
}

void MailBoxWidget::OnSetupView() {
    // OnBoxChanged compares against tabIndex, so it is chosen before subscribing. The notice tab
    // has no WillExpireAt subscription below, so it is filled directly.
    tabIndex = GetDefaultTabIndex();
    if (tabIndex == TabNotice) UpdateView(/*isRemain=*/false);
    auto& me = *DataManager::Instance().MyAvatar;
    me.NoticeMailBox->UpdatedAt.Changes().Subscribe(this, [this](auto) { OnBoxChanged(TabNotice, /*isRemain=*/true); });
    me.MailBox->WillExpireAt.Subscribe(this, [this](auto) { OnBoxChanged(TabSystem, /*isRemain=*/false); });
    me.MailBox->UpdatedAt.Changes().Subscribe(this, [this](auto) { OnBoxChanged(TabSystem, /*isRemain=*/true); });
    me.SocialMailBox->WillExpireAt.Subscribe(this, [this](auto) { OnBoxChanged(TabFriend, /*isRemain=*/false); });
    me.SocialMailBox->UpdatedAt.Changes().Subscribe(this, [this](auto) { OnBoxChanged(TabFriend, /*isRemain=*/true); });
}

void MailBoxWidget::OnBoxChanged(int tab, bool isRemain) {
    if (tabIndex == tab) UpdateView(isRemain);
}

void MailBoxWidget::OnBeginShrink() {
    HUDChanges->all = true;
    WidgetManager::Instance().Hide("MailBox Gift Widget");
}

static std::map<int64_t, DateTime> OpenedNotices() { // when each opened notice ends, keyed by notice ID
    return DataManager::Instance().Local->GetDictionary<int64_t, DateTime>(PlayerLocalData::Key::Notice_Mail_Data);
}

int MailBoxWidget::GetDefaultTabIndex() {
    auto& me = *DataManager::Instance().MyAvatar;
    if (Unread(TabNotice) > 0) return TabNotice;
    if (!me.MailBox->Items.empty()) return TabSystem;
    if (!me.SocialMailBox->Items.empty()) return TabFriend;
    return TabNotice;
}

static int CountUnreadNotices() { // not just all notices minus `opened`, which may include removed ones
    // For example, with notices 1, 2 and 3 opened and only 3 and 4 still in the box, 1 is unread,
    // where subtracting would give -1.
    const auto opened = OpenedNotices();
    return int(std::ranges::count_if(DataManager::Instance().MyAvatar->NoticeMailBox->Items,
        [&](auto& notice) { return !opened.contains(notice->NoticeMailId); }));
}

int MailBoxWidget::Unread(int tab) {
    auto& me = *DataManager::Instance().MyAvatar;
    switch (tab) {
    case TabNotice: return CountUnreadNotices();
    case TabSystem: return int(me.MailBox->Items.size());
    case TabFriend: return int(me.SocialMailBox->Items.size());
    default: return 0;
    }
}

void MailBoxWidget::UpdateView(bool isRemain) {
    auto& me = *DataManager::Instance().MyAvatar;
    tabs->Select(tabIndex);
    for (int tab : {TabNotice, TabSystem, TabFriend}) tabs->SetBadge(tab, Unread(tab));
    // Opened notices stay in the list, so zero unread doesn't mean that the notice tab is empty.
    empty->SetActive(tabIndex == TabNotice ? me.NoticeMailBox->Items.empty() : Unread(tabIndex) == 0);
    UpdateSlots(isRemain);
}

void MailBoxWidget::UpdateSlots(bool isRemain) {
    auto& me = *DataManager::Instance().MyAvatar;
    // Must run before the reset below, which loses the position.
    if (isRemain) SaveYPosition();
    slotGrid->ResetPosition();
    slotGrid->ClearItem();
    collectAll->SetActive(tabIndex == TabFriend);
    hint->stringID = tabIndex == TabFriend ? "Mail_VisitHint" : "Mail_Hint";
    hint->UpdateString();
    switch (tabIndex) {
    case TabNotice: AddNotices(); break;
    case TabSystem: AddMails(me.MailBox->Items); break;
    case TabFriend:
        AddMails(me.SocialMailBox->Items);
        UpdateCollectAllButton();
        break;
    }
    // The sign flips between saving and restoring: a saved shift of -300 scrolls to 300.
    if (isRemain) listView->ScrollTo({0, -remainScrollY, 0});
    listView->DisableSpring();
    slotGrid->UpdateAll();
}

void MailBoxWidget::AddNotices() {
    auto openedNotices = OpenedNotices();
    // Two passes put the unread notices first, and each group keeps the order of the box.
    for (bool opened : {false, true})
        for (auto& notice : DataManager::Instance().MyAvatar->NoticeMailBox->Items)
            if (openedNotices.contains(notice->NoticeMailId) == opened)
                slotGrid->AddItem(New<MailSlotData>(notice, opened));
}

// Adds the newest mail first. All mail in a box lasts equally long, so the newest is the one that expires last.
template<class M> void MailBoxWidget::AddMails(const List<Ref<M>>& mails) {
    // Sorts a copy, so the mailbox keeps its own order.
    std::vector<Ref<M>> newestFirst(mails.begin(), mails.end());
    std::ranges::stable_sort(newestFirst, std::greater(), [](auto& mail) { return mail->ExpireAt; });
    // Expired mail is left out, because MailBoxSlot would remove it on its next Update and so
    // cause another rebuild.
    for (auto& mail : newestFirst)
        if (mail->ExpireAt > ServerClock->Now()) slotGrid->AddItem(New<MailSlotData>(mail));
}

// ---- collecting all gifts at once

int MailBoxWidget::SmallestGoodsCount(bool forSilo) const {
    int smallest = 0;
    // Needs rows that hold friends' mail. Gifts of 12, 5 and 8 goods for the same storage give 5.
    slotGrid->ForEachItem<MailSlotData>([&](auto row) {
        for (auto& goods : OrEmpty(row->SocialMail->Stuff))
            if (MailRewards::GoesToSilo(goods->ItemRef) == forSilo && (smallest == 0 || goods->Count < smallest))
                smallest = goods->Count;
    });
    return smallest;
}

void MailBoxWidget::UpdateCollectAllButton() {
    // Room for the smallest gift in either storage is enough, so a click may still leave gifts
    // behind.
    bool fits = stuffStorage->CanInsertToStorage(SmallestGoodsCount(/*forSilo=*/false)) ||
                seedStorage->CanInsertToStorage(SmallestGoodsCount(/*forSilo=*/true));
    collectAllEnabler->enableButton = fits && !slotGrid->Items().empty();
}

static int FreeCapacityOf(const StorageStuffData& store) { return store.Capacity() - store.TotalCount(); }

// Adds a reward to `flights`. Coins, crystals and hearts are each added up, so that each flies only once.
static void AddToFlights(TItems& flights, TItem reward) {
    // PlayFlight keeps one flight ID for each currency, so a second heart flight would overwrite
    // the first one's ID. Gifts of 3 and 5 hearts become one flight of 8, while goods stay apart.
    auto same = std::ranges::find(flights, reward.type, &TItem::type);
    bool isMoney = reward.itemRef == 0;
    if (isMoney && same != flights.end())
        same->count += reward.count;
    else
        flights.push_back(reward);
}

// Returns the gifts that there is room for. Leaves out mail with several rewards, which the player opens one by one.
MailBoxWidget::Gifts MailBoxWidget::GiftsThatFit() const {
    Gifts gifts;
    int freeInBarn = FreeCapacityOf(*stuffStorage), freeInSilo = FreeCapacityOf(*seedStorage);
    // Reserves the room as well as checking it, so call it once for each gift. With 10 free in the
    // barn, gifts of 6, 5 and 4 go like this: 6 fits and leaves 4, 5 is refused, and 4 fits and
    // leaves 0.
    auto fits = [&](TItem reward) {
        if (reward.type != TItemType::Stuff) return true;
        int& free = MailRewards::GoesToSilo(reward.itemRef) ? freeInSilo : freeInBarn;
        if (reward.count > free) return false;
        free -= reward.count;
        return true;
    };
    slotGrid->ForEachItem<MailSlotData>([&](auto row) {
        if (!row->SocialMail) return; // the mail has just expired
        TItems rewards = MailRewards::Of(*row->SocialMail).All();
        bool isGift = rewards.size() == 1, isTaken = isGift && fits(rewards[0]);
        if (isGift && !isTaken) gifts.areSomeLeft = true;
        if (isTaken) AddToFlights(gifts.rewards, rewards[0]);
        // Mail without rewards goes into the request too, though nothing flies for it.
        if (isTaken || rewards.empty()) gifts.mailNumbers.push_back(row->SocialMail->SocialMailNo);
    });
    return gifts;
}

void MailBoxWidget::OnClickFriendGiftAll() {
    auto box = DataManager::Instance().MyAvatar->SocialMailBox;
    if (tabIndex != TabFriend || box->IsLocked()) return;
    auto gifts = GiftsThatFit();
    // TryLock comes last, so that an empty list never locks the box without a request to unlock
    // it.
    if (!gifts.mailNumbers.empty() && box->TryLock()) {
        auto effects = New<AssetArgs>();
        for (TItem reward : gifts.rewards) MailRewards::PlayFlight(reward, collectAll, *effects);
        NetworkHelper::SendSocialMailReadAll(gifts.mailNumbers, effects)->Unlock(box);
    }
    if (gifts.areSomeLeft) WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_StorageFull");
}

// ---- the scroll position and the tabs

void MailBoxWidget::SaveYPosition() { remainScrollY = listView->Panel()->ClipShift().y; }

void MailBoxWidget::OnClickTab() {
    tabIndex = tabs->Current();
    UpdateView(/*isRemain=*/false);
}

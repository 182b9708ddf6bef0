/*
 * Works out which reward comes next and what the panel's single button does. Both follow from the
 * player's reward counter, the friends in the cached pages and the login state. UpdateFBStatus
 * turns these into texts and colours, and OnClickFBInvite makes the same tests in the same order,
 * so that the click matches the label. The label isn't renewed by itself: UpdateFBStatus has to
 * run again after a change.
 */
#include "features/friends/social_network_panel.h"
#include "core/config/entry_meta_info.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "platform/publisher/facebook_helper.h"
#include "protocol/event.h"
#include "protocol/friend.h"
#include "protocol/list_search.h"
#include "protocol/table.h"
#include "requests/social/facebook_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/session/player_local_data.h"
#include "state/social/friend_lists.h"

COMPONENT(SocialNetworkPanel, Component, (), (OnClickFBInvite))

static int CountNetworkFriends() {
    int count = 0;
    for (auto& [pageNo, page] : DataManager::Instance().FacebookFriend->FriendList)
        count += int(OrEmpty(page->ItemList).size());
    return count;
}

// Rewards are collected one after another, so a counter of 3 makes row 4 the next.
static int32_t NextRewardRef() { return DataManager::Instance().MyAvatar->FacebookFriendRewardRef + 1; }

static Ref<Blueprint::FacebookFriendReward> NextReward() { // null: all have been collected
    return Row<Blueprint::FacebookFriendReward>(NextRewardRef());
}

static bool CanCollect(Ref<Blueprint::FacebookFriendReward> reward) {
    return reward && FacebookHelper::IsLoggedIn() && CountNetworkFriends() >= reward->FriendQty;
}

static TItem FirstItemOf(const Blueprint::FacebookFriendReward& reward) {
    // Only the first item is shown, so the order here is a priority: coins, then crystals, hearts
    // and tickets.
    auto items = TItems()
                     .Add(TItem::Coins(reward.Coin))
                     .Add(TItem::Crystals(reward.Crystal))
                     .Add(TItem::Hearts(reward.Heart))
                     .Add(TItemType::Ticket, reward.Ticket);
    return items.empty() ? TItem() : items.front();
}

static bool HasBotCampaign() {
    bool isOpen = DataManager::Instance().MyAvatar->FacebookMessengerBotState == Orvo::FacebookMessengerBotState::None;
    auto meta = GameManager->EntryMeta; // null: it couldn't be loaded
    return isOpen && meta && !meta->MessengerBotUrl.empty() &&
           AvatarEventData::FindActiveEvent<BannerEventData>([](const BannerEventData& banner) {
               return banner.Data->BannerEventAction == Blueprint::BannerEventAction::FacebookMessengerBot;
           });
}

void SocialNetworkPanel::ForgetEarlierInvitations() {
    using enum PlayerLocalData::Key;
    // Compares calendar days, not elapsed time: 23:59 and 00:01 are two minutes apart, but on
    // different days, so the list is deleted.
    auto dayOf = [](DateTime time) { return time.ticks / Days(1).ticks; };
    auto local = DataManager::Instance().Local;
    if (dayOf(local->GetTime(Timestamp_FBInvite)) != dayOf(ServerClock->Now())) local->Delete(List_FBInvite);
}

// Only up to date after UpdateFBStatus, which shows or hides the messenger part.
float SocialNetworkPanel::Width() const { return messenger->ActiveSelf() ? 1260 : 630; }

void SocialNetworkPanel::UpdateFBStatus() {
    object->SetActive(DataManager::Instance().IsInMyTown());
    if (!object->ActiveSelf()) return;
    auto next = NextReward();
    TItem item = next ? FirstItemOf(*next) : TItem();
    reward->SetActive(item.count > 0);
    if (item.count > 0) reward->SetItem(item);

    bool isLoggedIn = FacebookHelper::IsLoggedIn();
    // CanCollect is false for null, so the last two cases can read `next`. If the reward needs 10
    // friends, 7 lead to the invitation and 10 to collecting. A reward for 0 friends only needs
    // the login, hence its own text.
    const char* action = !isLoggedIn            ? "Friend_Facebook_Connect"
                         : !CanCollect(next)    ? "Friend_Facebook_Invite"
                         : next->FriendQty == 0 ? "Friend_Facebook_ConnectReward"
                                                : "Friend_Facebook_InviteReward";
    buttonText->text = StringUtil::GetUIString(action);
    button->spriteName = CanCollect(next) ? "BtGreen" : "BtBlue";
    title->text =
        next ? L10N(next)->Title
             : StringUtil::GetUIString(isLoggedIn ? "Friend_Facebook_InviteLabel" : "Friend_Facebook_ConnectLabel");
    messenger->SetActive(HasBotCampaign());
}

void SocialNetworkPanel::OnClickFBInvite() {
    if (!FacebookHelper::IsLoggedIn())
        FacebookHelper::FBLogin();
    else if (CanCollect(NextReward()))
        NetworkHelper::SendFacebookFriendRewardCollect(NextRewardRef());
    else
        FacebookHelper::FriendInvite();
}

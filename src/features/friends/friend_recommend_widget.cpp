/*
 * Runs three tabs: inviting people with the player's own code, recommended players, and a search
 * by name or code. Requests are sent under the screen's lock, and their results come in through
 * the Set functions, which store a list and redraw. ShowPlayers() fills both grids from the stored
 * lists and checks each player against the current friends, so it can be repeated whenever either
 * changes. Adding a friend is left to the rows, which have locks of their own and don't block the
 * screen.
 */
#include "features/friends/friend_recommend_widget.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "engine/time/time.h"
#include "features/friends/friend_widget.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/native/t_native_calls.h"
#include "platform/publisher/facebook_helper.h"
#include "protocol/friend.h"
#include "protocol/list_search.h"
#include "requests/social/friend_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/social/friend_lists.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/buttons/button_subject.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>

COMPONENT(FriendRecommendWidget, PopupBaseType1, (),
    (OnClickTab, OnRefreshRecommend, OnChangeInput, OnClickSearchButton, SelectSearchType, OnClickShare, OnClickCopyID,
        OnClickFBInvite, UpdateFBStatus))
COMPONENT(FriendRecommendSlot, Component, (), (OnClickInfo, OnClickAdd))

static std::string FriendCode(int64_t userID) { return DataHelper::ChangeLongToBase32(userID); }

void FriendRecommendWidget::OnSetupView() {
    waitPanel->Bind(requests->Lock.AsStream());
    for (auto& players : {recommendGrid, searchGrid}) players->HideEmptyHintDuring(requests);
    // The tab is taken from firstTab here, so whoever opens the screen has to set it before this
    // runs.
    tabs->Select(firstTab);
    // The order matters: SearchesByCode() tests for index 1, the second option.
    searchType->SetOptions(
        {StringUtil::GetUIString("Friend_SearchType_Name"), StringUtil::GetUIString("Friend_SearchType_ID")});
    // The link may arrive much later. OnUpdateState() keeps looking for it and shows the share
    // button once it is there.
    if (!QuillonHubMain::GetStoreLinkUrl()) QuillonHubMain::RequestStoreLinkUrl();
}

void FriendRecommendWidget::OnUpdateView() {
    inviteView->SetActive(IsTab(SNS_TAB));
    recommendView->SetActive(IsTab(RECOMMEND_TAB));
    searchView->SetActive(IsTab(SEARCH_TAB));
    countView->SetActive(!IsTab(SNS_TAB));
    IdLabel->text = Format("ID : {0}", FriendCode(GameManager->Account->UserID()));
    UpdateFBStatus();
    UpdateSearchType();
    ShowPlayers();
    // Fetches the list on the first visit to the tab and keeps it for later visits.
    // SetRecommendFriends() calls ShowPlayers() and not this function, so an empty answer doesn't
    // set off another request at once.
    if (IsTab(RECOMMEND_TAB) && OrEmpty(recommandList).empty()) RequestRecommendations();
}

void FriendRecommendWidget::OnUpdateState() {
    // mayRefreshAt starts at 0, so the button is enabled until the first refresh.
    refreshButton->enableButton = Time::now >= mayRefreshAt;
    share->SetActive(!QuillonHubMain::GetStoreLinkUrl().value_or("").empty());
}

void FriendRecommendWidget::OnClickTab() { OnUpdateView(); }

void FriendRecommendWidget::OnClickClose() {
    if (IsExpanded()) FriendWidget::Open();
}

// ---- players

static bool IsFriend(int64_t avatarID) { return bool(DataManager::Instance().Friend->FindFriend(avatarID)); }

void FriendRecommendWidget::ShowPlayers() {
    friendCount->text = Format("{0} / {1}", DataManager::Instance().MyAvatar->GameFriendCount,
        BlueprintStorage::GetConstantInt(Blueprint::ConstantType::GameFriendCountMax));
    ShowPlayers(recommendGrid, recommandList);
    ShowPlayers(searchGrid, searchedList);
    // The hint belongs to the search by name and gives way to the results.
    searchDesc->SetActive(!SearchesByCode() && OrEmpty(searchedList).empty());
}

void FriendRecommendWidget::ShowPlayers(Ptr<ScrollGrid> grid, FriendRecommendations players) {
    grid->Fill(OrEmpty(players), [](Ptr<SceneObject> slot, auto& player) {
        slot->Get<FriendRecommendSlot>()->UpdateView(*player, IsFriend(player->AvatarId));
    });
}

void FriendRecommendWidget::RequestRecommendations() {
    // If another request is under way, this one is dropped, not queued.
    if (requests->TryLock()) NetworkHelper::SendFriendRecommendationList()->Unlock(requests);
}

void FriendRecommendWidget::OnRefreshRecommend() {
    constexpr double pause = 5;
    // The pause starts with the tap, even if the lock then refuses the request. After a tap at
    // 12.0 the button is enabled again at 17.0.
    mayRefreshAt = Time::now + pause;
    RequestRecommendations();
}

void FriendRecommendWidget::SetRecommendFriends(FriendRecommendations list) {
    recommandList = list;
    recommendGrid->ScrollToStart();
    ShowPlayers();
}

// ---- the search

void FriendRecommendWidget::UpdateSearchType() {
    searchInput->defaultText = StringUtil::GetUIString(SearchesByCode() ? "Friend_InputID" : "Friend_InputName");
    OnChangeInput();
}

void FriendRecommendWidget::SelectSearchType() {
    // A name makes no sense as a code, so the text is cleared. Earlier results stay listed, but
    // ShowPlayers() is still needed because the hint depends on the type of search.
    searchInput->Set("");
    UpdateSearchType();
    ShowPlayers();
}

void FriendRecommendWidget::OnChangeInput() {
    constexpr int MinNickName = 2;
    // Counts UTF-16 units without the surrounding spaces, for names and codes alike: " B " has a
    // length of 1 and disables the button, "Bo" enables it.
    searchButton->enableButton = StringUtil::GetUtf16Length(Trimmed(searchInput->value)) >= MinNickName;
}

void FriendRecommendWidget::OnClickSearchButton() {
    if (!searchButton->enableButton) return; // the Enter key also calls this
    std::string text(Trimmed(searchInput->value));
    int64_t id = SearchesByCode() ? DataHelper::ChangeBase32ToLong(text) : 0;
    // A search by name has the id 0 and passes. This check has to stay ahead of TryLock(), because
    // returning after it would leave the screen locked.
    if (id < 0) return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Friend_Alert_InvalidID");
    if (!requests->TryLock()) return;
    auto search =
        SearchesByCode() ? NetworkHelper::SendFriendSearch(id) : NetworkHelper::SendFriendSearchNickname(text);
    search->Unlock(requests);
}

// Turns the single result into a list. For null the list stays empty, and ShowSearchResults()
// reports the failure.
void FriendRecommendWidget::SetSearchedFriends(Ref<Orvo::FriendRecommendation> found) {
    FriendRecommendations players;
    if (found) players = {found};
    ShowSearchResults(players);
}

void FriendRecommendWidget::SetSearchedFriendsByNickName(FriendRecommendations found) {
    // Puts the players who logged in most recently first. Those with equal times keep the order
    // they arrived in.
    std::ranges::stable_sort(OrEmpty(found), std::ranges::greater(), &Orvo::FriendRecommendation::LastLoginAt);
    ShowSearchResults(found);
}

void FriendRecommendWidget::ShowSearchResults(FriendRecommendations found) {
    searchedList = OrEmpty(found);
    // Removed before the test for an empty list, so that finding nobody but oneself counts as a
    // failed search.
    erase_if(searchedList, [](auto& player) { return IsMe(player->AvatarId); });
    if (searchedList.empty()) WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_FriendSearchFail");
    searchGrid->ScrollToStart();
    ShowPlayers();
}

// ---- invitations

void FriendRecommendWidget::UpdateFBStatus() {
    bool isLoggedIn = FacebookHelper::IsLoggedIn();
    facebookLabel->text = StringUtil::GetUIString("Friend_Facebook_InviteLabel");
    facebookText->text = StringUtil::GetUIString(isLoggedIn ? "Friend_Facebook_Invite" : "Friend_Facebook_Connect");
}

// A player who isn't logged in is sent to the login and has to tap again to invite.
// UpdateFBStatus() words the button accordingly.
void FriendRecommendWidget::OnClickFBInvite() {
    if (FacebookHelper::IsLoggedIn())
        FacebookHelper::FriendInvite();
    else
        FacebookHelper::FBLogin();
}

void FriendRecommendWidget::OnClickCopyID() {
    TNativeCalls::CopyToClipboard(FriendCode(GameManager->Account->UserID()));
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Friend_ID_Copied");
}

void FriendRecommendWidget::OnClickShare() {
    TNativeCalls::ShareMessage(
        StringUtil::GetUIString("FriendInvite_Message", QuillonHubMain::GetStoreLinkUrl().value_or("")));
}

// ---- a player

void FriendRecommendSlot::Awake() {
    Component::Awake();
    // Follows this row's own lock, so just the button that was tapped shows the wait.
    requests->Lock.Subscribe(this, [this](bool waits) { waits ? add->Play() : add->Stop(); });
}

void FriendRecommendSlot::UpdateView(const Orvo::FriendRecommendation& player, bool isFriend) {
    // The grid can reuse a row for another player, and a tap meant for the previous one must not
    // add the new one. This compares the old id with the new, so it has to come before the
    // assignment.
    ButtonSubject::IgnoreTapsIfChanged(avatarId, player.AvatarId, {add->object});
    avatarId = player.AvatarId;
    friendName = player.Nickname;
    userName->text = friendName;
    code->text = Format("ID : {0}", FriendCode(avatarId));
    connectAt->text = StringUtil::GetPastTimeSpanString(ServerClock->Now(), player.LastLoginAt);
    portrait->SetHead(avatarId, player.Head);
    portrait->SetLevel(player.LevelPoint);
    add->SetActive(!isFriend);
}

void FriendRecommendSlot::OnClickInfo() {
    WidgetManager::Instance().ShowAvatarInfo(avatarId, /*isConnectFromFriend=*/false, /*isExistBackWidget=*/true);
}

void FriendRecommendSlot::OnClickAdd() {
    // The lock is taken last, so a refused player doesn't leave it held.
    if (!NetworkHelper::CanAddFriendOrAlert(avatarId) || !requests->TryLock()) return;
    // The text is built now and captured by value, because the row may show somebody else when the
    // answer arrives.
    std::string text = StringUtil::GetUIString("Alert_Friend_Added", friendName);
    NetworkHelper::SendFriendAdd(avatarId)->Unlock(requests)->OnSuccess(
        [text] { WidgetManager::Instance().AlertWithString(AlertMessageType::Info, text); });
}

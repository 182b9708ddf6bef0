/*
 * Fills one strip of cards from the list of the current tab. Opening the screen, changing tab or
 * grade, closing the search and dragging to the end all lead to FetchDataToGrids, which clears the
 * strip for page 1, adds cached items or sends a request, then refreshes the surroundings. A reply
 * enters through UpdateSyncedData and takes the same path, now with the page in the cache. The
 * search bypasses this path but fills the same strip.
 */
#include "features/friends/friend_widget.h"
#include "core/config/game_config.h"
#include "core/locale/string_util.h"
#include "engine/device/letters.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "features/friends/friend_recommend_widget.h"
#include "features/friends/friend_slot.h"
#include "foundation/text/format.h"
#include "jobs/session/scene_helper.h"
#include "platform/publisher/facebook_helper.h"
#include "protocol/avatar.h"
#include "protocol/friend.h"
#include "protocol/guild.h"
#include "protocol/list_search.h"
#include "requests/social/facebook_requests.h"
#include "requests/social/friend_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/social/friend_lists.h"
#include "state/social/visit_list_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/npc_town.h"
#include "state/town/resident_data.h"
#include "state/town/visiting.h"
#include "ui/framework/labels/player_facts.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"

COMPONENT(FriendWidget, CardStrip, (),
    (ChangeTab, OnClickInfo, OnClickVisit, OnClickAddFriend, OnClickGuild, OnClickSpecialtyGrade, OnClickSearchFromList,
        OnClickSearchBtn, OnClickSearchClose, UpdateFBStatus))

void FriendWidget::Open() {
    using enum GUIViewOption;
    UIManager::Instance().ChangeToGUIView(Id, NoDim | TopHUD | CloseOnTouchBG);
}

void FriendWidget::OnStart() {
    // UIManager keeps both choices while the screen is closed, and OnEndShrink writes them back.
    // The tab has to be a value of Tab, because SetTabView uses it as an index without checking
    // it.
    currentTabIndex = UIManager::Instance().GetTabIndex(UITabs::Social);
    currentSpGrade = UIManager::Instance().GetTabIndex(UITabs::SpecialtyGrade);
    SocialNetworkPanel::ForgetEarlierInvitations();
}

void FriendWidget::OnSetupView() {
    constexpr float columnOfHelp = 128; // room for the HUD's visit buttons at the left edge
    if (!DataManager::Instance().IsInMyTown())
        for (auto part : PartsAtLeft()) Find(std::string("Child/") + part)->position.x += columnOfHelp;
    uiGrid->InitData();
    auto scrollView = uiGrid->m_ReuseScrollView;
    scrollView->onMomentumMove = [me = Ptr(this)] {
        if (me) me->OnDragSlot();
    };
    scrollView->onDragFinished = scrollView->onMomentumMove; // there is no momentum if the finger rests at the end
    scrollView->onStoppedMoving = [me = Ptr(this)] {
        if (me) me->hasRequestedInDrag = false;
    };
    // The position of an option is the grade itself, with 0 for any, so currentSpGrade serves as
    // both without conversion. If the constant is positive, the options are 0 to 3, otherwise 0 to
    // 2.
    std::vector<std::string> grades = {StringUtil::GetUIString("FriendView_AnyGrade")};
    int highestGrade = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::SpecialtyGradeOpen) > 0 ? 3 : 2;
    for (int grade = 1; grade <= highestGrade; ++grade)
        grades.push_back(StringUtil::GetUIString("FriendView_Grade", std::to_string(grade)));
    specialtyGrade->SetOptions(grades, currentSpGrade);
}

void FriendWidget::OnUpdateView() {
    searchPopup->SetActive(false);
    FetchDataToGrids(1);
}

void FriendWidget::OnEndShrink() {
    UIManager::Instance().SetTabIndex(UITabs::Social, currentTabIndex);
    UIManager::Instance().SetTabIndex(UITabs::SpecialtyGrade, currentSpGrade);
}

// ---- the cards

void FriendWidget::FetchDataToGrids(int16_t pageNo) {
    // Has to be set first, because AddCellsOfTab reads it and AddOrRequestPage lowers it again if
    // the page must be requested. For page 1 that leaves 0, for page 3 it leaves 2, which is how
    // UpdateSyncedData recognises the reply as the next page.
    currentPage = pageNo;
    if (pageNo == 1) {
        uiGrid->ResetPosition();
        uiGrid->ClearItem();
        currentTownIndex = -1;
    }
    ShowWaitPanelWhileLocked(nullptr);
    AddCellsOfTab();
    ShowCells();
    SetTabView();
}

void FriendWidget::AddCellsOfTab() {
    auto& data = DataManager::Instance();
    // In other towns, the lists of helpers and of friends who need help aren't renewed when they expire.
    auto mayRenew = [&](bool& hasAsked) { return !std::exchange(hasAsked, true) || data.IsInMyTown(); };
    switch (currentTabIndex) {
    case TabFriend:
        // Added before the friends are requested, so the town is listed while they load. The reply
        // for page 1 clears the strip first, so the card doesn't appear twice.
        if (currentPage == 1) AddNpcTown();
        return AddOrRequestPage(data.Friend, NetworkHelper::SendFriendList);
    case TabGuildFriend: return AddGuildMates();
    case TabFollower:
        data.Follower->AddTempFollowersToPage(currentPage);
        return AddOrRequestPage(data.Follower, NetworkHelper::SendFriendFollowerList);
    case TabVisit:
        for (auto& visited : data.Visit->listData()) AddFriendCellData(visited);
        return;
    // Reading the flag also sets it, even if the page turns out to be cached. While the flag is
    // still false, mayRenew returns true in any town, after that only in the player's own. The
    // flag belongs to the list's data, and this screen doesn't reset it.
    case TabHelper:
        return AddOrRequestPage(
            data.Helper, NetworkHelper::SendFriendHelperList, mayRenew(data.Helper->isFirstHelperReq));
    case TabSupplyHelp:
        return AddOrRequestPage(data.HelpSupplyNeeder, NetworkHelper::SendFriendSupplyHelpNeederPaper,
            mayRenew(data.HelpSupplyNeeder->isFirstSupplyNeederReq));
    case TabHandHelp:
        return AddOrRequestPage(data.HelpHandNeeder, NetworkHelper::SendFriendHandHelpNeederPaper,
            mayRenew(data.HelpHandNeeder->isFirstHandNeederReq));
    case TabFacebook:
        return AddOrRequestPage(
            data.FacebookFriend, NetworkHelper::SendFacebookFriendList, FacebookHelper::IsLoggedIn());
    }
}

template<class Pages> void FriendWidget::AddOrRequestPage(Ref<Pages> list, void (*send)(int16_t), bool mayRenew) {
    ShowWaitPanelWhileLocked(list);
    // If the page has to be requested, currentPage doesn't include it before it has arrived.
    if (list->IsServerSyncing() || (list->IsCacheExpired(currentPage) && mayRenew)) return send(currentPage--);
    if (auto page = list->GetPaper(currentPage))
        for (auto& item : OrEmpty(page->ItemList)) AddFriendCellData(item);
}

// Drops the old subscription before making a new one, otherwise the panel would react to two
// lists. Without a list, nothing is left to end the animation, so it is stopped by hand.
void FriendWidget::ShowWaitPanelWhileLocked(Ref<LockableBase> list) {
    if (waiting) waiting->Dispose();
    waiting = list ? waitPanel->Bind(list->Lock.AsStream()) : nullptr;
    if (!list) waitPanel->Stop();
}

// While the search is open, the strip holds its results, so the page isn't shown; closing the
// search loads the tab again. With currentPage at 2, page 3 is appended, while any other page
// makes the list start again from page 1.
void FriendWidget::UpdateSyncedData(int tab, int16_t pageNo) {
    hasRequestedInDrag = false;
    if (tab != currentTabIndex || searchPopup->ActiveSelf()) return;
    // If the page was requested before the screen was closed and opened again, the pages before it are missing.
    FetchDataToGrids(pageNo == currentPage + 1 ? pageNo : int16_t(1));
}

void FriendWidget::AddNpcTown() {
    auto town = New<Orvo::FriendPaperItem>();
    town->AvatarId = GameConfig::Contents::NpcTownID;
    town->LevelPoint = FriendSlot::NpcTownLevel;
    AddFriendCellData(town);
}

// Turns members into friend items, so that the cards and clicks needn't know about guilds. An
// applicant's guild passes HasGuild as well, so its members are listed, but not the player or
// others who have only applied.
void FriendWidget::AddGuildMates() {
    auto guild = DataManager::Instance().MyAvatar->Guild;
    if (!guild->HasGuild()) return;
    for (auto& member : OrEmpty(guild->Guild->MemberList)) {
        const bool hasOnlyApplied = member->MemberState == Orvo::GuildMemberState::JoinPending;
        if (hasOnlyApplied || IsMe(member->MemberId)) continue;
        auto mate = New<Orvo::FriendPaperItem>();
        mate->AvatarId = member->MemberId;
        mate->Nickname = member->Nickname;
        mate->Head = member->MemberHead;
        mate->LevelPoint = member->LevelPoint;
        mate->LoginAt = member->LastLoginAt;
        AddFriendCellData(mate);
    }
}

static bool IsOfGrade(const Orvo::FriendPaperItem&, int) { return true; }
static bool IsOfGrade(const Orvo::FriendNeedHelpPaperItem& needer, int grade) { return needer.SpecialtyGrade == grade; }

template<class Item> void FriendWidget::AddFriendCellData(Ref<Item> item) {
    auto& data = DataManager::Instance();
    if (currentTabIndex != TabFollower && data.IsBlockUser(item->AvatarId)) return;
    if (currentTabIndex == TabHandHelp && currentSpGrade != 0 && !IsOfGrade(*item, currentSpGrade)) return;
    // The number of cards so far is the index the next one gets: with three cards present, the new
    // one is at 3. Players skipped above take no place, so this has to come after the checks and
    // before AddItem.
    if (data.Resident && data.Resident->ID == item->AvatarId) currentTownIndex = int(uiGrid->Items().size());
    uiGrid->AddItem(New<FriendCellData>(item, /*dormantSign=*/currentTabIndex == TabFriend));
}

void FriendWidget::ShowCells() {
    uiGrid->m_ReuseScrollView->DisableSpring();
    uiGrid->UpdateAll();
    facebookView->SetActive(currentTabIndex == TabFacebook);
    if (currentTabIndex == TabFacebook) UpdateFBStatus();
    if (currentPage == 1 && currentTownIndex != -1) uiGrid->SetPosition(currentTownIndex);
}

// Puts the panel of the social network after the last card.
void FriendWidget::UpdateFBStatus() {
    if (currentTabIndex != TabFacebook) return;
    // Comes first, because Width depends on whether the messenger part is shown. The position is
    // the panel's centre: if the cards end at 2000 and it is 630 wide, it is placed at 2315 and
    // the bounds reach to 2630.
    facebookView->UpdateFBStatus();
    float end = uiGrid->object->position.x + float(int(uiGrid->Items().size()) * uiGrid->m_cellWidth);
    facebookView->object->position.x = end + facebookView->Width() / 2;
    auto scrollView = uiGrid->m_ReuseScrollView;
    scrollView->bounds.Include(Vec3{end + facebookView->Width(), -uiGrid->object->position.y, 0});
    scrollView->RestrictWithinBounds(/*instant=*/true);
}

int FriendWidget::LastPage() const {
    auto& data = DataManager::Instance();
    int known = currentTabIndex == TabFollower   ? data.Follower->LastPageNo
                : currentTabIndex == TabFacebook ? data.FacebookFriend->LastPageNo
                                                 : 0;
    // Tabs without a known number of pages count as one page. The minimum also matters before the
    // first reply: currentPage is then 0, so a drag can request page 1 again.
    return std::max(known, 1);
}

// Requests the next page once the end of the list is visible. Only repeats the request after the list has stopped
// moving, otherwise a page that doesn't arrive would be requested again and again.
void FriendWidget::OnDragSlot() {
    auto view = uiGrid->m_ReuseScrollView;
    // The offset gets more negative as the cards move left, so this is the right edge of the
    // visible part. With a panel 1000 wide and an offset of -1400, it is 2400; eleven cards of 210
    // end at 2310, so the end is visible.
    float seen = view->Panel()->size.x - view->ScrollOffset().x;
    bool isAtEnd = seen > float(int(uiGrid->Items().size()) * uiGrid->m_cellWidth);
    // The flag is tested last, so it is only set if a page is really fetched. A cached page sets
    // it too, so one movement doesn't run through several cached pages.
    if (isAtEnd && currentPage < LastPage() && !std::exchange(hasRequestedInDrag, true))
        FetchDataToGrids(int16_t(currentPage + 1));
}

// ---- around the cards

void FriendWidget::SetTabView() {
    struct Texts {
        const char *empty, *desc;
    };
    // In the order of Tab, one entry for each; the numbers in the keys don't follow it. A new tab
    // needs an entry at its own position.
    constexpr Texts texts[] = {{"FriendView_Empty", "FriendView_Desc0"}, {"FriendView_Empty5", "FriendView_Desc7"},
        {"FriendView_Empty1", "FriendView_Desc1"}, {"FriendView_Empty4", "FriendView_Desc6"},
        {"FriendView_Empty2", "FriendView_Desc2"}, {"FriendView_Empty3", "FriendView_Desc3"},
        {"FriendView_Empty3", "FriendView_Desc4"}, {"FriendView_Facebook", "FriendView_Desc5"}};
    auto guild = DataManager::Instance().MyAvatar->Guild;
    // HasGuild is also true for somebody who has only applied, hence the second test. An applicant
    // gets a description of their own, and noGuild stays hidden.
    bool isGuildTab = currentTabIndex == TabGuildFriend, isApplicant = guild->HasGuild() && !guild->HasJoinGuild();
    noGuild->SetActive(isGuildTab && !guild->HasGuild());
    empty->text = StringUtil::GetUIString(texts[currentTabIndex].empty);
    desc->text = StringUtil::GetUIString(isGuildTab && isApplicant ? "FriendView_Desc8" : texts[currentTabIndex].desc);

    GetTabOff(TabGuildFriend)
        ->Parent()
        ->SetActive(BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Guild));
    // This tab is only visible while it is selected, because only other screens lead to it.
    GetTabOff(TabHandHelp)->Parent()->SetActive(currentTabIndex == TabHandHelp);
    tabs->Select(currentTabIndex);
    tabs->Get<GridLayout>()->Reposition();
    gradeView->SetActive(currentTabIndex == TabHandHelp);
    searchButton->SetActive(currentTabIndex == TabFriend);
    UpdateFriendsCount();
}

// Shows that the list is empty, but not while it is still loading.
void FriendWidget::OnUpdateState() {
    CardStrip::OnUpdateState();
    // The wait panel follows the list's lock and can change without ShowCells running, so this is
    // checked here.
    const bool isExplained = noGuild->ActiveSelf() || facebookView->object->ActiveSelf() || searchPopup->ActiveSelf();
    empty->SetActive(uiGrid->Items().empty() && !isExplained && !waitPanel->IsPlaying());
}

void FriendWidget::UpdateFriendsCount() {
    countView->SetActive(currentTabIndex == TabFriend);
    addButton->SetActive(DataManager::Instance().IsInMyTown());
    friendCount->text = Format("{0}/{1}", DataManager::Instance().MyAvatar->GameFriendCount,
        BlueprintStorage::GetConstantInt(Blueprint::ConstantType::GameFriendCountMax));
}

Ptr<SceneObject> FriendWidget::GetTabOff(int index) const { return tabs->Find(std::to_string(index) + "/Off"); }

void FriendWidget::ChangeTab() {
    currentTabIndex = tabs->Current();
    searchPopup->SetActive(false);
    FetchDataToGrids(1);
    CallScript("ChangeTab", {currentTabIndex});
    if (currentTabIndex == TabFacebook && FacebookHelper::IsLoggedIn()) FacebookHelper::FBGameFriendList();
}

void FriendWidget::OnClickSpecialtyGrade() {
    currentSpGrade = specialtyGrade->Current();
    FetchDataToGrids(1);
}

// ---- leaving for other screens and towns

static Ref<FriendCellData> FriendOf(Ptr<SceneObject> slot) { return slot->Get<FriendSlot>()->cellData; }

void FriendWidget::OnClickInfo(Ptr<SceneObject> slot) {
    int64_t avatarID = FriendOf(slot)->AvatarId();
    if (avatarID != GameConfig::Contents::NpcTownID)
        Screens::ShowAvatarInfo(avatarID, /*isConnectFromFriend=*/true, /*isExistBackWidget=*/false);
}

void FriendWidget::OnClickVisit(Ptr<SceneObject> slot) {
    auto who = FriendOf(slot);
    // Null means that the journey is allowed, otherwise it is the alert to show.
    if (auto* alert = Visiting::WhyNotTravel(who->LevelPoint()))
        return WidgetManager::Instance().Alert(AlertMessageType::Info, alert);
    SceneHelper::LeaveTown(who->AvatarId(), /*tryVisitHouse=*/false);
}

void FriendWidget::OnClickAddFriend() {
    UIManager::Instance().ChangeToGUIView<FriendRecommendWidget>(GUIViewOption::Default);
}

void FriendWidget::OnClickGuild() {
    if (!DataManager::Instance().IsInMyTown())
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_UseOnlyMyTown");
    UIManager::Instance().ChangeToGUIView("Guild Widget", GUIViewOption::Default,
        [](Ptr<WidgetBase> guilds) { guilds->object->SendRequired("StartWithList", {}); });
}

// ---- the search

void FriendWidget::OnClickSearchFromList() {
    // If the field is already open with a name in it, searches for that name.
    if (searchPopup->ActiveSelf() && !searchInput->value.empty()) return OnClickSearchBtn();
    searchPopup->SetActive(true);
    nobodyFound->SetActive(false);
    searchInput->defaultText = StringUtil::GetUIString("FreindView_Fuzzysearch_Name");
    searchInput->Set("");
}

void FriendWidget::OnClickSearchBtn() {
    std::string name(Trimmed(searchInput->value));
    if (StringUtil::GetUtf16Length(name) < BlueprintStorage::GetConstantInt(Blueprint::ConstantType::NicknameLengthMin))
        return WidgetManager::Instance().AlertWithString(
            AlertMessageType::Prohibition, EngineUtil::GetNameLengthHint());
    uiGrid->ResetPosition();
    uiGrid->ClearItem();
    // Searches only the friends' pages already in the cache and sends nothing. Blocked players are
    // left out by AddFriendCellData, and the NPCs' town isn't found because only AddNpcTown adds
    // it.
    for (auto& [pageNo, page] : DataManager::Instance().Friend->FriendList)
        for (auto& item : OrEmpty(page->ItemList))
            if (Letters::ContainsIgnoringCase(item->Nickname, name)) AddFriendCellData(item);
    uiGrid->UpdateAll();
    nobodyFound->SetActive(uiGrid->Items().empty());
}

void FriendWidget::OnClickSearchClose() {
    searchPopup->SetActive(false);
    // The results replaced the tab's cards, and pages that arrived meanwhile weren't shown, so
    // everything is built again.
    FetchDataToGrids(1);
}

void FriendWidget::OnNavigateBack() {
    if (searchPopup->ActiveSelf())
        OnClickSearchClose();
    else
        OnClickClose();
}

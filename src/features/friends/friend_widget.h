#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/text_input.h"
#include "features/friends/social_network_panel.h"
#include "protocol/names.h"
#include "ui/framework/buttons/drop_down.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/popups/card_strip.h"

class LockableBase;

// The player's friends, and other players such as guild members and followers. Each has a card with buttons for their
// profile and their town. The server sends most lists in pages. A page is only requested if it isn't known yet, or has
// expired.
class FriendWidget final : public CardStrip {
public:
    static constexpr char Id[] = "Friend Widget";
    enum Tab { TabFriend, TabGuildFriend, TabFollower, TabVisit, TabHelper, TabSupplyHelp, TabHandHelp, TabFacebook };

    static void Open(); // opens the screen on the tab stored under UITabs::Social

    int TabIndex() const { return currentTabIndex; }
    Ptr<SceneObject> GetTabOff(int index) const;    // the tab as it looks while another tab is selected
    void UpdateSyncedData(int tab, int16_t pageNo); // call this when a page for this tab arrives
    void UpdateFBStatus();                          // shows whether the player is logged in to the social network

    void ChangeTab();
    void OnClickInfo(Ptr<SceneObject> slot);
    void OnClickVisit(Ptr<SceneObject> slot);
    void OnClickAddFriend();
    void OnClickGuild();
    void OnClickSpecialtyGrade();
    void OnDragSlot(); // adds the next page once the end of the last page is visible

    void OnClickSearchFromList();
    void OnClickSearchBtn();
    void OnClickSearchClose();
    void OnNavigateBack() override;

protected:
    void OnStart() override;
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnEndShrink() override;
    void OnUpdateState() override;
    std::vector<const char*> PartsAtLeft() const override { return {"FriendText", "Grade"}; }

private:
    void FetchDataToGrids(int16_t pageNo);
    void AddCellsOfTab();
    void AddNpcTown();
    void AddGuildMates();
    template<class Pages> void AddOrRequestPage(Ref<Pages> list, void (*send)(int16_t), bool mayRenew = true);
    template<class Item> void AddFriendCellData(Ref<Item> item);
    void ShowCells();
    int LastPage() const;
    void SetTabView();
    void UpdateFriendsCount();
    void ShowWaitPanelWhileLocked(Ref<LockableBase> list); // null: hides the wait panel

    int currentTabIndex = TabFriend, currentSpGrade = 0; // currentSpGrade: the specialty grade to list; 0: any
    int16_t currentPage = 0;                             // the list contains pages 1 to currentPage
    bool hasRequestedInDrag = false;
    int currentTownIndex = -1; // the card whose town the player is in; -1: none
    Ref<Disposable> waiting;

    Child<TabBar> tabs{"Child/Tabs"};
    Child<TextLabel> empty{"Child/Empty"}, desc{"Child/Hint/Label"}, friendCount{"Child/FriendText/Text"};
    Child<SceneObject> countView{"Child/FriendText"}, addButton{"Child/FriendText/Add"}, noGuild{"Child/NoGuild"};
    Child<SceneObject> searchButton{"Child/Search"}, gradeView{"Child/Grade"};
    Child<DropDown> specialtyGrade{"Child/Grade"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
    Child<SocialNetworkPanel> facebookView{"Child/Views/Network"};
    Child<SceneObject> searchPopup{"Child/SearchPopup"}, nobodyFound{"Child/SearchPopup/Empty"};
    Child<TextInput> searchInput{"Child/SearchPopup/Name/Field"};
};

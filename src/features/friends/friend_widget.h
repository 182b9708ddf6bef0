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

// The player's friends, and other players near to him: a card for each leads to his profile and to his town. Lists that
// the server keeps come in pages, which are asked for only when those at hand have expired.
class FriendWidget final : public CardStrip {
public:
    static constexpr char Id[] = "Friend Widget";
    enum Tab { TabFriend, TabGuildFriend, TabFollower, TabVisit, TabHelper, TabSupplyHelp, TabHandHelp, TabFacebook };

    static void Open(); // on the tab that is remembered under UITabs::Social

    int TabIndex() const { return currentTabIndex; }
    Ptr<SceneObject> GetTabOff(int index) const;    // as seen while another tab is the current one
    void UpdateSyncedData(int tab, int16_t pageNo); // a page of that tab has come
    void UpdateFBStatus();                          // of the social network

    void ChangeTab();
    void OnClickInfo(Ptr<SceneObject> slot);
    void OnClickVisit(Ptr<SceneObject> slot);
    void OnClickAddFriend();
    void OnClickGuild();
    void OnClickSpecialtyGrade();
    void OnDragSlot(); // the next page follows when the end of the last one comes into view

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
    template<class Pages> void AddPage(Ref<Pages> list, void (*send)(int16_t), bool mayRenew = true);
    template<class Item> void AddFriendCellData(Ref<Item> item);
    void ShowCells();
    int LastPage() const;
    void SetTabView();
    void UpdateFriendsCount();
    void ShowWaitFor(Ref<LockableBase> list); // null: for none

    int currentTabIndex = TabFriend, currentSpGrade = 0; // of the specialties that need a hand; 0: any
    int16_t currentPage = 0;                             // the last one that is shown
    bool hasAskedInDrag = false;
    int currentTownIndex = -1; // of the card whose town the player is in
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

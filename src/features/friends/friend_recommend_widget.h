#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/text_input.h"
#include "protocol/names.h"
#include "state/lockable_base.h"
#include "ui/framework/buttons/drop_down.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/effects/t_wait_sprite.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

using FriendRecommendations = List<Ref<Orvo::FriendRecommendation>>; // null: nobody was found

// Helps the player find new friends, with their own code to share, players recommended by the server, and a search.
class FriendRecommendWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Friend Recommend Widget";
    enum Tab { SNS_TAB, RECOMMEND_TAB, SEARCH_TAB };

    Tab firstTab = SNS_TAB;

    // These three functions show what the requests have found.
    void SetRecommendFriends(FriendRecommendations list);
    void SetSearchedFriends(Ref<Orvo::FriendRecommendation> found);
    void SetSearchedFriendsByNickName(FriendRecommendations found);
    void ShowPlayers(); // refreshes both lists; friends can't be added again

    void UpdateFBStatus(); // shows whether the player is logged in to the social network

    void OnClickTab();
    void OnRefreshRecommend(); // also disables the button for a few seconds
    void OnChangeInput();
    void OnClickSearchButton();
    void SelectSearchType();
    void OnClickShare();
    void OnClickCopyID();
    void OnClickFBInvite();
    void OnClickClose() override; // returns to the friends screen

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    void RequestRecommendations();
    void ShowSearchResults(FriendRecommendations found);
    void ShowPlayers(Ptr<ScrollGrid> grid, FriendRecommendations players);
    void UpdateSearchType();
    bool SearchesByCode() const { return searchType->Current() == 1; }
    bool IsTab(Tab tab) const { return tabs->Current() == tab; }

    FriendRecommendations recommandList, searchedList;
    double mayRefreshAt = 0; // when the player can refresh the recommendations again; compared with Time::now

    Child<TabBar> tabs{"Child/Tab"};
    Child<SceneObject> inviteView{"Child/Invite"}, recommendView{"Child/Recommend"}, searchView{"Child/Search"};
    Child<TextLabel> IdLabel{"Child/Invite/ID/Label"}, friendCount{"Child/Count/Label"};
    Child<SceneObject> countView{"Child/Count"}, share{"Child/Invite/Share"}, searchDesc{"Child/Search/SearchDesc"};
    Child<ScrollGrid> recommendGrid{"Child/Recommend/List"}, searchGrid{"Child/Search/List"};
    Child<TButtonEnabler> refreshButton{"Child/Recommend/Refresh"}, searchButton{"Child/Search/Button"};
    Child<TextInput> searchInput{"Child/Search/Input/Field"};
    Child<DropDown> searchType{"Child/Search/Type"};
    Child<TextLabel> facebookLabel{"Child/Invite/FBLogin/Label"}, facebookText{"Child/Invite/FBLogin/Connect/Label"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};

// A player who may become a friend.
class FriendRecommendSlot final : public Component {
public:
    int64_t avatarId = 0;
    std::string friendName;

    void UpdateView(const Orvo::FriendRecommendation& player, bool isFriend);
    void OnClickInfo();
    void OnClickAdd();
    void Awake() override;

private:
    const Ref<LockableBase> requests = New<LockableBase>(); // one lock per row: several players can be added at once
    Child<PortraitView> portrait{"User"};
    Child<TextLabel> userName{"UserName"}, code{"ID"}, connectAt{"ConnectAt"};
    Child<TWaitSprite> add{"Add"};
};

#pragma once
#include "features/settings/account_view.h"
#include "features/settings/language_select_view.h"
#include "features/settings/notification_view.h"
#include "features/settings/options_view.h"
#include "features/settings/protection_view.h"
#include "features/settings/reward_code_view.h"
#include "features/settings/support_view.h"
#include "state/lockable_base.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// The settings screen. Each tab has a page, usually with its own component. Most options that the server saves are sent
// when the screen closes or the window loses the focus.
class SettingWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Setting Widget";
    enum Tab { Options = 1, Language, Protection, Notifications, Account, BlockList, Support, RewardCode };
    int startTab = Options;

    void OnClickTab();
    void OnClickLocalSubmit(); // asks whether to switch to the selected language
    void OnClickDeveloperSetting();
    void OnPressTitle(); // holding the title for 20 seconds shows data about the game
    void OnReleaseTitle();

    // ---- called when something has changed outside of the screen
    void ChangeParentControl();         // the parental lock was changed
    void UpdatePushView();              // the phone's permission for notifications may have changed
    void UpdateExternalAccountButton(); // an account was linked or unlinked
    void WaitPanelStop();               // the login hub has responded
    void OnGetBanAvatarList(List<Ref<Orvo::BlockAvatar>> list); // the list has arrived; null: the server has refused
    void RemoveBlockAvatarItem(int64_t avatarID);               // the player is no longer blocked

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnBeginShrink() override;
    void OnApplicationFocus(bool gained) override;

private:
    void ChangeTab(int tab);
    void SendChoices(); // sends the options that the server saves
    void ShowBlockList();

    Child<TabBar> tabs{"Child/Tabs"};
    Child<SceneObject> views{"Child/Views"};
    Child<OptionsView> options{"Child/Views/1"};
    Child<LanguageSelectView> languageView{"Child/Views/2/Languages"};
    Child<TButtonEnabler> languageButton{"Child/Views/2/Submit"};
    Child<ProtectionView> protection{"Child/Views/3"};
    Child<NotificationView> notifications{"Child/Views/4"};
    Child<AccountView> account{"Child/Views/5"};
    Child<TextLabel> banListTitle{"Child/Views/6/Title"};
    Child<ScrollGrid> banList{"Child/Views/6/List"};
    Child<SupportView> support{"Child/Views/7"};
    Child<RewardCodeView> rewardCode{"Child/Views/8"};
    Child<SceneObject> developer{"Child/Developer"};

    Ref<PreferenceChoices> preferences;
    List<Ref<Orvo::BlockAvatar>> blockAvatarList; // null until the list has first arrived
    int currentTab = Options;
    const Ref<LockableBase> listRequest = New<LockableBase>(); // while it is locked, the tab can't be changed
    double pressTitleAt = 0;
};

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

// The settings: a page for each tab, with a component of its own. What the server keeps is sent when the screen closes.
class SettingWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Setting Widget";
    enum Tab { Options = 1, Language, Protection, Notifications, Account, BlockList, Support, RewardCode };
    int startTab = Options;

    void OnClickTab();
    void OnClickLocalSubmit(); // another language
    void OnClickDeveloperSetting();
    void OnPressTitle(); // who holds the title for a third of a minute sees the game's data
    void OnReleaseTitle();

    // ---- for others
    void ChangeParentControl();                                 // the parents' lock has changed
    void UpdatePushView();                                      // the player may have changed what his phone allows
    void UpdateExternalAccountButton();                         // an account was linked, or no longer is
    void WaitPanelStop();                                       // the hub has answered
    void OnGetBanAvatarList(List<Ref<Orvo::BlockAvatar>> list); // absent: the server has refused
    void RemoveBlockAvatarItem(int64_t avatarID);               // is no longer blocked

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnBeginShrink() override;

private:
    void ChangeTab(int tab);
    void SendChoices(); // those that the server keeps
    void DrawBlockList();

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
    List<Ref<Orvo::BlockAvatar>> blockAvatarList; // absent until it has first come
    int currentTab = Options;
    const Ref<LockableBase> listRequest = New<LockableBase>(); // it keeps the tab, whatever else the screen waits for
    double pressTitleAt = 0;
};

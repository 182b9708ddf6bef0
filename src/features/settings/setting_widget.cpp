/*
 * Ties the pages of the settings screen together and decides when their changes reach the server.
 * The pages for options and notifications write into one shared PreferenceChoices, which is sent
 * when the screen closes, when the window loses the focus, or when the player agrees to another
 * language. The screen itself manages the tabs and the list of blocked players, which is requested
 * when its tab is first shown. News from outside arrives through public methods that pass it on to
 * the page concerned.
 */
#include "features/settings/setting_widget.h"
#include "core/config/game_config.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/time/time.h"
#include "features/settings/banned_slot.h"
#include "net/net_message_context.h"
#include "protocol/friend.h"
#include "protocol/list_search.h"
#include "requests/social/friend_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/popups/notice2_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(SettingWidget, PopupBaseType1, (startTab),
    (OnClickTab, OnClickLocalSubmit, OnClickDeveloperSetting, OnPressTitle, OnReleaseTitle, ChangeParentControl,
        UpdateExternalAccountButton))

void SettingWidget::OnSetupView() {
    // Both pages must share one object, or SendChoices would miss the changes made on one of them.
    options->preferences = notifications->preferences = preferences = New<PreferenceChoices>();
    // A list that is still loading shouldn't look like an empty one.
    banList->HideEmptyHintDuring(listRequest);
    developer->SetActive(GameConfig::Build->DistroTarget == GameConfig::DistributionTarget::HM_Dev);
}

void SettingWidget::OnUpdateView() {
    options->UpdateView();
    protection->UpdateView();
    notifications->ResetPushView();
    account->UpdateExternalAccountButton();
    support->ResetContactView();
    rewardCode->UpdateView();
    // Comes last, because the tab may need more work on pages that have just been reset.
    ChangeTab(startTab);
}

void SettingWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    // Checked continually, since the selection changes inside the language page, which doesn't
    // report it here.
    languageButton->enableButton = languageView->HasChosenAnother();
}

// ---- tabs

void SettingWidget::OnClickTab() { ChangeTab(listRequest->IsLocked() ? currentTab : tabs->Current() + 1); }

void SettingWidget::ChangeTab(int tab) {
    currentTab = tab;
    // Tabs count from 1 here but from 0 in the tab bar, while the pages are named after the
    // number. BlockList is 6, so it selects entry 5 and shows the page "6".
    tabs->Select(tab - 1);
    for (auto& view : views->Children()) view->SetActive(view->name == std::to_string(tab));
    if (tab == Notifications) notifications->UpdatePushView();
    if (tab != BlockList) return;
    ShowBlockList();
    // Once a list has arrived, later visits reuse it. After a refusal it is still null, so the
    // next visit asks again. The lock prevents a second request while one is running.
    if (!blockAvatarList && listRequest->TryLock()) NetworkHelper::SendBlockAvatarList()->Unlock(listRequest);
}

// ---- closing

void SettingWidget::SendChoices() {
    preferences->Send();
    options->SendDayAndNight();
    notifications->SendPushChoice();
}

void SettingWidget::OnBeginShrink() { // called even if another screen replaces this one
    WidgetManager::Instance().Hide(Notice2Widget::Id);
    SendChoices();
    DataManager::Instance().Local->Save(); // the game may be killed without warning
}

// Sends the choices when the player leaves the window. Otherwise they could be lost, because the game restarts if the
// connection is lost in the meantime, or if the player is away for too long.
void SettingWidget::OnApplicationFocus(bool gained) {
    // Closing the screen sends the choices as well, so this is needed only while it is open.
    if (!gained && IsExpanded()) SendChoices();
}

void SettingWidget::OnClickLocalSubmit() {
    if (!languageView->HasChosenAnother()) return;
    languageView->AskToChange([SELF](bool changes) { changes ? SendChoices() : languageView->UpdateLanguageView(); });
}

// ---- parental control

void SettingWidget::ChangeParentControl() {
    // The protection page rereads the avatar's data, and the options page must follow, because its
    // protected options switch between check box and padlock.
    protection->ChangeParentControl();
    options->ApplyParentControl();
    HUDChanges->all = true;
}

// ---- blocked players

void SettingWidget::OnGetBanAvatarList(List<Ref<Orvo::BlockAvatar>> list) {
    // After a refusal the list stays as it was, but the page is still drawn.
    if (list) blockAvatarList = list;
    ShowBlockList();
}

void SettingWidget::ShowBlockList() {
    // The list can be null here, as the page is drawn before the response arrives. The title then
    // shows a count of 0.
    auto blocked = OrEmpty(blockAvatarList);
    int mostBlocked = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::BlockAvatarCountMax);
    banListTitle->text =
        StringUtil::GetUIString("BlackList_Tile", ToNumberString(blocked.size()), ToNumberString(mostBlocked));
    banList->Fill(blocked, [](Ptr<SceneObject> row, auto& avatar) { row->Get<BannedSlot>()->SetData(avatar); });
}

void SettingWidget::RemoveBlockAvatarItem(int64_t avatarID) {
    auto blocked = FindBy(blockAvatarList, &Orvo::BlockAvatar::AvatarId, avatarID);
    // Without an entry there is no name to show and nothing to remove.
    if (!blocked) return;
    WidgetManager::Instance().AlertWithString(
        AlertMessageType::Info, StringUtil::GetUIString("BlackList_SuccessUnLock", blocked->Nickname));
    RemoveFirstBy(blockAvatarList, &Orvo::BlockAvatar::AvatarId, avatarID);
    ShowBlockList();
}

// ---- called when something has changed outside of the screen

void SettingWidget::UpdatePushView() { notifications->UpdatePushView(); }
void SettingWidget::UpdateExternalAccountButton() { account->UpdateExternalAccountButton(); }
void SettingWidget::WaitPanelStop() { account->WaitPanelStop(); }

// ---- for developers

void SettingWidget::OnClickDeveloperSetting() {
    UIManager::Instance().ChangeToGUIView("Developer Setting Widget", GUIViewOption::Default);
}

void SettingWidget::OnPressTitle() { pressTitleAt = Time::unscaled; }

void SettingWidget::OnReleaseTitle() {
    constexpr double HoldSeconds = 20;
    // The time must exceed the limit: pressed at 100 and released at 120.5, it opens the console,
    // but released at 119 it doesn't.
    if (Time::unscaled - pressTitleAt > HoldSeconds) WidgetManager::Instance().Spawn("GameInfoConsole");
}

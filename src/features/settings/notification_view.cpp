/*
 * Brings together settings from four places: the local data, the shared preferences, the hub's
 * push group and the flag for all actions by other players. ResetPushView reads the current state
 * and builds the rows. A tap on a row goes through OnChanged to the place that belongs to its
 * kind, from which IsKindEnabled reads it again. The main check box overwrites the choices for the
 * single kinds and makes the rows grey when it is off. `preferences` must be set before rows are
 * shown, since rows for server kinds read it.
 */
#include "features/settings/notification_view.h"
#include "core/config/game_config.h"
#include "core/events/timer_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/log/log_channels.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/native/t_native_calls.h"
#include "protocol/avatar.h"
#include "protocol/table.h"
#include "protocol/text.h"
#include "requests/avatar/profile_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/framework/popups/notice2_widget.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(NotificationSlot, Component, (), (OnClickCheckBox))
COMPONENT(NotificationView, Component, (), (OnClickTogglePushAllow))

using PushKind = NotificationSlot::PushKind;
using PushType = NotificationSlot::PushType;
using SettingKey = PlayerLocalData::Key;

// ---- a row

void NotificationSlot::Show(const PushKind& shown, bool value, bool pushAll) {
    kind = shown;
    // Both labels need the text because only one of them is visible: the one in the check box or
    // the one in its grey replacement.
    label->text = disabledLabel->text = StringUtil::GetUIString("Setting_Noti_" + kind.textKey);
    box->value = value;
    box->SetActive(pushAll);
    disabled->SetActive(!pushAll);
}

void NotificationSlot::OnClickCheckBox() {
    // Passes on the box's value as it is after the tap. A row outside a NotificationView does
    // nothing.
    if (auto page = object->GetInParents<NotificationView>()) page->OnChanged(kind, box->value);
}

// ---- the kinds

// Returns the kinds of actions by other players for which the phone can show notifications.
static std::vector<Blueprint::AvatarPreferenceType> ServerKinds() {
    std::vector<Blueprint::AvatarPreferenceType> types;
    for (auto& [type, value] : DataManager::Instance().MyAvatar->AvatarPreferences) {
        auto row = Row<Blueprint::AvatarPreference>(type);
        // Types without a row in the table are skipped. OneToOneChatPropose is left out here
        // because the OptionsView has its own check box for it.
        if (row && row->Push && type != PreferenceChoices::Type::OneToOneChatPropose) types.push_back(type);
    }
    return types;
}

// Returns all kinds of notifications. In the LocalPush table, the rows from the ID StartServerPush onwards represent
// those that the server sends.
static std::vector<PushKind> AllKinds() {
    auto& setting = *GameConfig::CurrentSetting;
    auto serverKinds = ServerKinds();
    std::vector<PushKind> kinds;
    for (auto [id, push] : Table<Blueprint::LocalPush>()) {
        // Tested first, so this ID counts as System on either side of StartServerPush. For server
        // rows only the distance matters: if StartServerPush is 100, row 102 stands for
        // serverKinds[2], and its own name isn't used. Rows beyond the end of `serverKinds` add
        // nothing.
        if (id == setting.SystemNoti)
            kinds.push_back({PushType::System, Format("{0:00}", id)});
        else if (id < setting.StartServerPush)
            kinds.push_back({PushType::Local, push->Name, push->Name});
        else if (size_t server = size_t(id - setting.StartServerPush); server < serverKinds.size())
            kinds.push_back({PushType::Server, Name(serverKinds[server]), /*localName=*/"", serverKinds[server]});
    }
    // This kind has no row in the table, so it is added by hand at the end.
    kinds.push_back({PushType::Mutually, "Mutually"});
    return kinds;
}

bool NotificationView::IsKindEnabled(const PushKind& kind) const {
    switch (kind.type) {
    // A kind without a saved choice counts as enabled.
    case PushType::Local: return DataManager::Instance().Local->Get(kind.localName, true);
    case PushType::Server: return preferences->Get(kind.serverType);
    case PushType::System: return QuillonHubPlugin::GetGroupPushOnOff(GameConfig::CurrentSetting->HubPushGroupId);
    case PushType::Mutually: return pushMutuallyAllow;
    default: return false;
    }
}

// Local and System choices are passed on at once. The other two are only remembered: Server kinds
// until `preferences` is sent, and Mutually until SendPushChoice.
void NotificationView::OnChanged(const PushKind& kind, bool value) {
    switch (kind.type) {
    case PushType::Local: return DataManager::Instance().Local->Set(kind.localName, value);
    case PushType::Server: return preferences->Set(kind.serverType, value);
    case PushType::System:
        return QuillonHubPlugin::SetGroupPushOnOff(GameConfig::CurrentSetting->HubPushGroupId, value);
    case PushType::Mutually: pushMutuallyAllow = value; return;
    default: return;
    }
}

// ---- the page

static bool IsPushWanted() {
    // The phone's permission and the player's choice are kept apart. Withdrawing the permission
    // leaves the saved choice as it is, so notifications come back once the phone allows them
    // again.
    return TNativeCalls::EnablePushNotification() &&
           DataManager::Instance().Local->Get(SettingKey::Setting_AllPush, true);
}

void NotificationView::ResetPushView() {
    pushMutuallyAllow = DataManager::Instance().PushEnabled;
    pushAllAllow = IsPushWanted();
    QuillonHubMain::SetPushEnabled(pushAllAllow);
    UpdateRows();
}

void NotificationView::UpdatePushView() {
    // Unlike ResetPushView, this doesn't touch `pushMutuallyAllow`, so a choice that hasn't been
    // sent yet isn't lost.
    if (pushAllAllow == IsPushWanted()) return;
    pushAllAllow = IsPushWanted();
    QuillonHubMain::SetPushEnabled(pushAllAllow);
    UpdateRows();
}

void NotificationView::UpdateRows() {
    allPush->value = pushAllAllow;
    list->Fill(AllKinds(), [SELF](Ptr<SceneObject> row, auto& kind) {
        row->Get<NotificationSlot>()->Show(kind, IsKindEnabled(kind), pushAllAllow);
    });
}

void NotificationView::OnClickTogglePushAllow() {
    bool value = allPush->value;
    // UpdateRows sets the box to `pushAllAllow`. If that leads to a call of this method, it ends
    // here.
    if (value == pushAllAllow) return;
    // The phone doesn't allow notifications, so the box goes back to off and no choice is saved.
    // The player is asked about opening the phone's settings instead.
    if (value && !TNativeCalls::EnablePushNotification()) {
        allPush->value = false;
        return QuestionWidget::Ask(object, StringUtil::GetUIString("Setting_NotiPermission_desc"), [] {
            UIManager::Instance().ChangeToBasicState();
            TNativeCalls::OpenDeviceSettingUI();
        });
    }
    pushAllAllow = value;
    // Has to run before UpdateRows, which reads the choices written here.
    AllPushChange(value);
    UpdateRows();
    if (!value) return;
    WidgetManager::Instance().Show<Notice2Widget>(
        [](auto notice) { notice->SetNoticeString(StringUtil::GetUIString("Setting_PushNotice")); });
    After(3, [SELF] { WidgetManager::Instance().Hide(Notice2Widget::Id); });
}

// Gives the single kinds the same value as the main check box. Earlier choices aren't remembered:
// switching everything off and on again also enables kinds that the player had disabled before.
void NotificationView::AllPushChange(bool value) {
    auto local = DataManager::Instance().Local;
    local->Set(SettingKey::Setting_AllPush, value);
    // Covers the whole table, although IsKindEnabled reads these keys only for Local kinds.
    for (auto [id, push] : Table<Blueprint::LocalPush>()) local->Set(push->Name, value);
    preferences->SetAllNotifications(value);
    pushMutuallyAllow = value;
    QuillonHubMain::SetPushEnabled(value);
}

void NotificationView::SendPushChoice() {
    // Compares with the state known to the DataManager, so switching the box off and on again
    // before this call sends nothing.
    if (DataManager::Instance().PushEnabled != pushMutuallyAllow)
        NetworkHelper::SendAvatarPushEnable(pushMutuallyAllow);
}

/*
 * Registers samples that open the settings screen at a given tab, and some related popups and
 * consoles, without playing up to them. Samples whose page depends on the avatar's data change
 * that data first, and the one for blocked players supplies the server's response itself. The
 * preparation has to come before the screen opens, because the pages read the data while they are
 * set up.
 */
#include "features/settings/coupon_widget.h"
#include "features/settings/developer/movie_editor_console.h"
#include "features/settings/language_widget.h"
#include "features/settings/setting_widget.h"
#include "platform/console/console_manager.h"
#include "protocol/friend.h"
#include "protocol/login.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static void OpenSettingsAt(SettingWidget::Tab tab) {
    // The screen's OnUpdateView ends by switching to startTab, so the tab has to be set before
    // that runs.
    UIManager::Instance().ChangeToGUIView<SettingWidget>(
        GUIViewOption::Default, [tab](auto settings) { settings->startTab = tab; });
}

SAMPLE("Setting Widget") { OpenSettingsAt(SettingWidget::Options); }
SAMPLE("Setting Widget: languages") { OpenSettingsAt(SettingWidget::Language); }
SAMPLE("Setting Widget: what parents lock") { OpenSettingsAt(SettingWidget::Protection); }
SAMPLE("Setting Widget: locked by parents") {
    // Both fields are needed: the PIN makes the page show an active lock, and the mode decides
    // which row has the padlock. This changes the shared avatar data, so later samples see the
    // lock too.
    auto me = DataManager::Instance().MyAvatar;
    me->ParentControlMode = Orvo::ParentControlMode::ProtectCrystal;
    me->ParentControlPassward = "a sample's";
    OpenSettingsAt(SettingWidget::Protection);
}
SAMPLE("Setting Widget: notifications") { OpenSettingsAt(SettingWidget::Notifications); }
SAMPLE("Setting Widget: the account") { OpenSettingsAt(SettingWidget::Account); }
SAMPLE("Setting Widget: blocked players") {
    // Must be registered before the screen opens, since showing this tab sends the request
    // straight away.
    Sample::RespondTo<Orvo::BlockAvatarListReq>([](auto&) {
        auto response = New<Orvo::BlockAvatarListAck>();
        response->BlockAvatarList = New<List<Ref<Orvo::BlockAvatar>>>();
        for (const char* name : {"Grumpy", "Someone", "A rather long name"}) {
            auto blocked = New<Orvo::BlockAvatar>();
            // Gives the IDs 1, 2 and 3. They must differ, because a player is removed from the
            // list by ID.
            blocked->AvatarId = int64_t(response->BlockAvatarList.size()) + 1;
            blocked->Nickname = name;
            response->BlockAvatarList.push_back(blocked);
        }
        return response;
    });
    OpenSettingsAt(SettingWidget::BlockList);
}
SAMPLE("Setting Widget: help") {
    // The help page shows the coupon button only for an active coupon option of the build's own
    // store, so the button appears here only in a build for this store.
    auto option = New<Orvo::MarketOption>();
    option->OptionType = Orvo::MarketOptionType::Coupon;
    option->MarketType = Orvo::MarketType::GooglePlayStore;
    option->Active = true;
    // Replaces the whole list, so no earlier option can be found first.
    DataManager::Instance().MyAvatar->MarketOptions = {option};
    OpenSettingsAt(SettingWidget::Support);
}
// Below level 15 this shows the locked state of the page.
SAMPLE("Setting Widget: gift codes") { OpenSettingsAt(SettingWidget::RewardCode); }

SAMPLE("Coupon Widget") { WidgetManager::Instance().Show<CouponWidget>(); }
SAMPLE("Language Widget") { WidgetManager::Instance().Show<LanguageWidget>(); }

SAMPLE("DevConsole") { ConsoleManager::Instance().Open(); }
SAMPLE("MovieEditorConsole") { MovieEditorConsoleManager::Instance().Open(); }
// Opens the same console as holding the title of the settings screen.
SAMPLE("GameInfoConsole") { WidgetManager::Instance().Spawn("GameInfoConsole"); }

/*
 * Checks when the settings screen sends, saves or refuses a change. Tests open a tab, flip
 * switches and then close the screen, which is the moment when changed preferences go to the
 * server. Device settings are stored locally, and the phone's permission is simulated through
 * DeviceAnswers. Open must come before Close and the two flip helpers, since they work on the
 * screen it has stored.
 */
#include "engine/app/preferences.h"
#include "features/settings/setting_widget.h"
#include "platform/native/device_answers.h"
#include "protocol/friend.h"
#include "screen_test.h"
#include "state/session/player_local_data.h"
#include "ui/states/manager/ui_manager.h"

namespace {
using Preference = Blueprint::AvatarPreferenceType;

struct SettingsTest : ScreenTest {
    Ptr<SettingWidget> screen;

    SettingsTest() { me->AvatarPreferences = {{Preference::LetterAdd, true}, {Preference::OneToOneChatPropose, true}}; }
    void Open(int tab = SettingWidget::Options) {
        UIManager::Instance().ChangeToGUIView<SettingWidget>(
            GUIViewOption::Default, [tab](auto settings) { settings->startTab = tab; });
        Run(0.6f);
        screen = WidgetManager::Instance().Get<SettingWidget>();
        ASSERT_TRUE(screen->IsExpanded());
    }
    // Forgets earlier requests first, so the result holds just those made by closing the screen.
    Texts Close() { // returns the requests that it has sent
        sent.clear();
        screen->OnNavigateBack();
        Run(0.6f);
        return sent;
    }
    void Flip(const std::string& toggle) { screen->Find("Child/Views/" + toggle)->Get<Toggle>()->OnClick(); }
    // Flips the switch of a notification, which is found by the words beside it.
    void FlipNotification(const std::string& words) {
        // Stops at the first match. If the words beside the switch change, the test fails here
        // with the words it looked for.
        for (auto& toggle : screen->Find("Child/Views/4/List")->GetAllInChildren<Toggle>())
            if (TextOf(toggle->Find("Label")) == words) return toggle->OnClick();
        FAIL() << "no switch for " << words;
    }
};
}

TEST_F(SettingsTest, OnlyWhatHasChangedIsSent) {
    Open();
    // Both settings end where they began: the chat switch is flipped twice, and the third option
    // is chosen before the first is restored. Closing must compare the final state and send
    // nothing.
    Flip("1/Other/Grid/2/CheckBox"); // private chats
    Flip("1/Other/Grid/2/CheckBox");
    Flip("1/DayAndNight/Grid/2");
    Flip("1/DayAndNight/Grid/0");
    EXPECT_EQ(Close(), Texts());
    Open(SettingWidget::Notifications);
    FlipNotification("Letters");
    Texts told = Close();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_TRUE(told[0].starts_with("Orvo.AvatarPreferenceUpdateReq")) << told[0];
    // The request may name what was flipped, but not the private chats, which were left alone.
    EXPECT_EQ(told[0].find("OneToOneChatPropose"), std::string::npos) << told[0];
    // The preference changes in the player's data when the response arrives. After that the
    // reopened screen has nothing left to send.
    DeliverResponses();
    EXPECT_FALSE(me->AvatarPreferences.at(Preference::LetterAdd));
    Open(SettingWidget::Notifications);
    EXPECT_EQ(Close(), Texts());
}

TEST_F(SettingsTest, DeviceSettingsAreSavedWhenTheScreenCloses) {
    Open();
    Flip("1/Quality/Grid/3");
    Close();
    // Since the program gets no notice of its end, the setting can't owe its place in the
    // preferences to a save on exit.
    EndGame(); // without notifying the program
    EXPECT_EQ(Preferences::GetText("Setting_Quality"), "Low");
}

TEST_F(SettingsTest, WithoutThePhonesPermissionNotificationsStayOff) {
    DeviceAnswers->Set("permissions", "notifications", "0");
    Open(SettingWidget::Notifications);
    auto all = screen->Find("Child/Views/4/PushAllow")->Get<Toggle>();
    EXPECT_FALSE(all->value);
    // Without the permission, a click asks a question and leaves the switch off.
    all->OnClick();
    EXPECT_FALSE(all->value);
    EXPECT_TRUE(WidgetManager::Instance().IsActive("Question Widget"));
    DeviceAnswers->Set("permissions", "notifications", "1"); // the player has allowed them
    // Has the screen look at the permission again, as the answer has changed while it was open.
    screen->UpdatePushView();
    EXPECT_TRUE(all->value);
    all->OnClick();
    // The default is true, so this passes only if turning everything off has really stored false.
    EXPECT_FALSE(DataManager::Instance().Local->Get("CropComplete", true));
    all->OnClick();
    for (auto& row : screen->Find("Child/Views/4/List/View/Grid")->Children()) {
        auto box = row->GetInChildren<Toggle>();
        // A row without a switch fails too, and the message names the row.
        EXPECT_TRUE(box && box->value) << row->name;
    }
    all->OnClick();
    EXPECT_EQ(Close().size(), 1u) << "letters; private chats aren't notifications";
}

TEST_F(SettingsTest, ARejectedListOfBlockedPlayersDoesNotDisableTheTabs) {
    // Replaces the normal answer with a rejection, which carries no list.
    Sample::RespondTo<Orvo::BlockAvatarListReq>([](auto&) {
        auto response = New<Orvo::BlockAvatarListAck>();
        response->Result = Orvo::BlockAvatarResult::BadTownId;
        return response;
    });
    Open(SettingWidget::BlockList);
    auto helpTab = screen->Find("Child/Tabs/7/Off");
    Click(helpTab);
    // The same click is tried twice. Before the response it must leave the list's view in place;
    // after it, even a rejected one, the tab must open.
    EXPECT_TRUE(screen->Find("Child/Views/6")->ActiveSelf()) << "the list is still loading";
    DeliverResponses();
    Click(helpTab);
    EXPECT_TRUE(screen->Find("Child/Views/7")->ActiveSelf());
}

// The settings, with the finger: options, languages, the parental lock, codes, blocked players.
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "engine/app/application.h"
#include "engine/render/screen.h"
#include "engine/ui/controls.h"
#include "features/settings/developer/movie_editor_console.h"
#include "features/settings/option_check.h"
#include "foundation/log_lines.h"
#include "platform/native/device_answers.h"
#include "platform/publisher/zentro_config.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/login.h"
#include "requests/social/friend_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/town/town_data.h"
#include "ui/states/screens/avatar_info.h"
#include <regex>

namespace settings_play_test {
// Holds the client's settings against the service's own record of them. Single values are compared
// directly. Preferences are added from each side under the same name and type instead, because the
// client keeps a map of flags and the service a list of objects.
AUDIT(Settings) {
    auto& data = DataManager::Instance();
    auto& me = *data.MyAvatar;
    auto& kept = Rules::Me();
    audit.Compare("what parents lock", int(me.ParentControlMode.Get()), int(kept.ParentControlMode));
    audit.Compare("the parents' PIN", me.ParentControlPassward, kept.ParentControlPassword);
    audit.Compare("notifications", data.PushEnabled, Rules::WantsNotifications());
    audit.Compare("the town's chat", int(data.Town->ChatGroupState), int(Rules::Town().ChatGroupState));
    for (auto& [type, allowed] : me.AvatarPreferences) audit.AddClientValues("preference", int(type), allowed);
    for (auto& preference : kept.AvatarPreferenceList)
        audit.AddServiceValues("preference", int(preference->Type), preference->Active);
}
}

namespace {
class SettingsPlay : public PlayTest {
protected:
    // Works only from the town, where the main HUD is shown. Tabs are named by number; the screen
    // opens on tab 1, so that one needs no tap.
    void OpenSettings(const char* tab) {
        Choose("Main HUD Widget/MenuBar");
        Choose("Main HUD Widget/Setting");
        if (tab != std::string("1")) Choose(("Setting Widget/Tabs/" + std::string(tab) + "/Off").c_str());
    }
    void ChooseAll(std::initializer_list<const char*> names) {
        for (auto* name : names) Choose(("Setting Widget/" + std::string(name)).c_str());
    }
    void EnterPIN(const std::string& digits) {
        Tap("Password Widget/Field");
        Type(digits);
        Choose("Password Widget/Send");
    }
};
}

// Expects the choices to survive three ways of leaving: the settings closed before a restart,
// still open while the game ends, and still open when it loses focus and is killed. Each part
// starts from the values the one before has left.
TEST_F(SettingsPlay, EachOptionTakesEffectAtOnceAndIsSaved) {
    Start();
    OpenSettings("1");
    CheckScreen("the options");
    ChooseAll({"Quality/Grid/3", "ViewButton/Grid/0", "Other/Grid/1/CheckBox", "Other/Grid/2/CheckBox", "Other/Grid/5",
        "Other/Grid/6/CheckBox", "DayAndNight/Grid/2"});
    std::map<std::string, bool> chosen; // the options of the device, by their keys
    for (auto& box : Spot("Setting Widget").Object()->GetAllInChildren<OptionCheck>()) {
        // Expects the opposite of the value the box shows now. It has to be read before the tap,
        // and this way the test depends on no default.
        chosen[box->option] = !box->Get<Toggle>()->value;
        Choose(box->object);
    }
    Back();
    WaitUntilCalm();
    // The first pass reads the running game, the second what a restarted game has loaded, so a
    // choice that took effect but wasn't saved fails only in the second.
    for (bool again : {false, true}) {
        if (again) {
            StartAgain(/*killed=*/false);
            Arrive();
        }
        SCOPED_TRACE(again);
        auto& setting = *GameConfig::CurrentSetting;
        EXPECT_EQ(setting.Quality, GameConfig::QualityLevel::Low);
        EXPECT_EQ(Screen->quality, 0);
        EXPECT_FALSE(setting.DiaDoubleTouch);
        for (auto& [key, on] : chosen)
            EXPECT_EQ((*std::ranges::find(setting.Options, key, &DeviceOption::Key))->Get(), on) << key;
        EXPECT_EQ(setting.CompassOrBirdsEyeView, 0);
        EXPECT_EQ(ZentroConfig->CameraType, 2);
        EXPECT_FALSE(MyAvatar().AvatarPreferences.at(Blueprint::AvatarPreferenceType::OneToOneChatPropose));
        EXPECT_EQ(Data().Town->ChatGroupState, Orvo::ChatGroupState::Off);
        EXPECT_EQ(Data().Town->TownDayNightState, Orvo::TownDayNightState::NightAlways);
    }

    OpenSettings("1");
    ChooseAll({"Other/Grid/2/CheckBox", "DayAndNight/Grid/0"});
    // The settings are still open, so what was chosen goes out while the game shuts down. This
    // handler has to be in place by then and answers each request on the spot.
    NetworkManager::Instance().Client(TSocketType::TS).UseFakeServer([this](const Record& request) {
        return service->HandleRequestFrom(player, player, request); // the service itself isn't run while the game ends
    });
    StartAgain(/*killed=*/false);
    Arrive();
    EXPECT_TRUE(MyAvatar().AvatarPreferences.at(Blueprint::AvatarPreferenceType::OneToOneChatPropose));
    EXPECT_EQ(Data().Town->TownDayNightState, Orvo::TownDayNightState::Normal) << "the second of two requests";

    OpenSettings("1");
    ChooseAll({"Other/Grid/2/CheckBox", "DayAndNight/Grid/1"});
    // A killed game gets no chance to send anything as it ends, so the loss of focus has to send
    // the choices, and the wait lets them reach the service before the kill.
    Application::NotifyFocus(false);
    WaitUntilCalm();
    StartAgain(/*killed=*/true);
    Arrive();
    EXPECT_FALSE(MyAvatar().AvatarPreferences.at(Blueprint::AvatarPreferenceType::OneToOneChatPropose));
    EXPECT_EQ(Data().Town->TownDayNightState, Orvo::TownDayNightState::DayAlways) << "the settings were still open";
}

// Goes through the settings twice while an earlier response is held back. Each box is switched
// twice and so ends where it began: on, off, on. Day and night end at the second choice, Normal
// rather than NightAlways.
TEST_F(SettingsPlay, TheLastChoiceCountsEvenBeforeTheResponseToTheFirst) {
    auto choose = [this](const char* dayOrNight) {
        Tap("Main HUD Widget/MenuBar");
        Tap("Main HUD Widget/Setting");
        for (auto* option : {"Other/Grid/2/CheckBox", "Other/Grid/6/CheckBox", dayOrNight, "Tabs/4/Off", "PushAllow"})
            Tap(("Setting Widget/" + std::string(option)).c_str());
        Back();
    };
    Start();
    service->Fail("BlockAvatarListReq", Fault::Parse("late:5"));
    NetworkHelper::SendBlockAvatarList(); // the next requests wait for its response
    choose("DayAndNight/Grid/2");
    choose("DayAndNight/Grid/0");
    WaitUntilCalm();
    EXPECT_TRUE(MyAvatar().AvatarPreferences.at(Blueprint::AvatarPreferenceType::OneToOneChatPropose));
    EXPECT_EQ(Data().Town->ChatGroupState, Orvo::ChatGroupState::On);
    EXPECT_EQ(Data().Town->TownDayNightState, Orvo::TownDayNightState::Normal);
    EXPECT_TRUE(Data().PushEnabled);
}

// Restarts the game in Chinese and again in English, then logs the player out through the account
// switch, with choices made just before leaving that must still reach the service.
TEST_F(SettingsPlay, TheGameRestartsInAnotherLanguageAndLosesNothing) {
    StartAtLevel(8);
    auto town = Data().Farms.size();
    // Loads the list once in English; it is opened again after the switch, when the same name must
    // come in Chinese and not from what was loaded here.
    Choose("Main HUD Widget/Ranking");
    Choose(Labelled("Hall of fame"));
    WaitForText("Agnes");
    LeaveScreens();
    OpenSettings("1");
    Choose("Setting Widget/DayAndNight/Grid/1"); // is sent when the settings close
    Choose("Setting Widget/Tabs/2/Off");
    CheckScreen("the languages");
    EXPECT_THROW(Tap("Setting Widget/Submit"), Stuck) << "there is nothing to change yet";
    Choose("Setting Widget/Languages/zh_s");
    Choose("Setting Widget/Submit");
    CheckScreen("restart?");
    // Declining puts the choice back to English, so Chinese has to be chosen again before the next
    // Submit.
    Choose("Message Widget/No");
    EXPECT_TRUE(Spot("Setting Widget/Languages/en/Check").Object()->Get<Toggle>()->value);
    Choose("Setting Widget/Languages/zh_s");
    Choose("Setting Widget/Submit");
    Tap("Message Widget/Yes");
    WaitUntil("the game restarts", [] { return Locale::Current()->Lang() == "zh_s"; });
    Arrive();
    EXPECT_EQ(StringUtil::GetUIString("Setting_Title"), "设置");
    EXPECT_EQ(Data().Farms.size(), town);
    EXPECT_EQ(Data().Town->TownDayNightState, Orvo::TownDayNightState::DayAlways);
    OpenSettings("2");
    WaitForText("英语");
    CheckScreen("in Chinese");
    Back();
    Choose("Main HUD Widget/Ranking");
    // The English words still find the button, because Labelled translates them into the player's
    // language when it is called.
    Choose(Labelled("Hall of fame"));
    WaitForText("阿格尼丝"); // Agnes
    LeaveScreens();
    Choose("Main HUD Widget/Chat");
    WaitForText("中文1"); // the first channel for this language
    Choose("Chat Widget/Close");
    OpenSettings("2");
    ChooseAll({"Languages/en", "Submit"});
    Tap("Message Widget/Yes");
    WaitUntil("the game restarts", [] { return Locale::Current()->Lang() == "en"; });
    Arrive();
    Choose("Main HUD Widget/Chat");
    WaitForText("World 1");
    Choose("Chat Widget/Close");

    DeviceAnswers->Set("account", "channel", "8"); // the publisher's own store, where players can change their account
    OpenSettings("1");
    ChooseAll({"Other/Grid/2/CheckBox", "DayAndNight/Grid/2", "Tabs/5/Off"});
    Tap("Setting Widget/Switch");
    WaitUntil("the player is logged out", [] { return !GameManager->IsTownScene(); });
    Arrive();
    EXPECT_EQ(Data().Town->TownDayNightState, Orvo::TownDayNightState::NightAlways) << "the second of two requests";
}

// Locks chats and crystals, tries a wrong PIN, then unlocks with the right one. Both states are
// checked again after a new login, which brings the service's view.
TEST_F(SettingsPlay, TheParentalLockOpensOnlyWithItsPIN) {
    constexpr auto Chat = Orvo::ParentControlMode::ProtectChat;
    const std::string pin = StringUtil::MD5HashCrypt("4711");
    auto log = LogLines::Listen();
    Start();
    OpenSettings("3");
    Tap("Setting Widget/Views/3/Grid/0", /*times=*/2);
    Choose("Setting Widget/Views/3/Grid/2");
    CheckScreen("locking chats and crystals");
    Choose("Setting Widget/Protect");
    // With the response held back, the PIN screen is left and a second PIN tried while the first
    // is still on its way; the first has to win.
    service->Fail("ParentControlModifyReq", Fault::Parse("late:3*1"));
    Tap("Password Widget/Field");
    Type("4711");
    Tap("Password Widget/Send");
    Back(); // before the response
    Tap("Setting Widget/Protect");
    EnterPIN("1234");
    EXPECT_EQ(MyAvatar().ParentControlPassward, pin) << "the first PIN can't be replaced without knowing it";
    Back();
    EXPECT_TRUE(MyAvatar().IsParentControlValue(Chat));
    CheckScreen("locked");
    Choose("Setting Widget/Tabs/1/Off");
    CheckScreen("what can't be changed now");
    Back();
    GameConfig::CurrentSetting->DiaDoubleTouch.Choose(false); // as it may be on another device
    LogInAgain();
    EXPECT_TRUE(MyAvatar().IsParentControlValue(Chat));
    EXPECT_TRUE(GameConfig::CurrentSetting->DiaDoubleTouch) << "crystals are locked, too";
    for (auto& line : log->lines) {
        // The word boundaries let a longer number such as 47110 pass, while 4711 standing alone
        // fails. The hash is long enough to be searched for anywhere in the line.
        EXPECT_FALSE(std::regex_search(line, std::regex("\\b4711\\b"))) << line; // a port may contain it
        EXPECT_EQ(line.find(pin), std::string::npos) << line;
    }

    OpenSettings("3");
    Tap("Setting Widget/Protect", /*times=*/2); // to change it
    Choose("Setting Widget/Views/3/Grid/0");
    Choose("Setting Widget/Views/3/Grid/2");
    Choose("Setting Widget/Protect");
    EnterPIN("1234");
    EXPECT_TRUE(MyAvatar().IsParentControlValue(Chat));
    Tap("Password Widget/Field");
    // The refused 1234 is still in the field: one backspace for each of its four digits, with time
    // played in between so that each press counts by itself.
    for (int digit = 0; digit < 4; ++digit) {
        Input->PressKey(Key::Backspace);
        Play(0.1f);
    }
    Type("4711");
    Choose("Password Widget/Send");
    EXPECT_FALSE(MyAvatar().IsParentControlMode());
    Back();
    LogInAgain();
    EXPECT_FALSE(MyAvatar().IsParentControlMode());
}

// The first pass locks letters and the second unlocks them with the same PIN, each time leaving
// the screen early. The letter must vanish or come back both in the running town and after a new
// login.
TEST_F(SettingsPlay, LettersAreHiddenWhileTheyAreLocked) {
    const Spot letter = Thing(IdentifierType::Letter);
    StartGrown();
    EXPECT_TRUE(letter.Object());
    for (bool locks : {true, false}) {
        OpenSettings("3");
        if (!locks) Choose("Setting Widget/Protect"); // to change it
        Choose("Setting Widget/Views/3/Grid/1");
        Choose("Setting Widget/Protect");
        service->Fail(locks ? "ParentControlModifyReq" : "ParentControlRemoveReq", Fault::Parse("late:3*1"));
        Tap("Password Widget/Field");
        Type("4711");
        Tap("Password Widget/Send");
        Back(); // before the response
        if (locks) WaitForText("Change");
        LeaveScreens();
        WaitUntilCalm();
        for (bool again : {false, true}) {
            if (again) LogInAgain();
            EXPECT_EQ(bool(letter.Object()), !locks) << again;
        }
    }
}

// Counts mails from the starting number: the unknown code adds 0, Welcome adds 1, welcome adds 0
// because case makes no difference and the code is used up, and lantern adds 1, which makes 2 in
// all.
TEST_F(SettingsPlay, AGiftCodeWorksOnlyOnce) {
    StartAtLevel(15);
    auto redeem = [this](const std::string& code) {
        OpenSettings("8");
        Tap("Setting Widget/Views/8/Input/Field");
        Type(code);
        Choose("Setting Widget/OK");
        std::string said = WidgetManager::Instance().lastWarningMessage;
        // Depending on the result the settings may be closed already; Back is pressed only if they
        // aren't, so that the next call starts from the town.
        if (State() != UIState::Normal) Back();
        return said;
    };
    size_t mails = MyAvatar().MailBox->Items.size();
    redeem("nonsense");
    EXPECT_EQ(MyAvatar().MailBox->Items.size(), mails);
    redeem("Welcome");
    EXPECT_EQ(MyAvatar().MailBox->Items.size(), mails + 1);
    redeem("welcome");
    EXPECT_EQ(MyAvatar().MailBox->Items.size(), mails + 1);

    OpenSettings("7");
    CheckScreen("who the player is, and where he finds help");
    Choose("Setting Widget/Coupon");
    WaitForText("Code");
    Tap("Coupon Widget/Field");
    Type("lantern");
    // The second Enter comes 0.2 seconds after the first, while the screen is closing. It must not
    // send the code again, or the warning about a used code would show.
    for (float pause : {0.2f, 1.f}) {
        Input->PressKey(Key::Enter);
        Play(pause);
    }
    EXPECT_NE(WidgetManager::Instance().lastWarningMessage, "Coupon_Alert_AlreadyReward") << "the screen was closing";
    EXPECT_EQ(MyAvatar().MailBox->Items.size(), mails + 2);
    Choose("Setting Widget/Tabs/1/Off");
    Choose("Setting Widget/DayAndNight/Grid/1");
    Choose("Setting Widget/Tabs/7/Off");
    // Opening the questions closes the settings, which has to send the choice made on tab 1 just
    // as Back does.
    Choose("Setting Widget/FAQ");
    CheckScreen("questions and answers");
    Back();
    EXPECT_EQ(Data().Town->TownDayNightState, Orvo::TownDayNightState::DayAlways) << "the settings closed, too";
}

// Blocks three players and unblocks them again with hasty taps. Rosa must be a follower before and
// after, so a block must not end her following for good.
TEST_F(SettingsPlay, BlockedPlayersAreListedAndUnblocked) {
    const int64_t rosa = Rules::Neighbours[0], oskar = Rules::Neighbours[1], mei = Rules::Neighbours[2];
    auto expectFollower = [&] {
        Screens::ShowAvatarInfo(rosa);
        WaitForText("Follows you");
        LeaveScreens();
    };
    Start();
    expectFollower();
    for (int64_t blocked : {oskar, rosa, mei}) NetworkHelper::SendBlockAvatarAdd(blocked);
    WaitUntilCalm();
    EXPECT_TRUE(Data().IsBlockUser(rosa));
    OpenSettings("6");
    WaitForText("Rosa");
    CheckScreen("the blocked players");
    // Remove means the first row's button, and the rows stand in the order of blocking: Oskar,
    // Rosa, Mei. The first tap takes Oskar out and Rosa's row moves under the finger, so the
    // second tap must have no effect.
    Tap("Setting Widget/Remove", /*times=*/2);
    Play(1);
    EXPECT_FALSE(Data().IsBlockUser(oskar));
    EXPECT_TRUE(Data().IsBlockUser(rosa)) << "she has only moved up";
    service->Fail("BlockAvatarRemoveReq", Fault::Parse("late:2*1"));
    Tap("Setting Widget/Remove");
    Tap("Setting Widget/Remove");              // again, before the response
    // Remove alone would find the first row's button; this one climbs from Mei's label to her own.
    Choose(Beside(Labelled("Mei"), "Remove")); // her row is gone when the response comes
    EXPECT_FALSE(Data().IsBlockUser(rosa));
    WaitForText("You haven't blocked anybody");
    Back();
    expectFollower();
}

TEST_F(SettingsPlay, NotificationsCanBeTurnedOffAndOnAgain) {
    constexpr auto Letters = Blueprint::AvatarPreferenceType::LetterAdd;
    Start();
    EXPECT_TRUE(Data().PushEnabled && MyAvatar().AvatarPreferences.at(Letters));
    for (bool wanted : {false, true}) {
        OpenSettings("4");
        Choose("Setting Widget/PushAllow");
        CheckScreen(wanted ? "all notifications" : "no notifications");
        Back();
        LogInAgain();
        EXPECT_EQ(Data().PushEnabled, wanted);
        EXPECT_EQ(MyAvatar().AvatarPreferences.at(Letters), wanted);
        // The default is true, so on the first pass a value that wasn't saved would show up as a
        // failure.
        EXPECT_EQ(Data().Local->Get("CropComplete", true), wanted);
    }
}

TEST_F(SettingsPlay, DevelopersCanViewAndEditCutscenes) {
    Start();
    MovieEditorConsoleManager::Instance().Open();
    Choose(Labelled("LanternFair"));
    WaitForText("Move Outdoor");
    CheckScreen("the steps of a cutscene");
    auto steps = [] {
        return MovieEditorConsoleManager::Instance().GetConsole()->object->GetInChildren<UIReuseGrid>()->Items().size();
    };
    size_t before = steps();
    Choose("MovieEditorConsole/0/Buttons/Clone");
    EXPECT_EQ(steps(), before + 1);
    Choose("MovieEditorConsole/0/Buttons/Remove");
    Choose("MovieEditorConsole/0/Buttons/Remove");
    // Calls both methods with an index past the end. With 5 steps before, there are 6 after the
    // clone and 4 after two removals, so the valid indices are 0 to 3 and 5 must change nothing.
    for (auto change : {&MovieEditorConsole::RemoveSlot, &MovieEditorConsole::CloneSlot})
        ((*MovieEditorConsoleManager::Instance().GetConsole()).*change)(before); // a step that isn't there
    EXPECT_EQ(steps(), before - 1);
    Choose("MovieEditorConsole/Close");
}

// Leaves the game once at home and once during a visit, and expects at least three reminders each
// time, so the visit must not empty the list.
TEST_F(SettingsPlay, RemindersAreAboutThePlayersOwnTownEvenDuringAVisit) {
    Texts heard;
    StartGrown();
    // Keeps heard equal to what the device would still have scheduled: a cancel empties it and
    // each new reminder is added.
    DeviceAnswers->onCall = [&](std::string call, std::string said) {
        if (call == "CancelAllLocalPush") heard.clear();
        if (call == "SetAndroidLocalPush") heard.push_back(said);
    };
    auto leave = [&] {
        Application::NotifyPause(true);
        Application::NotifyFocus(false);
        return heard;
    };
    auto comeBack = [&] {
        Application::NotifyPause(false);
        Application::NotifyFocus(true);
        // Coming back has to cancel all reminders, and that also leaves the list empty for the
        // next departure.
        EXPECT_EQ(heard, Texts());
    };
    Texts atHome = leave();
    EXPECT_GE(atHome.size(), 3u) << "many things become ready in the grown town";
    comeBack();
    Visit(Rules::Neighbours[0]);
    EXPECT_GE(leave().size(), 3u);
    comeBack();
    Visit(player);
}

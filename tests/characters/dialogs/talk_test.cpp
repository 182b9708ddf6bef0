/*
 * Plays talks with NPCs from the first tap or event to the return to normal play, with the dialog,
 * trigger and perception managers running over game time. A typical test calls MeetWiz to load a
 * script and start the agents, sends events or presses buttons, lets time pass with Live, and then
 * compares the window, the bubble or the variables of Wiz's talk. The news tests give Wiz the
 * scripts of other townsfolk and set the local clock, since what is said depends on date, level
 * and deeds. The last tests go through the game's own scripts, looking for lines without text and
 * unknown tags, and play damaged copies of them.
 */
#include "characters/agents/agent_data.h"
#include "characters/agents/event_poll.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/perception_manager.h"
#include "characters/dialogs/script_dialog.h"
#include "characters/dialogs/talk/bubble_widget.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/people_test.h"
#include "characters/states/character_state_gestures.h"
#include "core/game/world_scene_data.h"
#include "core/resources/dialog_storage.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "engine/ui/ui_root.h"
#include "features/quests/quest_manager.h"
#include "features/rewards/floating_message.h"
#include "foundation/log_lines.h"
#include "foundation/time/time_util.h"
#include "fuzz.h"
#include "protocol/lookup.h"
#include "protocol/text.h"
#include "state/avatar/storage_data.h"
#include "state/quests/quest_data.h"
#include "state/social/chat_data.h"
#include "time_zone.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/states/views/people_states.h"
#include <regex>
#include <set>

namespace {
// Wiz stands beside the player and talks as scripted by each test.
class TalkTest : public PeopleTest {
protected:
    DialogManager& dialogs = DialogManager::Instance();
    WidgetManager& widgets = WidgetManager::Instance();
    UIManager& ui = UIManager::Instance();
    Ref<LogLines> log = LogLines::Listen();
    // Starts whatever has the ID A when the player approaches. Tests append their own dialog or
    // bubble A to it.
    static constexpr char OnApproach[] =
        R"(<Trigger><Wait EventID="PlayerApproached"/><Continue RefID="A"/></Trigger>)";

    // Each test starts outdoors in a loaded town, with a player named Mira. Scripts see this
    // through variables such as $World.IsOutdoor, so the script texts and options expected below
    // depend on it.
    TalkTest() {
        GameManager->CurrentScene = SceneType::Outdoor;
        GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
        me->Nickname = "Mira";
        data.InitializeBlackboard();
        data.SetSceneDataToBlackboard();
        dialogs.Awake();
        ui.ChangeToBasicState();
    }
    // Without a script, Wiz speaks from the file named in his row. Otherwise the script is loaded
    // as "Test" and his row is pointed at it before the agents start. Pass only the inner
    // elements, because the Script element is added here.
    void MeetWiz(const std::string& script = "") {
        auto row = AddNpc(Wiz, "OutdoorFixed_Default", "'Name':'Wiz','DialogFiles':['Wiz'],'DefaultActionString':1");
        row->AnimSets.push_back("human_emotion");
        if (!script.empty()) {
            DialogStorage::Instance().LoadFromString("<Script>" + script + "</Script>", "Test");
            row->DialogFiles[0] = "Test";
        }
        player->WarpTo(PlaceOfWiz + Vec2{0, -3});
        StartAgents();
    }
    // Updates the UI, the perception and the dialogs by hand before each step, and relies on Step
    // to move Time::now on. At least one round runs for any positive duration, however short.
    void Live(float seconds) {
        for (double end = Time::now + seconds; Time::now < end; Step()) {
            ui.Update();
            PerceptionManager::Instance().Update();
            dialogs.Update();
        }
    }
    // Sends the event directly, so the player needn't walk. The second that follows gives the talk
    // time to start and the window time to open.
    void Approach() {
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_APPROACH_TARGET, {Npc(Wiz)->object});
        Live(1);
    }
    Ptr<DialogWidget> Window() const { return widgets.Get<DialogWidget>(); }
    // Removes colour marks, so "[00FF00]Hi[-]" reads as "Hi". The result is also empty when there
    // is no window, so an empty string doesn't tell a closed window from an empty text.
    std::string Said() const {
        static const std::regex colors(R"(\[(-|[0-9A-F]{6})\])");
        return Window() ? std::regex_replace(TextOf(Window()->Find("Child/Views/Default/Say3")), colors, "") : "";
    }
    void Press(const std::string& button) {
        Click(Window()->Find("Child/" + button));
        Live(1);
    }
    // The same button leads to the next sentence or choice and, after the last one, ends the talk.
    void GoOn() { Press("PageButtons/2_End"); }
    Ptr<BubbleWidget> Bubble() const { return widgets.GetUIRoot()->object->GetInChildren<BubbleWidget>(); }
    std::string InBubble() const { return Bubble() ? TextOf(Bubble()->Find("Child/Text")) : ""; }
    // A bubble may still be showing; only the window and the UI state count.
    bool PlaysOn() const { return ui.GetCurrentState() == UIState::Normal && !Window(); }
    // Uses the blackboard of Wiz's own talk, so it sees the variables that his script has set. One
    // that isn't set reads as "Null".
    std::string Evaluated(const std::string& expression) const {
        return Npc(Wiz)->Get<Talk>()->Blackboard->GetStringFromExpr(expression);
    }
};

TEST_F(TalkTest, ATapOnAnNpcLeadsThroughAChoiceAndTwoPagesBackToNormalPlay) {
    MeetWiz();
    ui.SelectTarget(Npc(Wiz)->object);
    // A tap first sends the player walking to Wiz, so the text is awaited for up to 20 * 0.5 = 10
    // s instead of being expected at once.
    for (int i = 0; i < 20 && Said().empty(); ++i) Live(0.5f);
    EXPECT_EQ(ui.GetCurrentState(), UIState::Dialog);
    EXPECT_TRUE(Said().starts_with("Hi, Mira! I know every corner")) << Said();
    EXPECT_EQ(dialogs.DialogTalkerID(), (InstanceID{IdentifierType::Npc, Wiz}));
    EXPECT_TRUE(Npc(Wiz)->HasEmotion());
    GoOn();
    EXPECT_EQ(TextOf(Window()->Find("Child/Buttons/0_Yes/Label")), "Show me around");
    Press("Buttons/0_Yes");
    Press("PageButtons/1_Next");
    EXPECT_TRUE(Said().starts_with("Tap the ground")) << Said();
    GoOn();
    EXPECT_TRUE(PlaysOn());
    EXPECT_EQ(InBubble(), "See you around!");
    // The farewell bubble is still the current dialog. It has to time out first, or the check
    // after the next approach couldn't tell whether looking around had held the talk back.
    Live(3.5f);
    EXPECT_FALSE(dialogs.Current);
    Npc(Wiz)->ChangeState(New<CharacterStatePlayAnim>("lookaround01", /*playOnce=*/true));
    Approach();
    EXPECT_FALSE(dialogs.Current) << "he is looking around";
    Live(5);
    EXPECT_EQ(Evaluated("$talks"), "1") << "he remembers the player";
    EXPECT_EQ(dialogs.DialogTalkerID(), InstanceID::InvalidID) << "his agent continues";
    EXPECT_EQ(log->TakeErrors(), Texts());
}

TEST_F(TalkTest, AVillagerAsksANewQuestionEachTimeAndRemarksOnlyNowAndThen) {
    AddNpc(Wiz, "OutdoorFixed_Default", "'Name':'Nora','DialogFiles':['Nora','Smalltalk'],'DefaultActionString':1")
        ->AnimSets.push_back("human_emotion");
    player->WarpTo(PlaceOfWiz + Vec2{0, -3});
    StartAgents();
    std::string asked;
    for (int talks = 0; talks < 3; ++talks) {
        Approach();
        GoOn();
        // The first comparison is with an empty string, so it also proves that a question appeared
        // at all.
        EXPECT_NE(Said(), asked);
        asked = Said();
        Press("Buttons/0_Yes");
        GoOn();
        EXPECT_TRUE(PlaysOn());
    }
    Texts remarks;
    // A pass takes 8 * 0.4 s of strolling by and 27 s of waiting, about 30 s, so the 28 passes
    // cover some 14 minutes of game time.
    for (int passes = 0; passes < 28; ++passes) {
        for (int step = 0; step < 8; ++step) {
            player->WarpTo(PlaceOfWiz + Vec2{float(step), -3});
            Live(0.4f);
            // Records a remark only when it differs from the last one recorded, since the same
            // bubble is seen over several steps. The limit of five below therefore allows the four
            // remarks and one return to an earlier one.
            if (Bubble() && (remarks.empty() || InBubble() != remarks.back())) remarks.push_back(InBubble());
        }
        Live(27);
    }
    EXPECT_EQ(std::set(remarks.begin(), remarks.end()).size(), 4u) << "each of her remarks was shown";
    EXPECT_LE(remarks.size(), 5u);
    EXPECT_EQ(log->TakeErrors(), Texts());
}

TEST_F(TalkTest, WizGivesTipsThatSuitThePlayersLevel) {
    MeetWiz();
    // At level 1, the three talks all give the same tip; at level 12, each gives another, and one
    // of them is the line about the level.
    for (auto [level, tips] : {std::pair<int16_t, size_t>{1, 1}, {12, 3}}) {
        me->Level = level;
        std::set<std::string> given;
        for (int talks = 0; talks < 3; ++talks) {
            Approach();
            GoOn();
            Press("Buttons/1_No");
            given.insert(Said());
            GoOn();
        }
        EXPECT_EQ(given.size(), tips) << level;
        EXPECT_EQ(given.contains("Level 12 already! Soon you'll be giving me tips."), level == 12);
    }
}

// Wiz stands beside the player, and also speaks James's and Pierre's lines.
class NewsTest : public TalkTest {
protected:
    const std::map<std::string, Texts> scriptsOf{{"James", {"James", "Smalltalk", "News"}},
        {"Pierre", {"Pierre", "Smalltalk", "News"}}, {"Wiz", {"Wiz", "News"}}};

    static constexpr int32_t dwellers[] = {5010, 5021, 5032}; // Bruno, Nora and Otto, each of another grade

    NewsTest() {
        for (auto dweller : dwellers) AddNpc(dweller, /*state=*/"");
        MeetWiz();
    }
    // The files are replaced in the row itself, and the talk is switched off and on only
    // afterwards, so that it starts over with the new list. Wiz stays the speaker, whoever's lines
    // he says.
    void EnterTownOf(const std::string& person) { // their talk begins anew
        auto& files = Row<Blueprint::Npc>(Wiz)->DialogFiles;
        files.clear();
        for (auto& script : scriptsOf.at(person)) files.push_back(script);
        Npc(Wiz)->Get<Talk>()->SetEnabled(false);
        Npc(Wiz)->Get<Talk>()->SetEnabled(true);
    }
    // The text is copied before the talk is closed, because Said reads the open window. The half
    // second lets the window go, so that the next call hears a new greeting.
    std::string Greeting() { // the first thing that they say
        Approach();
        auto said = Said();
        dialogs.Close();
        Live(0.5f);
        return said;
    }
    std::string BeginningOf(const std::string& key) const {
        static const std::regex marks(R"(\[[^\]]*\])");
        return std::regex_replace(Evaluated(ScriptDialog::TextOfKey(key)), marks, "").substr(0, 12);
    }
    // The clock is set in UTC, hence the subtraction: 20:00 in a zone eight hours east is set as
    // 12:00. A test that uses another TimeZone has to create it before this call.
    static void SetLocalTime(int month, int day, int hour) {
        LocalClock::Set(Calendar{2027, month, day, hour, 0, 0, 0, 0}.ToDateTime() - LocalClock::UtcOffset());
    }
};

TEST_F(NewsTest, PlayersWhoKnowTheTownsfolkHearNothingTwiceWithinAWeek) {
    for (auto& [person, scripts] : scriptsOf) {
        for (int i = 1; i <= 10; ++i) {
            auto remark = person + "_Passing" + std::to_string(i);
            // TextOfKey hands back the key itself when there is no text for it, so a result that
            // differs from the key proves that the text exists.
            EXPECT_NE(ScriptDialog::TextOfKey(remark), remark);
        }
        std::map<std::string, int> lastHeard;
        for (int day = -7; day <= 31; ++day) { // from the last week of February to the end of March
            // Days up to 0 count back from 28 February: -7 becomes the 21st and 0 the 28th. This
            // fits because 2027 isn't a leap year.
            SetLocalTime(day > 0 ? 3 : 2, day > 0 ? day : 28 + day, /*hour=*/20);
            me->Level = day % 2 == 0 ? 10 : 30;
            EnterTownOf(person);
            for (int talks = 0; talks < 2; ++talks) {
                auto said = Greeting();
                // Keys contain an underscore, so one in the spoken line means that a key was shown
                // in place of its text.
                EXPECT_TRUE(!said.empty() && said.find('_') == said.npos) << "no text: " << said;
                // A line heard on the 3rd may return on the 11th at the earliest, as 11 - 3 = 8.
                // The second greeting of a day must differ from the first for the same reason,
                // since 0 isn't more than 7.
                EXPECT_TRUE(!lastHeard.contains(said) || day - lastHeard[said] > 7) << said;
                lastHeard[said] = day;
            }
        }
    }
}

TEST_F(NewsTest, NewcomersAndVisitorsHearTheUsualTalk) {
    for (auto& [person, scripts] : scriptsOf) {
        me->Level = 9;
        EnterTownOf(person);
        // At level 9 there is no news yet: the first greeting is the Hello line and the second the
        // Again line.
        for (auto usual : {"_Hello", "_Again"}) {
            auto said = Greeting();
            EXPECT_TRUE(said.starts_with(BeginningOf(person + usual))) << said;
        }
        me->Level = 10;
        // Level 10 is enough for news at home, so only the changed home town can be the reason for
        // the usual line. It is restored at the end of the round for the next person.
        ++me->HomeTownID; // the player is a visitor here
        EnterTownOf(person);
        auto said = Greeting();
        EXPECT_TRUE(said.starts_with(BeginningOf(person + "_Again"))) << said;
        --me->HomeTownID;
    }
}

TEST_F(NewsTest, SomeNewsDependsOnTheSeasonAndOnWhatThePlayerHasDone) {
    constexpr int32_t cornBread = 20301, cookies = 20302, fries = 20332, lastQuest = 20020;
    struct Case {
        std::string person;
        int month, day;
        std::string key;
    };
    // With special set, a case expects its own key, otherwise the plain line of that day. One list
    // can thus be checked before and after the deeds: James on 3 May says James_Day3 at first and
    // James_Milk later.
    auto expectNews = [&](const std::vector<Case>& cases, bool special) {
        for (auto& [person, month, day, key] : cases) {
            SetLocalTime(month, day, /*hour=*/20);
            EnterTownOf(person);
            auto said = Greeting(), expected = person + "_" + (special ? key : "Day" + std::to_string(day));
            EXPECT_TRUE(said.starts_with(BeginningOf(expected))) << expected << ": " << said;
        }
    };
    me->Level = 10;
    // These depend on the date, at a level that is high enough, and none of them needs the deeds
    // that are set up further down.
    expectNews({{"James", 12, 31, "NewYearsEve"}, {"James", 5, 15, "Shops"}, {"Pierre", 4, 1, "AprilFool"},
                   {"Wiz", 3, 21, "Equinox"}, {"Wiz", 12, 21, "Solstice"}, {"Wiz", 5, 21, "Shops"},
                   {"Wiz", 5, 12, /*the player hasn't seen any rain yet*/ "Day3"}},
        /*special=*/true);
    const std::vector<Case> deeds{{"James", 5, 3, "Milk"}, {"James", 5, 12, "Nora"}, {"James", 5, 18, "CornBread"},
        {"Pierre", 5, 3, "Lanterns"}, {"Pierre", 5, 12, "Otto"}, {"Pierre", 5, 24, "Fries"}, {"Wiz", 5, 3, "Cookies"},
        {"Wiz", 5, 18, "Guild"}, {"Wiz", 5, 24, "Halfway"}},
        bruno{{"Wiz", 5, 21, "Bruno"}};
    // Sets the scale for the experience: 51 of 100 is more than half, which the Halfway line needs
    // later on.
    me->Stat->MaxExp = 100;
    expectNews(deeds, /*special=*/false);
    // At level 10, Wiz talks about the shops on 21 May, as checked above. Only at level 20 does
    // that day show the difference between his plain Day21 line and the one about Bruno.
    me->Level = 20;
    expectNews(bruno, /*special=*/false);
    me->Stat->SetExp(51);
    QuestManager::Instance().FillMainQuestData(lastQuest, Orvo::MainQuestState::Opened, /*action=*/1, 0, 0, 0);
    // One of each is enough for the lines about corn bread, cookies and fries.
    for (auto goods : {cornBread, cookies, fries}) {
        me->Stuff->Items[goods] = New<StorageStuffItemData>();
        me->Stuff->Items[goods]->SetCount(1);
    }
    // The dwellers were added without a state or a spawn location. The lines that name Nora, Otto
    // and Bruno are expected only once they have one.
    for (auto dweller : dwellers) npcs.GetData({IdentifierType::Npc, dweller})->SetSpawnLoc(New<AgentLocation>());
    expectNews(deeds, /*special=*/true);
    expectNews(bruno, /*special=*/true);
    EXPECT_NE(Evaluated(ScriptDialog::TextOfKey("Wiz_Halfway")).find("level 21!"), std::string::npos);
}

TEST_F(NewsTest, AfterMidnightTheLastTrainOfTheYearHasLeft) {
    TimeZone there(/*hoursEast=*/8); // the news changes at five there
    me->Level = 10;
    SetLocalTime(/*month=*/1, /*day=*/1, /*hour=*/1);
    EnterTownOf("James");
    // At one in the morning the news still counts as that of 31 December, but the special line for
    // New Year's Eve, which is heard at 20:00, has given way to the plain one of the day.
    EXPECT_TRUE(Greeting().starts_with(BeginningOf("James_Day31")));
}

TEST_F(NewsTest, TheNewsChangesOvernightInEveryTimeZone) {
    me->Level = 10;
    for (int hoursEast : {-8, -5, 0, 1, 8, 13}) {
        TimeZone there(hoursEast);
        std::set<std::string> heard;
        for (int day : {14, 15}) {
            for (int hour : {6, 12, 15, 18, 20, 23}) {
                SetLocalTime(/*month=*/5, day, hour);
                EnterTownOf("James");
                heard.insert(Greeting());
            }
            // All six hours of a day must give the same greeting: the set holds one text after the
            // 14th and two after the 15th.
            EXPECT_EQ(heard.size(), size_t(day - 13)) << hoursEast;
        }
        SetLocalTime(/*month=*/5, /*day=*/16, /*hour=*/6);
        // EnterTownOf isn't called this time, so the running talk itself has to notice that the
        // day has changed. The insertion succeeds only if the text is new.
        EXPECT_TRUE(heard.insert(Greeting()).second) << "the game was running all night";
    }
}

TEST_F(TalkTest, EachSentenceStartsWithItsOwnEmotion) {
    MeetWiz(OnApproach + std::string(R"(<Dialog ID="A"><S>[E:Yes]a</S><S>[E:No]b</S></Dialog>)"));
    Approach();
    EXPECT_EQ(Npc(Wiz)->GetEmotionState(), E_EMOTION_STATE::YES);
    GoOn();
    EXPECT_EQ(Said(), "b");
    EXPECT_EQ(Npc(Wiz)->GetEmotionState(), E_EMOTION_STATE::NO);
}

TEST_F(TalkTest, ATapOnAnNpcWithNothingToSayEndsInNormalPlay) {
    // With no trigger in the script, nothing can answer the player. The talk has to be given up
    // without help within the ten seconds below.
    MeetWiz("<Initializer/>");
    ui.SelectTarget(Npc(Wiz)->object);
    EXPECT_EQ(ui.GetCurrentState(), UIState::FocusTargetAndMoveTo);
    Live(10);
    EXPECT_TRUE(PlaysOn());
    EXPECT_FALSE(ui.GetSelectedTarget()) << "otherwise, the next tap would only deselect him";
}

TEST_F(TalkTest, AnNpcRemarksOnceUntilThePlayerHasBeenAway) {
    // $n counts the remarks and is shown in them, so a second remark can't be mistaken for the
    // first; $last tells that the departure was noticed. The timeout of 60 s is longer than the
    // strolls.
    MeetWiz(R"(<Trigger><Wait EventID="PlayerInRange"/><Inc N="$n"/><Continue RefID="B"/></Trigger>
        <Trigger><Wait EventID="PlayerOutOfRange"/><Set N="$last" V="Bye"/></Trigger>
        <Initializer><Set Type="Int" N="$n" V="0"/></Initializer><Bubble ID="B" Timeout="60"><S>Remark $n</S></Bubble>)");
    // Moves the player to and fro between two neighbouring cells near Wiz for 16 * 0.4 = 6.4 s.
    auto strollAbout = [&] {
        for (int i = 0; i < 16; ++i) {
            player->WarpTo(PlaceOfWiz + Vec2{float(i % 2), -3});
            Live(0.4f);
        }
    };
    // The chat lasts 7 s and so covers the whole first stroll of 6.4 s. It ends early in the
    // second one, in which the remark then appears.
    dialogs.BubbleTalk(me->ID, "Just chatting", /*timeout=*/7);
    strollAbout();
    EXPECT_EQ(Evaluated("$n"), "0") << "he doesn't interrupt a chat";
    strollAbout();
    EXPECT_EQ(InBubble(), "Remark 1");
    // The remark would have stayed for 60 s, but is gone after the reset. No new one replaces it,
    // as the player hasn't left yet.
    dialogs.ResetRangeEvents();
    strollAbout();
    EXPECT_FALSE(Bubble());
    // Nine cells to the side is out of range. Only this departure makes Wiz ready for his next
    // remark.
    player->WarpTo(PlaceOfWiz + Vec2{9, 0});
    Live(2);
    EXPECT_EQ(Evaluated("$last"), "Bye");
    strollAbout();
    EXPECT_EQ(InBubble(), "Remark 2");
}

TEST_F(TalkTest, NpcsOutOfRangeMakeNoRemark) {
    AddNpc(El, "OutdoorFixed_Default");
    MeetWiz(R"(<Trigger><Wait EventID="PlayerInRange"/><Continue RefID="B"/></Trigger>
        <Bubble ID="B"><S>Remark</S></Bubble>)");
    // The player keeps moving near El for 30 * 0.2 = 6 s. Each step is checked, as a short remark
    // could be over by the end.
    for (int i = 0; i < 30; ++i) {
        player->WarpTo(Npc(El)->currentPosition - Vec2{4, float(i % 2)});
        Live(0.2f);
        ASSERT_FALSE(Bubble()) << "Wiz is nine cells away";
    }
}

TEST_F(TalkTest, AnNpcMakesNoRemarkForAWhileAfterATalk) {
    const std::string remark = R"(<Trigger><Wait EventID="PlayerInRange"/><Continue RefID="B"/></Trigger>)";
    // The trigger for the remark is given twice because the loop below waits for two remarks, and
    // Wiz doesn't repeat one while the player stays near.
    MeetWiz(OnApproach + remark + remark +
            R"(<Dialog ID="A"><S>Hello</S></Dialog><Bubble ID="B" Timeout="1"><S>Remark</S></Bubble>)");
    // Measures in game time how long the silence, or the bubble, goes on while the player moves
    // about near Wiz. It gives up after 100 * 0.1 = 10 s, so a remark that fails to come or to end
    // can't hang the test.
    auto secondsWhile = [&](bool isSilent) {
        double start = Time::now;
        for (int i = 0; bool(Bubble()) != isSilent && i < 100; ++i) {
            player->WarpTo(PlaceOfWiz + Vec2{float(i % 2), -3});
            Live(0.1f);
        }
        return Time::now - start;
    };
    Approach();
    GoOn();
    for (int remarks = 0; remarks < 2; ++remarks) {
        // The first silence follows the talk, the second the first remark; both have to last about
        // two seconds or more.
        EXPECT_GT(secondsWhile(/*isSilent=*/true), 1.9);
        EXPECT_EQ(InBubble(), "Remark");
        // Waits for the end of the bubble, so that the next silence is measured from there.
        secondsWhile(/*isSilent=*/false);
    }
}

TEST_F(TalkTest, ARemarkIsClosedWhenItsSpeakerIsSelected) {
    MeetWiz(OnApproach + std::string(R"(<Bubble ID="A" Timeout="60"><S>Nice day!</S></Bubble>)"));
    auto row = Row<Blueprint::Npc>(Wiz);
    // With a default action, selecting Wiz would lead straight into a talk. Here Talk is merely
    // one of the listed actions, so it is the selection that has to close the remark.
    row->DefaultActionString = {};
    row->ActionStrings = {Blueprint::Action::Talk};
    Approach();
    EXPECT_TRUE(Bubble());
    ui.SelectTarget(Npc(Wiz)->object);
    Live(0.2f);
    EXPECT_FALSE(Bubble());
    // Approach isn't used here because it lets a whole second pass unwatched. The check after
    // every 0.01 s also catches a bubble that shows up and vanishes again.
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_APPROACH_TARGET, {Npc(Wiz)->object});
    for (int frame = 0; frame < 10; ++frame) {
        Live(0.01f);
        EXPECT_FALSE(Bubble()) << "it doesn't even appear for a moment";
    }
    ui.DeselectObject();
}

TEST_F(TalkTest, ATalkDoesNotWaitUntilARemarkEnds) {
    MeetWiz(OnApproach + std::string(R"(<Trigger><Wait EventID="SpeakMessage"/><Continue RefID="B"/></Trigger>
        <Dialog ID="A"><S>a</S></Dialog><Bubble ID="B" Timeout="60"><S>b</S></Bubble>)"));
    dialogs.SpeakMessage("anything");
    Live(0.2f);
    EXPECT_EQ(InBubble(), "b");
    // The remark would last another minute, so the text can appear within this second only if the
    // talk replaces it.
    Approach();
    EXPECT_EQ(Said(), "a");
    EXPECT_FALSE(Bubble());
}

TEST_F(TalkTest, ARemarkIsHiddenWhileItsSpeakerIsOffTheScreen) {
    MeetWiz(OnApproach + std::string(R"(<Bubble ID="A" Timeout="60"><S>Nice day!</S></Bubble>)"));
    Approach();
    auto camera = Camera::Main()->object;
    // Follows the camera's line of sight to the ground: from a height of 10, with a forward y of
    // -0.5, it is 10 / 0.5 = 20 units long. This requires a camera that looks downwards.
    Vec3 ahead = camera->WorldPosition() + camera->Forward() * (camera->WorldPosition().y / -camera->Forward().y);
    Vec2 here{ahead.x, ahead.z}, aside{30, 0};
    // Each moment builds on the one before. After the return, the bubble is still hidden at 0.2 s
    // and is shown at 0.2 + 0.4 = 0.6 s.
    std::tuple<Vec2, float, bool> moments[] = {{here, 0.6f, true}, {here + aside, 0.2f, false},
        {here, 0.2f, /*else it would flicker*/ false}, {here, 0.4f, true}};
    for (auto [place, seconds, isSeen] : moments) {
        Npc(Wiz)->WarpTo(place);
        Live(seconds);
        EXPECT_EQ(Bubble()->Find("Child")->Active(), isSeen);
    }
}

TEST_F(TalkTest, AnOptionKeepsItsTargetWhenOthersAreDisabled) {
    MeetWiz(OnApproach + std::string(R"(<Dialog ID="A"><Seq ID="B"><S>b</S><Choose><S>Well?</S>
        <Option DisableIf="true">never</Option></Choose></Seq>
        <Seq><Choose><Option DisableIf="$World.IsOutdoor">no</Option><Option RefID="#B">yes</Option></Choose></Seq></Dialog>)"));
    Approach();
    // The option "yes" is the second in the script but gets the first button, because the disabled
    // one is left out. It must still lead to B, so targets may not be looked up by the button's
    // number.
    Press("Buttons/2_Option0");
    EXPECT_EQ(Said(), "b");
    GoOn();
    EXPECT_EQ(Said(), "Well?");
    GoOn(); // there is nothing to choose
    EXPECT_TRUE(PlaysOn());
}

TEST_F(TalkTest, VariablesSetByADialogAreResetAtItsEndButCountersAreKept) {
    MeetWiz(OnApproach + std::string(R"(<Initializer><Set Type="Int" N="$n" V="4"/></Initializer>
        <Dialog ID="A"><Set N="$mood" V="glad"/><Inc N="$n"/><S>$mood $n</S></Dialog>)"));
    Approach();
    EXPECT_EQ(Said(), "glad 5");
    GoOn();
    // $n started at 4 in the Initializer, and the dialog's increase to 5 survives. $mood was first
    // set within the dialog and is unset again when it ends.
    EXPECT_EQ(Evaluated("{$mood} {$n}"), "Null 5");
}

TEST_F(TalkTest, TheMatchingTriggerWithTheHighestPriorityHandlesTheEvent) {
    // The three highest priorities are out: the first needs an indoor scene, the second has a
    // ratio of 0, and the period of the third hasn't passed yet. Of the rest, the one with
    // Count="1" wins by its priority of 1, but only once; at the second approach the plain one is
    // left.
    MeetWiz(R"(
        <Trigger Priority="9"><Wait EventID="PlayerApproached" P="Indoor"/><Set N="$won" V="indoor"/></Trigger>
        <Trigger Priority="8" Ratio="0"><Wait EventID="PlayerApproached"/><Set N="$won" V="never"/></Trigger>
        <Trigger Priority="7" Period="600"><Wait EventID="PlayerApproached"/><Set N="$won" V="later"/></Trigger>
        <Trigger><Wait EventID="PlayerApproached"/><Set N="$won" V="plain"/></Trigger>
        <Trigger Priority="1" Count="1"><Wait EventID="PlayerApproached"/><Set N="$won" V="once"/></Trigger>
        <Trigger><Wait EventID="CharacterAction" P="Tag" V="hi"/><Set N="$won" V="own"/></Trigger>)");
    Approach();
    EXPECT_EQ(Evaluated("$won"), "once");
    Approach();
    EXPECT_EQ(Evaluated("$won"), "plain");
    // The player's words must leave the earlier "plain" untouched, so this case has to come first.
    // Wiz's trigger reacts only when he says "hi" himself.
    for (auto [speaker, winner] : {std::pair<Ptr<CharacterBase>, std::string>{player, "plain"}, {Npc(Wiz), "own"}}) {
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::CHARACTER_SPEAK, {speaker, "hi"});
        Live(1);
        EXPECT_EQ(Evaluated("$won"), winner);
    }
}

TEST_F(TalkTest, OfTwoNpcsTheOneWithTheHigherPriorityAnswersEvenFromFartherAway) {
    DialogStorage::Instance().LoadFromString(
        R"(<Script><Trigger Priority="2"><Wait EventID="SpeakMessage"/><Set N="$won" V="far"/></Trigger></Script>)",
        "Far");
    AddNpc(James, "OutdoorFixed_Default", "'DialogFiles':['Far']");
    MeetWiz(R"(<Trigger Priority="1"><Wait EventID="SpeakMessage"/><Set N="$won" V="near"/></Trigger>)");
    // James is now five cells from the player and Wiz three, so distance alone would favour Wiz.
    Npc(James)->WarpTo(player->currentPosition + Vec2{0, -5});
    Live(1);
    dialogs.SpeakMessage("hello");
    EXPECT_EQ(Npc(James)->Get<Talk>()->Blackboard->GetStringFromExpr("$won"), "far");
    // The event goes to a single NPC: once James has taken it, Wiz's trigger doesn't run at all.
    EXPECT_EQ(Evaluated("$won"), "Null");
}

TEST_F(TalkTest, ABrokenOrEndlessScriptIsLoggedAndEndsTheTalk) {
    MeetWiz();
    for (std::string faulty : {R"(<Continue RefID="A"/>)", R"(<Continue RefID="Nowhere"/>)", R"(<Inc N="$nothing"/>)",
             "<WaitForSignal/>", R"(<WaitForSeconds V="1e9"/>)"}) {
        auto talk = Npc(Wiz)->Get<Talk>();
        talk->SetEnabled(false);
        DialogStorage::Instance().Reset();
        DialogStorage::Instance().LoadFromString(
            "<Script>" + (OnApproach + ("\n<Dialog ID=\"A\">\n" + faulty)) + "</Dialog></Script>", "Wiz");
        talk->SetEnabled(true);
        Approach();
        // Waits that don't end are cut off after MaxSecondsWithoutText; the two extra seconds
        // leave time for closing. Other faults end the loop earlier.
        for (int second = 0; second < ScriptDialog::MaxSecondsWithoutText + 2 && !PlaysOn(); ++second) Live(1);
        EXPECT_TRUE(PlaysOn()) << faulty;
        auto errors = log->TakeErrors();
        ASSERT_EQ(errors.size(), 1u) << faulty;
        EXPECT_NE(errors[0].find("(Wiz.xml:3)"), std::string::npos) << errors[0];
    }
}

TEST_F(TalkTest, AMissingScriptIsLoggedAndEndsTheTalk) {
    AddNpc(Wiz, "OutdoorFixed_Default", "'Name':'Wiz','DialogFiles':['Lost'],'DefaultActionString':1");
    player->WarpTo(PlaceOfWiz + Vec2{0, -3});
    StartAgents();
    ui.SelectTarget(Npc(Wiz)->object);
    Live(10);
    EXPECT_TRUE(PlaysOn());
    // The talk goes on without its script and is given up, and the warning must appear exactly
    // once, not at each attempt to use the file.
    EXPECT_EQ(std::ranges::count(log->lines, "warning 12 Cannot load dialog resource: Lost"), 1);
}

TEST_F(TalkTest, OpenedDialogsComeFirstAndThenQueuedOnesLatestFirst) {
    struct Brief final : DialogBase {
        Action<> onStart;
        void OnStart() override { onStart(); }
    };
    std::string started;
    auto dialog = [&](char name) {
        auto made = New<Brief>();
        made->onStart = [&started, name] { started += name; };
        return made;
    };
    // The first dialog starts at once. While it runs, there is room for just one opened dialog, so
    // d takes the place of x, whereas b and c are queued. As each one quits, d comes next, then c
    // as the latest in the queue, then b: "adcb".
    dialogs.Open(dialog('a'));
    dialogs.Enqueue(dialog('b'));
    dialogs.Enqueue(dialog('c'));
    dialogs.Open(dialog('x')); // replaced by the next one
    dialogs.Open(dialog('d'));
    // The limit of ten turns ends the test even if a dialog doesn't quit.
    for (int turn = 0; turn < 10 && dialogs.Current; ++turn) {
        dialogs.Current->Quit();
        Live(0.2f);
    }
    EXPECT_EQ(started, "adcb");
    for (char name : {'e', 'f'}) dialogs.Open(dialog(name));
    dialogs.Enqueue(dialog('g'));
    dialogs.UnloadTown(/*switchTown=*/true);
    Live(0.2f);
    EXPECT_EQ(started, "adcbe") << "the others are dropped when the player leaves the town";
}

TEST_F(TalkTest, ATalkEndsWithItsSceneItsSpeakerOrItsUIState) {
    MeetWiz();
    auto event = [](E_WORLD_EVENT type, std::vector<EventArgument> parameters) {
        return New<WorldEvent>(type, std::move(parameters));
    };
    auto leaveScene = [&] {
        dialogs.OnMessage(event(E_WORLD_EVENT::SCENE_BEFORE_CHANGING, {}));
        EXPECT_FALSE(dialogs.Current);
        Live(1);
    };
    // Hands the event over without any update, so it is still waiting when the scene changes. If
    // it weren't dropped there, the second in leaveScene would be enough to open a window.
    TriggerManager::Instance().OnMessage(event(E_WORLD_EVENT::PLAYER_APPROACH_TARGET, {Npc(Wiz)->object}));
    leaveScene();
    EXPECT_FALSE(Window()) << "events of one scene start no dialog in the next";
    Approach();
    ASSERT_TRUE(dialogs.Current);
    leaveScene();
    Approach();
    ui.ChangeToBasicState();
    Live(1);
    EXPECT_FALSE(dialogs.Current);
    Approach();
    ASSERT_TRUE(Window());
    // Takes the speaker away in the middle of the talk; the window and the dialog state have to go
    // with him.
    npcs.Unplace(Npc(Wiz));
    Live(1);
    EXPECT_TRUE(PlaysOn());
}

TEST_F(TalkTest, AClosingWindowReopensForTheNextTalk) {
    MeetWiz();
    Approach();
    dialogs.Close();
    // After just 0.1 s the window is still closing, and the next state has to turn it back instead
    // of letting it finish.
    Live(0.1f);
    ui.ChangeState(New<UIStateDialog>(/*talk=*/nullptr, Npc(Wiz)->identity(), Wiz));
    Live(1);
    ASSERT_TRUE(Window());
    EXPECT_GT(Window()->Find("Child")->position.y, 0);
    ui.ChangeToBasicState();
    Live(1);
    EXPECT_TRUE(PlaysOn());
}

TEST_F(TalkTest, TypedTextIsTreatedAsNeitherScriptNorMarkup) {
    // Contains an expression, an action tag and an escaped line break, each of which would take
    // effect if it were part of a script.
    const std::string typed = "{$Math.Inc(1)}[A:InputName]\\n";
    me->Nickname = typed;
    MeetWiz(OnApproach + std::string(R"(<Dialog ID="A"><S>$MyAvatar.Name</S></Dialog>)"));
    Approach();
    // In a dialog, the special characters of the name become full-width ones, which neither the
    // evaluation nor the parser of tags acts on. The chat bubble further down keeps the typed
    // characters and relies on a label that is set to plain.
    EXPECT_EQ(Said(), "｛＄Math.Inc(1)｝［A:InputName］＼n");
    GoOn();
    dialogs.ChattingNormal(me->ID, "Mira", 1, typed, ChatType::TOWN, {});
    Live(0.5f);
    EXPECT_EQ(InBubble(), typed);
    EXPECT_TRUE(Bubble()->Find("Child/Text")->Get<TextLabel>()->plain);
}

TEST_F(TalkTest, ChatMessagesAreStoredByKindAndOnlyPublicOnesAreShown) {
    Live(0.5f);
    // While a chat is locked, new messages for it wait in TempChat. This is why the one from afar
    // is counted there and not in GlobalChat.
    data.GlobalChat->TryLock();
    data.BlockedAvatars.push_back(7);
    dialogs.ChattingNormal(me->ID, "Mira", 1, "for the guild", ChatType::GUILD, {});
    dialogs.ChattingNormal(me->ID, "Mira", 1, "Mira is new in the guild", ChatType::GUILD_SYSTEM, {});
    dialogs.ChattingNormal(7, "Pest", 1, "blocked", ChatType::TOWN, {});
    dialogs.ChattingNormal(8, "Far", 1, "from afar", ChatType::GLOBAL, {});
    Live(0.5f);
    EXPECT_FALSE(Bubble());
    // Both guild messages are stored, the system's one included, though neither appears in a
    // bubble. The one from the blocked player is stored nowhere.
    EXPECT_EQ(data.GuildChat->buffer.GetCount(), 2);
    EXPECT_EQ(data.TownChat->buffer.GetCount(), 0);
    EXPECT_EQ(data.GlobalChat->buffer.GetCount(), 0);
    EXPECT_EQ(data.TempChat->buffer.GetCount(), 1);
    EXPECT_NE(data.TempChat->buffer.Peek(0)->chatAddAt, DateTime()) << "the chat would call it 2,000 years old";
    data.TownChat->TryLock();
    dialogs.ChattingNormal(8, "Near", 1, "in this town", ChatType::TOWN, {});
    // Two messages are waiting now. Unloading moves the global one to its own chat and drops the
    // one that belongs to this town.
    data.UnloadTown(/*switchTown=*/false);
    EXPECT_EQ(data.TempChat->buffer.GetCount(), 0) << "otherwise, the next town's chat would show them";
    EXPECT_EQ(data.GlobalChat->buffer.GetCount(), 1);
}

TEST_F(TalkTest, ThePlayerCharacterSaysTheGamesMessagesEvenWhileOffTheScreen) {
    player->WarpTo({60, 0});
    Live(0.5f);
    for (std::string message : {"MPC_NoPath", "MPC_LevelLimited_Fishing", "MPC_TooManyLetters", "MPC_FishingMissed3"}) {
        dialogs.SpeakMessage(message);
        Live(0.5f);
        EXPECT_EQ(InBubble(), ScriptDialog::TextOfKey(message));
        // A missing text would come back as its key and pass the comparison above, so this one is
        // needed as well.
        EXPECT_NE(InBubble(), message);
        EXPECT_TRUE(Bubble()->Find("Child")->Active());
    }
}

TEST_F(TalkTest, TheSystemTalkersWindowClosesItselfWithoutChangingTheState) {
    MeetWiz();
    DialogStorage::Instance().Reset();
    DialogStorage::Instance().LoadFromString(R"(<Script>
        <Trigger><Wait EventID="PlayerAction" P="Level" V="5"/><Continue RefID="A"/></Trigger>
        <Dialog ID="A" Speaker="2001" AutoHide="3"><S>I am $Speaker.RefID</S></Dialog></Script>)",
        "System");
    dialogs.SpawnSystemTalk();
    auto closed = EventPoll::For({E_WIDGET_EVENT::NPC_SYS_DIALOG_CLOSE});
    // The trigger asks for level 5. The check at the start of the second round shows that level 4
    // opened nothing.
    for (int16_t level : {4, 5}) {
        EXPECT_FALSE(Window());
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_LEVEL_UP, {level});
        Live(1);
    }
    EXPECT_EQ(Said(), "I am 2001");
    EXPECT_EQ(ui.GetCurrentState(), UIState::Normal);
    EXPECT_EQ(TriggerManager::Instance().DialogSysEvents.GetCount(), 0) << "level 4 must not stay in the queue forever";
    // With the second that has already passed, this makes four, which is longer than the AutoHide
    // of three.
    Live(3);
    EXPECT_FALSE(Window());
    EXPECT_TRUE(closed->Caught());
}

TEST_F(TalkTest, AWindowThatOutlastsItsDialogClosesAtTheNextTap) {
    MeetWiz();
    DialogStorage::Instance().Reset();
    DialogStorage::Instance().LoadFromString(R"(<Script>
        <Trigger><Wait EventID="PlayerAction" P="Level" V="5"/><Continue RefID="A"/></Trigger>
        <Dialog ID="A" Speaker="2001" TouchHide="False"><S>Read me again</S></Dialog></Script>)",
        "System");
    dialogs.SpawnSystemTalk();
    auto reachLevel = [] { WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_LEVEL_UP, {int16_t(5)}); };
    reachLevel();
    Live(0.2f);
    Window()->OnClickEnd(); // The window is still opening and ignores the tap, which was meant for something else.
    // The first tap that counts ends the dialog, but TouchHide="False" keeps its window open. The
    // second tap finds no dialog any more and closes the window.
    for (bool staysOpen : {true, false}) {
        Live(1);
        Window()->OnClickEnd();
        Live(1);
        EXPECT_EQ(bool(Window()), staysOpen);
    }
    reachLevel();
    Live(1);
    // Hides the window while its dialog is still running, so that Stop arrives in the middle of
    // the closing, 0.1 s later.
    widgets.Hide(DialogWidget::Id);
    Live(0.1f);
    dialogs.Stop();
    EXPECT_EQ(Window()->viewType, DialogWidget::DialogViewType::None) << "a closing window ignores the dialog's end";
}

TEST_F(TalkTest, ATextThatAsksForTheNameContinuesOnceTheServerHasAcceptedIt) {
    MeetWiz(OnApproach + std::string(R"(<Dialog ID="A"><S>Name?[A:InputName]</S><S>Hi $MyAvatar.Name</S></Dialog>)"));
    Approach();
    auto field = Window()->Find("Anchor/InputName/Name/Field")->Get<TextInput>();
    // The first name is shorter than the minimum of two characters, and the second has two blanks
    // in a row. Neither may get as far as the question that asks for confirmation.
    for (auto refused : {"M", "two  blanks"}) {
        field->Set(refused);
        GoOn();
        EXPECT_FALSE(widgets.IsActive(QuestionWidget::Id)) << refused;
    }
    // The blanks around the name are removed before it is sent; the accent and the hyphen are
    // kept.
    field->Set(" Zoë-May ");
    Call(field->onSubmit); // with the Enter key
    Live(1);
    Click(widgets.Get<QuestionWidget>()->Find("Child/Buttons/Yes"));
    Live(1);
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_NE(sent[0].find("\"Zoë-May\""), std::string::npos) << sent[0];
    // The request is on its way, but the text may go on only after the reply, which the network
    // manager's update below delivers.
    EXPECT_EQ(Said(), "Name?");
    NetworkManager::Instance().Update();
    Live(1);
    EXPECT_EQ(Said(), "Hi Zoë-May");
    auto arrow = widgets.Get<ArrowWidget>(ArrowWidget::OnWidget);
    // Asks for the name once more, outside the script, to have the arrow and then the question
    // open when the dialog is closed.
    Window()->InputName();
    Live(0.5f);
    EXPECT_TRUE(arrow->IsExpanded());
    field->Set("Nora");
    GoOn();
    auto question = widgets.Get<QuestionWidget>();
    EXPECT_TRUE(question->IsExpanded());
    dialogs.Close();
    Live(1);
    EXPECT_FALSE(arrow->IsExpanded()) << "it pointed at the field, which is closed";
    // The pointer may be empty by now if the question has been destroyed, so it is tested first.
    EXPECT_FALSE(question && question->IsExpanded());
    TakeErrors(); // the hub isn't available, and logs an error
}

TEST_F(TalkTest, APlayerWhoTapsQuicklyGetsNoMessageThatTheNameIsTooShort) {
    MeetWiz(OnApproach + std::string(R"(<Dialog ID="A"><S>What a loaf!</S><S>Name?[A:InputName]</S></Dialog>)"));
    Approach();
    auto frame = Window()->Find("Child/Frame");
    // The point to tap is worked out once, when the lambda is created, so all taps hit the same
    // spot on the screen wherever the window moves. A tap takes 0.1 + 0.23 = 0.33 s, and six of
    // them about two seconds.
    auto tap = [&, at = frame->GetInParents<UIRoot>()->ToScreen(frame->WorldPosition())](int times) {
        for (int i = 0; i < times; ++i) {
            Input->Press(at);
            Live(0.1f);
            Input->Release();
            Live(0.23f);
        }
        return widgets.GetUIRoot()->object->GetAllInChildren<FloatingMessage>().size();
    };
    // The quick taps run on from the first text into the question, where the empty field would
    // otherwise bring up a message.
    EXPECT_EQ(tap(6), 0u);
    EXPECT_EQ(Said(), "Name?");
    Live(1);
    EXPECT_EQ(tap(1), 1u) << "the player has had time to read the question";
}

TEST_F(TalkTest, TheWindowStaysClearOfWhatItsTextIsAboutUntilTheNextTalk) {
    MeetWiz(OnApproach +
            std::string(R"(<Dialog ID="A"><S>[A:StandAbove]Look below!</S><S>[A:StandAbove]There!</S></Dialog>)"));
    Approach();
    // Measured from the middle of the screen: positive in the upper half, negative in the lower
    // one.
    auto height = [&] { return GUIUtil::UIWorldToUIScreenPoint(Window()->Find("Child")->WorldPosition()).y; };
    EXPECT_GT(height(), 0);
    // The distance from the upper edge is what has to stay the same. With a half height of 360 and
    // a height of 100 it is 260, so after a change to 480 the window has to be at 220.
    float fromTop = GUIUtil::GetUIScreenHalfHeight() - height();
    Screen->height = 960; // the player resizes the window
    Live(0.1f);
    EXPECT_FLOAT_EQ(GUIUtil::GetUIScreenHalfHeight() - height(), fromTop);
    Window()->OnTouch();
    Live(0.35f);
    Screen->height = 720; // while the window slides in with the next text
    Live(1);
    EXPECT_FLOAT_EQ(GUIUtil::GetUIScreenHalfHeight() - height(), fromTop);
    // Showing the window anew drops the raised position, and it is back in the lower half.
    widgets.Show<DialogWidget>();
    Live(1);
    EXPECT_LT(height(), 0);
}

TEST_F(TalkTest, ABubbleStaysOnTheScreenAndPointsTowardsItsSpeaker) {
    auto camera = Camera::Main()->object;
    auto speaker = SceneObject::Create("speaker");
    auto bubble = widgets.SayBubble(speaker, "Over here!", Pivot::Bottom, {}, /*timeOut=*/0, Color());
    // At a distance of 20, a shift of 60 to either side is far out of view. The bubble has to stop
    // at the edge of the screen, with its pivot on the speaker's side.
    for (auto [aside, pivot] : {std::pair{-60.f, Pivot::Left}, {0.f, Pivot::Bottom}, {60.f, Pivot::Right}}) {
        Live(1);
        speaker->SetWorldPosition(camera->WorldPosition() + camera->Forward() * 20 + camera->Right() * aside);
        Live(0.2f);
        EXPECT_EQ(bubble->pivot, pivot);
        EXPECT_LT(std::abs(bubble->object->position.x), float(widgets.GetWidth()) / 2);
    }
}

TEST_F(TalkTest, ScriptsReadTheGamesStateThroughVariables) {
    const TimeZone shanghai(8);
    LocalClock::Set(Calendar{2026, 1, 2, 12, 0, 0, 0, 0}.ToDateTime()); // 20:00 in Shanghai
    me->Level = 3;
    MeetWiz();
    // Some results are easy to break: And doesn't evaluate its second argument once the first is
    // false, an unset variable doesn't equal 0, and member names are case-sensitive, so isOutdoor
    // is Null. BetweenHours goes by the local time, 20:00, and not by the 12:00 of the clock.
    for (auto& [expression, value] : std::vector<std::pair<std::string, std::string>>{{"$Math.Rand(5, 2)", "5"},
             {"$Math.Clamp(5, 10, 1)", "10"}, {"$Math.Subtract(2, 5)", "-3"}, {"$Math.GetType()", "Math"},
             {"$Math.Distance($Player.CurrentPos, $Player.SceneObject.Pos)", "0"},
             {"$Logic.And(false, nonsense)", "False"}, {"$Logic.Or(false, true)", "True"},
             {"$Logic.AreNotEqual($nothing, 0)", "True"}, {"$Logic.Less(3, 20)", "True"}, {"$Logic.IsZero(0)", "True"},
             {"$String.IsEmpty(0)", "False"}, {"$String.IsEmpty($Math)", "True"}, {"$String.Concat(a, 1)", "a1"},
             {"$String.ToPossessive(Wiz)", "Wiz's"}, {"$String.ToSubject(Mira, $MyAvatar.ID)", "I"},
             {"$DateTime.TickToSeconds(10000000)", "1"}, {"$DateTime.Local(yyyy-MM, 2024, 2, 15)", "2024-02"},
             {"$GameConfig.GetConstant(NicknameLengthMin)", "2"}, {"$GameConfig.GetConstant(Nonsense)", "0"},
             {"$World.IsOutdoor", "True"}, {"$World.GetInterior()", "Null"}, {"$World.isOutdoor", "Null"},
             {"$World.FindAdjacentWaterPosition($Player)", "Null"}, {"$Player.Level", "3"}, {"$Player.RefID", "0"},
             {"$Player.CurrentGrid.X", "-24"}, {"$Player.Data", "Null"}, {"$MyAvatar.GetFollower()", "False"},
             {"$MyAvatar.HasActionPermission(Bridge)", "False"}, {"$MyAvatar.MainQuest(0)", "False"},
             {"$NpcMgr.Exists(2001)", "True"}, {"$NpcMgr.Exists(1000)", "False"}, {"$NpcRef.New(2001).ID", "2001"},
             {"$DateTime.BetweenHours(20, 21)", "True"}})
        EXPECT_EQ(Evaluated(expression), value) << expression;
    EXPECT_EQ(Agent(Wiz)->blackboard->GetStringFromExpr(
                  "{$Agent.Character.Data.NpcRef.ID} {$Agent.SelectIndoorSequence(2, 2)}"),
        "2001 2");
    data.SceneInfo = New<WorldSceneData>(); // as in a town that the player visits
    // The talk was created before this scene data, so it must look the data up at each evaluation
    // instead of keeping what it found at its start.
    data.SceneInfo->InteriorID = {IdentifierType::HouseInterior, 5};
    EXPECT_EQ(Evaluated("{$World.IsInHouse} {$World.InteriorID}"), "True 5") << "a talk outlives its town";
    for (auto unfit :
        {"$Math.Inc(1, 2)", "$Math.Inc(x)", "$Math.Distance($Math, $Math)", "$DateTime.Local(D, 2024, 13)"}) {
        EXPECT_EQ(Evaluated(unfit), "Null");
        // TakeErrors empties the list, so each expression has to log an error of its own; at(0)
        // throws if there is none.
        EXPECT_NE(log->TakeErrors().at(0).find("InvalidParameter"), std::string::npos) << unfit;
    }
}

// ---- the scripts that come with the game

std::vector<std::string> StarterScripts() {
    std::vector<std::string> scripts;
    for (auto& script : SampleScripts()) scripts.push_back(script->text);
    return scripts;
}

using StarterScriptTest = ScreenTest;

TEST_F(StarterScriptTest, EveryNpcHasAScriptAndEveryLineHasAText) {
    auto& storage = DialogStorage::Instance();
    auto log = LogLines::Listen();
    LoadSampleScripts();
    EXPECT_EQ(log->TakeErrors(), Texts());
    for (auto [id, npc] : Table<Blueprint::Npc>())
        for (auto& file : OrEmpty(npc->DialogFiles)) EXPECT_TRUE(storage.Contains(file)) << file;
    ASSERT_FALSE(StarterScripts().empty());
    Texts keys, people;
    // Finds lines that consist of a key alone, that is, of letters, digits, underscores and
    // variables in braces. Text with blanks or punctuation doesn't match.
    const std::regex line(R"(>([\w{$}]+)</(S|Option)>)"), person(R"re(N="\$me" V="(\w+)")re");
    // Matches counters that are reduced once they exceed V2, which makes V2 the highest number
    // that a key can contain. $remarks isn't a number and is taken as 4.
    const std::regex round(
        R"re(<Greater V1="\$(\w+)" V2="(\d|\$remarks)"/><Subtract)re"); // for numbers in a line's key
    for (auto& script : StarterScripts()) {
        std::map<std::string, int> rounds;
        for (std::sregex_iterator counter(script.begin(), script.end(), round), end; counter != end; ++counter)
            rounds["{$" + counter->str(1) + "}"] = counter->str(2) == "$remarks" ? 4 : std::stoi(counter->str(2));
        for (std::sregex_iterator key(script.begin(), script.end(), line), end; key != end; ++key) {
            const std::string text = key->str(1);
            if (text.find("{$day}") != text.npos) continue; // NewsTest hears these lines
            auto counted =
                std::ranges::find_if(rounds, [&](auto& entry) { return text.find(entry.first) != text.npos; });
            if (counted == rounds.end()) keys.push_back(text);
            // Replaces the counter by each number it can reach: with V2="3", a key ending in
            // Tip{$n} is checked as Tip1, Tip2 and Tip3.
            for (int i = 1; counted != rounds.end() && i <= counted->second; ++i)
                keys.push_back(
                    std::string(text).replace(text.find(counted->first), counted->first.size(), std::to_string(i)));
        }
        // A script without a dialog "Talk" of its own takes the shared one, whose keys start with
        // {$me}. Only the people of such scripts need those texts.
        const bool usesSmalltalk = script.find(R"(ID="Talk")") == script.npos;
        if (std::smatch me; usesSmalltalk && std::regex_search(script, me, person)) people.push_back(me[1]);
    }
    for (auto& key : keys)
        for (auto& me : key.starts_with("{$me}") ? people : Texts{""}) {
            auto said = std::regex_replace(key, std::regex(R"(\{\$me\})"), me);
            EXPECT_NE(ScriptDialog::TextOfKey(said), said);
        }
}

TEST_F(StarterScriptTest, EveryTagInALineNamesAnEmotionOrAnAction) {
    // Counts the tags, so that the test can't pass merely because the parser found none.
    size_t marks = 0;
    for (auto [key, row] : Table<Blueprint::L10N::Dialog>())
        for (auto& tag : DialogText::Parse(row->Text01, /*linesPerPage=*/3).tags) {
            Blueprint::EmotionState emotion;
            Blueprint::FacialExpressions face;
            bool isKnown = tag.kind == DialogText::TagKind::Emotion ? Parse(tag.name, emotion)
                           : tag.kind == DialogText::TagKind::FacialExpr
                               ? Parse(tag.name, face)
                               : tag.name == "InputName" || tag.name == "StandAbove";
            EXPECT_TRUE(isKnown) << key << ": " << tag.name;
            ++marks;
        }
    EXPECT_GT(marks, 0u);
}

TEST_F(TalkTest, DamagedScriptsNeitherHangNorTrapThePlayer) {
    // The lambda below captures nothing and can reach the list only because it is static. A static
    // list outlives the test, hence the clear before it is filled.
    static std::vector<std::string> damaged;
    damaged.clear();
    ASSERT_FALSE(StarterScripts().empty());
    Fuzz([](std::string_view script) { damaged.emplace_back(script); }, StarterScripts(), 60);
    MeetWiz();
    auto talk = Npc(Wiz)->Get<Talk>();
    for (auto& script : damaged) {
        talk->SetEnabled(false);
        DialogStorage::Instance().Reset();
        Guard("reading", [&] { DialogStorage::Instance().LoadFromString(script, "Wiz"); });
        talk->SetEnabled(true);
        Approach();
        // Taps like a player, taking Yes wherever there is a choice, at most ten times at
        // intervals of half a second. After that, the game must be back in normal play, whatever
        // the script contains.
        for (int taps = 0; taps < 10 && Window(); ++taps, Live(0.5f))
            Window()->OffersChoices() ? Window()->OnClickYes() : Window()->OnTouch();
        EXPECT_TRUE(PlaysOn()) << script;
    }
    TakeErrors(); // from scripts that can't be parsed
}
}

/*
 * Tests two duties of GameMain: copying log lines to a file, and answering the back key. The
 * fixture puts a GameMain on an otherwise bare object, and the test of the back key replaces it
 * with the one from the template.
 */
#include "app/game_main.h"
#include "app/sample_data.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/dialog_trigger_status.h"
#include "characters/dialogs/talk/bubble_talk_dialog.h"
#include "core/game/game_manager.h"
#include "core/log/logger_manager.h"
#include "engine/app/log.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "engine/input/input.h"
#include "engine/object/template.h"
#include "foundation/log/log_channels.h"
#include "game_test.h"
#include "scripting/dialog/dialog_nodes.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/physical_object.h"

namespace {
struct GameMainTest : GameTest {
    Ptr<GameMain> main = SceneObject::Create("Game Main")->Add<GameMain>();

    // Logs one more warning before it reads the file. The result is also false if the file cannot
    // be read, so an expected false alone doesn't prove that there is a file.
    static bool InFile(const std::string& text) {
        LoggerManager::Instance().log(LoggerLevel::Warn, "now");
        auto file = ReadFile(Application::DataFolder() + "/Log/console.log");
        return file && file->find(text) != std::string::npos;
    }
};
}

TEST_F(GameMainTest, LinesAreWrittenToTheFileUnlessBothSettingsForbidIt) {
    using enum PlayerLocalData::Key;
    auto local = DataManager::Instance().Local;
    // The order matters as well: the third case turns the file off after it was in use, and the
    // fourth turns it on again.
    struct {
        bool general, perUser, kept;
    } cases[] = {{true, false, true}, {false, true, true}, {false, false, false}, {true, true, true}};
    int line = 0;
    for (auto& c : cases) {
        local->Set(Setting_PersistentLogging, c.general);
        local->Set(Setting_PersistentLoggingPerUser, c.perUser);
        GameMain::UpdatePersistentLogging();
        // The number tells the cases apart. Without it, the lines kept by the first case would
        // also be found in the third.
        std::string game = "game " + std::to_string(++line), engine = "engine " + std::to_string(line);
        LCon::Log(game);
        Log::Warning(engine);
        EXPECT_EQ(InFile("]" + game), c.kept) << line;
        EXPECT_EQ(InFile("[Warn] " + engine), c.kept) << line;
    }
    // The last case has left the file on, so the exception has to appear there as well as among
    // the errors that the test collects.
    LogException("Farm.Update", "broken");
    EXPECT_TRUE(InFile("[Error] broken : Farm.Update"));
    EXPECT_EQ(TakeErrors().size(), 1u);
    // From here on, the engine's lines no longer reach the file, although the settings still allow
    // it.
    main->UnregisterLogCallback();
    Log::Info("at the end");
    EXPECT_FALSE(InFile("at the end"));
}

TEST_F(GameMainTest, TheGameRunsWithoutALogFile) {
    // A plain file takes the name of the folder, so console.log cannot be created in it.
    WriteFile(Application::DataFolder() + "/Log", "not a folder");
    GameMain::WriteLog("lost");
    RunFrames(2);
    // One error for the line and the two frames after it: the failure isn't reported again and
    // again.
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(GameMainTest, TheBackKeyClosesWhatIsOpenBeforeItAsksWhetherToQuit) {
    DestroyNow(main->object);
    main = Instantiate(LoadTemplate("Game Main"))->Get<GameMain>();
    CreateSamplePlayerAndTown();
    WidgetManager::Instance().Start();
    // Presses and releases the key, with a frame for each, and tells whether the question is open
    // afterwards.
    auto press = [] {
        Input->PressKey(Key::Back);
        RunFrames(1);
        Input->ReleaseKey(Key::Back);
        RunFrames(1);
        return bool(WidgetManager::Instance().Get<QuestionWidget>());
    };
    auto& dialogs = DialogManager::Instance();
    GameManager->CurrentScene = SceneType::Outdoor;
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
    dialogs.Current = New<DialogBase>();
    EXPECT_FALSE(press());
    EXPECT_FALSE(dialogs.Current);
    // Unlike the dialog above, this bubble has to survive the key presses that follow, which is
    // checked after the loop.
    auto remark = New<Zavivuvev::TriggerNode>();
    remark->AddChild(New<Zavivuvev::WaitNode>(EventBits::PlayerInRange));
    ScriptDialog::Origin origin{nullptr, New<DialogTriggerStatus>(remark), nullptr};
    dialogs.Current = New<BubbleTalkDialog>(origin, New<Zavivuvev::BubbleTalkNode>(), /*speaker=*/nullptr);
    // In each of these states, the key only leads back to the normal state and asks nothing.
    for (auto state : {UIState::BirdsEyeView, UIState::FocusTargetAndMoveTo, UIState::FishingFloatThrow}) {
        UIManager::Instance().ChangeState(New<UIStateBase>(state));
        EXPECT_FALSE(press());
        EXPECT_EQ(UIManager::Instance().GetCurrentState(), UIState::Normal);
    }
    EXPECT_TRUE(dialogs.Current) << "the key doesn't close a bubble";
    EXPECT_TRUE(press());
    // The question is still open from the press before. While text is being entered, another press
    // must not close it.
    Input->textWanted = true;
    EXPECT_TRUE(press()) << "the text field handles the key";

    auto question = WidgetManager::Instance().Get<QuestionWidget>();
    // The text is changed to mark this question, so that a replacement would be noticed.
    question->questionText = "Shall everyone call you Ann?";
    main->OnNavigateBack(); // in a tutorial, the back key calls only this function
    EXPECT_EQ(question->questionText, "Shall everyone call you Ann?") << "another question doesn't replace it";
}

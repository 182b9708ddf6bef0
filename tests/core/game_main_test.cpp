/*
 * Checks what reaches console.log. Lines come from the game through WriteLog and from the engine
 * through a log callback that GameMain registers; two settings in the local data decide whether
 * they are kept. The tests read the file back after each step.
 */
#include "core/game/game_main.h"
#include "core/game/game_manager.h"
#include "core/log/logger_manager.h"
#include "engine/app/log.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "game_test.h"
#include "state/data_manager.h"
#include "state/player_local_data.h"

namespace {
struct GameMainTest : GameTest {
    Ptr<GameMain> main = SceneObject::Create("Game Main")->Add<GameMain>();

    // A file that does not exist counts as one without the text.
    static bool InFile(const std::string& text) {
        LoggerManager::Instance().log(LoggerLevel::Warn, "now");
        auto file = ReadFile(Application::DataFolder() + "/Log/console.log");
        return file && file->find(text) != std::string::npos;
    }
};
}

TEST_F(GameMainTest, TheFileKeepsLinesUnlessBothSettingsSayNo) {
    using enum PlayerLocalData::Key;
    auto local = DataManager::Instance().Local;
    struct {
        bool general, perUser, kept;
    } cases[] = {{true, false, true}, {false, true, true}, {false, false, false}, {true, true, true}};
    int line = 0;
    for (auto& c : cases) {
        local->Set(Setting_PersistentLogging, c.general);
        local->Set(Setting_PersistentLoggingPerUser, c.perUser);
        // Changed settings take effect only through this call.
        GameMain::UpdatePersistentLogging();
        // The cases share one file, so numbered lines keep a line of an earlier case from being
        // mistaken for a new one.
        std::string game = "game " + std::to_string(++line), engine = "engine " + std::to_string(line);
        GameMain::WriteLog(game);
        Log::Warning(engine);
        EXPECT_EQ(InFile("[Info] " + game), c.kept) << line;
        EXPECT_EQ(InFile("[Warn] " + engine), c.kept) << line;
    }
    LogException("Farm.Update", "broken");
    EXPECT_TRUE(InFile("[Error] broken : Farm.Update"));
    EXPECT_EQ(TakeErrors().size(), 1u);
    // From here on engine messages no longer reach the file.
    main->UnregisterLogCallback();
    Log::Info("at the end");
    EXPECT_FALSE(InFile("at the end"));
}

TEST_F(GameMainTest, WithoutALogFileTheGameGoesOn) {
    // A file in the folder's place makes it impossible to open the log. This must cost one error,
    // not one for each line or frame.
    WriteFile(Application::DataFolder() + "/Log", "not a folder");
    GameMain::WriteLog("lost");
    Frames(2);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

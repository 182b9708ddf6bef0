/*
 * Checks a singleton logger through the files it leaves in the data folder: the running console
 * log, a backup folder per day and a zip of both. The tests put files in place first and call
 * Instance afterwards, because an older log is moved when the logger starts. EndGame followed by
 * Instance makes it start a second time.
 */
#include "core/log/logger_manager.h"
#include "engine/app/preferences.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "engine/assets/zip_file.h"
#include "foundation/time/time_util.h"
#include "game_test.h"

namespace {
struct LoggerManagerTest : GameTest {
    const std::string folder = Application::DataFolder() + "/Log/";

    // Returns the file's lines after the header, without dates and times.
    std::string Lines() const {
        std::string text = ReadFile(folder + "console.log").value();
        text = text.substr(text.find('\n', text.find("batteryLevel")) + 1);
        // Cuts the 21 characters of date and time off each line. The text must end in a newline:
        // find would otherwise return npos, and npos + 1 wraps to 0, the first line again.
        for (size_t at = 0; at < text.size(); at = text.find('\n', at) + 1) text.erase(at, 21);
        return text;
    }
};
}

TEST_F(LoggerManagerTest, AWarningIsWrittenImmediatelyAfterTheLinesBeforeIt) {
    auto& logger = LoggerManager::Instance();
    logger.log(LoggerLevel::Info, "login token=abc");
    logger.log(LoggerLevel::Warn, "slow");
    EXPECT_EQ(Lines(), "[Info] login token=***\n[Warn] slow\n");
    logger.log(LoggerLevel::Debug, "last");
    logger.Shutdown();
    logger.log(LoggerLevel::Error, "too late");
    EXPECT_EQ(Lines(), "[Info] login token=***\n[Warn] slow\n[Debug] last\n");
}

TEST_F(LoggerManagerTest, TheLogOfAnotherDayMovesToTheBackupsAndThreeAreKept) {
    // Together with the log moved below these make four days, one more than is kept, so 2019-12-29
    // has to go.
    for (auto day : {"2019-12-29", "2019-12-30", "2020-01-01"})
        WriteFile(folder + "Backup/" + day + "/console.log", day);
    WriteFile(folder + "console.log", "yesterday");
    // In UTC this is still 16:00 on 30 January, so the name of the backup folder shows which time
    // zone decides the day.
    Preferences::SetText("log_console", "1580400000000"); // 2020-01-31 in UTC+8
    LoggerManager::Instance();
    EXPECT_EQ(ReadFile(folder + "Backup/2020-01-31/console.log"), "yesterday");
    EXPECT_EQ(FilesBelow(folder + "Backup"),
        (Texts{"2019-12-30/console.log", "2020-01-01/console.log", "2020-01-31/console.log"}));
    EndGame();
    LoggerManager::Instance().log(LoggerLevel::Error, "again"); // on the same day
    EXPECT_EQ(FilesBelow(folder + "Backup").size(), 3u);
    EXPECT_EQ(int(std::filesystem::status(folder + "console.log").permissions()), 0600);
    // The search starts at 100 to skip the heading of the first start.
    EXPECT_NE(ReadFile(folder + "console.log")->find("Start time", 100), std::string::npos)
        << "both starts are in one file";
}

TEST_F(LoggerManagerTest, AllLogsArePackedIntoOneArchiveAtATime) {
    WriteFile(folder + "Backup/2020-01-31/console.log", "old");
    auto& logger = LoggerManager::Instance();
    logger.log(LoggerLevel::Info, "new");
    EXPECT_GT(logger.MakeArchive(), 0);
    EXPECT_EQ(logger.MakeArchive(), 0) << "the first archive is still in use";
    const std::string archive = Application::DataFolder() + "/LogArchive/log.zip";
    EXPECT_EQ(int(std::filesystem::status(archive).permissions()), 0600);
    ZipFile zip(archive);
    ASSERT_EQ(zip.Names().size(), 2u);
    EXPECT_EQ(zip.Read("2020-01-31.log"), "old");
    // The entry of the running log is recognized by its last line, since its name is not fixed
    // here.
    for (auto& name : zip.Names())
        EXPECT_TRUE(name == "2020-01-31.log" || zip.Read(name).ends_with("[Info] new\n")) << name;
    logger.DeleteArchive();
    EXPECT_FALSE(logger.GetArchiveData() || logger.IsArchiveBusy());
}

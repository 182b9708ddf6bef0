#include "core/log/logger_manager.h"
#include "core/config/game_config.h"
#include "engine/app/application.h"
#include "engine/app/preferences.h"
#include "engine/app/secrets.h"
#include "engine/assets/files.h"
#include "engine/assets/zip_file.h"
#include "engine/device/device_info.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include "engine/rx/main_thread.h"
#include "foundation/text/format.h"
#include "foundation/time/thread_pool.h"
#include "foundation/time/time_util.h"
#include "platform/eventlog/event_log_manager.h"
#include <algorithm>
#include <charconv>
#include <filesystem>
#include <regex>

namespace fs = std::filesystem;

static PerGame<LoggerManager> instance;

LoggerManager& LoggerManager::Instance() { return *instance; }

static std::string Header() {
    auto& device = *ThisDevice;
    std::string line(35, '=');
    return Format("{0}[Rev.{1}] Start time : {2}{0}\nbundleIdentifier = {3}\nversion = {4}\n", line,
               GameConfig::Version->Revision, TimeUtil::GetDateString(), GameConfig::BuildSettings::BundleIDForAndroid,
               GameConfig::Version->GooglePlayStore) +
           Format("systemLanguage = {0}\noperatingSystem = {1}\ndeviceModel = {2}\nsystemMemorySize = {3} mb\n"
                  "batteryLevel = {4}\n",
               device.language, device.operatingSystem, device.model, device.memory, device.battery());
}

// Calls `f`. If it fails, the game continues. The failure is reported later, because it will be logged here, and this
// logger is still being constructed.
template<class F> static void Try(F f) {
    try {
        f();
    } catch (const std::exception& e) {
        MainThread::Post([why = std::string(e.what())] { LogException("log file", why.c_str()); });
    }
}

LoggerManager::LoggerManager()
    : path(Application::DataFolder() + "/Log/console.log"), backups(Application::DataFolder() + "/Log/Backup/"),
      archive(Application::DataFolder() + "/LogArchive/log.zip") {
    Try([&] { RotateLog(); });
    Try([&] { OpenFile(); });
    Write(Header());
    writer = ThreadPool::CreatePeriodicThread([&] { WriteLines(); }, 1000); // ends before this object is destroyed
}

LoggerManager::~LoggerManager() { Shutdown(); }

void LoggerManager::Shutdown() {
    writer->Destroy();
    WriteLines();
    std::scoped_lock closing(fileLock, linesLock);
    open = false;
    CloseFile();
}

// ---- lines

void LoggerManager::log(LoggerLevel level, std::string msg) {
    {
        std::lock_guard adding(linesLock);
        if (open) lines.push_back({std::time(nullptr), level, std::move(msg)});
    }
    if (level >= LoggerLevel::Warn) WriteLines();
}

void LoggerManager::WriteLines() {
    std::lock_guard writing(fileLock); // locked before the lines are taken, so that they are written in order
    std::vector<Line> due;
    {
        std::lock_guard taking(linesLock);
        due.swap(lines);
    }
    std::string text;
    char time[32];
    std::time_t shown = -1;
    for (auto& line : due) {
        std::tm local;
        if (line.at != std::exchange(shown, line.at))
            std::strftime(time, sizeof time, "[%F %T][", localtime_r(&line.at, &local));
        ((text += time) += Name(line.level)) += "] ";
        (text += WithoutSecrets(std::move(line.text))) += '\n';
    }
    Write(text);
}

// ---- the file

// Lets only the player read the file, because logs contain the device's ID. Does nothing if the file is a link, which
// may lead to /dev/null.
static void MakePrivate(const std::string& file) {
    using enum fs::perm_options;
    std::error_code unsupported; // ignored: some file systems have no permissions
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write, replace | nofollow, unsupported);
}

// Callers of these functions must hold fileLock, except the constructor.

void LoggerManager::OpenFile() {
    fs::create_directories(fs::path(path).parent_path());
    file = std::fopen(path.c_str(), "ab");
    if (!file) throw std::runtime_error("cannot open " + path);
    MakePrivate(path);
}

void LoggerManager::CloseFile() {
    if (auto f = std::exchange(file, nullptr)) std::fclose(f);
}

void LoggerManager::Write(const std::string& text) {
    if (!file || text.empty()) return;
    std::fwrite(text.data(), 1, text.size(), file);
    std::fflush(file);
}

static void KeepNewestFolders(const std::string& parent, size_t count) { // the folders' names are dates
    std::vector<fs::path> folders;
    for (auto& entry : fs::directory_iterator(parent))
        if (entry.is_directory()) folders.push_back(entry.path());
    std::ranges::sort(folders, std::greater());
    for (size_t i = count; i < folders.size(); ++i) fs::remove_all(folders[i]);
}

// Moves the log of an earlier day to the backups.
void LoggerManager::RotateLog() {
    static constexpr char key[] = "log_console";
    std::string stored = Preferences::GetText(key);
    int64_t now = TimeUtil::GetDateTime(), begun = 0;
    auto [end, error] = std::from_chars(stored.data(), stored.data() + stored.size(), begun);
    bool known = error == std::errc() && end == stored.data() + stored.size();
    if (known && !TimeUtil::IsSameDay(begun, now) && fs::exists(path)) {
        std::string day = backups + TimeUtil::GetDateString(begun, "yyyy-MM-dd");
        fs::create_directories(day);
        fs::rename(path, day + "/console.log");
        KeepNewestFolders(backups, 3);
    }
    Preferences::SetText(key, std::to_string(now));
    Preferences::Save(); // saved now, so that the log can still be assigned to its day if the game is killed
}

// ---- the archive

int LoggerManager::MakeArchive() {
    if (std::exchange(archiveIsBusy, true)) return 0;
    try {
        WriteLines();
        std::lock_guard writing(fileLock);
        CopyToBackups();
        AddBackupsToArchive();
        return 1;
    } catch (const std::exception& e) {
        EventLogManager::Instance().OnDotNetException(e, "MakeArchive", e.what());
        return -9999;
    }
}

void LoggerManager::CopyToBackups() {
    if (!fs::exists(path)) return;
    fs::create_directories(backups);
    fs::copy_file(path, backups + "console.log", fs::copy_options::overwrite_existing);
}

// In the archive, the logs of earlier days are named after their day, and today's log after the current time. So an
// entry never has to be replaced.
void LoggerManager::AddBackupsToArchive() const {
    static const std::regex ofDay(R"((\d{4}-\d{2}-\d{2})/.*\.log)");
    std::vector<std::string> there;
    if (fs::exists(archive)) there = ZipFile(archive).Names();
    std::vector<ZipFile::Entry> entries;
    for (auto& backup : FilesBelow(backups)) {
        std::smatch day;
        std::string name =
            std::regex_match(backup, day, ofDay) ? day[1].str() : TimeUtil::GetDateString("yyyy-MM-dd-HHmmss");
        if (!std::ranges::count(there, name + ".log")) entries.push_back({name + ".log", backups + backup});
    }
    fs::create_directories(fs::path(archive).parent_path());
    ZipFile::Add(archive, entries);
    MakePrivate(archive);
}

std::optional<std::string> LoggerManager::GetArchiveData() const { return ReadFile(archive); }

void LoggerManager::DeleteArchive() {
    std::error_code gone;
    fs::remove(archive, gone);
    archiveIsBusy = false;
}

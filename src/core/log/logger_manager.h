#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/obj.h"
#include <ctime>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

class ThreadPool;
NAMED_ENUM(LoggerLevel, Debug = 1, Info, Warn, Error)

// The log of the day in the data folder, and those of the last days beside it:
//   Log/console.log      Log/Backup/2020-01-31/console.log      LogArchive/log.zip
// Lines are collected, and written once a second by a thread of its own. A warning or an error is in the file at once.
class LoggerManager final : public Obj {
public:
    LoggerManager();
    ~LoggerManager() override;
    static LoggerManager& Instance();

    void log(LoggerLevel level, std::string msg); // from any thread
    void Shutdown();                              // what comes later is dropped

    // All logs in one file, for the developers. Busy until it is deleted or given up.
    int MakeArchive(); // above 0: it stands
    std::optional<std::string> GetArchiveData() const;
    void DeleteArchive();
    bool IsArchiveBusy() const { return archiveIsBusy; }
    void ResetBusyArchive() { archiveIsBusy = false; }

private:
    struct Line {
        std::time_t at;
        LoggerLevel level;
        std::string text;
    };
    void StartDay();
    void OpenFile(); // goes on behind what is there
    void CloseFile();
    void Write(const std::string& text);
    void WriteLines();
    void CopyToBackups();
    void AddBackupsToArchive() const;

    const std::string path, backups, archive;
    std::mutex fileLock; // taken before linesLock
    std::FILE* file = nullptr;
    std::mutex linesLock;
    std::vector<Line> lines;
    bool open = true, archiveIsBusy = false;
    std::unique_ptr<ThreadPool> writer;
};

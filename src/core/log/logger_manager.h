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

// Writes today's log to the data folder and keeps the logs of the last few days:
//   Log/console.log      Log/Backup/2020-01-31/console.log      LogArchive/log.zip
// Lines are collected, and written once per second by a separate thread. Warnings and errors are written immediately.
class LoggerManager final : public Obj {
public:
    LoggerManager();
    ~LoggerManager() override;
    static LoggerManager& Instance();

    void log(LoggerLevel level, std::string msg); // can be called from any thread
    void Shutdown();                              // later lines are dropped

    // An archive of all logs, for the developers. It is busy until DeleteArchive or ResetBusyArchive is called.
    int MakeArchive(); // above 0: the archive has been created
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
    void RotateLog();
    void OpenFile(); // appends to an existing file
    void CloseFile();
    void Write(const std::string& text);
    void WriteLines();
    void CopyToBackups();
    void AddBackupsToArchive() const;

    const std::string path, backups, archive;
    std::mutex fileLock; // if both locks are needed, lock this one before linesLock
    std::FILE* file = nullptr;
    std::mutex linesLock;
    std::vector<Line> lines;
    bool open = true, archiveIsBusy = false;
    std::unique_ptr<ThreadPool> writer;
};

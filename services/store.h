#pragma once
#include "engine/object/date_time.h"
#include <map>
#include <optional>
#include <set>
#include <string>

// Everything that the service saves: encoded records, pictures, the IDs of devices, and moments as ticks. Each has a
// name and a number. A record has the name of its type. If the store has a file, a change takes effect only once it is
// on the disk. The file always has either the old or the new state, even after a crash. Records of a type that this
// version of the game doesn't recognise are preserved.
class Store {
public:
    using Key = std::pair<std::string, int64_t>;               // for example {"Orvo.TownBag", its owner}
    using Changes = std::map<Key, std::optional<std::string>>; // nullopt: removed

    // If `file` is empty, nothing is saved. A damaged file is renamed, with a warning, and the store begins empty.
    // Throws if the file can't be read, or if another store has it open.
    explicit Store(std::string file = "");
    Store(const Store&) = delete;
    ~Store();

    const std::map<Key, std::string>& Records() const { return content_.records; }
    const std::string& DamagedFile() const { return damaged_; } // the damaged file's new name; empty: no damage

    // The service's clock is ahead of the machine's by the sum of these two.
    TimeSpan PermanentClockLead() const { return content_.lead; }
    TimeSpan TemporaryClockLead() const; // 0 unless the machine's clock is behind
    DateTime LatestChange() const;       // by the service's clock; DateTime(): nothing has been saved yet

    // These throw, and change nothing, if the file can't be written, or has been replaced by another town.
    void Apply(const Changes& changes, DateTime at = {}); // without `at`, LatestChange stays the same
    void AddToPermanentClockLead(TimeSpan span);
    void SetTemporaryClockLead(TimeSpan span);

private:
    struct Content {
        std::map<Key, std::string> records;
        TimeSpan lead;
    };
    static std::string Write(const Content& content);
    static std::optional<Content> Read(std::string_view bytes); // nullopt: the data is damaged

    int64_t TicksAt(const Key& key) const; // 0: there is no such entry
    void Load();
    void Lock();
    void RefuseIfReplaced();
    void Replace(Content content);

    std::string file_, damaged_;
    std::set<std::string> ownChecksums_; // of all that this store has read from the file, or written to it
    bool isReplaced_ = false;
    int lock_ = -1;
    Content content_;
};
